/*
 * Keeps track of the fighter that the next command goes against. aimAt moves the mark and the
 * battle's defender together. enablePartySelection puts the marked enemy aside in defaultTarget
 * and switches the choice to allies; selectTarget then sends the command, or cancelAlly goes back
 * to the enemies.
 */
#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/battle/Turns.h"

namespace legacy {

// Whom the player's next command goes against: a marked enemy, or, for a skill that asks for it, an ally.

static FighterPtr firstAlive(const std::vector<FighterPtr>& fighters)
{
    const auto found = std::ranges::find(fighters, false, &CharacterBattle::isDead);
    return found == fighters.end() ? nullptr : *found;
}

void CommandBar::aimAt(const FighterPtr& target)
{
    // The old mark is hidden before its pointer is overwritten. A null target only removes the
    // mark: the battle's defender stays as it was.
    if (battle.selectedTarget)
        battle.selectedTarget->hideSelection();
    battle.selectedTarget = target;
    if (!target)
        return;
    target->displaySelection();
    battle.setDefender(target);
}

// At the enemy that was marked before an ally was chosen, if it still stands.
void CommandBar::aimAgain()
{
    // Emptying defaultTarget as it is read makes the return happen once: when cancelAlly goes on
    // to enableTargetSelection, that finds nothing to return to.
    const FighterPtr before = std::exchange(battle.defaultTarget, nullptr);
    aimAt(before && !before->isDead ? before : firstAlive(battle.enemyArr));
}

void CommandBar::selectTarget(const FighterPtr& fighter)
{
    if (fighter->isDead)
        return;
    aimAt(fighter);
    if (!battle.canSelectparty)
        return;
    // From here on an ally has been chosen, which also sends the command. defaultTarget is left
    // set, so that the next enableTargetSelection moves the mark back to the enemy.
    battle.holdTargetIsMember = fighter;
    disablePartySelection();
    send();
}

void CommandBar::enableTargetSelection()
{
    if (battle.selectedTarget && battle.defaultTarget)
        aimAgain();
    for (const FighterPtr& enemy : battle.enemyArr)
        if (!enemy->isDead)
            enemy->enableSelection();
}

void CommandBar::disableTargetSelection()
{
    std::ranges::for_each(battle.enemyArr, &CharacterBattle::disableSelection);
}

void CommandBar::enablePartySelection()
{
    // Must come before aimAt, which overwrites selectedTarget with an ally.
    battle.defaultTarget = battle.selectedTarget;
    for (const FighterPtr& member : battle.partyArr)
        if (!member->isDead)
            member->enableSelection();
    aimAt(firstAlive(battle.partyArr));
    disableTargetSelection();
    battle.canSelectparty = true;
    refreshGearBtn();
    refreshPartySelectCancelBtnPosition();
}

void CommandBar::disablePartySelection()
{
    std::ranges::for_each(battle.partyArr, &CharacterBattle::disableSelection);
    battle.canSelectparty = false;
    battle.setSelectedPartySkillID(-1);
    refreshGearBtn();
    refreshPartySelectCancelBtnPosition();
}

void CommandBar::cancelAlly()
{
    disablePartySelection();
    disableTargetSelection();
    aimAgain();
    enableTargetSelection();
}

} // namespace legacy
