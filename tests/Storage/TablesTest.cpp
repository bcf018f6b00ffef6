/*
 * Checks how the lookup tables turn the records of a file into the ones the game reads. Each test
 * builds a table from a short JSON list and then asks for known and unknown ids, since most tables
 * answer an unknown id with defaults instead of failing. Three things recur: which fields are
 * filled in, in what order ids are listed, and whether an answer is shared with the table or a
 * copy. Changes to a shared answer show up in later calls.
 */
#include "Storage/AnimationLibrary.h"
#include "Storage/GameData.h"
#include "Storage/GearBuffs.h"
#include "Storage/Library.h"
#include "Storage/MissionLibrary.h"
#include "Storage/NpcInfo.h"
#include "Storage/PetInfo.h"
#include "Storage/SkillLevels.h"
#include "Storage/SkillLibrary.h"
#include "StorageTest.h"

using TablesTest = StorageTest;

TEST_F(TablesTest, ARecordTakesWhatTheFileGivesAndDefaultsForTheRest)
{
    // The number and the record without an id are skipped, and the later wpn_1 replaces the
    // earlier one.
    Library.constructData(parsed("[{'id':'wpn_1','name':'Old'}, 7, {'name':'No id'},"
                                 " {'id':'wpn_1','name':'Reed','sellable':null,'usable':true,'weight':3}]"));
    const Value item = Library.getItemInfo("wpn_1");
    // A null given by the file is kept, and only absent fields get defaults. The default type is
    // the text null, not a null value.
    expectFields(item, "{'item_name':'Reed','item_sellable':null,'item_usable':true,'item_type':'null','item_mp':0}");
    // Fields the table does not know are dropped, and na has no default, so it is absent unless
    // given.
    EXPECT_FALSE(item.has("item_na") || item.has("weight"));
    EXPECT_FALSE(Library.has(""));
}

TEST_F(TablesTest, StoredRecordsAreSharedButCopiesAndDefaultsAreNot)
{
    MissionLibrary.constructData(parsed("[{'id':'msn_1'}, {'id':'msn_2'}]"));
    // This writes into the stored record. The two calls below write into a copy and into a fresh
    // default, so neither is seen again.
    MissionLibrary.getMissionInfo("msn_1")["msn_enemy"].push("ene_1");
    MissionLibrary.getCopy("msn_1")["msn_enemy"].push("ene_2");
    MissionLibrary.getMissionInfo("msn_9")["msn_enemy"].push("ene_3");
    expectFields(MissionLibrary.getMissionInfo("msn_1"), "{'msn_enemy':['ene_1']}");
    // The default lists are separate, or ene_1 would appear here too.
    expectFields(MissionLibrary.getMissionInfo("msn_2"), "{'msn_enemy':[]}");
    expectFields(MissionLibrary.getMissionInfo("msn_9"), "{'msn_enemy':[],'msn_id':'null'}");
}

TEST_F(TablesTest, BuildingAgainStartsFromNothing)
{
    EXPECT_FALSE(WeaponBuffs.constructed());
    WeaponBuffs.constructData(parsed("[{'id':'wpn_1','effects':[{}]}]"));
    EXPECT_EQ(WeaponBuffs.getCopy("wpn_1")["effects"].size(), 1);
    WeaponBuffs.constructData(Value::list());
    // An empty list still counts as built, which is different from a table that was not built at
    // all.
    EXPECT_TRUE(WeaponBuffs.constructed());
    EXPECT_EQ(WeaponBuffs.getCopy("wpn_1"), parsed("{'id':null,'effects':[]}"));
}

TEST_F(TablesTest, ItemListsAreFilteredAndSortedByNumber)
{
    Library.constructData(parsed("[{'id':'wpn_10','category':'clan,crew'}, {'id':'wpn_2'}, {'id':'wpn_1','na':false},"
                                 " {'id':'wpn_3','na':true}, {'id':'old_wpn_7'}, {'id':'set_01_0'}, {'id':'set_01_1'},"
                                 " {'id':'item_2','mp':5}, {'id':'item_1','mp':'0'}]"));
    // An id only has to contain the kind, so old_wpn_7 is listed. The ending is compared as a
    // number, which puts wpn_10 after wpn_2, and wpn_3 is left out as unavailable.
    EXPECT_EQ(Library.getItemIds(), QStringList({"old_wpn_7", "wpn_1", "wpn_2", "wpn_10"}));
    // One match in the comma-separated categories is enough, and the gender does not exclude ids
    // that carry none.
    EXPECT_EQ(Library.getItemIds("wpn", 1, "clan"), QStringList({"wpn_10"}));
    EXPECT_EQ(Library.getItemIds("set", 1), QStringList({"set_01_1"}));
    // Food is a consumable with mp above zero, so the text 0 on item_1 does not qualify.
    EXPECT_EQ(Library.getFoodIds(), QStringList({"item_2"}));
    EXPECT_EQ(Library.getConsumableIds(), QStringList({"item_1", "item_2"}));
}

