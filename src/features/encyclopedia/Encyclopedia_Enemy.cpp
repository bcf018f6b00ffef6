/*
 * Lets the player browse enemies and fight a test battle against up to three of them. The shared
 * browser keeps selectedId, and btn_plus copies it into battleEnemyId, whose length alone decides
 * which queue slots are seen. Background, scale and command of the team are read from
 * Character.encyclopedia_battle when the battle starts, so the options hold for a queue and for a
 * single enemy alike.
 */
#include "features/encyclopedia/Encyclopedia_Enemy.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/EnemyInfo.h"

namespace {

// A copy of the ids, since opening the battle closes every screen.
void fightTestBattle(Main& main, QStringList enemies)
{
    const player::TestBattle& options = Character.encyclopedia_battle;
    fightAgainst(
        main,
        {.mode = combat::BattleVars::TEST_MATCH, .commandsTeam = options.controllable, .scale = options.multiplier},
        enemies, options.background);
}

} // namespace

Encyclopedia_Enemy::Encyclopedia_Enemy(Main& main)
    : FighterBrowser(main, {.art = "Encyclopedia_Enemy",
                            .word = "Enemy",
                            .folder = "enemy",
                            .prefix = "enemy",
                            .ids = [] { return EnemyInfo.getEncyIds(); },
                            .record = [](const QString& id) { return EnemyInfo.getEnemyStats(id); }})
{
    onClick(panelMC["btn_plus"], &Encyclopedia_Enemy::addEnemy);
    onClick(panelMC["btn_reset"], &Encyclopedia_Enemy::resetEnemy);
    onClick(panelMC["btn_battle"], &Encyclopedia_Enemy::startBattle);
    onClick(panelMC["btn_option"], [this] { options.openOption(); });
    updateBackgroundHolder();
    updateBattlePrep();
    showFirstPage();
}

void Encyclopedia_Enemy::onDeselected()
{
    panelMC["btn_plus"].hide();
    options.closeOption();
}

void Encyclopedia_Enemy::addEnemy()
{
    // Tested before the selection, so a full queue is reported even when nothing is chosen. The
    // same enemy may be queued more than once.
    if (battleEnemyId.size() == std::ssize(queueSlots))
        return main.showMessage("Can't add more than 3 enemy");
    if (selectedId.isEmpty())
        return;
    // The length before the append is the next free place: with one enemy queued, the second goes
    // to slot 1. The append must therefore follow.
    const Clip slot = queueSlots[size_t(battleEnemyId.size())];
    icons.loadIconSWF("enemy", selectedId, slot["iconHolder"], "StaticFullBody");
    battleEnemyId << selectedId;
    updateBattlePrep();
}

void Encyclopedia_Enemy::resetEnemy()
{
    battleEnemyId.clear();
    updateBattlePrep();
}

void Encyclopedia_Enemy::updateBattlePrep()
{
    // With two queued, places 0 and 1 show and place 2 is hidden.
    for (int place = 0; const Clip& slot : queueSlots)
        slot.setVisible(place++ < battleEnemyId.size());
}

void Encyclopedia_Enemy::updateBackgroundHolder()
{
    icons.loadIconSWF("mission", Character.encyclopedia_battle.background, panelMC["bg"], "BattleBG");
}

// Without a queue, the chosen enemy comes alone.
void Encyclopedia_Enemy::startBattle()
{
    if (!hasSkillEquipped(main))
        return;
    // A queue goes before the selection, and with neither the button does nothing.
    if (!battleEnemyId.isEmpty())
        fightTestBattle(main, battleEnemyId);
    else if (!selectedId.isEmpty())
        fightTestBattle(main, {selectedId});
}
