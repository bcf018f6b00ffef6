/*
 * Checks the words and lasting effects that come from talents and sage skills, aimed at the hero,
 * the enemy or a second enemy. A test builds an effect with talent, gives it to show or showSage
 * together with an action, and compares the words just heard. The action tells who dodged: by one
 * flag in a local battle, by a record of character ids in a network battle. Showing also changes
 * the effect and the fighters, so keys, buffs and cooldowns are read afterwards.
 */
#include "legacy/client/battle/EffectDisplay.h"
#include "legacy/support/DuelTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

// These go into an effect's target field as numbers, from 0 for Self to 5 for Both, so their order
// counts. What is aimed at EnemyOverSelf is shown over the hero.
enum Target { Self, Enemy, AllEnemies, EnemyOverSelf, MainCharacter, Both };

struct LegacyEffectDisplay : DuelTest {
    LegacyEffectDisplay()
    {
        // Only as a member of enemyArr is the second enemy reached by what is aimed at all of
        // them.
        enter(second, "second");
        second->side = BattleData::SIDE_HOSTILE;
        battle.enemyArr.push_back(second);
    }

    static Value talent(const char* type, double amount, int duration, Target target,
                        std::vector<Value::Field> more = {})
    {
        more.push_back({"target", int(target)});
        return effect(type, amount, duration, std::move(more));
    }
    // struck narrows an effect on all enemies to that one fighter. Left null, everyone it is aimed
    // at gets the words.
    Words show(const Value& talent, const Value& action, const char* skill = "skill1011", const FighterPtr& struck = {})
    {
        context.the<EffectDisplay>().showBloodlineEffect(talent, skill, action, struck);
        return heardWords();
    }
    Words showSage(const Value& effect, const Value& action)
    {
        context.the<EffectDisplay>().showSenjutsuEffect(effect, "skill3001", action);
        return heardWords();
    }

    const TestFighterPtr second = duellist(CharacterBase::TYPE_ENEMY);
    // An action that nobody dodges, for the local battles.
    const Value hit = Value::record({{"dodge", false}});
};

TEST_F(LegacyEffectDisplay, ALastingTalentGetsItsWordsAndItsKey)
{
    // The key is the type with the skill behind it, so bl_dodge by skill1011 becomes
    // bl_dodge.skill1011; stun keeps its bare name, and bl_reactive_debuff_defender adds its
    // requirement as well. The sign of the amount picks the words: 741 for 10, 799 for -10.
    // bl_modify_damage_bytype speaks once for each element, and resisted it still speaks twice
    // over the hero but once over the enemy. With hit false nothing is said and the type stays as
    // it was.
    const struct {
        Value talent;
        const char* skill;
        Words shown;
        QString key;
    } cases[] = {
        {talent("bl_dodge", 10, 3, Enemy), "skill1011", {"enemy: text 741"}, "bl_dodge.skill1011"},
        {talent("bl_dodge", -10, 3, Enemy), "skill1011", {"enemy: text 799"}, "bl_dodge.skill1011"},
        {talent("stun", 0, 2, Enemy), "skill1011", {"enemy: text 281"}, "stun"},
        {talent("bl_update_hp", 5, 2, Self), "skill1019", {"hero: text 753"}, "bl_update_hp.skill1019"},
        {talent("bl_update_hp", 5, 2, Self), "skill1001", {"hero: "}, "bl_update_hp.skill1001"},
        {talent("bl_reflect_damage", 5, 2, Self), "skill1001", {"hero: "}, "bl_reflect_damage.skill1001"},
        {talent("bl_max_hp", 5, 2, MainCharacter), "skill1019", {}, "bl_max_hp.skill1019"},
        {talent("bl_reactive_debuff_defender", 5, 2, EnemyOverSelf, {{"requirement", "stun,2"}}),
         "skill1011",
         {"hero: text 750"},
         "bl_reactive_debuff_defender.skill1011stun,2"},
        {talent("bl_modify_damage_bytype", 5, 2, Self, {{"requirement", "fire,lightning"}}),
         "skill1001",
         {"hero: fire text 746", "hero: thunder text 746"},
         "bl_modify_damage_bytype.skill1001"},
        {talent("bl_modify_damage_bytype", 5, 2, Self, {{"requirement", "fire,wind"}, {"resisted", true}}),
         "skill1001",
         {"hero: text 484", "hero: text 484"},
         "bl_modify_damage_bytype.skill1001"},
        {talent("bl_modify_damage_bytype", 5, 2, Enemy, {{"requirement", "fire,wind"}, {"resisted", true}}),
         "skill1001",
         {"enemy: text 484"},
         "bl_modify_damage_bytype.skill1001"},
        {talent("bl_critical", 5, 2, AllEnemies),
         "skill1",
         {"enemy: text 740", "second: text 740"},
         "bl_critical.skill1"},
        {talent("bl_critical", 5, 2, Both), "skill1", {"enemy: text 740", "hero: text 740"}, "bl_critical.skill1"},
        {talent("bl_dodge", 5, 2, Enemy, {{"hit", false}}), "skill1", {}, "bl_dodge"},
    };
    for (const auto& [talent, skill, shown, key] : cases) {
        // Copied before show, which writes the key into this same record in place of the type.
        const std::string name = talent["type"].toString().toStdString();
        EXPECT_EQ(show(talent, hit, skill), shown) << name;
        EXPECT_EQ(talent["type"], key) << name;
    }
    EXPECT_THAT(show(talent("bl_dodge", 5, 2, Enemy), Value::record({{"dodge", true}})), IsEmpty());
    EXPECT_THAT(show(talent("bl_dodge", 5, 2, AllEnemies), hit, "", second), ElementsAre("second: text 741"));

    // The talent aimed at MainCharacter was silent above while the hero was the player's own; on
    // the hostile side it gets its words.
    hero->side = BattleData::SIDE_HOSTILE;
    EXPECT_THAT(show(talent("bl_dodge", 5, 2, MainCharacter), hit), ElementsAre("hero: text 741")) << "not the player";
}

