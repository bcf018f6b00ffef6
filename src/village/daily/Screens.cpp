#include "village/daily/Screens.h"

#include "Storage/Character.h"
#include "app/Registry.h"
#include "village/daily/DailyRewards.h"
#include "village/daily/DailyRoulette.h"
#include "village/daily/DailyStamp.h"

namespace {

// Opens the screen over the village, with this in place of the server's reply.
Registry::Steps answered(const QString& screen, const QString& method, const Value& reply)
{
    return [=](Tour& tour) {
        tour.enterVillage();
        tour.answer(method, reply);
        tour.open(screen);
    };
}

// Opens the screen over the village, presses these buttons, and each time waits for what follows.
Registry::Steps pressed(const QString& screen, const QStringList& buttons)
{
    return [=](Tour& tour) {
        tour.enterVillage();
        tour.open(screen);
        for (const QString& button : buttons) {
            tour.click(button);
            tour.wait(1500);
        }
    };
}

void addStampCard(Registry& registry)
{
    const QString name = "Panels.DailyStamp";
    registry.add<DailyStamp>(name);
    registry.view(name + "-claimed", pressed(name, {"panel.btn_claim_0"}));

    const auto tier = [](int days, const char* item) { return Value::record({{"price", days}, {"item", item}}); };
    const Value tiers{tier(3, "item_03"), tier(7, "gold_5000"), tier(12, "skill_01"), tier(20, "essential_05")};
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

} // namespace

void registerDailyScreens(Registry& registry)
{
    addStampCard(registry);
    addDailyRewards(registry);
    addRoulette(registry);
}
