/*
 * Checks which attack enemies, NPCs and pets choose on their turn, and how cooldowns, sleeping
 * targets and effects change that choice. The helpers build creatures from short records, and
 * turnOf scripts the dice, runs one choice and returns the damage, by which a test recognises the
 * attack. Cooldowns carry over from one turnOf to the next within a test, so the order of the
 * calls matters. The fixture puts a character with a pet on the player's side; tests in which an
 * NPC or the pet has to strike add an enemy first.
 */
#include "Combat/rules/fighters/FighterTest.h"

namespace combat {
namespace {

using Draws = std::vector<double>;

struct Creatures : FighterTest {
    // The draws of a choice, and then those of the target, its dodge and the critical hit.
    static Draws aimed(Draws draws)
    {
        draws.insert(draws.end(), {0, 100, 100});
        return draws;
    }

    static Draws repeated(const Draws& draws, int times)
    {
        Draws all;
        while (times-- > 0)
            all.insert(all.end(), draws.begin(), draws.end());
        return all;
    }

    // The damage of the attack that it chooses; -1 if it passes its turn.
    int turnOf(Creature& creature, Draws draws)
    {
        const int turns = fight.agility_bar_manager.turns;
        fight.attacker_model = &creature;
        // A marker that no attack in these tests deals, so finding it untouched afterwards means
        // that the creature passed.
        creature.attack_result = {.damage = -1};
        dice.fall(std::move(draws));
        creature.getAttack();
        dice.fall({});
        // Checked on each call: the turn counter moves on exactly when no attack was chosen.
        EXPECT_EQ(fight.agility_bar_manager.turns > turns, creature.attack_result.damage == -1);
        return creature.attack_result.damage;
    }

    // Each attack does as much damage as its index, and has those fields besides.
    EnemyModel& enemyWith(const QStringList& attacks, const QString& fields = "", const QString& id = "ene_1")
    {
        QStringList records;
        // The size is read before the record is appended, so the first attack gets 0. Being
        // static, the damage isn't scaled by level and stays equal to the index.
        for (const QString& attack : attacks)
            records << QString("{%1 'is_static': true, 'dmg': %2}").arg(attack).arg(records.size());
        return enemy(QString("{%1 'attacks': [%2]}").arg(fields, records.join(',')), Team::Enemy, id);
    }

    NpcModel& npcWith(const QString& attacks)
    {
        // Follows the size of the player's team, so the id changes as the team grows and a later
        // NPC needn't share an earlier one's record.
        const QString id = QString("npc_%1").arg(fight.character_team_players.size());
        given("npc", QString("{'id': '%1', 'level': 80, 'hp': 100, 'agility': 9, 'attacks': [%2]}").arg(id, attacks));
        return fight.addNpc(id);
    }

    CharacterModel& hero = petOwner(Team::Player);
    // Has to stay below hero, because members are initialised in the order of their declaration.
    PetModel& pet = *hero.pet_model;
};

TEST_F(Creatures, AnEnemysDamageGrowsWithItsLevel)
{
    EnemyModel& foe = enemy(R"({'enemy_level': 50, 'attacks': [
        {'dmg': 1.51, 'multi_hit': true, 'effects': [{'effect': 'burn'}]}, {'dmg': 150.7, 'is_static': true}]})");
    // 1.51 times a factor of 120 is 181.2, cut to 181. The static 150.7 below is only cut to 150.
    EXPECT_EQ(turnOf(foe, aimed({0})), 181);
    EXPECT_TRUE(foe.attack_result.multi_hit && !foe.attack_result.self_target);
    EXPECT_EQ(foe.attack_result.effects.size(), 1u);
    EXPECT_EQ(fight.defender_model, &hero);
    EXPECT_EQ(turnOf(foe, aimed({1})), 150);
}

TEST_F(Creatures, ARotationKeepsItsOrderAndComesBackToWhatWasCoolingDown)
{
    // The order fields make the rotation 1, 2, 0. Attack 2 is cooling down when its place comes,
    // so 0 steps in; once ready, 2 is played next, and then the rotation runs 1, 2, 0 as written.
    // No draw is spent on the choice.
    EnemyModel& foe = enemyWith({"'order': 2,", "'order': 0,", "'order': 1,"});
    foe.curr_skill_cooldowns[2] = 3;
    for (const int expected : {1, 0, 2, 1, 2, 0})
        EXPECT_EQ(turnOf(foe, aimed({})), expected);
}

