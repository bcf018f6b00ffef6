/*
 * Plays one whole turn for a fighter without a player's choice. takeAutoTurn tries to recharge
 * first, then a skill, either from the saved order or by chance, and last a fallback. Skills reach
 * the steps as candidates, which are checked by autoReady and played by autoUse through the same
 * ActionsManager calls that take a Trigger. The place in the saved order and the last skills
 * chosen live with the caller, behind references in AutoHabits, so they carry over from one turn
 * to the next.
 */
#include "Combat/rules/actions/AutoTurn.h"

#include "Combat/rules/Fight.h"
#include "Combat/rules/fighters/CharacterModel.h"

namespace combat {
namespace {

// One automatic turn. Its steps answer whether the turn has been used.
class AutoTurn {
public:
    AutoTurn(CharacterModel& fighter, const AutoHabits& habits)
        : habits(habits), fighter(fighter), actions(fighter.actions_manager), pools(fighter.health_manager)
    {
    }

    bool chargesWhenLow()
    {
        // Charging starts strictly below a tenth of the maximum: with 500, 49 charges and 50
        // doesn't. A maximum of 0 would make the comparison meaningless, so it is ruled out first.
        if (pools.max_cp <= 0 || pools.current_cp * 10.0 >= pools.max_cp || autoRestricted())
            return false;
        fighter.fight.controls.stopTurnTimer();
        actions.onChargeUsed(Trigger::Plain);
        return true;
    }

    // A step that can't be used now is passed over.
    bool follows(const QStringList& order)
    {
        // One round at most, starting at the saved step. With four steps and autoPtr 3 the order
        // tried is 3, 0, 1, 2. The remainder also brings a pointer left from a longer order back
        // into range.
        for (int tried = 0; tried < order.size(); ++tried) {
            const int step = int((habits.autoPtr + tried) % order.size());
            if (const std::optional<Candidate> candidate = autoResolve(order[step]);
                candidate && autoReady(*candidate) && autoUse(*candidate)) {
                // The next search begins behind the step that was used, not behind the one where
                // this search began. If no step works, the pointer stays where it was.
                habits.autoPtr = int((step + 1) % order.size());
                return true;
            }
        }
        return false;
    }

    // Talents and sage skills come first, and of each kind those that it hasn't just used.
    bool choosesItself(std::vector<const Skill*>& recent)
    {
        std::vector<Candidate> priority, normal;
        for (const Candidate& candidate : autoAllSlots())
            if (autoReady(candidate))
                (candidate.kind == Talent || candidate.kind == Senjutsu ? priority : normal).push_back(candidate);

        // After the shuffle, skills not in `recent` move to the front, and the stable partition
        // keeps the shuffled order within both parts. Recent ones are only put back, not dropped,
        // so a fighter with a single usable skill can repeat it. A recent talent still comes
        // before a fresh equipped skill, as the pools are joined afterwards.
        for (std::vector<Candidate>* pool : {&priority, &normal}) {
            autoShuffle(*pool);
            std::ranges::stable_partition(
                *pool, [&](const Candidate& candidate) { return std::ranges::count(recent, candidate.skill) == 0; });
        }
        priority.insert(priority.end(), normal.begin(), normal.end());
        for (const Candidate& candidate : priority) {
            if (!autoUse(candidate))
                continue;
            recent.push_back(candidate.skill);
            if (recent.size() > 2)
                recent.erase(recent.begin());
            return true;
        }
        return false;
    }

    // An exceptional turn without anything to use stays with the player.
    void fallsBack()
    {
        // Chaos has to be asked about first, since autoRestricted() is also true for it and would
        // leave the turn unplayed.
        if (fighter.IS_CHAOS) {
            fighter.handleChaos();
        } else if (!autoRestricted()) {
            fighter.fight.controls.stopTurnTimer();
            actions.onWeaponAttack(Trigger::Plain);
        }
    }

private:
    enum Kind { Class, Equipped, Talent, Senjutsu };
    struct Candidate {
        Kind kind;
        int idx; // in the list of its kind
        const Skill* skill;
    };

