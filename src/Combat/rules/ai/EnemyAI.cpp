/*
 * Decides one enemy's action in stages: a free purify, a rescue of its own side, a scored choice
 * against one target, and the best plain attack when no target is found. Each decision clears the
 * look-ahead and the count of scored skills, while memory and intent carry over from turn to turn.
 * The team's notes live in the fight, so that allies can read what this enemy has just aimed at.
 * Apart from the purify, a decision is only recorded and returned; the caller plays it.
 */
#include "Combat/rules/ai/EnemyAI.h"

#include "Combat/rules/ai/Choices.h"
#include "Combat/rules/ai/Utility.h"
#include "Combat/rules/fighters/Creature.h"

namespace combat {
namespace {

ai::Repertoire repertoireOf(const EnemyModel& enemy)
{
    ai::Repertoire skills;
    // A skill's index is its place in the attack list, so the same number finds it in both. The
    // size is read before the element is added, which makes the first index 0.
    for (const Value& attack : enemy.attacks())
        skills.emplace_back(int(skills.size()), attack);
    return skills;
}

} // namespace

// The initialisers read the parameter and not the member of the same name, which is declared last
// and therefore bound last.
EnemyAI::EnemyAI(EnemyModel& enemy)
    : skills(repertoireOf(enemy)), personality(ai::resolvePersonality(enemy)), enemy(enemy)
{
}

// The first stage that has an action decides.
EnemyAI::Action EnemyAI::decideAction()
{
    lookahead = {};
    evaluatedSkillCount = 0;
    // This goes before the team is analysed, so that the stages below judge the effects that are
    // left after it.
    performForcedDotPurify();

    const ai::TeamState team = ai::analyzeTeamState(enemy.fight.team(enemy.place.team));
    if (const auto rescue = selectRescue(team))
        return *rescue;
    if (Fighter* target = ai::findRuthlessTarget(enemy.fight.team(otherThan(enemy.place.team)), memory))
        return selectAgainst(*target, team);
    return logActionDecision({.index = ai::selectBestMove(enemy, skills, nullptr, memory).index},
                             u"Tidak ada target valid, pakai fallback ofensif");
}

// It costs no turn.
void EnemyAI::performForcedDotPurify()
{
    if (enemy.info["ai_free_purify"] == Value(true) && ai::analyzeDotPressure(enemy).forcesPurify())
        enemy.effects_manager.purifyPlayer("Purify");
}

// The rows stand in order of urgency. A row that is needed but finds no ready skill gives way to
// the next: with the master at 0.3 and no ready heal for it, a lowest ratio of 0.25 still lets an
// area heal through. A rescue skips intent, plan and scoring, so the log then shows the previous
// intent and no scored skills.
std::optional<EnemyAI::Action> EnemyAI::selectRescue(const ai::TeamState& team)
{
    using ai::Kind;
    const int own = enemy.place.slot;
    // clang-format off
    const struct {
        bool isNeeded;
        ai::SkillQuery query;
        int slot;
        QStringView reason;
    } rescues[] = {
        {team.priority_hp < 0.35,      {.type = Kind::Heal, .target = u"master"}, 0,
         u"Menyelamatkan master/leader yang HP-nya kritis"},
        {team.lowest_hp < 0.3,         {.type = Kind::Heal, .areaOnly = true},    own,
         u"Memilih heal area karena HP tim rendah"},
        {team.has_disabled,            {.type = Kind::Purify, .areaOnly = true},  own,
         u"Membersihkan debuff tim dengan purify area"},
        {ai::getHPRatio(enemy) < 0.25, {.type = Kind::Heal, .target = u"self"},   own,
         u"HP diri sendiri kritis, pakai heal"},
    };
    // clang-format on
    for (const auto& rescue : rescues)
        if (rescue.isNeeded)
            if (const ai::SkillMetadata* skill = ai::findReadySkillByType(enemy, skills, rescue.query))
                return finalizeHelp(*skill, rescue.slot, rescue.reason);
    return {};
}

EnemyAI::Action EnemyAI::selectAgainst(Fighter& target, const ai::TeamState& team)
{
    const ai::TargetState state = ai::analyzeTargetState(target);
    const ai::CombatProfile profile = ai::buildCombatProfile(enemy, target, state, memory);
    // The intent has to be settled before the situation is built, since the situation takes a copy
    // of it.
    currentIntent = ai::selectIntent(profile, state, team, memory);
    memory.preparePlan(target);

    const ai::Situation situation{enemy, target, memory, tactics(), team, state, profile, currentIntent, personality};
    const auto candidates = ai::buildActionCandidates(enemy, skills, profile, memory);
    const auto chosen = ai::selectUtilityPlannedAction(candidates, situation, lookahead, evaluatedSkillCount);
    if (!chosen)
        return finalizeAttack(ai::selectBestMove(enemy, skills, &profile, memory), target,
                              u"Tidak ada kondisi khusus, pakai serangan ofensif terbaik");

    const ai::SkillMetadata& skill = *chosen->skill;
    // Only a scored choice updates the plan; neither a rescue nor the fallback above does.
    memory.updatePlan(skill, currentIntent, target);
    if (skill.isFriendlyAction())
        return finalizeHelp(skill, selectFriendlyTargetIndex(skill, team), chosen->reason);
    return finalizeAttack(skill, target, chosen->reason);
}

int EnemyAI::selectFriendlyTargetIndex(const ai::SkillMetadata& skill, const ai::TeamState& team) const
{
    if (skill.is_self_skill || skill.targetsSelf())
        return enemy.place.slot;
    // A heal goes to the member that the team analysis singled out, any other help to slot 0.
    return skill.has(ai::Tag::Healing) ? team.index : 0;
}

EnemyAI::Action EnemyAI::finalizeHelp(const ai::SkillMetadata& skill, int slot, QStringView reason)
{
    memory.recordActionMemory(enemy, skill.index, nullptr);
    return logActionDecision({.index = skill.index, .target = slot, .is_friendly_target = true}, reason);
}

EnemyAI::Action EnemyAI::finalizeAttack(const ai::SkillMetadata& skill, const Fighter& target, QStringView reason)
{
    memory.recordActionMemory(enemy, skill.index, &target);
    // Allies that plan later read this note in scoreTeamCoordination, to avoid putting the same
    // effect on the same target.
    tactics().recordTacticalIntent(skill, target.place, memory.decisionTurn);
    return logActionDecision({.index = skill.index, .target = target.place.slot}, reason);
}

EnemyAI::Action EnemyAI::logActionDecision(Action action, QStringView reason) const
{
    const QString& label = enemy.player_identification;
    qCDebug(ai::aiLog).noquote().nospace()
        << "[AI] " << label << " | " << reason << " | skill enemy/npc/pet idx:" << action.index
        << " tgt:" << (action.target ? QString::number(*action.target) : "-");
    qCInfo(ai::aiLog).noquote().nospace()
        << "[AI] " << label << " | turn:" << memory.decisionTurn << " intent:" << ai::nameOf(currentIntent)
        << " personality:" << personality << " skills:" << evaluatedSkillCount
        << " lookahead:" << lookahead.evaluationCount << " turnsSinceSetup:" << memory.turnsSinceSetup
        << " plan:" << (memory.followedPreviousPlan ? "followed" : memory.planAbandonReason);
    return action;
}

TeamTactics& EnemyAI::tactics() const
{
    // The notes are made on first use, because runEnemyTurn drops a side's notes whenever the
    // other side plans.
    std::shared_ptr<TeamTactics>& shared = enemy.fight.tactics[int(enemy.place.team)];
    if (!shared)
        shared = std::make_shared<TeamTactics>();
    return *shared;
}

} // namespace combat
