#include "features/stages/Ambush.h"

#include "Combat/Battle.h"
#include "Storage/NumberUtil.h"
#include "app/kit/PlayerArt.h"
#include "features/stages/GradeSRun.h"

namespace {

constexpr double TIME = 30, DISTANCE = 650;
constexpr double ENEMY_DEFAULT_HIT_CHANCE = 0.0001, ENEMY_HIT_CHANCE_INC = 0.0001;
constexpr double neverForcedWithin = 200;
constexpr int endOfAmbushNotice = 29;

} // namespace

Ambush::Ambush(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), closeup(panelMC["runBar.closeup"]),
      characterMC(createPlayerMc(main)), enemyHitChance(ENEMY_DEFAULT_HIT_CHANCE),
      engagedNum(main.exam.ambushBattleData["current_engagement"].toInt()),
      minEngageNum(main.exam.ambushBattleData["min_engagement"].orElse(3).toInt()),
      maxEngageNum(main.exam.ambushBattleData["max_engagement"].orElse(5).toInt())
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
        main.exam.ambushBattleData.set("current_engagement", ++engagedNum);
        enemyHitChance = ENEMY_DEFAULT_HIT_CHANCE;
        panelMC["ambushMc"].gotoAndPlay("play");
        return;
    }
    enemyHitChance += ENEMY_HIT_CHANCE_INC;
    if (covered >= DISTANCE)
        onGoal();
    else
        moveMarker(covered + 40 * TIME / DISTANCE);
}

// Every frame uses up a fraction, forced or not.
bool Ambush::isAmbushed()
{
    const double fraction = randomNumberArr[randomNumberFlag++ % randomNumberArr.size()];
    const bool isOverdue = covered / DISTANCE > double(engagedNum) / minEngageNum && covered > neverForcedWithin;
    return (isOverdue || fraction < enemyHitChance) && engagedNum < maxEngageNum;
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
    startAmbushBattle(main);
    panelMC.hide();
}

// The last battle has been kept for this: ending it once more, with no ambush under way, reports the run.
void Ambush::onGoal()
{
    pause();
    main.exam.is_ambush_battle = false;
    if (const auto last = std::dynamic_pointer_cast<Battle>(main.combat))
        last->endBattle(true);
}
