/*
 * Fills and shows three panels that lie ready in the battle's clip and start hidden. The figures
 * are read from the Fight when a panel is shown, so a panel has to be shown again to be up to
 * date. Closing the read-out of life also starts the Fight's run.
 */
#include "Combat/scene/BattleHints.h"

#include "Combat/Battle.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/actions/Items.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Storage/Util.h"
#include "platform/data/Counted.h"

BattleHints::BattleHints(Battle& battle)
    : ScreenPart(battle), battle(battle), dragonHunt(battle.clip["dh_hint"]), readOut(battle.clip["sushiMc"]),
      totalDamage(battle.clip["totalDamageHint"])
{
    for (const Clip& panel : {dragonHunt, readOut, totalDamage})
        panel.hide();
    onClick(dragonHunt["captureBtn"], [&battle] { battle.onOpenGear(); });
    onClick(readOut["btnClose"], [this] { onCloseSushiMc(); });
}

void BattleHints::showDragonHuntHint()
{
    const combat::Fight& fight = battle.fight();
    const std::optional<combat::Capture>& capture = fight.setup.capture;
    if (!capture)
        return;
    dragonHunt.show();
    // The head is added on the first showing only, since further ones would pile up in the icon.
    if (const Clip icon = dragonHunt["dragonIconMc"]; icon.childCount() == 0)
        icon.add(battle.figures().getHead(*fight.enemy_team_players.front()));

    const int start = capture->CAPTURE_RANGE_START, end = capture->CAPTURE_RANGE_END;
    dragonHunt["catchableTxt"].setText(QString("Capturable range %1% - %2%").arg(start).arg(end));
    // A range of 20 to 50 scales the bar to 0.3 and moves it by 28, to 125.
    dragonHunt["redHpBarMc"].setScaleX((double(end) - start) / 100);
    dragonHunt["redHpBarMc"].setX(97 + std::trunc(start * 140.0 / 100));
}

void BattleHints::showPercentageHpOfEnemy()
{
    const combat::Fighter& boss = *battle.fight().enemy_team_players.front();
    const combat::HealthManager& life = boss.health_manager;
    // The capture hint gives way to this panel.
    hideDragonHuntHint();
    readOut.show();
    readOut["txt_hp"].setText(QString("%1/%2").arg(life.current_hp).arg(life.max_hp));
    readOut["txt_hp_prc"].setText(QString::number(combat::percentOfLifeLeft(boss)) + "%");
}

void BattleHints::onCloseSushiMc()
{
    readOut.hide();
    battle.fight().startRun();
}

void BattleHints::showTotalDamageHint()
{
    const combat::Fight& fight = battle.fight();
    // Battles without a limit of turns have no such panel.
    if (!fight.setup.MAX_TURNS)
        return;
    totalDamage.show();
    totalDamage["descTxt"].setText("Total Damage");
    // The count can fall below 0, which is shown as 0.
    totalDamage["turnTxt"].setText(counted(std::max(fight.agility_bar_manager.player_turns, 0), "Turn") +
                                   " remaining.");
    totalDamage["dmgTxt"].setText(Util::formatNumberWithDot(fight.total_damage_done));
}
