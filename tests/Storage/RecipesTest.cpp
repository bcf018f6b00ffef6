/*
 * Checks the recipe tables: the blacksmith's weapons, the material, hunting and clan markets, and
 * the costs of learning. The markets are built from a server's list of offers, while the
 * blacksmith and the learning costs answer without being built here. The markets differ in how
 * they treat gender, repeated ids and a second build, so the tests feed them similar lists and
 * compare the answers.
 */
#include "Storage/BlacksmithData.h"
#include "Storage/ForgeData.h"
#include "Storage/LearnRequirements.h"
#include "StorageTest.h"

class RecipesTest : public StorageTest {
protected:
    // Makes one offer per id, each costing two of material_01. The text is parsed anew for every
    // id, so a later change to one offer does not reach the others.
    static Value offers(const QStringList& ids)
    {
        Value items = Value::list();
        for (const QString& id : ids)
            items.push(parsed("{'requirements':{'materials':['material_01'],'qty':[2]}}").set("item", id));
        return items;
    }
};

TEST_F(RecipesTest, TheBlacksmithAnswersANewRecordForEachWeapon)
{
    // Writing into an answer must not reach the recipe itself, so the next call still lists
    // material_01 alone.
    BlacksmithData.getForgeItems("wpn_609")["item_materials"].push("material_99");
    EXPECT_EQ(BlacksmithData.getForgeItems("wpn_609"),
              parsed("{'item_materials':['material_01'],'item_mat_price':['1'],'gold_price':1000,'token_price':100,"
                     " 'req_weapon':'wpn_03'}"));
    EXPECT_EQ(BlacksmithData.weaponList.size(), 64);
    EXPECT_EQ(BlacksmithData.getForgeItems(BlacksmithData.weaponList.last())["item_materials"][5], "material_06");
    EXPECT_EQ(BlacksmithData.getForgeItems("wpn_03"), Value::record());
}

TEST_F(RecipesTest, OnlyTheMaterialMarketListsByGender)
{
    // The player's gender is 0, so the material market hides set_588_1. An id without a gender
    // stays, and so does pet_12_3, whose last number is not a gender.
    const Value items = offers({"set_588_1", "set_588_0", "set_588", "pet_12_3", "wpn_1"});
    ForgeData.constructData(items);
    ForgeDataHunting.constructData(items);
    EXPECT_EQ(ForgeData.getItemByCategory("set"), QStringList({"set_588_0", "set_588"}));
    EXPECT_EQ(ForgeData.getItemByCategory("pet"), QStringList({"pet_12_3"}));
    EXPECT_EQ(ForgeDataHunting.getItemByCategory("set"), QStringList({"set_588_1", "set_588_0", "set_588"}));
}

TEST_F(RecipesTest, AMarketKeepsItsFirstListAndTheLastEntryOfAnId)
{
    // wpn_3 has no requirements and is therefore not listed. The repeated wpn_1 keeps its first
    // place in the list but takes its record, with the end date, from the later entry.
    Value items = offers({"wpn_1", "wpn_2", "wpn_1"}).push(parsed("{'item':'wpn_3'}"));
    items[2].set("end", "Friday");
    ForgeData.constructData(items);
    // The second build is ignored, so wpn_4 stays unknown and is answered with empty fields.
    ForgeData.constructData(offers({"wpn_4"}));
    EXPECT_EQ(ForgeData.getItemByCategory(), QStringList({"wpn_1", "wpn_2"}));
    EXPECT_EQ(ForgeData.getForgeItems("wpn_1"),
              parsed("{'item_materials':['material_01'],'item_mat_price':[2],'item_mat_end':'Friday'}"));
    EXPECT_FALSE(ForgeData.getForgeItems("wpn_2").has("item_mat_end"));
    EXPECT_EQ(ForgeData.getForgeItems("wpn_4"), parsed("{'item_materials':[],'item_mat_price':[],'item_mat_end':''}"));
}

TEST_F(RecipesTest, BuiltInClanRecipesFillTheServersGaps)
{
    Value items = offers({"wpn_6006", "wpn_1", "wpn_6008", "wpn_1"});
    items[2].set("prestige", "1200.7");
    items[3].set("prestige", 9);
    // The null is skipped. wpn_6004 comes without requirements and is filled from the built-in
    // recipe, while wpn_2 has none to fall back on and is left out.
    ForgeDataClan.constructData(
        items.push(nullptr).push(parsed("{'item':'wpn_6004'}")).push(parsed("{'item':'wpn_2'}")));

    EXPECT_EQ(ForgeDataClan.getItemByCategory(), QStringList({"wpn_6006", "wpn_1", "wpn_6008", "wpn_6004"}));
    // wpn_6006 keeps the server's materials and borrows only the missing prestige. The text 1200.7
    // is cut to 1200, and the 9 on the second wpn_1 does not show.
    const std::pair<const char*, const char*> cases[] = {
        {"wpn_6004", "{'item_materials':['wpn_6001','wpn_4001'],'item_mat_price':[1,1],'item_prestige':50000}"},
        {"wpn_6006", "{'item_materials':['material_01'],'item_prestige':50000}"},
        {"wpn_6008", "{'item_prestige':1200}"},
        {"wpn_1", "{'item_prestige':0}"},
        {"wpn_6010", "{'item_materials':[],'item_prestige':0}"},
    };
    for (const auto& [id, expected] : cases)
        expectFields(ForgeDataClan.getForgeItems(id), expected);

    // Unlike the material market, this one is replaced by a later build, and a value that is no
    // list empties it.
    ForgeDataClan.constructData("no list");
    EXPECT_EQ(ForgeDataClan.getItemByCategory(), QStringList());
}

TEST_F(RecipesTest, LearningCostsEndWithTheirTables)
{
    EXPECT_EQ(PetLearnRequirements.getSkillRequirements(4),
              parsed("{'golds':30000,'tokens':120,'material_01':6,'material_02':4,'material_03':2,'material_04':0,"
                     " 'material_05':0}"));
    // A level outside the table gives false, not an empty record, so callers can tell it from a
    // free one.
    EXPECT_EQ(PetLearnRequirements.getSkillRequirements(1), false);
    EXPECT_EQ(PetLearnRequirements.getSkillRequirements(7), false);

    int total = 0;
    for (int level = 1; level <= 10; ++level)
        total += TalentLevelLearnRequirements.getSkillRequirements(level)["tp"].toInt();
    EXPECT_EQ(total, 2540);
    EXPECT_EQ(SenjutsuLevelLearnRequirements.getSkillRequirements(4), parsed("{'ss':50}"));
    EXPECT_EQ(SenjutsuLevelLearnRequirements.getSkillRequirements(), false);
    EXPECT_EQ(TalentLevelLearnRequirements.getSkillRequirements(11), false);
}
