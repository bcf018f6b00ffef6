#include "features/clan/ClanHall.h"

#include "Storage/Character.h"
#include "features/clan/ClanMemberRequest.h"
#include "features/groups/Donation.h"

ClanHall::ClanHall(Main& main)
    : ClanScreen(main, "ClanHall"),
      tabs(*this, {.tabs = namedClips(clip, {"btn_general", "btn_announcement", "btn_members", "btn_history"}),
                   .chosen = [this](int tab) { displayTab(tab); }})
{
    onClick(clip["btn_close"], &ClanHall::onClose);
    onClick(generalMC["btn_gold"], &ClanHall::openDonation, "gold");
    onClick(generalMC["btn_token"], &ClanHall::openDonation, "token");
    onClick(generalMC["btn_invite"], [this] { showScreen<ClanMemberRequest>(clip, this->main); });
    onClick(announcementMC["btn_save"], &ClanHall::saveAnnouncement);
    onClick(announcementMC["btn_publish"], &ClanHall::publishAnnouncement);
    reloadWith(&ClanHall::reloadPage);
    wireManagement();
    wireMembers();
    loadBanner();
    tabs.choose(General);
    refreshData({}, true); // somebody may have been promoted meanwhile
}

void ClanHall::displayTab(int tab)
{
    wasHeldUp = false;
    generalMC.setVisible(tab == General);
    announcementMC.setVisible(tab == Announcement);
    membersMC.setVisible(tab == Members);
    historyMC.hide();
    showBanner();
    if (tab == General)
        showGeneral();
    else if (tab == Announcement)
        showAnnouncement();
    else if (tab == Members)
        getMembers();
    else
        getHistory();
}

void ClanHall::loadBanner()
{
    if (Character.clan_banner.isEmpty())
        return;
    banner.add({Character.clan_banner, LoadRequest::Picture}, [this](const Loaded& crest) {
        if (!crest.ok())
            return;
        hasCrest = true;
        clip["clanLogoHolder"].add(crest.content);
        showBanner();
    });
}

// The clan's crest belongs to the general tab. Without it, the great banner shows the village's heron.
void ClanHall::showBanner()
{
    const bool showsCrest = hasCrest && generalMC.isVisible();
    clip["clanLogoHolder"].setVisible(showsCrest);
    clip["heron"].setVisible(!showsCrest);
}

void ClanHall::showGeneral()
{
    const Value clan = ClanState.clan_data;
    generalMC["txt_name"].setText(clan["name"].toString());
    generalMC["txt_id"].setText(clan["id"].toInt() > 0 ? clan["id"].toString() : "-R-");
    generalMC["txt_master"].setText(clan["master_name"].toString());
    generalMC["txt_elder"].setText(clan["elder_name"].orElse("-").toString());
    generalMC["txt_gold"].setText(clan["golds"].toString());
    generalMC["txt_token"].setText(clan["tokens"].toString());
    for (const ClanBuilding& building : clanBuildings) {
        const Clip plot = generalMC[building.field];
        plot["levels"].gotoAndStop(building.level() + 1);
        plot["txt_level"].setText("Level " + QString::number(building.level()));
        plot["txt_boost"].setText(building.boosts[building.level()]);
    }
    generalMC["btn_invite"].setVisible(leadsClan());
    generalMC["btn_manage"].setVisible(leadsClan());
}

void ClanHall::openDonation(const QString& currency)
{
    const Value fund = ClanState.clan_data[currency == "gold" ? "golds" : "tokens"];
    showScreen<Donation>(clip, main, Donation::Setup{Clan, "Clan", currency, fund, [this] { refreshData(); }});
}

void ClanHall::showAnnouncement()
{
    const Clip words = announcementMC["txt_announcement"];
    words.changeText([](movie::Text& text) { text.input = text.selectable = leadsClan(); });
    announcement.show(ClanState.clan_data["announcement"].toString(), leadsClan());
    announcementMC["btn_save"].setVisible(leadsClan());
    announcementMC["btn_publish"].setVisible(leadsClan());
}

// Saved twice it is the same, so a lost answer is a failure like any other, and the text stays.
void ClanHall::saveAnnouncement()
{
    const QString text = announcementMC["txt_announcement"].text();
    ask(Clan.updateAnnouncement(text), [this, text] {
        ClanState.clan_data.set("announcement", text);
        showAnnouncement();
        main.getNotice("Announcement has been updated!");
        refreshData();
    });
}

// What has been saved goes out, whatever the field shows.
void ClanHall::publishAnnouncement()
{
    if (announcement.isUnsaved())
        return main.getNotice("Please save the announcement first!");
    change(Clan.publishAnnouncement(), [this] {
        main.showMessage("The announcement has been published to your members mailbox");
    }).orNotice("Unable to publish the announcement. Please try again later");
}

void ClanHall::getHistory()
{
    ask(Clan.getHistory(), &ClanHall::showHistory)
        .withoutOverlay()
        .orMessage("The history couldn't be loaded.")
        .afterFailure([this] { showHistory({}); });
}

void ClanHall::showHistory(const Value& reply)
{
    historyMC.setVisible(tabs.current() == History);
    if (reply["histories"].toBool())
        history.show(reply["histories"]);
}

// The way out asks the service twice. Whoever is kept in by that leaves at the next try, unless they have stayed to
// work.
void ClanHall::onClose()
{
    announcement.leave([this] {
        if (std::exchange(wasHeldUp, true))
            return leaveClanVillage(main);
        ask(Clan.getSeason(), &ClanHall::onSeason)
            .orNotice("Clan server is unreachable.\nProbably maintenance.\nPlease try again later");
    });
}

void ClanHall::onSeason(const Value& season)
{
    ClanState.takeSeason(season);
    refreshAndClose();
}

void ClanHall::refreshAndClose()
{
    refreshData([this] { destroy(); }, true);
}

void ClanHall::onDestroy()
{
    following.reset();
    banner.clear();
    if (friendProfile)
        friendProfile->destroy();
}