TEST_F(Creatures, AComboWaitsUntilItsFollowUpIsReady)
{
    EnemyModel& foe = enemyWith({"'next_skill': 2,", "", ""}, "'combo_skill': true,");
    foe.curr_skill_cooldowns[2] = 3;
    // Attack 0 calls for attack 2, which is still cooling down, so the draw of 1 decides the
    // second turn. On the third the follow-up is ready and overrides the same draw; after that the
    // draw counts again.
    EXPECT_EQ(turnOf(foe, aimed({0})), 0);
    EXPECT_EQ(turnOf(foe, aimed({1})), 1);
    EXPECT_EQ(turnOf(foe, aimed({1})), 2);
    EXPECT_EQ(turnOf(foe, aimed({1})), 1);
}

TEST_F(Creatures, PrioritySetsAreUsedUpInOrder)
{
    // The sets number attacks from one: 2 and 3 are those with damage 1 and 2, 4 is the one with
    // damage 3, and 77 matches none. A cooldown of 9 keeps each used attack out for the rest of
    // the test, which leaves attack 0 for the last turn.
    EnemyModel& foe = enemyWith({"", "'cooldown': 9,", "'cooldown': 9,", "'cooldown': 9,"},
                                "'priority': {'1': [2, 3], '2': [77, 4]},");
    EXPECT_EQ(turnOf(foe, aimed({0, 1})), 2);
    EXPECT_EQ(turnOf(foe, aimed({0, 1, 0})), 1);
    EXPECT_EQ(turnOf(foe, aimed({0, 0, 0, 0, 0})), 3);
    EXPECT_EQ(turnOf(foe, aimed({3, 0, 0, 0, 0})), 0);
}

TEST_F(Creatures, AnEnemyWithNothingReadyTakesItsFirstAttackAndOneWithoutAttacksPasses)
{
    EnemyModel& foe = enemyWith({"", ""});
    foe.curr_skill_cooldowns = {5, 5};
    // All sixteen draws name attack 1, which isn't ready; attack 0 is then taken although it is
    // cooling down too.
    EXPECT_EQ(turnOf(foe, aimed(repeated({1}, 16))), 0);
    EXPECT_EQ(turnOf(enemyWith({}), {}), -1);
}

TEST_F(Creatures, AnEnemyLetsSleepersSleep)
{
    putToSleep(hero);
    EnemyModel& foe = enemyWith({"'cooldown': 4,", "'is_self_skill': true,"});
    // The first four draws aim attack 0 at the sleeper, which is dropped; the next four choose
    // attack 1, which the enemy plays on itself.
    EXPECT_EQ(turnOf(foe, {0, 0, 100, 100, 1, 0, 100, 100}), 1);
    EXPECT_TRUE(foe.attack_result.self_target);
    EXPECT_EQ(turnOf(foe, repeated(aimed({0}), 16)), -1);
    // Dropped attacks don't start their cooldown, even when all sixteen tries end that way.
    EXPECT_EQ(foe.curr_skill_cooldowns[0], 0);
}

TEST_F(Creatures, TheChangingBossFightsByItsElement)
{
    EnemyModel& boss = enemyWith(QStringList(13, "'cooldown': 5,"), "", "ene_98");
    // An element helps only where the stage matches the boss's own: wind gives dodge, thunder
    // critical hits, fire combustion. The last two rows also show that the bonus of the row before
    // doesn't linger.
    const std::tuple<const char*, const char*, std::array<int, 3>> cases[] = {
        {"wind", "wind", {40, 0, 0}}, {"thunder", "thunder", {0, 40, 0}}, {"fire", "fire", {0, 0, 50}},
        {"wind", "fire", {0, 0, 0}},  {"fire", "water", {0, 0, 0}},
    };
    for (const auto& [stage, own, chances] : cases) {
        EXPECT_TRUE(boss.setModes(stage, own));
        EXPECT_EQ((std::array{boss.getDodgeRate(), boss.getCriticalChance(), boss.getCombustionChance()}), chances);
    }
    EXPECT_EQ(turnOf(boss, aimed({1, 4})), 12);

    boss.health_manager.setCurrentHP(0);
    // A dead boss refuses the change, yet attack 12 has no cooldown left afterwards, although its
    // record asks for 5.
    EXPECT_FALSE(boss.setModes("wind", "wind"));
    EXPECT_EQ(boss.curr_skill_cooldowns[12], 0);
}

