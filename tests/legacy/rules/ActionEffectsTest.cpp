/*
 * Lets the hero strike the enemy with one effect at a time and checks what it leaves on both.
 * give() lays down earlier buffs and debuffs, hitWith() sends the effect through act(), and
 * outcome() sums up what differs from the start. Both fighters begin with 500 of 1000 HP and 250
 * of 500 CP, from which the expected numbers follow. State stays until beginAgain(), and some
 * tests build on that.
 */
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/rules/ActionTest.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

struct LegacyActionEffects : ActionTest {
    // Returns the effect as it stands after the action, so that fields written into it on the way,
    // such as "damageHp" or "resisted", can be read.
    Value hitWith(const Value& effect) { return act({{"effect", effect}})["effect"]; }
    // An empty Value means that this fighter gets nothing, so a test can pass {} for the ones it
    // doesn't need.
    void give(const Value& buffOfEnemy, const Value& debuffOfEnemy = {}, const Value& debuffOfHero = {})
    {
        if (!buffOfEnemy.isNone())
            enemy->setBattleBuff(buffOfEnemy);
        if (!debuffOfEnemy.isNone())
            enemy->setBattleDebuff(debuffOfEnemy);
        if (!debuffOfHero.isNone())
            hero->setBattleDebuff(debuffOfHero);
    }
};

// One of each kind. The enemy has a buff, and both a debuff.
TEST_F(LegacyActionEffects, LandInTheirOwnWays)
{
    // What outcome() tells when the blow changes nothing: just the three effects laid down
    // beforehand.
    constexpr auto others = "hero -blind, enemy +guard, enemy -burn 7";
    // Each effect has amount 20. Some take it as a percentage of the maximum: burn_hp costs 200 of
    // 1000 HP, burn_cp_hp also 100 of 500 CP. Others take it as it is: burn_cp_fix_num costs 20
    // CP. fire_energy_excitation turns it into a duration, and silver_chain_bundle replaces it
    // with 1. A duration is spelled out where it differs from the usual 3. Where guard, burn or
    // blind is missing from a line, the effect has removed it.
    const struct {
        const char *effect, *outcome;
    } cases[] = {
        {"nothing known", others},
        {"dark_curse", "hero -blind, enemy +guard, enemy -burn 7, enemy -dark_curse 20"},
        {"silver_chain_bundle", "hero -blind, enemy +guard, enemy -burn 7, enemy -silver_chain_bundle 1"},
        {"regen_hp", "hero +regen_hp 20, hero -blind, enemy +guard, enemy -burn 7"},
        {"skill_251", "hero +skill_251 20, enemy +guard, enemy -burn 7"},
        {"berserker_mode",
         "hero +berserker_mode 20, hero -blind, hero -berserker_mode 20, enemy +guard, enemy -burn 7"},
        {"fire_energy_excitation",
         "hero +excitation_cp for 20, hero +excitation_charge, hero -blind, enemy +guard, enemy -burn 7"},
        {"pet_heal", "hero -blind, enemy +guard, enemy +pet_heal 20, enemy -burn 7"},
        {"all_cp_guard_resist",
         "hero -blind, enemy +guard, enemy +all_cp_guard_resist 20, enemy +pet_debuff_resist 100, enemy -burn 7"},
        {"battle_bunny_frenzy", "hero -blind, enemy +guard, enemy +battle_bunny_frenzy, enemy -burn 7"},
        {"reduce_purify_chance", "hero -blind, enemy +guard, enemy -burn 7, enemy -reduce_purify_chance 20"},
        {"skill_253", "hero -blind, enemy +guard, enemy -burn 7, enemy -skill_253 20 for 5"},
        {"calm_target", "hero -blind, enemy -burn 7"},
        {"clearbuff_dodgereduction", "hero -blind, enemy -burn 7, enemy -clearbuff_dodgereduction 20"},
        {"clearbuff_damagereduction", "hero -blind, enemy -burn 7, enemy -clearbuff_damagereduction 20"},
        {"purify", "hero -blind, enemy +guard"},

        {"burn_hp", "hero -blind, enemy 300 HP, enemy +guard, enemy -burn 7"},
        {"burn_cp_hp", "hero -blind, enemy 300 HP, enemy 150 CP, enemy +guard, enemy -burn 7"},
        {"burn_cp_fix_num", "hero -blind, enemy 230 CP, enemy +guard, enemy -burn 7"},
        {"flame_eater", "hero -blind, enemy 450 HP, enemy +guard"},
        {"monster_hp1", "hero 1 HP, hero -blind, enemy +guard, enemy -burn 7"},
        {"restore_cp", "hero -blind, enemy 270 CP, enemy +guard, enemy -burn 7"},
        {"bloodlust_dedication", "hero -blind, enemy 700 HP, enemy +guard"},
    };
    for (const auto& [name, expected] : cases) {
        // Effects would pile up over the cases otherwise, and HP and CP would sink further with
        // each.
        beginAgain();
        give(effect("guard"), effect("burn", 7), effect("blind"));
        hitWith(effect(name, 20));
        EXPECT_EQ(outcome(), expected) << name;
    }
}

