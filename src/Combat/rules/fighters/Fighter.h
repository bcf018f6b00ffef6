#pragma once

#include "Combat/rules/Fight.h"
#include "Combat/rules/effects/EffectsManager.h"
#include "Combat/rules/fighters/HealthManager.h"
#include "Combat/rules/hooks/Sage.h"
#include "Combat/rules/hooks/SpecialClass.h"
#include "Combat/rules/reactions/Gear.h"
#include "Combat/rules/reactions/Talents.h"

namespace combat {

struct AttackResult {
    int damage = 0; // before the pipeline
    EffectList effects;
    bool multi_hit = false;
    bool self_target = false; // no dodge and no damage, only its effects
};

// Whoever takes part in a battle: a character, an enemy, a recruited NPC or a pet. It lives as long as its Fight.
class Fighter {
public:
    enum class Kind { Character, Enemy, Npc, Pet };

    Fighter(Fight& fight, Kind kind, Place place, QString id)
        : fight(fight), kind(kind), place(place), player_identification(std::move(id))
    {
    }
    Fighter(const Fighter&) = delete;
    virtual ~Fighter() = default;

    Fight& fight;
    const Kind kind;
    const Place place;
    const QString player_identification; // "char_7", "ene_12", "npc_3"; a pet's is its movie's

    HealthManager health_manager{*this};
    EffectsManager effects_manager{*this};
    AttackResult attack_result;

    bool IS_DODGED = false, IS_BLOCK_DAMAGE = false, IS_CHAOS = false;
    bool theft_mode = false;      // it has paid for its theft in this attack
    bool unyielding_mode = false; // that revive is spent
    bool debuff_resist = false;   // until its next turn
    struct {
        bool is_active = false;
        int stored_damage = 0;
    } knowledge_of_time;

    GearState gear;
    TalentState talents;
    SageState sage;
    ReviveState revives;

    bool isCharacter() const { return kind == Kind::Character; }
    bool isEnemy() const { return kind == Kind::Enemy; }
    bool isNpc() const { return kind == Kind::Npc; }
    bool isPet() const { return kind == Kind::Pet; }
    virtual CharacterModel* asCharacter() { return nullptr; }

    bool isDead() const { return health_manager.isDead(); }
    bool hadEffect(Key key) const { return effects_manager.hadEffect(key); }
    Effect getEffect(Key key) const { return effects_manager.getEffect(key); }
    bool isAsleep() const { return effects_manager.isUnder(Effects::Trait::Lulls); }
    bool targetIsSleeping() const;

    // The level record of a talent or sage skill that it has learned; else an empty Value, which is false.
    virtual Value talent(Key) const { return {}; }
    virtual Value senjutsu(Key) const { return {}; }

    void createDisplay(const QString& text) { fight.field.showText(place, text); }
    virtual void playAnimation(const QString& name) { fight.field.playAnimation(*this, name); }

    virtual void fillHealth() = 0; // from its record
    virtual int getLevel() const = 0;
    virtual double getAgility() = 0;

    // Percent, and not held within 0 and 100.
    virtual int getAccuracy() = 0;
    virtual int getDodgeRate() = 0;
    virtual int getCriticalChance() = 0;
    virtual int getCombustionChance() = 0;
    virtual int getPurify() = 0;
    virtual int getPurifyChance() { return 0; }  // what can be stolen of it
    virtual int getReactiveForce() { return 0; } // a character's is worked out where it is rolled
    virtual int checkBlockDamage() { return 0; }
    virtual bool checkConvertDamage() { return false; } // rolls

    // A turn that the computer chooses. Each ends in an action that passes the turn, or passes it at once.
    virtual void getAttack() = 0;
    virtual void handleChaos() { fight.startRun(); }
    virtual void handleTease() { fight.startRun(); }

    // Longer cooldowns: of all skills, and of one.
    virtual void viceRapidCooldown(int turns, const QString& text) = 0;
    virtual void randomOblivion(int turns, const QString& text) = 0;
    virtual void resetCooldowns() {} // of one of a pet's
};

} // namespace combat
