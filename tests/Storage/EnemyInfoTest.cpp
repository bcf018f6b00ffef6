/*
 * Checks how an enemy's record from the file becomes the figures used in a battle. The fixture
 * builds one small table whose records each lead to a different rule, and the tests set the
 * player's level and the battle's settings before asking for a copy. Those settings must come
 * first, because the copy is computed from them. The stored record is read as well, to show that
 * scaling stays in the copy.
 */
#include "Storage/EnemyInfo.h"
#include "StorageTest.h"

class EnemyInfoTest : public StorageTest {
protected:
    EnemyInfoTest()
    {
        EnemyInfo.constructData(parsed(
            "[{'id':'ene_81','calculation':1}, {'id':'ene_83','hp':5},"
            " {'id':'ene_1','calculation':500,'calculation_agility':20}, {'id':'ene_2','calculation':500,'agility':7},"
            " {'id':'ene_3','attacks':null,'na':true,'enemy_ai':true,'ai_exam':1,'aim':2},"
            " {'id':'ene_4','level':9,'hp':1001,'cp':11,'dodge':5,'accuracy':3,'purify':4,"
            "  'attacks':[{'dmg':125},{'dmg':-5}]},"
            " {'id':'ene_5','calculation':[10,20,30],'blows':[1,2,3],'attacks':[{'dmg':7}]}]"));
    }
};

TEST_F(EnemyInfoTest, NumbersFollowTheFirstRuleThatFits)
{
    // The second column is the player's level. ene_83 gets its health from a curve although its
    // record says 5, ene_1 takes 500 x 50 = 25000, and ene_3 falls back to the mission's level.
    // For ene_5 the level picks a step: 10 x 9 = 90 at level 9, then 20 x 10 = 200 at level 10,
    // where the blow also doubles from 7 to 14.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"ene_81", "80", "{'enemy_hp':42120,'enemy_cp':42120,'enemy_max_hp':42120,'enemy_agility':62}"},
        {"ene_83", "60", "{'enemy_hp':37930,'enemy_agility':80.5}"},
        {"ene_1", "50", "{'enemy_level':55,'enemy_hp':25000,'enemy_cp':25000,'enemy_agility':80}"},
        {"ene_2", "50", "{'enemy_level':55,'enemy_hp':25000,'enemy_agility':7}"},
        {"ene_3", "50", "{'enemy_level':10,'enemy_hp':330,'enemy_cp':330,'enemy_agility':21,'attacks':[]}"},
        {"ene_4", "50", "{'enemy_level':9,'enemy_hp':1001,'enemy_max_hp':1001}"},
        {"ene_5", "9", "{'enemy_hp':90,'attacks':[{'dmg':7}]}"},
        {"ene_5", "10", "{'enemy_hp':200,'attacks':[{'dmg':14}]}"},
        {"ene_5", "50", "{'enemy_hp':1500,'attacks':[{'dmg':21}]}"}, // as at the last step
        {"ene_82", "50", "{'enemy_name':'null','enemy_hp':330}"},    // has a curve, but no record
        {"ene_999", "50", "{'enemy_name':'null','enemy_hp':330,'attacks':[]}"},
    };
    Character.battle.mission_level = 10;
    for (const auto& [id, level, expected] : cases) {
        Character.character_lvl = level;
        expectFields(EnemyInfo.getCopy(id), expected);
    }
}

TEST_F(EnemyInfoTest, BossLevelsAreDrawnFromTheirWholeRange)
{
    Character.character_lvl = "50";
    // With no lead required, the boss of ene_1 may stand anywhere from the player's level to five
    // above it.
    Character.battle.leastBossLead = 0;
    for (const auto& [roll, curveBoss, huntedBoss] : {std::tuple{0.001, 40, 50}, {0.999, 60, 55}}) {
        // Rolls near 0 and near 1 reach both ends of each range. The replaced source stays in
        // place until the fixture's destructor restores it.
        rollAlways(roll);
        EXPECT_EQ(EnemyInfo.getCopy("ene_81")["enemy_level"], curveBoss);
        EXPECT_EQ(EnemyInfo.getCopy("ene_1")["enemy_level"], huntedBoss);
    }
}

TEST_F(EnemyInfoTest, HardModeAndTheTestBattleMultiplyTheCopyOnly)
{
    Character.character_lvl = "40";
    Character.battle.isHard = true;
    // Hard mode takes the level from the player, 40 x 2 = 80, not from the record's 9. Purify and
    // the negative damage are not multiplied.
    expectFields(EnemyInfo.getCopy("ene_4"),
                 "{'enemy_level':80,'enemy_max_hp':2002,'enemy_dodge':10,"
                 " 'enemy_accuracy':6,'enemy_purify':4,'attacks':[{'dmg':250},{'dmg':-5}]}");
    Character.battle.scale = 0.7;
    // Health is cut only once, after both factors: 1001 x 2 x 0.7 = 1401.4 gives 1401, while
    // cutting 700.7 first would give 1400.
    expectFields(EnemyInfo.getCopy("ene_4"), "{'enemy_level':28,'enemy_max_hp':1401}");
    Character.battle.isHard = false;
    expectFields(EnemyInfo.getCopy("ene_4"), "{'enemy_hp':700,'enemy_cp':7,'enemy_dodge':5,'enemy_accuracy':3,"
                                             " 'attacks':[{'dmg':87.5},{'dmg':-5}]}");
    // The stored record still has its own figures after three scaled copies.
    expectFields(EnemyInfo.getEnemyStats("ene_4"), "{'enemy_hp':1001,'attacks':[{'dmg':125},{'dmg':-5}]}");
}

TEST_F(EnemyInfoTest, AiFlagsAreKeptAndUnavailableEnemiesUnlisted)
{
    const Value enemy = EnemyInfo.getEnemyStats("ene_3");
    expectFields(enemy, "{'enemy_ai':true,'ai_exam':1}");
    // The field aim begins like the flags but is not one of them, so it is dropped.
    EXPECT_FALSE(enemy.has("aim"));
    EXPECT_EQ(EnemyInfo.getEncyIds(), QStringList({"ene_1", "ene_2", "ene_4", "ene_5", "ene_81", "ene_83"}));
}
