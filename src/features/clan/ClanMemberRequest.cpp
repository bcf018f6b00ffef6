#include "features/clan/ClanMemberRequest.h"

#include "app/kit/Badges.h"
#include "app/kit/GF.h"

namespace {

constexpr int requestReloadDelay = 1000;

void showApplicant(const PagedList::Row& row)
{
    const Value applicant = row.entry;
    const std::array own{applicant["element_1"].toInt(), applicant["element_2"].toInt(),
                         applicant["element_3"].toInt()};
    row.slot["emblemMc"].setVisible(applicant["emblem"].toInt() == 1);
    for (int element = 1; element <= 5; ++element)
        row.slot.numbered("element_", element).gotoAndStop(std::ranges::count(own, element) ? 2 : 1);
}

} // namespace

ClanMemberRequest::ClanMemberRequest(Main& main)
    : ClanScreen(main, "ClanMemberRequest"),
      members(*this, {.rows = numberedClips(clip, "member_", 8),
                      .controls = {clip},
                      .texts = {{"member_id", "char_id"}, {"member_name", "name"}, {"member_level", "level"}},
                      .show = showApplicant,
                      .idField = "char_id",
                      .pagingKeepsPicks = false,
                      .emptyHasNoPages = true,
                      .separator = " / "})
{
    failures.unknown = "Unknown error";
    onClick(clip["btn_close"], &ClanMemberRequest::destroy);
    onClick(clip["btn_accept"], &ClanMemberRequest::onAcceptReq);
    onClick(clip["btn_reject"], &ClanMemberRequest::onRejectReq);
    onClick(clip["btn_rejectAll"], &ClanMemberRequest::onRejectAllReq);
    onClick(clip["btn_invite_member"], &ClanMemberRequest::onInviteMember);
    onClick(addMemberMC["btn_close"], &ClanMemberRequest::destroy);
    onClick(addMemberMC["btn_search"], &ClanMemberRequest::searchCharacter);
    onClick(addMemberMC["btn_invite_member"], &ClanMemberRequest::sendInviteRequest);
    clip["txt_page"].setText("0 / 0");
    addMemberMC.hide();
    reloadWith([this] {
        getMembersTable();
        refreshData();
    });
    getMembersTable();
}

void ClanMemberRequest::getMembersTable()
{
    const auto onGetMembersRes = [this](const Value& reply) { members.show(reply["requests"], members.page()); };
    ask(Clan.getMemberRequests(), onGetMembersRes).refusedAs("Error: ");
}

bool ClanMemberRequest::hasSelection()
{
    if (members.picked().isMissing())
        main.getNotice("Please select a member first!");
    return !members.picked().isMissing();
}

void ClanMemberRequest::onAcceptReq()
{
    if (hasSelection())
        decide("Are you sure that you want to accept this request?", true,
               Clan.acceptMember(members.picked()["char_id"]));
}

void ClanMemberRequest::onRejectReq()
{
    if (hasSelection())
        decide("Are you sure that you want to reject this request?", false,
               Clan.rejectMember(members.picked()["char_id"]));
}

void ClanMemberRequest::onRejectAllReq()
{
    decide("Are you sure that you want to reject all requests?", false, Clan.rejectMembers());
}

// The question stands until the service has agreed, the player closes it, or others have changed what it is about.
void ClanMemberRequest::decide(const QString& question, bool accepts, const Request& request)
{
    const auto askAgain = [=, this] { decide(question, accepts, request); };
    const auto lookAgain = [=, this](const Value& reply) {
        reply["requests"] == members.entries() ? askAgain() : members.show(reply["requests"], members.page());
    };
    confirm(question, [=, this] {
        change(request, &ClanMemberRequest::onDecided, accepts)
            .orNotice(accepts ? "Failed to accept the member. Please try again later"
                              : "Failed to reject the request. Please try again later")
            .ifRefused([=, this](const Value& refusal) {
                reportFailure(main, refusal, {.refusal = FailureStyle::Notice, .prefix = "Error: "});
                ask(Clan.getMemberRequests(), lookAgain).otherwise(askAgain);
            });
    });
}

void ClanMemberRequest::onDecided(bool accepts)
{
    main.getNotice(accepts ? "Member accepted" : "Member has been rejected");
    members.show({});
    after(requestReloadDelay, &ClanMemberRequest::getMembersTable);
    if (accepts)
        refreshData();
}

void ClanMemberRequest::onInviteMember()
{
    addMemberMC.show();
    characterInfo.hide();
    addMemberMC["btn_invite_member"].hide();
}

void ClanMemberRequest::searchCharacter()
{
    onInviteMember();
    const QString id = addMemberMC["search"].text();
    ask("CharacterService.getInfo", asPlayer(id), &ClanMemberRequest::showCard, id);
}

void ClanMemberRequest::showCard(const QString& id, const Value& reply)
{
    const Value character = reply["character_data"], looks = reply["character_sets"];
    if (!character.isRecord())
        return main.getNotice(failures.unknown);
    char_id = id;
    const bool isPremium = reply["account_type"].toInt() != 0;
    characterInfo.show();
    addMemberMC["btn_invite_member"].show();
    characterInfo["lvlMC.txt_lvl"].setText(character["character_level"].toString());
    characterInfo["txt_name"].setText(character["character_name"].toString());
    characterInfo["emblemMC"].setVisible(isPremium);
    showRank(characterInfo["rankMC"], character["character_rank"]);
    showElement(characterInfo["element_1"], character["character_element_1"]);
    showElement(characterInfo["element_2"], character["character_element_2"]);
    showElement(characterInfo["element_3"], isPremium ? character["character_element_3"] : 0);

    const Clip holder = characterInfo["holder"];
    GF::removeAllChild(holder);
    outfit.emplace().fillHead(holder.add(main.create("CharHead")), looks["hairstyle"].toString(),
                              looks["face"].toString(), looks["hair_color"].toString(), looks["skin_color"].toString());
}

void ClanMemberRequest::sendInviteRequest()
{
    if (char_id.isEmpty())
        return main.getNotice("No char_id!");
    const auto onSent = [this] {
        main.giveMessage("Invitation has been sent");
        refreshData();
    };
    change(Clan.inviteCharacter(char_id), onSent).withoutOverlay().refusedAs("Unable to send Invitation.\n");
}
