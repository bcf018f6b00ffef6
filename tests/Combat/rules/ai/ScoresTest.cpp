/*
 * Pins down in numbers what the AI thinks a skill is worth. The earlier tests set a fighter
 * against an opponent, evaluate one skill through expectScore, and compare both the breakdown into
 * terms and the sum. The later ones ask a single Scorer term through termOf, or a Lookahead
 * directly. What ties them together is the look-ahead's budget of six examinations: a Lookahead
 * that is passed on has less left after each question, so the expected values depend on the order
 * in which the terms ask as well as on their weights.
 */
#include "Combat/rules/ai/AiTest.h"
#include "Combat/rules/ai/Scorer.h"

namespace combat::ai {
namespace {

struct AiScores : AiTest {
    // That of the first skill that a decision evaluates.
    void expectScore(EnemyModel& actor, int index, Fighter& target, const Breakdown& expected, double sum)
    {
        Lookahead lookahead;
        const Evaluation got = evaluateSkillAction(actor.ai->skills[index], situationOf(actor, target), lookahead);
        using Terms = std::array<double, 16>;
        // The cast compiles only while Breakdown is trivially copyable and exactly as large as 16
        // doubles, so a term added there stops the build here until Terms is widened. A mismatch
        // is reported by its position in the array, not by the member's name. A term that a test
        // leaves out of its braces is expected at its default.
        EXPECT_THAT(std::bit_cast<Terms>(got.breakdown),
                    testing::Pointwise(testing::DoubleNear(1e-4), std::bit_cast<Terms>(expected)));
        // The sum is not a plain total of the listed numbers: risk is held as a positive number
        // and subtracted. In the stun test the other terms make 389.844, and 389.844 - 410 =
        // -20.156.
        EXPECT_NEAR(got.score, sum, 1e-3);
    }

    // One term, with all of the look-ahead to itself.
    static double termOf(auto term, const SkillMetadata& skill, const Situation& situation)
    {
        // With one budget for several calls, the skills late in a list would find it spent and
        // score lower than the early ones.
        Lookahead lookahead;
        Scorer scorer(skill, situation, lookahead);
        return (scorer.*term)();
    }
};

TEST_F(AiScores, APlainBlowLeavesNoLookAheadForTheNextCandidate)
{
    EnemyModel& actor = planner("{'dmg': 1}, {'dmg': 2}");
    Fighter& target = opponent();
    // A blow is worth its damage × 180 / the target's HP: 'dmg': 1 deals 28, and 28 × 180 / 280 =
    // 18. The same rule turns the 38.64 of the next test into 24.84, and the burn's 1.33 against
    // 70 HP into 3.42.
    expectScore(actor, 0, target, {.immediate = 18, .lookahead = 32, .two_turn = 16 + 11, .intent_score = -20}, 57);

    Lookahead shared;
    // This spends the shared budget. Skill 0 then keeps its 18 and -20, which need no look-ahead,
    // but loses the 32 of lookahead and the 16 + 11 of two_turn, so its 57 becomes -2.
    evaluateSkillAction(actor.ai->skills[1], situationOf(actor, target), shared);
    EXPECT_NEAR(evaluateSkillAction(actor.ai->skills[0], situationOf(actor, target), shared).score, 18 - 20, 1e-9);
}

// It adds 56 × 0.6 × 1.15, which is worth 24.84. The third time that this is asked, the sixth examination is spent
// between the question and its check, which leaves 35%.
TEST_F(AiScores, ABuffIsWorthWhatItAddsToTheNextBlow)
{
    // The blow that gains is skill 0's, 2 × 28 = 56, and the 0.6 is the amount of 60. The 'dmg': 9
    // of the buff itself does not enter that figure.
    EnemyModel& actor = planner(R"({'dmg': 2}, {'is_self_skill': true, 'dmg': 9, 'cooldown': 5,
        'effects': [{'effect': 'strengthen', 'target': 'self', 'amount': 60, 'duration': 2}]})");
    expectScore(actor, 1, opponent(),
                {.immediate = 165 + 0.9 * 24.84,
                 .strategic = 55 + 24.84,
                 .combo = 80,
                 .timing = 35,
                 .lookahead = 32 + 120 + 24,
                 .expected_value = 24.84 * 0.35 * 0.35,
                 .intent_score = 55},
                616.239);
}

// It adds 56 × 0.2 × 1.35 × 0.5, which is worth 4.86. Six terms take an examination each.
TEST_F(AiScores, ADebuffIsWorthWhatTheNextBlowMakesOfIt)
{
    // The 0.2 is the amount of 20, and the 0.5 is the chance of 50: a debuff that lands half of
    // the time is worth half.
    EnemyModel& actor = planner(R"({'dmg': 2}, {'cooldown': 4,
        'effects': [{'effect': 'weaken', 'target': 'enemy', 'amount': 20, 'duration': 3, 'chance': 50}]})");
    expectScore(actor, 1, opponent(),
                {.immediate = 140 + 0.75 * 4.86,
                 .strategic = 110 + 4.86,
                 .combo = 20,
                 .timing = -45,
                 .lookahead = 176,
                 .burst = 0.8 * 4.86,
                 .expected_value = 4.86 * 0.5 * 0.4,
                 .intent_score = 55},
                469.365);
}

