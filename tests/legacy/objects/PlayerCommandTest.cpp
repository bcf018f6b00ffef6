/*
 * Checks what setPlayerCommand() does with a chosen command: whether it is accepted, which text
 * the player hears, and which action is stored for the turn. A test prepares the skill table, the
 * stage, the pools and the effects first, gives the command, then reads heard() and
 * getBattleAction(). An accepted command also leaves traces that later ones meet, such as a
 * cooldown, a changed defender or a raised count, so the order of commands within a test matters.
 */
#include "legacy/objects/ChallengeTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;

// The player has a skill "Gust" in three forms, each for 100 CP or SP: a common one in the first slot, a talent and a
// sage skill.
struct PlayerCommandTest : ChallengeTest {
    // Entries are found by text number and, where there is a list, by position in it: "no talents"
    // stands at index 7 of 2001. A number without an entry is heard as "text 385" and the like,
    // which is how the cases below name the remaining refusals. The words in brackets in 384 are
    // filled in when it is told.
    PlayerCommandTest()
    {
        language->texts = {{384, "[valskillname] rests for [valcooldoen]"},
                           {1842, {"no fire", "no wind", "no lightning", "no earth", "no water"}},
                           {1862, {"", "too little SP"}},
                           {2001, {"", "", "", "", "", "", "", "no talents"}}};
        learn("fire");
    }

    // Replaces the whole skill table, so "skill1" is the one skill known afterwards. A target of 1
    // aims the skill at its user; the default 2 leaves the defender alone.
    void learn(const char* type, int target = 2)
    {
        tables.SKILL_DATA = Value::record(
            {{"skill1",
              Value::record({{"id", "skill1"}, {"name", "Gust"}, {"type", type}, {"cp", 100}, {"target", target}})}});
    }
    // Carries a price in CP and in SP, so one record serves both "bloodline" and "senjutsu". With
    // the default damage of 0 the stored action gets no "dmg" field.
    static Value talent(int damage = 0)
    {
        return Value::record({{"id", "skill1019"},
                              {"name", "Gust"},
                              {"cp", 100},
                              {"sp", 100},
                              {"cooldown", 3},
                              {"posType", "melee1"},
                              {"bloodline_type", 1},
                              {"damage", damage},
                              {"effect", Value::record({{"skill_level", 2}})}});
    }
    // The 0 is the skill slot for "skill", and is merely copied into the action as "skillId" for a
    // talent.
    bool command(const QString& action) { return hero->setPlayerCommand(action, 0, talent()); }

    // Members are built before the constructor's body runs, so the hero exists before SKILL_DATA
    // is filled. The tests count on the table being read when a command is given, not when the
    // hero is made.
    const std::shared_ptr<Character> hero = player({{Key::SKILLS, Value::list({"skill1"})}});
};

