/*
 * Adds, removes, counts and checks a character's belongings by id strings, and handles things that
 * expire. Ids in a list may carry a count, as in wpn5_3, while the expiry calls take ids such as
 * wpn_5, where the number names the thing. The fixture fills the tables and makes a hero, and
 * own() replaces that hero with one whose list has a given length. Results are read from the hero,
 * which the fixture keeps alive even after a fatal error has taken the main character from the
 * party.
 */
#include "legacy/client/items/Toolkit.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using legacy::Account;
using legacy::InventoryData;
using testing::ElementsAre;

struct LegacyToolkit : PlayerTest {
    LegacyToolkit()
    {
        tables.WEAPON_DATA = table("wpn", {1, 5, 12});
        tables.BACK_ITEM_DATA = table("back", {3});
        tables.BODY_SET_BOY = table("set", {1, 4});
        tables.ITEM_DATA = table("item", {1});
        // Items, essences and materials all use ids that start with item, so it is the table that
        // tells item1, item500 and item7 apart.
        tables.ESSENCE_DATA = table("item", {500});
        tables.MATERIAL_DATA = table("item", {7});
        tables.SKILL_DATA = table("skill", {8});
        tables.PET_DATA = Value::record({{"pet2", Value::record({{"id", 2}, {"swfName", "newt"}})}});
    }

    // With "wpn" and {1, 5, 12} the keys are wpn1, wpn5 and wpn12. The key, the id and the swfName
    // of a row are equal.
    static Value table(const QString& kind, std::initializer_list<int> numbers)
    {
        Value all = Value::record();
        for (const int number : numbers) {
            const QString id = kind + QString::number(number);
            all.set(id, Value::record({{"id", id}, {"swfName", id}}));
        }
        return all;
    }
    // Here petId is the kind, which matches row pet2, and id is the single animal. Two pets of one
    // kind differ in id alone.
    static Value pet(int id)
    {
        return Value::record({{"petId", 2}, {"id", id}, {"swfName", "newt"}, {"clsName", "Newt"}});
    }

    // A list of that kind, so long.
    void own(const char* kind, int count)
    {
        // The entries are all "x", which is in no table, so this suits tests of length and not of
        // content. The former hero is dropped, along with all that was given to it.
        hero = player({{Key::INVENTORY, owning(kind, Value::list(std::vector<Value>(size_t(count), "x")))}});
    }
    QString inventory(const char* kind) const { return hero->getInventory(kind).toString(); }

    legacy::Toolkit& toolkit = the<legacy::Toolkit>();
    std::shared_ptr<legacy::Character> hero = player();
};

TEST_F(LegacyToolkit, AListOfIdsIsAddedAndRemoved)
{
    hero->setGold(100);
    const int tokens = the<Account>().getAccountBalance();
    // A count multiplies: wpn5_3 adds three, wpn12_0 adds none, and gold500_2 adds 2 x 500 to the
    // 100 from before, which makes 1100. Materials are stored under their item id, so material7_2
    // becomes item7 twice. The unknown id at the end doesn't undo the rest.
    toolkit.addInventoryByArray({"wpn5_3", "wpn12", "wpn12_0", "set4_2", "set1", "item1", "item500", "material7_2",
                                 "skill8", "gold500_2", "token30", "tp5", "sp6", "mgt3", "nonsense"});
    // wpn12 stands first although it was added later, so the order of the list isn't the order of
    // adding.
    EXPECT_EQ(inventory(InventoryData::TYPE_WEAPON), "wpn12,wpn5,wpn5,wpn5");
    EXPECT_EQ(inventory(InventoryData::TYPE_BODY_SET), "set4") << "one is enough, and the first is worn";
    EXPECT_EQ(inventory(InventoryData::TYPE_ITEM), "item1");
    EXPECT_EQ(inventory(InventoryData::TYPE_ESSENCE), "item500");
    EXPECT_EQ(inventory(InventoryData::TYPE_MATERIAL), "item7,item7");
    EXPECT_EQ(hero->getGold(), 1100);
    EXPECT_EQ(the<Account>().getAccountBalance(), tokens + 30);
    EXPECT_EQ(hero->getData(Key::BLOODLINE), "5");
    EXPECT_EQ(hero->getData(Key::SENJUTSU_SS), "6");

    // hasItem() also looks at what is worn, while getItemCount() counts the inventory alone.
    EXPECT_TRUE(toolkit.hasItem("wpn1")) << "it is worn";
    EXPECT_EQ(toolkit.getItemCount("wpn1"), 0);
    EXPECT_EQ(toolkit.getItemCount("item7"), 2);
    EXPECT_FALSE(toolkit.hasItem("material7"));

    // The skill has to be in use as well as owned, so that its removal can be seen in both places.
    hero->updateData(Key::SKILLS, {"skill8"});
    // Two of three wpn5 go, an id that isn't owned is passed over, and gold is not taken away: it
    // stays at 1100.
    toolkit.removeInventoryByArray({"wpn5_2", "wpn99", "skill8", "gold500", "item500"});
    EXPECT_EQ(inventory(InventoryData::TYPE_WEAPON), "wpn12,wpn5");
    EXPECT_EQ(inventory(InventoryData::TYPE_SKILL), "");
    EXPECT_EQ(hero->getData(Key::SKILLS), Value::list());
    EXPECT_EQ(inventory(InventoryData::TYPE_ESSENCE), "");
    EXPECT_EQ(hero->getGold(), 1100);
}

