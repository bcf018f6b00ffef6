/*
 * Runs a timed tapping game in which slimes fill sixteen slots of a field and each hit scores a
 * point. Two things feed the field: chains of delayed spawns and the deaths that start further
 * chains. A slot in foes is taken from spawn to death, and its number also decides height and
 * layering. When the clock runs out isWin sends the score, and the reply sets win, which stops the
 * spawning and opens the result. The menu beneath is told of the new energy and shown again on
 * closing.
 */
#include "features/seasons/PetFrenzy.h"

#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "Storage/Reward.h"
#include "app/kit/GF.h"
#include "app/kit/Grants.h"
#include "app/kit/RewardSlot.h"
#include "net/AmfManager.h"
#include "platform/data/Bytes.h"
#include "platform/display/QuickTaps.h"

namespace {

constexpr int slimeLooks = 24, slimeBubbles = 8;

// The later slots have a line of their own, each further down the field.
QPointF placeOfSlime(int slot)
{
    const int x = NumberUtil::randomInt(240, 1519), y = NumberUtil::randomInt(200, 400);
    // Slots 0 to 7 keep their random height, since their line is at 200 or above. Slot 8 is pushed
    // down to at least 300, slot 10 always stands at 500, and slots 14 and 15 both end at 900.
    return QPointF(x, std::max(y, std::min(900, -500 + 100 * slot)));
}

} // namespace

PetFrenzy::PetFrenzy(Main& main, Menu menu) : Screen(main, "PetFrenzy"), menu(std::move(menu))
{
    failures.errorScreen = false;
    // A reload sends the result again instead of starting a new game. The flag is set first, so
    // that a second failure closes the panel.
    reloadWith([this] {
        isLastTry = true;
        isWin();
    });
    winPopupMC.hide();
    showScore();
    showTime();
    // These first slimes come at once and start no chains. The single chain begun after the loop,
    // and each death, bring the later ones.
    for (int count = NumberUtil::randomInt(8, 15); count > 0; --count)
        life();
    scheduleNextLife();
    scope.every(1000, std::bind_front(&PetFrenzy::updateTimer, this), remainingTime,
                std::bind_front(&PetFrenzy::isWin, this));
}

QString PetFrenzy::getRank(int score)
{
    // The bounds are inclusive and must rise, as the first match wins: 20 is still E, 21 is D, 120
    // is A and 121 falls through to S.
    constexpr std::pair<int, const char*> highestOf[]{{20, "E"}, {40, "D"}, {60, "C"}, {80, "B"}, {120, "A"}};
    for (const auto& [highest, rank] : highestOf)
        if (score <= highest)
            return rank;
    return "S";
}

void PetFrenzy::updateTimer()
{
    --remainingTime;
    showTime();
}

void PetFrenzy::showTime() const
{
    panelMC["timer"].setText(QString("%1s").arg(remainingTime));
}

// A chain of spawns. Every death starts one more, so the quicker the player, the quicker the slimes.
void PetFrenzy::scheduleNextLife()
{
    // Checked when the next spawn is planned; life checks win again, because the reply may come
    // during the two to three seconds of waiting.
    if (win)
        return;
    after(NumberUtil::randomInt(2000, 2999), [this] {
        life();
        scheduleNextLife();
    });
}

// On a crowded field it may find no place.
void PetFrenzy::life()
{
    // Slots are drawn at random, and a taken one costs a try. After fifteen misses this spawn is
    // dropped, but the chain that called it goes on.
    for (int tries = 0; tries < 15 && !win; ++tries) {
        const int slot = NumberUtil::randomInt(0, int(foes.size()) - 1);
        if (foes[size_t(slot)])
            continue;
        const Clip slime = foes[size_t(slot)] = main.create("Slimes");
        const QPointF place = placeOfSlime(slot);
        slime.moveTo(place.x(), place.y());
        handleSlimeAnimation(slime, slot);
        return sortLayers();
    }
}

