// What a character's gear and talents give it at the start of each of its turns.
#include "Combat/rules/Tables.h"
#include "Combat/rules/effects/Ticks.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/reactions/Reactions.h"

namespace combat {
namespace {

// One turn's passives. All go by the pools as they were before the first, and each pool's gains come as one.
class ItemPassives {
public:
    explicit ItemPassives(CharacterModel& wearer) : wearer(wearer) {}

    // Called once for each gear record. Recoveries are only added up here and reach the pools in
    // giveTotals(), while a cooldown rewind or a low-life buff takes effect at once.
    void read(const Effect& record)
    {
        const QString key = record.key();
        addRecoveries(record, key);
        // A rewind record without a chance always acts and doesn't touch the dice. One with a
        // chance is rolled for each time it is read.
        if (key == u"rewind" && (!record.has("chance") || wearer.fight.dice.chance(record.number("chance"))))
            wearer.actions_manager.rewindCooldown(record.whole("amount"));
        // In these records `chance` is the percent of life below which they act.
        if (floorOf(lifePercent()) < record.number("chance"))
            grantBuffForLowLife(record, key);
    }

    // Call this once, after the last read(): the totals aren't cleared, so a second call would
    // give everything again.
    void giveTotals()
    {
        // The 2.0 keeps the half exact for odd maxima: with 101 the limit is 50.5, so 50 life is
        // below it. Exactly half, such as 50 of 100, is not.
        if (hp < maxHP / 2.0)
            hpTotal += percentOf(maxHP, getRecoverHPPercectByTalent(wearer));
        if (spTotal > 0)
            health.addSP(cut(spTotal));
        if (hpTotal > 0)
            health.addHealth(cut(hpTotal), " HP +");
        if (cpTotal > 0)
            health.addCP(cut(cpTotal), " CP +");
    }

private:
    // The cast keeps the fraction that dividing two ints would lose, and the max() keeps a maximum
    // of 0 from dividing by zero.
    double lifePercent() const { return double(hp) / std::max(1, maxHP) * 100; }

    // A number record gives its amount as it stands; any other record gives that percent of the
    // pool's maximum, not of what is left in it.
    static int recovery(const Effect& record, double amount, int maximum)
    {
        return record.isNumber() ? cut(amount) : percentOf(maximum, amount);
    }

    // With a requirement the amount is a percent, whatever the record says.
    int rollHPRecovery(const Effect& record) const
    {
        // The roll comes before the requirement is looked at, so the dice are used even when life
        // turns out too high.
        if (!wearer.fight.dice.chance(record.number("chance")))
            return 0;
        if (!record.has("hp_requirement"))
            return recovery(record, record.whole("amount"), maxHP);
        // Life is rounded before it is compared: with a requirement of 30, 29.4 percent becomes 29
        // and passes, but 29.6 becomes 30 and gives nothing.
        return roundOf(lifePercent()) < record.number("hp_requirement") ? percentOf(maxHP, record.whole("amount")) : 0;
    }

    void addRecoveries(const Effect& record, Key key)
    {
        // The limit itself still counts as low, unlike the strict comparisons used for life
        // elsewhere in this class.
        const auto isLow = [&](int pool, int maximum) {
            return pool <= percentOf(maximum, record.number("active_when"));
        };

        // These tests are not exclusive, since one key may feed more than one pool: hp_cp_recover
        // adds to both life and CP.
        if (key == u"sp_recover")
            spTotal += recovery(record, record.amount(), maxSP);
        if (isAmong(key, {u"hp_recover", u"recover_hp_every_turn", u"hp_cp_recover"}))
            hpTotal += rollHPRecovery(record);
        // Only the life half of hp_cp_recover hangs on the chance roll; this half comes every
        // turn.
        if (key == u"hp_cp_recover")
            cpTotal += recovery(record, record.number("amount_cp"), maxCP);
        // The second key watches CP but restores life.
        if ((key == u"hp_recover_below" && isLow(hp, maxHP)) || (key == u"hp_recover_below_cp" && isLow(cp, maxCP)))
            hpTotal += recovery(record, record.amount(), maxHP);
        if (key == u"cp_recover" || (key == u"cp_recover_below" && isLow(cp, maxCP)))
            cpTotal += recovery(record, record.amount(), maxCP);

        // Everything below needs at least one held debuff, so a recovery that doesn't depend on
        // debuffs has to be added above this line.
        if (wearer.effects_manager.dataDebuff.empty())
            return;
        if (isAmong(key, {u"recover_hp_debuff", u"recover_hp_cp_debuff"}))
            hpTotal += recovery(record, record.whole("amount"), maxHP);
        if (isAmong(key, {u"recover_cp_debuff", u"recover_hp_cp_debuff"}))
            cpTotal += recovery(record, record.whole("amount"), maxCP);
    }

