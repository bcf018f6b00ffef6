#include "Combat/rules/ai/EffectKinds.h"

#include "Combat/rules/effects/Effects.h"

#include <QHash>

namespace combat::ai {
namespace {

// clang-format off
constexpr Key PURIFY_EFFECTS[] = {
    u"purify", u"sensation", u"debuff_clear",
};

constexpr Key BUFF_EFFECTS[] = {
    u"protection", u"pet_protection", u"plus_protection", u"pet_plus_protection", u"guard", u"pet_guard", u"invincible",
    u"debuff_resist", u"pet_debuff_resist", u"debuff_resistance", u"bless", u"resist", u"immunity", u"strengthen",
    u"pet_strengthen", u"strengthen_special", u"power_up", u"regeneration", u"pet_regeneration", u"restoration",
    u"pet_restoration", u"peace", u"pet_peace", u"reflexes", u"pet_frenzy", u"attention", u"pet_attention",
    u"toad_attention", u"concentration", u"pet_concentration", u"toad_concentration", u"energize", u"pet_energize",
    u"flexible", u"pet_flexible", u"serene_mind", u"pet_serene_mind", u"reactive_force", u"lightning_armor",
    u"pet_lightning_armor", u"stealth", u"increase_charge_master", u"instant_cp_recover", u"pet_reduce_cd",
    u"pet_ocean_atmosphere", u"ocean_atmosphere", u"reduce_cp_consumption", u"excitation", u"pet_excitation",
    u"boundless", u"cp_shield", u"pet_cp_shield", u"pet_mortal", u"bloodfeed", u"pet_bloodfeed", u"bloodlust",
    u"pet_bloodlust", u"damage_absorption", u"pet_damage_absorption", u"fire_wall", u"pet_fire_wall",
    u"increase_agility", u"pet_oil_bottle", u"pet_reduce_cd_random", u"pet_stubborn_recover_cp", u"rage", u"pet_rage",
    u"kira_kuin", u"sage_mode", u"domain_expansion",
};

constexpr Key RESIST_EFFECTS[] = {
    u"debuff_resistance", u"debuff_resist", u"pet_debuff_resist", u"bless", u"resist", u"immunity",
};

constexpr Key DISPERSE_EFFECTS[] = {
    u"disperse", u"disperse_all", u"self_disperse_all",
};

constexpr Key HEAL_EFFECTS[] = {
    u"heal", u"pet_heal", u"health_regen", u"regeneration", u"pet_regeneration", u"regenHP", u"instant_hp_recover",
    u"recover_hp_cp", u"recover_cp_hp", u"restoration", u"pet_restoration",
};

constexpr Key STUN_EFFECTS[] = {
    u"stun", u"pet_stun", u"locked", u"lock", u"sleep", u"pet_sleep", u"internal_injury", u"acupuncture",
    u"restriction", u"pet_restriction", u"chaos", u"pet_chaos", u"prison", u"pet_prison", u"frozen", u"pet_frozen",
    u"freeze", u"chill", u"petrify", u"pet_petrify", u"toxic_tooth", u"meridian_seal", u"pet_meridian_seal", u"fear",
    u"pet_fear", u"numb", u"pet_numb", u"time_stop", u"barrier",
};

constexpr Key DRAIN_EFFECTS[] = {
    u"cp_drain", u"pet_cp_drain", u"current_cp_drain", u"drain_cp", u"drain_cp_with_attack", u"drain_cp_stun",
    u"drain_cp_injury", u"hp_drain", u"pet_hp_drain", u"current_hp_drain", u"drain_hp", u"drain_hp_with_attack",
    u"insta_drain_hp", u"insta_drain_cp", u"pet_drain_HpCp", u"drain_HpCp", u"chakra_burn", u"absorb_cp", u"drain_all",
    u"instant_reduce_hp", u"instant_reduce_cp", u"insta_reduce_curr_hp", u"insta_reduce_max_hp", u"insta_reduce_max_cp",
    u"insta_reduce_max_hpcp", u"reduce_hp", u"reduceHP", u"reduce_hp_cp", u"reduceCP", u"reduce_cp",
};

constexpr Key DEBUFF_EFFECTS[] = {
    u"bleeding", u"pet_bleeding", u"ultra_bleeding", u"burn", u"burning", u"ultra_burning", u"pet_burn", u"poison",
    u"corrupt", u"flaming", u"blaze", u"burningX", u"frostbite", u"plague", u"dark_curse", u"demonic_curse",
    u"darkness", u"pet_darkness", u"weaken", u"pet_weaken", u"weak_body", u"vulnerable", u"expose_defence",
    u"conduction", u"pet_conduction", u"distract", u"pet_distract", u"ecstasy", u"pet_ecstasy", u"covid",
    u"pet_flame_eater", u"blind", u"pet_blind", u"slow", u"pet_slow", u"slow_oil", u"disorient", u"disorient_2",
    u"pet_disorient", u"dismantle", u"pet_dismantle", u"negate", u"muddy", u"charge_disable", u"pet_charge_disable",
    u"double_cp_consumption", u"oblivion", u"pet_oblivion", u"random_add_cooldown", u"pet_random_add_cooldown",
    u"add_cooldown", u"add_cooldown_player", u"decrease_charge", u"meridian_cut_off", u"meridian_injury",
    u"decrease_max_cp", u"decrease_critical_chance", u"decrease_critical_damage", u"decrease_purify_active",
    u"decrease_combustion_chance", u"weapon_attack_penalty",
};

constexpr Key DAMAGE_BOOST_EFFECTS[] = {
    u"strengthen", u"pet_strengthen", u"strengthen_special", u"combustion", u"power_up", u"stealth", u"rage",
    u"pet_rage", u"lightning_armor", u"pet_lightning_armor", u"power_up_battle", u"inquisitor", u"kyubi_cloak",
    u"shukaku_blessing", u"tolerance", u"solar_might", u"extreme_mode", u"senjutsu_strengthen", u"sage_mode",
    u"taijutsu_strengthen", u"domain_expansion", u"rampage",
};

constexpr Key HIGH_VALUE_ENEMY_BUFFS[] = {
    u"debuff_resist", u"pet_debuff_resist", u"bless", u"flexible", u"pet_flexible", u"strengthen",
    u"strengthen_special", u"rage", u"pet_rage", u"stealth", u"lightning_armor", u"pet_lightning_armor", u"sage_mode",
    u"extreme_mode", u"unyielding", u"unyielding_soul", u"invincible", u"boundless", u"domain_expansion", u"cp_shield",
    u"pet_cp_shield",
};

constexpr Key DEFENSIVE_BUFF_EFFECTS[] = {
    u"protection", u"pet_protection", u"plus_protection", u"pet_plus_protection", u"guard", u"pet_guard", u"invincible",
    u"debuff_resist", u"pet_debuff_resist", u"bless", u"immunity", u"flexible", u"pet_flexible", u"serene_mind",
    u"pet_serene_mind", u"reactive_force", u"cp_shield", u"pet_cp_shield", u"damage_absorption",
    u"pet_damage_absorption", u"fire_wall", u"pet_fire_wall", u"unyielding", u"unyielding_soul", u"cannot_reduced_cp",
    u"bleeding_protection", u"boundless",
};

constexpr Key OFFENSIVE_DEBUFF_EFFECTS[] = {
    u"weaken", u"pet_weaken", u"weak_body", u"vulnerable", u"expose_defence", u"dark_curse", u"demonic_curse",
    u"darkness", u"pet_darkness", u"dismantle", u"pet_dismantle", u"negate", u"conduction", u"pet_conduction",
    u"decrease_critical_chance", u"decrease_critical_damage", u"decrease_purify_active", u"decrease_combustion_chance",
    u"meridian_injury",
};

constexpr Key TEMPO_DEBUFF_EFFECTS[] = {
    u"blind", u"pet_blind", u"slow", u"pet_slow", u"slow_oil", u"disorient", u"disorient_2", u"pet_disorient",
    u"distract", u"pet_distract", u"ecstasy", u"pet_ecstasy", u"charge_disable", u"pet_charge_disable",
    u"double_cp_consumption", u"oblivion", u"pet_oblivion", u"random_add_cooldown", u"pet_random_add_cooldown",
    u"add_cooldown", u"add_cooldown_player", u"decrease_charge", u"meridian_cut_off",
};

constexpr Key RESOURCE_DEBUFF_EFFECTS[] = {
    u"decrease_max_cp", u"instant_reduce_cp", u"reduceCP", u"reduce_cp", u"reduce_hp_cp", u"insta_reduce_max_cp",
    u"insta_reduce_max_hpcp", u"current_cp_drain", u"cp_drain", u"drain_cp", u"chakra_burn", u"absorb_cp",
    u"weapon_attack_penalty",
};

constexpr Key VULNERABILITY_EFFECTS[] = {
    u"vulnerable", u"expose_defence", u"exposed", u"defense_down", u"defence_down", u"weak_body", u"weaken",
    u"pet_weaken", u"dark_curse", u"demonic_curse", u"dismantle", u"pet_dismantle", u"negate", u"conduction",
    u"pet_conduction",
};

constexpr Key LAST_STAND_EFFECTS[] = {
    u"unyielding_soul", u"cannot_reduced_cp", u"bleeding_protection",
};

constexpr Key DOT_EFFECTS[] = {
    u"bleeding", u"pet_bleeding", u"ultra_bleeding", u"burn", u"burning", u"ultra_burning", u"pet_burn", u"poison",
    u"corrupt", u"frostbite",
};

// Not the same as the stuns: those are worth inflicting, these leave their bearer harmless.
constexpr Key DISABLING_EFFECTS[] = {
    u"stun", u"pet_stun", u"locked", u"sleep", u"pet_sleep", u"internal_injury", u"restriction", u"pet_restriction",
    u"chaos", u"pet_chaos", u"frozen", u"pet_frozen", u"chill", u"prison", u"pet_prison", u"petrify", u"pet_petrify",
    u"toxic_tooth", u"fear", u"pet_fear", u"time_stop", u"barrier",
};

constexpr std::pair<Kind, std::span<const Key>> keysOfKinds[] = {
    {Kind::Purify, PURIFY_EFFECTS},
    {Kind::Buff, BUFF_EFFECTS},
    {Kind::Resist, RESIST_EFFECTS},
    {Kind::Disperse, DISPERSE_EFFECTS},
    {Kind::Heal, HEAL_EFFECTS},
    {Kind::Stun, STUN_EFFECTS},
    {Kind::Drain, DRAIN_EFFECTS},
    {Kind::ListedDebuff, DEBUFF_EFFECTS},
    {Kind::DamageBoost, DAMAGE_BOOST_EFFECTS},
    {Kind::HighValue, HIGH_VALUE_ENEMY_BUFFS},
    {Kind::Defensive, DEFENSIVE_BUFF_EFFECTS},
    {Kind::Offensive, OFFENSIVE_DEBUFF_EFFECTS},
    {Kind::Tempo, TEMPO_DEBUFF_EFFECTS},
    {Kind::Resource, RESOURCE_DEBUFF_EFFECTS},
    {Kind::Vulnerability, VULNERABILITY_EFFECTS},
    {Kind::LastStand, LAST_STAND_EFFECTS},
    {Kind::Dot, DOT_EFFECTS},
    {Kind::Disabling, DISABLING_EFFECTS},
};
// clang-format on

EffectKinds listedKindsOf(Key key)
{
    static const QHash<Key, EffectKinds> listed = [] {
        QHash<Key, EffectKinds> all;
        for (const auto& [kind, keys] : keysOfKinds)
            for (const Key member : keys)
                all[member].add(kind);
        return all;
    }();
    return listed.value(key);
}

} // namespace

// Whatever the catalogue has is a plain buff or debuff, unless a narrower type claims it.
EffectKinds kindsOf(Key key)
{
    using enum Kind;
    EffectKinds kinds = listedKindsOf(key);
    if (Effects::isBuff(key) && !kinds.has(Purify, Heal, Resist, Disperse))
        kinds.add(Buff);
    if (kinds.has(ListedDebuff) || (Effects::isDebuff(key) && !kinds.has(Stun, Drain, Disperse)))
        kinds.add(Debuff);
    return kinds;
}

} // namespace combat::ai
