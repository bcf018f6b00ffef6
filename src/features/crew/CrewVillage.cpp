#include "features/crew/CrewVillage.h"

#include "features/crew/CrewRewards.h"
#include "features/crew/CrewStamina.h"
#include "features/crew/hall/CrewHall.h"
#include "features/crew/war/CrewBattle.h"

namespace {

constexpr int harbourPollSeconds = 10;

// A building as it is and as it would be. The last level is paid in the crew's tokens, the others in its gold. Once
// somebody has built it, or nobody knows whether, the popup closes.
class BuildingUpgrade : public GroupScreen {
public:
    BuildingUpgrade(Main& main, const crew::Building& building, Main::Action upgraded)
        : GroupScreen(main, "CrewUpgrade"), building(building), upgraded(std::move(upgraded))
    {
        constexpr int topLevel = 3;
        onClick(clip["btn_close"], &BuildingUpgrade::destroy);
        onClick(clip["btn_upgrade"], &BuildingUpgrade::upgrade);
        const int next = std::min(level + 1, topLevel);
        reloadWith(
            [this] { ask(Crew.getCrewData(), crew::keepRecords, [] {}).afterFailure(&BuildingUpgrade::destroy); });
        clip["txt_title"].setText(building.data()["name"].toString());
        showStage("current", "Current Level ", level);
        showStage("next", "Next Level ", next);

        showCost(clip["goldMC"], "Crew Gold", next < topLevel);
        showCost(clip["tokenMC"], "Crew Token", level == topLevel - 1);
        clip["btn_upgrade"].setVisible(level < topLevel);
        clip["txt_top"].setVisible(level >= topLevel);
    }

private:
    void showStage(const QString& which, const QString& words, int level) const
    {
        clip["txt_" + which + "_level"].setText(words + QString::number(level));
        clip["txt_" + which + "_bonus"].setText(building.bonusAt(level));
        clip[which + "MC"].gotoAndStop(building.key);
        clip[which + "MC"][building.key].gotoAndStop(crew::levelLabel(level));
    }

    void showCost(const Clip& cost, const QString& currency, bool isAsked) const
    {
        cost.setVisible(isAsked);
        cost["lbl_cost"].setText("Upgrade Cost");
        cost["txt_cost"].setText(building.data()["price"][level + 1].toString());
        cost["lbl_currency"].setText(currency);
    }

    // No second tap may pay for the next level at the price of this one: the popup doesn't stay.
    void upgrade()
    {
        change(Crew.upgradeBuilding(building.data()["upgradeId"]), &BuildingUpgrade::finish)
            .orNotice("Unable to upgrade building.\nPlease try again later")
            .orLookAgain();
    }

    void finish()
    {
        destroy();
        upgraded();
    }

    void onDestroy() override { following.reset(); }

    const crew::Building building;
    const int level = building.level();
    const Main::Action upgraded;
    Main::Hold following = main.followHud([this] {
        if (building.level() != level)
            destroy();
    });
};

} // namespace

CrewVillage::CrewVillage(Main& main, Clip content) : CrewPlace(main, std::move(content), harbourPollSeconds)
{
    onClick(panelMC["btn_return"], &CrewVillage::destroy);
    onClick(panelMC["btn_leaderboard"], [&main] { main.openWebPage("leaderboard"); });
    onClick(panelMC["btn_CrewBattle"], &CrewVillage::openWar);
    onClick(panelMC["btn_CrewHall"], &CrewVillage::openHall);
    onClick(panelMC["btn_CrewShop"], [&main] { main.loadPanel("Panels.CrewShop"); });
    onClick(clanStatusMc["btn_reward"], [this, &main] { showScreen<CrewRewards>(clip, main); });
    onClick(clanStatusMc["btn_buystamina"],
            [this, &main] { showScreen<CrewStamina>(clip, main, CrewStamina::InHarbour); });
    coverHub();
    showAgain();
    updateTimeleft();
    crew::becomeHome(clip);
}

void CrewVillage::showAgain()
{
    panelMC.show();
    initStatusDisplay();
    initPlayerHead();
    getMiniGameData();
}

void CrewVillage::initStatusDisplay()
{
    CrewPlace::initStatusDisplay();
    const Value record = CrewState.crew_data;
    clanStatusMc["txt_crew"].setText(record["name"].toString());
    clanStatusMc["txt_members"].setText(crew::outOf(record["members"], record["max_members"], " / "));
    clanStatusMc["txt_crew_gold"].setText(record["golds"].toString());
    clanStatusMc["txt_crew_token"].setText(record["tokens"].toString());
    for (const crew::Building& building : crew::buildings) {
        const Clip button = panelMC[building.key];
        button.gotoAndStop(crew::levelLabel(building.level()));
        crew::isMasterOrElder() ? onClick(button, &CrewVillage::openUpgrade, building) : offClick(button);
    }
}

// A member who was kicked is refused here, and so finds themself back in the village.
void CrewVillage::updateTimeleft()
{
    if (!tickClock())
        return;
    askForStamina("Unable to get stamina data", [this] { destroy(); });
}

// On fresh records: the other leader may have raised it.
void CrewVillage::openUpgrade(const crew::Building& building)
{
    ask(Crew.getCrewData(), crew::keepRecords,
        [=, this] { showScreen<BuildingUpgrade>(clip, main, building, [this] { refreshCrew(); }); });
}

void CrewVillage::refreshCrew()
{
    ask(Crew.getCrewData(), crew::keepRecords, [] {}).ifRefused([] {});
}

// The war polls by itself.
void CrewVillage::openWar()
{
    loadMovie("CrewBattle", [this](const Clip& content) {
        nextPoll.stop();
        showScreen<CrewBattle>(main.loader, main, self(), content);
    });
}

void CrewVillage::openHall()
{
    loadMovie("CrewHall", [this](const Clip& content) { showScreen<CrewHall>(main.loader, main, self(), content); });
}

void CrewVillage::onDestroy()
{
    CrewPlace::onDestroy();
    Crew.destroy();
}
