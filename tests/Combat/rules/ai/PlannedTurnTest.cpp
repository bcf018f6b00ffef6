/*
 * Lets enemies plan their turns and checks what they choose, what the choice leaves behind and
 * when the planner declines. The helper plays queues the draws and runs a whole turn, while
 * choiceOf and lastLineOf only ask for a decision, the latter with the debug log caught by
 * KeptLog. What one decision leaves in the memory can weigh on the next, so some tests reset the
 * memory, the cooldowns or the debuffs in between.
 */
#include "Combat/rules/ai/AiTest.h"
#include "Combat/rules/ai/EnemyTurn.h"
#include "Combat/rules/ai/Utility.h"

namespace combat::ai {
namespace {

// Switches the log on for as long as it lives.
struct KeptLog {
    KeptLog()
    {
        lines.clear();
        QLoggingCategory::setFilterRules("quillmoor.ai.debug=true");
    }
    ~KeptLog()
    {
        QLoggingCategory::setFilterRules("");
        qInstallMessageHandler(former);
    }

    // Static because the message handler is a plain function pointer, whose lambda can't capture
    // the object. The lines therefore outlive a log, and the constructor clears them.
    static inline QStringList lines;
    QtMessageHandler former =
        qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) { lines << line; });
};

struct PlannedTurn : AiTest {
    // With the draws of the choice; the defender then doesn't dodge, and the blow isn't critical.
    bool plays(EnemyModel& actor, std::vector<double> draws = {})
    {
        fight.attacker_model = &actor;
        draws.insert(draws.end(), {100, 100});
        dice.fall(draws);
        return runEnemyTurn(actor);
    }

    static int choiceOf(EnemyModel& actor) { return actor.ai->decideAction().index; }
    static std::string lastLineOf(EnemyModel& actor)
    {
        const KeptLog log;
        actor.ai->decideAction();
        return log.lines.last().toStdString();
    }
};

TEST_F(PlannedTurn, OnlyAnEnemyWhoseRecordAsksForItPlans)
{
    EnemyModel& clever = planner("{'dmg': 1}");
    EXPECT_FALSE(runEnemyTurn(clever)) << "against nobody";
    // A 1 in enemy_ai won't do for true; the id ene_98 is kept out even with true, and so is an
    // enemy whose attack has an order. The two fighters added on the player's side also give
    // clever its opponents.
    EXPECT_FALSE(runEnemyTurn(enemy("{'enemy_ai': 1}", Team::Player)));
    EXPECT_FALSE(runEnemyTurn(enemy("{'enemy_ai': true}", Team::Player, "ene_98")));
    EXPECT_FALSE(runEnemyTurn(planner("{'dmg': 1, 'order': 0}")));
    EXPECT_TRUE(plays(clever));

    fight.setup.BATTLE_MODE = "EXAM";
    EXPECT_FALSE(runEnemyTurn(clever));
    EXPECT_TRUE(plays(planner("{'dmg': 1}", "'ai_exam': true,")));
}

TEST_F(PlannedTurn, TheChoiceIsCommittedAndRemembered)
{
    EnemyModel& actor = planner("{'dmg': 0.5}," + onTarget("burn", "'dmg': 1.5, 'cooldown': 3,"));
    opponent();
    Fighter& weak = opponent(100);
    ASSERT_TRUE(plays(actor));

    // 1.5 times 28 is 42. The stronger attack goes to the weaker opponent in slot 1 and starts its
    // cooldown, so the second turn below has only the first attack to choose.
    EXPECT_EQ(actor.attack_result.damage, 42);
    EXPECT_THAT(actor.curr_skill_cooldowns, testing::ElementsAre(0, 3));
    EXPECT_EQ(vars.ENEMY_TARGET, 1);
    EXPECT_EQ(fight.defender_model, &weak);
    // Each use weighs 24 and being the last skill used another 90; once skill 0 has been played
    // after it, only the 24 remain.
    EXPECT_EQ(actor.ai->memory.getRepeatPenalty(1), 24 + 90);
    const auto noted = fight.tactics[int(Team::Enemy)]->lastOn(weak.place);
    ASSERT_TRUE(noted);
    EXPECT_EQ(noted->effect, "burn");
    EXPECT_EQ(noted->turn, 1);

    ASSERT_TRUE(plays(actor));
    EXPECT_EQ(actor.ai->memory.getRepeatPenalty(1), 24);
    EXPECT_EQ(actor.ai->lookahead.evaluationCount, 5) << "counted afresh";

    ASSERT_TRUE(plays(enemy("{'enemy_ai': true}", Team::Player)));
    EXPECT_EQ(fight.defender_model, &actor);
    EXPECT_FALSE(fight.tactics[int(Team::Enemy)]) << "the other side has planned";
}

