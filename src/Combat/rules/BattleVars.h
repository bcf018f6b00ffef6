#pragma once

#include "Combat/rules/Place.h"
#include "Storage/BattleTerms.h"
#include "platform/data/Value.h"

#include <array>
#include <optional>

namespace combat {

// A skill's `skill_type`.
enum SkillType { Wind = 1, Fire, Lightning, Earth, Water, Taijutsu, Genjutsu, TalentType = 9, ClassType, SageType };

// What the rules need to know of a battle before it begins.
struct Setup {
    QString BATTLE_MODE;
    QString background;
    bool teammate_controllable = false;
    bool is_duel = false; // between two players: the enemy team's first fighter is somebody's own, too
    bool intel_class_animation = true;

    Twist twist = Twist::None;
    QString stage_mode;             // the element of the jounin exam's fourth stage
    std::optional<Value> examClass; // the main player's class in place of its own; null for none

    // For each slot of the player's team, from the battle before: remaining_hp, remaining_cp, remaining_sp,
    // remaining_eom, remaining_unyielding. Empty for a fresh start.
    Value remainingStatus;

    std::optional<Capture> capture;
    std::optional<WorldBoss> worldBoss;
    std::optional<int> MAX_TURNS; // of the main player, with the last of which the battle is won

    Value shadow_war_battle_data; // ranks [own squad's, the target's]; the squads `player`, `enemy` and `rank_1`
    QString leadingSquad;         // the name of `rank_1`
};

// The flags of one battle, which every rule reads and writes directly.
struct BattleVars : Modes {
    enum class AttackType { None, Weapon, Skill, Talent, Senjutsu, ClassSkill }; // None: not a character's
    enum class AttackerType { None, Pet, Npc, Enemy, Character };                // None: not the computer's choice

    // ---- For the whole battle.
    bool MATCH_RUNNING = true;
    int MASTER_PLAYER_TARGET = 0; // the enemy slot that the player chose, which has the arrow
    int PLAYER_TARGET = 0;        // the one at which his side aims in this turn: at first the same
    int ENEMY_TARGET = 0;
    int CAPTURED_AT = -1;
    std::array<bool, slotsPerTeam> CHARACTER_REVIVED{}, ENEMY_REVIVED{};
    std::array<bool, slotsPerTeam> CHARACTER_TEAM_REVIVED{}, ENEMY_TEAM_REVIVED{};

    QString BATTLE_BACKGROUND, ORIGINAL_BATTLE_BACKGROUND;
    bool BACKGROUND_CHANGED = false;
    std::optional<Place> BACKGROUND_CHANGED_CASTER;

    // ---- For one turn.
    bool IS_CHOOSING = false; // it waits for the player
    AttackerType ATTACKER_TYPE = AttackerType::None;
    AttackType ATTACK_TYPE = AttackType::None;
    QString SKILL_USED_ID;
    int SKILL_USED_TYPE = 0;
    bool IS_SELF_SKILL = false, IS_CRITICAL = false, IS_COMBUSTION = false;
    bool CAN_NOT_DODGE = false, REDUCED_HP_AS_DAMAGE = false, GENJUTSU_REBOUND = false;

    // ---- The follow-ups that are due, and those that have been played in this chain.
    bool TITAN_MODE = false, EMBERSTEP = false, OVERLOAD_MODE = false;
    bool JUST_USED_TITAN = false, JUST_USED_EMBERSTEP = false, JUST_USED_OVERLOAD = false;
    bool COPY_SKILL = false, COUNTER_SKILL = false, STEAL_JUTSU = false;
    QString EMBERSTEP_USED, COPY_SKILL_ID_SAVE;
    QStringList titanDone;
    QString titanCur;

    int& targetOf(Team attacking) { return attacking == Team::Player ? PLAYER_TARGET : ENEMY_TARGET; }
    // The slot has used its revive talent; it has brought its teammates back.
    bool& revived(Place place) { return (place.team == Team::Player ? CHARACTER_REVIVED : ENEMY_REVIVED)[place.slot]; }
    bool& teamRevived(Place place)
    {
        return (place.team == Team::Player ? CHARACTER_TEAM_REVIVED : ENEMY_TEAM_REVIVED)[place.slot];
    }

    bool isWeaponAttack() const { return ATTACK_TYPE == AttackType::Weapon; }
    bool isExtremeAttack() const; // taijutsu, or one of the talents that count as such
    bool isTaijutsuAttack() const { return !isWeaponAttack() && isExtremeAttack(); }

    void resetVarsForNextTurn();
};

// The number in "skill_1003" or "skill_1003:2"; 0 if there is none.
int skillNumberOf(QStringView skillId);

} // namespace combat
