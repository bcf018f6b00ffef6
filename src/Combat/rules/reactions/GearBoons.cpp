// What gear gives its wearer between the blows: as its turn starts, and after a dodge, a charge or a skill.
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

// stackGearBuff holds a raised buff to these two values. The limit is tested as a grant is added
// to a held buff, not as the first one is made.
constexpr int stackedBuffTurns = 2, stackedBuffLimit = 50;

// Kept as plain numbers, so a reading stays as it was while the live pools move.
struct PoolReading {
    int current, max;

    // The test is strict, and a pool with no maximum is never low. With a maximum of 250 and 30
    // percent the line is 75: 74 is below it, 75 is not. The product is taken as a double so that
    // a large maximum can't overflow an int.
    bool isBelow(int percent) const { return max > 0 && current < double(max) * percent / 100; }
};

// Read once as the turn starts: what one record gives or takes changes no other's condition.
struct PoolReadings {
    // Current and maximum of life, chakra and SP, filled by gearTurnStart before any gear has
    // acted.
    PoolReading hp, cp, sp;
};

// Each matching record pays out by itself, as a share of the pool's maximum in the readings, so
// two records both give although the first may have lifted the pool over the line.
void recoverWhilePoolsAreLow(Fighter& wearer, const PoolReadings& pools)
{
    HealthManager& health = wearer.health_manager;
    // gearRecoverMult answers 1 or 2, so 30 points become 30 or 60. It is asked again for each
    // record. SP goes past it, since Restored knows life and chakra alone.
    const auto doubled = [&](int amount, Restored kind) { return cut(double(amount) * gearRecoverMult(wearer, kind)); };
    if (pools.cp.isBelow(50))
        for (const Effect& record : gearFx(wearer, u"cp_recover_condition"))
            health.addCP(doubled(record.amountOf(pools.cp.max), Restored::Cp), "Recovered CP +");
    if (pools.sp.isBelow(50))
        for (const Effect& record : gearFx(wearer, u"sp_recover_condition"))
            health.addSP(record.amountOf(pools.sp.max), "Recovered SP +");
    if (pools.cp.isBelow(50)) // life, too, comes back while chakra is low
        for (const Effect& record : gearFx(wearer, u"hp_recover_condition"))
            health.addHealth(doubled(record.amountOf(pools.hp.max), Restored::Hp), "Recovered HP +");
}

// Accuracy hangs on SP and lasts one turn whatever its record says, while the three life
// conditions take their turns from the record.
void focusWhilePoolsAreLow(Fighter& wearer, const PoolReadings& pools)
{
    // The conditions overlap and are tested one by one. At 20 percent of life all three hold, at
    // 28 the first two, at 50 just the one of 80. They all grant under the same key,
    // concentration.
    constexpr std::pair<Key, int> belowPercentOfLife[] = {{u"increase_critical_condition", 30},
                                                          {u"increase_critical_chance_conditions", 80},
                                                          {u"increase_critical_stun_condition", 25}};
    if (pools.sp.isBelow(60))
        for (const Effect& record : gearFx(wearer, u"increase_accuracy_condition"))
            giveGearBuff(wearer, record, "increase_accuracy", "Increase Accuracy", "percent", 1);
    for (const auto& [gear, percent] : belowPercentOfLife)
        if (pools.hp.isBelow(percent))
            for (const Effect& record : gearFx(wearer, gear))
                giveGearBuff(wearer, record, "concentration", "Concentration", "percent", turnsIn(record));
}

// Each record is rolled for separately, so one item may grant the buff while another fails.
void rollForGearBuff(Fighter& wearer, Key gear, const char* buff, const char* name)
{
    for (const Effect& record : gearFx(wearer, gear))
        if (gearChance(wearer, record))
            giveGearBuff(wearer, record, buff, name, "percent", turnsIn(record));
}

// What the gear costs. The caps come from the readings taken before the recoveries of this same
// turn, so what was just regained isn't counted.
void payForGear(Fighter& wearer, const PoolReadings& pools)
{
    HealthManager& health = wearer.health_manager;
    // At 1 point of life or less nothing is asked. Above that a record takes at most one point
    // fewer than was read: with 40 of 1000 and a record worth 100, it takes 39.
    if (pools.hp.current > 1)
        for (const Effect& record : gearFx(wearer, u"hp_deduct"))
            health.reduceHealth(std::min(pools.hp.current - 1, record.amountOf(pools.hp.max)), "HP Deduct -");
    // Chakra has no last point to spare, so a record may take all that was read.
    if (pools.cp.current > 0)
        for (const Effect& record : gearFx(wearer, u"cp_deduct"))
            health.reduceCP(std::min(pools.cp.current, record.amountOf(pools.cp.max)), "CP Deduct -");
}

