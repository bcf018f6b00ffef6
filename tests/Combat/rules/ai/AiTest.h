#pragma once

#include "Combat/rules/FightTest.h"
#include "Combat/rules/ai/EnemyAI.h"
#include "Combat/rules/ai/Evaluation.h"

namespace combat::ai {

// All have 280 HP and are of level 10, so that a `dmg` of 1 takes 28, which is a tenth.
struct AiTest : FightTest {
    // The next of the enemy team, with a personality that steers nothing unless the fields give one.
    EnemyModel& planner(const QString& attacks, const QString& fields = "", const QString& id = "ene_1")
    {
        EnemyModel& added =
            enemy(QString("{'enemy_ai': true, 'ai_personality': 'plain', 'enemy_hp': 280, %1 'attacks': [%2]}")
                      .arg(fields, attacks),
                  Team::Enemy, id);
        added.ai = std::make_shared<EnemyAI>(added);
        return added;
    }

    EnemyModel& opponent(int life = 280)
    {
        EnemyModel& added = enemy("{'enemy_hp': 280}", Team::Player);
        added.health_manager.current_hp = life;
        return added;
    }

    void suffers(Fighter& fighter, const QString& key)
    {
        holds(fighter, QString("{'effect': '%1', 'duration': 2}").arg(key));
    }

    static SkillMetadata skillOf(const QString& attack) { return {0, parsed(attack)}; }

    Situation situationOf(EnemyModel& actor, Fighter& target)
    {
        const Memory& memory = actor.ai->memory;
        const TeamState team = analyzeTeamState(fight.enemy_team_players);
        const TargetState state = analyzeTargetState(target);
        const CombatProfile profile = buildCombatProfile(actor, target, state, memory);
        const Intent intent = selectIntent(profile, state, team, memory);
        return {actor, target, memory, tactics, team, state, profile, intent, actor.ai->personality};
    }

    TeamTactics tactics;
};

// An attack that does nothing but that, to its user or to its target.
inline QString onSelf(const QString& key, const QString& fields = "")
{
    return QString("{%2 'is_self_skill': true, 'effects': [{'effect': '%1', 'target': 'self'}]}").arg(key, fields);
}
inline QString onTarget(const QString& key, const QString& fields = "")
{
    return QString("{%2 'effects': [{'effect': '%1', 'target': 'enemy'}]}").arg(key, fields);
}

} // namespace combat::ai
