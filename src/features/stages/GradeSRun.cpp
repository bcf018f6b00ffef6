#include "features/stages/GradeSRun.h"

#include "Combat/BattleManager.h"
#include "Combat/finish/Finish.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "features/stages/Ambush.h"
#include "features/stages/GradeSStage.h"
#include "features/stages/Lineups.h"
#include "features/stages/StageLoad.h"

namespace {

constexpr int battlesOfChain = 3;

// Against three different ones.
void beginSingleBattle(Main& main, const player::BattleKind& kind)
{
    QStringList pool{"ene_440", "ene_441", "ene_442", "ene_443", "ene_444"}, drawn;
    // `takeAt` removes the drawn enemy from the pool, so it can't be drawn twice.
    while (drawn.size() < fullLineup)
        drawn << pool.takeAt(drawIndexIn(pool));
    fightAgainst(main, kind, gsEnemies(drawn),
                 MissionLibrary.getMissionInfo(kind.target.toString())["msn_bg"].toString());
}

// The team enters each battle as it has left the one before.
void startGradeSBattle(Main& main, int number, player::BattleKind kind)
{
    // The lambda copies `kind` before `next` is assigned, so the copy doesn't contain this link.
    // Battles 1 and 2 each add their own, and battle 3 adds none, which ends the chain.
    if (number < battlesOfChain)
        kind.next = [=, &main](const BattleOutcome& won) {
            player::BattleKind next = kind;
            next.remainingStatus = won.remainingStatus;
            startGradeSBattle(main, number + 1, next);
        };
    fightAgainst(main, kind, drawWithRepeats(gsEnemies({"ene_445", "ene_446", "ene_447"})), "mission_275");
}

void beginAmbushRun(Main& main, const player::BattleKind& kind)
{
    const QStringList enemies = gsEnemies({"ene_448", "ene_449", "ene_450"});
    // Ambushes before the sixth draw from these three with repeats, while the sixth brings the
    // three as they stand.
    loadAmbushBattle(
        main,
        {.kind = kind, .random_enemy = enemies, .final_enemy = enemies, .max_engagement = 6, .roads = {"mission_04"}});
}

void beginWalk(Main& main, const GradeSStage::Plan& plan, const player::BattleKind& kind)
{
    loadStage<GradeSStage>(main, "mission/" + plan.movie + ".swf", &plan, kind);
}

} // namespace

void beginGradeSRun(Main& main, int stage, player::BattleKind kind)
{
    kind.origin = "SMissionMap";
    Character.battle = kind; // so that a run that can't be loaded is called off
    switch (stage) {
    case 1: return beginSingleBattle(main, kind);
    case 2: return startGradeSBattle(main, 1, kind);
    case 3: return beginAmbushRun(main, kind);
    case 4: return beginWalk(main, GradeSStage::Mission_277, kind);
    case 5: return beginWalk(main, GradeSStage::Mission_278, kind);
    }
}

QStringList gsEnemies(QStringList lineup)
{
    // An enemy without an entry stays. If the map has "ene_460" for "ene_448", then "ene_448,
    // ene_449" becomes "ene_460, ene_449".
    for (QString& enemy : lineup)
        if (const Value standIn = GradeSState.gsEnemyMap[enemy]; standIn.toBool())
            enemy = standIn.toString();
    return lineup;
}
