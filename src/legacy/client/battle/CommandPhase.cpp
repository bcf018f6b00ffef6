/*
 * Opens the player's turn and looks after the things around the commands: the menu, the sage
 * mode's button, the gear button, the boss's sealing bar and a class skill that fills the screen.
 * `isActionBarShow` ties them together: `onPlayerCommand` raises it, and sealing, the sage mode's
 * button and the end of the skill's effect go by it. While that effect plays,
 * `isPlayingSkillAnimation` keeps a new turn from unlocking the menu.
 */
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/battle/AgilityBar.h"
#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// What the player sees of a turn beside the commands themselves.

void CommandBar::onPlayerCommand()
{
    battle.attacker->showCmdDisplay();
    enableTargetSelection();
    battle.battleMc->actionBar->show();
    // Has to be set before `enableSPButton` below, which lets the button be pressed only while the
    // bar is shown.
    battle.isActionBarShow = true;
    if (the<BattleFlags>().battleModeSpecial)
        showSealingBar();
    // If the effect is still playing, `finishSkillAnimation` unlocks the menu later, since the bar
    // is marked as shown by then.
    if (!battle.isPlayingSkillAnimation)
        the<MapMenu>().enableMenu();
    enableSPButton();
    refreshGearBtn();
}

// The player can't reach for anything.
bool CommandBar::isHeld() const
{
    // The main character's debuffs decide, even if a recruited fighter has the turn.
    const auto suffers = [self = player()](const char* debuff) { return self->isBattleDebuffActive(debuff); };
    return suffers(BattleData::EFFECT_STUN) || suffers(BattleData::EFFECT_SLEEP) || suffers(BattleData::EFFECT_FEAR) ||
           suffers(BattleData::EFFECT_CHAOS);
}

// It glows while the boss can be sealed.
void CommandBar::showSealingBar()
{
    const Value rule = the<GameTables>().battleRuleArr[0];
    const FighterPtr boss = battle.defender;
    // No boss, or one without maximum HP, counts as 0 percent, which also avoids dividing by zero.
    const double left = boss && boss->maxHP() ? boss->hp() * 100.0 / boss->maxHP() : 0;
    // Rounding up for the lower bound and down for the upper one widens the range by less than one
    // percent at each end. With bounds of 20 and 30, both 19.5 and 30.4 would still glow.
    battle.specialHpData.set("showGlowBackground", std::ceil(left) >= rule["amount_over"].toNumber() &&
                                                       std::floor(left) <= rule["amount_less"].toNumber());
    if (!isHeld())
        the<Popups>().showPopupSpecialHpBar(battle.specialHpData, [this] { sealTarget(); });
}

void CommandBar::sealTarget()
{
    const QString item = battle.specialHpData["itemId"].toString();
    // `isChoosingAlly` comes last because it opens a message, which should appear only if the item
    // could otherwise be used.
    if (battle.isActionBarShow && !item.isEmpty() && !isChoosingAlly())
        useItem(item);
}

void CommandBar::processSkipBattleTurn()
{
    the<AgilityBar>().resetATBPosition();
    battle.tellClient("action_finish", {{"charId", playerId()}});
}

// ---- Buttons that lie outside of the bar.

void CommandBar::updateSPButton()
{
    if (!the<BattleFlags>().senjutsuFeature)
        return;
    const auto self = player();
    const bool isFull =
        self->sp() >= self->maxSP() && !self->isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF);
    if (isFull)
        the<MapMenu>().updateMenu();
    const bool isUsable = isFull && !action()["debuffOverride"].toBool();
    const Clip button = the<BattleFlags>().senninModeBtn;
    button.show();
    // A press also needs the bar, but the dimming below doesn't: out of turn a usable button keeps
    // its colours and just doesn't react.
    button.setPointerEnabled(isUsable && battle.isActionBarShow);
    button.setFilters(isUsable ? Filters() : Filters{the<Shell>().dimFilter});
}

void CommandBar::disableSPButton()
{
    the<BattleFlags>().senninModeBtn.setPointerEnabled(false);
}

bool CommandBar::enableSageMode() const
{
    return battle.attacker && battle.attacker->sp() == battle.attacker->maxSP();
}

void CommandBar::refreshGearBtn()
{
    // The gear also stays closed while a skill waits for its ally, so this has to be called again
    // when that choice changes.
    battle.bGearBtnEnabled = !isHeld() && the<PvpState>().PvpPlayerPost != "PVE" && battle.selectedPartySkillID() == -1;
    if (battle.bGearBtnEnabled)
        the<MapMenu>().enableGearBtn();
    else
        the<MapMenu>().disableGearBtn();
}

// The skill that waits for its ally can be taken back.
void CommandBar::refreshPartySelectCancelBtnPosition()
{
    if (!battle.battleMc)
        return;
    // With -1 selected no slot matches, and every cross is hidden.
    for (int slot = 0; slot < Data::MAX_SKILL_NUMBER; ++slot)
        battle.battleMc->actionBar->clip.find("skill_" + QString::number(slot))
            .find("redcross")
            .setVisible(slot == battle.selectedPartySkillID());
}

// ---- A class skill that comes by itself, over the whole screen. The menu waits for its end.

void CommandBar::triggerSkill2002()
{
    const Clip effect = the<SkillRegistry>().getSpecialEffect("skill2002");
    battle.isPlayingSkillAnimation = true;
    the<MapMenu>().disableMenu();
    // The handler is set on the last frame before the effect is put on the screen.
    scope.atFrame(effect, effect.totalFrames(), [this] { finishSkillAnimation(); });
    the<PlaybackServices>().addSpecialEffect(effect);
    // An effect that wasn't put on the screen, or has a single frame, is ended at once; waiting
    // for its last frame could leave the menu locked.
    if (!effect.parent() || effect.totalFrames() < 2)
        finishSkillAnimation();
}

void CommandBar::finishSkillAnimation()
{
    battle.isPlayingSkillAnimation = false;
    the<BattleLaunch>().removeBattleEffect();
    // If the bar has gone meanwhile, the menu stays locked until the next turn of the player
    // unlocks it.
    if (battle.isActionBarShow)
        the<MapMenu>().enableMenu();
}

} // namespace legacy
