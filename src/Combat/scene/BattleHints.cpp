#include "Combat/scene/BattleHints.h"

#include "Combat/Battle.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/actions/Items.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Storage/Character.h"
#include "Storage/Util.h"
#include "app/kit/ItemTexts.h"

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
    if (const Clip icon = dragonHunt["dragonIconMc"]; icon.childCount() == 0)
        icon.add(battle.figures().getHead(*fight.enemy_team_players.front()));

    const int start = capture->CAPTURE_RANGE_START, end = capture->CAPTURE_RANGE_END;
    dragonHunt["catchableTxt"].setText(QString("Capturable range %1% - %2%").arg(start).arg(end));
    dragonHunt["redHpBarMc"].setScaleX((double(end) - start) / 100);
    dragonHunt["redHpBarMc"].setX(97 + std::trunc(start * 140.0 / 100));
}

void BattleHints::showPercentageHpOfEnemy()
{
    const combat::Fighter& boss = *battle.fight().enemy_team_players.front();
    const combat::HealthManager& life = boss.health_manager;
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
    if (!Character.battle.countsDamage)
        return;
    const combat::Fight& fight = battle.fight();
    const int turnsLeft = fight.agility_bar_manager.player_turns;
    totalDamage.show();
    totalDamage["descTxt"].setText("Total Damage");
    totalDamage["turnTxt"].setText(counted(std::max(turnsLeft, 0), "Turn") + " remaining.");
    totalDamage["dmgTxt"].setText(Util::formatNumberWithDot(fight.total_damage_done));
    if (turnsLeft < 1 && fight.vars.MATCH_RUNNING)
        endWithLastTurn();
}

void BattleHints::endWithLastTurn()
{
    combat::Fight& fight = battle.fight();
    fight.at(combat::mainPlayer)->playAnimation("standby");
    fight.agility_bar_manager.playWinAnimationToSelfAndTeammates();
    fight.enemy_team_players.front()->playAnimation("dead");
    fight.endBattle(true);
}