// gearAfterAttack raises the flag for a lightning skill, and here it is spent. Several such skills
// since the last turn start still bring one reduction for each record.
void hastenLightningSkills(Fighter& wearer)
{
    CharacterModel* character = wearer.asCharacter();
    // The exchange must stay on the left of the test: it lowers the flag even when the wearer
    // isn't a character or no item answers to the key.
    if (std::exchange(wearer.gear.gearLightningUsed, false) && character)
        for (const Effect& record : gearFx(wearer, u"reduce_cd_lightning"))
            character->actions_manager.reduceElementSkillsCD(record.whole("amount"), Lightning);
}

// Here records don't add up: the last one decides and the others are ignored. Since gear is listed
// from weapon to accessory, an accessory goes before a weapon.
void healByLastRecord(Fighter& wearer, std::initializer_list<Key> keys, const char* label)
{
    const EffectList records = gearFxAmong(wearer, keys);
    const int amount = records.empty() ? 0 : records.back().amountOf(wearer.health_manager.getMaxHP());
    if (amount > 0)
        wearer.health_manager.addHealth(amount, label);
}

// Unlike the heal that checkAddHPAfterDodge gives first, every record counts here, and
// gearRecoverMult has no part in the amounts.
void gearAfterDodge(Fighter& wearer)
{
    HealthManager& health = wearer.health_manager;
    for (const Key gear : {Key(u"recover_cp_after_dodge"), Key(u"dodge_restore_cp")})
        for (const Effect& record : gearFx(wearer, gear))
            health.addCP(record.amountOf(health.max_cp), "CP Recover +");
    for (const Effect& record : gearFx(wearer, u"recover_sp_after_dodge"))
        health.addSP(record.amountOf(health.max_sp), "SP Recover +");
    for (const Effect& record : gearFx(wearer, u"increase_dodge_after_dodge"))
        stackGearBuff(wearer, record, "shikigami_dodge", "Shikigami Dodge");
}

// All the records give their sum at once, and no more until the flag is cleared.
void recoverOnceByGear(Fighter& wearer, bool& hasAdded, Restored kind, std::initializer_list<Key> keys)
{
    // The flag is the caller's, held in the effects manager, one for each pairing of life or
    // chakra with buff or debuff.
    if (hasAdded)
        return;
    HealthManager& health = wearer.health_manager;
    int total = 0;
    for (const Effect& record : gearFxAmong(wearer, keys)) {
        // With 1000 maximum life, records worth 50 and 30 make a single recovery of 80.
        total = cut(double(total) + record.amountOf(kind == Restored::Hp ? health.getMaxHP() : health.max_cp));
        // Set inside the loop, so a wearer without a matching record doesn't use up the one
        // recovery. A record worth 0 does.
        hasAdded = true;
    }
    if (total == 0)
        return;
    if (kind == Restored::Hp)
        health.addHealth(total, "Recovered HP +");
    else
        health.addCP(total, "Recovered CP +");
}

} // namespace

// The buff gets its own key and name, not the record's; from the record comes just the amount, as
// a whole number.
void giveGearBuff(Fighter& wearer, const Effect& record, const QString& key, const QString& name,
                  const QString& calcType, int duration)
{
    wearer.effects_manager.addEffect(EffectsManager::Type::Buff, key, name, record.whole("amount"), calcType, duration);
}

// The first grant may be above the limit.
void stackGearBuff(Fighter& wearer, const Effect& record, const QString& key, const QString& name)
{
    // A repeated grant raises the buff already held instead of adding a second under the same key.
    if (const Effect held = wearer.getEffect(key)) {
        // 20 held and 10 granted make 30; 45 and 10 stop at 50. A first grant of 60 comes down to
        // 50 at the next one.
        held.set("amount", std::min(stackedBuffLimit, cut(held.amount() + record.whole("amount"))));
        // The turns start again with each grant; they don't add up.
        held.set("duration", stackedBuffTurns);
    } else {
        giveGearBuff(wearer, record, key, name, "number", stackedBuffTurns);
    }
}