TEST_F(AiScores, AnOpenerCountsItsFollowUpAndTheChakraThatThisWouldLack)
{
    // next_skill is an index into this same list, so the 1 points at the blow with 'dmg': 3.
    EnemyModel& actor =
        planner("{'dmg': 1, 'next_skill': 1, 'cooldown': 3, 'cp_cost': 900}, {'dmg': 3, 'cp_cost': 200}");
    expectScore(actor, 0, opponent(),
                {.immediate = 18,
                 .combo = 80 + 48,
                 .timing = 35,
                 .lookahead = 48 + 120 + 36 + 48,
                 .two_turn = 24 + 16.5 + 27,
                 .resource = -95 - 45 + 25,
                 .intent_score = 55},
                440.5);
}

TEST_F(AiScores, AHealIsWorthTheRiskOfDying)
{
    EnemyModel& actor = planner("{'dmg': 1}," + onSelf("heal", "'cooldown': 5,"));
    // Set before expectScore, which takes the situation from the fighter as it stands. Unhurt, the
    // same heal would draw the -130 that FollyIsPunished expects.
    actor.health_manager.current_hp = 56;
    expectScore(actor, 1, opponent(),
                {.immediate = 0.8 * 180,
                 .timing = 120 - 45,
                 .lookahead = 16,
                 .two_turn = 8 + 5.5,
                 .survival_risk = 140 * (0.5 + 0.35),
                 .intent_score = 70},
                437.5);
}

// The burn adds 14 × 0.16 × 0.95 × 0.5 × 1.25, which of 70 HP is worth 3.42.
TEST_F(AiScores, AStunIsWastedOnOneWhoIsStunnedAndBlessed)
{
    EnemyModel& actor = planner(R"({'dmg': 1, 'cooldown': 4, 'effects': [{'effect': 'stun', 'target': 'enemy',
        'chance': 50}, {'effect': 'burn', 'target': 'enemy'}]}, {'dmg': 0.5})");
    Fighter& target = opponent(70);
    suffers(target, "stun");
    suffers(target, "vulnerable");
    holds(target, "{'effect': 'bless', 'type': 'Buff', 'duration': 2}");
    expectScore(actor, 0, target,
                {.immediate = 72 + 45 + 25 + 25,
                 .combo = 20,
                 .risk = 140 + 120 + 150,
                 .lookahead = 176 * 0.8,
                 .burst = 90 + 48 + 0.8 * 3.42,
                 .expected_value = -24 + 3.42 * 0.45 * 0.5 * 0.4 + 45,
                 .two_turn = 16 + 11 + 18,
                 .team_coordination = -120,
                 .intent_score = 70,
                 .anti_stupid = -150 + 55},
                -20.156);
}

