/*
 * Plays whole turns of a character on the enemy's side with scripted dice and checks what it
 * chose: a skill, its weapon or a charge. The constructor gives the skill and talent records,
 * rival builds a fighter that may equip them and sets it against hero, and play queues the draws
 * of the choice before running the turn to its end. The choice is then read off HP, CP and the
 * list of skills played.
 */
#include "Combat/rules/fighters/FighterTest.h"

namespace combat {
namespace {

// Of a character on the enemy's side, which nobody steers.
struct CharacterTurn : FighterTest {
    CharacterTurn()
    {
        given("skills", "{'id': 'skill_01', 'type': 1, 'damage': 10, 'cp_cost': 10, 'cooldown': 3}");
        given("skills", "{'id': 'skill_02', 'type': 1, 'damage': 10, 'cp_cost': 10, 'cooldown': 3}");
        given("talents", "{'id': 'skill_1001:1', 'talent_skill_damage': 10, 'skill_cooldown': 3}");
    }

    CharacterModel& rival(const Build& build)
    {
        CharacterModel& made = character(Team::Enemy, build);
        facing(made, hero);
        return made;
    }

    // Once the choice is made, nothing is dodged and nothing is critical.
    void play(CharacterModel& fighter, std::vector<double> draws)
    {
        dice.fall(std::move(draws));
        dice.fallAlways(100);
        fighter.getAttack();
        finishTurn();
    }

    // Initialised before the constructor's body gives the records, which works because hero equips
    // none of them.
    CharacterModel& hero = character(Team::Player);
};

TEST_F(CharacterTurn, WithoutSkillsItStrikesWithItsWeaponAndRegainsChakra)
{
    CharacterModel& foe = rival({.weapon = "[{'effect': 'increase_accuracy'}]", .talents = "skill_1001:1"});
    foe.health_manager.setCurrentCP(0);
    // The weapon takes hero from 460 to 360, and the 23 CP regained are 5 % of 460.
    play(foe, {0});
    EXPECT_EQ(hero.health_manager.current_hp, 360);
    EXPECT_EQ(foe.health_manager.current_cp, 23);
    EXPECT_EQ(foe.attack_result.effects.size(), 1u);

    refresh(foe, "{'effect': 'disable_weapon_effect'}");
    play(foe, {0});
    EXPECT_EQ(foe.attack_result.effects.size(), 0u);
}

TEST_F(CharacterTurn, ItChargesRatherThanWakeItsTarget)
{
    CharacterModel& foe = rival({.skills = "skill_01"});
    foe.health_manager.setCurrentCP(100);
    putToSleep(hero);
    play(foe, {});
    // The charge adds 115, a quarter of 460, although skill_01 would cost only 10.
    EXPECT_EQ(foe.health_manager.current_cp, 215);
    EXPECT_TRUE(hero.isAsleep());

    hero.playAnimation("dodge");
    EXPECT_FALSE(hero.isAsleep());
}

TEST_F(CharacterTurn, ItDrawsASkillElevenTimesBeforeItTakesItsWeapon)
{
    CharacterModel& foe = rival({.skills = "skill_01,skill_02"});
    for (const int misses : {11, 10}) {
        // Set anew in each round, so that a draw of 0 meets a skill that is cooling down. After 11
        // misses the last 0 is the weapon's target; after 10 the closing pair 0, 1 is the eleventh
        // try and lands on skill_02.
        foe.actions_manager.character_skills_mc[0]->cooldown = 2;
        std::vector<double> draws(2 * misses, 0); // the target, then the skill
        draws.push_back(0);
        if (misses == 10)
            draws.push_back(1);
        play(foe, draws);
    }
    EXPECT_EQ(witness.skillsPlayed, QStringList{"skill_02"});
    EXPECT_THAT(texts(), testing::Contains("-100 HP"));
}

TEST_F(CharacterTurn, ItKeepsToAKindForFourRetriesAndAMissingClassSkillMeansTheWeapon)
{
    CharacterModel& foe = rival({.skills = "skill_01,skill_02", .talents = "skill_1001:1"});
    // The kind, the target, the skill. It has no sage skills, and the kinds drawn in between don't count.
    play(foe, {2, 0, 0, /**/ 0, 0, 0, /**/ 0, 0, 0, /**/ 0, 0, 0, /**/ 0, 0, 0, /**/ 0, 0, 1});
    // Kind 2 holds for the first five tries; the sixth goes by its own kind, 0, where a draw of 1
    // is skill_02.
    EXPECT_EQ(witness.skillsPlayed, QStringList{"skill_02"});

    // Fills hero up to 460 again, so that the weapon's 100 shows as 360 below.
    refresh(hero);
    play(foe, {3, 0, /**/ 0, 0});
    EXPECT_EQ(witness.skillsPlayed.size(), 1);
    EXPECT_EQ(hero.health_manager.current_hp, 360);
}

} // namespace
} // namespace combat