TEST_F(PlayerCommandTest, TheFirstObstacleRefusesASkill)
{
    // The price is 100. Under cube_illusion a skill needs 140, under skill_341 with 50 it needs
    // 150, and reduce_cp_require 60 brings it down to 60, not by 60, unless its duration is 0.
    // Where several obstacles meet, the row fixes which is told: bundle comes before
    // ecstatic_sound and the stage. A taijutsu skill passes those three but not bl_meridians_seal.
    // For a bloodline talent neither cube_illusion nor skill_341 changes the price, though
    // cube_illusion changes the text of a refusal.
    const struct {
        const char* command;
        unsigned pool;
        const char* type;
        std::vector<Value> buffs, debuffs;
        const char *stage, *told;
    } cases[] = {
        {"skill", 100, "fire", {}, {}, "", "Gust"},
        {"skill", 99, "fire", {}, {}, "", "text 385"},
        {"skill", 140, "fire", {}, {effect("cube_illusion")}, "", "Gust"},
        {"skill", 139, "fire", {}, {effect("cube_illusion")}, "", "text 680"},
        {"skill", 150, "fire", {}, {effect("skill_341", 50)}, "", "Gust"},
        {"skill", 149, "fire", {}, {effect("skill_341", 50)}, "", "text 385"},
        {"skill", 0, "fire", {effect("excitation_cp")}, {}, "", "Gust"},
        {"skill", 60, "fire", {effect("reduce_cp_require", 60)}, {}, "", "Gust"},
        {"skill", 59, "fire", {effect("reduce_cp_require", 60)}, {}, "", "text 385"},
        {"skill", 60, "fire", {effect("reduce_cp_require", 60, 0)}, {}, "", "text 385"},
        {"skill", 100, "fire", {}, {effect("ecstatic_sound"), effect("bundle")}, "water", "text 386"},
        {"skill", 100, "wind", {}, {effect("skill_377")}, "", "text 386"},
        {"skill", 100, "earth", {}, {effect("meridians_seal")}, "", "text 526"},
        {"skill", 100, "water", {}, {effect("ecstatic_sound")}, "", "text 610"},
        {"skill", 100, "taijutsu", {}, {effect("ecstatic_sound"), effect("bundle")}, "water", "Gust"},
        {"skill", 100, "fire", {}, {}, "water", "no fire"},
        {"skill", 100, "wind", {}, {}, "fire", "no wind"},
        {"skill", 100, "lightning", {}, {}, "wind", "no lightning"},
        {"skill", 100, "earth", {}, {}, "lightning", "no earth"},
        {"skill", 100, "water", {}, {}, "earth", "no water"},
        {"skill", 100, "fire", {}, {}, "fire", "Gust"},
        {"skill", 100, "taijutsu", {}, {effect("bl_meridians_seal")}, "", "text 798"},
        {"skill", 100, "taijutsu", {effect("bl_skip_dead_clear_debuff")}, {}, "", "text 798"},

        {"bloodline", 99, "", {}, {}, "", "text 385"},
        {"bloodline", 100, "", {}, {effect("cube_illusion")}, "", "Gust"},
        {"bloodline", 99, "", {}, {effect("cube_illusion")}, "", "text 680"},
        {"bloodline", 100, "", {}, {effect("skill_341", 50)}, "", "Gust"},
        {"bloodline", 99, "", {effect("excitation_cp")}, {effect("skill_341", 50)}, "", "text 385"},
        {"bloodline", 100, "", {effect("bl_skip_dead_clear_debuff")}, {effect("bundle")}, "", "Gust"},
        {"bloodline", 100, "", {}, {effect("bl_meridians_seal")}, "", "text 798"},
        {"bloodline", 100, "", {}, {effect("bundle_talent")}, "", "no talents"},

        {"senjutsu", 100, "", {}, {effect("bl_meridians_seal"), effect("bundle_talent")}, "", "Gust"},
        {"senjutsu", 99, "", {}, {}, "", "too little SP"},
    };
    for (const auto& [command, pool, type, buffs, debuffs, stage, told] : cases) {
        SCOPED_TRACE(QString("%1 with %2, %3 on %4").arg(command).arg(pool).arg(type, stage).toStdString());
        learn(type);
        fightOn(stage);
        // An accepted talent starts to rest, and effects stay on the hero, so without this reset
        // one case would decide the next.
        hero->resetBattleData();
        // Both pools get the same amount, so a row needs one number whichever pool its command
        // draws on.
        for (const char* key : {Key::CP, Key::SP})
            hero->updateData(key, pool);
        for (const Value& buff : buffs)
            hero->setBattleBuff(buff);
        for (const Value& debuff : debuffs)
            hero->setBattleDebuff(debuff);
        // The loop's own "command" hides the fixture's method, hence "this->". An accepted command
        // tells the skill's name, so "Gust" doubles as the sign of success; std::string makes this
        // a comparison of text, not of pointers.
        EXPECT_EQ(this->command(command), told == std::string("Gust"));
        EXPECT_THAT(heard(), ElementsAre(told));
    }
}

