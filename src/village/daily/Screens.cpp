/*
 * Registers the daily screens, each with named views that bring it into a certain state. pressed
 * and answered both make a function that takes a Tour, the first from a list of clicks, the second
 * from a prepared reply to one server call. Views that need more, such as another account type or
 * clock, call such a function inside a lambda of their own. The adders are gathered in
 * dailyScreens at the end, so a new one has to be listed there.
 */
#include "Storage/Character.h"
#include "app/Registry.h"
#include "village/daily/BattlePass.h"
#include "village/daily/DailyRewards.h"
#include "village/daily/DailyRoulette.h"
#include "village/daily/DailyScratch.h"
#include "village/daily/DailyStamp.h"
#include "village/daily/GiveawayCenter.h"
#include "village/daily/WelcomeLogin.h"

namespace {

void addStampCard(Registry& registry)
{
    const QString name = "Panels.DailyStamp";
    registry.add<DailyStamp>(name);
    registry.view(name + "-claimed", pressed(name, {"panel.btn_claim_0"}));

    const auto tier = [](int days, const char* item) { return Value::record({{"price", days}, {"item", item}}); };
    const Value tiers{tier(3, "item_03"), tier(7, "gold_5000"), tier(12, "skill_01"), tier(20, "essential_05")};
    // Fifteen stamps and a count of 15 against tiers at 3, 7, 12 and 20: the first tier is ticked,
    // the next two offer their buttons, and the fourth shows neither. The card has six places, so
    // the last two stay hidden.
    registry.view(name + "-four-tiers",
                  answered(name, "DailyReward.getAttendances",
                           Value::record({{"status", 1},
                                          {"attendances", {1, 2, 4, 5, 6, 7, 8, 10, 11, 12, 13, 15, 16, 17, 31}},
                                          {"count", 15},
                                          {"items", tiers},
                                          {"rewards", {1, 0, 0, 0}}})));
}

void addDailyRewards(Registry& registry)
{
    const QString name = "Panels.DailyRewards";
    registry.add<DailyRewards>(name);
    registry.view(name + "-claimed", pressed(name, {"claim_0", "claim_3"}));
    registry.view(name + "-experience", pressed(name, {"claim_1"}));
    registry.view(name + "-scroll", [name](Tour& tour) {
        tour.enterVillage();
        // The level and the answer have to be in place before the clicks that depend on them.
        Character.character_lvl = "80";
        tour.answer("DailyReward.claimScrollOfWisdom", Value::record({{"status", 1}}));
        pressed(name, {"claim_2", "btn_confirm"})(tour);
    });
}

void addRoulette(Registry& registry)
{
    const QString name = "Panels.DailyRoulette";
    registry.add<DailyRoulette>(name);
    registry.view(name + "-prize", pressed(name, {"panel.btn_spin"}));
    registry.view(name + "-stopped", pressed(name, {"panel.btn_spin", "btn_confirm"}));
    registry.view(name + "-spent", answered(name, "DailyRoulette.getData",
                                            Value::record({{"status", 1}, {"bonus", 5}, {"can_spin", 0}})));
}

void addScratchCards(Registry& registry)
{
    const QString name = "Panels.DailyScratch";
    registry.add<DailyScratch>(name);
    registry.view(name + "-list", pressed(name, {"btn_reward"}));
    registry.view(name + "-prize", pressed(name, {"scratch_0"}));
    registry.view(name + "-spent", pressed(name, {"scratch_0", "popupRewardMC.btn_confirm"}));
    // Twelve tickets are more than the ticket clip counts: the text says 12 while the clip stays
    // at left_9. The wait then lets the card play for half a second.
    registry.view(name + "-scratching", [name](Tour& tour) {
        answered(name, "DailyScratch.getData",
                 Value::record({{"status", 1}, {"consecutive", 5}, {"ticket", 12}}))(tour);
        tour.click("scratch_1");
        tour.wait(500);
    });
}

void addWelcomeWeek(Registry& registry)
{
    const QString name = "WelcomeLogin";
    registry.add<WelcomeLogin>(name);
    Value gifts = Value::list();
    // The size is read before the push, so the first three gifts count as claimed and the others
    // do not. With 4 logins that gives three ticks, a claim button on day 4 and locks on days 5 to
    // 7.
    for (const char* gift : {"gold_2000", "item_02:5", "skill_01", "material_01:120", "pet_05", "set_11_%s", "wpn_35"})
        gifts.push(Value::record({{"r", gift}, {"c", int(gifts.size() < 3)}}));
    registry.view(name + "-fourth-day", answered(name, "WelcomeLogin.get",
                                                 Value::record({{"status", 1}, {"logins", 4}, {"rewards", gifts}})));
}

// As much of everything as a giveaway can have.
Value crowdedGiveaway(int winners)
{
    // One long sentence serves as title, as task name and, four times over, as description.
    const QString name = "Deliver the letters that were sent to the wrong side of the moor";
    const Value task = Value::record({{"name", name}, {"progress", 12500}, {"total", 12500}});
    Value drawn = Value::list();
    // Every third name, from the first on, is the long one.
    while (drawn.size() < winners)
        drawn.push(Value::record(
            {{"id", 98765 + drawn.size()}, {"name", drawn.size() % 3 ? "Wren" : "Wide Mouthed Reed Warbler"}}));
    // An empty list of winners puts the screen in its open state, a filled one in its drawn state.
    // joined follows the same number, so the open one still has its join button.
    return Value::record(
        {{"id", 123456},
         {"title", name},
         {"desc", (name + ". ").repeated(4)},
         {"prizes", {"wpn_35", "skill_01", "gold_250000", "material_01:120", "pet_05", "back_20", "tp_5", "emblem"}},
         {"participants", 98765},
         {"timestamp", 31'000'000},
         {"joined", winners > 0},
         {"winners", drawn},
         {"requirements", {task, task, task, task}}});
}

void addGiveaways(Registry& registry)
{
    const QString name = "GiveawayCenter";
    const auto listing = [name](const std::vector<Value>& giveaways) {
        return answered(name, "GiveawayService.get",
                        Value::record({{"status", 1}, {"giveaways", Value::list(giveaways)}}));
    };
    registry.add<GiveawayCenter>(name);
    registry.view(name + "-joined", pressed(name, {"panelMC.btn_join"}));
    registry.view(name + "-history", pressed(name, {"panelMC.btn_history"}));
    registry.view(name + "-empty", listing({}));
    // Four giveaways are one more than a page of tabs holds.
    registry.view(name + "-long",
                  listing({crowdedGiveaway(0), crowdedGiveaway(0), crowdedGiveaway(0), crowdedGiveaway(0)}));
    // At ten a page, 25 winners make three pages, the last one half full.
    registry.view(name + "-winners", listing({crowdedGiveaway(25)}));
}

// The steps are seven battles apart.
Value roadAfter(int battles, int claimedSteps)
{
    const QStringList wares{"gold_13600",   "material_874", "tokens_20", "essential_05",
                            "essential_12", "back_20",      "pet_05"};
    Value road = Value::list(), prizes = Value::list(), claimed = Value::list();
    for (int step = 1; step <= 30; ++step)
        road.push(7 * step);
    // Each step has two prizes, 30 places apart: prizes 0 and 30 both belong to step 0 and need 7
    // battles. claimed is filled in the same order, so both prizes of a step count as claimed
    // together. As 30 divided by 7 leaves 2, the two show different wares.
    for (int prize = 0; prize < 2 * road.size(); ++prize) {
        const int step = prize % road.size();
        prizes.push(Value::record({{"requirement", road[step]}, {"id", wares[prize % wares.size()]}}));
        claimed.push(step < claimedSteps);
    }
    return Value::record({{"status", 1},
                          {"road", road},
                          {"prizes", prizes},
                          {"progress", Value::record({{"battles", battles}, {"claimed", claimed}})},
                          {"season", 12},
                          {"seconds_left", 1'800'000},
                          {"rewards", {"gold_13600", "pet_05"}}});
}

void addBattlePass(Registry& registry)
{
    const QString name = "BattlePass";
    registry.add<BattlePass>(name);
    const auto walked = [name](int battles, int claimedSteps) {
        return answered(name, "BattlePass.getRoad", roadAfter(battles, claimedSteps));
    };
    // 101 battles meet the first 14 steps (14 * 7 = 98), and with 12 claimed two are left to take.
    registry.view(name + "-on-the-way", walked(101, 12));
    registry.view(name + "-free-account", [=](Tour& tour) {
        tour.enterVillage();
        Character.account_type = 0;
        walked(66, 7)(tour);
    });
    registry.view(name + "-claimed-all", [=](Tour& tour) {
        // 143 battles meet 20 steps (20 * 7 = 140). The road starts with 19 claimed and the answer
        // to claimAll has 20, so a single step changes.
        walked(143, 19)(tour);
        tour.answer("BattlePass.claimAll", roadAfter(143, 20));
        tour.click("btn_claimAll");
        tour.click("btn_confirm");
    });
    // 240 battles are past the last requirement, which is 30 * 7 = 210.
    registry.view(name + "-finished", walked(240, 30));
    registry.view(name + "-new-season", [=](Tour& tour) {
        tour.setServerTime(QDate(2026, 4, 1).startOfDay(utc));
        pressed(name, {"btn_next", "btn_next", "btn_next", "btn_next"})(tour);
    });
}

const Screens dailyScreens{addStampCard,   addDailyRewards, addRoulette,  addScratchCards,
                           addWelcomeWeek, addGiveaways,    addBattlePass};

} // namespace