TEST_F(LegacyActionEffects, SomeNeedLuck)
{
    // The last field names where the chance is kept. It is "amount" for most, so their 30 also
    // shows in the outcome; pet_bleeding keeps it apart in "chance".
    const struct {
        const char *effect, *outcome;
        const char* chance = "amount";
    } cases[] = {
        {"pet_freeze", "enemy +guard, enemy -pet_freeze 30"},
        {"pet_bleeding", "enemy +guard, enemy -pet_bleeding", "chance"},
        {"stun_random", "enemy +guard, enemy -stun"},
        {"random_sleep", "enemy +guard, enemy -sleep"},
        {"internal_injury_random", "enemy +guard, enemy -battle_internal_injury 30"},
        {"clear_buff", ""},
    };
    // A chance of 30 includes the roll of 0.3 itself and fails at 0.31. A failed effect leaves the
    // guard untouched, which matters for clear_buff.
    for (const auto& [name, expected, chance] : cases)
        for (const double roll : {0.3, 0.31}) {
            beginAgain();
            give(effect("guard"));
            Value given = effect(name);
            Dice dice({roll});
            hitWith(given.set(chance, 30));
            EXPECT_EQ(outcome(), roll == 0.3 ? expected : "enemy +guard") << name << ' ' << roll;
        }

    beginAgain();
    // A "stun" of false in the action overrules the effect, even at a chance of 100.
    act({{"stun", false}, {"effect", effect("stun_random", 100)}});
    EXPECT_EQ(outcome(), "");
}

TEST_F(LegacyActionEffects, TellWhatTheyTook)
{
    // 10 percent of 1000 HP and of 500 CP. The loss of HP is written back as a negative number,
    // that of CP as a positive one.
    EXPECT_EQ(hitWith(effect("burn_cp_hp", 10)), effect("burn_cp_hp", 10, 3, {{"damageHp", -100}, {"damageCp", 50}}));
    give({}, effect("burning"));
    // The first flame_eater takes 50 because the enemy burns, and puts the fire out. The second
    // finds no fire and takes just 10, so the two lines can't change places.
    EXPECT_EQ(hitWith(effect("flame_eater"))["flameEaten"], -50);
    EXPECT_EQ(hitWith(effect("flame_eater"))["flameEaten"], -10);
    EXPECT_EQ(hitWith(effect("clear_buff", 100))["activated"], true);
    // While skill_253 is on the enemy, purify does nothing and says so in "activated".
    give({}, effect("skill_253"));
    EXPECT_EQ(hitWith(effect("purify"))["activated"], false);
    give(effect("pet_debuff_resist", 100));
    EXPECT_EQ(hitWith(effect("dark_curse"))["resisted"], true);
}