TEST_F(PlannedTurn, WithNothingReadyTheEnemyChoosesForItself)
{
    EnemyModel& actor = planner("{'dmg': 1}, {'dmg': 2}");
    opponent();
    actor.curr_skill_cooldowns = {1, 1};
    EXPECT_FALSE(runEnemyTurn(actor));
    EXPECT_THAT(lastLineOf(actor), testing::HasSubstr("Tidak ada kondisi khusus"));
}

TEST_F(PlannedTurn, WithNobodyLeftItTakesItsBestBlowAndRemembersNothing)
{
    EnemyModel& actor = planner("{'dmg': 1}, {'dmg': 9, 'type': 'purify'}, {'dmg': 2}, {'dmg': 2}");
    opponent(0);
    // The dmg of 9 belongs to an attack of type purify and is passed over; of the two equal blows
    // of 2 the earlier wins.
    EXPECT_THAT(lastLineOf(actor), testing::EndsWith("idx:2 tgt:-"));
    EXPECT_EQ(actor.ai->memory.decisionTurn, 0);
}

TEST_F(PlannedTurn, RescuesComeInTheirOrderAndBeforeAKill)
{
    Fighter& leader = planner("{}");
    EnemyModel& actor = planner(QStringList{"{'dmg': 9}", onSelf("heal"), onSelf("purify", "'is_aoe': true,"),
                                            "{'is_aoe': true, 'effects': [{'effect': 'heal'}]}",
                                            "{'effects': [{'effect': 'heal', 'target': 'master'}]}"}
                                    .join(','));
    opponent(10);
    // 97 of 280 is 34.6% and 69 is 24.6%, both low enough for a heal; the 98 and 84 further down
    // are exactly on the limits.
    leader.health_manager.current_hp = 97;
    actor.health_manager.current_hp = 69;
    suffers(leader, "stun");

    // A rescue goes on cooldown once chosen, so the next choice shows what comes after it: the
    // leader's heal, the heal for the team, the purge of the leader's stun and the actor's own
    // heal. Only then is the kill taken.
    for (const auto& [index, slot] : {std::pair{4, 0}, {3, 1}, {2, 1}, {1, 1}}) {
        const EnemyAI::Action action = actor.ai->decideAction();
        EXPECT_EQ(action.index, index);
        EXPECT_EQ(action.target, slot);
        EXPECT_TRUE(action.is_friendly_target);
        actor.curr_skill_cooldowns[index] = 1;
    }
    EXPECT_EQ(choiceOf(actor), 0);

    actor.curr_skill_cooldowns.assign(5, 0);
    leader.effects_manager.dataDebuff.clear();
    leader.health_manager.current_hp = 98;
    actor.health_manager.current_hp = 84;
    EXPECT_EQ(choiceOf(actor), 0) << "35% and 30% are no need yet";
}

TEST_F(PlannedTurn, OfTwoHealsTheSurerIsTaken)
{
    EnemyModel& actor = planner("{'effects': [{'effect': 'heal', 'target': 'self', 'chance': 90}]}," + onSelf("heal") +
                                "," + onSelf("heal"));
    opponent();
    actor.health_manager.current_hp = 10;
    EXPECT_EQ(lastLineOf(actor), "[AI] ene_1 | HP diri sendiri kritis, pakai heal | skill enemy/npc/pet idx:1 tgt:0");
}