// It adds 56 × 0.26 × 1.55 × 1.35 × 1.25, which is worth 24.48225.
TEST_F(AiScores, AGuardForTheTeamCountsThoseWithoutABuff)
{
    EnemyModel& actor = planner(R"({'dmg': 2}, {'is_self_skill': true, 'is_aoe': true, 'cooldown': 5,
        'effects': [{'effect': 'protection', 'target': 'self', 'amount': 40, 'duration': 4}]})");
    // Gives the actor an ally. The 2 in 2 × 18 is the two of them, neither of whom holds a buff.
    planner("{'dmg': 1}");
    actor.health_manager.current_hp = 112;
    expectScore(actor, 1, opponent(),
                {.immediate = 100 + 0.9 * 24.48225,
                 .strategic = 95 + 24.48225,
                 .lookahead = 176,
                 .expected_value = 24.48225 * 0.35 * 0.35 + 100 * 1.55 * 0.6,
                 .team_coordination = 30 + 2 * 18,
                 .intent_score = 55},
                634.515);
}

// Its own skill won't be ready, and costs no examination. The ally's take four, the first death risk gets the two that
// are left, and the second finds no danger.
TEST_F(AiScores, TheTeamIsExaminedBeforeTheThreatAndTheThreatTwice)
{
    EnemyModel& actor = planner("{'cooldown': 3, 'effects': [{'effect': 'burn'}, {'effect': 'heal'}]}");
    // The blow that counts comes last, so it takes all four examinations to find it: 2 × 28 = 56
    // of the target's 280 HP is the 0.2 in team_coordination.
    planner("{'dmg': 1}, {'dmg': 1}, {'dmg': 1}, {'dmg': 2}");
    // With two examinations left, 'dmg': 1 and 'dmg': 3 are seen and 'dmg': 9 is not. That is why
    // the risk is 0.3 and no higher.
    Fighter& target = enemy("{'enemy_hp': 280, 'attacks': [{'dmg': 1}, {'dmg': 3}, {'dmg': 9}]}", Team::Player);
    expectScore(actor, 0, target,
                {.immediate = 60,
                 .strategic = 110,
                 .lookahead = 120,
                 .team_coordination = 0.2 * 90,
                 .survival_risk = 140 * 0.3,
                 .intent_score = 55,
                 .anti_stupid = -130},
                275);
}

TEST_F(AiScores, EachIntentAndPersonalityHasItsLeanings)
{
    // The order here is that of the columns below: blow, heal, strengthen, protection, disperse,
    // stun, burn. A skill added to the list needs a value in every row.
    const QStringList skills = {"{'dmg': 1}",         onSelf("heal"),   onSelf("strengthen"), onSelf("protection"),
                                onTarget("disperse"), onTarget("stun"), onTarget("burn")};
    Fighter& target = opponent();
    suffers(target, "protection");
    Situation situation = situationOf(planner("{}"), target);
    const auto leanings = [&](auto term) {
        std::vector<double> all;
        for (const QString& skill : skills)
            all.push_back(termOf(term, skillOf(skill), situation));
        return all;
    };

    const std::pair<Intent, std::vector<double>> intents[] = {
        {Intent::Aggressive, {45, -55, 0, 0, 0, 0, 0}}, {Intent::Defensive, {0, 70, -45, 70, 0, 45, 0}},
        {Intent::Setup, {-20, 0, 55, 55, 0, 0, 55}},    {Intent::BurstReady, {70, 0, 0, 0, 0, 0, 35}},
        {Intent::Control, {0, 0, 0, 0, 0, 70, 30}},
    };
    for (const auto& [intent, expected] : intents) {
        situation.intent = intent;
        EXPECT_EQ(leanings(&Scorer::scoreIntentAlignment), expected) << nameOf(intent).toStdString();
    }

    // Changed only after the intents, which are measured with the profile that situationOf took.
    // The personalities all see a fighter at 30% of its HP.
    situation.profile.self_hp_ratio = 0.3;
    // Case matters in these names: "healer" has leanings, while "Healer" matches none and gives 0
    // for every skill.
    const std::pair<const char*, std::vector<double>> personalities[] = {
        {"berserker", {45, -40, 20, 0, 0, 0, 0}}, {"guardian", {-25, 45, 0, 45, 0, 0, 0}},
        {"tactician", {0, 0, 35, 0, 25, 0, 35}},  {"trickster", {-15, 0, 0, 0, 45, 45, 45}},
        {"healer", {-20, 55, 0, 0, 0, 0, 0}},     {"Healer", {0, 0, 0, 0, 0, 0, 0}},
    };
    for (const auto& [personality, expected] : personalities) {
        situation.personality = personality;
        EXPECT_EQ(leanings(&Scorer::scorePersonalityModifier), expected) << personality;
    }
}