// All three pools are read first, then the gear gives, then it takes, and the lightning flag is
// settled last. Every condition and cap rests on that one reading: with 40 of 100 chakra, life
// still comes back even if the chakra records have just lifted the pool past 50.
void gearTurnStart(Fighter& wearer)
{
    const HealthManager& health = wearer.health_manager;
    const PoolReadings pools{.hp = {health.current_hp, health.getMaxHP()},
                             .cp = {health.current_cp, health.max_cp},
                             .sp = {health.current_sp, health.max_sp}};
    recoverWhilePoolsAreLow(wearer, pools);
    focusWhilePoolsAreLow(wearer, pools);
    rollForGearBuff(wearer, u"add_protection", "protection", "Protection");
    payForGear(wearer, pools);
    rollForGearBuff(wearer, u"activate_rage", "rage", "Rage");
    rollForGearBuff(wearer, u"increase_agility_act", "increase_agility", "Increase Agility");
    hastenLightningSkills(wearer);
}

// Both keys are searched together, so gear with both still heals once.
void checkRecoverHPAfterCharge(Fighter& wearer)
{
    healByLastRecord(wearer, {u"charge_hp_recover", u"increase_hp_charge"}, "Charge HP Recover +");
}

void checkAddHPAfterDodge(Fighter& wearer)
{
    healByLastRecord(wearer, {u"recover_hp_after_dodge"}, "HP Recover +");
    gearAfterDodge(wearer);
}

// The last record gives strength and turns, and the bonus counts as a percentage whatever the
// record's own kind.
void checkStrengthenAfterDodgedTheAttack(Fighter& wearer)
{
    const EffectList records = gearFx(wearer, u"dodge_damage_bonus");
    if (records.empty())
        return;
    wearer.effects_manager.addBuff(
        Effect::of({{"effect", "power_up"},
                    {"type", "Buff"},
                    {"target", "self"},
                    {"effect_name", "Strengthen"},
                    {"amount", records.back().amount()},
                    {"duration", records.back().duration()},
                    {"calc_type", "percent"},
                    {"chance", 100},
                    {"effect_description", "Increase all attack damage by x% for y turns."}}));
}

// The base is the chakra spent, not the size of a pool: a 10 percent record turns 80 spent into 8
// life.
void checkConsumeCPToHealth(Fighter& wearer, int spent)
{
    constexpr const char* label = "CP Consume HP +";
    for (const Effect& record : gearFxAmong(wearer, {u"cp_consume_to_hp", u"recover_hp_by_cp_cost"}))
        wearer.health_manager.addHealth(record.amountOf(spent), label);
    // The passives are asked for the same key as the gear, and their share comes on top as a heal
    // of its own.
    if (const int share = passiveShareOf(wearer, u"recover_hp_by_cp_cost", spent); share > 0)
        wearer.health_manager.addHealth(share, label);
}

// recover_hp_cp_buff is listed here and for chakra as well. The two flags are separate, so one
// such record can give both.
void checkAddHealthAfterGotBuff(Fighter& wearer)
{
    recoverOnceByGear(wearer, wearer.effects_manager.has_added_health_from_buff, Restored::Hp,
                      {u"recover_hp_buff", u"recover_hp_cp_buff"});
}

void checkAddCPAfterGotBuff(Fighter& wearer)
{
    recoverOnceByGear(wearer, wearer.effects_manager.has_added_cp_from_buff, Restored::Cp,
                      {u"recover_cp_buff", u"recover_hp_cp_buff"});
}

// Debuffs have flags of their own, so a recovery from a buff doesn't use up this one.
void checkAddHealthAfterGotDebuff(Fighter& wearer)
{
    recoverOnceByGear(wearer, wearer.effects_manager.has_added_health_from_debuff, Restored::Hp,
                      {u"recover_hp_debuff", u"recover_hp_cp_debuff"});
}

void checkAddCPAfterGotDebuff(Fighter& wearer)
{
    recoverOnceByGear(wearer, wearer.effects_manager.has_added_cp_from_debuff, Restored::Cp,
                      {u"recover_cp_debuff", u"recover_hp_cp_debuff"});
}

} // namespace combat
