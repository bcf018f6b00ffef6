/*
 * Raises a fighter's maxima while a sage mode lasts, turns heals and charges into losses, and
 * makes cursed attackers pay. BuffHooks brackets the adding of a buff: onBuff notes what is
 * coming, and afterBuff acts on it once the adding is over. What must outlive a call sits in
 * fighter.sage: the mode whose maxima were added, who cast each curse, and whether a heal is being
 * reversed. At the start of a turn slugFinish takes back a raise whose effect the fighter no
 * longer has.
 */
#include "Combat/rules/hooks/Sage.h"

#include "Combat/rules/fighters/CharacterModel.h"

namespace combat {
namespace {

constexpr Key CURSES[] = {u"recoil_curse", u"blood_tax"};

// Max HP never falls below 1 nor max CP below 0, and the current values are capped afterwards
// because the maxima may have dropped.
void changeMaxima(HealthManager& pools, double hp, double cp)
{
    pools.max_hp = std::max(1, cut(pools.max_hp + hp));
    pools.max_cp = std::max(0, cut(pools.max_cp + cp));
    pools.capHealthAndCP();
}

void tellOfMaximum(Fighter& fighter, const QString& change)
{
    HealthManager& pools = fighter.health_manager;
    pools.updateHealthBar();
    fighter.fight.scene.showMessage(change + QString("  (%1/%2)").arg(pools.current_hp).arg(pools.max_hp));
}

// One mode at a time raises the maxima; cast again while it lasts, it adds nothing.
void enterMode(Fighter& fighter, const SageState::Mode& mode, const QString& name)
{
    std::optional<SageState::Mode>& held = fighter.sage.modeState;
    // The buff may not have taken hold, so the effect itself must be there before anything is
    // raised.
    if (!fighter.hadEffect(mode.effect) || (held && held->effect == mode.effect))
        return;
    const SageState::Mode before = held.value_or(SageState::Mode());
    // Only the difference is added when one mode replaces another: going from +500 HP to +800 HP
    // raises the maximum by 300, so endMode later has just the 800 to take back.
    changeMaxima(fighter.health_manager, double(mode.hp) - before.hp, double(mode.cp) - before.cp);
    held = mode;
    tellOfMaximum(fighter, name + QString(": Max HP +%1").arg(mode.hp) +
                               (mode.cp > 0 ? QString(", Max CP +%1").arg(mode.cp) : QString()));
}

void endMode(Fighter& fighter)
{
    std::optional<SageState::Mode>& held = fighter.sage.modeState;
    // The held mode stays on record until its effect is gone, so its maxima are taken back exactly
    // once.
    if (!held || fighter.hadEffect(held->effect))
        return;
    changeMaxima(fighter.health_manager, -double(held->hp), -double(held->cp));
    held.reset();
    fighter.health_manager.updateHealthBar();
}

void tickSageEffects(Fighter& fighter)
{
    HealthManager& pools = fighter.health_manager;
    if (const int energy = fighter.getEffect(u"nature_sage").whole("sp_regen"); energy > 0)
        pools.addSP(energy, "Nature Sage SP +");

    const Effect flame = fighter.getEffect(u"sacred_flame");
    if (flame.whole("dot_hp") > 0)
        pools.reduceHealth(flame.whole("dot_hp"), "Unknowing Fire -");
    if (flame.whole("dot_cp") > 0)
        pools.reduceCP(flame.whole("dot_cp"), "Unknowing Fire CP -");

    if (const double percent = fighter.getEffect(u"irremovable_poison").number("dot_hp_pct"); percent > 0)
        pools.reduceHealth(percentOf(pools.max_hp, percent), "Poison -");
}

void endSlugSage(Fighter& fighter)
{
    HealthManager& pools = fighter.health_manager;
    const auto raise = pools.effectAddMaxHP.find(QStringLiteral("slug_sage"));
    if (raise == pools.effectAddMaxHP.end() || raise->second <= 0 || fighter.hadEffect(u"slug_sage"))
        return;
    // Zeroing the stored raise as it is read keeps a later call from removing it a second time.
    const int removed = std::exchange(raise->second, 0);
    changeMaxima(pools, -removed, 0);
    tellOfMaximum(fighter, QString("Slug Sage berakhir: Max HP -%1").arg(removed));
}

} // namespace

// Runs before the buff is added, so the maxima and current HP read here are still the old ones.
void BuffHooks::onBuff(const Effect& buff)
{
    HealthManager& pools = bearer.health_manager;
    const QString key = buff.key();
    if (key == u"sage_sp_recover") {
        pools.addSP(cut(buff.amount()));
    } else if (Effects::rowOf(key).has(Effects::Trait::SageMode)) {
        modePending = {key, buff.whole("max_hp_flat"), buff.whole("max_cp_flat")};
        modeName = buff.name();
    } else if (key == u"slug_sage") {
        // Its amount is always flat: where the record counts in percent, it becomes the share that gives as much.
        slugPendingHp = pools.current_hp;
        // The flat value is saved once, since amount_hp is overwritten below; a second pass over
        // the same effect would otherwise take the converted share for the flat amount.
        if (!buff.has("slug_flat_hp"))
            buff.set("slug_flat_hp", buff.number("amount_hp"));
        const double flat = buff.number("slug_flat_hp");
        // For a flat 100 and a maximum of 3000 the share is 100.5 * 100 / 3000 = 3.35 percent.
        // That gives back 100.5, so cutting off the fraction yields 100 and not 99.
        buff.set("amount_hp",
                 buff.isPercent() && flat > 0 && pools.max_hp > 0 ? (flat + 0.5) * 100 / pools.max_hp : flat);
    }
}

void BuffHooks::afterBuff()
{
    if (modePending)
        enterMode(bearer, *modePending, modeName);
    if (slugPendingHp) {
        HealthManager& pools = bearer.health_manager;
        pools.setCurrentHP(std::min(*slugPendingHp, pools.max_hp)); // it doesn't heal
        tellOfMaximum(bearer, QString("Slug Sage: Max HP +%1").arg(pools.effectAddMaxHP["slug_sage"]));
    }
}

// Effects a fighter puts on itself are not noted, and a newer caster of the same curse replaces
// the older one.
void onDebuff(Fighter& bearer, const Effect& debuff)
{
    Fighter* caster = bearer.fight.attacker_model;
    if (caster && caster != &bearer && isAmong(debuff.key(), CURSES))
        bearer.sage.curseCasters[debuff.key()] = caster;
}

// The order decides what the percent poison is measured against: an ended mode's HP is already off
// the maximum, while an ended Slug Sage's HP still counts for this tick.
void slugFinish(Fighter& fighter)
{
    endMode(fighter);
    tickSageEffects(fighter);
    endSlugSage(fighter);
}

void bgFinish(Fighter& fighter)
{
    BattleVars& vars = fighter.fight.vars;
    // Only the fighter that changed the background can bring the original back, and not while it
    // still has the effect.
    if (vars.BACKGROUND_CHANGED_CASTER != fighter.place || vars.BATTLE_BACKGROUND == vars.ORIGINAL_BATTLE_BACKGROUND ||
        fighter.hadEffect(u"change_background"))
        return;
    vars.BATTLE_BACKGROUND = vars.ORIGINAL_BATTLE_BACKGROUND;
    vars.BACKGROUND_CHANGED = false;
    vars.BACKGROUND_CHANGED_CASTER.reset();
    fighter.fight.scene.loadBackground();
}

bool reverseHeal(Fighter& fighter, int amount)
{
    // The flag lets a heal that is set off by the reversed damage pass as a normal one, and so
    // prevents endless recursion.
    if (fighter.sage.reversing || amount == 0)
        return false;
    // Root injury comes first: it swallows the heal without damage, even when reverse_healing is
    // there too.
    if (fighter.hadEffect(u"root_injury"))
        return true;
    if (!fighter.hadEffect(u"reverse_healing"))
        return false;
    if (!fighter.isDead()) {
        fighter.sage.reversing = true;
        fighter.health_manager.reduceHealth(amount, "Reverse Healing -");
        fighter.sage.reversing = false;
    }
    return true;
}

bool reverseCharge(Fighter& fighter, int percent)
{
    if (!fighter.hadEffect(u"reverse_charging"))
        return false;
    HealthManager& pools = fighter.health_manager;
    pools.reduceCP(roundOf(double(pools.max_cp) * percent / 100), "Reverse Charging CP -");
    return true;
}

// A cursed attacker pays for each attack, and whoever cursed it gets what it has paid.
void recoilCurse(Fighter& attacker, const Fighters& targets)
{
    // Dodged blows, dead targets and the attacker itself don't count, so an attack that hits
    // nobody else costs nothing.
    const auto hits = std::ranges::count_if(
        targets, [&](const Fighter* target) { return target != &attacker && !target->isDead() && !target->IS_DODGED; });
    HealthManager& pools = attacker.health_manager;
    for (const Key key : CURSES) {
        const Effect curse = attacker.getEffect(key);
        // Death is checked for each curse, as the first one may already have felled the attacker.
        if (!curse || hits == 0 || attacker.isDead())
            continue;
        // recoil_curse is owed per target hit, blood_tax once per attack: at 5 percent and three
        // hits, the recoil is 15 percent of max HP.
        const double owed = curse.amount() * (key == u"recoil_curse" ? double(hits) : 1);
        const int amount = curse.isPercent() ? percentOf(pools.max_hp, owed) : cut(owed);
        if (amount <= 0)
            continue;

        const int before = pools.current_hp;
        pools.reduceHealth(amount, curse.name() + " -");
        Fighter* caster = attacker.sage.curseCasters[key.toString()];
        // The caster is healed by the HP really lost, not by the amount asked: with 40 HP left, a
        // cost of 100 can't give it more than was taken.
        if (pools.current_hp < before && caster && !caster->isDead())
            caster->health_manager.addHealth(before - pools.current_hp, curse.name() + " +");
    }
}

void natureRecovery(CharacterModel& caster, const QString& skillId)
{
    HealthManager& pools = caster.health_manager;
    // Each sage record that lists the skill recovers on its own, so several of them add up.
    for (const Value& level : caster.character_manager.sageRecords) {
        const Value recovery = level["skill_recover"];
        if (!recovery["skills"].contains(skillId))
            continue;
        if (const double percent = recovery["hp"].toNumber(); percent > 0)
            pools.addHealth(percentOf(pools.max_hp, percent), "Nature Power HP +");
        if (const double percent = recovery["cp"].toNumber(); percent > 0)
            pools.addCP(percentOf(pools.max_cp, percent), "Nature Power CP +");
    }
}

double earthDamage(Fighter& attacker)
{
    const int type = attacker.fight.vars.SKILL_USED_TYPE;
    return type == Earth || type == SageType ? attacker.senjutsu(u"skill_3204")["increase_damage"].toNumber() : 0;
}

double earthReactive(Fighter& fighter)
{
    return fighter.senjutsu(u"skill_3204")["increase_reactive"].toNumber();
}

} // namespace combat
