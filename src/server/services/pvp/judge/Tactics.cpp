/*
 * Plays a villager's turn: it rates each skill that could be used and the plain blow, then tries
 * them from the best down. The moves go through the same methods of the duel that serve any
 * chooser, so the rules can refuse them. What was accepted goes into the memory, which the next
 * rating reads.
 */
#include "server/services/pvp/judge/Tactics.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/ai/Choices.h"
#include "Combat/rules/flow/SkillHits.h"
#include "server/services/pvp/judge/ActionBar.h"

namespace server::judge {

using namespace combat;

namespace {

// Below zero, so that neither can be mistaken for a position on the bar.
constexpr int weapon = -1, charge = -2; // for the memory, which knows skills by their place
constexpr double worthOfVictory = 1000;
constexpr double worthOfPlainBlow = 160; // by a skill: a boss has more time to prepare, and thinks less of it

double damageOf(const CharacterModel& self, const Skill& skill, const Fighter& target)
{
    const Value& record = skill.skill_info;
    if (skill.id == SURPRISE_ATTACK_CLASS)
        return surpriseAttackDamage(self.getLevel(), target);
    // A talent's damage is for each level: 12 at level 30 makes 360. Other skills have a fixed
    // number.
    if (skill.kind() == Skill::Kind::Talent)
        return record["talent_skill_damage"].toNumber() * self.getLevel();
    return record["skill_damage"].orElse(record["damage"]).toNumber();
}

Value effectsOf(const CharacterModel& self, const Skill& skill)
{
    const Value own = skill.skill_info["effects"];
    return own.isList() ? own : self.fight.tables.SkillBuffs.getSkillBuff(skill.id)["skill_effect"];
}

} // namespace

// All are rated as the rules rate an enemy's attacks, whose damage counts in plain blows.
std::vector<Tactics::Option> Tactics::optionsOf(CharacterModel& self, Fighter& target) const
{
    const ai::CombatProfile profile = ai::buildCombatProfile(self, target, ai::analyzeTargetState(target), memory);
    const Value item = self.fight.tables.Library.getItemInfo(self.character_manager.getWeapon());
    // At least 1, since all damage is divided by it.
    const double plainBlow = std::max(1.0, item["item_damage"].toNumber());

    std::vector<Option> options;
    // With a plain blow of 50, a skill of 150 is rated with a dmg of 3. One whose damage reaches
    // the target's current HP gets worthOfVictory on top.
    const auto weigh = [&](int index, const QString& id, double damage, const Value& effects, bool isPaidFor) {
        const ai::SkillMetadata attack(index, Value::record({{"dmg", damage / plainBlow}, {"effects", effects}}));
        // A skill without damage is pointless while its effect is still active on either fighter.
        if (damage == 0 && (attack.isActiveOn(self) || attack.isActiveOn(target)))
            return;
        double worth = ai::scoreCandidatePrepass(attack, profile, memory);
        if (index != weapon)
            worth += worthOfPlainBlow * attack.damage;
        if (damage >= target.health_manager.current_hp)
            worth += worthOfVictory;
        options.push_back({index, id, isPaidFor, worth});
    };
    const ActionsManager& actions = self.actions_manager;
    const Skills bar = barOf(self);
    // A skill that would cost the villager its last HP is left out. One that it can't pay for
    // stays in, marked, because takeTurn may charge for it.
    for (int index = 0; index < std::ssize(bar); ++index)
        if (const Skill& skill = *bar[index]; skill.isReady() && actions.isEnabled(skill) &&
                                              actions.lifeCostOf(skill) < self.health_manager.current_hp)
            weigh(index, skill.id, damageOf(self, skill, target), effectsOf(self, skill), canPayFor(self, skill));
    // The blow is always an option, so the list is never empty. As the sort is stable, it comes
    // after skills of equal worth.
    weigh(weapon, "weapon", plainBlow, Value::list(), true);
    std::ranges::stable_sort(options, std::greater(), &Option::worth);
    return options;
}

// It charges for what it would rather do, and takes the next best where it is refused.
void Tactics::takeTurn(Duel& duel)
{
    // There must be a chooser, so this is for when goOn has answered Need::Choice.
    CharacterModel& self = *duel.chooser();
    Fighter& target = *self.fight.targetOf(self.place.team);
    for (const auto& [index, id, isPaidFor, worth] : optionsOf(self, target)) {
        const QString refusal = !isPaidFor ? duel.charge() : id == u"weapon" ? duel.strike() : duel.useSkill(id);
        // An empty answer means that the move was taken. Where it charged, the memory gets the
        // charge and not the skill it is for.
        if (refusal.isEmpty())
            return memory.recordActionMemory(self, isPaidFor ? index : charge, &target);
    }
    duel.pass();
}

} // namespace server::judge
