/*
 * Checks how the player's belongings, kept as comma-separated strings of ids with optional counts,
 * are added to, reduced, looked up and filled from rewards. The tests write the public strings of
 * Character or call its methods, then compare the whole string, so the order of entries matters as
 * much as the amounts. Ids that begin alike, such as material_1 and material_10, stand side by
 * side to catch a match on part of an id. The last tests turn to the names shown to players.
 */
#include "StorageTest.h"

using CharacterTest = StorageTest;

TEST_F(CharacterTest, CountsGrowWhereTheyStandAndNewEntriesGoFirst)
{
    Character.addMaterials("material_1", 3);
    // A count inside the id wins over the argument: the entry becomes material_10:4, not 99.
    Character.addMaterials("material_10:4", 99);
    Character.addMaterials("material_1", 2);
    EXPECT_EQ(Character.character_materials, "material_10:4,material_1:5");
    EXPECT_EQ(Character.getMaterialAmount("material_1"), 5);
    // Both entries begin with this text, so a search by prefix would find an amount here.
    EXPECT_EQ(Character.getMaterialAmount("material_"), 0);
    EXPECT_EQ(Character.getMaterialsAsArray(), QStringList({"material_10:4", "material_1:5"}));
}

TEST_F(CharacterTest, EachRemovalTakesFromItsOwnListUntilTheEntryIsGone)
{
    using Inventory = player::Inventory;
    // Each removal method is paired with the one string it may change, through pointers to
    // members.
    const std::pair<void (Inventory::*)(const QString&, int), QString Inventory::*> cases[] = {
        {&Inventory::removeWeapon, &Inventory::character_weapons},
        {&Inventory::removeBackItem, &Inventory::character_back_items},
        {&Inventory::removeMaterials, &Inventory::character_materials},
        {&Inventory::removeEssentials, &Inventory::character_essentials},
        {&Inventory::removeConsumables, &Inventory::character_consumables},
    };
    for (const auto& [remove, list] : cases) {
        // The longer id comes first, so a plain text search for a_1 would hit a_10.
        Character.*list = "a_10:4,a_1:5";
        (Character.*remove)("a_1", 2);
        (Character.*remove)("a_2", 1);
        // 5 - 2 leaves 3, and removing the absent a_2 changes nothing.
        EXPECT_EQ(Character.*list, "a_10:4,a_1:3");
        (Character.*remove)("a_1", 9);
        // Taking 9 from 3 drops the entry instead of leaving zero or a negative count.
        EXPECT_EQ(Character.*list, "a_10:4");
    }
}

TEST_F(CharacterTest, AReplacedCountMayBeZero)
{
    Character.character_materials = "material_01:7";
    // Unlike a removal, a replacement keeps the entry at zero, so the item still counts as owned.
    Character.replaceMaterials("material_01", 0);
    EXPECT_EQ(Character.character_materials, "material_01:0");
    EXPECT_TRUE(Character.isItemOwned("material_01"));
    EXPECT_EQ(Character.ownedCount("material_01"), 0);
}

TEST_F(CharacterTest, PlainListsHoldAnIdOnce)
{
    Character.addHair("hair_01_0");
    Character.addHair("hair_01_0");
    EXPECT_EQ(Character.character_hairs, "hair_01_0");

    Character.character_skills = "skill_1,skill_10,skill_2";
    Character.updateSkills("skill_10");
    // A new id goes to the front, while skill_10 above was already listed and is not repeated.
    Character.updateSkills("skill_3");
    Character.updateSkills("skill_1", false);
    Character.updateSkills("skill_2", false);
    EXPECT_EQ(Character.character_skills, "skill_3,skill_10");
    EXPECT_FALSE(Character.hasSkill("skill_1"));
}

TEST_F(CharacterTest, OwningIsAboutTheWholeId)
{
    // The leading comma makes an empty entry, which must not cause the empty id below to be owned.
    Character.character_animations = ",ani_10,ani_11";
    Character.character_weapons = "wpn_12:2";
    Character.character_consumables = "item_01:3";
    // Consumables differ between the two lookups: item_01 has a count of 3 but is not reported as
    // owned.
    const std::tuple<const char*, bool, int> cases[] = {
        {"ani_10", true, 1}, {"ani_1", false, 0},   {"wpn_12", true, 2},
        {"wpn_1", false, 0}, {"item_01", false, 3}, {"", false, 0},
    };
    for (const auto& [id, owned, count] : cases) {
        EXPECT_EQ(Character.isItemOwned(id), owned) << id;
        EXPECT_EQ(Character.ownedCount(id), count) << id;
    }
}

