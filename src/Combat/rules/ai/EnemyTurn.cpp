/*
 * Runs a whole turn for an enemy that plans: it has the mind decide, lets a due follow-up replace
 * the chosen skill, settles on a defender and plays the attack. The mind is made on the first
 * planned turn and kept on the enemy, so its memory lasts. A false result hands the turn back to
 * the caller, and once a skill or a run has been started the result is true.
 */
#include "Combat/rules/ai/EnemyTurn.h"

#include "Combat/rules/ai/EnemyAI.h"
#include "Combat/rules/ai/Utility.h"
#include "Combat/rules/fighters/Creature.h"

namespace combat {
namespace {

// The jounin exam's changing boss and enemies with a fixed rotation keep to their own ways.
bool plansItsTurns(const EnemyModel& enemy)
{
    const Value attacks = enemy.attacks();
    if (enemy.info["enemy_ai"] != Value(true) || !attacks.isList() || attacks.isEmpty())
        return false;
    if (enemy.player_identification == u"ene_98" || !attacks[0]["order"].isMissing())
        return false;
    return enemy.fight.setup.BATTLE_MODE != BattleVars::EXAM_MATCH || enemy.info["ai_exam"] == Value(true);
}

// A follow-up that is due and ready goes before whatever was decided.
const ai::SkillMetadata* takePendingCombo(EnemyModel& enemy)
{
    if (!enemy.info["combo_skill"].toBool() || !enemy.isReady(enemy.next_skill))
        return nullptr;
    // The pending follow-up is cleared as it is taken, so that it is not played twice; playPlanned
    // may then set a new one.
    return &enemy.ai->skills[std::exchange(enemy.next_skill, -1)];
}

// A friendly action needs a defender too, and a sleeper is left asleep while there is anybody else.
const Fighter& defenderFor(const EnemyAI::Action& action, const Fighters& opponents, Dice& dice)
{
    // Without a target slot 0 is tried, which exists because runEnemyTurn has already turned away
    // an empty side.
    if (!action.is_friendly_target)
        if (const Fighter& wanted = *opponents[action.target.value_or(0)]; !wanted.isAsleep())
            return wanted;
    const Fighters targets = ai::worthStriking(opponents);
    return *(targets.empty() ? opponents[0] : targets[dice.indexIn(targets.size())]);
}

const ai::SkillMetadata* pickReadySelfSkill(const EnemyModel& enemy)
{
    std::vector<const ai::SkillMetadata*> ready;
    for (const ai::SkillMetadata& skill : enemy.ai->skills)
        if (skill.is_self_skill && enemy.isReady(skill.index))
            ready.push_back(&skill);
    return ready.empty() ? nullptr : ready[enemy.fight.dice.indexIn(ready.size())];
}

void playPlanned(EnemyModel& enemy, const ai::SkillMetadata& skill, const Fighter& defender)
{
    // A skill that names a follow-up replaces the pending one. A skill that names none clears it
    // only if it was itself the pending one, so with 3 pending, playing 1 leaves 3 in place.
    if (!skill.attack["next_skill"].isMissing())
        enemy.next_skill = skill.next_skill;
    else if (enemy.next_skill == skill.index)
        enemy.next_skill = -1;
    const Value attack = enemy.takeAttack(skill.index);
    enemy.fight.vars.targetOf(enemy.place.team) = defender.place.slot;
    enemy.fight.aimAtTarget(enemy.place.team);
    enemy.applyAttack(attack);
}

} // namespace

bool runEnemyTurn(EnemyModel& enemy)
{
    Fight& fight = enemy.fight;
    const Team otherSide = otherThan(enemy.place.team);
    if (!plansItsTurns(enemy) || fight.team(otherSide).empty())
        return false;

    fight.tactics[int(otherSide)].reset(); // a team's notes last until the other side plans
    if (!enemy.ai)
        enemy.ai = std::make_shared<EnemyAI>(enemy);
    const EnemyAI::Action action = enemy.ai->decideAction();
    const ai::SkillMetadata* skill = &enemy.ai->skills[action.index];
    // The fallback may name an attack that is still cooling down, and such a decision is not
    // played.
    if (!enemy.isReady(action.index)) {
        qCInfo(ai::aiLog).nospace() << "invalid decision type=-1 index=" << action.index;
        return false;
    }

    if (const ai::SkillMetadata* followUp = takePendingCombo(enemy))
        skill = followUp;
    const Fighter& defender = defenderFor(action, fight.team(otherSide), fight.dice);
    // Striking would hit a sleeper here, so only a skill used on oneself will do. If none is ready
    // the pointer becomes null and the enemy starts to run instead.
    if (!skill->is_self_skill && defender.isAsleep())
        skill = pickReadySelfSkill(enemy);

    if (skill)
        playPlanned(enemy, *skill, defender);
    else
        fight.startRun();
    return true;
}

} // namespace combat