    std::vector<Candidate> autoAllSlots() const
    {
        std::vector<Candidate> all;
        // Empty places are left out, but idx remains the position in the original list, because
        // the use methods take that index.
        const auto add = [&](Kind kind, const Skills& skills) {
            for (int idx = 0; idx < std::ssize(skills); ++idx)
                if (skills[idx])
                    all.push_back({kind, idx, skills[idx].get()});
        };
        add(Class, {actions.class_skill});
        add(Equipped, actions.character_skills_mc);
        add(Talent, actions.character_talent_skills_mc);
        add(Senjutsu, actions.character_senjutsu_skills_mc);
        return all;
    }

    std::optional<Candidate> autoResolve(const QString& entry) const
    {
        // An entry is "C" for the class skill, or a letter and an id: "T:skill_1029" gives prefix
        // "T" and id "skill_1029". A prefix other than S or T is looked up among the sage skills.
        // A skill the fighter doesn't have gives no candidate.
        const QString prefix = entry.section(':', 0, 0), id = entry.section(':', 1);
        const Kind kind = entry == u"C" ? Class : prefix == u"S" ? Equipped : prefix == u"T" ? Talent : Senjutsu;
        for (const Candidate& candidate : autoAllSlots())
            if (candidate.kind == kind && (kind == Class || candidate.skill->id == id))
                return candidate;
        return {};
    }

    void autoShuffle(std::vector<Candidate>& pool) const
    {
        // Swaps from the end down, with one draw for each place but the first. At count 3 a draw
        // of 0.5 picks index 1. The draw must stay below 1, or the index would leave the pool.
        for (size_t count = pool.size(); count > 1; --count)
            std::swap(pool[count - 1], pool[size_t(fighter.fight.dice.random() * double(count))]);
    }

    bool autoRestricted() const { return fighter.IS_CHAOS || !actions.areWeaponAndChargeEnabled(); }

    bool autoReady(const Candidate& candidate) const
    {
        const Skill& skill = *candidate.skill;
        // These two are exempt from the restriction alone; cooldown, life and chakra are still
        // checked below.
        const bool isExceptional = (candidate.kind == Class && skill.id == SENSOR_CLASS) ||
                                   (candidate.kind == Talent && skill.id == EXCEPTIONAL_TALENT);
        // A life cost equal to the life left is refused as well: with 100 left, a cost of 99
        // passes and 100 doesn't.
        if (!skill.isReady() || !actions.isEnabled(skill) || (autoRestricted() && !isExceptional) ||
            (candidate.kind == Class && !actions.can_use_class_skill) || actions.lifeCostOf(skill) >= pools.current_hp)
            return false;
        return candidate.kind == Senjutsu ? pools.hasEnoughSPForSkill(skill.skill_info)
                                          : pools.hasEnoughCPForSkill(skill.skill_info);
    }

    // A refusal may have handed the turn to another action, so what counts is whether it is still open.
    bool autoUse(const Candidate& candidate)
    {
        fighter.fight.controls.stopTurnTimer();
        switch (candidate.kind) {
        case Class: actions.onUseClassSkill(Trigger::Plain); break;
        case Equipped: actions.onUseSkill(candidate.idx, Trigger::Plain); break;
        case Talent: actions.useTalentSkill(candidate.idx, Trigger::Plain); break;
        case Senjutsu: actions.useSenjutsuSkill(candidate.idx, Trigger::Plain); break;
        }
        return !fighter.fight.vars.IS_CHOOSING;
    }

    const AutoHabits& habits;
    CharacterModel& fighter;
    ActionsManager& actions;
    HealthManager& pools;
};

} // namespace

void takeAutoTurn(CharacterModel& fighter, const AutoHabits& habits)
{
    AutoTurn turn(fighter, habits);
    // The order of the conditions is the order of play: once a step reports the turn as used, the
    // later ones aren't called.
    if (!turn.chargesWhenLow() &&
        !(habits.order.isEmpty() ? turn.choosesItself(habits.recent) : turn.follows(habits.order)))
        turn.fallsBack();
}

} // namespace combat
