/*
 * Brings dead fighters back and keeps some class strengthening off attacks it isn't meant for.
 * checkEdoTensei picks a way back and parks it in revivePending; tryEdoRevive takes it out and
 * carries it out. Samsara restores at once the state that onBuffAdded saved, while the other ways
 * play a revival first and finish in its callback, which starts the next run. The ReviveState of
 * the fighter remembers the snapshot and which one-time ways are used up.
 */
#include "Combat/rules/hooks/SpecialClass.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"

namespace combat {
namespace {

using Revive = ReviveState::Revive;

constexpr Key SHARINGAN_SKILLS[] = {u"skill_100069", u"skill_100071", u"skill_100075", u"skill_100078"};
constexpr double usualRevivePercent = 30;
constexpr int sealedCooldown = 999;

Skills skillsAndTalentsOf(Fighter& fighter)
{
    if (!fighter.isCharacter())
        return {};
    const ActionsManager& actions = fighter.asCharacter()->actions_manager;
    Skills all = actions.character_skills_mc;
    // Empty talent slots are left out, because the callers dereference each entry unchecked.
    std::ranges::copy_if(actions.character_talent_skills_mc, std::back_inserter(all),
                         [](const auto& talent) { return talent != nullptr; });
    return all;
}

void showChangedCooldowns(Fighter& fighter)
{
    if (CharacterModel* character = fighter.asCharacter()) {
        character->actions_manager.updateSkillsCooldownDisplay(0);
        character->actions_manager.updateTalentSkillsCooldownDisplay(0);
    }
}

// The percentage comes from the skill's own table entry; without a positive edo_tensei amount
// there, the usual 30 applies.
double edoPercent(const Tables& tables)
{
    for (const Effect& effect : effectsIn(tables.SkillBuffs.getSkillBuff(EDO_TENSEI_ID.toString())["skill_effect"]))
        if (effect.is(u"edo_tensei") && effect.amount() > 0)
            return effect.amount();
    return usualRevivePercent;
}

// The first of the four ways back that is open, which is thereby spent.
std::optional<Revive> takeRevive(Fighter& fighter)
{
    ReviveState& state = fighter.revives;
    const CharacterModel* character = fighter.asCharacter();
    // The barrier must still be active at death. A snapshot whose barrier has gone is passed over
    // and the next way is tried.
    if (state.samsaraSnap && fighter.hadEffect(u"samsara_barrier"))
        return Revive{.kind = Revive::Samsara, .snap = *std::exchange(state.samsaraSnap, {})};
    if (character && character->character_info["character_class"].toString() == EDO_TENSEI_ID &&
        !std::exchange(state.edoUsed, true))
        return Revive{.kind = Revive::Edo, .pct = edoPercent(fighter.fight.tables)};
    // This standby has no used flag: tryEdoRevive clears all effects, and the standby goes with
    // them.
    if (const Effect standby = fighter.getEffect(u"edo_tensei"))
        return Revive{.kind = Revive::Edo, .pct = standby.amount() > 0 ? standby.amount() : usualRevivePercent};
    if (const Value onDeath = fighter.talent(IZANAGI_ID)["on_death"];
        onDeath.isRecord() && !std::exchange(state.izanagiUsed, true))
        return Revive{.kind = Revive::Izanagi, .data = onDeath};
    return {};
}

void riseWith(Fighter& fighter, int hp, double cp, const QString& name)
{
    HealthManager& pools = fighter.health_manager;
    // At least 1 HP, so that even a share that rounds to nothing doesn't leave the fighter dead,
    // and no more than the maximum.
    pools.setCurrentHP(std::max(1, std::min(hp, pools.max_hp)));
    pools.setCurrentCP(cut(std::max(0.0, std::min(cp, double(pools.max_cp)))));
    pools.play_dead_animation = pools.played_dead_animation = false;
    fighter.playAnimation("standby");
    fighter.createDisplay(QString("Revived HP +%1").arg(pools.current_hp));
    pools.updateHealthBar();
    fighter.fight.showEffectInfo(fighter.place, name, false);
}

void reviveSamsara(Fighter& fighter, const ReviveState::Snapshot& snapshot)
{
    // Cooldowns return to their values at the time of the barrier, so skills used since then are
    // set back too.
    for (const auto& [skill, cooldown] : snapshot.cds)
        skill->cooldown = cooldown;
    showChangedCooldowns(fighter);
    riseWith(fighter, snapshot.hp, snapshot.cp, "Samsara Barrier");
}

void sealSharingan(Fighter& fighter)
{
    for (const auto& skill : skillsAndTalentsOf(fighter))
        if (isAmong(skill->id, SHARINGAN_SKILLS))
            skill->cooldown = sealedCooldown;
    showChangedCooldowns(fighter);
}

void finishEdoRevive(Fighter& fighter, const Revive& revive)
{
    const HealthManager& pools = fighter.health_manager;
    const bool isIzanagi = revive.kind == Revive::Izanagi;
    const auto regained = [&](int maximum, const char* field) {
        if (!isIzanagi)
            return percentOf(maximum, revive.pct);
        const double amount = revive.data[field].toNumber();
        // Izanagi's record counts either in percent of the maximum or as a flat amount; the Edo
        // ways always use a percentage.
        return revive.data["calc"] == "percent" ? percentOf(maximum, amount) : floorOf(amount);
    };
    if (isIzanagi)
        sealSharingan(fighter);
    // HP is set anew while CP is added to what is left: at 30 percent, maxima of 2000 HP and 1000
    // CP and 100 CP left give 600 HP and 400 CP.
    riseWith(fighter, regained(pools.max_hp, "recover_hp"),
             double(pools.current_cp) + regained(pools.max_cp, "recover_cp"), isIzanagi ? "Izanagi" : "Edo Tensei");
    fighter.fight.startRun();
}

} // namespace

void onBuffAdded(Fighter& bearer, const Effect& buff)
{
    if (!buff.is(u"samsara_barrier"))
        return;
    // Taken when the barrier is added; a new barrier replaces the older snapshot.
    ReviveState::Snapshot snapshot{bearer.health_manager.current_hp, bearer.health_manager.current_cp};
    for (const auto& skill : skillsAndTalentsOf(bearer))
        snapshot.cds.emplace_back(skill, skill->cooldown);
    bearer.revives.samsaraSnap = std::move(snapshot);
}

void checkEdoTensei(Fighter& fighter)
{
    // While a choice is pending, further checks do nothing, so one death can't use up two ways
    // back.
    if (fighter.isDead() && !fighter.revives.revivePending)
        fighter.revives.revivePending = takeRevive(fighter);
}

bool tryEdoRevive(Fighter& fighter)
{
    // Taken out before the death check, so a choice that is no longer needed is dropped and not
    // kept for a later death.
    const std::optional<Revive> revive = std::exchange(fighter.revives.revivePending, {});
    if (!revive || !fighter.isDead())
        return false;
    fighter.effects_manager.clearAllEffect();
    if (revive->kind == Revive::Samsara) {
        reviveSamsara(fighter, revive->snap);
        // False although the fighter is up again: nothing is left to wait for, whereas true means
        // that the callback will start the next run.
        return false;
    }

    // One HP keeps the fighter from counting as dead while the revival plays; finishEdoRevive sets
    // the real amount.
    fighter.health_manager.setCurrentHP(1);
    fighter.health_manager.updateHealthBar();
    const Key skillId = revive->kind == Revive::Izanagi ? IZANAGI_ID : EDO_TENSEI_ID;
    fighter.fight.field.playRevive(fighter, skillId.toString(),
                                   [&fighter, revive] { finishEdoRevive(fighter, *revive); });
    return true;
}

EffectList filterDamageBuffs(Fighter& attacker, EffectList effects)
{
    const BattleVars& vars = attacker.fight.vars;
    // Strengthening marked class_taijutsu stays only for Taijutsu skills. The weapon check comes
    // on top, so a weapon attack loses it whatever SKILL_USED_TYPE says.
    if (vars.isWeaponAttack() || vars.SKILL_USED_TYPE != Taijutsu)
        std::erase_if(effects, [](const Effect& effect) {
            return effect.is(u"taijutsu_strengthen") && effect.flag("class_taijutsu");
        });
    return effects;
}

} // namespace combat