    // read() calls this for any record under the life limit, whatever its key, so keys not named
    // here must fall through without effect.
    void grantBuffForLowLife(const Effect& record, Key key)
    {
        if (key == u"attribute_change")
            grantRecordsBuff(record, "kontol_jembut_memek", "Increase Crit Chance");
        else if (key == u"dodge_change")
            grantRecordsBuff(record, "deka_kontol", "Increase Dodge Chance");
        else if (key == u"power_up_when")
            grantFixedBuff("power_up", "Strengthen", 30, 3);
        else if (key == u"agility_up_when")
            grantFixedBuff("increase_agility", "Agility Increase", 10, 2);
    }

    // Strength and duration come from the record, and the amount is always passed as a number,
    // whatever calculation type the record has.
    void grantRecordsBuff(const Effect& record, const char* key, const char* name)
    {
        checkPassiveEffectToActiveAfterBeingHit(wearer, {.duration = record.duration(),
                                                         .amount = record.whole("amount"),
                                                         .calc_type = "number",
                                                         .effect = key,
                                                         .isDebuff = false,
                                                         .name = name});
    }

    // The record decides only when these buffs come. Their strength and duration are fixed by the
    // caller, for example 30 percent for a duration of 3 with power_up.
    void grantFixedBuff(const char* key, const char* name, int percent, int duration)
    {
        wearer.effects_manager.addEffect(EffectsManager::Type::Buff, key, name, percent, "percent", duration);
    }

    // Members are initialised in the order they are declared: health needs wearer, and the pools
    // and totals need what stands above them. Keep that order.
    CharacterModel& wearer;
    HealthManager& health = wearer.health_manager;
    const int hp = health.current_hp, cp = health.current_cp;
    const int maxHP = health.max_hp, maxCP = health.max_cp, maxSP = health.max_sp;
    // The talents' recoveries are the starting values, so they are given even when no gear record
    // adds anything.
    double hpTotal = checkRecoverHPFromTalent(wearer), cpTotal = checkRecoverCPFromTalent(wearer), spTotal = 0;
};

} // namespace

// Only a disabled weapon is left out: the back item and the accessory go on working here even while they are disabled.
void checkPassiveEffects(Fighter& fighter)
{
    CharacterModel* wearer = fighter.asCharacter();
    if (!wearer)
        return;
    Fight& fight = fighter.fight;
    const CharacterManager& worn = wearer->character_manager;

    // One object serves all three items, so that their gains are summed and measured against the
    // same starting pools.
    ItemPassives passives(*wearer);
    const auto read = [&](GearTable& table, const QString& itemId) {
        for (const Effect& record : fight.gearEffects(table, itemId))
            passives.read(record);
    };
    if (!fighter.hadEffect(u"disable_weapon_effect"))
        read(fight.tables.WeaponBuffs, worn.getWeapon());
    read(fight.tables.BackItemBuffs, worn.getBackItem());
    read(fight.tables.AccessoryBuffs, worn.getAccessory());
    passives.giveTotals();
}

} // namespace combat