TEST_F(LegacyEffectDisplay, TheServerSaysWhoDodgedAndWhoResisted)
{
    battle.type = Battle::TYPE_NETWORK;
    const auto map = [](std::initializer_list<Value::Field> flags) { return Value::record(flags); };
    // The hero is 1, the enemy 2 and the second enemy 3, who alone dodges and so is never heard in
    // this test.
    const Value action = map({{"dodge", map({{"1", false}, {"2", false}, {"3", true}})}});
    // Whoever is not listed has not resisted, so the hero still gets the usual words when both are
    // aimed at.
    const Value resistedByEnemy = map({{"2", true}});
    EXPECT_THAT(show(talent("bl_dodge", 5, 2, AllEnemies), action), ElementsAre("enemy: text 741"));
    EXPECT_THAT(show(talent("bl_dodge", 5, 2, AllEnemies, {{"resisted", resistedByEnemy}}), action),
                ElementsAre("enemy: text 484"));
    EXPECT_THAT(show(talent("bl_dodge", 5, 2, Enemy), action, "", second), IsEmpty());
    EXPECT_THAT(show(talent("bl_dodge", 5, 2, Both, {{"resisted", resistedByEnemy}}), action),
                ElementsAre("enemy: text 484", "hero: text 741"));

    // Whoever resists a clearing keeps its buffs, and is told of it all the same.
    enemy->CharacterBase::setBattleBuff(effect("guard"));
    EXPECT_THAT(show(talent("bl_clear_buff", 0, 0, Enemy, {{"resisted", resistedByEnemy}}), action),
                ElementsAre("enemy: text 737"));
    EXPECT_EQ(effectsOn(enemy), "+guard 3");
    show(talent("bl_clear_buff", 0, 0, Enemy), action);
    EXPECT_EQ(effectsOn(enemy), "");

    // The first lands among the buffs under its full key, the second among the debuffs under its
    // bare type.
    show(talent("bl_max_cp_recover", 5, 2, Enemy), action);
    show(talent("bl_extra_cp_use", 5, 2, Enemy), action);
    EXPECT_EQ(effectsOn(enemy), "+bl_max_cp_recover.skill1011 2, -bl_extra_cp_use 2");

    // Only the enemy's two entries count, and the skill id may be a number or a string. Each
    // amount is shown one lower, 3 as 2 and -5 as -6. The cooldown starts at 1, and as 1 + 3 - 5
    // is below zero, it ends at 0.
    const Value changes{
        map({{"charId", 2}, {"skillId", 251}, {"amount", 3}}), map({{"charId", 2}, {"skillId", "251"}, {"amount", -5}}),
        map({{"charId", 3}, {"skillId", 251}, {"amount", 3}}), map({{"charId", 9}, {"skillId", 251}, {"amount", 3}})};
    enemy->battleSkillCooldown.set("skill251", 1);
    EXPECT_THAT(
        show(talent("bl_modify_cooldown", 3, 0, Enemy), map({{"dodge", action["dodge"]}, {"coolDownUpdate", changes}})),
        ElementsAre("enemy: cooldown +  : 2", "enemy: cooldown  : -6"));
    EXPECT_EQ(enemy->battleSkillCooldown, map({{"skill251", 0}}));
}

