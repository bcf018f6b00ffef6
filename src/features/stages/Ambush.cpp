/*
 * Plays a run that stops for battles and is reported once, at its end. `running` moves the marker
 * frame by frame until `isAmbushed` halts it. The notice then plays through to `onAmbushFinish`,
 * which starts the fight, and `onBattleWon` resumes the run from the distance already covered.
 * `last` carries each outcome into the next fight and finally into `onGoal`.
 */
#include "features/stages/Ambush.h"

#include "Combat/BattleManager.h"
#include "Storage/Character.h"
#include "app/kit/PlayerArt.h"
#include "features/stages/Lineups.h"
#include "features/stages/StageLoad.h"
#include "platform/data/Integrity.h"

namespace {

constexpr double TIME = 30, DISTANCE = 650;
constexpr double ENEMY_DEFAULT_HIT_CHANCE = 0.0001, ENEMY_HIT_CHANCE_INC = 0.0001;
constexpr double neverForcedWithin = 200;
constexpr int endOfAmbushNotice = 29;

} // namespace

Ambush::Ambush(Main& main, Clip content, Plan given)
    : Screen(main, std::move(content)), plan(std::move(given)), panelMC(clip["panelMC"]),
      closeup(panelMC["runBar.closeup"]), characterMC(createPlayerMc(main)), enemyHitChance(ENEMY_DEFAULT_HIT_CHANCE)
{
    std::ranges::generate(randomNumberArr, NumberUtil::getRandom);
    atFrame(panelMC["ambushMc"], endOfAmbushNotice, &Ambush::onAmbushFinish);
    getPlayerHead(main, closeup["iconHolder"]);
    panelMC["charMc"].add(characterMC->clip);
    characterMC->clip.setScaleX(-0.7);
    characterMC->clip.setScaleY(0.7);
    moveMarker(0);
    resume();
}

void Ambush::resume()
{
    panelMC.show();
    panelMC["bg"].playAll();
    characterMC->clip.gotoAndPlay("run");
    run = scope.eachFrame([this] { running(); });
}

void Ambush::pause()
{
    run.stop();
    panelMC["bg"].stopAll();
    characterMC->clip.gotoAndStop("stand");
}

void Ambush::running()
{
    if (isAmbushed()) {
        pause();
        ++engagedNum;
        enemyHitChance = ENEMY_DEFAULT_HIT_CHANCE;
        panelMC["ambushMc"].gotoAndPlay("play");
        return;
    }
    // Each quiet frame adds 0.0001, so after 99 of them the chance has grown from 0.0001 to 0.01.
    // An ambush sets it back.
    enemyHitChance += ENEMY_HIT_CHANCE_INC;
    // A step is 40 * 30 / 650, about 1.85, so the goal is reached after 353 steps.
    if (covered >= DISTANCE)
        onGoal();
    else
        moveMarker(covered + 40 * TIME / DISTANCE);
}

// Every frame uses up a fraction, forced or not.
bool Ambush::isAmbushed()
{
    // The hundred fractions are drawn once, in the constructor, and used in turn. Frame 101 takes
    // the first one again.
    const double fraction = randomNumberArr[randomNumberFlag++ % randomNumberArr.size()];
    // With a minimum of 3 and 260 covered, 0.4 of the road is done. One ambush so far is too few,
    // as 1/3 is less, but two are enough, as 2/3 is more.
    const bool isOverdue = covered / DISTANCE > double(engagedNum) / plan.min_engagement && covered > neverForcedWithin;
    return (isOverdue || fraction < enemyHitChance) && engagedNum < plan.max_engagement;
}

void Ambush::moveMarker(double x)
{
    covered = x;
    closeup.setX(x);
    panelMC["runBar.trail"].setScaleX(std::min(x / DISTANCE, 1.0));
}

void Ambush::onAmbushFinish()
{
    panelMC["ambushMc"].gotoAndStop("idle");
    const bool hasOwnEnemies = engagedNum == plan.max_engagement && !plan.final_enemy.isEmpty();
    const QStringList lineup =
        hasOwnEnemies ? plan.final_enemy
                      : drawWithRepeats(plan.random_enemy, NumberUtil::randomInt(plan.fewestEnemies, fullLineup));
    player::BattleKind kind = plan.kind;
    // The run has to outlive the fight, since `onBattleWon` carries on with it.
    kind.keepsStage = true;
    kind.remainingStatus = last.remainingStatus;
    kind.next = scope.guard([this](const BattleOutcome& battle) { onBattleWon(battle); });
    fightAgainst(main, kind, lineup, plan.roads[drawIndexIn(plan.roads)]);
    panelMC.hide();
}

void Ambush::onBattleWon(const BattleOutcome& battle)
{
    last = battle;
    if (const auto scene = std::exchange(main.combat, nullptr))
        scene->destroy();
    resume();
}

// The last battle stands for the run. A delivery also says how far it has come.
void Ambush::onGoal()
{
    pause();
    const qint64 check = engagementCheck(Character.char_id.toInt(), Character.level(), engagedNum);
    // The last battle's own kind keeps the stage and leads back into the run, so the plan's kind
    // replaces it before the report.
    last.kind = plan.kind;
    last.kind.arguments.replace("check", QString::number(check));
    finishBattle(main, last);
}

void loadAmbushBattle(Main& main, Ambush::Plan plan)
{
    Character.battle = plan.kind; // so that a run that can't be loaded is called off
    loadStage<Ambush>(main, "swfpanels/Ambush.swf", std::move(plan));
}
