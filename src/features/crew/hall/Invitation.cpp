#include "features/crew/hall/Invitation.h"

#include "features/crew/hall/CrewHall.h"

namespace {

const QString notRejected = "Failed to reject the request. Please try again later";

} // namespace

CrewInvitation::CrewInvitation(Main& main, CrewHall& hall)
    : GroupScreen(main, "CrewInvitation"), hall(hall),
      memberRequest(*this, {.rows = numberedClips(requestsMC, "request_", 8),
                            .controls = {requestsMC},
                            .texts = {{"txt_id", "char_id"}, {"txt_name", "name"}, {"txt_level", "level"}},
                            .idField = "char_id"})
{
    for (const Clip& page : {inviteMC, requestsMC})
        onClick(page["btn_close"], &CrewInvitation::destroy);
    inviteMC["txt_id"].allowCharacters("0-9");
    onClick(inviteMC["btn_invite"], &CrewInvitation::sendInviteRequest);
    onClick(inviteMC["btn_requests"], &CrewInvitation::initRequestMember, 1);

    reloadWith([this] {
        if (requestsMC.isVisible())
            initRequestMember(memberRequest.page());
        this->hall.refreshData();
    });
    requestsMC.hide();
    requestsMC["txt_empty"].hide();
    onClick(requestsMC["btn_accept"], &CrewInvitation::decide, true);
    onClick(requestsMC["btn_reject"], &CrewInvitation::decide, false);
    onClick(requestsMC["btn_rejectAll"], [this] { send(Crew.rejectMembers(), "All Member rejected", notRejected); });
}

void CrewInvitation::sendInviteRequest()
{
    const QString id = inviteMC["txt_id"].text();
    if (id.isEmpty())
        return main.getNotice("Char ID can't be empty!");
    const auto onSent = [this] {
        main.giveMessage("invitation has been sent");
        hall.refreshData();
    };
    change(Crew.inviteCharacter(id), onSent).withoutOverlay().refusedAs("Unable to send invitation.\n");
}

void CrewInvitation::initRequestMember(int page)
{
    inviteMC.hide();
    requestsMC.show();
    const auto show = [this, page](const Value& reply) {
        memberRequest.show(reply["requests"], page);
        requestsMC["txt_empty"].setVisible(reply["requests"].isEmpty());
    };
    ask(Crew.getMemberRequests(), show).refusedAs("Error: ");
}

void CrewInvitation::decide(bool accepts)
{
    const Value id = memberRequest.picked()["char_id"];
    if (id.isNone())
        main.getNotice("Please select a member");
    else if (accepts)
        send(Crew.acceptMember(id), "Member accepted", "Failed to accept the member. Please try again later");
    else
        send(Crew.rejectMember(id), "Member rejected", notRejected);
}

void CrewInvitation::send(const Request& decision, const QString& done, const QString& failed)
{
    const auto onDecided = [this, done] {
        main.getNotice(done);
        memberRequest.unpick();
        initRequestMember();
        hall.refreshData();
    };
    change(decision, onDecided).refusedAs("Error: ").orNotice(failed).orLookAgain();
}