TEST_F(TablesTest, SkillsAreListedByTypeAndCategory)
{
    SkillLibrary.constructData(parsed("[{'id':'skill_100','type':'1','na':true}, {'id':'skill_10','type':1},"
                                      " {'id':'skill_2','type':'1','na':false},"
                                      " {'id':'skill_3','type':'11','category':'clan','hit_chance':12.9,"
                                      "  'attack_hit_position':'near'}]"));
    // The type matches as a number or as text but must match whole, so type 11 is not found.
    // Unavailable skills are listed here but not by getEncyIds.
    EXPECT_EQ(SkillLibrary.getSkillIds(1), QStringList({"skill_2", "skill_10", "skill_100"}));
    EXPECT_EQ(SkillLibrary.getEncyIds("1"), QStringList({"skill_2", "skill_10"}));
    EXPECT_EQ(SkillLibrary.getSkillByCategory("clan"), QStringList({"skill_3"}));
    EXPECT_EQ(SkillLibrary.getExtremeHitChance("skill_3"), 12);
    // The hit position is kept under the file's own name as well as the prefixed one.
    expectFields(SkillLibrary.get("skill_3"), "{'attack_hit_position':'near','skill_attack_hit_position':'near'}");

    const Value unknown = SkillLibrary.getSkillInfo("skill_4");
    expectFields(unknown, "{'skill_id':'null','skill_type':'0','skill_level':1,'skill_target':'Single','anims':{}}");
    EXPECT_FALSE(unknown.has("category") || unknown.has("skill_attack_hit_position"));
}

TEST_F(TablesTest, ASkillsEffectsGetTheirDefaults)
{
    SkillBuffs.constructData(
        parsed("[{'skill_id':'skill_1','skill_effect':[{'effect':'burn','calc_type':''}, null]}]"));
    // The empty calc_type counts as given and stays, and the null keeps its place in the list.
    EXPECT_EQ(SkillBuffs.getSkillBuff("skill_1")["skill_effect"],
              parsed("[{'effect':'burn','calc_type':'','duration':0,'amount':0,'amount_prc':0,'amount_hp':0,"
                     "  'amount_cp':0,'chance':100,'reduce_type':'MAX','no_disperse':false}, null]"));
    EXPECT_EQ(SkillBuffs.getCopy("skill_2"), parsed("{'skill_id':null,'skill_effect':[]}"));
}

TEST_F(TablesTest, ALevelsFaintIsShortenedOnce)
{
    const Value records = parsed("[{'id':'skill_1:3','effects':[{'effect':'wind_faint','duration':3},"
                                 "  {'effect':'stun','duration':3}, {'effect':'fire_faint'}]}]");
    // The second build uses the same records, so shortening must not write into the input: 3 would
    // otherwise become 2 and then 1.
    for (int build = 0; build < 2; ++build) {
        TalentSkillLevel.constructData(records);
        // A first read whose answer is dropped shows that reading does not shorten the effect
        // again.
        TalentSkillLevel.getTalentSkillLevels("skill_1", 3);
        const Value effects = TalentSkillLevel.getTalentSkillLevels("skill_1", "3")["effects"];
        expectFields(effects[0], "{'duration':2,'calc_type':'percent','amount_protection':0}");
        expectFields(effects[1], "{'duration':3}");
        // Without a duration the result is 0, not -1.
        expectFields(effects[2], "{'duration':0}");
        EXPECT_FALSE(effects[0].has("chance"));
    }
}

TEST_F(TablesTest, ALevelIsTheFilesRecordOrFalse)
{
    SenjutsuSkillLevel.constructData(parsed("[{'id':'skill_1:1','anything':4}]"));
    // This table passes unknown fields through and only adds the missing list of effects.
    EXPECT_EQ(SenjutsuSkillLevel.getCopy("skill_1", 1), parsed("{'id':'skill_1:1','anything':4,'effects':[]}"));
    // An unknown level gives false here, while getCopy below gives an empty record.
    EXPECT_EQ(SenjutsuSkillLevel.getSenjutsuSkillLevels("skill_1", 2), false);
    EXPECT_EQ(SenjutsuSkillLevel.getCopy("skill_1", 2), Value::record());
}