TEST_F(LegacyToolkit, AThingThatIsStillInDevelopmentEndsTheRun)
{
    tables.ITEM_DATA["item1"].set("development", 1);
    // The list is worked through from the left and stops at the marked item, so wpn5 is in and
    // wpn12 is not.
    toolkit.addInventoryByArray({"wpn5", "item1", "wpn12"});
    EXPECT_EQ(inventory(InventoryData::TYPE_WEAPON), "wpn5");
    EXPECT_FALSE(toolkit.checkInventoryByArray({"item1", "wpn5"}));
    EXPECT_FALSE(the<legacy::Party>().getMainChar());
}

TEST_F(LegacyToolkit, ThereIsNothingAfterAFatalError)
{
    // Taken before the error, so that DisplayDataAddInventory() has a valid argument afterwards.
    const auto sword = *toolkit.getDisplayData("wpn5");
    the<legacy::Requests>().onError("100");
    // wpn1 is worn and would be found without the error, so false here comes from the missing main
    // character.
    EXPECT_FALSE(toolkit.hasItem("wpn1") || toolkit.checkInventory() || toolkit.checkInventoryByArray({"wpn5"}));
    EXPECT_EQ(toolkit.getItemCount("wpn1"), 0);
    toolkit.DisplayDataAddInventory(sword);
    toolkit.addInventoryByArray({"wpn5", "gold5", "pet2"}, Value::list({pet(31)}));
    toolkit.removeInventoryByArray({"wpn1", "pet2"}, Value::list({pet(31)}));
    for (const char* id : {"wpn_5", "pet_2", "skill_8"}) {
        toolkit.addExpiryItem(id);
        toolkit.equipExpiryItem(id);
        toolkit.removeExpiryItem(id);
    }
    EXPECT_EQ(inventory(InventoryData::TYPE_WEAPON), "");
}

TEST_F(LegacyToolkit, PetsComeWithTheirRecordsAndOneMovieAtATime)
{
    // The records are consumed: each pet takes one, and the caller's list is empty afterwards even
    // though it is const here. With three pets asked for and two records given, two pets are made.
    const Value records = {pet(31), pet(32)};
    toolkit.addInventoryByArray({"pet2_3"}, records);
    EXPECT_EQ(hero->pets().size(), 2) << "the third has no record";
    EXPECT_TRUE(records.isEmpty());
    // The second load begins after the first has been awaited, so the same line is heard twice,
    // once for each pet, and not as a pair.
    EXPECT_THAT(heard(), ElementsAre("load swf/pets/newt.swf text 102"));
    awaitLoads();
    EXPECT_THAT(heard(), ElementsAre("load swf/pets/newt.swf text 102"));
    awaitLoads();
    EXPECT_THAT(heard(), ElementsAre());

    // A pet is found by the id in its record. Without a record the next call removes nothing.
    toolkit.removeInventoryByArray({"pet2"}, Value::list({pet(32)}));
    toolkit.removeInventoryByArray({"pet2"});
    ASSERT_EQ(hero->pets().size(), 1);
    // petId() gives the record's id, 31, and not its petId, which is 2.
    EXPECT_EQ(hero->pets()[0]->petId(), 31);
}

