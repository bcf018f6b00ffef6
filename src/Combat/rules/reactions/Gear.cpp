// Which records of a character's gear count at this moment, and what they answer without changing anything.
#include "Combat/rules/reactions/Gear.h"

#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

using Worn = GearState::Worn;

constexpr Key ITEM_RESTORE_TALENT = u"skill_1045";

struct GearStatKeys {
    Stat stat;
    std::initializer_list<Key> raising, lowering;
};
// `aqua_regia` raises both accuracy and purify, so it stands in two rows. The last row has no
// lowering keys, and asking for them finds nothing.
const GearStatKeys gearStatKeys[] = {
    {Stat::Dodge, {u"increase_dodge", u"dodge_increase"}, {u"decrease_dodge", u"dodge_decrease"}},
    {Stat::Accuracy,
     {u"increase_accuracy", u"accuracy_increase", u"aqua_regia"},
     {u"decrease_accuracy", u"accuracy_decrease"}},
    {Stat::Critical, {u"increase_critical", u"critical_increase"}, {u"decrease_critical", u"critical_decrease"}},
    {Stat::Agility, {u"increase_agility", u"agility_increase"}, {u"decrease_agility", u"agility_decrease"}},
    {Stat::Purify, {u"increase_purify", u"purify_increase", u"aqua_regia"}, {u"decrease_purify", u"purify_decrease"}},
    {Stat::Combustion,
     {u"increase_combustion", u"combustion_increase"},
     {u"decrease_combustion", u"combustion_decrease"}},
    {Stat::Reactive,
     {u"increase_reactive", u"reactive_increase", u"weapon_reactive_force", u"reflect"},
     {u"decrease_reactive", u"reactive_decrease"}},
    {Stat::CpCosting, {u"reduce_cp_cost"}, {}},
};

struct GearBlock {
    Key gear;
    Effects::Trait family;
    const char* text;
};
constexpr GearBlock gearBlocks[] = {
    {u"poison_protection", Effects::Trait::Poisons, "Poison Immune"},
    {u"frozen_protection", Effects::Trait::Freezes, "Frozen Immune"},
    {u"stun_resistion", Effects::Trait::Stuns, "Stun Resisted"},
    {u"slow_resistion", Effects::Trait::Slows, "Slow Resisted"},
    {u"sleep_resistion", Effects::Trait::Lulls, "Sleep Resisted"},
    {u"weaken_resistion", Effects::Trait::Weakens, "Weaken Resisted"},
};
// Taken by position, so the poison row has to stay first in gearBlocks. Another row there would
// give the ultra poison check in gearDebuffBlocked the wrong family and text.
constexpr const GearBlock& poisonBlock = gearBlocks[0];

std::vector<Worn> readWornRecords(Fighter& wearer)
{
    const CharacterModel* character = wearer.asCharacter();
    if (!character)
        return {};
    // Weapon, back item, accessory: the order of reading is also the order of each answer, and
    // firstGearRecord relies on it to choose among records with the same key.
    std::vector<Worn> worn;
    const auto read = [&](GearSlot slot, const EffectList& records) {
        for (const Effect& record : records) {
            // The key is kept beside the record so that it needn't be read at each question.
            // Records whose effect may be given a different key later are marked, and gearFxAmong
            // reads their key afresh.
            const QString key = record.key();
            worn.push_back(
                {record, slot, key, Effects::doesEffectGoesToActiveAfterPassive(key) || Effects::isInstant(key)});
        }
    };
    read(GearSlot::Weapon, character->character_manager.weaponEffects);
    read(GearSlot::BackItem, character->character_manager.backItemEffects);
    read(GearSlot::Accessory, character->character_manager.accessoryEffects);
    return worn;
}

// Back item and accessory share one state, so a change that leaves either of them disabled goes unnoticed.
void noteDisabledItems(Fighter& wearer)
{
    // One look for any of the three debuffs spares the separate lookups in the usual case, when
    // there are none.
    const bool any =
        wearer.effects_manager.hadAny({u"disable_weapon_effect", u"disable_back_item", u"disable_accessory"});
    const bool weapon = any && wearer.hadEffect(u"disable_weapon_effect");
    const bool back = any && wearer.hadEffect(u"disable_back_item");
    const bool accessory = any && wearer.hadEffect(u"disable_accessory");

    GearState& gear = wearer.gear;
    if (weapon == gear.lastDisableWeaponState && (back || accessory) == gear.lastDisableBackState)
        return;
    gear.lastDisableWeaponState = weapon;
    gear.lastDisableBackState = back || accessory;
    // The array is indexed by the slot's number, so its order must match that of GearSlot.
    for (Worn& worn : *gear.allSetEffects)
        worn.isDisabled = std::array{weapon, back, accessory}[int(worn.slot)];
}

