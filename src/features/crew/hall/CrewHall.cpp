#include "features/crew/hall/CrewHall.h"

#include "features/crew/CrewRewards.h"
#include "features/crew/CrewVillage.h"
#include "features/crew/hall/HallPopups.h"
#include "features/crew/hall/Invitation.h"
#include "features/groups/Donation.h"

CrewHall::CrewHall(Main& main, const std::shared_ptr<CrewVillage>& crewVillage, Clip content)
    : GroupScreen(main, std::move(content)), crewVillage(crewVillage), panelMC(clip["panelMC"]),
      tabs(*this, {.tabs = namedClips(panelMC, {"profileBtn", "announcementBtn", "memberListBtn", "logBtn"}),
                   .chosen =
                       [this](int page) {
                           crewMembers.goTo(1);
                           changeCategory(page);
                       }}),
      crewMembers(*this, {.rows = numberedClips(memberList, "member_", 12),
                          .controls = {memberList},
                          .texts = {{"txt_name", "name"},
                                    {"txt_stamina", "stamina"},
                                    {"txt_damage", "damage"},
                                    {"txt_boss_kill", "boss_kill"},
                                    {"txt_gold", "gold_donated"},
                                    {"txt_token", "token_donated"}},
                          .show = renderCrewMember,
                          .idField = "char_id"})
{
    crewVillage->panelMC.hide();
    onClick(panelMC["btn_close"], &CrewHall::closePanel);
    onClick(announcement["btn_save"], &CrewHall::saveAnnouncementReq);
    reloadWith(&CrewHall::refreshData, true);
    wireProfile();
    wireMembers();
    tabs.choose(Profile);
    refreshData(true); // somebody may have been promoted meanwhile
}

void CrewHall::changeCategory(int page)
{
    const std::pair<Clip, void (CrewHall::*)()> pages[]{{profile, &CrewHall::initProfile},
                                                        {announcement, &CrewHall::initAnnouncement},
                                                        {memberList, &CrewHall::initMember},
                                                        {history, &CrewHall::initHistory}};
    const auto [chosen, fill] = pages[page];
    for (const auto& [art, init] : pages)
        art.setVisible(art == chosen);
    (this->*fill)();
}

void CrewHall::refreshData(bool behindOverlay)
{
    const auto show = [this](const Value& reply) {
        crew::keepRecords(reply);
        changeCategory(tabs.current());
    };
    PendingCall asking = ask(Crew.getCrewData(), show);
    asking.orMessage("Unable to refresh the data").ifRefused([] {});
    if (!behindOverlay)
        asking.withoutOverlay();
}

void CrewHall::closePanel()
{
    announcementField.leave([this] {
        if (const auto harbour = crewVillage.lock(); harbour && !harbour->isClosed())
            harbour->showAgain();
        destroy();
    });
}

void CrewHall::closeWithVillage()
{
    if (const auto harbour = crewVillage.lock())
        harbour->destroy();
    destroy();
}

void CrewHall::wireProfile()
{
    onClick(profile["btn_reward"], [this] { showScreen<CrewRewards>(clip, main); });
    onClick(profile["btn_faq"], &CrewHall::showDamageBonusFaq);
    onClick(profile["btn_invite"], [this] { showScreen<CrewInvitation>(clip, main, *this); });
    onClick(profile["btn_management"], [this] { showScreen<CrewManagement>(clip, main, *this); });
    onClick(profile["btn_donateGold"], &CrewHall::openDonate, QString("gold"));
    onClick(profile["btn_donateToken"], &CrewHall::openDonate, QString("token"));
    for (const char* button : {"btn_quit", "btn_disband"})
        onClick(profile[button], [this] { showScreen<CrewQuit>(clip, main, *this); });
}

void CrewHall::initProfile()
{
    const Value record = CrewState.crew_data;
    const bool hasElder = record["elder_id"].toInt() != 0;
    const std::pair<const char*, Value> texts[]{
        {"txt_name", record["name"]},
        {"txt_id", record["id"]},
        {"txt_master", crew::withId(record["master_id"], record["master_name"])},
        {"txt_elder", hasElder ? crew::withId(record["elder_id"], record["elder_name"]) : "-"},
        {"txt_members", crew::outOf(record["members"], record["max_members"])},
        {"txt_gold", record["golds"]},
        {"txt_token", record["tokens"]}};
    for (const auto& [name, value] : texts)
        profile[name].setText(value.toString());

    for (const crew::Building& building : crew::buildings) {
        const Clip card = profile[building.levelField];
        card["picture"].gotoAndStop(crew::levelLabel(building.level()));
        card["txt_name"].setText(building.data()["name"].toString());
        card["txt_level"].setText("[Level " + QString::number(building.level()) + "]");
        card["txt_effect"].setText(building.bonusAt(building.level()));
    }
    for (const char* button : {"btn_disband", "btn_management", "btn_invite"})
        profile[button].setVisible(crew::isMasterOrElder());
    profile["btn_disband.txt"].setText(crew::isMaster() ? "Disband" : "Quit");
    profile["btn_quit"].setVisible(!crew::isMasterOrElder());
}

void CrewHall::openDonate(const QString& currency)
{
    const Value fund = CrewState.crew_data[currency == "gold" ? "golds" : "tokens"];
    showScreen<Donation>(clip, main,
                         Donation::Setup{.service = Crew,
                                         .owner = "Crew",
                                         .currency = currency,
                                         .fund = fund,
                                         .changed = [this] { refreshData(); },
                                         .needsReceipt = true});
}

void CrewHall::showDamageBonusFaq()
{
    if (crew::gameData()["damage_bonus"].isEmpty())
        return main.showMessage("Coming Soon");
    showScreen<DamageBonusTable>(clip, main);
}

void CrewHall::initAnnouncement()
{
    announcement["txt"].changeText([](movie::Text& text) { text.input = crew::isMasterOrElder(); });
    announcementField.show(CrewState.crew_data["announcement"].toString(), crew::isMasterOrElder());
    announcement["btn_save"].setVisible(crew::isMasterOrElder());
}

// Saved twice it is the same, so a lost answer is a failure like any other, and the text stays.
void CrewHall::saveAnnouncementReq()
{
    const QString text = announcement["txt"].text();
    ask(Crew.updateAnnouncement(text), [this, text] {
        CrewState.crew_data.set("announcement", text);
        initAnnouncement();
        main.showMessage("Announcement has been updated!");
        refreshData();
    });
}

void CrewHall::initHistory()
{
    ask(Crew.getHistory(), [this](const Value& reply) { historyPane.show(reply["histories"]); })
        .withoutOverlay()
        .orMessage("Unable to get the history")
        .afterFailure([this] { historyPane.show({}); });
}