TEST_F(PlayerCommandTest, ATalentRestsFromTheCommandOn)
{
    EXPECT_TRUE(command("bloodline"));
    const Value first = hero->getBattleAction();
    EXPECT_EQ(first, Value::record({{"action", "bloodline"},
                                    {"skillId", 0},
                                    {"posType", "melee1"},
                                    {"cp", 100},
                                    {"effect", Value::record({{"skill_level", 2}})},
                                    {"BLSKILLID", "skill1019"},
                                    {"BLTYPE", 1}}));

    // The first command already started the cooldown of 3, so the same talent is refused at once,
    // and the refusal leaves the stored action and lastBattleAction as they were.
    EXPECT_FALSE(command("bloodline"));
    EXPECT_THAT(heard(), ElementsAre("Gust", "Gust rests for 3"));
    EXPECT_TRUE(hero->getBattleAction().isSameAs(first));
    EXPECT_TRUE(hero->lastBattleAction.isSameAs(first));

    // Cooldowns are kept by skill id, and the sage skill below shares "skill1019" with the talent,
    // so it would still be resting without this.
    hero->resetBattleData();
    hero->updateData(Key::SP, 100);
    // One roll is laid ready for the damage; at 0.5 the talent's 40 comes out as 40.
    const Dice dice({0.5});
    EXPECT_TRUE(hero->setPlayerCommand("senjutsu", 8, talent(40)));
    EXPECT_EQ(hero->getBattleAction(), Value::record({{"action", "senjutsu"},
                                                      {"skillId", 8},
                                                      {"posType", "melee1"},
                                                      {"sp", 100},
                                                      {"dmg", 40},
                                                      {"effect", Value::record({{"skill_level", 2}})},
                                                      {"SENSKILLID", "skill1019"}}));
    EXPECT_TRUE(hero->isBattleSkillCooldown("skill1019"));
}

TEST_F(PlayerCommandTest, ASkillForOneselfIsAimedSoAndCounted)
{
    const FighterPtr foe = fighter();
    battle.setDefender(foe);
    EXPECT_TRUE(command("skill"));
    EXPECT_EQ(battle.getDefender(), foe);
    learn("fire", 1);
    // The skill's record has no cooldown, so it can be commanded twice in a row. This time target
    // 1 replaces the defender with the hero, and both uses count in USE_SKILL.
    EXPECT_TRUE(command("skill"));
    EXPECT_EQ(battle.getDefender(), hero);
    EXPECT_EQ(hero->getBattleAction(), Value::record({{"action", "skill"}, {"skillId", "skill1"}}));
    EXPECT_EQ(hero->statisticBattle["USE_SKILL"], 2);
}

TEST_F(PlayerCommandTest, OtherCommandsAreTakenAsTheyCome)
{
    // The same second argument ends up under "item" for an item and under "skillId" for a class
    // skill; the remaining commands drop it.
    const std::pair<const char*, Value> cases[] = {
        {"weapon_attack", Value::record()},
        {"charge", Value::record({{"animation", "charge"}})},
        {"item", Value::record({{"item", "item7"}})},
        {"pass", Value::record()},
        {"dodge", Value::record()},
        {"class_skill", Value::record({{"skillId", "item7"}})},
        {"event_action", Value::record()},
    };
    for (const auto& [action, expected] : cases) {
        EXPECT_TRUE(hero->setPlayerCommand(action, "item7")) << action;
        EXPECT_EQ(hero->getBattleAction(), Value(expected).set("action", action)) << action;
    }
    // An unknown command is refused without touching the action, so the last one from the loop is
    // still there.
    EXPECT_FALSE(hero->setPlayerCommand("dance"));
    EXPECT_EQ(hero->getBattleAction()["action"], "event_action");
}

TEST_F(PlayerCommandTest, WhatTheTablesDontKnowIsRefusedAndLogged)
{
    Out::logger.clear();
    Value unknownLevel = talent();
    unknownLevel.remove("effect");
    // The hero has one skill, so slot 5 is empty. The talent below fails because its level cannot
    // be read without "effect". Neither is told to the player; each leaves one line in the log.
    EXPECT_FALSE(hero->setPlayerCommand("skill", 5));
    EXPECT_FALSE(hero->setPlayerCommand("bloodline", 0, unknownLevel));
    EXPECT_THAT(heard(), testing::IsEmpty());
    EXPECT_EQ(Out::logger.size(), 2);
    // The level has to be checked before the cooldown starts, or a refused talent would rest all
    // the same.
    EXPECT_FALSE(hero->isBattleSkillCooldown("skill1019"));
}

} // namespace