// Every question looks at the debuffs, even one about what isn't worn: their shared state depends on when it is read.
EffectList wornRecords(Fighter& wearer, const auto& isWanted)
{
    // The gear is read at the first question and then kept. The optional tells gear not yet read
    // from a wearer with none, whose empty list isn't read again. It must be filled before
    // noteDisabledItems, which uses it unchecked.
    std::optional<std::vector<Worn>>& all = wearer.gear.allSetEffects;
    if (!all)
        all = readWornRecords(wearer);
    if (all->empty())
        return {};

    noteDisabledItems(wearer);
    EffectList records;
    for (const Worn& worn : *all)
        if (!worn.isDisabled && isWanted(worn))
            records.push_back(worn.record);
    return records;
}

} // namespace

EffectList getAllCharacterSetEffects(Fighter& wearer)
{
    return wornRecords(wearer, [](const Worn&) { return true; });
}

EffectList gearFx(Fighter& wearer, Key key)
{
    return wornRecords(wearer, [&](const Worn& worn) { return worn.is(key); });
}

EffectList gearFx(Fighter& wearer, Key key, GearSlot slot)
{
    return wornRecords(wearer, [&](const Worn& worn) { return worn.slot == slot && worn.is(key); });
}

EffectList gearFxAmong(Fighter& wearer, std::initializer_list<Key> keys)
{
    return wornRecords(wearer, [&](const Worn& worn) {
        return worn.mayBeRenamed ? isAmong(worn.record.key(), keys) : isAmong(worn.firstKey, keys);
    });
}

EffectList getEquippedSetForEffects(Fighter& wearer, Stat stat, bool raising)
{
    // The result of the search is used unchecked, so each stat that is asked for needs a row in
    // gearStatKeys.
    const GearStatKeys& keys = *std::ranges::find(gearStatKeys, stat, &GearStatKeys::stat);
    return gearFxAmong(wearer, raising ? keys.raising : keys.lowering);
}

bool gearChance(Fighter& wearer, const Effect& record)
{
    // A record without a chance always works and draws no number from the dice.
    return !record.has("chance") || wearer.fight.dice.chance(record.whole("chance"));
}

int gearRecoverMult(Fighter& wearer, Restored kind)
{
    // Several such items don't add up: one or three of them give 2 alike.
    return gearFx(wearer, kind == Restored::Hp ? u"double_hp_recover" : u"double_cp_recover").empty() ? 1 : 2;
}

// Returns the text to show, or an empty one if the debuff gets through. Ultra poison on the wearer
// blocks poisons without a roll; otherwise each record of a fitting block rolls in turn until one
// succeeds, so a second item is a second try.
QString gearDebuffBlocked(Fighter& wearer, Key debuff)
{
    const Effects::Row& row = Effects::rowOf(debuff);
    if (row.has(poisonBlock.family) && wearer.hadEffect(u"attacker_ultra_poison"))
        return poisonBlock.text;
    for (const GearBlock& block : gearBlocks)
        if (row.has(block.family))
            for (const Effect& record : gearFx(wearer, block.gear))
                if (gearChance(wearer, record))
                    return block.text;
    return {};
}

bool isBurnImmune(Fighter& wearer)
{
    return !gearFxAmong(wearer, {u"burn_protection", u"immune_burn"}).empty();
}

// Each bonus works on what those before it have made.
int increaseRecoverByEffects(Fighter& wearer, int amount, Restored kind)
{
    const Key bonus = kind == Restored::Hp ? u"item_restore_hp_bonus" : u"item_restore_cp_bonus";
    // The talent goes first and the gear builds on its result: 100 with a bonus of 10 percent from
    // each becomes 110 and then 121. Each step is cut to a whole number before the next.
    for (const EffectList& records : {effectsIn(wearer.talent(ITEM_RESTORE_TALENT)["effects"]), gearFx(wearer, bonus)})
        for (const Effect& record : records)
            if (record.is(bonus))
                amount = cut(double(amount) + percentOf(amount, record.amount()));
    return amount;
}

// These bonuses are added together, unlike those in increaseRecoverByEffects: 10 and 5 give 15.
// The result is a percent, not a factor.
double getIncreaseChargeCPByEquippedSet(Fighter& wearer)
{
    double percent = 0;
    for (const Effect& record : gearFxAmong(wearer, {u"charge_cp_bonus", u"increase_cp_charge"}))
        percent += record.amount();
    return percent;
}

double getIncreaseChargeCPByEffect(Fighter& fighter)
{
    return fighter.getEffect(u"increase_charge_master").whole("amount");
}

double getDecreaseChargeCPByEffect(Fighter& fighter)
{
    return fighter.getEffect(u"decrease_charge").amount();
}

} // namespace combat
