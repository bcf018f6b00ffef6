/*
 * Registers staged views of the battle controls, each of which brings the program into a known
 * state and leaves it there to be seen. Most start from bitternsTurn, which enters the village,
 * begins a fight and waits until a choice is open; inHerTurn adds presses and a final hover to
 * that. Buttons are named by their clip paths, so renaming a clip breaks the views that press it.
 */
#include "Combat/Rehearsal.h"
#include "Combat/controls/Battle_UI_Gear.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/Character.h"
#include "app/Registry.h"
#include "platform/display/Stage.h"

namespace {

// Bittern has something in every part of the bar. The second enemy is her own double.
combat::CharacterModel& bitternsTurn(Tour& tour, bool hasIntelligence = false)
{
    tour.enterVillageAs("Bittern");
    player::BattleKind kind{.mode = combat::BattleVars::FRIENDLY_MATCH};
    if (hasIntelligence) {
        kind.lentClass = combat::INTELLIGENCE_CLASS.toString();
        Character.intel_class_animation = false;
    }
    // Her double stands between the other two only when the class is lent; otherwise there are
    // just two enemies.
    const QStringList enemies =
        hasIntelligence ? QStringList{"ene_01", Character.fighterId(), "ene_02"} : QStringList{"ene_01", "ene_02"};
    Battle& battle = rehearsal::beginFight(tour, {.enemies = enemies, .kind = kind});
    rehearsal::waitForTurn(tour);
    tour.wait(1500);
    // whoMayAct is null outside an open choice, so the turn must be awaited first and still be
    // open after the pause.
    return *battle.controls().whoMayAct();
}

// In her turn, presses these and then points at that.
Registry::Steps inHerTurn(const QStringList& buttons, const QString& pointedAt = {})
{
    // The lists are captured by copy, because the steps run after this function has returned.
    return [=](Tour& tour) {
        bitternsTurn(tour);
        for (const QString& button : buttons) {
            tour.click(button);
            // Gives each press time to take effect before the next, as with "btnOption" and then
            // "panel.btn_logout".
            tour.wait(1100);
        }
        if (!pointedAt.isEmpty())
            tour.hover(pointedAt);
        tour.wait(100);
    };
}

// Heron is no sage, and so has no second page.
void showFriendsTurn(Tour& tour)
{
    tour.enterVillageAs("Bittern");
    const player::BattleKind kind{.mode = combat::BattleVars::FRIENDLY_MATCH, .commandsTeam = true};
    Battle& battle = rehearsal::beginFight(tour, {.enemies = {"ene_01"}, .allies = {"Heron"}, .kind = kind});
    // Dodges through the main player's turns until a teammate is to choose. A failed wait ends the
    // loop before whoMayAct is dereferenced.
    while (rehearsal::waitForTurn(tour) && battle.controls().whoMayAct()->place == combat::mainPlayer)
        tour.click("actionBar.btnDodge");
    tour.wait(1500);
}

void addActionBar(Registry& registry)
{
    registry.view("Combat.Controls-skill", inHerTurn({"speedBtn"}, "actionBar.skill_2"));
    registry.view("Combat.Controls-talent", inHerTurn({}, "actionBar.bl_0"));
    registry.view("Combat.Controls-passive", inHerTurn({}, "actionBar.pass_0"));
    registry.view("Combat.Controls-sage", inHerTurn({"actionBar.btn_senjutsu"}, "actionBar.senjutsu_0"));
    registry.view("Combat.Controls-friend", showFriendsTurn);
    registry.view("Combat.Controls-run", inHerTurn({"actionBar.btnRun"}));
    registry.view("Combat.Controls-logout", inHerTurn({"btnOption", "panel.btn_logout"}));
    registry.view("Combat.Controls-cooldowns", [](Tour& tour) {
        // One cooldown is set by hand, then a skill is used and the next turn awaited, so the bar
        // is seen one turn on.
        bitternsTurn(tour).actions_manager.setSingleCooldownFromEffect(11, {});
        tour.click("actionBar.skill_0");
        rehearsal::waitForTurn(tour);
        tour.click("autoBtn");
        tour.wait(400);
    });
    registry.view("Combat.Controls-exceptional", [](Tour& tour) {
        bitternsTurn(tour).actions_manager.greyOutActions(true);
        tour.wait(100);
    });
    registry.view("Combat.Controls-intelligence", [](Tour& tour) {
        bitternsTurn(tour, true);
        tour.hover("actionBar.btnClassSkill_1");
    });
}

void addItemRoll(Registry& registry)
{
    registry.add<Battle_UI_Gear>("Panels.Battle_UI_Gear");
    registry.view("Panels.Battle_UI_Gear", inHerTurn({"btn_UI_Gear"}, "item_3.iconMc"));
    // Opened from the village with no battle behind it, and with only three entries to list.
    registry.view("Panels.Battle_UI_Gear-few", [](Tour& tour) {
        tour.enterVillage();
        Character.character_consumables = "item_06:3,item_11:12,item_28:1";
        tour.open("Panels.Battle_UI_Gear");
    });
}

void addOrderEditor(Registry& registry)
{
    registry.view("Combat.Controls-order", [](Tour& tour) {
        tour.enterVillageAs("Bittern");
        tour.open("Panels.UI_Option");
        tour.click("panel.btn_AutoOrder");
        // As 7 and 17 share no factor, the first 17 steps reach each chip from 0 to 16 once, in
        // the order 0, 7, 14, 4, 11 and so on. Steps 17 and 18 press chips 0 and 7 a second time.
        for (int step = 0; step < 19; ++step)
            tour.click("editor.available.chip_" + QString::number(step * 7 % 17));
    });
    registry.view("Combat.Controls-no-order", pressed("Panels.UI_Option", {"panel.btn_AutoOrder"}));
}

void addSkillLab(Registry& registry)
{
    registry.view("Combat.Controls-lab", [](Tour& tour) {
        bitternsTurn(tour);
        // F8 is heard only once a battle's controls have begun, hence the turn before it.
        Stage::current().keyPressed(Qt::Key_F8);
        tour.click("btn_replay");
        tour.click("btn_right_25");
        tour.wait(700);
    });
}

const Screens controlScreens{addActionBar, addItemRoll, addOrderEditor, addSkillLab};

} // namespace
