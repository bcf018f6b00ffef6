#include "Combat/rules/effects/Maxima.h"

#include "Combat/rules/effects/Ticks.h"
#include "Combat/rules/fighters/CharacterModel.h"

namespace combat {
namespace {

using MaximumChanges = std::map<QString, int>;

double changeBy(const MaximumChanges& changes, const char* key)
{
    const auto found = changes.find(key);
    return found == changes.end() ? 0 : found->second;
}

// Answers the change that is noted for that key, and forgets it.
double settleChange(MaximumChanges& changes, Key key)
{
    for (auto& [noted, change] : changes)
        if (noted == key)
            return std::exchange(change, 0);
    return 0;
}

// Raises and cuts that overlap don't always add up, and that must neither kill nor leave a pool below nothing.
void setMaxHP(HealthManager& health, double maximum)
{
    health.max_hp = std::max(1, cut(maximum));
    health.current_hp = std::min(health.current_hp, health.max_hp);
}

void setMaxCP(HealthManager& health, double maximum)
{
    health.max_cp = std::max(0, cut(maximum));
    health.current_cp = std::min(health.current_cp, health.max_cp);
}

// What a pool gains: the amount, or that many percent of itself.
double riseOf(int pool, const Effect& buff, double amount)
{
    return buff.isPercent() ? percentOf(pool, amount) : cut(amount);
}

void raiseMaxHP(HealthManager& health, const Effect& buff)
{
    const double amount = buff.number("amount_hp");
    const double increase = riseOf(health.max_hp, buff, amount);
    health.effectAddMaxHP[buff.key()] = cut(increase);
    if (!health.isDead()) // a buff for the whole team reaches the fallen too
        health.setCurrentHP(std::max(1, cut(health.current_hp + riseOf(health.current_hp, buff, amount))));
    setMaxHP(health, health.max_hp + increase);
    health.updateHealthBar();
}

void raiseMaxCP(HealthManager& health, const Effect& buff)
{
    if (buff.number("amount_cp") > 0)
        buff.set("amount", buff["amount_cp"]);
    const double increase = riseOf(health.max_cp, buff, buff.amount());
    health.effectAddMaxCP[buff.key()] = cut(increase);
    health.current_cp = std::max(0, cut(health.current_cp + riseOf(health.current_cp, buff, buff.amount())));
    setMaxCP(health, health.max_cp + increase);
    if (buff.is(u"wider"))
        health.original_max_cp = health.max_cp;
    health.updateHealthBar();
}

// The debuff is held by now, so the maxima are worked out without the weapon. Only the weapon's share goes, and only
// that is noted: every other raise or cut stays until its own effect ends.
void leaveWeaponOutOfMaxima(CharacterModel& character)
{
    HealthManager& health = character.health_manager;
    CharacterManager& stats = character.character_manager;
    const double unarmedHP = stats.recalculateHP() - changeBy(health.effectDecreaseMaxHP, "unwell");
    const double unarmedCP = stats.recalculateCP() + changeBy(health.effectAddMaxCP, "wider");

    // What an earlier disabling took may not be back yet.
    int& takenHP = health.effectDecreaseMaxHP["disable_weapon_effect"];
    int& takenCP = health.effectDecreaseMaxCP["disable_weapon_effect"];
    const double armedHP = double(health.max_hp) + takenHP, armedCP = double(health.max_cp) + takenCP;
    setMaxHP(health, armedHP - (health.original_max_hp - unarmedHP));
    setMaxCP(health, armedCP - (health.original_max_cp - unarmedCP));
    takenHP = cut(armedHP - health.max_hp);
    takenCP = cut(armedCP - health.max_cp);
}

// A percent is what goes; a number is what stays.
double maximumAfterCut(int maximum, const Effect& debuff)
{
    return debuff.isPercent() ? double(maximum) - percentOf(maximum, debuff.amount()) : debuff.amount();
}

void cutMaxCP(HealthManager& health, const Effect& debuff)
{
    const int before = health.max_cp;
    setMaxCP(health, maximumAfterCut(before, debuff));
    health.status_change.decrease_cp = cut(double(before) - health.max_cp);
}

// Unwell is for good: nothing gives it back.
void cutMaxHP(HealthManager& health, const Effect& debuff)
{
    const int before = health.max_hp;
    setMaxHP(health, maximumAfterCut(before, debuff));
    health.effectDecreaseMaxHP["unwell"] = cut(double(before) - health.max_hp);
    health.original_max_hp = health.max_hp;
}

// Self Love takes its toll in its last turn.
void checkSelfLoveToll(Fighter& bearer)
{
    if (bearer.getEffect(u"self_love").number("duration") != 1)
        return;
    bearer.effects_manager.addDebuff(Effect::of({{"effect", "stun"}, {"duration", 1}, {"amount", 0}}));
    bearer.effects_manager.addDebuff(
        Effect::of({{"effect", "bleeding"}, {"duration", 1}, {"amount", 100}, {"calc_type", "percent"}}));
}

} // namespace

void raiseMaxima(Fighter& bearer, const Effect& buff)
{
    const QString key = buff.key();
    if (isAmong(key, {u"self_love", u"domain_expansion", u"slug_sage"}))
        raiseMaxHP(bearer.health_manager, buff);
    if (isAmong(key, {u"self_love", u"wider"}))
        raiseMaxCP(bearer.health_manager, buff);
}

void cutMaxima(Fighter& bearer, const Effect& debuff)
{
    HealthManager& health = bearer.health_manager;
    const QString key = debuff.key();
    if (key == u"disable_weapon_effect" && bearer.isCharacter())
        leaveWeaponOutOfMaxima(*bearer.asCharacter());
    else if (isAmong(key, {u"decrease_max_cp", u"botched"}))
        cutMaxCP(health, debuff);
    else if (key == u"unwell")
        cutMaxHP(health, debuff);
    else if (isAmong(key, {u"meridian_cut_off", u"pet_meridian_cut_off"}))
        setMaxCP(health, percentOf(health.max_cp, debuff.amount()));
    else
        return;
    health.updateHealthBar();
}

void restoreMaxima(Fighter& bearer)
{
    HealthManager& health = bearer.health_manager;
    double hp = health.max_hp, cp = health.max_cp;
    if (const Key disabled = u"disable_weapon_effect"; !bearer.hadEffect(disabled)) {
        hp += settleChange(health.effectDecreaseMaxHP, disabled);
        cp += settleChange(health.effectDecreaseMaxCP, disabled);
    }
    for (const Key raise : {Key(u"domain_expansion"), Key(u"self_love")}) {
        if (!bearer.hadEffect(raise)) {
            hp -= settleChange(health.effectAddMaxHP, raise);
            cp -= settleChange(health.effectAddMaxCP, raise);
        }
    }
    if (hp != health.max_hp)
        setMaxHP(health, hp);
    setMaxCP(health, cp);
}

void checkMeridianCutOffFinish(Fighter& fighter)
{
    HealthManager& health = fighter.health_manager;
    for (const Effect& effect : fighter.effects_manager.getActiveEffects()) {
        if (!isAmong(effect.key(), {u"meridian_cut_off", u"pet_meridian_cut_off"}) || effect.isActive() ||
            !effect.flag("remove_effect"))
            continue;
        effect.set("remove_effect", false);
        setMaxCP(health, health.original_max_cp);
        health.updateHealthBar();
    }
}

void checkDecreaseMaxCPFinish(Fighter& fighter)
{
    HealthManager& health = fighter.health_manager;
    const double givenBack =
        fighter.hadEffect(u"decrease_max_cp") ? 0 : std::exchange(health.status_change.decrease_cp, 0);
    setMaxCP(health, health.max_cp + givenBack);
    health.updateHealthBar();
}

void checkIncreaseMaxHPCPFinish(Fighter& fighter)
{
    slugFinish(fighter);
    restoreMaxima(fighter);
    checkSelfLoveToll(fighter);
    fighter.health_manager.capHealthAndCP();
    fighter.health_manager.updateHealthBar();
}

} // namespace combat
