/*
 * Registers the tour's views of the village, its HUD and a banner. The functions that take no tour
 * set just some fields of the global Character, and what they leave out stays as it was on
 * entering the village. hubAfter runs one of them between entering and opening the HUD anew, and
 * hubViews hands the whole set over.
 */
#include "Storage/Character.h"
#include "app/Registry.h"

namespace {

// Level 1 and rank 1 fail the talent, sage and pet gates alike, and account type 0 hides the daily
// rewards.
void becomeNewcomer()
{
    Character.character_name = "Wren";
    Character.character_lvl = Character.character_rank = "1";
    Character.character_gold = "5000";
    Character.character_hair = "hair_03_1";
    Character.character_face = "face_01_1";
    Character.character_color_hair = "null|null";
    Character.account_type = 0;
    Character.account_tokens = 2000;
}

// The rank is left alone: the exam button of level 60 shows only if the character already has rank
// 5.
void reachExam()
{
    Character.character_lvl = "60";
    Character.character_xp = "150000";
    // This entry makes the HUD show the limited store.
    Character.hide_event << "mysterious-market";
    Character.has_notification = true;
}

// Level 85 alone opens the talent and sage gates, and welcome status 1 hides the welcome button.
void becomeSage()
{
    Character.character_lvl = "85";
    Character.character_rank = "9";
    Character.character_xp = "400000";
    Character.welcome_status = 1;
}

// Level 80 with rank 7 shows the last exam's button, while the sage gate, which wants a level
// above 80 or rank 8, is still shut and its lock reads "exam".
void growLarge()
{
    Character.character_name = "Wilhelmina <Wren> of the Western Marshes";
    Character.character_lvl = "80";
    Character.character_rank = "7";
    Character.character_xp = Character.character_gold = "999999999999999";
    Character.account_tokens = 2'000'000'000;
    Character.character_recruit_ids = QStringList{"npc_1", "npc_2"};
}

// The HUD chooses its buttons when it is built.
Registry::Steps hubAfter(void (*change)())
{
    return [change](Tour& tour) {
        tour.enterVillage();
        change();
        tour.main().removeLoadedPanel("Panels.HUD");
        tour.open("Panels.HUD");
        tour.main().refreshHud();
    };
}

void pointAtBuilding(Tour& tour)
{
    tour.enterVillage();
    tour.hover("btn_TalentShop");
    tour.wait(4400);
}

void showBanner(Tour& tour)
{
    tour.enterVillage();
    // The record has no action, so the picture gets no click of its own.
    tour.main().getPromotion(Value::record({{"url", Character.cdn + "banners/hunt.png"}, {"title", "A Great Hunt"}}));
    tour.wait(0);
}

void addHubViews(Registry& registry)
{
    registry.view("Panels.Village", pointAtBuilding);
    registry.view("Panels.HUD", &Tour::enterVillage);
    registry.view("Panels.HUD-before-jounin", [](Tour& tour) { tour.enterVillageAs("Avocet"); });
    registry.view("Panels.HUD-newcomer", hubAfter(becomeNewcomer));
    registry.view("Panels.HUD-exam", hubAfter(reachExam));
    registry.view("Panels.HUD-sage", hubAfter(becomeSage));
    registry.view("Panels.HUD-large", hubAfter(growLarge));
    registry.view("Panels.GetPromotion", showBanner);
}

const Screens hubViews{addHubViews};

} // namespace
