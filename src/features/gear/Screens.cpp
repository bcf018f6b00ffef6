/*
 * Registers the gear screens by name, together with views: scripted tours that log in, open a
 * screen and click it into a certain state. The helpers return steps that run later with a Tour,
 * so they capture their arguments by value. Many views reach a screen through the buttons that
 * lead to it, and so depend on the clip names used there.
 */
#include "app/Registry.h"
#include "features/gear/Achievement.h"
#include "features/gear/Animation_Shop.h"
#include "features/gear/Blacksmith.h"
#include "features/gear/CharacterDelete.h"
#include "features/gear/LevelUp.h"
#include "features/gear/Rename.h"
#include "features/gear/SpecialClassChange.h"
#include "features/gear/UI_Gear.h"
#include "features/gear/UI_Profile.h"

namespace {

// Opens the celebration through levelUp, as no button leads to it. The wait decides how far the
// animation has run: 1000 milliseconds for the rising view, 3500 for the later one.
Registry::Steps watchLevelUpFor(int milliseconds)
{
    return [milliseconds](Tour& tour) {
        tour.enterVillage();
        tour.main().levelUp();
        tour.wait(milliseconds);
    };
}

void addGearPopups(Registry& registry)
{
    registry.add<CharacterDelete>("Popups.CharacterDelete");
    // Ends with the password typed and nothing confirmed, so the character isn't deleted.
    registry.view("Popups.CharacterDelete", [](Tour& tour) {
        tour.logIn();
        tour.open("Panels.CharacterSelect");
        tour.click("slot_0");
        tour.click("btn_delete");
        tour.type("txt_pass", "six herons");
    });

    registry.add<LevelUp>("Popups.LevelUp");
    registry.view("Popups.LevelUp", watchLevelUpFor(3500));
    registry.view("Popups.LevelUp-rising", watchLevelUpFor(1000));
}

void addTrunk(Registry& registry)
{
    const QString gear = "Panels.UI_Gear";
    registry.add<UI_Gear>(gear);
    // The hover comes last, so that the pointer rests on the slot that was just clicked.
    registry.view(gear + "-trying-on", [gear](Tour& tour) {
        tour.enterVillageAs("Bittern");
        tour.open(gear);
        tour.click("mcSet");
        tour.click("item_1.clickmask");
        tour.hover("item_1.clickmask");
    });
    registry.view(gear + "-sorts", pressed(gear, {"mcBackItem", "sortMC.btn_sort"}));
    registry.view(gear + "-essentials", pressed(gear, {"mcEssentials"}));
    registry.view(gear + "-dyes", pressed(gear, {"mcColor"}));
    registry.view(gear + "-selling", pressed(gear, {"btn_sell_mode"}));
    // Sell mode has to be on before the slot's sell button is pressed, and that button opens the
    // panel which has "btn_next_10".
    registry.view(gear + "-sale", pressed(gear, {"mcMaterials", "btn_sell_mode", "item_0.btn_sell", "btn_next_10"}));

    // The order matters: a new preset takes what is worn, so the set is changed and the back item
    // taken off between the two unlockings, which makes the cards differ. The plus stands on card
    // 0 while there is no preset, and on card 1 after the first.
    const QStringList twoPresets{"btn_preset", "plusHolder0",      "btn_confirm", "btnClose",
                                 "mcSet",      "item_1.btn_equip", "mcBackItem",  "btn_unequip",
                                 "btn_preset", "plusHolder1",      "btn_confirm"};
    registry.view(gear + "-presets", pressed(gear, twoPresets));
    registry.view(gear + "-preset-name", pressed(gear, twoPresets + QStringList{"presetItem0.btnRename"}));
}

// Bittern has a class, and talents to show.
Registry::Steps inBitternsProfile(const QStringList& buttons, const QString& pointedAt = {})
{
    // Copies the buttons and the target, since the parameters are gone when the steps run. The
    // hover follows the clicks because its target may exist only after them.
    return [=](Tour& tour) {
        pressedAs("Bittern", "Panels.UI_Profile", buttons)(tour);
        if (!pointedAt.isEmpty())
            tour.hover(pointedAt);
        tour.wait(100);
    };
}

void addProfile(Registry& registry)
{
    registry.add<UI_Profile>("Panels.UI_Profile");
    registry.view("Panels.UI_Profile-master", inBitternsProfile({}, "fireDesc"));
    registry.view("Panels.UI_Profile-no-class", [](Tour& tour) {
        pressedAs("Crake", "Panels.UI_Profile", {})(tour);
        tour.hover("classMC.changeClassBtn");
    });

    registry.add<Rename>("Popups.Rename");
    registry.view("Popups.Rename", pressed("Panels.UI_Profile", {"btn_rename"}));
    registry.view("Popups.Rename-badges", pressed("Popups.Rename", {"btn_getBadge", "buyItemMC.btnNext"}));

    registry.add<Animation_Shop>("Panels.Animation_Shop");
    // Opened from the profile, as its "panelMC" clips belong to the screen that the first button
    // brings up.
    registry.view("Panels.Animation_Shop-fallen",
                  inBitternsProfile({"btn_Animation_Shop", "panelMC.btn_dead", "panelMC.anim_0.clickmask"}));

    const QString classes = "SpecialClassChange";
    // The views below build on these two clicks: open the change of class, then pick a card.
    const QStringList chosen{"classMC.changeClassBtn", "panelMC.select_heal"};
    registry.add<SpecialClassChange>(classes);
    registry.view(classes, inBitternsProfile(chosen, "panelMC.select_heal"));
    // Takes only the first click, so that the page is turned with no class picked.
    registry.view(classes + "-further", inBitternsProfile({chosen[0], "panelMC.pager.nextBtn"}, "panelMC.select_info"));
    registry.view(classes + "-question", inBitternsProfile(chosen + QStringList{"panelMC.btnComfirm"}));
    // Goes one popup further than the question and stops at the price, so no tokens are spent.
    registry.view(classes + "-fee",
                  inBitternsProfile(chosen + QStringList{"panelMC.btnComfirm", "showPopupConfirmMc.panel.btnOk"}));
}

void addCoat(Registry& registry)
{
    const QString coat = "Achievement";
    registry.add<Achievement>(coat);
    const QStringList opened{"btn_Achievement"};
    // Presses the wear button too, whereas the halfway view stops at a patch and the young one at
    // the opened coat.
    registry.view(coat, inBitternsProfile(opened + QStringList{"patch_17", "panelMC.btnWear"}));
    registry.view(coat + "-halfway", pressed("Panels.UI_Profile", opened + QStringList{"patch_12"}));
    registry.view(coat + "-young", pressedAs("Stint", "Panels.UI_Profile", opened));
}

void addForge(Registry& registry)
{
    registry.add<Blacksmith>("Panels.Blacksmith");
    registry.view("Panels.Blacksmith-forged", pressed("Panels.Blacksmith", {"panel.item_0.forgeBtn"}));
}

// The functions above are local to this file, so a new group has to be listed here to be run.
const Screens gearScreens{addGearPopups, addTrunk, addProfile, addCoat, addForge};

} // namespace
