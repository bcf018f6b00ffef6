/*
 * Checks the player's figures as they are put together from level, attributes, talents, gear and
 * sage skills. Most tests set up the Character and the buff tables, collect every figure in one
 * record and compare the fields that matter. The order of the steps shows in the results, since
 * percentages are taken of whatever the earlier steps left. Further tests call the gear and talent
 * helpers directly, and the last one covers the experience tables.
 */
#include "Storage/StatManager.h"
#include "Storage/ExpManager.h"
#include "Storage/GearBuffs.h"
#include "Storage/SkillLevels.h"
#include "Storage/stats/GearEffects.h"
#include "Storage/stats/GearSlots.h"
#include "Storage/stats/TalentBonuses.h"
#include "StorageTest.h"

class StatManagerTest : public StorageTest {
protected:
    // Passes only the name of the stat, so the level, attributes and equipment come from
    // Character. Some results are numbers and others are text with one decimal.
    static Value figures()
    {
        Value all = Value::record();
        for (const char* stat : {"hp", "cp", "sp", "agility", "critical", "dodge", "purify", "accuracy"})
            all.set(stat, StatManager.calculate_stats_with_data(stat));
        return all;
    }

    // Sets up a player for whom attributes, talents and gear all count, which makes a skipped or
    // misplaced step visible in the health.
    static void beVeteran()
    {
        Character.character_lvl = "50";
        Character.atrrib_earth = 20;
        Character.atrrib_water = 10;
        Character.atrrib_wind = 15;
        Character.atrrib_lightning = 5;
        Character.character_talent_skills = "skill_1003:5,skill_1046:2";
        Character.character_weapon = "wpn_1";
        WeaponBuffs.constructData(
            parsed("[{'id':'wpn_1','effects':[{'effect':'increase_attrib_earth','amount':5,'calc_type':'number'},"
                   "  {'effect':'max_hp_increase','amount':10}]}]"));
    }
};

TEST_F(StatManagerTest, ANewCharacterHasTheBaseFigures)
{
    Character.character_lvl = "1";
    EXPECT_EQ(figures(), parsed("{'hp':100,'cp':100,'sp':-2160,'agility':10,'critical':'5.0','dodge':'5.0',"
                                " 'purify':'0.0','accuracy':'0.0'}"));
    // A stat that does not exist gives a missing value instead of zero.
    EXPECT_TRUE(StatManager.calculate_stats_with_data("luck").isMissing());
}

TEST_F(StatManagerTest, TalentsComeBeforeGear)
{
    beVeteran();
    // The weapon's 5 earth lifts the health from 2660 to 2810, the talents bring it to 3160, and
    // the weapon's 10 percent comes last: 3160 + 316 = 3476.
    expectFields(figures(), "{'hp':3476,'cp':2360,'agility':78,'critical':'7.0','dodge':'11.0','purify':'4.0'}");
}

TEST_F(StatManagerTest, GivenInputsCountOnlyWithALevelAndAWeapon)
{
    beVeteran();
    // The given inputs use gear but no talents: 20 + 5 earth makes 2810, and the weapon adds a
    // tenth.
    EXPECT_EQ(StatManager.calculate_stats_with_data("hp", "50", 20, 0, 0, 0, "wpn_1"), 2810 + 281);
    // Lightning is the fourth attribute and gives 0.4 a point, so 5 + 3 x 0.4 = 6.2.
    EXPECT_EQ(StatManager.calculate_stats_with_data("critical", 1, 0, 0, 0, 3, "wpn_2"), "6.2");
    EXPECT_EQ(StatManager.calculate_stats_with_data("purify", 1, 0, 7, 0, 0, "wpn_2"), "2.8");
    // Without a weapon, or with level 0 as below, the other inputs are dropped and the player's
    // own figure comes back.
    EXPECT_EQ(StatManager.calculate_stats_with_data("hp", "1", 1), 3476);
    EXPECT_EQ(StatManager.calculate_stats_with_data("hp", "0", 1, 0, 0, 0, "wpn_1"), 3476);
}

TEST_F(StatManagerTest, BareFiguresIgnoreGearAndTalents)
{
    beVeteran();
    // Each level gives 40 and each point of earth 30: 60 + 50 x 40 + 20 x 30 = 2660, without the
    // weapon's 5 earth.
    EXPECT_EQ(StatManager.calculate_stats("hp"), 2660);
    EXPECT_EQ(StatManager.calculate_stats("agility"), 74);
    EXPECT_EQ(StatManager.calculate_stats("dodge"), "11.0");
    EXPECT_TRUE(StatManager.calculate_stats("sp").isMissing());
}

