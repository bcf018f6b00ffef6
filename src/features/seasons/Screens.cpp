/*
 * Enters the seasonal menus in the registry, along with named views that are reached by pressing
 * buttons from a freshly opened menu. addSeason turns a table of views into entries with a
 * prepared milestone reply, and addSeasons supplies one table for each menu. addLaterSeasonViews
 * adds those that need other replies, a confirmation or a running battle. Both functions are
 * handed over by the one object at the end.
 */
#include "Combat/Rehearsal.h"
#include "app/Registry.h"
#include "features/seasons/ChristmasMenu.h"
#include "features/seasons/ConfrontingDeathMenu.h"
#include "features/seasons/FeastOfGratitudeMenu.h"
#include "features/seasons/IndependenceMenu.h"
#include "features/seasons/PagedSeasons.h"
#include "features/seasons/YinYangMenu.h"

namespace {

// Enters a menu, and a view for each row of buttons. On its milestones 36 battles are won and two rewards claimed.
template <class Menu>
void addSeason(Registry& registry, const QString& name, const QString& service,
               std::initializer_list<std::pair<const char*, QStringList>> views)
{
    registry.add<Menu>(name);
    // Each pair is copied, because the elements of an initializer_list are const and the button
    // paths are changed in place.
    for (auto [view, buttons] : views) {
        // The tables leave out the common prefix: "menuMC.btn_battle" becomes
        // "panelMC.menuMC.btn_battle". Views registered without addSeason have to spell it out.
        for (QString& button : buttons)
            button.prepend("panelMC.");
        // The names are joined with a hyphen, as in "SummerMenu-refill". The lambda holds copies,
        // since it may run long after the arguments of addSeason are gone.
        registry.view(name + '-' + view, [=](Tour& tour) {
            const Value claimed{true, true, false, false, false, false, false, false};
            // The reply is set before any button is pressed, so it is ready when a press opens the
            // milestones. Views that never ask for it simply leave it unused.
            tour.answer(service + ".getBonusRewards",
                        Value::record({{"status", 1}, {"milestone", 36}, {"rewards", claimed}}));
            pressed(name, buttons)(tour);
        });
    }
}

void addSeasons(Registry& registry)
{
    // These paths recur in several tables. They are relative to panelMC, so they suit addSeason
    // only.
    const QString battle = "menuMC.btn_battle", next = "bossDetailMc.btn_next";
    const QStringList milestones{"menuMC.btn_milestone"}, rewards{"menuMC.btn_rewardList"};
    // "locked" turns the page four times, from boss 1 to boss 5, the only page on which this menu
    // can show its lock.
    addSeason<HalloweenMenu>(registry, "HalloweenMenu", "HalloweenEvent2025",
                             {{"boss", {battle}},
                              {"locked", {battle, next, next, next, next}},
                              {"rules", {battle, "bossDetailMc.btn_rules"}},
                              {"milestones", {battle, "bossDetailMc.btn_milestone"}},
                              {"rewards", rewards}});
    // "refill" presses the hearts on the second page, which shows that they work after a page has
    // been turned. The help button sits on the main page here, so "rules" needs one press only.
    addSeason<SummerMenu>(registry, "SummerMenu", "SummerEvent2025",
                          {{"boss", {battle}},
                           {"refill", {battle, next, "bossDetailMc.energyMC.heartBtn"}},
                           {"rules", {"menuMC.btn_help"}},
                           {"milestones", milestones},
                           {"rewards", rewards}});
    // There is no battle button on this menu: pressing an enemy on the main page leads straight to
    // the boss.
    addSeason<YinYangMenu>(registry, "YinYangMenu", "YinYangEvent",
                           {{"boss", {"menuMC.enemy1"}},
                            {"milestones", {"menuMC.milestoneYinBtn"}},
                            {"rewards", {"menuMC.rewardListBtn"}}});
    // "boss" goes one step further than "parade", from the row of bosses to the sheet of one.
    addSeason<IndependenceMenu>(registry, "IndependenceMenu", "IndependenceEvent2025",
                                {{"parade", {"menuMC.battleBtn"}},
                                 {"boss", {"menuMC.battleBtn", "battleMC.boss_1"}},
                                 {"milestones", {"menuMC.milestoneBtn"}},
                                 {"global", {"menuMC.globalMilestoneBtn"}}});
    // "preview" first opens the package page, because the button it wants is on a prize there.
    addSeason<FeastOfGratitudeMenu>(registry, "FeastOfGratitudeMenu", "ThanksGivingEvent2025",
                                    {{"bosses", {battle}},
                                     {"boss", {battle, "bossDetailMc.enemy_3"}},
                                     {"milestones", milestones},
                                     {"package", {"menuMC.btn_package"}},
                                     {"preview", {"menuMC.btn_package", "packageMC.iconMC_4.btn_preview"}}});
    addSeason<ChristmasMenu>(registry, "ChristmasMenu", "ChristmasEvent2025",
                             {{"bosses", {battle}},
                              {"boss", {battle, "bossDetailMc.enemy_1"}},
                              {"milestones", milestones},
                              {"rewards", rewards},
                              {"new-year", {"menuMC.btn_newYear"}},
                              {"minigame", {"menuMC.btn_minigame"}}});
    // "story" presses start on the sheet and then the mask. Like the other paths, "clickmask" is
    // looked up inside panelMC.
    addSeason<ConfrontingDeathMenu>(registry, "ConfrontingDeathMenu", "ConfrontingDeathEvent2025",
                                    {{"boss", {battle}},
                                     {"milestones", milestones},
                                     {"training", {"menuMC.btn_training"}},
                                     {"story", {battle, "bossDetailMc.btn_start", "clickmask"}}});
}

void addLaterSeasonViews(Registry& registry)
{
    registry.view("ConfrontingDeathMenu-leaderboard",
                  pressed("ConfrontingDeathMenu", {"panelMC.menuMC.btn_leaderboard"}));
    // Adds the press that confirms the gift. Its path has no panelMC, as the window lies outside
    // the menu's panel; this is also why such views cannot go through addSeason.
    const auto afterGift = [](const QString& menu, const QStringList& buttons) {
        return pressed(menu, buttons + QStringList{"btn_confirm"});
    };
    // The presses only start the battle; untilTurn wraps them to carry the tour on into it.
    registry.view("HalloweenMenu-fight",
                  rehearsal::untilTurn(
                      pressed("HalloweenMenu", {"panelMC.menuMC.btn_battle", "panelMC.bossDetailMc.btn_start"})));
    // One refusal serves two views: YinYangMenu gets it for its opening call, IndependenceMenu
    // only when the global milestones are asked for.
    const Value over = Value::record({{"status", 2}, {"result", "The event is over."}});
    registry.view("YinYangMenu-refused", answered("YinYangMenu", "YinYangEvent.getBattleData", over));
    // This refusal must be in place before the press that triggers the call, so the view sets the
    // answer and presses the button itself.
    registry.view("IndependenceMenu-refused", [over](Tour& tour) {
        tour.answer("IndependenceEvent2025.getGlobalBonusRewards", over);
        pressed("IndependenceMenu", {"panelMC.menuMC.globalMilestoneBtn"})(tour);
    });
    // The call succeeds here, with an energy of 5 and no other data of the event.
    registry.view("YinYangMenu-tired",
                  answered("YinYangMenu", "YinYangEvent.getBattleData", Value::record({{"status", 1}, {"energy", 5}})));
    // There are two confirmations: the one listed here follows the buy button, and afterGift
    // appends the one for the gift.
    registry.view("FeastOfGratitudeMenu-bought",
                  afterGift("FeastOfGratitudeMenu", {"panelMC.menuMC.btn_package",
                                                     "panelMC.packageMC.priceMC.emblemMC.btn_buy", "btn_confirm"}));
    // Claiming has no confirmation of its own in this list, so the only one is that added by
    // afterGift.
    registry.view("ChristmasMenu-new-year-had",
                  afterGift("ChristmasMenu", {"panelMC.menuMC.btn_newYear", "panelMC.newYearMC.btn_claim"}));
    registry.view("ConfrontingDeathMenu-taught",
                  afterGift("ConfrontingDeathMenu",
                            {"panelMC.menuMC.btn_training", "panelMC.trainingMC.skill_0.btn_buy_1", "btn_confirm"}));
}

// Nothing outside can name this object, so its constructor has to pass both functions on. They are
// given in order, the menus before the views that build on them.
const Screens seasonScreens{addSeasons, addLaterSeasonViews};

} // namespace
