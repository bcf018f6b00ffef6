#pragma once

#include "Combat/rules/actions/ActionsManager.h"
#include "app/kit/EventHandler.h"
#include "app/kit/Kestrova.h"
#include "multiplayer/battle/SkillBoard.h"

class Battle;
class BattleTooltip;

// One character's action bar. It shows the state of its ActionsManager, hands it the player's clicks, and notes those
// that were carried out in `battle_logs`.
class ActionBar {
public:
    ActionBar(Battle& battle, combat::CharacterModel& character, const Clip& art, BattleTooltip& tooltip);

    const Clip clip;

    void refresh(); // cooldowns, and what is grey
    void hideSenjutsu() { board.hideSenjutsu(); }

    // As if the button had been clicked.
    void onWeaponAttack();
    void onChargeUsed();

private:
    using Use = bool (combat::ActionsManager::*)(int index, combat::Trigger trigger, bool selfOnly);

    void onClick(const Clip& button, Scope::Action handler);
    void addButtonListeners();
    void choose(const QString& kind, const QString& skillId, const Scope::Action& action);

    void fillSlots(const combat::Skills& list, const QString& kind, Use use);
    void fillSlot(const std::shared_ptr<combat::Skill>& skill, const QString& kind, Scope::Action use);
    void fillPassiveBoard();

    Battle& battle;
    combat::CharacterModel& character;
    combat::ActionsManager& actions;
    BattleTooltip& tooltip;
    SkillBoard board;
    EventHandler eventHandler;
    Kestrova icons;

    combat::Skills skills; // all that have a slot
    QStringList passives;  // in the order of the board
};
