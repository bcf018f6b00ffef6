/*
 * Checks how the planner reads a fight before it chooses: what a skill is tagged as, what its
 * effects are worth, who is picked as the target and which intent follows. Records, fighters and
 * hand-made profiles go in, and tags, scores, orders or names come out, without a turn being
 * played. The sums are written out in the expectations, so a changed weight in the planner has to
 * be matched here.
 */
#include "Combat/rules/ai/AiTest.h"
#include "Combat/rules/ai/Choices.h"

namespace combat::ai {
namespace {

using AiReading = AiTest;

TEST_F(AiReading, ASkillIsTaggedByItsRecordAndItsEffects)
{
    // A finisher begins at a dmg of 2.5. The dmg of a self skill isn't counted, a null effect is
    // skipped, and next_skill makes a setup even at -1. A poison on the enemy keeps its skill from
    // being friendly though the record calls it a self skill.
    const std::tuple<QString, const char*, bool> cases[] = {
        {"{'dmg': 2.4}", "damage", false},
        {"{'dmg': 2.5, 'multi_hit': true, 'next_skill': -1}", "damage finisher aoe setup", false},
        {"{'dmg': 9, 'is_self_skill': true}", "", true},
        {"{'dmg': 1, 'effects': [null, {'effect': 'strengthen', 'target': 'self'}]}", "damage buff setup", false},
        {"{'effects': [{'effect': 'regeneration', 'target': 'master'}]}", "healing buff", true},
        {onSelf("heal"), "healing", true},
        {onSelf("meditation"), "buff", true}, // only the catalogue has these two
        {onTarget("hemorrhage"), "debuff", false},
        {onTarget("poison", "'is_self_skill': true,"), "debuff dot", false},
        {onTarget("stun"), "control", false},
        {onTarget("tickle"), "", false},
    };
    for (const auto& [attack, tags, isFriendly] : cases) {
        EXPECT_EQ(skillOf(attack).tagNames().join(' '), tags) << attack.toStdString();
        EXPECT_EQ(skillOf(attack).isFriendlyAction(), isFriendly) << attack.toStdString();
    }
}

TEST_F(AiReading, AnEffectIsWorthMoreWhereItWillTell)
{
    const CombatProfile open{.self_hp_ratio = 0.4, .enemy_cp_ratio = 0.45, .enemy_threat = 121, .pressure = 0.3};
    const CombatProfile closed{.enemy_protected = true, .enemy_disabled = true};
    // The numbers are the worth with no profile, the open one and the closed one. A protected
    // enemy lifts disperse from 40 to 140, while a stun worth 110 falls to 25 on one already
    // disabled.
    const std::tuple<QString, double, double, double> cases[] = {
        {onTarget("disperse"), 40, 40, 140},   {onTarget("stun"), 25, 110, 25},
        {onTarget("cp_drain"), 20, 80, 20},    {onTarget("weaken"), 140, 165, 35},
        {onTarget("slow"), 115, 135, 30},      {onTarget("decrease_max_cp"), 80, 115, 30},
        {onTarget("hemorrhage"), 60, 60, 25},  {onSelf("regeneration"), 45, 143, 0},
        {onSelf("bless"), 25, 80, 25},         {onSelf("cp_shield"), 140, 200, 140},
        {onSelf("strengthen"), 165, 200, 165}, {onTarget("strengthen"), 0, 0, 0},
    };
    for (const auto& [attack, unseen, whenOpen, whenClosed] : cases) {
        SCOPED_TRACE(attack.toStdString());
        EXPECT_DOUBLE_EQ(scoreUtilityEffects(skillOf(attack), nullptr), unseen);
        EXPECT_DOUBLE_EQ(scoreUtilityEffects(skillOf(attack), &open), whenOpen);
        EXPECT_DOUBLE_EQ(scoreUtilityEffects(skillOf(attack), &closed), whenClosed);
    }
}

TEST_F(AiReading, TheFirstLookAtASkillAndItsPlainWorth)
{
    const CombatProfile profile{
        .self_hp_ratio = 0.5, .target_hp_ratio = 0.3, .pressure = 0.7, .enemy_buff_count = 2, .self_debuff_count = 3};
    // Each point of dmg gives 80 and reaching several targets 25; the finisher in the first row
    // gets 120 more.
    const std::pair<QString, double> cases[] = {
        {"{'dmg': 3, 'is_aoe': true}", 240 + 25 + 120},
        {onSelf("heal"), 110},
        {onSelf("purify"), 195},
        {onTarget("disperse"), 70},
        {onTarget("stun"), 95},
        {onTarget("burn"), 85},
        {onSelf("protection"), 35 + 35},
        {onSelf("strengthen", "'next_skill': 1,"), 180},
    };
    for (const auto& [attack, score] : cases)
        EXPECT_DOUBLE_EQ(scoreCandidatePrepass(skillOf(attack), profile, {}), score) << attack.toStdString();

    const SkillMetadata sweep = skillOf("{'dmg': 1.5, 'multi_hit': true}");
    const Memory usedTwice{.usedSkillCounts = {{0, 2}}, .lastSkill = 0};
    // The sweep has index 0, so this memory is about it. Two uses weigh 48 and being the last 90,
    // 138 in all; the first look takes off half of that, the later score the whole.
    EXPECT_DOUBLE_EQ(scoreCandidatePrepass(sweep, profile, usedTwice), 145 - 69);
    EXPECT_DOUBLE_EQ(scoreSkillChoice(sweep, &profile, {}), 152.5);
    EXPECT_DOUBLE_EQ(scoreSkillChoice(sweep, nullptr, usedTwice), 36.5 - 138);
}

TEST_F(AiReading, TheTenMostPromisingReadySkillsAreCandidates)
{
    // Indexes 0 to 10 are equal, 11 is null and skipped, 12 is better, and 13, the strongest, is
    // cooling down. Twelve are left for ten places, and equals keep their order, so 9 and 10 drop
    // out.
    EnemyModel& actor = planner(QString("{'dmg': 1},").repeated(11) + "null, {'dmg': 2}, {'dmg': 9}");
    actor.curr_skill_cooldowns[13] = 1;
    std::vector<int> order;
    for (const SkillMetadata* skill : buildActionCandidates(actor, actor.ai->skills, {}, {}))
        order.push_back(skill->index);
    EXPECT_THAT(order, testing::ElementsAre(12, 0, 1, 2, 3, 4, 5, 6, 7, 8));
}

TEST_F(AiReading, TheTargetIsWhoCanBeFinishedElseTheWeakOrTheCharged)
{
    struct Standing {
        int life, chakra;
        bool sleeps = false;
    };
    // A quarter of 280 HP is 70: at that life a fighter can be finished, at 71 no longer. Sleepers
    // are passed over while somebody living is awake, and with both dead there is no target. Two
    // equals that can be finished give the second, the other equals the first.
    const std::tuple<Standing, Standing, int> cases[] = {
        {{56, 0}, {56, 0}, 1},        {{70, 0}, {71, 0}, 0},
        {{252, 100}, {140, 50}, 1},   {{140, 50}, {252, 100}, 1},
        {{84, 10}, {168, 100}, 0},    {{140, 50}, {140, 50}, 0},
        {{10, 0, true}, {280, 0}, 1}, {{10, 0, true}, {280, 0, true}, 0},
        {{0, 0}, {280, 0, true}, 1},  {{0, 0}, {0, 0}, -1},
    };
    const auto stand = [&](Fighter& fighter, Standing standing) {
        fighter.health_manager.current_hp = standing.life;
        fighter.health_manager.current_cp = standing.chakra;
        fighter.effects_manager.dataDebuff.clear();
        if (standing.sleeps)
            suffers(fighter, "sleep");
    };
    Fighter &first = opponent(), &second = opponent();
    for (int row = 0; const auto& [one, other, slot] : cases) {
        stand(first, one);
        stand(second, other);
        const Fighter* target = findRuthlessTarget(fight.character_team_players, {});
        EXPECT_EQ(target ? target->place.slot : -1, slot) << "row " << row;
        ++row;
    }
}

TEST_F(AiReading, ThePlayerIsTheTargetUnlessAnotherIsGoingDown)
{
    Fighter &player = character(Team::Player), &friendOfHis = opponent(71);
    EnemyModel& actor = planner("{}");
    Memory memory;
    const auto target = [&] { return findRuthlessTarget(fight.character_team_players, memory); };
    EXPECT_EQ(target(), &player);
    friendOfHis.health_manager.current_hp = 70;
    EXPECT_EQ(target(), &friendOfHis);

    // The friend's life doesn't change between this record and the next search, so he is passed
    // over although his 70 HP still make him the easier kill.
    memory.recordActionMemory(actor, 0, &friendOfHis);
    EXPECT_EQ(target(), &player) << "the last blow did nothing";
    memory.recordActionMemory(actor, 0, nullptr);
    EXPECT_EQ(target(), &friendOfHis) << "which a friendly turn forgets";
}

TEST_F(AiReading, ThreatAndPressureSetTheIntent)
{
    EnemyModel& actor = planner("{}");
    Fighter& target = opponent(140);
    target.health_manager.current_cp = 800;
    suffers(target, "protection");
    holds(target, "{'effect': 'reflexes', 'duration': 0}");
    const auto expect = [&](double threat, double pressure, Intent intent) {
        const Situation situation = situationOf(actor, target);
        EXPECT_NEAR(situation.profile.enemy_threat, threat, 1e-9);
        EXPECT_NEAR(situation.profile.pressure, pressure, 1e-9) << threat;
        EXPECT_EQ(nameOf(situation.intent), nameOf(intent)) << threat;
    };
    expect(76, 0.75, Intent::Setup);
    suffers(actor, "strengthen");
    expect(76, 0.75, Intent::Aggressive);

    // The memory has to be made before the lives drop, as the losses are counted from it: 56 of
    // 280 is a fifth of the actor's life, 28 a tenth of the target's. They add 24 to the threat
    // and bring the pressure to 1.
    actor.ai->memory.recordActionMemory(actor, 0, &target);
    actor.health_manager.current_hp -= 56;
    target.health_manager.current_hp -= 28;
    expect(76 + 24, 0.6 + 0.25 + 0.15, Intent::Control);
    suffers(target, "numb"); // worth inflicting like a stun, but it doesn't disable
    expect(100, 1, Intent::Control);
    suffers(target, "stun");
    suffers(target, "weaken");
    expect(100 - 35, 1, Intent::BurstReady);

    actor.health_manager.current_hp = 84;
    suffers(actor, "burn");
    holds(target, "{'effect': 'unyielding', 'type': 'Buff', 'duration': 1}");
    // The terms make 223. With the actor at 30% of its life the intent turns defensive, although
    // the target is still stunned as it was for the burst.
    expect(52 + 36 + 25 + 25 + 40 - 35 + 35 + 10 + 35, 0.75, Intent::Defensive);
}

TEST_F(AiReading, APersonalityIsWrittenOrFollowsFromTheId)
{
    // With neither field given the id alone decides; ai_profile is read where ai_personality isn't
    // there, as the guardian shows.
    EXPECT_EQ(resolvePersonality(enemy("{}", Team::Enemy, "ENE_12")), "healer");
    EXPECT_EQ(resolvePersonality(enemy("{'ai_personality': '', 'ai_profile': 'healer'}", Team::Enemy, "abc")),
              "berserker");
    EXPECT_EQ(resolvePersonality(enemy("{'ai_profile': 'guardian'}", Team::Enemy, "abc")), "guardian");
}

} // namespace
} // namespace combat::ai