TEST_F(PlannedTurn, DeadlyPoisonsAreShakenOffForFree)
{
    EnemyModel &purger = planner("{'dmg': 1}", "'ai_free_purify': true,"), &plain = planner("{'dmg': 1}");
    opponent();
    // The debuff texts are spliced into a record, quotes and all, so that one can bring an amount
    // along. Here slow is the mark: if it is gone, a purge took place.
    const auto purges = [&](EnemyModel& actor, const QStringList& debuffs) {
        actor.effects_manager.dataDebuff.clear();
        suffers(actor, "slow");
        for (const QString& debuff : debuffs)
            holds(actor, "{'duration': 2, 'effect': " + debuff + "}");
        actor.ai->decideAction();
        return !actor.hadEffect(u"slow");
    };
    EXPECT_TRUE(purges(purger, {"'burn'", "'poison'", "'frostbite'"}));
    EXPECT_FALSE(purges(plain, {"'burn'", "'poison'", "'frostbite'"}));
    EXPECT_FALSE(purges(purger, {"'burn'", "'poison'", "'blaze'"})) << "a blaze can't be purified";
    // A burn of 140 is half of the 280 HP and enough alone, as is one of 50 percent; without
    // amounts it takes three such debuffs.
    EXPECT_TRUE(purges(purger, {"'burn', 'amount': 140"}));
    EXPECT_FALSE(purges(purger, {"'burn', 'amount': 139"}));
    EXPECT_TRUE(purges(purger, {"'burn', 'amount': 50, 'calc_type': 'percent'"}));
}

TEST_F(PlannedTurn, TheFirstLethalSkillEndsTheSearchUnlessAllAreLogged)
{
    EnemyModel& actor = planner("{'dmg': 1.25, 'cooldown': 3}, {'dmg': 2.5}," + onSelf("protection"));
    opponent(30);
    actor.health_manager.current_hp = 10;
    // The attack of 2.5 is looked at first and kills, so one evaluation is enough, though the 35
    // of the other would also do for 30 HP.
    EXPECT_EQ(choiceOf(actor), 1);
    EXPECT_EQ(actor.ai->evaluatedSkillCount, 1);
    EXPECT_EQ(lastLineOf(actor),
              "[AI] ene_1 | LETHAL override | damage:35 targetHP:30 | skill enemy/npc/pet idx:0 tgt:0");
}

TEST_F(PlannedTurn, NearDeathItGuardsElseStunsElsePurifies)
{
    EnemyModel& actor =
        planner(QStringList{"{'dmg': 9}", onSelf("purify"), onTarget("stun"), onSelf("protection")}.join(','));
    Fighter& target = opponent();
    actor.health_manager.current_hp = 56;
    suffers(actor, "slow");
    // 760 + 35 + 55 + 35
    EXPECT_THAT(lastLineOf(actor), testing::EndsWith("SURVIVAL override | selfHP:20% score:885 | skill enemy/npc/pet "
                                                     "idx:3 tgt:0"));
    // Forgetting the logged choice keeps its repeat penalty out of the next. With protection
    // already held the stun comes up, and once the target is stunned the purify; the blow of 252
    // can't kill.
    actor.ai->memory = {};
    suffers(actor, "protection");
    EXPECT_EQ(choiceOf(actor), 2);
    suffers(target, "stun");
    EXPECT_EQ(choiceOf(actor), 1);
}

