// The hall's list of members, and the gifts of onigiri.
#include "Storage/Character.h"
#include "app/kit/FriendProfile.h"
#include "features/clan/ClanHall.h"

namespace {

constexpr int giftStep = 100, mostGifts = 40'000, tokensPerOnigiri = 10, giftTaxPercent = 10;

void payForGift(const Value& reply)
{
    Character.addTokens(-reply["price"].toInt64());
}

} // namespace

PickList::Setup ClanHall::memberRows()
{
    return {.rows = numberedClips(membersMC, "member_", 12),
            .controls = {membersMC},
            .texts = {{"member_name", "name"},
                      {"member_level", "level"},
                      {"member_stamina", "stamina"},
                      {"member_reputation", "reputation"},
                      {"member_gold_donated", "gold_donated"},
                      {"member_token_donated", "token_donated"}},
            .idField = "char_id",
            .changed = [this] { showMemberButtons(); },
            .separator = " / "};
}

void ClanHall::wireMembers()
{
    onClick(membersMC["btn_profile"], &ClanHall::onMemberAction, &ClanHall::openProfile);
    onClick(membersMC["btn_remove"], &ClanHall::onMemberAction, &ClanHall::askToRemove);
    onClick(membersMC["btn_promote"], &ClanHall::onMemberAction, &ClanHall::promote);
    onClick(membersMC["btn_send"], &ClanHall::onMemberAction, &ClanHall::askForGiftLimit);

    sendOnigiriMC.hide();
    onClick(sendOnigiriMC["btn_close"], [this] { sendOnigiriMC.hide(); });
    onClick(sendOnigiriMC["btnPrev"], &ClanHall::changeGift, -giftStep);
    onClick(sendOnigiriMC["btnNext"], &ClanHall::changeGift, giftStep);
    onClick(sendOnigiriMC["btn_send"], &ClanHall::sendGift);
}

void ClanHall::getMembers(int page)
{
    showMemberButtons();
    ask(Clan.getMembersInfo(), &ClanHall::onMembers, page).refusedAs("Error: ");
}

// Whoever the player is looking at stays, unless they have left. Without records nobody knows what leaving would end.
void ClanHall::reloadPage()
{
    const auto show = [this] {
        if (ClanState.clan_data["name"] == clanRenameMC["txt_name"].text())
            closeManagement();
        if (tabs.current() == Members)
            getMembers(members.page());
        if (sendOnigiriMC.isVisible())
            askForGiftLimit(members.picked());
    };
    refreshData(show, true, [this] { quitMC.hide(); });
}

void ClanHall::onMembers(int page, const Value& reply)
{
    members.show(reply["members"], page);
    membersMC["txt_total_members"].setText(reply["members"].size());
    if (members.picked().isMissing())
        sendOnigiriMC.hide(); // whoever it was for has left
    showMemberButtons();
}

void ClanHall::showMemberButtons()
{
    membersMC["btn_profile"].setVisible(!members.picked().isMissing());
    for (const char* button : {"btn_remove", "btn_promote", "btn_send"})
        membersMC[button].setVisible(leadsClan());
}

void ClanHall::onMemberAction(void (ClanHall::*action)(const Value&))
{
    if (const Value member = members.picked(); member.isMissing())
        main.getNotice("Please select a member first!");
    else
        (this->*action)(member);
}

void ClanHall::openProfile(const Value& member)
{
    if (friendProfile)
        friendProfile->destroy();
    friendProfile = openFriendProfile(main, member["char_id"], true);
}

void ClanHall::askToRemove(const Value& member)
{
    // That closes the hall, unless somebody is still writing there.
    const auto onRemoved = [this] { announcement.isUnsaved() ? reloadPage() : refreshAndClose(); };
    confirm("Are you sure that you want to remove " + member["name"].toString() + " from your clan?",
            [=, this] { change(Clan.kickMember(member["char_id"]), onRemoved).orLookAgain(); });
}

void ClanHall::promote(const Value& member)
{
    const auto onPromoted = [this, member] {
        main.giveMessage(member["name"].toString() + " is promoted as elder!");
        refreshData([this] { showMemberButtons(); });
    };
    change(Clan.promoteElder(member["char_id"]), onPromoted).orLookAgain();
}

void ClanHall::askForGiftLimit(const Value& member)
{
    ask(Clan.getOnigiriInfo(member["char_id"]), &ClanHall::openGift, member).orLookAgain();
}

void ClanHall::openGift(const Value& member, const Value& limit)
{
    max_amount = mostGifts - limit["onigiri"].toInt();
    sendOnigiriMC.show();
    sendOnigiriMC["member_name"].setText(member["name"].toString());
    sendOnigiriMC["onigiri_limit"].setText(limit["info"].toString());
    showGiftPrice();
}

void ClanHall::changeGift(int by)
{
    if (by < 0 ? amount > giftStep : amount < max_amount)
        amount += by;
    showGiftPrice();
}

void ClanHall::showGiftPrice()
{
    const int cost = amount * tokensPerOnigiri, tax = cost * giftTaxPercent / 100;
    sendOnigiriMC["numTxt"].setText(amount);
    sendOnigiriMC["tax"].setText(QString("Price: %1 + %2 Tax").arg(cost).arg(tax));
    sendOnigiriMC["tokenCost"].setText(cost + tax);
    sendOnigiriMC["char_tokens"].setText(Character.account_tokens);
}

void ClanHall::sendGift()
{
    if (Character.account_type == 0 && Character.emblem_duration == -1)
        return main.giveMessage("Must be Permanent Emblem User!");
    change(Clan.giveOnigiri(members.picked()["char_id"], amount), payForGift, &ClanHall::onGiftSent).orLookAgain();
}

void ClanHall::onGiftSent(const Value& reply)
{
    main.giveMessage(reply["amount"].toString() + " Onigiri Successfully Sent!");
    sendOnigiriMC["onigiri_limit"].setText(reply["info"].toString());
    showGiftPrice();
}
