/*
 * Runs a fight between two characters as a queue of steps that stops whenever somebody must act or
 * watch. The rules call back into the overrides, which put what comes next into the queue; goOn
 * runs it until a deed is to be seen or nothing is left, and answers what the fight needs. The
 * caller then begins a turn, passes on the chooser's action or lets the deed be seen, and calls
 * goOn again.
 */
#include "server/services/pvp/judge/Duel.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/actions/Items.h"
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/flow/FollowUps.h"
#include "Combat/rules/flow/SkillHits.h"
#include "server/services/pvp/judge/ActionBar.h"

namespace server::judge {

using namespace combat;

namespace {

// Null entries and skills without a slot never match, but they count in the position: in {null, A,
// B}, B is at 2. Answers -1 if there is none.
int indexOfSkill(const Skills& skills, const QString& id)
{
    const auto found = std::ranges::find_if(
        skills, [&](const auto& skill) { return skill && skill->id == id && !skill->slot.isEmpty(); });
    return found == skills.end() ? -1 : int(found - skills.begin());
}

QString whatTakesTurnsFrom(const Fighter& fighter)
{
    for (const Effect& effect : fighter.effects_manager.getActiveEffects())
        if (effect.isActive() && (Effects::doesEffectSkipTurns(effect.key()) || effect.is(u"skip_turn")))
            return effect.name();
    return {};
}

} // namespace

Duel::Duel(const Tables& tables, const QString& background, const Side& host, const Side& enemy, Dice& dice)
    : fight({.background = background, .is_duel = true, .intel_class_animation = false}, tables, dice, *this, *this,
            *this),
      ids{host.id, enemy.id}
{
    // Characters are added here and not earlier, because the callbacks write to members that are
    // built after the fight. The host must be Team::Player and the enemy Team::Enemy, as idAt uses
    // the team as an index into ids.
    for (const auto& [team, side] : {std::pair(Team::Player, &host), std::pair(Team::Enemy, &enemy)})
        fight.addCharacter(team, QString("char_%1").arg(side->id), side->record)
            .actions_manager.init([](const QString&) { return ActionsManager::Art::Animated; });
    fight.agility_bar_manager.setupHeadsAndAgility();
    fight.startRun();
}

CharacterModel& Duel::fighter(int id) const
{
    return *fight.at({id == ids[0] ? Team::Player : Team::Enemy})->asCharacter();
}

CharacterModel& Duel::other(int id) const
{
    return fighter(id == ids[0] ? ids[1] : ids[0]);
}

std::vector<Duel::Text> Duel::takeTexts(std::optional<int> over)
{
    // Those to keep move to the front, and the range answered is the rest, in its old order. With
    // over = 7 and texts over 7, 9 and 7, the 9 stays and both others are taken. Without an id
    // nothing is kept.
    const auto taken =
        std::ranges::stable_partition(texts, [&](const Text& text) { return over && text.over != *over; });
    const std::vector<Text> answer(taken.begin(), taken.end());
    texts.erase(taken.begin(), taken.end());
    return answer;
}

// ---- What happens, and when.

Duel::Need Duel::goOn()
{
    // The last deed has been seen by now; left in place, it would keep the loop from starting.
    shown.reset();
    while (!waiting.empty() && !shown) {
        // Each step leaves the queue before it runs, since it may add further ones.
        const combat::Next next = std::move(waiting.front());
        waiting.pop_front();
        next();
    }
    // A deed goes before the winner, so that the blow that ends the fight is still seen.
    return shown ? Need::Audience : winnerId ? Need::Nothing : offered ? Need::Choice : Need::Race;
}

std::optional<QString> Duel::beginTurn(int id)
{
    const CharacterModel& actor = fighter(id);
    // Read before onAmbush, so that the name is known even if the effect ends there. isTurnOver is
    // cleared for the same call: moveHeads sets it if the turn is lost at once.
    const QString hold = whatTakesTurnsFrom(actor);
    isTurnOver = false;
    fight.agility_bar_manager.ambush = actor.place;
    fight.agility_bar_manager.onAmbush();
    return isTurnOver ? std::optional(hold) : std::nullopt;
}

// Where both fall, the last blow was the attacker's.
void Duel::endBattle(bool hostWon)
{
    // If both are dead, hostWon doesn't count: with the enemy as attacker, the enemy wins.
    const bool isDouble = fighter(ids[0]).isDead() && fighter(ids[1]).isDead();
    winnerId = isDouble ? idAt(fight.attacker_model->place) : ids[hostWon ? 0 : 1];
}

// Queues two steps. The first lands the hits and sets the deed, at which goOn stops; the second
// runs on the next goOn, when the deed has been seen. So the stats read in between already include
// the hits.
void Duel::show(Deed deed, Next hits, Next end)
{
    waiting.push_back([this, deed = std::move(deed), hits = std::move(hits)]() mutable {
        // Cleared right before the hits, so that the deed gets only the reaction that its own hits
        // cause.
        reactions = {};
        if (hits)
            hits();
        deed.reaction = reactions[deed.by == ids[0] ? 1 : 0];
        shown = std::move(deed);
    });
    waiting.push_back(std::move(end));
}

void Duel::showSkill(const CharacterModel& caster, const QString& id, Next hits, Next end)
{
    const bool isOnBar = std::ranges::any_of(barOf(caster), [&](const auto& skill) { return skill->id == id; });
    // The announced name is taken out, so that it goes with one skill only.
    show({.kind = "skill",
          .by = idAt(caster.place),
          .skillId = id,
          .skillName = std::exchange(announced, {}),
          .isOnBar = isOnBar},
         std::move(hits), std::move(end));
}

void Duel::playAnimation(Fighter& fighter, const QString& name)
{
    // A hit outweighs a dodge in either order: a skill that is dodged once and hits once counts as
    // "hit". Other animations leave no trace.
    QString& reaction = reactions[int(fighter.place.team)];
    if (name == u"hit" || (name == u"dodge" && reaction.isEmpty()))
        reaction = name;
}

void Duel::playWeaponAttack(CharacterModel& character, const QString&, int)
{
    show(
        {.kind = "weapon", .by = idAt(character.place)}, [&character] { character.handleHitFrame(); },
        [&character] { character.weaponAttackFinished(); });
}

void Duel::playCharge(CharacterModel& character)
{
    show({.kind = "charge", .by = idAt(character.place)}, {}, [&character] { character.chargeAnimationFinished(); });
}

void Duel::playTheSkillAnimation(CharacterModel& caster, const std::shared_ptr<Skill>& skill)
{
    // There is one skillHit for each entry in the list of hits: three entries, three calls. Both
    // steps hold their own pointer to the skill, which keeps it alive until it has finished.
    const auto hits = [&caster, skill] {
        skill->handleCooldown();
        for (int hits = skill->skill_info["anims"]["hit"].size(); hits > 0; --hits)
            skillHit(caster, *skill);
    };
    showSkill(caster, skill->id, hits, [&caster, skill] { skillFinished(caster, *skill); });
}

void Duel::loadFollowUp(const QString&, std::function<void(bool)> loaded)
{
    // There is nothing to load, but the answer still goes through the queue, behind the steps that
    // already wait.
    waiting.push_back([loaded = std::move(loaded)] { loaded(true); });
}

void Duel::playRevive(Fighter& fighter, const QString& skillId, Next done)
{
    showSkill(*fighter.asCharacter(), skillId, {}, std::move(done));
}

// ---- A fighter's choice.

QString Duel::attempt(const std::function<void(ActionsManager&)>& action)
{
    // An action counts as taken if it has queued a step or ended the turn. This works because goOn
    // asks for a choice only when the queue is empty. Otherwise offered stays set, so the chooser
    // may try again, and the reason is what showMessage or the action has left in refusal.
    refusal.clear();
    action(offered->actions_manager);
    if (waiting.empty() && !isTurnOver)
        return refusal.isEmpty() ? "You can't do that now." : refusal;
    offered = nullptr;
    return {};
}

QString Duel::strike()
{
    return attempt([](ActionsManager& actions) { actions.onWeaponAttack(Trigger::Click); });
}

QString Duel::charge()
{
    return attempt([](ActionsManager& actions) { actions.onChargeUsed(Trigger::Click); });
}

void Duel::pass()
{
    // The step keeps its own pointer to the actions, because offered is cleared before it runs.
    show({.kind = "dodge", .by = idAt(offered->place)}, {},
         [actions = &offered->actions_manager] { actions->onDodgeTurn(Trigger::Click); });
    offered = nullptr;
}

void Duel::loseTurn()
{
    // offered is cleared before the call, so that a turn offered during it isn't wiped out.
    std::exchange(offered, nullptr)->actions_manager.onDodgeTurn(Trigger::Click);
}

QString Duel::useSkill(const QString& id)
{
    // The first list that holds the id decides: ordinary skills, then talents, then senjutsu, and
    // only then the sage mode and the class skill. The branches that only set refusal queue
    // nothing, which attempt takes as a refusal.
    return attempt([&](ActionsManager& actions) {
        if (const int skill = indexOfSkill(actions.character_skills_mc, id); skill >= 0)
            actions.onUseSkill(skill, Trigger::Click);
        else if (const int talent = indexOfSkill(actions.character_talent_skills_mc, id); talent >= 0)
            actions.useTalentSkill(talent, Trigger::Click);
        else if (const int sage = indexOfSkill(actions.character_senjutsu_skills_mc, id); sage >= 0)
            actions.useSenjutsuSkill(sage, Trigger::Click);
        else if (id == SAGE_MODE_SKILL && actions.canUseSageMode())
            actions.useSageMode();
        else if (id == SAGE_MODE_SKILL)
            refusal = "Your SP isn't full.";
        else if (!id.isEmpty() && id == actions.class_skill_id)
            actions.onUseClassSkill(Trigger::Click);
        else
            refusal = "You didn't bring that skill.";
    });
}

void Duel::useItem(const Value& effects)
{
    CharacterModel& user = *std::exchange(offered, nullptr);
    // The effects apply before the deed is queued, so its stats show them. Nothing is refused
    // here: the turn is used up at once, and the next run starts after the scroll has been seen.
    applyItemEffects(user, effects);
    show({.kind = "scroll", .by = idAt(user.place)}, {}, [this] { fight.startRun(); });
}

} // namespace server::judge