TEST_F(PlannedTurn, AKillIsSetUpByAnOpenerWhoseFollowUpIsThenPlayed)
{
    // 9 times 28 is 252, short of 280. The follow-up of 10 would do it but is cooling down, so the
    // opener, worth only 14, is played to bring it next.
    EnemyModel& actor = planner("{'dmg': 9}, {'dmg': 0.5, 'next_skill': 2}, {'dmg': 10}", "'combo_skill': true,");
    Fighter& target = opponent();
    actor.curr_skill_cooldowns[2] = 1;
    EXPECT_THAT(lastLineOf(actor), testing::HasSubstr("SETUP-KILL override | nextTurnDamage:280 targetHP:280"));
    ASSERT_TRUE(plays(actor));
    EXPECT_EQ(actor.next_skill, 2);

    actor.curr_skill_cooldowns[2] = 0;
    target.health_manager.current_hp = 1;
    // Twenty uses weigh 480 against the follow-up, so the decision falls on skill 0, yet the
    // announced blow is the one that lands.
    actor.ai->memory.usedSkillCounts[2] = 20;
    ASSERT_TRUE(plays(actor));
    EXPECT_EQ(actor.ai->memory.lastSkill, 0) << "it had decided otherwise";
    EXPECT_EQ(actor.attack_result.damage, 280);
    EXPECT_EQ(actor.next_skill, -1);
}

TEST_F(PlannedTurn, ScoresNearTheBestAreDrawnByTheirLead)
{
    const auto picked = [&](std::vector<double> scores, std::vector<double> draws) {
        Repertoire skills;
        std::vector<Evaluation> evaluated;
        // The evaluations keep pointers into skills, which would dangle if it grew and moved its
        // elements.
        skills.reserve(scores.size());
        for (const double score : scores)
            evaluated.push_back({.skill = &skills.emplace_back(int(skills.size()), Value()), .score = score});
        dice.fall(draws);
        return pickJitteredBest(evaluated, dice).score;
    };
    // A score weighs what it has above the best less 19: 19 for 100 and 9 for 90, 28 together, and
    // 50 has no part. At 81 against 100 the weight is nothing, and below zero the best is taken
    // without a draw.
    EXPECT_EQ(picked({100, 50, 90}, {18.9 / 28}), 100);
    EXPECT_EQ(picked({100, 50, 90}, {19.1 / 28}), 90);
    EXPECT_EQ(picked({81, 100}, {}), 100);
    EXPECT_EQ(picked({-5.5, -5}, {}), -5);
}

TEST_F(PlannedTurn, SleepersAreLeftAsleep)
{
    EnemyModel& actor = planner("{'dmg': 9, 'cooldown': 1}, {'is_self_skill': true, 'cooldown': 2}");
    Fighter &player = character(Team::Player), &other = opponent();
    suffers(player, "sleep");
    ASSERT_TRUE(plays(actor, {0}));
    EXPECT_EQ(fight.defender_model, &other);

    suffers(other, "sleep");
    actor.curr_skill_cooldowns = {0, 0};
    actor.ai->memory = {};
    // Both opponents sleep now, so the actor turns to its self skill. That one then cools down,
    // and the next turn is passed although the attack is ready, since it would have to strike a
    // sleeper.
    ASSERT_TRUE(plays(actor, {1, 0}));
    EXPECT_TRUE(actor.attack_result.self_target);
    EXPECT_THAT(actor.curr_skill_cooldowns, testing::ElementsAre(0, 2));

    const int turns = fight.agility_bar_manager.turns;
    dice.fall({0});
    ASSERT_TRUE(runEnemyTurn(actor));
    EXPECT_GT(fight.agility_bar_manager.turns, turns) << "with nothing for itself it passes";
    EXPECT_THAT(actor.curr_skill_cooldowns, testing::ElementsAre(0, 2));
    EXPECT_EQ(vars.ENEMY_TARGET, 1);
}

TEST_F(PlannedTurn, AFriendlyTurnDrawsItsDefender)
{
    EnemyModel& actor = planner(onSelf("strengthen"));
    opponent(10);
    opponent(0);
    Fighter& last = opponent();
    ASSERT_TRUE(plays(actor, {1}));
    // The dead opponent isn't counted in the draw: of the two living, 0 is the first and 1 the
    // last.
    EXPECT_EQ(fight.defender_model, &last);
    EXPECT_EQ(actor.ai->memory.previousTarget, std::nullopt);
    EXPECT_EQ(actor.ai->memory.turnsSinceSetup, 0);
}

} // namespace
} // namespace combat::ai
