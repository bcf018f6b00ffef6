// Every buff and debuff with the name that a player sees, by the way in which it runs out.
// The keys are the game data's, and are spelled as it spells them.
#include "Combat/rules/effects/Effects.h"

#include <QHash>

namespace combat::Effects {
namespace {

// Tells by key whether an effect is a buff or a debuff, what name the player sees and how its
// duration is counted down. The kind and the countdown aren't written beside each effect: they
// follow from the table it stands in, which sections pairs with a flag and a Deduct. On its first
// call entryOf gathers the tables into one hash, and the lookups by key go through it. The two
// lists of names pass the hash by and walk the tables, which keeps them in written order. Nothing
// here changes once the hash is built.
struct Named {
    // Matched as a whole, so a pet's variant needs a row of its own: "pet_guard" isn't found
    // through "guard", though both show "Guard". The same goes for two spellings of one thing,
    // such as "reduce_hp" and "reduceHP".
    Key effect;
    // A view of a literal, which lets the tables be constexpr. The QString is made later, when the
    // name is copied into the hash or a list. Several keys may share one name, so a name can't be
    // turned back into its key.
    QStringView effect_name;
};

// clang-format off
constexpr Named buffsAfterAttack[] = {
    {u"bless", u"Bless"},
    {u"counter_effect", u"Reflective Strike"},
    {u"critical_buff_n_received_stun", u"Supercharged"},
    {u"domain_expansion", u"Alter Reality"},
    {u"sage_mode", u"Sage Mode"},
    {u"self_love", u"Self Love"},
    {u"energize", u"Energize"},
    {u"pet_energize", u"Energize"},
    {u"pet_stubborn_recover_cp", u"Stubborn"},
    {u"invincible", u"Invincible"},
    {u"reflexes", u"Flexible"},
    {u"flexible", u"Flexible"},
    {u"pet_flexible", u"Flexible"},
    {u"attacker_disorient", u"Attacker Disoriented"},
    {u"slow_attacker", u"Attacker Slow"},
    {u"poison_attacker", u"Attacker Poison"},
    {u"pet_frenzy", u"Frenzy"},
    {u"pet_mortal", u"Mortal"},
    {u"power_up", u"Strengthen"},
    {u"strengthen", u"Strengthen"},
    {u"strengthen_special", u"Strengthen"},
    {u"pet_strengthen", u"Strengthen"},
    {u"senjutsu_strengthen", u"Strengthen"},
    {u"shukaku_blessing", u"Shukaku Blessing"},
    {u"tolerance", u"Tolerance"},
    {u"vigor", u"Vigor"},
    {u"boundless", u"Boundless"},
    {u"inquisitor", u"Inquisitor"},
    {u"fire_wall", u"Fire Wall"},
    {u"pet_fire_wall", u"Fire Wall"},
    {u"attacker_bleeding", u"Bleeding Attacker"},
    {u"pet_attacker_bleeding", u"Bleeding Attacker"},
    {u"ocean_atmosphere", u"Ocean Atmosphere"},
    {u"pet_ocean_atmosphere", u"Ocean Atmosphere"},
    {u"debuff_resist", u"Debuff Resist"},
    {u"pet_debuff_resist", u"Debuff Resist"},
    {u"unyielding", u"Unyielding"},
    {u"increase_charge_master", u"Increase Charge Master"},
    {u"stealth", u"Stealth"},
    {u"wolfram", u"Wolfram"},
    {u"protection", u"Protection"},
    {u"pet_protection", u"Protection"},
    {u"plus_protection", u"Plus Protection"},
    {u"preservation", u"Preservation"},
    {u"reduce_wind_cd", u"Reduce Wind CD"},
    {u"cp_shield", u"CP Shield"},
    {u"cp_shield_and_increase_purify", u"CP Shield"},
    {u"pet_cp_shield", u"CP Shield"},
    {u"serene_mind", u"Serene Mind"},
    {u"pet_serene_mind", u"Serene Mind"},
    {u"rage", u"Rage"},
    {u"kontol_jembut_memek", u"Increase Critical Chance"},
    {u"kyubi_cloak", u"Kurama Cloak"},
    {u"deka_kontol", u"Increase Dodge Chance"},
    {u"solar_might", u"Solar Might"},
    {u"increase_accuracy", u"Increase Accuracy"},
    {u"attention", u"Attention"},
    {u"pet_attention", u"Attention"},
    {u"toad_attention", u"Toad Spirit: Attention"},
    {u"overload", u"Overload"},
    {u"titan_mode", u"Titan Mode"},
    {u"emberstep_demonic", u"Emberstep Demonic"},
    {u"taijutsu_strengthen", u"Taijutsu Strengthen"},
    {u"extreme_mode", u"Extreme Mode"},
    {u"damage_absorption", u"Damage Absorption"},
    {u"liquidation_armor", u"Saiken Cloak"},
    {u"guard", u"Guard"},
    {u"pet_guard", u"Guard"},
    {u"bloodfeed", u"Bloodfeed"},
    {u"pet_bloodfeed", u"Bloodfeed"},
    {u"toad_spirit", u"Toad Spirit"},
    {u"concentration", u"Concentration"},
    {u"pet_concentration", u"Concentration"},
    {u"toad_concentration", u"Toad Spirit: Concentration"},
    {u"lightning_armor", u"Lightning Armor"},
    {u"pet_lightning_armor", u"Lightning Armor"},
    {u"heavy_voltage", u"Heavy Voltage"},
    {u"overwhelm", u"Overwhelm"},
    {u"reduce_cp_consumption", u"Reduce CP Consumption"},
    {u"excitation", u"Excitation"},
    {u"plus_extra_hp", u"Plus Extra HP"},
    {u"reduce_attacker_cp", u"Reduce Attacker CP"},
    {u"dec_cp_attacker", u"Reduce Attacker CP"},
    {u"lava_shield", u"Lava Shield"},
    {u"breakthrough", u"Breakthrough"},
    {u"reactive_force", u"Reactive Force"},
    {u"increase_silhouette_chance", u"Increase Silhouette Chance"},
    {u"venom_spread", u"Venom Spread"},
    {u"cannot_reduced_cp", u"CP Guard"},
    {u"bleeding_protection", u"Bleeding Protection"},
    {u"fast_forward", u"Fast Forward"},
    {u"dodge_up", u"Dodge Up"},
    {u"increase_critical_damage", u"Increase Critical Damage"},
    {u"full_critical", u"Full Critical"},
    {u"attack_extra_accuracy", u"Attack Extra Accuracy"},
    {u"thorns", u"Thorns"},
    {u"abyss_armor", u"Abyss Armor"},
    {u"black_lightning", u"Black Lightning"},
    {u"attacker_ultra_poison", u"Ultra Poison Armor"},
    {u"armanent", u"Armanent"},
    {u"hanami_mode", u"Hanami Mode"},
    {u"stolen_attributes", u"Stolen Attributes"},
    {u"stolen_critical", u"Stolen Critical"},
    {u"stolen_dodge", u"Stolen Dodge"},
    {u"shikigami_dodge", u"Shikigami Dodge"},
    {u"shikigami_critical", u"Shikigami Critical"},
    {u"stolen_purify", u"Stolen Purify"},
    // Of the sage modes.
    {u"slug_sage", u"Slug Sage"},
    {u"change_background", u"Change Background"},
    {u"monkey_sage", u"Monkey Sage"},
    {u"shark_sage", u"Shark Sage"},
    {u"nature_sage", u"Nature Sage"},
    {u"kyubi_mode", u"Kyubi Mode"},
    {u"blazing_fire", u"Blazing Fire"},
    {u"monkey_cage", u"Monkey Cage"},
    {u"water_shield", u"Water Shield"},
    {u"wooden_buddha", u"Wooden Buddha"},
    {u"divine_hands", u"Divine Hands"},
    {u"biju_armor", u"Biju Chakra Armor"},
    {u"five_elemental", u"Five Elemental Boost"},
    {u"sage_sp_recover", u"Recover SP"},
    // Of the special classes.
    {u"samsara_barrier", u"Samsara Barrier"},
};

// A row moved between this table and the one above stays a buff, but getEffectDeductType answers
// differently for it. The name is no guide to the right table: "increase_accuracy" stands above,
// while a row here shows "Increase Accuracy" too.
constexpr Named buffsImmediately[] = {
    {u"shield", u"Shield"},
    {u"senju_mark", u"Senju Mark"},
    {u"debuff_clear_next_turn", u""},
    {u"increase_agility", u"Agility Increase"},
    {u"meditation", u"Meditation"},
    {u"purify", u"Purify"},
    {u"illuminated_chakra_mode", u"Illuminated Chakra Mode"},
    {u"reduce_cd", u"Reduce Cooldown"},
    {u"pet_reduce_cd", u"Reduce Cooldown"},
    {u"rapid_cooldown", u"Rapid Cooldown"},
    {u"kontol_memek_jembut", u"Increase Accuracy"},
    {u"aqua_regia", u"Aqua Regia"},
    {u"peace", u"Peace"},
    {u"restoration", u"Restoration"},
    {u"pet_restoration", u"Restoration"},
    {u"regenHP", u"Regeneration"},
    {u"regeneration", u"Regeneration"},
    {u"pet_regeneration", u"Regeneration"},
    {u"debuff_clear", u"Debuff Clear"},
    {u"random_debuff", u"Random Debuff"},
    {u"reduce_hp_attacker", u"Reduce Attacker HP"},
    {u"instant_reduce_hp_attacker", u"Reduce Attacker HP"},
    {u"fast", u"Fast"},
    {u"pet_fast", u"Fast"},
    {u"agility_up", u"Increase Agility"},
};

// A key belongs here only if its countdown is to be Deduct::Never. "power_up_battle" shows
// "Strengthen" like "power_up", yet the two run out differently because they stand in different
// tables.
constexpr Named buffsNever[] = {
    {u"rampage", u"Rampage"},
    {u"power_up_battle", u"Strengthen"},
    {u"random_s16", u"Bizarre"},
    {u"wider", u"Wider"},
    {u"wellness", u"Wellness"},
    {u"evade", u"Evade"},
    {u"reflect", u"Reflect"},
    {u"edo_tensei", u"Edo Tensei Standby"},
};

// These are also the keys that would get the same Deduct if they were missing, since AfterAttack
// is the answer for an unknown key. Their rows still matter: without one, isDebuff turns false and
// the name is lost. "muddy_seal" and "decrease_purify_active" show "Muddy" and belong here, while
// "muddy" itself is in the next table.
constexpr Named debuffsAfterAttack[] = {
    {u"disable_back_item", u"Disable Back Item"},
    {u"disable_accessory", u"Disable Accessory"},
    {u"attributes_stolen", u"Attributes Stolen"},
    {u"confinement", u"Conefinement"},
    {u"oblivion", u"Oblivion"},
    {u"decrease_charge", u"Decrease Charge"},
    {u"decrease_critical_damage", u"Decrease Critical Damage"},
    {u"snake_mark", u"Snake Mark"},
    {u"negate", u"Buff Negate"},
    {u"theft", u"Theft"},
    {u"add_cooldown", u"add_cooldown"},
    {u"transform", u"Transform"},
    {u"bleeding", u"Bleeding"},
    {u"pet_bleeding", u"Bleeding"},
    {u"decrease_max_cp", u"Decrease Max CP"},
    {u"darkness", u"Darkness"},
    {u"embrace", u"Embrace"},
    {u"internal_injury", u"Internal Injury"},
    {u"pet_internal_injury", u"Internal Injury"},
    {u"hanyaoni", u"Hanyaoni"},
    {u"disorient", u"Disoriented"},
    {u"disorient_2", u"Disoriented"},
    {u"pet_disorient", u"Disoriented"},
    {u"dark_curse", u"Dark Curse"},
    {u"vulnerable", u"Vulnerable"},
    {u"weaken", u"Weaken"},
    {u"pet_weaken", u"Weaken"},
    {u"kekkai", u"Kekkai"},
    {u"bloodlust", u"Bloodlust"},
    {u"numb", u"Numb"},
    {u"pet_numb", u"Numb"},
    {u"silhouette", u"Silhouette"},
    {u"capture", u"Capture"},
    {u"meridian_seal", u"Meridian Seal"},
    {u"conduction", u"Conduction"},
    {u"pet_conduction", u"Conduction"},
    {u"ecstasy", u"Ecstasy"},
    {u"pet_ecstasy", u"Ecstasy"},
    {u"hemorrhage", u"Hemorrhage"},
    {u"oil", u"oil"},
    {u"cp_cost", u"+ CP Consumption"},
    {u"expose_defence", u"Expose Defence"},
    {u"blind", u"Blind"},
    {u"pet_blind", u"Blind"},
    {u"dismantle", u"Dismantle"},
    {u"pet_dismantle", u"Dismantle"},
    {u"meridian_injury", u"Meridian Injury"},
    {u"slow", u"Reduce Agility"},
    {u"slow_oil", u"Reduce Agility"},
    {u"pet_slow", u"Reduce Agility"},
    {u"decrease_purify_active", u"Muddy"},
    {u"decrease_combustion_chance", u"Chilly"},
    {u"decrease_critical_chance", u"Decrease Critical Chance"},
    {u"distract", u"Distract"},
    {u"pet_distract", u"Distract"},
    {u"decrease_reactive_chance", u"Decrease Reactive Chance"},
    {u"weak_body", u"Weak Body"},
    {u"wind_faint", u"Wind Faint"},
    {u"water_faint", u"Water Faint"},
    {u"fire_faint", u"Fire Faint"},
    {u"earth_faint", u"Earth Faint"},
    {u"lightning_faint", u"Lightning Faint"},
    {u"disable_weapon_effect", u"Disable Weapon Effect"},
    {u"snake_shadow", u"Snake Shadow"},
    // Of the sage modes.
    {u"weaken_unpurify", u"Weaken"},
    {u"cp_burn", u"CP Burn"},
    {u"reverse_healing", u"Reverse Healing"},
    {u"recoil_curse", u"Recoil Curse"},
    {u"blood_tax", u"Blood Tax"},
    {u"blind_seal", u"Blind"},
    {u"muddy_seal", u"Muddy"},
    {u"numb_seal", u"Numb"},
    {u"reverse_charging", u"Reverse Charging"},
    {u"root_injury", u"Internal Injury"},
    {u"sacred_flame", u"Unknowing Fire"},
    {u"irremovable_poison", u"Irremovable Poison"},
};

// The "fire_wall_burn" here is a debuff and the "fire_wall" among the buffs is not. As keys are
// compared whole, the common beginning does no harm.
constexpr Named debuffsImmediately[] = {
    {u"time_decay", u"Time Decay"},
    {u"time_stop", u"Time Stop"},
    {u"disperse", u"Disperse"},
    {u"toxic_tooth", u"Toxic Tooth"},
    {u"chaos", u"Chaos"},
    {u"pet_chaos", u"Chaos"},
    {u"tease", u"Tease"},
    {u"stun", u"Stun"},
    {u"pet_stun", u"Stun"},
    {u"locked", u"Lock"},
    {u"skip_turn", u"Skip Turn"},
    {u"sleep", u"Sleep"},
    {u"pet_sleep", u"Sleep"},
    {u"fear", u"Fear"},
    {u"pet_fear", u"Fear"},
    {u"suffocate", u"Suffocate"},
    {u"restriction", u"Restriction"},
    {u"pet_restriction", u"Restriction"},
    {u"blaze", u"Blaze"},
    {u"frostbite", u"Frostbite"},
    {u"covid", u"Covid"},
    {u"muddy", u"Muddy"},
    {u"pet_muddy", u"Muddy"},
    {u"demonic_curse", u"Demonic Curse"},
    {u"flaming", u"Flaming"},
    {u"burn", u"Burn"},
    {u"fire_wall_burn", u"Burn"},
    {u"pet_burn", u"Burn"},
    {u"burning", u"Burning"},
    {u"burningX", u"Burning"},
    {u"reduce_hp", u"Reduce HP"},
    {u"reduceHP", u"Reduce HP"},
    {u"pet_reduce_hp", u"Reduce HP"},
    {u"reduce_hp_cp", u"Reduce HP & CP"},
    {u"prison", u"Prison"},
    {u"pet_prison", u"Prison"},
    {u"poison", u"Poison"},
    {u"pet_poison", u"Poison"},
    {u"infection", u"Infection"},
    {u"barrier", u"Barrier"},
    {u"frozen", u"Frozen"},
    {u"pet_frozen", u"Frozen"},
    {u"chill", u"Chill"},
    {u"petrify", u"Petrify"},
    {u"pet_petrify", u"Petrify"},
    {u"charge_disable", u"Charge Disabled"},
    {u"pet_charge_disable", u"Charge Disabled"},
    {u"reduce_cp", u"CP Reduce"},
    {u"reduceCP", u"CP Reduce"},
    {u"parasite", u"Parasite"},
    {u"meridian_cut_off", u"Meridian Cut-Off"},
    {u"pet_meridian_cut_off", u"Meridian Cut-Off"},
    {u"cosmic_flame", u"Cosmic Flame"},
};

// The last table to be read into the hash. A key that stood both here and in an earlier table
// would be taken as Deduct::Never, because a later insert replaces an earlier one.
constexpr Named debuffsNever[] = {
    {u"isolate", u"Isolate"},
    {u"clarify", u"Clarify"},
    {u"botched", u"Botched"},
    {u"unwell", u"Unwell"},
    {u"holdback", u"Holdback"},
};
// clang-format on

struct Section {
    // Refers to a table without owning it. That holds because the tables are constants of the
    // namespace and live as long as the program.
    std::span<const Named> effects;
    // False means debuff. There is no third kind, so an effect that is neither has to stay out of
    // the tables.
    bool isBuff;
    // Holds for the whole table. An effect that runs out in another way has to move to another
    // table, as a single row can't differ from its neighbours.
    Deduct duration_deduct;
};

// The one place where a table gets its meaning. A new table does nothing until it has a row here,
// as both the hash and the lists of names start from this array. The order counts twice: it is the
// order of the names in the lists, and it decides which row wins if a key is repeated.
constexpr Section sections[] = {
    {buffsAfterAttack, true, Deduct::AfterAttack},
    {buffsImmediately, true, Deduct::Immediately},
    {buffsNever, true, Deduct::Never},
    {debuffsAfterAttack, false, Deduct::AfterAttack},
    {debuffsImmediately, false, Deduct::Immediately},
    {debuffsNever, false, Deduct::Never},
};

// What the hash keeps for a key: its own copy of the name, and a way back to the section for all
// that the table's rows have in common.
struct Entry {
    QString effect_name;
    // Points into sections and is never null in an entry that the loop below has made, so callers
    // check the entry alone.
    const Section* section;
};

// Gives the entry of a key, or null if no table lists it. The pointer stays good for as long as
// the program runs normally, because the hash is static and const and so never moves its entries
// after it is built.
const Entry* entryOf(Key key)
{
    // Built on the first call and not at program start, so a static initialiser in another file
    // may call this too. The language makes sure that only one thread builds it while others wait.
    static const QHash<Key, Entry> catalogue = [] {
        QHash<Key, Entry> entries;
        // The loop must take the section by reference. Its address goes into the entries, and the
        // address of a copy would dangle as soon as the loop moved on.
        for (const Section& section : sections)
            for (const Named& named : section.effects)
                entries.insert(named.effect, {named.effect_name.toString(), &section});
        return entries;
    }();
    // Searches without inserting, so asking for an unknown key doesn't leave an empty entry
    // behind.
    const auto found = catalogue.constFind(key);
    // The address is that of the value inside the hash, not of a copy.
    return found == catalogue.cend() ? nullptr : &*found;
}

// Collects the names of one kind, table by table: first those that run out after an attack, then
// the immediate ones, then those that never do. Repeats are kept, one for each key: "Strengthen"
// comes six times among the buffs, five times from the first table and once through
// "power_up_battle". A caller that wants each name once has to remove the others.
QStringList shownNames(bool ofBuffs)
{
    QStringList names;
    for (const Section& section : sections)
        if (section.isBuff == ofBuffs)
            for (const Named& named : section.effects)
                names << named.effect_name.toString();
    return names;
}

} // namespace

// False for a key that no table lists, just as isDebuff is. So a false answer here doesn't make
// the effect a debuff: ask isDebuff for that.
bool isBuff(Key key)
{
    const Entry* entry = entryOf(key);
    // The entry is tested first, as an unknown key gives null and has no section to look at.
    return entry && entry->section->isBuff;
}

// Not the plain opposite of isBuff. For "stun" the two give true and false, for "shield" false and
// true, but for an unlisted key both give false.
bool isDebuff(Key key)
{
    const Entry* entry = entryOf(key);
    return entry && !entry->section->isBuff;
}

// Gives no value for an unlisted key, which lets the caller tell "not known" from any name in the
// tables and choose its own fallback.
std::optional<QString> getEffectName(Key key)
{
    const Entry* entry = entryOf(key);
    return entry ? std::optional(entry->effect_name) : std::nullopt;
}

// Gives the Deduct of the table that holds the key: Immediately for "poison", Never for "isolate".
// Unlike the name, it has an answer for every key.
Deduct getEffectDeductType(Key key)
{
    const Entry* entry = entryOf(key);
    // An unlisted key counts as AfterAttack. The caller can't tell this from a listed one, so a
    // key forgotten in the tables shows up only as a different countdown.
    return entry ? entry->section->duration_deduct : Deduct::AfterAttack;
}

// Builds a new list on each call, so the caller may sort or change what it gets.
QStringList getAllBuffsEffectNames()
{
    return shownNames(true);
}

// The names of the three debuff tables, under the same rules of order and repetition as those of
// the buffs.
QStringList getAllDebuffsEffectNames()
{
    return shownNames(false);
}

} // namespace combat::Effects
