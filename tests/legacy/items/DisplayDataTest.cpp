/*
 * Turns id strings such as gold99999 or item741_5 into display data through the toolkit and
 * compares the kind, amount, icon text, tooltip and table record that come back. The fixture fills
 * a symbol library and one-row tables in the shared context first, because a lookup reads both.
 * The tests then ask through show(), which returns an empty optional for a thing in development
 * but a filled one with a null type for an unknown id. A lookup can also write to the shared
 * tables and end the run, so the order of calls within a test matters.
 */
#include "legacy/client/items/Toolkit.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/ClientTest.h"

namespace {

using legacy::DisplayData;
using legacy::GameTables;
using testing::ElementsAre;

struct LegacyDisplayData : ClientTest {
    LegacyDisplayData()
    {
        const movie::Definition words = std::make_shared<const movie::Text>();
        // The child named txt is what the tests read as mc["txt"]. Each class below gets this same
        // sprite, so the tests can tell the text on an icon but not which picture was chosen.
        const movie::SpritePtr icon =
            sketch::sprite({.tracks = {sketch::track("", sketch::rect({0, 0, 10, 10})), sketch::track("txt", words)}});
        movie::Movie library{.root = icon};
        for (const char* name : {"LoadingMc", "GoldIcon", "TokenIcon", "TPIcon", "SPIcon", "XPIcon", "MGT_3",
                                 "FriendshipKunaiIcon", "item_741", "scratch_card", "sage", "flame"})
            library.classes[name] = icon;
        the<legacy::Shell>().lib = std::make_shared<legacy::LoadedMovie>(std::make_shared<movie::Movie>(library));
        // All 52 entries hold the same words, so the expected tooltip doesn't depend on which of
        // them is read.
        language->entries[1681] = Value::list(std::vector<Value>(52, "a scratch card"));

        GameTables& tables = the<GameTables>();
        tables.WEAPON_DATA = table({{"id", "wpn5"}, {"swfName", "sword"}, {"token", 5}});
        tables.BODY_SET_GIRL = table({{"id", "set9"}, {"swfName", "dress"}});
        tables.ITEM_DATA = table({{"id", "item1"}, {"swfName", "flame"}});
        tables.ESSENCE_DATA = table({{"id", "item500"}, {"swfName", "flame"}});
        tables.CURRENCY_DATA = table({{"id", "item741"}, {"swfName", "flame"}});
        tables.MATERIAL_DATA = table({{"id", "item7"}, {"swfName", "flame"}});
        tables.SKILL_DATA = table({{"id", "skill3499"}, {"swfName", "flame"}});
        // This table can't come from table(): its key, senjutsu_skill3500, differs from the id in
        // skill_id, and the symbol is under swf_name.
        tables.SENJUTSU_SKILL_DATA =
            Value::record({{"senjutsu_skill3500", Value::record({{"skill_id", "skill3500"}, {"swf_name", "sage"}})}});
        // The id here is the number 2 while the key is pet2; table() would have used "2" as the
        // key.
        tables.PET_DATA = Value::record(
            {{"pet2", Value::record({{"id", 2}, {"swfName", "newt"}, {"name", "Newt"}, {"description", "Damp."}})}});
    }

    // Makes a table of one row and takes the key from the row's own id, so {"id", "wpn5"} is found
    // under wpn5. A row without an id would get a useless key.
    static Value table(std::initializer_list<Value::Field> only)
    {
        const Value record = Value::record(only);
        return Value::record({{record["id"].toString(), record}});
    }

