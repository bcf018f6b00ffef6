// The classes of effects. A list may name keys that the catalogue hasn't: those of instant effects, gear and pets.
#include "Combat/rules/effects/Effects.h"

namespace combat::Effects {
namespace {

// clang-format off
constexpr Key immediately_affected_effects[] = {
    u"increase_buff_duration", u"add_cooldown_player", u"toad_fire", u"steal_buff", u"sensation", u"instant_kill",
    u"add_buff_duration", u"add_debuff_duration", u"kill_instant_under", u"absorb_hp_to_sp", u"instant_drain_sp",
    u"shield", u"senju_mark", u"increase_wind_cd", u"drain_cp_stun", u"drain_cp_injury", u"increase_fire_cd",
    u"increase_lightning_cd", u"increase_earth_cd", u"increase_water_cd", u"absorb_buff", u"revive_teammates",
    u"pet_flame_eater", u"pet_reduce_cd_random", u"pet_oil_bottle", u"set_single_cooldown", u"set_all_cooldown",
    u"random_add_cooldown", u"pet_random_add_cooldown", u"pet_ocean_atmosphere", u"recover_hp_cp", u"hpcp_up",
    u"sacrifice_self_health", u"sacrifice_self_health_chance", u"lock", u"heal", u"kira_kuin", u"pet_heal",
    u"debuff_clear", u"purify", u"disperse", u"disperse_all", u"self_disperse_all", u"oblivion", u"add_cooldown",
    u"instant_hp_recover", u"instant_cp_recover", u"insta_consume_all_cp", u"plague", u"instant_reduce_cp",
    u"instant_reduce_hp", u"insta_reduce_max_cp", u"reduce_hp_as_damage", u"insta_reduce_curr_hp",
    u"insta_reduce_max_hp", u"insta_reduce_max_hpcp", u"drain_cp_with_attack", u"drain_hp_with_attack",
    u"insta_drain_hp", u"current_hp_drain", u"current_cp_drain", u"hp_drain", u"cp_drain", u"pet_drain_HpCp",
    u"drain_HpCp", u"double_cp_consumption", u"damage_to_hp", u"rapid_cooldown", u"reduce_cd", u"pet_reduce_cd",
    u"pet_cp_drain", u"pet_hp_drain", u"attack_reduce_gen_cooldown", u"sage_sp_recover",
};

constexpr Key turnControlEffects[] = {
    u"time_decay", u"time_stop", u"toxic_tooth", u"chaos", u"pet_chaos", u"tease", u"stun", u"locked", u"skip_turn",
    u"pet_stun", u"sleep", u"pet_sleep", u"fear", u"pet_fear", u"restriction", u"pet_restriction", u"meridian_seal",
    u"prison", u"pet_prison", u"barrier", u"frozen", u"chill", u"pet_frozen", u"petrify", u"pet_petrify",
};

constexpr Key turnSkippingEffects[] = {
    u"locked", u"stun", u"pet_stun", u"time_stop", u"time_decay", u"fear", u"pet_fear", u"frozen", u"chill",
    u"pet_frozen", u"prison", u"pet_prison", u"petrify", u"pet_petrify", u"sleep", u"pet_sleep",
};

constexpr Key lock_effects[] = {
    u"sleep", u"pet_sleep", u"frozen", u"pet_frozen", u"chill", u"stun", u"locked", u"pet_stun", u"fear", u"pet_fear",
    u"prison", u"pet_prison", u"petrify", u"pet_petrify", u"chaos", u"pet_chaos", u"restriction", u"pet_restriction",
};

constexpr Key healthLosingEffects[] = {
    u"reduce_hp_cp", u"prison", u"pet_prison", u"cosmic_flame", u"flaming", u"suffocate", u"infection", u"blaze",
    u"burningX", u"frostbite", u"inquisitor", u"chill", u"covid", u"demonic_curse", u"burn", u"hemorrhage", u"burning",
    u"fire_wall_burn", u"pet_burn", u"reduce_hp", u"reduceHP", u"pet_reduce_hp", u"poison", u"pet_poison",
};

constexpr Key healthGainingEffects[] = {
    u"regeneration", u"regenHP", u"pet_regeneration", u"meditation", u"wellness", u"slug_sage",
};

constexpr Key chakraLosingEffects[] = {
    u"reduce_hp_cp", u"prison", u"pet_prison", u"flaming", u"suffocate", u"reduce_cp", u"reduceCP", u"cp_burn",
};

constexpr Key chakraGainingEffects[] = {
    u"restoration", u"pet_restoration", u"peace", u"pet_peace",
};

constexpr Key unpurifiableEffects[] = {
    u"fast_forward", u"snake_shadow", u"holdback", u"clarify", u"unwell", u"botched", u"blaze", u"burningX", u"covid",
    u"time_stop", u"time_decay", u"hanyaoni", u"sage_mode", u"weaken_unpurify", u"reverse_healing", u"recoil_curse",
    u"blood_tax", u"blind_seal", u"muddy_seal", u"numb_seal", u"reverse_charging", u"root_injury", u"sacred_flame",
    u"irremovable_poison",
};

constexpr Key undispersableEffects[] = {
    u"counter_effect", u"preservation", u"wider", u"reflect", u"evade", u"wellness", u"rampage", u"liquidation_armor",
    u"self_love", u"domain_expansion", u"overload", u"unyielding", u"sage_mode", u"boundless", u"vigor", u"isolate",
    u"slug_sage", u"change_background", u"monkey_sage", u"shark_sage", u"nature_sage", u"kyubi_mode", u"blazing_fire",
    u"monkey_cage", u"biju_armor", u"root_injury",
};

constexpr Key dont_need_to_show[] = {
    u"snake_shadow", u"meditation", u"suffocate", u"illuminated_chakra_mode", u"regeneration", u"regenHP",
    u"pet_regeneration", u"parasite", u"pet_parasite", u"restoration", u"pet_restoration", u"reduce_hp_cp",
    u"pet_reduce_hp_cp", u"prison", u"pet_prison", u"cosmic_flame", u"burn", u"flaming", u"demonic_curse", u"burning",
    u"pet_burn", u"fire_wall_burn", u"reduce_hp", u"reduceHP", u"pet_reduce_hp", u"peace", u"pet_peace", u"reduce_cp",
    u"reduceCP", u"pet_reduce_cp", u"blaze", u"burningX", u"frostbite", u"covid", u"cp_burn", u"change_background",
    u"sage_sp_recover",
};

constexpr Key dont_need_show_duration[] = {
    u"rampage", u"isolate", u"wider", u"clarify", u"botched", u"wellness", u"unwell", u"evade", u"reflect", u"holdback",
};

constexpr Key need_to_show_minus_duration[] = {
    u"fast_forward", u"counter_effect", u"emberstep_demonic", u"aqua_regia", u"preservation", u"confinement",
    u"disable_weapon_effect", u"bleeding_protection", u"solar_might", u"meridian_seal", u"meridian_injury",
    u"concentration", u"kyubi_cloak", u"titan_mode", u"overload", u"boundless", u"poison_attacker",
    u"liquidation_armor", u"tolerance", u"transform", u"shukaku_blessing", u"negate", u"hanyaoni", u"attacker_bleeding",
    u"pet_attacker_bleeding", u"wolfram", u"internal_injury", u"cannot_reduced_cp", u"venom_spread",
    u"cp_shield_and_increase_purify", u"critical_buff_n_received_stun", u"decrease_critical_damage", u"decrease_charge",
    u"increase_charge_master", u"vigor", u"decrease_max_cp", u"snake_mark", u"power_up", u"senjutsu_strengthen",
    u"slow_oil", u"sage_mode", u"hemorrhage", u"invincible", u"unyielding", u"self_love", u"fast", u"agility_up",
    u"pet_fast", u"theft", u"domain_expansion", u"stealth", u"decrease_critical_chance", u"weak_body", u"distract",
    u"pet_distract", u"expose_defence", u"reactive_force", u"increase_silhouette_chance", u"reduce_wind_cd",
    u"pet_reduce_wind_cd", u"attention", u"pet_attention", u"toad_attention", u"bleeding", u"pet_bleeding", u"slow",
    u"pet_slow", u"pet_stubborn_recover_cp", u"taijutsu_strengthen", u"extreme_mode", u"pet_frenzy", u"pet_mortal",
    u"inquisitor", u"strengthen", u"strengthen_special", u"pet_strengthen", u"vulnerable", u"weaken", u"pet_weaken",
    u"energize", u"overwhelm", u"pet_concentration", u"toad_concentration", u"excitation", u"pet_excitation",
    u"reflexes", u"flexible", u"pet_flexible", u"attacker_disorient", u"slow_attacker", u"cp_cost", u"dark_curse",
    u"darkness", u"embrace", u"pet_darkness", u"pet_energize", u"disorient", u"disorient_2", u"pet_disorient",
    u"debuff_resist", u"pet_debuff_resist", u"ecstasy", u"pet_ecstasy", u"numb", u"pet_numb", u"protection",
    u"pet_protection", u"plus_extra_hp", u"conduction", u"pet_conduction", u"blind", u"pet_blind", u"cp_shield",
    u"pet_cp_shield", u"dismantle", u"pet_dismantle", u"decrease_purify_active", u"decrease_combustion_chance",
    u"pet_decrease_purify_active", u"guard", u"pet_guard", u"rage", u"pet_rage", u"bloodfeed", u"pet_bloodfeed",
    u"bloodlust", u"pet_bloodlust", u"breakthrough", u"pet_breakthrough", u"damage_absorption",
    u"pet_damage_absorption", u"fire_wall", u"pet_fire_wall", u"kekkai", u"pet_kekkai", u"serene_mind",
    u"pet_serene_mind", u"heavy_voltage", u"pet_heavy_voltage", u"plus_protection", u"pet_plus_protection",
    u"lava_shield", u"lightning_armor", u"pet_lightning_armor", u"illuminated_chakra_mode", u"ocean_atmosphere",
    u"reduce_cp_consumption", u"slug_sage", u"weaken_unpurify", u"recoil_curse", u"blood_tax", u"monkey_sage",
    u"shark_sage", u"nature_sage", u"kyubi_mode", u"blazing_fire", u"monkey_cage", u"water_shield", u"wooden_buddha",
    u"divine_hands", u"biju_armor", u"five_elemental", u"blind_seal", u"muddy_seal", u"numb_seal", u"reverse_charging",
    u"root_injury", u"sacred_flame", u"irremovable_poison",
};

// Gear that strikes with the weapon: these apply the effect of their own key, those below another.
constexpr Key weaponEffectsAsTheyAre[] = {
    u"kill_instant_under", u"bloodfeed", u"disperse", u"stun", u"chaos", u"blaze", u"frozen", u"parasite", u"weaken",
    u"sleep", u"dismantle", u"restriction", u"blind", u"darkness", u"concentration", u"reduce_cd", u"bleeding",
    u"poison", u"burn", u"demonic_curse", u"dark_curse", u"distract", u"numb", u"slow", u"petrify", u"frostbite",
    u"plague", u"reduceCP", u"reduce_hp", u"internal_injury", u"double_cp_consumption", u"burning", u"infection",
    u"pet_mortal", u"transform", u"instant_kill", u"add_buff_duration", u"add_debuff_duration", u"drain_hp_with_attack",
    u"drain_cp_with_attack", u"instant_hp_recover", u"instant_cp_recover", u"heal", u"kira_kuin", u"pet_distract",
    u"locked", u"burningX", u"meridian_injury", u"instant_reduce_hp", u"instant_reduce_cp",
};

constexpr std::pair<Key, Key> weaponEffectsTranslated[] = {
    {u"cp_recover_with_attack", u"instant_cp_recover"},
    {u"hp_recover_with_attack", u"instant_hp_recover"},
    {u"freeze", u"frozen"},
    {u"absorb_cp", u"cp_drain"},
    {u"drain_cp", u"instant_reduce_cp"},
    {u"rare_reduce_hp", u"instant_reduce_hp"},
    {u"rare_kill", u"instant_reduce_hp"},
    {u"insta_reduce_max_hp", u"instant_reduce_hp"},
    {u"insta_reduce_max_cp", u"instant_reduce_cp"},
    {u"inflict_bleeding", u"bleeding"},
    {u"inflict_burn", u"burn"},
    {u"inflict_burning", u"burning"},
    {u"inflict_weaken", u"weaken"},
    {u"inflict_restriction", u"restriction"},
    {u"inflict_slow", u"slow"},
    {u"inflict_numb", u"numb"},
    {u"inflict_blind", u"blind"},
    {u"inflict_poison", u"poison"},
    {u"inflict_petrify", u"petrify"},
    {u"stun_when_attack", u"stun"},
    {u"instant_reduce_ss", u"instant_drain_sp"},
    {u"weapon_reduce_ss", u"instant_drain_sp"},
};
// clang-format on

} // namespace

bool isInstant(Key key)
{
    return isAmong(key, immediately_affected_effects);
}

bool isTurnControl(Key key)
{
    return isAmong(key, turnControlEffects);
}

bool isLock(Key key)
{
    return isAmong(key, lock_effects);
}

bool doesEffectSkipTurns(Key key)
{
    return isAmong(key, turnSkippingEffects);
}

bool doesEffectDecreaseHealth(Key key)
{
    return isAmong(key, healthLosingEffects);
}

bool doesEffectIncreaseHealth(Key key)
{
    return isAmong(key, healthGainingEffects);
}

bool doesEffectDecreaseCP(Key key)
{
    return isAmong(key, chakraLosingEffects);
}

bool doesEffectIncreaseCP(Key key)
{
    return isAmong(key, chakraGainingEffects);
}

bool doesEffectCannotPurified(Key key)
{
    return isAmong(key, unpurifiableEffects);
}

bool doesEffectCannotDisperse(Key key)
{
    return isAmong(key, undispersableEffects);
}

Listing listingOf(Key key)
{
    if (isAmong(key, dont_need_to_show))
        return Listing::Hidden;
    if (isAmong(key, dont_need_show_duration))
        return Listing::NameAlone;
    return isAmong(key, need_to_show_minus_duration) ? Listing::OneTurnLess : Listing::WithTurns;
}

bool doesEffectGoesToActiveAfterPassive(Key key)
{
    return isAmong(key, weaponEffectsAsTheyAre) ||
           std::ranges::any_of(weaponEffectsTranslated, [&](const auto& row) { return row.first == key; });
}

QString convertPassiveToActiveEffect(Key key)
{
    for (const auto& [passive, active] : weaponEffectsTranslated)
        if (passive == key)
            return active.toString();
    return key.toString();
}

} // namespace combat::Effects