TEST_F(LegacyToolkit, EachKindHasItsRoom)
{
    // Owned plus room gives the limit. Weapons reach 190 + 9 + 1 worn = 200, and materials 200, or
    // 400 for a premium account. Account type 3 counts as premium for items, 30 + 50 = 80, but as
    // free for materials. Skills have no limit at 1000 + 1001.
    const struct {
        const char *type, *kind;
        unsigned account;
        int owned, room;
    } cases[] = {
        {"wpn", InventoryData::TYPE_WEAPON, Account::FREE, 190, 9}, // one place is for what is worn
        {"acsy", InventoryData::TYPE_ACCESSORY, Account::FREE, 190, 9},
        {"set", InventoryData::TYPE_BODY_SET, Account::FREE, 190, 9},
        {"back", InventoryData::TYPE_BACK_ITEM, Account::FREE, 190, 10},
        {"essence", InventoryData::TYPE_ESSENCE, Account::FREE, 190, 10},
        {"item", InventoryData::TYPE_ITEM, Account::FREE, 30, 10},
        {"item", InventoryData::TYPE_ITEM, Account::PREMIUM, 30, 50},
        {"item", InventoryData::TYPE_ITEM, 3, 30, 50},
        {"material", InventoryData::TYPE_MATERIAL, Account::FREE, 190, 10},
        {"material", InventoryData::TYPE_MATERIAL, Account::PREMIUM, 190, 210},
        {"material", InventoryData::TYPE_MATERIAL, 3, 190, 10},
        {"pet", InventoryData::TYPE_ITEM, Account::FREE, 0, 99},
        {"skill", InventoryData::TYPE_SKILL, Account::FREE, 1000, 1000},
    };
    for (const auto& [type, kind, account, owned, room] : cases) {
        SCOPED_TRACE(type + (" of account " + std::to_string(account)));
        const Value login{12, account, 0, "key"};
        // The login must carry a matching signature, or it is refused and the account type of the
        // previous case stays.
        the<Account>().setupAccount(login, the<legacy::Shell>().getArrayHash(login));
        own(kind, owned);
        EXPECT_TRUE(toolkit.checkInventory(type, room));
        // One more than the room must fail, which pins the limit from both sides; skills are the
        // exception.
        EXPECT_EQ(toolkit.checkInventory(type, room + 1), type == QString("skill"));
    }
    // This hero wears no back item, so 199 leave one place. Wearing back_3 fills it, and a check
    // of two kinds fails when one of them is full.
    own(InventoryData::TYPE_BACK_ITEM, 199);
    EXPECT_TRUE(toolkit.checkInventory("wpn,back"));
    toolkit.equipExpiryItem("back_3");
    EXPECT_FALSE(toolkit.checkInventory("wpn,back"));
}

TEST_F(LegacyToolkit, AListIsCheckedByTheSumsOfItsKinds)
{
    own(InventoryData::TYPE_MATERIAL, 397);
    // 397 + 2 + 1 is exactly 400 and fits, and the fourth material makes 401. Checked one by one,
    // each entry would still fit, so the sum over the kind is what counts. The check also rewrites
    // the caller's entries from item7 to material7.
    Value entries = {"item7_2", "wpn5", "item7"};
    EXPECT_TRUE(toolkit.checkInventoryByArray(entries));
    EXPECT_EQ(entries, Value({"material7_2", "wpn5", "material7"}));
    entries.push("material7");
    EXPECT_FALSE(toolkit.checkInventoryByArray(entries));
}

TEST_F(LegacyToolkit, AFullInventoryIsToldAndTakesItAllTheSame)
{
    // 199 and the worn weapon make 200, which is full. Without a callback the sword isn't added;
    // with one, the callback gets the last argument and the sword goes in beyond the limit.
    own(InventoryData::TYPE_WEAPON, 199);
    const auto sword = *toolkit.getDisplayData("wpn5");
    toolkit.DisplayDataAddInventory(sword, true);
    EXPECT_EQ(hero->getInventory("weapon").size(), 199);
    toolkit.DisplayDataAddInventory(
        sword, true, [this](const Value& what) { tell("full", {what.toString()}); }, "of swords");
    EXPECT_THAT(heard(), ElementsAre("full of swords"));
    EXPECT_EQ(hero->getInventory("weapon").size(), 200);
}

TEST_F(LegacyToolkit, ThingsExpire)
{
    hero->initStandbyPet(legacy::DBCharacter(), "newt", "Newt");
    // The pet gets the number 12 so that removing item_12 below can show that the kind is compared
    // as well as the number.
    hero->pets()[0]->updateData(Key::ID, 12);
    for (const char* id : {"wpn_12", "wpn_5", "item_7", "skill_8"})
        toolkit.addExpiryItem(id);
    EXPECT_EQ(inventory(InventoryData::TYPE_WEAPON), "wpn12,wpn5");
    EXPECT_EQ(inventory(InventoryData::TYPE_ITEM), "");
    toolkit.equipExpiryItem("wpn_12");
    EXPECT_EQ(hero->getWeapon(), "wpn12");
    // The worn weapon also stays in the list, and wpn1, worn until now, is in neither place.
    EXPECT_EQ(inventory(InventoryData::TYPE_WEAPON), "wpn12,wpn5") << "the old one isn't put back";

    for (const char* id : {"wpn_5", "item_12", "skill_8"})
        toolkit.removeExpiryItem(id);
    EXPECT_EQ(inventory(InventoryData::TYPE_WEAPON), "wpn12");
    EXPECT_EQ(inventory(InventoryData::TYPE_SKILL), "");
    EXPECT_EQ(hero->pets().size(), 1);
    toolkit.removeExpiryItem("pet_12");
    EXPECT_TRUE(hero->pets().empty());
}

TEST_F(LegacyToolkit, ExperienceMayBeAPartOfTheLevel)
{
    hero->updateData(Key::LEVEL, 10);
    // A percentage is taken of the distance from level 10 to level 11, not of the total
    // experience. Halves are cut off: a span of 101 would give 50.
    const int span = int(legacy::Formula::getXpByLv(11) - legacy::Formula::getXpByLv(10));
    const auto data = toolkit.getDisplayData("xp50%");
    EXPECT_EQ(data->amount, span / 2);
    EXPECT_EQ(data->tooltip, "title xp x " + QString::number(span / 2));
}

} // namespace