TEST_F(Creatures, AnNpcStrikesByItsTargetsLevelAndPassesWithNothingReady)
{
    enemy();
    NpcModel& npc = npcWith("{'dmg': 1.5, 'cooldown': 3}, {'dmg': 2, 'cooldown': 9}");
    // 1.5 times 28 is 42, and 2 times 28 is 56. The second turn draws the cooling attack 0 twice
    // before it gets to 1, the third finds both cooling and needs no draws, and by the fourth the
    // cooldown of 3 has run out.
    EXPECT_EQ(turnOf(npc, aimed({0})), 42);
    EXPECT_EQ(turnOf(npc, aimed({0, 0, 1})), 56);
    EXPECT_EQ(turnOf(npc, {}), -1);
    EXPECT_EQ(turnOf(npc, aimed({0})), 42);
    EXPECT_EQ(turnOf(npcWith(""), {}), -1);
}

TEST_F(Creatures, AnNpcWastesAnAttackOnASleeperButStillHelpsItsSide)
{
    putToSleep(enemy());
    NpcModel& npc = npcWith("{'dmg': 1, 'cooldown': 3}, {'dmg': 0}");
    EXPECT_EQ(turnOf(npc, aimed({0})), -1);
    // Unlike an enemy, an NPC pays the cooldown for the attack it wasted on a sleeper.
    EXPECT_EQ(npc.curr_skill_cooldowns[0], 3);
    EXPECT_EQ(turnOf(npc, aimed({1})), 0);
    // The record has no field for self skills; a damage of 0 is enough to turn the attack to its
    // own side.
    EXPECT_TRUE(npc.attack_result.self_target);
}

TEST_F(Creatures, APetPlaysOnlyWhatItHasLearnedAndIsReady)
{
    enemy();
    // Only the first two attacks are learned, so 2 and 5 are drawn in vain before 0 gives 2.5
    // times 30. Then 0 is cooling down and 1 gives 30, and with both cooling 22 draws find
    // nothing.
    EXPECT_EQ(turnOf(pet, aimed({2, 5, 0})), 75);
    EXPECT_EQ(turnOf(pet, aimed({0, 1})), 30);
    EXPECT_EQ(turnOf(pet, repeated({0, 1}, 11)), -1);
}

TEST_F(Creatures, APetTakesBackAnAttackOnASleeperUnlessItWasItsLastTry)
{
    putToSleep(enemy());
    EXPECT_EQ(turnOf(pet, {0, 0, 100, 100, 1, 0, 100, 100}), 30);
    EXPECT_EQ(pet.curr_skill_cooldowns[0], 0);
    EXPECT_EQ(turnOf(pet, repeated(aimed({0}), 22)), -1);
    // Of the 22 tries the last isn't taken back, so its cooldown of 3 stays.
    EXPECT_EQ(pet.curr_skill_cooldowns[0], 3);
}

TEST_F(Creatures, EffectsLengthenAndClearCooldowns)
{
    NpcModel& npc = npcWith("{'dmg': 1}");
    npc.viceRapidCooldown(3, "Slower");
    // The first slot is spared, and there are seven slots even though the NPC has one attack.
    EXPECT_EQ(npc.curr_skill_cooldowns, (std::vector{0, 3, 3, 3, 3, 3, 3}));
    // Slot 4 is cooling down already, so the second draw sends the 5 to slot 0. In the next call
    // slot 0 is drawn seven times in vain, and the eighth draw is taken although slot 6 is cooling
    // too: its 3 becomes 1.
    dice.fall({4, 0});
    npc.randomOblivion(5, "Forgotten");
    dice.fall({0, 0, 0, 0, 0, 0, 0, 6});
    npc.randomOblivion(1, "Forgotten");
    EXPECT_EQ(npc.curr_skill_cooldowns, (std::vector{5, 3, 3, 3, 3, 3, 1}));
    enemyWith({}).randomOblivion(1, "Nothing to forget");
    EXPECT_EQ(texts(), (QStringList{"Slower", "Forgotten", "Forgotten", "Nothing to forget"}));

    pet.curr_skill_cooldowns = {0, 2, 2, 0, 0, 0};
    // Slot 0 has nothing to clear, so these seven draws change nothing. In the next call 5 is
    // empty as well, and 2 is cleared; one call clears one slot.
    dice.fall(repeated({0}, 7));
    pet.resetCooldowns();
    dice.fall({5, 2});
    pet.resetCooldowns();
    EXPECT_EQ(pet.curr_skill_cooldowns, (std::vector{0, 2, 0, 0, 0, 0}));
}

} // namespace
} // namespace combat
