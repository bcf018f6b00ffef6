/*
 * Raises the clock's frame rate to a multiple of its base and puts the base back when the battle
 * leaves the stage or this object is destroyed. appliedRate tells the two states apart: at 0 the
 * base is read from the clock, above 0 it is worked out from the rate that was set.
 */
#include "Combat/controls/BattleSpeed.h"

#include "Combat/Battle.h"
#include "Combat/controls/PlayerControls.h"
#include "platform/time/Clock.h"

#include <QOperatingSystemVersion>

namespace {

const QString speedStore = "kv_battle_speed";

constexpr bool speedIsMobile = QOperatingSystemVersion::currentType() == QOperatingSystemVersion::Android ||
                               QOperatingSystemVersion::currentType() == QOperatingSystemVersion::IOS;
constexpr int speedMax = speedIsMobile ? 2 : 3;
constexpr double highestBase = 60, usualBase = 40, highestRate = speedIsMobile ? 60 : 180;

} // namespace

BattleSpeed::BattleSpeed(Battle& battle)
    : battle(battle), speedBtn(battle.clip["speedBtn"]), eventHandler(battle.main.runtime.sound)
{
    speedBtn.hide();
    eventHandler.addListener(speedBtn, Event::Click, [this](Event&) { speedCycle(); });
}

BattleSpeed::~BattleSpeed()
{
    restore();
}

int BattleSpeed::speedGet() const
{
    const int saved = battle.main.runtime.stores.open(speedStore)["mult"].toInt();
    // A saved 3 counts as 2 on a phone; a value outside 1 to 3 counts as 1.
    return saved >= 1 && saved <= 3 ? std::min(saved, speedMax) : 1;
}

void BattleSpeed::speedCycle()
{
    LocalStores& stores = battle.main.runtime.stores;
    stores.open(speedStore).set("mult", speedGet() % speedMax + 1);
    stores.flush(speedStore);
    speedApply();
    battle.main.showMessage("Battle Speed: x" + QString::number(speedGet()));
}

void BattleSpeed::speedApply()
{
    if (!battle.clip.isOnStage())
        return;
    Clock& clock = Clock::instance();
    if (appliedRate > 0) {
        noticeNewBase();
    } else {
        // A rate already above 60 isn't taken as the base; 40 stands in.
        speedBase = clock.frameRate() > highestBase ? usualBase : clock.frameRate();
        speedWatch = scope.eachFrame([this] {
            if (battleOnStage() != &battle)
                restore();
        });
    }
    appliedRate = std::min(speedBase * speedGet(), highestRate);
    clock.setFrameRate(appliedRate);

    speedBtn.show();
    speedBtn["lit"].setVisible(speedGet() > 1);
    speedBtn["label"].setText("SPEED: x" + QString::number(speedGet()));
}

// The options may have chosen another rate meanwhile, which they multiply as the old one was.
void BattleSpeed::noticeNewBase()
{
    // With base 40 applied as 80, a clock now at 120 gives 40 * 120 / 80 = 60. An unchanged clock
    // leaves the base as it was.
    speedBase = speedBase * Clock::instance().frameRate() / appliedRate;
}

void BattleSpeed::restore()
{
    // The frame watch and the destructor both come here; the second call finds 0 and must not
    // divide by it.
    if (appliedRate == 0)
        return;
    noticeNewBase();
    Clock::instance().setFrameRate(speedBase);
    appliedRate = 0;
    speedWatch.stop();
}