TEST_F(AiScores, FollyIsPunished)
{
    EnemyModel& actor = planner("{}");
    Fighter& target = opponent();
    // Takes the situation anew on each call, so that the HP and effects changed between the
    // expectations count.
    const auto folly = [&](const QString& skill) {
        return termOf(&Scorer::scoreAntiStupidRules, skillOf(skill), situationOf(actor, target));
    };
    EXPECT_EQ(folly(onSelf("heal")), -130) << "unhurt";

    target.health_manager.current_hp = 10;
    target.health_manager.max_hp = 100;
    // 2.4 × 28 = 67.2 and 2.5 × 28 = 70 both fell a target with 10 HP, which earns the 55. Only
    // the second is strong enough to be spared the 50.
    EXPECT_EQ(folly("{'dmg': 2.4}"), 55 - 50) << "far more than it takes";
    EXPECT_EQ(folly("{'dmg': 2.5}"), 55) << "a finisher may";

    actor.health_manager.current_hp = 28;
    suffers(actor, "strengthen");
    // The three penalties add up to -340. Protection at the same 28 HP draws none of them, so
    // being near death is not punished in itself.
    EXPECT_EQ(folly(onSelf("strengthen")), -150 - 130 - 60) << "about to die, held already, and short";
    EXPECT_EQ(folly(onSelf("protection")), 0);
}

TEST_F(AiScores, APlanFavoursWhatFollowsFromIt)
{
    EnemyModel& actor = planner("{'dmg': 1}," + onSelf("strengthen") + "," + onTarget("stun", "'next_skill': 0,"));
    Fighter &target = opponent(), &other = opponent();
    Memory& memory = actor.ai->memory;
    // Plays two turns in small: chosen is entered as the plan against target, preparePlan then
    // meets next, and skill 0 is scored against next. The memory is wiped first to keep one call's
    // plan out of the following one. Afterwards it tells of the last call only, so
    // planAbandonReason has to be checked straight after the call that it belongs to.
    const auto blowAfter = [&](int chosen, Fighter& next) {
        memory = {};
        memory.updatePlan(actor.ai->skills[chosen], Intent::Aggressive, target);
        memory.preparePlan(next);
        return termOf(&Scorer::scorePlanningMemory, actor.ai->skills[0], situationOf(actor, next));
    };
    EXPECT_EQ(blowAfter(0, target), 20 + 55);
    EXPECT_EQ(blowAfter(1, target), 20 + 65 + 60);
    EXPECT_EQ(blowAfter(1, other), 0);
    EXPECT_EQ(memory.planAbandonReason, "planned target changed or became lower priority");
    // The stun names skill 0 as its next_skill, yet having chosen it is not enough: the 45 comes
    // only once the target really is stunned.
    EXPECT_EQ(blowAfter(2, target), 20);
    suffers(target, "stun");
    EXPECT_EQ(blowAfter(2, target), 20 + 45);
}