TEST_F(StatManagerTest, EachTalentRaisesItsFigures)
{
    Character.character_lvl = "100";
    Character.atrrib_earth = 23; // 4750 HP
    Character.atrrib_water = 98; // 7000 CP, and 39.2 purify
    // skill_1052:10 adds a tenth of the CP to the health, and that CP already includes other
    // talents: 7000 gives 700, but with skill_1010:5 it is 7700 and gives 770. Percentages of two
    // talents are added before use, so 10 and 5 percent of 7000 make 8050, not 8085. In the last
    // row a level past the table, a leading zero, a zero and a missing level all have no effect.
    const std::pair<const char*, const char*> cases[] = {
        {"skill_1003:7", "{'hp':5082,'agility':120}"},
        {"skill_1052:10", "{'hp':5450}"},
        {"skill_1052:10,skill_1010:5", "{'hp':5520,'cp':7700}"},
        {"skill_1010:5,skill_1061:5", "{'cp':8050,'purify':'44.2'}"},
        {"skill_1051:10", "{'purify':'49.2'}"},
        {"skill_1051:1", "{'purify':'45.2'}"},
        {"skill_1102:10", "{'purify':'46.2'}"},
        {"skill_1119:10", "{'agility':129}"},
        {"skill_1006:4", "{'dodge':'9.0','accuracy':'4.0'}"},
        {"skill_1006:12", "{'dodge':'17.0','accuracy':'0.0'}"},
        {"skill_1009:10", "{'critical':'10.0'}"},
        {"skill_1009:11,skill_1009:05,skill_1119:0,skill_1003", "{'critical':'5.0','agility':109,'hp':4750}"},
    };
    for (const auto& [talents, expected] : cases) {
        SCOPED_TRACE(talents);
        Character.character_talent_skills = talents;
        expectFields(figures(), expected);
    }
}

TEST_F(StatManagerTest, GearIsVisitedInOrderAndPercentagesCompound)
{
    Character.character_lvl = "88";
    // All three slots wear the same id, so each must look it up in its own table.
    Character.character_weapon = Character.character_back_item = Character.character_accessory = "gear";
    WeaponBuffs.constructData(parsed("[{'id':'gear','effects':[{'effect':'agility_increase','amount':10},"
                                     " {'effect':'increase_attrib_wind','amount':3.9}, null,"
                                     " {'effect':'critical_increase','amount':10}]}]"));
    BackItemBuffs.constructData(parsed("[{'id':'gear','effects':[{'effect':'increase_agility','amount':10},"
                                       " {'effect':'max_sp_increase','amount':50},"
                                       " {'effect':'decrease_purify','amount':1,'calc_type':'number'}]}]"));
    AccessoryBuffs.constructData(
        parsed("[{'id':'gear','effects':[{'effect':'agility_decrease','amount':20.7,'calc_type':'number'},"
               " {'effect':'max_cp_decrease','amount':50}]}]"));
    // The 3.9 wind counts as 3, giving 5 + 1.2 = 6.2 dodge and 97 + 3 = 100 agility. That grows by
    // a tenth twice, to 110 and 121, and then loses 20, as 20.7 is cut. Purify may fall below
    // zero.
    expectFields(figures(), "{'agility':101,'critical':'5.0','dodge':'6.2','purify':'-1.0','sp':1370,'cp':1790}");
}

TEST_F(StatManagerTest, AnEffectWithoutACalcTypeIsFlatExceptOnAMaximum)
{
    // The group has one entry per slot, and the two missing values stand for slots without
    // effects.
    const gear::Group group = {parsed("[{'effect':'up','amount':10}]"), Value(), Value()};
    EXPECT_EQ(gear::applyEffects(200, group, {"up"}, {}), 210);
    EXPECT_EQ(gear::applyMaxEffects(200, group, "up", "down"), 220);
}

TEST_F(StatManagerTest, PassiveStatsOfTalentsAreTakenOfTheBase)
{
    beVeteran();
    TalentSkillLevel.constructData(
        parsed("[{'id':'skill_1046:2','passive_stats':[{'field':'max_hp','calc':'percent','amount':10,'types':[4]},"
               " {'field':'critical','calc':'percent','amount':3.25}, {'field':'agility','amount':'much'}]}]"));
    // The extra tenth is of the 2810 before talents, so 281 is added to the finished 3476. The
    // critical chance gains 3.25 points, not percent of itself, and 10.25 is shown as 10.3. An
    // amount that is no number adds nothing.
    expectFields(figures(), "{'hp':3757,'critical':'10.3','agility':78}");
}

