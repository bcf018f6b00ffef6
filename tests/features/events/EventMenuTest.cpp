/*
 * Goes through the event menu as the server fills it, with entries in a grid of pages and seasons
 * shown as posters. One test takes the entries that the server lists by itself and opens them one
 * after the other. The others call announce() first, which replaces that list, and visit()
 * afterwards. Tab and page are remembered while an entry is open, so the menu comes back where it
 * was left.
 */
#include "app/tasks/EventHubState.h"
#include "support/GameTest.h"

namespace {

class EventHub : public GameTest {
protected:
    void announce(const char* tab, const Value& entries)
    {
        // The reply has this one tab and no other, so the rest of the menu is empty. Call it
        // before the village is entered.
        answer("EventsService.get", Value::record({{"status", 1}, {"events", Value::record({{tab, entries}})}}));
    }

    void visit()
    {
        enterVillage();
        click("btn_EventMenu");
    }
};

TEST_F(EventHub, EverythingThatTheServerListsOpensAndHasItsIcon)
{
    enterVillage();
    // The measure for later: an entry has opened something if there are more screens than this.
    const size_t villageAlone = screens().size();
    int opened = 0;
    for (const auto& [tab, button] :
         {std::pair{"event:permanent", "panelMC.btn_mainevent"}, {"features", "panelMC.btn_mainfeature"}})
        for (int index = 0; const Value& entry : EventHubState.event_data[tab]) {
            SCOPED_TRACE(entry["name"].toString().toStdString());
            click("btn_EventMenu");
            click(button);
            // The grid has eight entries a page and the menu starts from the first. Entry 10 needs
            // 10 / 8 = 1 step and is then item_2.
            for (int page = 0; page < index / 8; ++page)
                click("panelMC.gridMC.btn_next");
            const QString item = "panelMC.gridMC.item_" + QString::number(index++ % 8);
            EXPECT_EQ(text(item + ".txt"), entry["name"].toString());
            // An entry that names no icon gets "notice".
            EXPECT_EQ(at(item + ".iconMC").currentLabel(), entry["icon"].orElse("notice").toString());
            click(item);
            wait(1000);
            EXPECT_FALSE(screen("EventMenu"));
            EXPECT_THAT(told(), testing::IsEmpty());
            ASSERT_GT(screens().size(), villageAlone);
            // The front screen is the one just opened. It has to go, or it would cover the menu
            // button in the next round.
            screens().front().owner()->destroy();
            ++opened;
        }
    // Without this the test would pass on empty lists, having opened nothing.
    EXPECT_GT(opened, 0);
}

TEST_F(EventHub, ItOpensAgainWhereItWasLeft)
{
    const Value topUp = Value::record({{"name", "Top up"}, {"panel", "Recharge"}, {"inside", true}});
    // Nine entries make two pages, eight on the first and one on the second.
    announce("features", Value::list(std::vector(9, topUp)));
    visit();
    EXPECT_EQ(text("panelMC.txt_title"), "Main Events"); // no season is running
    click("panelMC.btn_seasonal");
    EXPECT_FALSE(shown("panelMC.seasonMC") || shown("panelMC.gridMC"));

    click("panelMC.btn_mainfeature");
    click("panelMC.gridMC.btn_next");
    // There is no third page, so this second step stays on page 2, where item_0 is the single
    // entry.
    click("panelMC.gridMC.btn_next");
    EXPECT_FALSE(shown("panelMC.gridMC.item_1"));
    click("panelMC.gridMC.item_0");
    ASSERT_TRUE(screen("Panels.Recharge"));
    click("btn_close");

    click("btn_EventMenu");
    EXPECT_EQ(text("panelMC.gridMC.txt_page"), "2/2");
    EXPECT_EQ(at("panelMC.btn_mainfeature").currentFrame(), 3);
    // Choosing the tab anew goes back to its first page, even if it is the open one.
    click("panelMC.btn_mainfeature");
    EXPECT_EQ(text("panelMC.gridMC.txt_page"), "1/2");
}

TEST_F(EventHub, ASeasonShowsItsPictureOrStandsWithoutOne)
{
    const auto season = [&](const QString& name, const QString& picture) {
        return Value::record(
            {{"name", name}, {"img", server.url() + "/assets/banners/" + picture}, {"panel", "GiveawayCenter"}});
    };
    // The first picture can be loaded, the second can't.
    announce("seasonal", {season("Hunt", "hunt.png"), season("Fog", "none.png")});
    visit();
    // The picture is brought to the size of the poster, with a little room for rounding.
    EXPECT_NEAR(at("panelMC.seasonMC.poster.imageHolder").width(), 1178, 0.01);
    EXPECT_NEAR(at("panelMC.seasonMC.poster.imageHolder").height(), 790, 0.01);

    click("panelMC.seasonMC.btn_next");
    EXPECT_EQ(text("panelMC.seasonMC.poster.txt_name"), "Fog");
    EXPECT_EQ(at("panelMC.seasonMC.poster.imageHolder").childCount(), 0);
    // A season without its picture can still be entered.
    click("panelMC.seasonMC.poster.btn_start");
    EXPECT_TRUE(screen("GiveawayCenter"));
}

} // namespace