TEST_F(AiScores, ADebuffThatTheTeamHasJustChosenIsLeftAloneForTwoTurns)
{
    EnemyModel& actor = planner(onTarget("burn"));
    planner("{'dmg': 2}");
    Fighter &target = opponent(), &other = opponent();
    const auto teamwork = [&](int turn, Fighter& on) {
        actor.ai->memory.decisionTurn = turn;
        return termOf(&Scorer::scoreTeamCoordination, actor.ai->skills[0], situationOf(actor, on));
    };
    // Burn stands between two other effects, so it is found only if the record keeps more than a
    // skill's first or last one.
    tactics.recordTacticalIntent(skillOf("{'effects': [{'effect': 'stun'}, {'effect': 'burn'}, {'effect': 'slow'}]}"),
                                 target.place, 1);
    tactics.recordTacticalIntent(skillOf("{'dmg': 1}"), target.place, 2);
    // Chosen in turn 1, the burn costs 95 in turn 3, two turns later, and nothing in turn 4. The
    // blow recorded for turn 2 does not displace it. The record goes by place, so the other
    // opponent is unaffected even in turn 3.
    EXPECT_DOUBLE_EQ(teamwork(3, target), 18 - 95);
    EXPECT_DOUBLE_EQ(teamwork(4, target), 18);
    EXPECT_DOUBLE_EQ(teamwork(3, other), 18);
}

TEST_F(AiScores, TheLookAheadSeesSixReadySkillsAndThenNothing)
{
    EnemyModel& actor = planner("{'dmg': 1}, {'dmg': 9}, {'dmg': 2}, {'dmg': 3}, {'dmg': 4}, {'dmg': 5}, {'dmg': 6},"
                                "{'dmg': 7}");
    Fighter& target = opponent();
    // The question is about the next turn, so a cooldown of 1 counts as ready and one of 2 does
    // not. The six examined are thus those with 'dmg' 1, 2, 3, 4, 5 and 6, and the 7 comes too
    // late: the best is 6 × 28 = 168.
    actor.curr_skill_cooldowns = {1, 2, 0, 0, 0, 0, 0, 0};
    Lookahead lookahead;
    EXPECT_EQ(lookahead.getBestFutureActualDamage(actor, nullptr, target), 6 * 28);
    EXPECT_EQ(lookahead.getBestFutureActualDamage(actor, nullptr, target), 0);
    // Two turns ahead the cooldown of 2 has run out, and 'dmg': 9 gives 252. It takes a new
    // Lookahead, as the one above has nothing left.
    EXPECT_EQ(Lookahead().getBestFutureActualDamageTwoTurns(actor, actor.ai->skills[0], target), 9 * 28);
}

TEST_F(AiScores, EachKindOfFighterThreatensInItsOwnWay)
{
    given("skills", "{'id': 'skill_01', 'type': '1', 'damage': 50}");
    given("skills", "{'id': 'skill_02', 'type': '1', 'damage': 70}");
    given("npc", "{'id': 'npc_1', 'level': 80, 'hp': 100, 'attacks': [{'dmg': 1.5}]}");
    // With is_static, dmg is the damage itself, cut to a whole number: 150.9 gives 150.
    EnemyModel& actor = planner("{'dmg': 150.9, 'is_static': true}", "'enemy_level': 20,");
    CharacterModel& player = character(Team::Player, {.skills = "skill_01,skill_02"});
    NpcModel& recruit = fight.addNpc("npc_1");
    const auto blowOf = [&](Fighter& fighter) {
        return Lookahead().getBestFutureActualDamage(fighter, nullptr, actor);
    };

    EXPECT_EQ(blowOf(actor), 150);
    EXPECT_EQ(blowOf(recruit), 63) << "by its target's level";
    EXPECT_EQ(blowOf(player), 70);
    // Index 1 is skill_02, which leaves the 50 of skill_01 as the best. That still holds below,
    // where 50 against 25 HP is certain death, and a disabled attacker lowers the risk only to
    // 0.9.
    player.actions_manager.character_skills_mc[1]->cooldown = 2;
    EXPECT_EQ(blowOf(player), 50);

    actor.health_manager.current_hp = 25;
    EXPECT_EQ(Lookahead().estimateDeathRisk(actor, player, {}), 1);
    EXPECT_DOUBLE_EQ(Lookahead().estimateDeathRisk(actor, player, {.enemy_disabled = true}), 0.9);
}

} // namespace
} // namespace combat::ai