TEST_F(StatManagerTest, SageSkillsAddOnlyTheirUnconditionalFlatStats)
{
    Character.character_lvl = "1";
    Character.atrrib_earth = Character.atrrib_water = 30; // 1000 of each
    Character.character_senjutsu_skills = "skill_3001:10,skill_3208:2,skill_3500:1,skill_3501";
    SenjutsuSkillLevel.constructData(parsed(
        "[{'id':'skill_3208:2','increase_max_hp':6,'increase_max_cp':10},"
        " {'id':'skill_3500:1','increase_max_hp':50,'passive_stats':[{'field':'max_hp','calc':'number','amount':300.9},"
        "  {'field':'max_cp','calc':'number','amount':200}, {'field':'max_cp','calc':'percent','amount':50},"
        "  {'field':'critical','calc':'number','amount':2}, {'field':'critical','calc':'percent','amount':2},"
        "  {'field':'dodge','calc':'number','amount':2,'skills':[]}, {'field':'sp','calc':'number','amount':9}]}]"));
    // The CP is 1000 plus 10 percent from skill_3208 plus the flat 200, with the 50 percent
    // passive left out. The dodge passive has a skills field, and even an empty one makes it
    // conditional, so dodge stays at 5.0.
    expectFields(figures(), "{'hp':1480,'cp':1300,'sp':-2160,'critical':'7.0','dodge':'5.0'}");
}

TEST_F(StatManagerTest, SlotRecordsKeepFractionsAndHaveTheirOwnOrder)
{
    const Value weapon = parsed("{'effect':'agility_decrease','amount':50,'type':'percent','effect2':'dodge_increase',"
                                " 'amount2':2.7,'effect4':'agility_increase','amount4':100}");
    const Value accessory = parsed("{'effect':'max_hp_increase','amount':100,'effect4':'dodge_increase','amount4':9}");
    Character.character_talent_skills = "skill_1003:10";
    // The weapon's 2.7 is not cut, and the dodge in the accessory's fourth effect is not counted.
    EXPECT_EQ(gear::checkEquippedSet("dodge", 0, weapon, nullptr, accessory, true), 2.7);
    // The last argument decides whether talents count, here skill_1003:10.
    EXPECT_EQ(gear::checkEquippedSet("agility", 100, weapon, nullptr, accessory, false), 100);
    EXPECT_EQ(gear::checkEquippedSet("agility", 100, weapon, nullptr, accessory, true), 120);
    // The flat 100 joins after the talent's tenth: 1000 + 100 + 100 = 1200. Adding it first would
    // give 1210.
    EXPECT_EQ(gear::checkEquippedSet("hp", 1000, weapon, nullptr, accessory, true), 1200);
}

TEST_F(StatManagerTest, TalentBonusesAreSummedOverTheList)
{
    Character.character_talent_skills = "skill_1014:10,skill_1101:3,skill_1030:4,skill_1001:3";
    EXPECT_EQ(talents::getReduceDamagePercentFromTalent(), 11);
    EXPECT_EQ(talents::getWeakenChancePercentFromTalent(), talents::Pair(14, 4));
    EXPECT_EQ(talents::getExtraDamageForTaijutsuFromTalent(), 2.4);
    // None of the listed talents freezes, so the sum stays at zero.
    EXPECT_EQ(talents::getFrozenChanceFromTalent(), 0);
}

TEST_F(StatManagerTest, ExperienceMarksRiseAndEndOutOfReach)
{
    for (int level = 2; level <= 100; ++level)
        EXPECT_GT(StatManager.calculate_xp(level), StatManager.calculate_xp(level - 1)) << level;
    EXPECT_EQ(StatManager.calculate_xp(1), 15);
    EXPECT_EQ(StatManager.calculate_xp(100), 156'101'642);
    for (const int level : {-1, 0, 101}) {
        // This is what remains of 99,999,999,999 in 32 bits. It still lies above the mark of level
        // 100, so it cannot be reached.
        EXPECT_EQ(StatManager.calculate_xp(level), 1'215'752'191);
        EXPECT_EQ(StatManager.calculate_pet_xp(level), 99'999'999'999);
    }
    EXPECT_EQ(ExpManager.calculate_xp(85), 85'241'560);
    EXPECT_EQ(ExpManager.calculate_xp(86), 99'999'999'999);
    EXPECT_EQ(ExpManager.calculate_pet_xp(86), 89'503'638);
}
