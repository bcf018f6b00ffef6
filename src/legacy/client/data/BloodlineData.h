#pragma once

#include <QStringList>

namespace legacy {

// The words and numbers of bloodlines and secret techniques. An effect is stored under its key, a point and the id of
// its skill, so that two skills give two entries; those of `NOT_STACK_ARRAY` stand under the bare key.
struct BloodlineData {
    using Text = const char*;

    // On whom an effect lands: a buff for the first and the fifth, a debuff for the others. A skill's own record has
    // other numbers (`SkillData`).
    static constexpr int TARGET_SELF = 0, TARGET_ENEMY = 1, TARGET_ENEMY_ALL = 2, TARGET_ARRACKER_DEBUFF = 3,
                         TARGET_MAIN_CHARACTER_BUFF = 4, TARGET_SELF_AND_ENEMY_DEBUFF = 5;

    // An entry that lasts longer than this neither counts down nor can be cleared.
    static constexpr int PASSIVE_BUFF_IDENTIFIER = 900, PASSIVE_DEBUFF_IDENTIFIER = 900;

    static constexpr int SKILL_TYPE_PASSIVE = 0, SKILL_TYPE_ACTIVE = 1;   // a skill's `bloodline_type`
    static constexpr int SKILL_TYPE_BLOODLINE = 0, SKILL_TYPE_SECRET = 1; // a bloodline's `type`

    // Read by the formulas: a passive skill's, and what a skill brings for a while.
    static constexpr Text EFFECT_SPEED = "bl_speed";
    static constexpr Text EFFECT_CRITICAL = "bl_critical";
    static constexpr Text EFFECT_DODGE = "bl_dodge";
    static constexpr Text EFFECT_MAX_HP = "bl_max_hp";
    static constexpr Text EFFECT_MAX_CP = "bl_max_cp";
    static constexpr Text EFFECT_MAX_CP_RECOVER = "bl_max_cp_recover";

    // For damage, defence and hits.
    static constexpr Text EFFECT_MODIFY_DAMAGE_ALL = "bl_modify_damage_all";
    static constexpr Text EFFECT_MODIFY_DAMAGE_BYTYPE = "bl_modify_damage_bytype";
    static constexpr Text EFFECT_MODIFY_DAMAGE_CRITICAL = "bl_modify_damage_critical";
    static constexpr Text EFFECT_MODIFY_DEFENCE_ALL = "bl_modify_defence_all";
    static constexpr Text EFFECT_MODIFY_DEFENCE_BYTYPE = "bl_modify_defence_bytype";
    static constexpr Text EFFECT_CAPTURE = "bl_capture";
    static constexpr Text EFFECT_REDUCE_CP = "bl_reduce_attacker_cp";
    static constexpr Text EFFECT_CONVERT_DMG_HP = "bl_convert_dmg_hp";
    static constexpr Text EFFECT_CONVERT_DMG_CP = "bl_convert_dmg_cp";
    static constexpr Text EFFECT_ACCURATE = "bl_accurate";
    static constexpr Text EFFECT_DMG_BONUS_AND_DODGE_REDUCTION = "bl_dmg_bonus_dodge_reduction";
    static constexpr Text EFFECT_REDUCE_DMG_BY_CP_PERCENT = "reduce_dmg_by_cp_percent";
    static constexpr Text EFFECT_ABSORB_CP_RESTORE_HP = "bl_absorb_cp_restore_hp";
    static constexpr Text EFFECT_ADD_DMG_BONUS_RELATE_CP = "bl_add_dmg_bonus_relate_cp";

    // At the start of the holder's round. The first two also act once, when the skill is used.
    static constexpr Text EFFECT_UPDATE_HP = "bl_update_hp";
    static constexpr Text EFFECT_UPDATE_CP = "bl_update_cp";
    static constexpr Text EFFECT_BL_UPDATE_HP_FIX_NUM = "bl_update_hp_fix_num";
    static constexpr Text EFFECT_ADD_HP_PASSIVE = "bl_add_hp_passive";
    static constexpr Text EFFECT_HP_BELOW_CP = "bl_add_hp_below_cp";
    static constexpr Text EFFECT_REDUCE_HP_RESTORE_CP = "bl_reduce_hp_restore_cp_lt_cpp";

    // Once, when the skill is used.
    static constexpr Text EFFECT_CLEAR_BUFF = "bl_clear_buff";
    static constexpr Text EFFECT_MODIFY_COOLDOWN = "bl_modify_cooldown";
    static constexpr Text EFFECT_CLEAR_ALL_TARGET_BUFF = "bl_clear_all_target_buff";
    static constexpr Text EFFECT_RESTORE_ALL_PARTY = "bl_restore_all_party";
    static constexpr Text EFFECT_DMG_HP_CP = "bl_dmg_hp_cp";
    static constexpr Text EFFECT_DRAIN_HP = "bl_drain_hp";

