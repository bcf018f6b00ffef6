#include "app/Registry.h"
#include "features/gear/CharacterDelete.h"
#include "features/gear/LevelUp.h"
#include "features/gear/UI_Gear.h"

namespace {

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
    registry.view(gear + "-sale", pressed(gear, {"mcMaterials", "btn_sell_mode", "item_0.btn_sell", "btn_next_10"}));

    const QStringList twoPresets{
        "btn_preset",       "plusHolder0", "btn_confirm", "plusHolder1", "btn_confirm",         "btnClose",   "mcSet",
        "item_1.btn_equip", "mcBackItem",  "btn_unequip", "btn_preset",  "presetItem1.btnSave", "btn_confirm"};
    registry.view(gear + "-presets", pressed(gear, twoPresets));
    registry.view(gear + "-preset-name", pressed(gear, twoPresets + QStringList{"presetItem0.btnRename"}));
}

const Screens gearScreens{addGearPopups, addTrunk};

} // namespace
