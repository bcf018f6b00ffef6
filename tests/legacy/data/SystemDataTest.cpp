/*
 * Checks how parseSystemData fills GameTables, either from the data library or, in a test build,
 * from the server's reply, and how it reads the server time, news and advertisements that come
 * along. Tables stands in for the library with a handful of records, and the fixture installs it
 * in Outside before each test. Since AppData and Out hold static state, some tests steer the
 * parser by setting AppData::type first. The last test covers the smaller parsers for versions and
 * hair.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/data/AppData.h"
#include "legacy/support/ClientTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;

Value skill(int level, int gold)
{
    return Value::record({{"level", level}, {"gold", gold}});
}

struct Tables : DataLibrary {
    Value records(const QString& operation, int gender) const override
    {
        // For gender 1 the operation is ignored and every table is the same girls record.
        // Otherwise an operation not listed below gives an empty record, so a parse can run
        // through without each table being spelled out.
        return gender == 1 ? all["girls"] : all[operation].orElse(Value::record());
    }
    Value getEnemy() const override { return Value::record({{"arr", {"ene_1"}}}); }

    // The skills are deliberately out of order, and the items differ in their animation, because
    // sorting and sharing out are what the first test looks at.
    Value all = Value::record({
        {"getSkill", Value::record({{"skill1", skill(5, 300)}, {"skill2", skill(5, 100)}, {"skill3", skill(4, 900)}})},
        {"getItem", Value::record({{"item1", Value::record({{"animation", "hp"}})},
                                   {"item2", Value::record({{"animation", "essence"}})},
                                   {"item3", Value::record({{"animation", "material"}})},
                                   {"item4", Value::record({{"animation", "currency"}})},
                                   {"item5", Value::record()}})},
        {"getWallfeed", Value::record({{"levelup", Value::record()}})},
        {"girls", Value::record({{"set7", Value::record()}})},
    });
};

struct LegacySystemData : ClientTest {
    // The members below are already built when this body runs, so library is not null here.
    LegacySystemData() { the<Outside>().data = library; }

    const std::shared_ptr<Tables> library = std::make_shared<Tables>();
    GameTables& tables = the<GameTables>();
    DataParser& parser = the<DataParser>();
};

TEST_F(LegacySystemData, TheTablesAreFilledFromTheLibrary)
{
    ASSERT_TRUE(parser.parseSystemData(Value::record()));
    const auto& skills = tables.SKILL_DATA_ARR;
    // Sorted by level, then by gold: 4/900 comes before 5/100 and 5/300, although skill3 was
    // listed last.
    EXPECT_EQ(skills, Value({skill(4, 900), skill(5, 100), skill(5, 300)}));
    // The animation decides the table: essence, material and currency items move to tables of
    // their own, while hp and an item with no animation stay.
    EXPECT_EQ(tables.ITEM_DATA.keys(), QStringList({"item1", "item5"}));
    EXPECT_EQ(tables.ESSENCE_DATA.keys(), QStringList("item2"));
    EXPECT_EQ(tables.MATERIAL_DATA.keys(), QStringList("item3"));
    EXPECT_EQ(tables.CURRENCY_DATA.keys(), QStringList("item4"));
    EXPECT_EQ(tables.BODY_SET_GIRL.keys(), QStringList("set7"));
    EXPECT_EQ(tables.EnemyData["arr"][0], "ene_1");

    // If the parser handed out the library's own record, this removal would reach the library and
    // the second parse could not bring levelup back.
    tables.WALLFEED_DATA.remove("levelup");
    ASSERT_TRUE(parser.parseSystemData(Value::record()));
    EXPECT_TRUE(tables.WALLFEED_DATA.has("levelup")); // a table of its own each time
    // For a type and SN with no wallfeed, the table becomes an empty record and does not keep the
    // earlier entries.
    AppData::type = AppData::SN = "further";
    ASSERT_TRUE(parser.parseSystemData(Value::record()));
    EXPECT_TRUE(tables.WALLFEED_DATA.isRecord());
    EXPECT_TRUE(tables.WALLFEED_DATA.isEmpty());
}

TEST_F(LegacySystemData, ATestBuildTakesThemFromTheServer)
{
    // With this set, the reply's skill9 replaces the library's skills and ITEM_DATA is empty
    // although the library has items. The wallfeed still comes from the library.
    the<Data>().TEST_VERSION = true;
    const Value reply = Value::record({{"skill", Value::record({{"skill9", skill(1, 1)}})}});
    ASSERT_TRUE(parser.parseSystemData(reply));
    EXPECT_EQ(tables.SKILL_DATA.keys(), QStringList("skill9"));
    EXPECT_TRUE(tables.ITEM_DATA.isEmpty());
    EXPECT_TRUE(tables.WALLFEED_DATA.has("levelup"));

    // A null reply is refused before any table is touched.
    EXPECT_FALSE(parser.parseSystemData(nullptr));
    EXPECT_EQ(tables.SKILL_DATA.keys(), QStringList("skill9")); // as it was
}

TEST_F(LegacySystemData, WithoutTheLibraryTheServerGetsTheLog)
{
    // The plain DataLibrary overrides nothing, so the parse fails at the first table it asks for
    // and SKILL_DATA is never set.
    the<Outside>().data = std::make_shared<DataLibrary>();
    EXPECT_FALSE(parser.parseSystemData(Value::record()));
    EXPECT_TRUE(tables.SKILL_DATA.isMissing());
    EXPECT_THAT(Out::logger, ElementsAre("Out :: Error :: DataParser :: parseSystemData::"
                                         "the data library lacks getAchievement"));
    // The log dump is an errand too, so it must be let through before the gateway is asked.
    awaitErrands();
    EXPECT_EQ(gateway.take("ReportService.reportLogDump").size(), 1);
}

TEST_F(LegacySystemData, NumbersAndNewsCountOnlyAsSuch)
{
    // Each value is sent both as time and as news. The text "1400000000" is no time but is good
    // news; 2.5 is not whole, and 3e9 is beyond a 32-bit int, whose largest value is 2147483647.
    const struct {
        Value sent;
        int time;
    } cases[] = {{1400000000, 1400000000}, {"1400000000", 0}, {2.5, 0}, {3e9, 0}, {Value(), 0}};
    for (const auto& [sent, time] : cases) {
        parser.parseSystemData(Value::record({{"server_time", sent}, {"news", sent}}));
        // The first case sets a real time and the next expects 0, so a time that is refused resets
        // the old one.
        EXPECT_EQ(the<LoginState>().serverTime, time) << sent.toString().toStdString();
        EXPECT_EQ(tables.NEWS.isNull(), !sent.isText());
    }
}

TEST_F(LegacySystemData, AdvertisementsAreForFreeAccountsOnOneSite)
{
    the<TimedPopups>().specialAds = {"kept"};
    logIn(Account::FREE);
    parser.parseSystemData(Value::record({{"special_ads", Value::list()}}));
    EXPECT_TRUE(the<EventState>().ads.isNone());
    // The same free account gets its ads once the type is FB, and the new list then replaces the
    // kept one.
    AppData::type = AppData::FB;
    parser.parseSystemData(Value::record({{"special_ads", {"new"}}}));
    EXPECT_EQ(the<EventState>().ads.size(), 1);
    EXPECT_EQ(the<TimedPopups>().specialAds, Value({"new"}));
}

TEST_F(LegacySystemData, VersionsAreTextsByKind)
{
    // Versions arrive as numbers and are stored as texts under their type; dataVer reads the one
    // filed under data.
    parser.parseVersionData(
        {Value::record({{"type", "items"}, {"version", 3}}), Value::record({{"type", "data"}, {"version", 7}})});
    EXPECT_EQ(AppData::dataVer(), "7");
    EXPECT_EQ(AppData::versions["items"], "3");
    parser.parseHairData({Value::record({{"id", "hair_2"}}), Value::record({{"id", "hair_1"}})});
    // The list is turned into a record keyed by id, in the order of arrival and not sorted.
    EXPECT_EQ(tables.HAIR_DATA.keys(), QStringList({"hair_2", "hair_1"}));
}

} // namespace
