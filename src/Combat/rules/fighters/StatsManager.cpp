/*
 * Works out each stat in steps: a base from level and attribute points, then talents, then gear,
 * and last the clan building or the effects held. Each step takes the whole number that the one
 * before has left, so changing the order changes the result. Nothing is stored here, and a caller
 * that needs the present value has to ask again. Talents are asked for only once the actions
 * manager is loaded.
 */
#include "Combat/rules/fighters/StatsManager.h"

#include "Combat/rules/fighters/Chances.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/reactions/PassiveStats.h"

namespace combat::StatsManager {

namespace {

// The effects of gear that move one stat.
struct GearTerm {
    std::array<Key, 2> raising, lowering;
    double (*worth)(const Effect& record, int base);
};

// A bare number counts as points, and a full record as a percentage of the base: 10 on a base of
// 500 gives 50.
double poolWorth(const Effect& record, int base)
{
    return record.isNumber() ? record.whole("amount") : percentOf(base, record.whole("amount"));
}

// Unlike with the pools, a record without a calc_type is points too. With one, whatever it says,
// the amount is a percentage.
double agilityWorth(const Effect& record, int base)
{
    return record.isNumber() || record["calc_type"].isNone() ? record.amount() : percentOf(base, record.amount());
}

double purifyWorth(const Effect& record, int)
{
    return record.whole("amount");
}

constexpr GearTerm maxHpTerm{{u"max_hp_increase"}, {u"max_hp_decrease"}, poolWorth};
constexpr GearTerm maxCpTerm{{u"max_cp_increase"}, {u"max_cp_decrease"}, poolWorth};
constexpr GearTerm agilityTerm{
    {u"agility_increase", u"increase_agility"}, {u"agility_decrease", u"decrease_agility"}, agilityWorth};
constexpr GearTerm purifyTerm{
    {u"purify_increase", u"increase_purify"}, {u"purify_decrease", u"decrease_purify"}, purifyWorth};

// Percentages go by the value before this item, not by the running sum. Two records of +10 percent
// turn 1000 into 1200 within one item, but into 1210 when they sit on two items.
int withItem(const EffectList& item, const GearTerm& term, int base)
{
    double value = base;
    for (const Effect& record : item) {
        const QString key = record.key();
        // The pool terms fill only one of their two key slots, so a record without a key must not
        // be compared with the blank one.
        if (key.isEmpty())
            continue;
        if (isAmong(key, term.raising))
            value += term.worth(record, base);
        else if (isAmong(key, term.lowering))
            value -= term.worth(record, base);
    }
    return cut(value);
}

// Each item builds on what the one before has left.
int withEquippedItems(const CharacterManager& character, const GearTerm& term, int value)
{
    // This effect silences the weapon alone; back item and accessory still count.
    if (!character.character_model.hadEffect(u"disable_weapon_effect"))
        value = withItem(character.weaponEffects, term, value);
    value = withItem(character.backItemEffects, term, value);
    return withItem(character.accessoryEffects, term, value);
}

int withHeldEffects(const CharacterManager& character, Stat stat, int value)
{
    const EffectsManager& held = character.character_model.effects_manager;
    // Buffs go first, and the debuffs then work on the raised value.
    value = modifyChance(held.getActiveBuff(stat), Operation::Add, value, stat);
    return modifyChance(held.getActiveDebuff(stat), Operation::Remove, value, stat);
}

// Level 50 with 10 points gives 60 + 2000 + 300 = 2360.
int basePool(const CharacterManager& character, int points)
{
    return cut(60 + character.getLevel() * 40.0 + points * 30.0);
}

// A bonus below 0 counts for nothing.
int withPercent(int value, double percent)
{
    return percent > 0 ? cut(double(value) + percentOf(value, percent)) : value;
}

int withClanBuilding(const CharacterManager& character, const char* building, int value)
{
    const bool counts = character.character_model.fight.setup.BATTLE_MODE == BattleVars::CLAN_MATCH;
    // Each level of the building adds 30 percent, so level 2 turns 1000 into 1600. Outside a clan
    // match the value passes unchanged.
    return counts ? withPercent(value, character.getClanBuildingLevel(building) * 30.0) : value;
}

int sumOfGear(const CharacterManager& character, std::initializer_list<Key> keys, const char* field)
{
    int sum = 0;
    for (const Effect& record : getAllCharacterSetEffects(character.character_model))
        if (isAmong(record.key(), keys))
            sum = cut(sum + record.number(field));
    return sum;
}

} // namespace

int getHp(const CharacterManager& character)
{
    Fighter& fighter = character.character_model;
    int hp = basePool(character, character.getEarthAttributes());
    if (character.isActionsManagerLoaded()) {
        hp = cut(hp + getIncreaseMaxHPByTalent(fighter, hp));
        // The sage bonus is reckoned from the life that already includes the talents.
        hp = cut(hp + getIncreaseMaxHPBySenjutsu(fighter, hp));
        hp = withEquippedItems(character, maxHpTerm, hp);
    }
    return withClanBuilding(character, "hot_spring", hp);
}

int getCp(const CharacterManager& character)
{
    Fighter& fighter = character.character_model;
    int cp = basePool(character, character.getWaterAttributes());
    if (character.isActionsManagerLoaded()) {
        cp = withPercent(cp, getIncreaseMaxCPByTalent(fighter));
        // The flat bonus comes after the percentage and isn't raised by it.
        cp = cut(double(cp) + roundOf(talentStat(fighter, u"max_cp", Calc::Number)));
    }
    cp = withEquippedItems(character, maxCpTerm, cp);
    return withClanBuilding(character, "temple", cp);
}

int getSp(const CharacterManager& character)
{
    // Level 80 gives 1000 and level 55 gives 0. The result isn't held at 0 here.
    return cut(1000 + (character.getLevel() - 80.0) * 40);
}

int getAgility(const CharacterManager& character)
{
    Fighter& fighter = character.character_model;
    int agility = cut(9.0 + character.getLevel() + character.getWindAttributes());
    if (character.isActionsManagerLoaded())
        agility = cut(withPercent(agility, getIncreaseAgilityByTalent(fighter)) + getFlatAgilityByTalent(fighter));
    // Effects held come last, so they act on the agility with gear included.
    return withHeldEffects(character, Stat::Agility, withEquippedItems(character, agilityTerm, agility));
}

int getPurify(const CharacterManager& character)
{
    Fighter& fighter = character.character_model;
    double purify = cut(character.getWaterAttributes() * 0.4);
    if (character.isActionsManagerLoaded()) {
        // Either talent bonus can only add; one below 0 is taken as 0.
        purify += std::max(checkForIncreasePurifyFromHPPercentage(fighter), 0);
        purify += std::max(cut(getIncreasePurifyByTalent(fighter)), 0);
    }
    return withHeldEffects(character, Stat::Purify, withEquippedItems(character, purifyTerm, cut(purify)));
}

int getBlockChance(const CharacterManager& character)
{
    const HealthManager& pools = character.character_model.health_manager;
    int chance = 0;
    for (const Effect& record : getAllCharacterSetEffects(character.character_model)) {
        if (record.is(u"block_damage"))
            chance = cut(chance + record.amount());
        else if (record.is(u"guard_below_hp") && pools.current_hp < pools.getMaxHP() * record.amount() / 100)
            chance = cut(chance + record.number("chance"));
    }
    return chance;
}

int getIgnoreBlockChance(const CharacterManager& character)
{
    return sumOfGear(character, {u"ignore_block_damage"}, "amount");
}

int getConvertChance(const CharacterManager& character)
{
    // Records under either key add to the same chance.
    return sumOfGear(character, {u"convert_fulldmg_to_hp", u"convert_damage_taken_hp"}, "chance");
}

} // namespace combat::StatsManager
