/*
 * Runs the effects that act at once instead of lasting. An effect comes in through customBuff or
 * customDebuff, and actsAs finds its row by key and calls the function there. Those functions read
 * the sides, the last damage and the dice from the fight that the fighter belongs to, and change
 * health, cooldowns or other effects. What they hand out is built by handedOut and goes through
 * the effects manager of the one who gets it. pickRandomBuff stands apart: it only returns a buff
 * and leaves the adding to its caller.
 */
#include "Combat/rules/effects/Custom.h"

#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/fighters/CharacterModel.h"

namespace combat {
namespace {

using Effects::_, Effects::Trait;

// In these records 0 stands for the usual value.
double givenOr(const Effect& effect, const char* field, double usual)
{
    const double given = effect.number(field);
    // NaN needs its own test, as it is unequal to 0 and would pass for a given value. A negative
    // number does count as given.
    return given != 0 && !std::isnan(given) ? given : usual;
}

// An empty list counts as not given. So the result has at least one item whenever the usual list
// has, and pickRandomBuff relies on that when it draws an index.
QStringList givenOr(const Value& list, const QStringList& usual)
{
    return list.isList() && !list.isEmpty() ? list.toStringList() : usual;
}

bool isRange(const Value& amount)
{
    return amount.isList() && amount.size() >= 2;
}

// Only for a value that passed isRange, as it reads the first two items without looking at the
// size.
int drawFromRange(Dice& dice, const Value& range)
{
    return dice.randomInt(range[0].toInt(), range[1].toInt());
}

// The target follows from the type: a buff is for "self", a debuff for the "enemy". The chance is
// fixed at 100, since the effect that hands this out has already happened.
Effect handedOut(EffectsManager::Type type, const QString& key, int duration, const char* calcType, int amount)
{
    const bool isBuff = type == EffectsManager::Type::Buff;
    return Effect::of({{"effect", key},
                       {"type", isBuff ? "Buff" : "Debuff"},
                       {"target", isBuff ? "self" : "enemy"},
                       {"duration", duration},
                       {"calc_type", calcType},
                       {"amount", amount},
                       {"chance", 100}});
}

void convertDamageToCP(Fighter& bearer, const Effect& buff)
{
    // With 200 damage and an amount of 10 the bearer gains 20 CP. A gain of 0 is left out.
    if (const int gain = percentOf(bearer.fight.hit_damage, buff.amount()); gain > 0)
        bearer.health_manager.addCP(gain, "CP +");
}

// The caster pays a share of its current HP and CP, and each chosen ally gets that full sum up to
// a limit of its own: it isn't divided among them. With 1000 HP and a share of 10 the caster pays
// 100, and an ally with a maximum of 150 gets 75 at the usual limit of 50 percent.
void sacrificeForAlly(Fighter& caster, const Effect& buff)
{
    Fight& fight = caster.fight;
    Fighters allies = fight.attacker_models;
    // Works on a copy, so the fight keeps its own list. This comes before the payment, so a caster
    // with no living ally loses nothing.
    std::erase_if(allies, [&](const Fighter* ally) { return !ally || ally == &caster || ally->isDead(); });
    if (allies.empty())
        return caster.createDisplay("No Ally");

    const double share = givenOr(buff, "sacrifice_prc", 10);
    // Both sums are fixed before anything is paid, as they depend on the current values.
    const int hp = percentOf(caster.health_manager.current_hp, share);
    const int cp = percentOf(caster.health_manager.current_cp, share);
    caster.health_manager.reduceHealth(hp, "Sacrifice HP -");
    caster.health_manager.reduceCP(cp, "Sacrifice CP -");

    // Strikes out allies at random until "total" are left. A total of 0 still leaves one, and one
    // larger than the group strikes out nobody.
    while (std::ssize(allies) > std::max(1, buff.whole("total")))
        allies.erase(allies.begin() + fight.dice.indexIn(allies.size()));
    for (Fighter* ally : allies) {
        HealthManager& health = ally->health_manager;
        health.addHealth(std::min(hp, percentOf(health.getMaxHP(), givenOr(buff, "max_hp_prc", 50))),
                         "Soul Resonation +");
        health.addCP(std::min(cp, percentOf(health.max_cp, givenOr(buff, "max_cp_prc", 50))), "Soul Resonation CP +");
    }
}

void applyHanamiDebuffs(Fight& fight, const Effect& hanami)
{
    for (const Effect& entry : effectsIn(hanami["extraData"]["effects"])) {
        const Value range = entry["originalAmount"];
        const int duration = entry.duration() != 0 ? entry.duration() : 3;
        // Goes over a copy, so the loop holds even if adding a debuff changes the fight's list.
        for (Fighter* defender : Fighters(fight.defender_models)) {
            if (!defender || defender->isDead())
                continue;
            // Drawn inside the loop, so each defender gets an amount of its own from the range.
            const int amount = isRange(range) ? drawFromRange(fight.dice, range) : entry.whole("amount");
            defender->effects_manager.addDebuff(
                handedOut(EffectsManager::Type::Debuff, entry.key(), duration, "percent", amount));
        }
    }
}

// Doubles the amount of a burn that is already there, 15 becoming 30. Without one it does nothing,
// yet the effect still counts as dealt with.
void explodeBurn(Fighter& victim, const Effect&)
{
    if (const Effect burn = victim.getEffect(u"burn")) {
        burn.set("amount", 2.0 * burn.whole("amount"));
        victim.createDisplay("Explode");
    }
}

void reduceCPByDamage(Fighter& victim, const Effect&)
{
    if (victim.fight.hit_damage > 0)
        victim.health_manager.reduceCP(victim.fight.hit_damage);
}

// The thief gains even if the victim resists the loss.
void stealAttributes(Fighter& victim, const Effect& debuff)
{
    Fighter* thief = victim.fight.attacker_model;
    const CharacterModel* character = victim.asCharacter();
    if (!thief || thief == &victim || !character)
        return;

    const int cap = cut(givenOr(debuff, "amount", 150));
    Value shares = Value::record();
    double sum = 0;
    for (const QString& element : givenOr(debuff["allowed"], {"wind", "fire", "lightning", "earth", "water"})) {
        // Each element is held between 0 and the cap. With a cap of 150, wind 200 and fire 40 give
        // shares of 150 and 40 and a sum of 190.
        const int share = std::max(0, std::min(character->character_manager.getAttributes(element), cap));
        shares.set(element, share);
        sum += share;
    }
    // With nothing to take, neither side gets an effect.
    if (sum < 1)
        return;

    using enum EffectsManager::Type;
    const int duration = std::max(1, cut(givenOr(debuff, "duration", 2)));
    victim.effects_manager.addDebuff(
        handedOut(Debuff, "attributes_stolen", duration, "", cut(sum)).set("attr", shares));
    thief->effects_manager.addBuff(handedOut(Buff, "stolen_attributes", duration, "", cut(sum)).set("attr", shares));
}

// One rate that can be stolen: how to read it from the victim, the key of the debuff that lowers
// it, and the key of the buff that the thief gets.
struct StolenRate {
    int (Fighter::*rate)();
    const char* debuff;
    const char* buff;
};

constexpr StolenRate stolenRates[] = {
    {&Fighter::getCriticalChance, "decrease_critical_chance", "stolen_critical"},
    {&Fighter::getDodgeRate, "numb", "stolen_dodge"},
    {&Fighter::getPurifyChance, "decrease_purify_active", "stolen_purify"},
};

// Takes each rate in full: at 25 the victim gets a debuff of 25 points and the thief a buff of 25.
// Unlike stealAttributes, it weakens the victim even if there is no thief to gain.
void stealRates(Fighter& victim, const Effect& debuff)
{
    using enum EffectsManager::Type;
    Fighter* thief = victim.fight.attacker_model;
    // Looks for "amount_duration" first, then "duration", then takes 2, and never goes below 1.
    const int duration = std::max(1, cut(givenOr(debuff, "amount_duration", givenOr(debuff, "duration", 2))));
    for (const StolenRate& stolen : stolenRates) {
        const int points = (victim.*stolen.rate)();
        if (points < 1)
            continue;
        victim.effects_manager.addDebuff(handedOut(Debuff, stolen.debuff, duration, "number", points));
        if (thief && thief != &victim)
            thief->effects_manager.addBuff(handedOut(Buff, stolen.buff, duration, "number", points));
    }
}

// Lengthens the cooldown of one of the skills. False if there is none.
bool randomSpecialCooldown(Fighter& victim, const Effect& debuff, Skills skills, const QString& text)
{
    std::erase(skills, nullptr);
    if (skills.empty())
        return false;
    Dice& dice = victim.fight.dice;
    const int turns = isRange(debuff["amount"]) ? drawFromRange(dice, debuff["amount"]) : debuff.whole("amount");
    // The list is a copy but its items point to the real skills, so the reference is what makes
    // the new cooldown last.
    Skill& skill = *skills[dice.indexIn(skills.size())];
    skill.cooldown = cut(double(skill.cooldown) + turns);
    victim.fight.showEffectInfo(victim.place, text, false);
    return true;
}

void delayRandomTalent(Fighter& victim, const Effect& debuff)
{
    if (CharacterModel* character = victim.asCharacter()) {
        ActionsManager& actions = character->actions_manager;
        // The display is refreshed only if a skill was in fact delayed.
        if (randomSpecialCooldown(victim, debuff, actions.character_talent_skills_mc, "Talent Cooldown"))
            actions.updateTalentSkillsCooldownDisplay(0);
    }
}

void delayRandomSageSkill(Fighter& victim, const Effect& debuff)
{
    if (CharacterModel* character = victim.asCharacter()) {
        ActionsManager& actions = character->actions_manager;
        if (randomSpecialCooldown(victim, debuff, actions.character_senjutsu_skills_mc, "Senjutsu Cooldown"))
            actions.updateSenjutsuSkillsCooldownDisplay(0);
    }
}

// The trait decides which way in reaches a row: a CustomBuff row is passed over by customDebuff,
// and the other way round.
constexpr Effects::Row rows[] = {
    {u"damage_to_cp", convertDamageToCP, Trait::CustomBuff, _},
    {u"sacrifice_for_ally", sacrificeForAlly, Trait::CustomBuff, _},
    {u"explode", explodeBurn, Trait::CustomDebuff, _},
    {u"reduce_cp_eq_dmg", reduceCPByDamage, Trait::CustomDebuff, _},
    {u"steal_attributes", stealAttributes, Trait::CustomDebuff, _},
    {u"steal_critical_dodge_purify", stealRates, Trait::CustomDebuff, _},
    {u"rand_cd_oblivion_talent", delayRandomTalent, Trait::CustomDebuff, _},
    {u"rand_cd_oblivion_senjutsu", delayRandomSageSkill, Trait::CustomDebuff, _},
};

// The result tells whether the key has a row of this kind, not whether the function changed
// anything.
bool actsAs(Trait custom, Fighter& fighter, const Effect& effect)
{
    const Effects::Row& row = Effects::rowOf(effect.key());
    if (row.has(custom))
        row.act(fighter, effect);
    return row.has(custom);
}

} // namespace

// Draws the key, the duration and the amount one after another. Bounds that are missing or 0
// become 1 to 7 for the duration and 7 to 77 for the amount, so a minimum of 0 can't be asked for.
Effect pickRandomBuff(Dice& dice, const Effect& randomBuff)
{
    const QStringList keys = givenOr(randomBuff["buffs"], {"strengthen", "protection", "attention", "energize", "peace",
                                                           "concentration", "flexible"});
    const auto bound = [&](const char* field, int usual) { return cut(givenOr(randomBuff, field, usual)); };

    const QString key = keys[dice.indexIn(keys.size())];
    const int duration = dice.randomInt(bound("min_duration", 1), bound("max_duration", 7));
    const int amount = dice.randomInt(bound("min_amount", 7), bound("max_amount", 77));
    return handedOut(EffectsManager::Type::Buff, key, duration, "percent", amount).set("amount_cp", amount);
}

bool customBuff(Fighter& bearer, const Effect& buff)
{
    // This key has no row above. Its debuffs are handed out first, and actsAs then settles whether
    // the buff itself is still to be added.
    if (buff.is(u"hanami_mode"))
        applyHanamiDebuffs(bearer.fight, buff);
    return actsAs(Trait::CustomBuff, bearer, buff);
}

bool customDebuff(Fighter& victim, const Effect& debuff)
{
    return actsAs(Trait::CustomDebuff, victim, debuff);
}

// Set at compile time, so static initialisers in other files find it filled.
constinit const std::span<const Effects::Row> Effects::customEffects = rows;

} // namespace combat