TEST_F(LegacyEffectDisplay, TheScreenItselfClearsAllBuffs)
{
    const auto clear = [this](double roll, Target target) {
        for (const TestFighterPtr& one : {enemy, second})
            one->CharacterBase::setBattleBuff(effect("guard"));
        // A named object, because the dice have to last until show is done. One roll is laid out
        // for both enemies together, and none for a single target.
        Dice dice(target == AllEnemies ? std::deque{roll} : std::deque<double>());
        show(talent("bl_clear_all_target_buff", 40, 0, target), hit);
        return effectsOn(enemy) + effectsOn(second);
    };
    // The amount 40 is a chance in percent, so 0.39 clears both enemies and 0.41 neither. Aimed at
    // a single enemy, the talent clears nothing here.
    EXPECT_EQ(clear(0.39, AllEnemies), "");
    EXPECT_EQ(clear(0.41, AllEnemies), "+guard 3+guard 3");
    EXPECT_EQ(clear(0, Enemy), "+guard 3+guard 3");
}

TEST_F(LegacyEffectDisplay, ASageSkillSpeaksForItself)
{
    const Value action = Value::record({{"dodge", false}, {"damageShield", 70}, {"dmg", -50}});
    EXPECT_THAT(showSage(talent("damage_shield", 0, 0, Self), action), ElementsAre("hero: shield(HP:70)"));
    // This action carries no shield; the 70 is left from the showing before, so these two lines
    // can't change places.
    EXPECT_THAT(showSage(talent("damage_shield", 0, 0, Self), hit), ElementsAre("hero: shield(HP:70)"));
    EXPECT_THAT(showSage(talent("damage_shield", 0, 0, Self, {{"resisted", true}}), action), IsEmpty());
    EXPECT_THAT(showSage(talent("senjutsu_sennin_mode", 0, 3, Self), hit), ElementsAre("hero: "));
    EXPECT_THAT(showSage(talent("poison", 0, 3, Both, {{"resisted", true}}), hit),
                ElementsAre("enemy: text 484", "hero: text 484"));

    // Each is shown before and after the enemy gets its debuffs. With them burst finds its words,
    // less loses them and lessStill gains them.
    const Value burst = talent("reduce_agility_dmg_bonus", 30, 0, Enemy),
                less = talent("ss_max_cp_change", 0, 3, Enemy),
                lessStill = talent("ss_max_cp_change_extra", 0, 3, Enemy);
    EXPECT_THAT(showSage(burst, action), IsEmpty());
    EXPECT_THAT(showSage(less, hit), ElementsAre("enemy: less CP"));
    EXPECT_THAT(showSage(lessStill, hit), ElementsAre("enemy: "));
    enemy->CharacterBase::setBattleDebuff(effect("reduce_agility.skill3002"));
    enemy->CharacterBase::setBattleDebuff(effect("poison"));
    EXPECT_THAT(showSage(burst, action), ElementsAre("enemy: text 48215"));
    EXPECT_THAT(showSage(less, hit), ElementsAre("enemy: "));
    EXPECT_THAT(showSage(lessStill, hit), ElementsAre("enemy: less CPExtra"));

    battle.type = Battle::TYPE_NETWORK;
    // The stolen id 12 becomes the key skill12, and the effect's amount of 4 its cooldown.
    showSage(talent("justu_steal", 4, 0, Enemy), Value::record({{"stealSkillId", 12}}));
    EXPECT_EQ(enemy->getBattleSkillCooldown("skill12"), 4);
}

TEST_F(LegacyEffectDisplay, NobodyDodgesWhatServesTheAttacker)
{
    // A level numbers the fields of its effects, _1 and _2. The action goes in as dodged, and the
    // one that strike returns tells whether the dodge was allowed to stand.
    const auto use = [this](const char* kind, int target) {
        const Value level = Value::record({{"effect_type_1", "bl_dodge"},
                                           {"duration_1", 3},
                                           {"effect_amount_1", 10},
                                           {"effect_target_1", target},
                                           {"effect_type_2", ""},
                                           {"effect_target_2", 1}});
        return strike({{"action", kind}, {"dodge", true}, {"effect", level}, {"BLSKILLID", "skill1011"}})["dodge"];
    };
    // What the hero does for himself can't be dodged, so the flag turns false and the words come.
    // Aimed at the enemy, the dodge stands and silences the talent.
    EXPECT_EQ(use("bloodline", Self), false);
    EXPECT_THAT(heardWords(), ElementsAre("hero: text 741"));
    EXPECT_EQ(use("bloodline", Enemy), true);
    EXPECT_THAT(heardWords(), IsEmpty());
    EXPECT_EQ(use("senjutsu", EnemyOverSelf), false);
}

} // namespace
