/*
 * Decides whether a consumable may be used in a battle and plays out its effect in delayed steps.
 * Once a use is accepted, onUseItem branches: the escape item runs away, three of the scrolls try
 * a capture, and the rest apply their effects. A failed capture and an ordinary item hand the turn
 * on through startRun, while a successful capture goes on to captureEnemy instead.
 */
#include "Combat/controls/BattleItems.h"

#include "Combat/Battle.h"
#include "Combat/rules/actions/Items.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/Character.h"
#include "Storage/Library.h"

namespace {

constexpr QStringView escapeItem = u"item_01";
constexpr QStringView sealingScroll = u"item_52", sureSealingScroll = u"item_53", scoutingScroll = u"item_54";
constexpr QStringView newYearScroll = u"item_58";

void passTurnAfter(Battle& battle, int milliseconds)
{
    battle.after(milliseconds, [&battle] { battle.fight().startRun(); });
}

void onRunWithItem(Battle& battle, combat::CharacterModel& user)
{
    user.playAnimation("smoke");
    battle.runAway();
}

void tryCapture(Battle& battle, bool isSure)
{
    // The sure scroll skips the check; the other two need checkSealEnemy to hold.
    if (!isSure && !combat::checkSealEnemy(battle.fight())) {
        battle.main.showMessage("Capture failed, try again");
        return passTurnAfter(battle, 500);
    }
    battle.main.showMessage("Capture Success!");
    // preCaptureEnemy runs a second ahead of captureEnemy, and this path doesn't pass the turn.
    battle.after(200, [&battle] { battle.preCaptureEnemy(); });
    battle.after(1200, [&battle] { combat::captureEnemy(battle.fight()); });
}

} // namespace

QString itemRefusal(const QString& itemId, const combat::Setup& setup)
{
    const bool isDragonHunt = setup.BATTLE_MODE == combat::BattleVars::DRAGON_HUNT_MATCH;
    const bool isForDragons = itemId == sealingScroll || itemId == sureSealingScroll || itemId == scoutingScroll;
    if (isForDragons && !isDragonHunt)
        return "Sealing Scroll can be used during Dragon Hunt Battles.";
    // A dragon hunt refuses this scroll even when its setup has capture set.
    if (itemId == newYearScroll && (isDragonHunt || !setup.capture))
        return "Chinese Sealing Scroll can be used during Chinese New Year Battles.";
    return {};
}

bool canCatchDragon(Battle& battle)
{
    combat::Fight& fight = battle.fight();
    const auto owns = [](QStringView scroll) { return Character.getConsumableAmount(scroll.toString()) > 0; };
    return fight.setup.BATTLE_MODE == combat::BattleVars::DRAGON_HUNT_MATCH && combat::checkSealEnemy(fight) &&
           (owns(sealingScroll) || owns(sureSealingScroll));
}

void onUseItem(Battle& battle, combat::CharacterModel& user, const QString& itemId)
{
    // Returns before the item animation below; the user plays "smoke" instead, 200 ms later, as
    // the battle is left.
    if (itemId == escapeItem)
        return battle.after(200, [&battle, &user] { onRunWithItem(battle, user); });

    if (itemId == sealingScroll || itemId == sureSealingScroll || itemId == newYearScroll) {
        tryCapture(battle, itemId == sureSealingScroll);
    } else {
        combat::applyItemEffects(user, Library.getItemInfo(itemId)["effect"]);
        if (itemId == scoutingScroll)
            battle.after(500, [&battle] { battle.showPercentageHpOfEnemy(); });
        else
            passTurnAfter(battle, 750);
    }
    user.playAnimation("item");
}
