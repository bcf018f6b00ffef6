// From an attack's own damage to what one defender is to lose. The damage is whole after every single step, so the
// order of the terms shows in its last digits.
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/reactions/Damage.h"
#include "Combat/rules/reactions/Steps.h"

#include <QVarLengthArray>

namespace combat {
namespace {

constexpr int combustionPercent = 30, baseCriticalPercent = 50, chillPercent = 80, talentReductionLimit = 90;

// By skill type, from wind to water: the attribute, and the gear, that strengthen such a skill.
constexpr std::pair<Key, Key> elementBonuses[] = {{u"wind", u"wind_dmg_plus"},
                                                  {u"fire", u"fire_dmg_plus"},
                                                  {u"lightning", u"lightning_dmg_plus"},
                                                  {u"earth", u"earth_dmg_plus"},
                                                  {u"water", u"water_dmg_plus"}};

using Effects::Trait;

// A flat amount, and percentages that each work on what the one before has left.
struct ModifierGroup {
    // Kept whole after each addition, so adding 2.7 twice gives 4 and not 5.
    int additive = 0;
    QVarLengthArray<int, 16> percentages;

    void add(double amount) { additive = cut(additive + amount); }
    // The fraction goes before the percentage is used: 0.4 of 7 points is 2.8 and counts as 2
    // percent.
    void append(double percent) { percentages.append(cut(percent)); }
    // Tested after the cut, so 0.9 appends nothing, and neither does a negative figure.
    void appendIfPositive(double percent)
    {
        if (cut(percent) > 0)
            append(percent);
    }
    void addOrAppend(double amount, bool isPercent) { isPercent ? append(amount) : add(amount); }
    // A record that is neither in percent nor a number changes nothing.
    void count(const Effect& record)
    {
        if (record.isPercent() || record.isNumber())
            addOrAppend(record.amount(), record.isPercent());
    }
};

enum Direction { Raising = 1, Lowering = -1 };

// The flat amounts of all the groups come before any percentage.
int applyGroups(int damage, Direction direction, std::initializer_list<ModifierGroup> groups)
{
    const double sign = direction;
    for (const ModifierGroup& group : groups)
        damage = cut(damage + sign * group.additive);
    for (const ModifierGroup& group : groups)
        for (const int percent : group.percentages)
            damage = cut(damage + sign * roundOf(double(damage) * percent / 100));
    return damage;
}

// Also those that have run out and are not yet removed.
EffectList heldWith(const Fighter& fighter, Trait trait, std::optional<Effects::Type> type = {})
{
    // Without a type, value_or falls back on the row's own type and the comparison always holds.
    EffectList found;
    for (const EffectList* held : {&fighter.effects_manager.dataBuff, &fighter.effects_manager.dataDebuff})
        for (const Effect& effect : *held)
            if (const Effects::Row& row = Effects::rowOf(effect.key());
                row.has(trait) && row.type == type.value_or(row.type))
                found.push_back(effect);
    return found;
}

int roundedStat(Fighter& fighter, Key field, Calc calc)
{
    return roundOf(talentStat(fighter, field, calc));
}

// ---- What a character's build adds.

const std::pair<Key, Key>* elementBonusOf(int skillType)
{
    // The subtraction needs Wind to Water to be consecutive and in the order of the table. Other
    // skill types give null, which callers have to test.
    return skillType >= Wind && skillType <= Water ? &elementBonuses[skillType - Wind] : nullptr;
}

// The fire attribute helps every skill, at 0.4 percent a point, and the skill's own element comes
// as a second percentage. A fire skill with 10 points thus has 4 percent here besides its own fire
// bonus.
void addElementTerms(ModifierGroup& group, CharacterModel& attacker)
{
    group.append(0.4 * attacker.character_manager.getFireAttributes());
    if (const auto* element = elementBonusOf(attacker.fight.vars.SKILL_USED_TYPE))
        group.append(attacker.character_manager.getAttributes(element->first));
}

// A percentage of the damage gives 0 here, since addGearTerms appends it later. What remains in
// percent is a share of the attacker's own life, which is already an amount: 5 percent of 2000
// adds 100.
double flatDamageOfGear(const Effect& record, const HealthManager& health)
{
    if (record.is(u"damage_increase"))
        return record.isNumber() ? record.amount() : 0;
    if (record.is(u"increase_damage_number"))
        return record.isPercent() ? 0 : record.whole("amount");
    if (!record.isPercent())
        return record.amount();
    return percentOf(record.text("reduce_type") == u"MAX" ? health.getMaxHP() : health.current_hp, record.amount());
}

void addGearTerms(ModifierGroup& group, Fighter& attacker)
{
    for (const Effect& record :
         gearFxAmong(attacker, {u"damage_increase", u"increase_damage_number", u"power_up_by_hp"}))
        group.add(flatDamageOfGear(record, attacker.health_manager));

    // Two of these keys are in the loop above as well. Each record counts once, because that loop
    // takes its flat form and this one its percentage. `increase_damage_pct` is a percentage
    // whatever its calc type says.
    for (const Effect& record :
         gearFxAmong(attacker, {u"damage_increase", u"increase_damage_pct", u"increase_damage_number"}))
        if (record.isPercent() || record.is(u"increase_damage_pct"))
            group.append(record.amount());
    for (const Effect& record : gearFx(attacker, u"decrease_damage"))
        group.append(-record.amount());

    const BattleVars& vars = attacker.fight.vars;
    const auto* element = elementBonusOf(vars.SKILL_USED_TYPE);
    // A weapon attack has no element even if a skill type is set. The ternary may name the sage
    // gear because the condition has left no other type without an element.
    if (!vars.isWeaponAttack() && (element || vars.SKILL_USED_TYPE == SageType))
        for (const Effect& record : gearFx(attacker, element ? element->second : u"increase_senjutsu_damage"))
            group.append(record.amount());
}

// A share of the chakra that a free cast has saved.
int checkIncreaseDamageFromChakraConvergence(const Fighter& attacker)
{
    const double percent = attacker.talent(u"skill_1058")["amount"].toNumber();
    return percent > 0 ? percentOf(attacker.health_manager.temp_skill_cp_cost, percent) : 0;
}

int checkIncreaseDamageFromUltimateEvolution(const Fighter& attacker)
{
    // A share of the maximum, not of the chakra at hand: 3 percent of 2000 adds a flat 60.
    return roundOf(attacker.health_manager.max_cp * attacker.talent(u"skill_1055")["increase_damage"].toNumber() / 100);
}

int checkIncreaseDamageFromEssenceOfTime(Fighter& attacker)
{
    // This is how much agility buys one percent, so 95 agility at 20 a percent gives 4. Without
    // the talent the figure is 0 and must not be divided by.
    const double agilityPerPercent = attacker.talent(u"skill_1120")["agility_point"].toNumber();
    return agilityPerPercent == 0 ? 0 : floorOf(attacker.getAgility() / agilityPerPercent);
}

int checkIncreaseDamageFromMarionette(const Fighter& attacker)
{
    return attacker.talent(u"skill_1102")["increase_damage"].toInt();
}

int checkIncreaseDamageFromExtrimities(const Fighter& attacker)
{
    return attacker.talent(u"skill_1001")["amount_increase"].toInt();
}

int checkIncreaseDamageFromExplosiveLava(const Fighter& attacker)
{
    return attacker.talent(u"skill_1039")["amount"].toInt();
}

int checkIncreaseDamageFromMountainFlavor(const Fighter& attacker)
{
    return attacker.senjutsu(u"skill_3001")["increase_damage"].toInt();
}

// Both fields are rounded before they are added. The sum is then one term, so 10 and 5 percent
// work as 15 and do not compound.
double passiveDamageOf(Fighter& attacker, Calc calc)
{
    const bool isTaijutsu = attacker.fight.vars.isTaijutsuAttack();
    return double(roundedStat(attacker, u"damage", calc)) +
           (isTaijutsu ? roundedStat(attacker, u"taijutsu_damage", calc) : 0);
}

void addTalentTerms(ModifierGroup& group, Fighter& attacker)
{
    // The flat terms end up in one sum that applyGroups uses first. The percentages compound in
    // the order they are appended, and moving one can change the last digit.
    const BattleVars& vars = attacker.fight.vars;
    group.add(checkIncreaseDamageFromChakraConvergence(attacker));
    group.add(passiveDamageOf(attacker, Calc::Number));
    group.add(checkIncreaseDamageFromUltimateEvolution(attacker));

    group.appendIfPositive(checkIncreaseDamageFromEssenceOfTime(attacker));
    group.appendIfPositive(checkIncreaseDamageFromMarionette(attacker));
    if (vars.isExtremeAttack())
        group.append(checkIncreaseDamageFromExtrimities(attacker));
    if (vars.SKILL_USED_TYPE == Fire || vars.SKILL_USED_TYPE == Earth)
        group.append(checkIncreaseDamageFromExplosiveLava(attacker));
    group.appendIfPositive(passiveDamageOf(attacker, Calc::Percent));
}

// A creature has neither gear nor talents here, so only combustion can add to its group.
ModifierGroup passiveIncreaseOf(Fighter& attacker)
{
    ModifierGroup group;
    if (CharacterModel* character = attacker.asCharacter()) {
        addElementTerms(group, *character);
        addGearTerms(group, attacker);
        addTalentTerms(group, attacker);
        group.append(checkIncreaseDamageFromMountainFlavor(attacker));
        group.append(earthDamage(attacker));
    }
    if (attacker.fight.vars.IS_COMBUSTION)
        group.append(combustionPercent);
    return group;
}

// ---- What it takes off.

void addGearDefence(ModifierGroup& group, Fighter& defender)
{
    // The group is used for lowering, so a negative percentage raises the damage: at -20, 100
    // becomes 120. Exposed defence costs 12 percent unless the record names its own figure.
    for (const Effect& record :
         gearFxAmong(defender, {u"damage_reduce", u"enemy_damage_increase", u"expose_defense"})) {
        if (record.is(u"damage_reduce"))
            group.count(record);
        else if (record.is(u"enemy_damage_increase"))
            group.append(-record.amount());
        else
            group.append(record.number("amount_taken") != 0 ? -record.number("amount_taken") : -12);
    }
}

// Onmyouji, Orochi and Carapace are steps of their own, beyond the limit; Wolfram works through its buff.
void addTalentDefence(ModifierGroup& group, Fighter& defender)
{
    constexpr Key onmyouji = u"skill_1014", orochi = u"skill_1024", carapace = u"skill_1051", wolfram = u"skill_1107";
    constexpr const char* field = "reduce_damage_taken";

    group.add(roundedStat(defender, u"damage_reduction", Calc::Number));
    // The limit holds for the sum of passive entries and ordinary talents, and the four named
    // talents are left out of it. With a sum of 120 and a Carapace of 20, 1000 damage falls to 100
    // by the limit and then to 80. Including them in the sum would count three of them twice.
    const int reduction = roundOf(talentStat(defender, u"damage_reduction", Calc::Percent) +
                                  tfTalentSum(defender, field, {onmyouji, orochi, carapace, wolfram}));
    group.appendIfPositive(std::min(reduction, talentReductionLimit));
    for (const Key talent : {onmyouji, orochi, carapace})
        group.appendIfPositive(defender.talent(talent)[field].toNumber());
}

ModifierGroup passiveDecreaseOf(Fighter& defender)
{
    ModifierGroup group;
    if (defender.isCharacter()) {
        addGearDefence(group, defender);
        addTalentDefence(group, defender);
    }
    return group;
}

// ---- Buffs and debuffs.

ModifierGroup attackBuffsOf(Fighter& attacker)
{
    ModifierGroup group;
    // The share of the maximum sage power is a flat amount, so the percentages of all buffs work
    // on it too. `extreme_mode` is tested apart because it counts only for an extreme attack;
    // otherwise it must add nothing, not fall through to `count`.
    for (const Effect& buff : filterDamageBuffs(attacker, heldWith(attacker, Trait::DealsMore))) {
        if (buff.is(u"senjutsu_strengthen"))
            group.add(roundOf(attacker.health_manager.max_sp * buff.amount() / 100));
        else if (!buff.is(u"extreme_mode"))
            group.count(buff);
        else if (attacker.fight.vars.isExtremeAttack())
            group.append(buff.amount());
    }
    return group;
}

ModifierGroup protectionsOf(const Fighter& defender)
{
    ModifierGroup group;
    // Stealth and plus_protection keep their figure in fields of their own, so `count`, which
    // reads the plain amount, would miss it. For these two, whatever is not in percent is taken as
    // flat.
    for (const Effect& buff : heldWith(defender, Trait::Protects)) {
        if (buff.is(u"stealth"))
            group.addOrAppend(buff.number("amount_protection"), buff.isPercent());
        else if (buff.is(u"plus_protection"))
            group.addOrAppend(buff.number("new_amount"), buff.isPercent());
        else
            group.count(buff);
    }
    return group;
}

// Three debuffs don't go by their amount, in whichever group they stand.
ModifierGroup heldGroupOf(const Fighter& fighter, Trait trait, std::optional<Effects::Type> type = {})
{
    // The direction comes from the caller: petrify's 100 doubles the damage in a raising group and
    // brings it to 0 in a lowering one. Chill turns 200 into 360 or into 40.
    ModifierGroup group;
    for (const Effect& effect : heldWith(fighter, trait, type)) {
        if (effect.is(u"chill"))
            group.append(chillPercent);
        else if (effect.is(u"petrify"))
            group.append(100);
        else if (effect.is(u"infection"))
            group.append(effect.number("amount_reduce"));
        else
            group.count(effect);
    }
    return group;
}

// ---- The four stages.

int increaseDamage(Fighter& attacker, int damage, const Fighter& defender)
{
    // The build's terms are applied in a call of their own, before the flat amounts of buffs. With
    // a passive 20 percent and a flat buff of 50, 100 becomes 120 and then 170; in one call it
    // would be 180.
    damage = applyGroups(damage, Raising, {passiveIncreaseOf(attacker)});
    return applyGroups(damage, Raising,
                       {attackBuffsOf(attacker), heldGroupOf(defender, Trait::TakesMore, Effects::Type::Buff),
                        heldGroupOf(defender, Trait::TakesMore, Effects::Type::Debuff)});
}

int addTrainingHallBonus(Fighter& attacker, int damage)
{
    const CharacterModel* character = attacker.asCharacter();
    // Elsewhere than in a clan match, and for creatures, the damage passes unchanged. Each level
    // adds 30 percent of the damage, so level 2 turns 100 into 160.
    if (!character || attacker.fight.setup.BATTLE_MODE != BattleVars::CLAN_MATCH)
        return damage;
    return roundOf(damage * (1 + 0.3 * character->character_manager.getClanBuildingLevel("training_hall")));
}

// Each record is floored before it is added, so 10.9 and 5.9 give 15. A record of the other kind
// is passed over and is found by the call for that kind.
double getIncreaseCriticalByPassiveEffects(Fighter& attacker, Calc calc)
{
    EffectList records = gearFxAmong(attacker, {u"attacker_critical_damage_bonus", u"mortal"});
    records.push_back(attacker.getEffect(u"increase_critical_damage"));
    double sum = 0;
    for (const Effect& record : records)
        if (calc == Calc::Percent ? record.isPercent() : record.isNumber())
            sum += std::floor(record.amount());
    return sum;
}

int addCriticalDamage(Fighter& attacker, int damage)
{
    if (!attacker.fight.vars.IS_CRITICAL)
        return damage;
    // The percentages add up here and do not compound. The first three effects count for creatures
    // too, the rest for characters alone.
    int percent = baseCriticalPercent, flat = 0;
    percent = cut(percent - attacker.getEffect(u"decrease_critical_damage").amount());
    percent = cut(percent + attacker.getEffect(u"critical_buff_n_received_stun").amount());
    percent = cut(percent + attacker.getEffect(u"pet_mortal").amount());
    if (const CharacterModel* character = attacker.asCharacter()) {
        const auto bonus = [&](Calc calc) {
            return getIncreaseCriticalByPassiveEffects(attacker, calc) +
                   roundedStat(attacker, u"critical_damage", calc);
        };
        percent =
            cut(percent + bonus(Calc::Percent) + roundOf(0.8 * character->character_manager.getLightningAttributes()));
        flat = cut(bonus(Calc::Number));
    }
    // The flat part comes after the multiplication and is not enlarged by it: 200 damage with 65
    // percent and a flat 10 gives 340.
    return roundOf(damage * (1 + percent / 100.0) + flat);
}

// The result may be below 0.
int decreaseDamage(const Fighter& attacker, int damage, Fighter& defender)
{
    // With more than one turn of this effect left, nothing lowers the damage: gear, talents and
    // buffs of the defender are skipped, and so are the attacker's own weakening debuffs.
    if (defender.getEffect(u"fast_forward").duration() > 1)
        return damage;
    damage = applyGroups(damage, Lowering, {passiveDecreaseOf(defender)});
    return applyGroups(
        damage, Lowering,
        {protectionsOf(defender), heldGroupOf(attacker, Trait::DealsLess), heldGroupOf(defender, Trait::TakesLess)});
}

} // namespace

// Each stage works on the result of the one before. With training hall level 1 and a plain
// critical of 50 percent, 100 becomes 130 and then 195, and the defender's reductions apply to the
// 195. A flat reduction can exceed what is left, and the negative result is returned as it is.
int calculateDamage(Fighter& attacker, int damage, Fighter& defender)
{
    damage = increaseDamage(attacker, damage, defender);
    damage = addTrainingHallBonus(attacker, damage);
    damage = addCriticalDamage(attacker, damage);
    return decreaseDamage(attacker, damage, defender);
}

int addElementalDamage(int damage, int skillType, const Fighter& target)
{
    constexpr struct {
        int skillType;
        Key enemy;
        double factor;
    } weaknesses[] = {
        {Water, u"ene_2102", 2},    {Water, u"ene_2104", 2},    {Taijutsu, u"ene_2103", 0.5},
        {Taijutsu, u"ene_2105", 2}, {Taijutsu, u"ene_2106", 2}, {Genjutsu, u"ene_2102", 0.5},
    };
    // The first row that fits both skill type and enemy decides, and at most one factor applies.
    // Half of 75 is cut to 37, and a pair that is not listed leaves the damage alone.
    for (const auto& weakness : weaknesses)
        if (weakness.skillType == skillType && weakness.enemy == target.player_identification)
            return cut(damage * weakness.factor);
    return damage;
}

} // namespace combat
