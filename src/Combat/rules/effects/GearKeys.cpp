// The effects that only gear has. What they do is in the rules of their subjects, which ask for them by their keys.
#include "Combat/rules/effects/Effects.h"

namespace combat::Effects {
namespace gear {
namespace {

using enum Trait;
using enum ai::Kind;

// clang-format off
// Gear that strikes with the weapon, and the effect that it then applies.
constexpr Row struckRows[] = {
    {u"cp_recover_with_attack", u"instant_cp_recover", _, _},
    {u"hp_recover_with_attack", u"instant_hp_recover", _, _},
    {u"freeze", u"frozen", Freezes, Stun},
    {u"absorb_cp", u"cp_drain", _, Drain | Resource},
    {u"drain_cp", u"instant_reduce_cp", _, Drain | Resource},
    {u"rare_reduce_hp", u"instant_reduce_hp", _, _},
    {u"rare_kill", u"instant_reduce_hp", _, _},
    {u"inflict_bleeding", u"bleeding", Bleeds, _},
    {u"inflict_burn", u"burn", Burns, _},
    {u"inflict_burning", u"burning", _, _},
    {u"inflict_weaken", u"weaken", Weakens, _},
    {u"inflict_restriction", u"restriction", _, _},
    {u"inflict_slow", u"slow", Slows, _},
    {u"inflict_numb", u"numb", _, _},
    {u"inflict_blind", u"blind", _, _},
    {u"inflict_poison", u"poison", Poisons, _},
    {u"inflict_petrify", u"petrify", _, _},
    {u"stun_when_attack", u"stun", _, _},
    {u"instant_reduce_ss", u"instant_drain_sp", _, _},
    {u"weapon_reduce_ss", u"instant_drain_sp", _, _},
};

// Gear that acts while it is worn. Its rules ask for it by its key.
constexpr Row wornRows[] = {
    // It raises or lowers a stat.
    {u"accuracy_decrease"}, {u"accuracy_increase"}, {u"agility_decrease"}, {u"agility_increase"}, {u"block_damage"},
    {u"combustion_decrease"}, {u"combustion_increase"}, {u"convert_damage_taken_hp"}, {u"convert_fulldmg_to_hp"},
    {u"critical_decrease"}, {u"critical_increase"}, {u"decrease_accuracy"}, {u"decrease_agility"},
    {u"decrease_combustion"}, {u"decrease_critical"}, {u"decrease_dodge"}, {u"decrease_purify"}, {u"decrease_reactive"},
    {u"dodge_decrease"}, {u"dodge_increase"}, {u"guard_below_hp"}, {u"ignore_block_damage"}, {u"increase_combustion"},
    {u"increase_critical"}, {u"increase_dodge"}, {u"increase_purify"}, {u"increase_reactive"}, {u"max_cp_decrease"},
    {u"max_cp_increase"}, {u"max_hp_decrease"}, {u"max_hp_increase"}, {u"purify_decrease"}, {u"purify_increase"},
    {u"reactive_decrease"}, {u"reactive_increase"}, {u"reduce_cp_cost"}, {u"weapon_reactive_force"},
    // It changes the damage dealt or taken.
    {u"attacker_critical_damage_bonus"}, {u"damage_increase"}, {u"damage_reduce"}, {u"decrease_damage"},
    {u"earth_dmg_plus"}, {u"enemy_damage_increase"}, {u"expose_defense"}, {u"fire_dmg_plus"},
    {u"increase_damage_number"}, {u"increase_damage_pct"}, {u"increase_senjutsu_damage"}, {u"lightning_dmg_plus"},
    {u"mortal"}, {u"power_up_by_hp"}, {u"water_dmg_plus"}, {u"wind_dmg_plus"},
    // It protects, or makes more of what restores.
    {u"add_protection"}, {u"burn_protection"}, {u"double_cp_recover"}, {u"double_hp_recover"}, {u"frozen_protection"},
    {u"immune_burn"}, {u"immune_internal_injury"}, {u"item_restore_cp_bonus"}, {u"item_restore_hp_bonus"},
    {u"poison_protection"}, {u"sleep_resistion"}, {u"slow_resistion"}, {u"stun_resistion"}, {u"weaken_resistion"},
    // It acts as its wearer's turn starts.
    {u"accuracy_up_below_hp"}, {u"activate_rage"}, {u"agility_up_when"}, {u"attribute_change"}, {u"cp_deduct"},
    {u"cp_recover"}, {u"cp_recover_below"}, {u"cp_recover_condition"}, {u"dodge_change"}, {u"hp_cp_recover"},
    {u"hp_deduct"}, {u"hp_recover"}, {u"hp_recover_below"}, {u"hp_recover_below_cp"}, {u"hp_recover_condition"},
    {u"increase_accuracy_condition"}, {u"increase_accuracy_debuff_conditions"}, {u"increase_agility_act"},
    {u"increase_critical_chance_conditions"}, {u"increase_critical_condition"}, {u"increase_critical_stun_condition"},
    {u"power_up_when"}, {u"recover_cp_debuff"}, {u"recover_hp_cp_debuff"}, {u"recover_hp_debuff"},
    {u"recover_hp_every_turn"}, {u"reduce_cd_lightning"}, {u"rewind"}, {u"sp_recover"}, {u"sp_recover_condition"},
    // It answers a hit, or rewards one.
    {u"absorb_attacker_hp_cp_present"}, {u"absorb_attacker_hp_present"}, {u"absorb_cp_attacker"},
    {u"absorb_damage_to_cp"}, {u"absorb_damage_to_hp"}, {u"absorb_hp_attacker"}, {u"attacker_blind"},
    {u"attacker_burn"}, {u"attacker_chaos"}, {u"attacker_concentration"}, {u"attacker_fear"}, {u"attacker_freeze"},
    {u"attacker_numb"}, {u"attacker_petrify"}, {u"attacker_poison"}, {u"attacker_restrict"}, {u"attacker_slow"},
    {u"attacker_stun"}, {u"attacker_weaken"}, {u"blind_attacker"}, {u"bloodfeed_attack"}, {u"burn_attacker"},
    {u"chaos_attacker"}, {u"concentration_attacker"}, {u"concentration_when_attacked"}, {u"concentration_when_crit"},
    {u"convert_damage_taken_cp"}, {u"cp_shield_weapon"}, {u"fear_attacker"}, {u"freeze_attacker"},
    {u"hp_recover_def_critical"}, {u"numb_attacker"}, {u"petrify_attacker"}, {u"rebound_chance"},
    {u"recover_hp_after_critical"}, {u"recover_hp_after_received_critical"}, {u"recover_hp_when_attacked"},
    {u"reduce_attacker_cp_present"}, {u"reduce_attacker_hp_present"}, {u"reflect_damage_taken"}, {u"restrict_attacker"},
    {u"serene_mind_item"}, {u"stubborn_recover_cp"}, {u"stubborn_recover_sp"}, {u"stun_attacker"}, {u"stun_when_crit"},
    {u"weaken_attacker"},
    // It acts in an attack.
    {u"absorb_dodge_rate"}, {u"buff_negate"}, {u"chance_plus_accuracy"}, {u"consume_cp_increase_dmg"},
    {u"critical_hit_add_chance"}, {u"debuff_clear_restore_hp_cp_sp"}, {u"frozen_increase_duration"},
    {u"increase_buff_debuff_lightning"}, {u"increase_critical_after_critical"}, {u"inflict_hamstring"},
    {u"random_disable_wba"}, {u"random_lock_2"}, {u"reduce_cp_consumption_next_turn"}, {u"sp_recover_with_attack"},
    {u"weapon_strengthen"},
    // It acts at other times.
    {u"charge_cp_bonus"}, {u"charge_cp_recover"}, {u"charge_hp_bonus"}, {u"charge_hp_recover"}, {u"cp_consume_to_hp"},
    {u"dodge_restore_cp"}, {u"increase_cp_charge"}, {u"increase_dodge_after_dodge"}, {u"increase_hp_charge"},
    {u"recover_cp_after_dodge"}, {u"recover_cp_after_purify"}, {u"recover_cp_buff"}, {u"recover_hp_after_dodge"},
    {u"recover_hp_after_purify"}, {u"recover_hp_buff"}, {u"recover_hp_by_cp_cost"}, {u"recover_hp_cp_buff"},
    {u"recover_sp_after_dodge"}, {u"reduce_cp_consumption_prc"},
};
// clang-format on

} // namespace
} // namespace gear

// Constant initialization fills both spans before the start-up check in Effects.cpp reads them,
// whatever order the files start in. A weapon row leads from the gear's key to the one that a blow
// applies: "freeze" to "frozen", and both "rare_reduce_hp" and "rare_kill" to "instant_reduce_hp".
// A worn row is a bare key without type, trait or act, so the catalogue answers for it much as for
// an unknown one; what its row adds is that the key is taken, and a second row for it ends the
// program at start.
constinit const std::span<const Row> weaponGear = gear::struckRows, wornGear = gear::wornRows;

} // namespace combat::Effects
