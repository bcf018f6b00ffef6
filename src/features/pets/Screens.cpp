/*
 * Registers the pet screens by name, along with views that show them in a certain state. A view is
 * a tour: it enters the village, may set a server answer in advance, opens the screen and clicks
 * through a list of buttons. The click lists follow the screens' own flow, so renaming a clip or
 * changing the order of steps in a screen means changing them here too.
 */
#include "Storage/Character.h"
#include "app/kit/Chooser.h"
#include "features/pets/DragonHuntReward.h"
#include "features/pets/PetCombination.h"
#include "features/pets/PetShops.h"
#include "features/pets/PetVilla.h"
#include "features/pets/Pets.h"

namespace {

// Bittern keeps four pets, of which two are ready to be combined.
Registry::Steps pressedByKeeper(const QString& screen, const QStringList& buttons, const Value& combined = {})
{
    return [=](Tour& tour) {
        tour.enterVillageAs("Bittern");
        // Set before the screen opens and the clicks begin, so that it is in place when the
        // combination is asked for.
        if (!combined.isNone())
            tour.answer("PetCombination.combinePet", combined);
        tour.open(screen);
        for (const QString& button : buttons)
            tour.click(button);
        tour.wait(800);
    };
}

void addPen(Registry& registry)
{
    const QString pen = "Panels.Pets";
    registry.add<Pets>(pen);
    registry.view(pen + "-at-home", pressedByKeeper(pen, {"slot_2"}));
    registry.view(pen + "-lesson", pressed(pen, {"skill_4"}));
    registry.view(pen + "-feeder", pressed(pen, {"btn_feed", "feederMC.feed_0.btn_feed"}));
    registry.view(pen + "-name", pressed(pen, {"btn_rename"}));
    registry.view(pen + "-badges", pressed(pen, {"btn_rename", "renameMc.btn_getBadge"}));
    registry.view(pen + "-preview", pressed(pen, {"btn_preview"}));
}

void addPetShops(Registry& registry)
{
    Chooser::add(registry, "Scroll_Pet",
                 {{"btn_PetShop", "Panels.PetShop"},
                  {"btn_PetVilla", "Panels.PetVilla"},
                  {"btn_PetCombination", "PetCombination"}});

    registry.add<PetShop>("Panels.PetShop");
    registry.view("Panels.PetShop-last-page", pressed("Panels.PetShop", {"btn_next", "item_2"}));
    registry.add<TailedBeast>("Panels.TailedBeast");
    registry.view("Panels.TailedBeast-top-up", pressed("Panels.TailedBeast", {"item_3"}));
}

// The ready account has all rooms, so the locked ones are somebody else's.
void visitSmallVilla(Tour& tour)
{
    // Only the status is given: 1 is an empty room and 0 a locked one. The record has no `pets`,
    // so no cards are listed.
    const auto room = [](int status) { return Value::record({{"status", status}}); };
    tour.enterVillage();
    tour.answer("PetService.getVillaData",
                Value::record({{"status", 1}, {"slots", {room(1), room(0), room(0), room(0)}}}));
    tour.open("Panels.PetVilla");
}

void addVilla(Registry& registry)
{
    const QString villa = "Panels.PetVilla";
    const QString train = "petMC_0.trainMC.btn_train", action = "roomMC_0.btn_action";
    registry.add<PetVilla>(villa);
    registry.view(villa + "-training", pressedByKeeper(villa, {train, "btn_hide"}));
    // Skips the training it has just begun: the room's action button asks first, and confirming
    // ends the wait.
    registry.view(villa + "-done", pressed(villa, {train, action, "btn_confirm"}));
    // The same button is clicked twice: first it reads "Skip", and once the room is done it checks
    // the pet out.
    registry.view(villa + "-checkout", pressed(villa, {train, action, "btn_confirm", action}));
    registry.view(villa + "-locked", visitSmallVilla);
    registry.view(villa + "-unlock", [](Tour& tour) {
        visitSmallVilla(tour);
        // Room 1 is the first locked one, where this button opens the unlock dialog.
        tour.click("roomMC_1.btn_action");
    });
}

void addCombination(Registry& registry)
{
    const QString name = "PetCombination", list = "panelMC.popupSelectPet.";
    // Three clicks fill one side: open the list, pick a pet, confirm. The right side picks the
    // second frame, so that the two sides don't ask for the same one.
    const QStringList left{"panelMC.btn_change_icon0", list + "pet_selectInnerFrame0", list + "btnConfirm"};
    const QStringList right{"panelMC.btn_change_icon1", list + "pet_selectInnerFrame1", list + "btnConfirm"};
    const QStringList combine = left + right + QStringList{"panelMC.combine_btn_mc", "btn_confirm"};
    registry.add<PetCombination>(name);
    // Leaves out the last confirm, so the view ends with the second list still open and a pet
    // picked in it.
    registry.view(name + "-list", pressedByKeeper(name, left + right.first(2)));
    registry.view(name + "-ready",
                  pressedByKeeper(name, left + right + QStringList{"panelMC.successUpBtn", "btn_confirm"}));
    // The outcome is fixed by the given answer, so that the failed and the hatched view each come
    // out the same every time.
    registry.view(name + "-failed", pressedByKeeper(name, combine, Value::record({{"status", 1}, {"success", false}})));
    registry.view(
        name + "-hatched",
        pressedByKeeper(name, combine, Value::record({{"status", 1}, {"success", true}, {"pets", "pet_06"}})));
    registry.add<DragonHuntReward>("DragonHuntReward");
}

// Nothing else in this file uses the object, and its unnamed namespace hides it from others:
// constructing it is what hands over the four functions.
const Screens petScreens{addPen, addPetShops, addVilla, addCombination};

} // namespace
