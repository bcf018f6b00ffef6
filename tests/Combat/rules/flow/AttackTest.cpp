#include "Combat/rules/flow/Attack.h"
#include "Combat/rules/FightTest.h"
#include "Combat/rules/flow/Rolls.h"
#include "Combat/rules/flow/SkillHits.h"
#include "Combat/rules/flow/Turn.h"

namespace combat {
namespace {

struct Resolution : FightTest {
    void resolve(Fighter& attacker, Fighter& defender, const QString& effects, int damage = 0, bool onAll = false)
    {
        facing(attacker, defender);
        attacker.attack_result = {damage, effectsIn(parsed(effects)), onAll};
        handleDamageAndEffects(fight);
    }

    static int lostBy(const Fighter& fighter)
    {
        return fighter.health_manager.max_hp - fighter.health_manager.current_hp;
    }
};

TEST_F(Resolution, ADodgeIsTheRateLessAccuracyAndTheSkillsHitChance)
{
    Fighter& attacker = enemy("{'enemy_accuracy': 10}", Team::Player);
    Fighter& defender = enemy("{'enemy_dodge': 40}");
    for (const auto& [hitChance, roll, dodges] :
         {std::tuple(0, 30, true), {0, 31, false}, {25, 5, true}, {25, 6, false}}) {
        dice.fall({double(roll)});
        calculateDodge(defender, attacker, hitChance);
        EXPECT_EQ(defender.IS_DODGED, dodges) << hitChance << " " << roll;
    }
}

TEST_F(Resolution, ADebuffOnAllIsRolledForEachWhoLivesAndWasHit)
{
    Fighter& attacker = enemy("{}", Team::Player);
    const Fighters side = {&enemy("{'enemy_dodge': 50}"), &enemy("{'enemy_dodge': 50}"), &enemy("{'enemy_dodge': 50}")};
    side[2]->health_manager.current_hp = 0;
    dice.fall({51, 50, 1, 40}); // three dodges, one chance
    resolve(attacker, *side[1],
            "[{'effect': 'numb', 'type': 'Debuff', 'target': 'enemy', 'multi_hit': true, 'chance': 40, 'duration': 2}]",
            0, true);

    EXPECT_TRUE(side[0]->hadEffect(u"numb"));
    EXPECT_FALSE(side[1]->hadEffect(u"numb"));
    EXPECT_EQ(fight.defender_model, side[0]);
    EXPECT_THAT(witness.animations,
                testing::ElementsAre(std::pair(side[1]->place, "dodge"), std::pair(side[0]->place, "hit")));
}

TEST_F(Resolution, AnAttackOnAllDealsEachItsWholeDamage)
{
    dice.fallAlways(100);
    Fighter& attacker = enemy("{}", Team::Player);
    const Fighters side = {&enemy(), &enemy(), &enemy()};
    resolve(attacker, *side[0], "[]", 300, true);
    for (const Fighter* target : side)
        EXPECT_EQ(lostBy(*target), 300);
}

TEST_F(Resolution, ADispersalSpreadsWithARollForEachAndSparesWhatCannotGo)
{
    Fighter& attacker = enemy("{}", Team::Player);
    const Fighters side = {&enemy(), &enemy(), &enemy()};
    for (Fighter* target : side) {
        holds(*target, "{'effect': 'protection', 'duration': 2}");
        holds(*target, "{'effect': 'vigor', 'duration': 2}");
    }
    side[0]->IS_BLOCK_DAMAGE = true;
    dice.fall({100, 100, 100, 50, 51, 50}); // three dodges, three dispersals
    resolve(attacker, *side[0], "[{'effect': 'disperse', 'chance': 50, 'multi_hit': true}]");

    EXPECT_FALSE(side[0]->IS_BLOCK_DAMAGE);
    for (const auto& [slot, keeps] : {std::pair(0, false), {1, true}, {2, false}}) {
        EXPECT_EQ(side[slot]->hadEffect(u"protection"), keeps) << slot;
        EXPECT_TRUE(side[slot]->hadEffect(u"vigor"));
    }
}

TEST_F(Resolution, ThornsBlockTheHitThatTheyAreRolledForAndNoOther)
{
    Fighter &attacker = enemy("{}", Team::Player), &defender = enemy();
    defender.effects_manager.addBuff(effectOf("{'effect': 'thorns', 'type': 'Buff', 'amount': 50, 'duration': 3}"));
    for (const auto& [roll, lost] : {std::pair(50, 0), {51, 100}, {50, 100}, {51, 200}}) {
        dice.fallAlways(roll);
        resolve(attacker, defender, "[]", 100);
        EXPECT_EQ(lostBy(defender), lost);
    }
}

TEST_F(Resolution, UnderNegateOnlyASensationInFrontPurifies)
{
    dice.fallAlways(100);
    Fighter& attacker = enemy("{}", Team::Player);
    Fighter& defender = enemy();
    holds(attacker, "{'effect': 'negate', 'duration': 2}");
    holds(attacker, "{'effect': 'blaze', 'duration': 2}");
    resolve(attacker, defender, "[{'effect': 'purify'}, {'effect': 'sensation'}]");
    EXPECT_TRUE(attacker.hadEffect(u"negate"));
    resolve(attacker, defender, "[{'effect': 'sensation'}]");
    EXPECT_FALSE(attacker.hadEffect(u"negate"));
    EXPECT_TRUE(attacker.hadEffect(u"blaze"));
}

TEST_F(Resolution, GearStrikesWithTheWeaponAloneAndAbsorbsChakraOnceABattle)
{
    dice.fallAlways(100);
    Fighter& hero = character(Team::Player, {.weapon = "[{'effect': 'absorb_cp', 'type': 'Debuff', 'amount': 10}]"});
    Fighter& foe = enemy();
    for (const auto& [type, left] : {std::pair(BattleVars::AttackType::Skill, 1000),
                                     {BattleVars::AttackType::Weapon, 900},
                                     {BattleVars::AttackType::Weapon, 900}}) {
        vars.ATTACK_TYPE = type;
        resolve(hero, foe, "[]");
        EXPECT_EQ(foe.health_manager.current_cp, left);
    }
    EXPECT_EQ(own.tables.WeaponBuffs.getCopy("wpn_901")["effects"][0]["effect"], "absorb_cp") << "for the next battle";
}

TEST_F(Resolution, AGenjutsuThatReboundsLandsOnItsCaster)
{
    dice.fallAlways(100);
    Fighter& caster = enemy("{}", Team::Player);
    Fighter& defender = enemy();
    vars.GENJUTSU_REBOUND = true;
    resolve(caster, defender, "[{'effect': 'sleep', 'type': 'Debuff', 'target': 'enemy', 'duration': 2}]");
    EXPECT_TRUE(caster.isAsleep());
    EXPECT_FALSE(defender.isAsleep());
}

TEST_F(Resolution, TalentsAndClassesWorkOutTheirOwnDamage)
{
    dice.fallAlways(100);
    given("talents", "{'id': 'skill_1041:1', 'type': 'secret', 'skill_cooldown': 3, 'talent_skill_damage': 2.5}");
    given("skills", "{'id': 'skill_4004', 'type': '10'}");
    CharacterModel& hero =
        character(Team::Player, {.level = 70, .talents = "skill_1041:1", .classSkill = "skill_4004"});
    Fighter& foe = enemy("{'enemy_hp': 10000}");
    const auto rawDamageOf = [&](const Skill& skill) {
        facing(hero, foe);
        skillHit(hero, skill);
        return hero.attack_result.damage;
    };
    const Skill& talent = *hero.actions_manager.character_talent_skills_mc.back();

    EXPECT_EQ(rawDamageOf(talent), 175);
    holds(foe, "{'effect': 'fire_faint', 'duration': 2, 'amount': 30}");
    EXPECT_EQ(rawDamageOf(talent), 227);
    foe.health_manager.current_hp = 5000;
    EXPECT_EQ(rawDamageOf(*hero.actions_manager.class_skill), 670);
}

TEST_F(Resolution, ASkillThatIsAlwaysCriticalIsSoItselfAndNotTheNextAttack)
{
    dice.fallAlways(100);
    given("skills", "{'id': 'skill_01', 'type': '1'}");
    given("skill-effect", "{'skill_id': 'skill_01', 'skill_effect': [{'effect': 'full_critical'}]}");
    CharacterModel& hero = character(Team::Player, {.skills = "skill_01"});
    facing(hero, enemy());
    skillHit(hero, *hero.actions_manager.character_skills_mc[0]);
    EXPECT_TRUE(vars.IS_CRITICAL);
    hero.handleHitFrame();
    EXPECT_FALSE(vars.IS_CRITICAL);
}

TEST_F(Resolution, StakingOnesLifeLeavesOnePointAndRaisesNobody)
{
    dice.fallAlways(100);
    given("skills", "{'id': 'skill_576', 'type': '6'}");
    CharacterModel& hero = character(Team::Player, {.skills = "skill_576"});
    facing(hero, enemy());
    for (const int left : {1, 0}) { // the second time the cost of taijutsu is more than it has
        ASSERT_TRUE(hero.actions_manager.onUseSkill(0, Trigger::Click));
        skillHit(hero, *hero.actions_manager.character_skills_mc[0]);
        EXPECT_EQ(hero.attack_result.damage, 101);
        EXPECT_EQ(hero.health_manager.current_hp, left);
    }
}

TEST_F(Resolution, ACooldownIsHalvedBeforeTheOtherCutsAndOnlyAtASkillsFirstHit)
{
    dice.fallAlways(100);
    given("skills", "{'id': 'skill_01', 'type': '1'}");
    given("talents", "{'id': 'skill_100001:1', 'cooldown_decrease': 1}");
    given("talents", "{'id': 'skill_1057:1', 'cooldown_chance': 100}");
    CharacterModel& hero = character(Team::Player, {.skills = "skill_01", .talents = "skill_100001:1,skill_1057:1"});
    facing(hero, enemy());
    Skill& skill = *(hero.actions_manager.last_used_skill_mc = hero.actions_manager.character_skills_mc[0]);
    for (const int left : {5, 9}) {
        skill.cooldown = 10;
        skillHit(hero, skill);
        EXPECT_EQ(skill.cooldown, left);
    }
}

TEST_F(Resolution, AnEarthSkillProtectsFullyOnlyUntilTheNextTurn)
{
    dice.fallAlways(100);
    given("skills", "{'id': 'skill_04', 'type': '4'}");
    CharacterModel& hero = character(Team::Player, {.skills = "skill_04"});
    Fighter& foe = enemy();
    holds(hero, "{'effect': 'plus_protection', 'duration': 9, 'amount': 10, 'calc_type': 'percent'}");
    facing(hero, foe);
    skillHit(hero, *hero.actions_manager.character_skills_mc[0]);

    resolve(foe, hero, "[]", 100);
    EXPECT_EQ(lostBy(hero), 0);
    setupViewForAmbush(hero);
    resolve(foe, hero, "[]", 100);
    EXPECT_EQ(lostBy(hero), 90);
}

} // namespace
} // namespace combat