    // When the holder is hit.
    static constexpr Text EFFECT_REFLECT_DAMAGE = "bl_reflect_damage";
    static constexpr Text EFFECT_REFLECT_GENJUTSU = "bl_reflect_genjutsu";
    static constexpr Text EFFECT_COPY_JUTSU = "bl_copy_jutsu";
    static constexpr Text EFFECT_PASSIVE_STUN = "bl_passive_stun";
    static constexpr Text EFFECT_CPDMG = "bl_cpdmg";
    static constexpr Text EFFECT_CPDMG_STUN = "bl_cpdmg_stun";
    static constexpr Text EFFECT_REACTIVE_DEBUFF_ATTACKER = "bl_reactive_debuff_attacker";
    static constexpr Text EFFECT_REACTIVE_DEBUFF_DEFENDER = "bl_reactive_debuff_defender";
    static constexpr Text EFFECT_UPDATE_HP_CP = "bl_update_hp_cp";

    // An extra attack, and ways back from defeat.
    static constexpr Text EFFECT_TITAN = "bl_titan";
    static constexpr Text EFFECT_RESURRECTION = "bl_resurrection";
    static constexpr Text EFFECT_REBORN = "bl_reborn";

    // For commands and turns.
    static constexpr Text EFFECT_MERIDIAN_BLOCK = "bl_meridians_seal";
    static constexpr Text EFFECT_RESTRICT_CHARGE = "bl_restrict_charge";
    static constexpr Text EFFECT_EXTRA_CP_USE = "bl_extra_cp_use";
    static constexpr Text EFFECT_MODIFY_TAIJUTSU_SELFHIT = "bl_modify_taijutsu_selfhit";
    static constexpr Text EFFECT_HALLUCINATIONS = "bl_hallucinations";
    static constexpr Text EFFECT_SKIP_DEAD_CLEAR_DEBUFF = "bl_skip_dead_clear_debuff";
    static constexpr Text EFFECT_EXTREME = "bl_extreme";

    // For charging and consumables.
    static constexpr Text EFFECT_EXTRA_CHARGE_RECOVER = "bl_extra_charge_recover";
    static constexpr Text EFFECT_BL_SKILL_ITEM_ADD_HP_PER = "bl_skill_item_add_hp_per";

    // Its `requirement` is the debuff that it resists.
    static constexpr Text EFFECT_RESIST_DEBUFF = "bl_resist_debuff";

    // The first three share their entry with the debuffs of `BattleData`; the last doesn't.
    static constexpr Text EFFECT_STUN = "stun";
    static constexpr Text EFFECT_BUNDLE = "bundle";
    static constexpr Text EFFECT_PET_FREEZE = "pet_freeze";
    static constexpr Text EFFECT_INTERNAL_INJURY = "internal_injury";

    // Nobody uses it yet.
    static constexpr Text EFFECT_REDUCE_TARGET_CP_BUNDLE = "bl_reduce_target_cp_bundle";

    static inline const QStringList NOT_STACK_ARRAY{EFFECT_MERIDIAN_BLOCK,
                                                    EFFECT_CAPTURE,
                                                    EFFECT_STUN,
                                                    EFFECT_BUNDLE,
                                                    EFFECT_RESTRICT_CHARGE,
                                                    EFFECT_EXTRA_CHARGE_RECOVER,
                                                    EFFECT_MODIFY_TAIJUTSU_SELFHIT,
                                                    EFFECT_INTERNAL_INJURY,
                                                    EFFECT_TITAN,
                                                    EFFECT_EXTRA_CP_USE,
                                                    EFFECT_PET_FREEZE};

    // Under which a fighter keeps an effect of that skill.
    static QString keyOf(const QString& effect, const QString& skillId, const QString& requirement)
    {
        if (NOT_STACK_ARRAY.contains(effect))
            return effect;
        const bool isReactive = effect == EFFECT_REACTIVE_DEBUFF_ATTACKER || effect == EFFECT_REACTIVE_DEBUFF_DEFENDER;
        return effect + '.' + skillId + (isReactive ? requirement : QString());
    }

    // Nobody uses these yet.
    static constexpr int BLOODLINE_LEVEL = 40, SECRET1_LEVEL = 50, SECRET2_LEVEL = 60, MAX_SKILL_LEVEL = 10;
    static constexpr int CURRENCY_TOKEN = 5, CURRENCY_BP = 1;
    static constexpr double CRYSTAL_TO_BP_RATE = 0.01;
    static constexpr Text BLOODLINE_ID_1 = "bloodline1", BLOODLINE_ID_2 = "bloodline2", BLOODLINE_ID_3 = "bloodline3",
                          BLOODLINE_ID_4 = "bloodline4", BLOODLINE_ID_5 = "bloodline5", BLOODLINE_ID_6 = "bloodline6",
                          BLOODLINE_ID_7 = "bloodline7", BLOODLINE_ID_8 = "bloodline8", BLOODLINE_ID_9 = "bloodline9",
                          BLOODLINE_ID_10 = "bloodline10", BLOODLINE_ID_11 = "bloodline11",
                          BLOODLINE_ID_12 = "bloodline12";
    static constexpr int USER_BLOODLINE_ID_1 = 1, USER_BLOODLINE_ID_2 = 2, USER_BLOODLINE_ID_3 = 3,
                         USER_BLOODLINE_ID_4 = 4, USER_BLOODLINE_ID_5 = 5, USER_BLOODLINE_ID_6 = 6,
                         USER_BLOODLINE_ID_7 = 7, USER_BLOODLINE_ID_8 = 8, USER_BLOODLINE_ID_9 = 9,
                         USER_BLOODLINE_ID_10 = 10, USER_BLOODLINE_ID_11 = 11, USER_BLOODLINE_ID_12 = 12;
};

} // namespace legacy