void PetFrenzy::handleSlimeAnimation(const Clip& slime, int slot)
{
    // Body and eyes must stand on the same frame to match. The hit reads this look back from the
    // body to colour the bubbles.
    const int look = NumberUtil::randomInt(1, slimeLooks);
    const Clip body = slime["body"];
    slime["shadow"].setPointerEnabled(false);
    body.gotoAndStop(look);
    body["eyes.color"].gotoAndStop(look);

    const auto makeEyes = [eyes = body["eyes"]](const char* label) { eyes.gotoAndPlay(label); };
    on(body, Event::RollOver, makeEyes, "oh");
    on(body, Event::RollOut, makeEyes, "phew");
    onClick(body, &PetFrenzy::hit, slime);
    takeQuickTaps(body);
    // The slot is bound here because death has to free the place in foes. It runs when the "die"
    // animation ends, so until then the slot counts as taken.
    atFrame(slime, slime.labelFrames("die").end, &PetFrenzy::death, slot);
}

// Those lower on the field cover those above them.
void PetFrenzy::sortLayers() const
{
    // Adding a child again brings it to the front, so going through the slots upwards leaves the
    // highest, which stand lowest, on top.
    for (const Clip& slime : foes)
        if (slime)
            field.add(slime);
}

// A slime that is bursting can be hit again.
void PetFrenzy::hit(const Clip& slime)
{
    // After the last second the score must stay fixed: it is what isWin sends, and a repeated call
    // has to carry the same one.
    if (remainingTime == 0)
        return;
    slime["body.eyes"].gotoAndPlay("hit");
    // Another hit restarts the animation, which scores again and puts off the death.
    slime.gotoAndPlay("die");
    for (int index = 0; index < slimeBubbles; ++index) {
        const Clip bubble = slime.numbered("bubble", index);
        bubble["color"].gotoAndStop(slime["body"].currentFrame());
        bubble.setPointerEnabled(false);
    }
    ++score;
    showScore();
}

void PetFrenzy::death(int slot)
{
    // Emptying the slot while keeping the clip in hand lets a later spawn use the place.
    const Clip slime = std::exchange(foes[size_t(slot)], {});
    for (const Event::Type type : {Event::RollOver, Event::RollOut, Event::Click})
        eventHandler.removeListener(slime["body"], type);
    GF::removeAllChild(slime);
    slime.removeFromParent();
    scheduleNextLife();
}

void PetFrenzy::showScore() const
{
    panelMC["t.t.t"].setText(score);
    // 60 points fill half the bar; from 120 on it stays full.
    panelMC["pointBar.bar"].setScaleX(std::min(1.0, double(score) / maxScore));
}

// After a lost reply it is told once more, since a prize may be due; it counts once.
void PetFrenzy::isWin()
{
    // The digest covers the score in this order of parts, and the same score travels beside it in
    // the call.
    const QStringList proof{Character.char_id.toString(), Character.sessionkey, QString::number(score), menu.code};
    change("ChristmasEvent2025.finishMinigame", asPlayer(score, bytes::sha256(proof.join('|').toUtf8())), grantRewards,
           &PetFrenzy::onWinResult)
        .otherwise([this](const Value& reply) {
            if (isLastTry)
                return closePanel();
            reportFailure(main, reply, failures);
            // A lost connection leaves the panel open, so that the reload can send the result once
            // more. Any other refusal is final.
            if (!AmfManager::isConnectionLost(reply))
                closePanel();
        });
}

void PetFrenzy::onWinResult(const Value& reply)
{
    win = true;
    menu.setEnergy(reply["current_energy"].toInt());
    winPopupMC.show();
    // The frame labels are the ranks in lower case: a score of 75 goes to "b".
    winPopupMC["rankMC"].gotoAndStop(getRank(score).toLower());
    winPopupMC["scoreTxt"].setText(score);
    onClick(winPopupMC["btn_claim"], &PetFrenzy::closePanel);

    for (const auto& [slot, reward] :
         layOutSlots(winPopupMC["rewardMC"], "iconMc", Reward::entriesOf(reply["rewards"])))
        showReward(icons, slot, reward);
}

void PetFrenzy::closePanel()
{
    // The menu's callback is a member of this screen, so it has to be called before the screen is
    // destroyed.
    menu.showThisPanel();
    destroy();
}