TEST_F(TablesTest, PosesOfAKindComeAsRecordsInOrder)
{
    AnimationLibrary.constructData(parsed("[{'id':'ani_12','category':'win'}, {'id':'ani_1','category':'dodge'},"
                                          " {'id':'ani_7','category':'win','label':'bow'}]"));
    const Value poses = AnimationLibrary.getCategory("win");
    EXPECT_EQ(poses.size(), 2);
    // The win poses are sorted by number, so ani_7 comes before ani_12 although the file has them
    // the other way round.
    expectFields(poses[0], "{'id':'ani_7','label':'bow','loop':false}");
    EXPECT_EQ(AnimationLibrary.getAnimation("ani_2")["label"], "");
}

TEST_F(TablesTest, PetsAndNpcsAreCompletedWhenKnown)
{
    PetInfo.constructData(parsed("[{'id':'pet_1','level':10,'combine':true}, {'id':'pet_2','hp':0,'combine':false},"
                                 " {'id':'pet_3','hp':500,'agility':3,'combustion':9}]"));
    // Missing health, CP and agility are worked out from the level: level 10 gives 460 and 19.
    expectFields(PetInfo.getCopy("pet_1"), "{'pet_hp':460,'pet_cp':460,'pet_agility':19,'pet_combustion':0}");
    // A health of 0 is treated as not given. Without a level the result is the base of 60 and 9.
    expectFields(PetInfo.getPetStats("pet_2"), "{'pet_hp':60,'pet_agility':9}");
    // Given health and agility are kept, but the file's combustion of 9 is not taken over.
    expectFields(PetInfo.getPetStats("pet_3"), "{'pet_hp':500,'pet_agility':3,'pet_combustion':0}");
    // An unknown pet is not completed, so its health stays null.
    expectFields(PetInfo.getPetStats("pet_4"), "{'pet_hp':null,'pet_combine':false}");
    EXPECT_EQ(PetInfo.getCombinePet(), QStringList({"pet_1"}));

    NpcInfo.constructData(parsed("[{'id':'npc_1','hp':800,'na':true}, {'id':'npc_2'}]"));
    expectFields(NpcInfo.getNpcStats("npc_1"), "{'npc_max_hp':800,'npc_combustion':5}");
    EXPECT_FALSE(NpcInfo.getNpcStats("npc_3").has("npc_combustion"));
    EXPECT_EQ(NpcInfo.getEncyIds(), QStringList({"npc_2"}));
}

TEST_F(TablesTest, AMissionWithoutAGradeIsOfGradeA)
{
    MissionLibrary.constructData(parsed("[{'id':'msn_1','grade':'tp'}, {'id':'msn_2','visible':true}]"));
    // The grade tp keeps msn_1 out, while msn_2 has no grade and is found under a.
    EXPECT_EQ(MissionLibrary.getMissionIds("a"), QStringList({"msn_2"}));
}

TEST_F(TablesTest, GearCopiesAreSharedUntilTheCacheIsCleared)
{
    const char* record = "{'id':'back_1','effects':[{'effect':'dodge_increase','calc_type':'number'}]}";
    BackItemBuffs.constructData(Value::list({parsed(record)}));
    // The change lands in a cached copy, so the next getCopy sees the 9 while the stored record
    // does not.
    BackItemBuffs.getCopy("back_1")["effects"][0].set("amount", 9);
    expectFields(BackItemBuffs.getCopy("back_1")["effects"][0], "{'amount':9,'chance':100,'calc_type':'number'}");
    EXPECT_EQ(BackItemBuffs.getBackItemBuff("back_1"), parsed(record));

    // After clearing, the copy is made anew from the record, and the amount is back at its
    // default.
    BackItemBuffs.clearCached();
    expectFields(BackItemBuffs.getCopy("back_1")["effects"][0], "{'amount':0}");
}

TEST_F(TablesTest, KeyedDataAnswersTheDataItself)
{
    // The talent tables are not built themselves but read their entries from GameData under these
    // two ids.
    GameData.constructData(parsed("[{'id':'talent_info','data':{'eye':{'price_gold':5}}},"
                                  " {'id':'talent_description','data':{'talent_eye_skill_1':'first'}}]"));
    EXPECT_EQ(TalentInfo.getTalentInfos("eye")["price_gold"], 5);
    EXPECT_EQ(TalentSkillDescriptions.getTalentSkillDescriptions("talent_eye_skill_1"), "first");
    EXPECT_TRUE(TalentSkillDescriptions.getTalentSkillDescriptions("talent_eye_skill_7").isMissing());
    // GameData answers an unknown id with an empty record of the usual shape, so its data can be
    // read without a check.
    EXPECT_EQ(GameData.get("shop"), parsed("{'id':'','data':{}}"));
}