TEST_F(CharacterTest, ItemRewardsGoToTheListOfTheirKind)
{
    Character.character_gender = 1;
    // An id without a count is worth one, so wpn_1 ends at 1 + 2 = 3. Hairs and skills drop their
    // counts, because those lists hold plain ids.
    Character.addRewards("wpn_1,wpn_1:2,back_2,accessory_3,set_4_%s,hair_5_%s:2,material_6:3,item_7,essential_8:2,"
                         "skill_9:1,ani_12,pet_1");
    EXPECT_EQ(Character.character_weapons, "wpn_1:3");
    EXPECT_EQ(Character.character_back_items, "back_2:1");
    EXPECT_EQ(Character.character_accessories, "accessory_3:1");
    EXPECT_EQ(Character.character_sets, "set_4_1:1");
    EXPECT_EQ(Character.character_hairs, "hair_5_1");
    EXPECT_EQ(Character.character_materials, "material_6:3");
    EXPECT_EQ(Character.character_consumables, "item_7:1");
    EXPECT_EQ(Character.character_essentials, "essential_8:2");
    EXPECT_EQ(Character.character_skills, "skill_9");
    EXPECT_EQ(Character.character_animations, "");
    EXPECT_EQ(Character.pet_count, 1);
}

TEST_F(CharacterTest, CurrencyRewardsAreSummedExactly)
{
    // This is 2^53 + 1, which a double cannot hold, so the sum has to stay in integers. gold_1 and
    // golds_1 add 2 and gold_much adds nothing.
    Character.character_gold = "9007199254740993";
    Character.addRewards({"gold_1", "golds_1", "gold_much", "token_1", "tokens_100", "tp_1", "tps_2", "ss_4.9",
                          "xp_3000000000", "exp_5", "prestige_6", "merit_7"});
    Character.addRewards(nullptr);
    EXPECT_EQ(Character.character_gold, "9007199254740995");
    EXPECT_EQ(Character.account_tokens, 101);
    EXPECT_EQ(Character.character_tp, "3");
    EXPECT_EQ(Character.character_ss, 4);
    EXPECT_EQ(Character.character_xp, "3000000005");
    EXPECT_EQ(Character.character_prestige, "6");
    EXPECT_EQ(Character.character_merit, 7);
}

TEST_F(CharacterTest, AnAbsurdRewardDoesNotTurnIntoADebt)
{
    // Each sum stops at the limit of its type. The later gold_1 and tokens_1 would wrap a full
    // 64-bit total, and the two materials make 4,000,000,000, beyond an int.
    Character.addRewards("gold_1e30,gold_1,tokens_1e30,tokens_1,material_1:2000000000,material_1:2000000000");
    EXPECT_EQ(Character.gold(), std::numeric_limits<qint64>::max());
    EXPECT_EQ(Character.account_tokens, std::numeric_limits<qint64>::max());
    EXPECT_EQ(Character.getMaterialAmount("material_1"), std::numeric_limits<int>::max());
}

TEST_F(CharacterTest, OnlyTheFirstPlaceholderIsTheGender)
{
    EXPECT_EQ(Character.fillRewards({"set_%s_%s:2", "wpn_1"}), QStringList({"set_0_%s:2", "wpn_1"}));
}

TEST_F(CharacterTest, SquadsAndLeaguesOutsideTheirTablesHaveNames)
{
    EXPECT_EQ(Character.getSquadName(4), "hq");
    EXPECT_EQ(Character.getSquadName(5), "No Squad");
    EXPECT_EQ(Character.getSquadFullName(-1), "No Squad");
    EXPECT_EQ(Character.getLeagueFullName(7), "Sage");
    EXPECT_EQ(Character.getLeagueFullName(8), "No League");
}

TEST_F(CharacterTest, NeitherANameNorItsColourBringsMarkup)
{
    // Only the first is a plain colour. The second continues after six valid digits, and the third
    // ends in a line break, which a pattern closed by $ can let through.
    Character.rgb_data = Value::record({{"1", "#A0b1C2"}, {"2", "#000000\"><img src=\"x"}, {"3", "#a0b1c2\n"}});
    // The %1 in the name must survive, so the name may not pass through a later placeholder
    // substitution.
    EXPECT_EQ(Character.colorifyText(1, "<b>%1&"), "<font color=\"#A0b1C2\">&lt;b&gt;%1&amp;</font>");
    for (const char* id : {"2", "3", "4"})
        EXPECT_EQ(Character.colorifyText(id, "<Wren>"), "&lt;Wren&gt;") << id;
}
