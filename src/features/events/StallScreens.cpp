// What stands beside the seasons' menus: skill shops, the spending track, the slime game, and the divine tree.
#include "Storage/Character.h"
#include "app/kit/PanelFamily.h"
#include "features/events/DivineTree.h"
#include "features/events/IndependenceSpending.h"
#include "features/events/PetFrenzy.h"
#include "features/events/SkillShop.h"

namespace {

void shopWithAFreeAccount(Tour& tour)
{
    tour.enterVillage();
    // Both changes come between entering the village and opening the shop, so that the shop opens
    // on a free account which already owns one skill.
    Character.account_type = 0;
    Character.updateSkills("skill_602");
    tour.open("SummerTraining");
}

void addSkillShops(Registry& registry)
{
    // The first shop fills its season by position, so a new field ahead of these three would shift
    // its strings. The others name their fields, and whatever they leave out keeps its default.
    const std::pair<const char*, SkillShop::Season> shops[]{
        {"SummerTraining", {"summer2025", "SummerEvent2025", "summer"}},
        {"HalloweenTraining",
         {.record = "halloween2025", .service = "HalloweenEvent2025", .background = "halloween", .purchasable = 1}},
        {"YinYangTraining",
         {.record = "yinyang2025",
          .service = "YinYangEvent",
          .background = "anniversary",
          .secondCountsForFirst = true,
          .question = "Confirm buying %1 for %2 tokens ?"}},
    };
    for (const auto& [name, season] : shops)
        addPanel<SkillShop>(registry, name, season);
    registry.view("SummerTraining-free-account", shopWithAFreeAccount);
}

void addSpendingTrack(Registry& registry)
{
    // Round brackets matter: they make 13 values of false, while braces would make a list of the
    // two values 13 and false. With the first two then set, 11 rewards are left unclaimed.
    Value claimed = Value::list(std::vector<Value>(13, false));
    claimed.setAt(0, true).setAt(1, true);
    registry.add<IndependenceSpending>("IndependenceSpending");
    registry.view("IndependenceSpending-halfway",
                  answered("IndependenceSpending", "IndependenceEvent2025.getSpendingRewards",
                           Value::record({{"status", 1}, {"spent", 1200}, {"rewards", claimed}})));
}

void watchSlimes(Tour& tour, int seconds)
{
    // The game's prizes, with material_2231 listed twice.
    const Value rewards{"material_2231", "material_2231", "essential_04", "gold_4000", "item_09"};
    tour.enterVillage();
    // The reply has to be ready before the game is shown, since the game asks for it on its own at
    // the end.
    tour.answer("ChristmasEvent2025.finishMinigame", Value::record({{"status", 1}, {"rewards", rewards}}));
    // Shown directly, without the menu that normally opens it, so the two callbacks have nothing
    // to do.
    showScreen<PetFrenzy>(tour.main().loader, tour.main(), PetFrenzy::Menu{{}, [](int) {}, [] {}});
    tour.wait(seconds * 1000);
}

void addSlimeGame(Registry& registry)
{
    registry.view("PetFrenzy", [](Tour& tour) { watchSlimes(tour, 5); });
    // The same steps with a longer wait, 61000 ms against 5000, which gives the game time to reach
    // its result.
    registry.view("PetFrenzy-result", [](Tour& tour) { watchSlimes(tour, 61); });
}

void waterAGrowingTree(Tour& tour)
{
    pressed("DivineTree",
            {"panelMC.btn_seed", "panelMC.treeListMC.tree_0.btn_plant", "panelMC.btn_watering_can"})(tour);
    // Lets the first watering play on before the can is pressed again; the shorter wait afterwards
    // leaves the second one in progress.
    tour.wait(2000);
    tour.click("panelMC.btn_watering_can");
    tour.wait(700);
}

// Of a gardener of some standing, whose tree is ripe.
Registry::Steps underARipeTree(const QStringList& buttons)
{
    // Holds its own copy of the buttons, for the steps are carried out later than this call.
    return [buttons](Tour& tour) {
        const Value tree = Value::record(
            {{"level", 3}, {"experience", 250}, {"tree", "tree_plum"}, {"chance", 2}, {"total_harvest", 17}});
        // Eight milestones, of which the first three are already claimed.
        const Value claimed{true, true, true, false, false, false, false, false};
        tour.answer("DivineTree.getData", Value::record({{"status", 1}, {"data", tree}}));
        tour.answer("DivineTree.getBonusRewards",
                    Value::record({{"status", 1}, {"milestone", 17}, {"rewards", claimed}}));
        pressedAs("Bittern", "DivineTree", buttons)(tour);
    };
}

void addDivineTree(Registry& registry)
{
    const QString name = "DivineTree";
    registry.add<DivineTree>(name);
    registry.view(name + "-seeds", pressed(name, {"panelMC.btn_seed"}));
    registry.view(name + "-preview", pressed(name, {"panelMC.btn_seed", "panelMC.treeListMC.tree_2.btn_preview"}));
    registry.view(name + "-rules", pressed(name, {"panelMC.btn_rules"}));
    registry.view(name + "-leaderboard", pressed(name, {"panelMC.btn_leaderboard"}));
    registry.view(name + "-watering", waterAGrowingTree);
    // An empty list opens the screen and leaves it as it is.
    registry.view(name + "-ripe", underARipeTree({}));
    registry.view(name + "-bonus", underARipeTree({"panelMC.btn_open"}));
    registry.view(name + "-milestones", underARipeTree({"panelMC.btn_milestone"}));
}

const Screens stallScreens{addSkillShops, addSpendingTrack, addSlimeGame, addDivineTree};

} // namespace
