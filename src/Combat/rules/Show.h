// Whoever watches a battle. The rules tell them what happens, at the moment at which it happens, and go on at once.
//
// Where the battle has to wait for them, the comment says what they call to carry it on. They never do so from within
// the call that asks them.
#pragma once

#include "Combat/rules/Place.h"
#include "platform/data/Value.h"

#include <functional>

namespace combat {

class CharacterModel;
class Creature;
class EnemyModel;
class Fighter;
struct Skill;

using Next = std::function<void()>;

// The fighters, their bars and the texts over their heads.
class Field {
public:
    virtual ~Field() = default;

    virtual void enter(Fighter&) {}        // it has its place and its record; its pools are filled next
    virtual void poolsFilled(Fighter&) {}  // twice for a character: again when its skills are there
    virtual void poolsChanged(Fighter&) {} // a value or a maximum

    virtual void showText(Place, const QString&) {}
    virtual void showEffectName(Place, const QString&, bool /*isBuff*/) {}

    // "hit", "dodge", "dead", "win", "run", "item", "smoke"; "standby" also puts the fighter back in its place.
    virtual void playAnimation(Fighter&, const QString&) {}
    virtual void playModeChange(EnemyModel&) {}
    virtual void bringToFront(Fighter&) {}

    // `attackHit` of the creature at each hit, then its `attackFinish`.
    virtual void playAttack(Creature&, const Value& attack, int targetSlot) = 0;
    // `handleHitFrame` of the character, then its `weaponAttackFinished`.
    virtual void playWeaponAttack(CharacterModel&, const QString& label, int targetSlot) = 0;
    // Its `chargeAnimationFinished`.
    virtual void playCharge(CharacterModel&) = 0;
    // The skill's `handleCooldown` as it begins, `skillHit` at each hit, then `skillFinished` (flow/SkillHits.h).
    virtual void playTheSkillAnimation(CharacterModel& caster, const std::shared_ptr<Skill>&) = 0;
    // Makes a skill that nobody has chosen ready to be played; `loaded` is told whether it can be.
    virtual void loadFollowUp(const QString& skillId, std::function<void(bool)> loaded) = 0;
    // That skill's animation without its hits. `done` is called once, whatever goes wrong.
    virtual void playRevive(Fighter&, const QString& skillId, Next done) = 0;
};

// The action bars and the turn timer: whoever chooses for a character that isn't left to the computer.
class Controls {
public:
    virtual ~Controls() = default;

    // One of the actions of its ActionsManager. Its turn is set up further after this call.
    virtual void offerTurn(CharacterModel&, bool isExceptional) = 0;

    virtual void setActionBarVisible(CharacterModel&, bool) {}
    virtual void hideActionBars() {}
    virtual void actionsChanged(CharacterModel&) {} // a cooldown, or what is dimmed or disabled
    virtual void stopTurnTimer() {}
    virtual void hideSenjutsu(CharacterModel&) {}
};

// All around them.
class Scene {
public:
    virtual ~Scene() = default;

    virtual void after(int milliseconds, Next) = 0;

    virtual void showMessage(const QString&) {} // a toast
    virtual void announce(const QString&) {}    // the name of a skill that is being used
    virtual void getNotice(const QString&) {}

    virtual void turnEnds() {}
    // The heads on the agility bar go to their new positions; then its `onAmbush`.
    virtual void moveHeads() = 0;
    virtual void playersTurnBegins() {}
    virtual void targetChanged() {} // MASTER_PLAYER_TARGET, by the player's choice or because the last one fell
    virtual void enemyLostHealth() {}
    virtual void loadBackground() {} // BATTLE_BACKGROUND has changed
    virtual void stageChanged() {}   // `stage_mode`, in the jounin exam's fourth stage

    virtual void endBattle(bool won) = 0;
    virtual void continueStage5Jounin() {} // the battle has broken off, and the exam goes on
};

} // namespace combat