TEST_F(LegacyActionEffects, TheWeakAreBoundForGood)
{
    // At 500 HP the same effect comes out with amount 1, as the table of outcomes above shows; a
    // single point less makes it 2.
    enemy->syncHp(499);
    EXPECT_EQ(hitWith(effect("silver_chain_bundle"))["amount"], 2);
}

TEST_F(LegacyActionEffects, SlowDownSkills)
{
    // The two skills differ in nothing but their type, so unequal cooldowns under skill_253 can
    // come from the type alone.
    const QString water = skill({{"type", "water"}}), fire = skill({{"type", "fire"}});
    enemy->updateData(Key::SKILLS, Value::list({water, fire}));
    const struct {
        const char* effect;
        int water, fire;
    } cases[] = {{"add_all_cooldown", 2, 2}, {"profusion_of_ghosts", 3, 3}, {"skill_253", 4, 0}};
    for (const auto& [name, waterTurns, fireTurns] : cases) {
        beginAgain();
        hitWith(effect(name, 2));
        EXPECT_EQ(enemy->getBattleSkillCooldown(water), waterTurns) << name;
        EXPECT_EQ(enemy->getBattleSkillCooldown(fire), fireTurns) << name;
    }
    beginAgain();
    // add_cooldown picks one of the two skills by a roll; 0.1 falls on the first, and the other
    // gets no entry at all.
    Dice dice({0.1});
    hitWith(effect("add_cooldown", 2));
    EXPECT_EQ(enemy->battleSkillCooldown, Value::record({{water, 2}}));
}

// Only the living, and those of the own side.
TEST_F(LegacyActionEffects, CalmTheWholeSide)
{
    const auto living = duellist(CharacterBase::TYPE_NPC), fallen = duellist(CharacterBase::TYPE_NPC);
    rules.characterArr.insert(rules.characterArr.end(), {living, fallen});
    fallen->syncHp(0);
    // The effect goes to the side of the defender, so the hero is made his own target here. The
    // enemy must stay without it.
    rules.defender = hero;
    hitWith(effect("wind_peace"));
    EXPECT_TRUE(hero->isBattleBuffActive("wind_peace"));
    EXPECT_TRUE(living->isBattleBuffActive("wind_peace"));
    EXPECT_FALSE(fallen->isBattleBuffActive("wind_peace"));
    EXPECT_FALSE(enemy->isBattleBuffActive("wind_peace"));
}

TEST_F(LegacyActionEffects, APetDrainsForItsMaster)
{
    DBCharacter record;
    record.set(Key::ID, 901);
    const auto master = std::make_shared<Character>(context, record);
    // A fresh record, or the pet would inherit the master's id and fields.
    record = DBCharacter();
    record.set(Key::ID, hero->getCharacterId());
    // The hero's id makes him the master's pet, and the master can be reached through
    // characterArr.
    master->initPet(record, "", "");
    master->syncHp(10);
    master->syncCp(10);
    rules.characterArr.push_back(master);
    enemy->syncCp(30);

    // 10 percent of 500 CP would be 50, but the enemy has 30 left. The master gets what was really
    // taken: 10 + 30 = 40.
    EXPECT_EQ(hitWith(effect("pet_drain_cp", 10))["damageCp"], 30);
    EXPECT_EQ(master->cp(), 40);
    // 5 percent of 1000 HP is 50, which the master gains in full.
    EXPECT_EQ(hitWith(effect("pet_drain_hp", 5))["damageHp"], 50);
    EXPECT_EQ(master->hp(), 60);
    EXPECT_EQ(enemy->hp(), 450);
}

TEST_F(LegacyActionEffects, SomePicksGoWithTheBlow)
{
    give(effect("guard"), effect("blind"));
    const Value action = act({{"effect", effect("burn_cp_clear_buff_weak")}});
    // An assertion, since the next line reads the second entry. The list holds the debuff as well
    // as the buff.
    ASSERT_EQ(action["removedEffectList"].size(), 2);
    EXPECT_EQ(action["removedEffectList"][1]["type"], "blind");
    EXPECT_FALSE(enemy->isBattleBuffActive("guard"));
}

} // namespace
