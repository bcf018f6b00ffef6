#pragma once

#include <QStringList>

namespace legacy {

// The words and numbers of sage-mode skills, whose effects are all stored under their bare keys, and of the sage mode's
// own pool, SP.
struct SenjutsuData {
    using Text = const char*;

    // As in `BloodlineData`.
    static constexpr int TARGET_SELF = 0, TARGET_ENEMY = 1, TARGET_ENEMY_ALL = 2, TARGET_ARRACKER_DEBUFF = 3,
                         TARGET_MAIN_CHARACTER_BUFF = 4, TARGET_SELF_AND_ENEMY_DEBUFF = 5;
    static constexpr int PASSIVE_BUFF_IDENTIFIER = 900, PASSIVE_DEBUFF_IDENTIFIER = 900;

    static constexpr int SKILL_TYPE_PASSIVE = 0, SKILL_TYPE_ACTIVE = 1; // a skill's `senjutsu_type`
    static constexpr int SKILL_TYPE_SENJUTSU = 0;

    static constexpr int SENJUTSU_LEVEL = 80;                                    // it opens here
    static constexpr int SENJUTSU_MAX_SP = 1000, SENJUTSU_MAX_SP_INCREMENT = 40; // at that level, and for each above it
    static constexpr int SENJUTSU_MAX_SLOT = 8, SENJUTSU_MAX_SKILL_LEVEL = 10;

    // Why SP grows: a round, which gives a share of the maximum, or something that gives an amount.
    static constexpr Text SP_UPDATE_ROUND = "sp_update_round", SP_UPDATE_EXTRA = "sp_update_extra";
    static constexpr int SP_UPDATE_ROUND_PERCENTAGE = 10;
    static constexpr Text STATUS_ROUND_START = "round_start";

    // The sage mode itself, a buff.
    static constexpr Text EFFECT_SENNIN_MODE = "senjutsu_sennin_mode";

    // For the size of the pools; the last two are debuffs.
    static constexpr Text EFFECT_SS_MAX_HP = "ss_max_hp";
    static constexpr Text EFFECT_SS_MAX_CP_CHANGE = "ss_max_cp_change";
    static constexpr Text EFFECT_SS_MAX_CP_CHANGE_EXTRA = "ss_max_cp_change_extra";

    // Buffs for hits and damage.
    static constexpr Text EFFECT_SS_DAMAGE_BONUS = "ss_damage_bonus";
    static constexpr Text EFFECT_SS_CRITICAL_CHANCE_BONUS = "ss_critical_chance_bonus";
    static constexpr Text EFFECT_SS_CRITICAL_DMG_BONUS = "critical_dmg_bonus";
    static constexpr Text EFFECT_SS_CRITICAL_N_DODGE_REDUCTION = "ss_critical_n_dodge_reduction";
    static constexpr Text EFFECT_SS_SPIRIT_MODE = "ss_spirit_mode";
    static constexpr Text EFFECT_SS_BURN_HP_CP_SP = "senjutsu_burn_hpcpsp";
    static constexpr Text EFFECT_SS_IGNORE_DMG = "senjutsu_ignore_dmg_effect";
    static constexpr Text EFFECT_SS_SKILL_FIRST_USE_CD_REDUCE = "skill_first_use_cd_reduce";

    // Debuffs.
    static constexpr Text EFFECT_SS_SKIP_BATTLE_TURN = "skip_battle_turn";
    static constexpr Text EFFECT_SS_BUNDLE_TALENT = "bundle_talent";
    static constexpr Text EFFECT_SS_WEAPON_ONLY = "weapon_only";
    static constexpr Text EFFECT_SS_DIVIDE_CHAOS = "divide_chaos";

    // Once, when the skill is used.
    static constexpr Text EFFECT_SS_BURN_CP_HP = "ss_burn_cp_hp";
    static constexpr Text EFFECT_SS_JUSTU_STEAL = "justu_steal";
    static constexpr Text EFFECT_SS_DODGE_IGNORE = "dodge_ignore";
    static constexpr Text EFFECT_SS_ABSORB_HPTOSP = "senjutsu_absorb_hptosp";

    // Shares its entry with the debuff of `BattleData`.
    static constexpr Text EFFECT_SS_AGILITY_CHANGE = "reduce_agility";

    // Only shown.
    static constexpr Text EFFECT_SS_REDUCE_AGILITY_DMG_BONUS = "reduce_agility_dmg_bonus";

    // Nobody uses them yet.
    static constexpr Text EFFECT_SS_MAX_CP = "ss_max_cp";
    static constexpr Text EFFECT_SS_MAX_HP_CHANGE = "ss_max_hp_change";

    static inline const QStringList NOT_STACK_ARRAY{EFFECT_SENNIN_MODE};
};

} // namespace legacy
