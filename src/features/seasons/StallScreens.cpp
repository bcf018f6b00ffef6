// What stands beside the seasons' menus: skill shops, the spending track and the slime game.
#include "Storage/Character.h"
#include "app/kit/PanelFamily.h"
#include "features/seasons/IndependenceSpending.h"
#include "features/seasons/PetFrenzy.h"
#include "features/seasons/SkillShop.h"

namespace {

// The character is altered after the village is entered and before the shop opens, so that the
// shop is built with these values already in place.
void shopWithAFreeAccount(Tour& tour)
{
    tour.enterVillage();
    Character.account_type = 0;
    Character.updateSkills("skill_602");
    tour.open("SummerTraining");
}

void addSkillShops(Registry& registry)
{
    // Each name is the key by which the panel is opened, as tour.open does above and the Yin Yang
    // menu's training button does with its link. What an entry leaves out keeps the default of
    // Season: summer has two purchasable skills and the common question, and only Halloween goes
    // down to one.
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
    // Thirteen flags with the first two set, so the view shows claimed and unclaimed rewards
    // together.
    Value claimed = Value::list(std::vector<Value>(13, false));
    claimed.setAt(0, true).setAt(1, true);
    registry.add<IndependenceSpending>("IndependenceSpending");
    registry.view("IndependenceSpending-halfway",
                  answered("IndependenceSpending", "IndependenceEvent2025.getSpendingRewards",
                           Value::record({{"status", 1}, {"spent", 1200}, {"rewards", claimed}})));
}

// The answer to the end of the game is laid down before the screen opens, so it is there whenever
// the game asks for it. The callbacks handed to the menu do nothing, as no menu stands behind the
// game here.
void watchSlimes(Tour& tour, int seconds)
{
    const Value rewards{"material_2231", "material_2231", "essential_04", "gold_4000", "item_09"};
    tour.enterVillage();
    tour.answer("ChristmasEvent2025.finishMinigame", Value::record({{"status", 1}, {"rewards", rewards}}));
    showScreen<PetFrenzy>(tour.main().loader, tour.main(), PetFrenzy::Menu{{}, [](int) {}, [] {}});
    tour.wait(seconds * 1000);
}

void addSlimeGame(Registry& registry)
{
    registry.view("PetFrenzy", [](Tour& tour) { watchSlimes(tour, 5); });
    registry.view("PetFrenzy-result", [](Tour& tour) { watchSlimes(tour, 61); });
}

// Nothing refers to this object by name: constructing it is what hands over the three functions
// above.
const Screens stallScreens{addSkillShops, addSpendingTrack, addSlimeGame};

} // namespace