    std::optional<DisplayData> show(const QString& id) { return the<legacy::Toolkit>().getDisplayData(id); }
};

TEST_F(LegacyDisplayData, AnIdTellsItsKindItsAmountAndItsWords)
{
    // Gold is written in full at 99999 and shortened from 123456 on, by cutting and not by
    // rounding: 1234567 gives 1234k and 12345678 gives 12m. Tokens aren't shortened, and the
    // tooltip keeps the full number. An amount of 0 leaves both the icon text and the "x 0" out.
    const struct {
        QString id, type;
        int amount;
        QString onIcon, tooltip;
    } cases[] = {
        {"gold99999", "gold", 99999, "99999", "title gold x 99999"},
        {"gold123456", "gold", 123456, "123k", "title gold x 123456"},
        {"gold1234567", "gold", 1234567, "1234k", "title gold x 1234567"},
        {"gold12345678", "gold", 12345678, "12m", "title gold x 12345678"},
        {"gold", "gold", 0, "", "title gold"},
        {"token1234567", "token", 1234567, "1234567", "title token x 1234567"},
        {"token0", "token", 0, "", "title token"},
        {"tp20", "tp", 20, "20", "TP x 20"},
        {"sp", "sp", 0, "", "SP"},
        {"xp2.9", "xp", 2, "2", "title xp x 2"},
        {"friendshipkunai4", "friendshipkunai", 4, "4", "title Friendship Kunai x 4"},
        {"fk4", "friendshipkunai", 4, "4", "title Friendship Kunai x 4"},
        {"mgt3", "mgt", 1, "", ""},
        {"scratch", "dummy", 1, "", "a scratch card"},
        {"pet2", "pet", 1, "", "<b>Newt</b><br>(title pets)<br><br>Damp."},
    };
    for (const auto& [id, type, amount, onIcon, tooltip] : cases) {
        SCOPED_TRACE(id.toStdString());
        const auto data = show(id);
        EXPECT_EQ(data->type, type);
        EXPECT_EQ(data->amount, amount);
        EXPECT_EQ(data->mc["txt"].text(), onIcon);
        EXPECT_EQ(data->tooltip, tooltip);
        EXPECT_EQ(bool(data->mcFullBody), type == "pet");
    }
    EXPECT_EQ(show("mgt3")->mc.position(), QPointF(-50, -101.25));
}

TEST_F(LegacyDisplayData, TheTablesTellWhichKindOfThingItIs)
{
    // Ids that begin with item are spread over four tables, and the row's table settles the kind.
    // A count is split off before the lookup, so item741_5 finds item741, and material7 finds its
    // row under item7.
    const struct {
        const char *id, *type, *record;
    } cases[] = {
        {"wpn5", "wpn", "wpn5"},
        {"set9", "set", "set9"},
        {"item1", "item", "item1"},
        {"item500", "essence", "item500"},
        {"item741_5", "currency", "item741"},
        {"material7", "material", "item7"},
        {"item7", "material", "item7"},
        {"skill3499", "skill", "skill3499"},
    };
    for (const auto& [id, type, record] : cases) {
        EXPECT_EQ(show(id)->type, type);
        EXPECT_EQ(show(id)->itemData["id"], record);
    }
    EXPECT_EQ(show("item741_5")->mc["txt"].text(), "5");
    // Asked outside the loop because this record has no id field to compare.
    EXPECT_EQ(show("skill3500")->type, "senjutsu");
    EXPECT_EQ(show("skill3500")->itemData["swf_name"], "sage");
    EXPECT_EQ(show("wpn77")->type, "wpn") << "of which the tables know nothing";

    // The row was made with 5 tokens and no crystal price. Asking for it writes crystal = 5 into
    // the row of the shared table, so the next line must come after this call.
    show("wpn5");
    EXPECT_EQ(the<GameTables>().WEAPON_DATA["wpn5"]["crystal"], 5) << "what has no other price costs its tokens";
}

TEST_F(LegacyDisplayData, WhatIsUnknownIsLoggedAndWhatIsInDevelopmentEndsTheRun)
{
    // ElementsAre compares the whole log, so lines from before the lookup have to go.
    legacy::Out::logger.clear();
    EXPECT_TRUE(show("nonsense")->type.isNull());
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: Toolkit :: getDisplayData ::  :: type not found :: nonsense"));

    // This replaces the whole table, so wpn5 is gone from here on. The development mark gives an
    // empty optional and error 106.
    the<GameTables>().WEAPON_DATA = table({{"id", "wpn6"}, {"development", 1}});
    EXPECT_FALSE(show("wpn6"));
    EXPECT_EQ(the<legacy::Requests>().errorCode(), "106");
}

} // namespace
