/*
 * Checks what a character owns: how much a bag holds, how lists are sorted and counted, and what
 * worn gear adds to them. Each test builds a player from a record with a prepared inventory,
 * changes it through the character's methods and reads it back through getInventory() or the raw
 * record. The two views matter separately, because some reads leave the record untouched and
 * others add to it.
 */
#include "legacy/objects/PlayerTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

struct BelongingsTest : PlayerTest {
    // Fills the list with copies of one id, so a bag is full by number and not by variety. A count
    // of 0 gives an empty list.
    static Value items(int count)
    {
        Value items = Value::list();
        while (items.size() < count)
            items.push("item7");
        return items;
    }
    static Value mission(int success, int fail, int time)
    {
        return Value::record({{"success", success}, {"fail", fail}, {"time", time}});
    }
};

TEST_F(BelongingsTest, OnlyTheBagOfConsumablesIsEverFull)
{
    // Held is the number before addInventory(), after the number expected then, and told what the
    // player hears.
    const struct {
        unsigned account;
        const char* kind;
        int held, after;
        Log told;
    } cases[] = {
        {Account::FREE, "item", 39, 40, {}},     {Account::FREE, "item", 40, 40, {}},
        {Account::PREMIUM, "item", 79, 80, {}},  {Account::PREMIUM, "item", 80, 80, {"showInfo only 80"}},
        {Account::FREE, "weapon", 300, 301, {}},
    };
    // The limit is put in place of the bracketed name, so the premium account reads "only 80".
    language->entries[51] = "only [valInvSpacePrenium2]";
    for (const auto& [account, kind, held, after, told] : cases) {
        SCOPED_TRACE(testing::Message() << account << ' ' << kind << ' ' << held);
        logIn(account);
        const auto owner = player({{Key::INVENTORY, owning(kind, items(held))}});
        owner->addInventory(kind, "item8");
        // Both ids are counted, as the new one may have been refused: a free bag with 40 stays at
        // 40 + 0, one with 39 becomes 39 + 1.
        EXPECT_EQ(owner->getItemCount(kind, "item7") + owner->getItemCount(kind, "item8"), unsigned(after));
        EXPECT_EQ(heard(), told);
        // The forced way ignores the limit: 40 becomes 41 and 80 becomes 81.
        owner->addInventoryForce(kind, "item8");
        EXPECT_EQ(owner->getInventory(kind).size(), after + 1);
    }
}

TEST_F(BelongingsTest, ListsAreSortedAndKeptSo)
{
    const auto owner = player({{Key::INVENTORY, owning("skill", {"skill9", "skill10", "skill2", "skill10"})}});
    EXPECT_TRUE(owner->hasItem("skill", "skill2"));
    // The order is that of texts, not numbers, so "skill10" stands before "skill2". Duplicates are
    // kept.
    EXPECT_EQ(owner->getData(Key::INVENTORY)["skill"], Value({"skill10", "skill10", "skill2", "skill9"}));
    // One call takes away one copy, so one of the two "skill10" remains. An id or a kind that is
    // not owned changes nothing.
    owner->removeInventory("skill", "skill10");
    owner->removeInventory("skill", "skill11");
    owner->removeInventory("hair", "hair_1_0");
    EXPECT_EQ(owner->getInventory("skill"), Value({"skill10", "skill2", "skill9"}));

    EXPECT_EQ(owner->getInventory("item"), Value::list());
    // A missing kind reads as an empty list, but missing magatama as none. Neither read adds a key
    // to the record.
    EXPECT_TRUE(owner->getInventory("magatama").isNone());
    EXPECT_EQ(owner->getData(Key::INVENTORY).keys(), QStringList("skill"));
    // Magatama are a record of counts by number, so 3, 3, 4 becomes two of "3" and one of "4".
    for (const int number : {3, 3, 4})
        owner->addMagatama(number);
    EXPECT_EQ(owner->getInventory("magatama"), Value::record({{"3", 2}, {"4", 1}}));
}

TEST_F(BelongingsTest, PetsAreListedByTheirKind)
{
    // The movie name "fox" leads to this entry, whose id gives "pet12". The pet's own ID, 801,
    // plays no part, and the stale "pet5" is replaced.
    tables.PET_DATA = Value::record({{"pet12", Value::record({{"id", 12}, {"swfName", "fox"}})}});
    const auto owner = player({{Key::INVENTORY, owning("pet", {"pet5"})}});
    owner->initPet(record({{Key::ID, 801}}), "fox", "Fox");
    EXPECT_EQ(owner->getInventory("pet"), Value::list({"pet12"}));
}

TEST_F(BelongingsTest, WhatIsWornTakesAPlace)
{
    tables.WEAPON_DATA = Value::record({{"wpn1", Value::record()}, {"wpn2", Value::record()}});
    tables.BACK_ITEM_DATA = Value::record({{"back3", Value::record()}});
    const auto owner = player({{Key::BODY_PARTS, Value::record({{"weapon", "wpn2"}})}});
    EXPECT_FALSE(owner->hasItem("weapon", "wpn2"));
    // The last argument also counts what is worn, which is not in the inventory.
    EXPECT_TRUE(owner->hasItem("weapon", "wpn2", true));
    EXPECT_EQ(owner->calcWeaponUsage(), 1u);
    EXPECT_EQ(owner->calcBackItemUsage(), 0u);
    EXPECT_TRUE(owner->setBackItem("back3"));
    EXPECT_EQ(owner->calcBackItemUsage(), 1u);
}

TEST_F(BelongingsTest, MissionsAreCounted)
{
    // A reference, so that each assignment below moves the server's clock.
    int& now = the<LoginState>().serverTime;
    const auto owner = player();
    // Without any missions the answer is all zeros, and the record gets no "mission" key.
    EXPECT_EQ(owner->checkMissionRecord("msn5"), mission(0, 0, 0));
    EXPECT_FALSE(owner->getData(Key::INVENTORY).has("mission"));

    now = 1000;
    owner->addMissionRecord("msn5", "fail");
    EXPECT_EQ(owner->checkMissionRecord("msn5"), mission(0, 1, 1000));
    now = 2000;
    owner->addMissionRecord("msn5", "success");
    EXPECT_EQ(owner->checkMissionRecord("msn5"), mission(1, 1, 2000));
    // Once missions are recorded, merely asking for one leaves an entry of zeros, hence "msn6"
    // among the keys below.
    EXPECT_EQ(owner->checkMissionRecord("msn6"), mission(0, 0, 0));
    EXPECT_EQ(owner->getInventory("mission").keys(), QStringList({"msn5", "msn6"}));
}

} // namespace
