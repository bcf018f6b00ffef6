// The four panels of a season, each from its button in the ring.
#include "support/GameTest.h"

namespace {

// The panels are opened the way a player would open them, and their state is read back as text,
// visibility or the label of the frame on which a clip stands.
class SeasonPanels : public GameTest {
protected:
    // A test that changes the server's character does so before calling this, so that the game
    // loads the changed record on its way in.
    void openFromTheRing(const QString& button)
    {
        enterVillage();
        click("btn_Scroll_Arena");
        click("btn_Pvp");
        click("announcementMC.btn_close");
        click(button);
    }

    void stand(int trophies)
    {
        server.setCharacter(Value::record({{"pvp", Value::record({{"trophy", trophies}, {"season", 3}})}}));
    }

    QString light(int storey) { return at(QString("storey_%1.light").arg(storey)).currentLabel(); }
    QString lid(const QString& barrel) { return at(barrel + ".lid").currentLabel(); }
};

TEST_F(SeasonPanels, APlayerStandsOnTheirStoreyAndAmongTheirNeighbours)
{
    // With 420 trophies the player belongs on storey 2, so the storey below is lit, their own is
    // marked and the one above is dark.
    stand(420);
    openFromTheRing("btn_PvpLeague");
    EXPECT_EQ(light(1) + ' ' + light(2) + ' ' + light(3), "lit own dark");
    EXPECT_EQ(text("seasonTxt"), "Season 3 ends in 22d 0h");
    EXPECT_EQ(text("rung_3.nameTxt") + ' ' + text("rung_3.trophiesTxt"), "Heron 420");
    EXPECT_EQ(at("rung_3.bgMC").currentLabel(), "player");
    // The neighbour's name isn't set by the test, so it is read from the rung before the click and
    // compared with the name in what the click opens.
    const QString above = text("rung_2.nameTxt");
    click("rung_2");
    EXPECT_EQ(text("txt_name"), above);
}

TEST_F(SeasonPanels, ABeltIsUndoneOnce)
{
    // A count of 12 with nothing claimed reaches rewards 0 and 1 but not 2, which stays locked.
    const Value belts = Value::record({{"count", 12}, {"claimed", Value::list()}});
    server.setCharacter(Value::record({{"milestones", Value::record({{"pvp", belts}})}}));
    openFromTheRing("btn_PvpMilestoneRewards");
    const int tickets = Character.ownedCount("material_874");
    EXPECT_EQ(text("countTxt"), "12");
    EXPECT_TRUE(shown("reward_2.lock"));
    click("reward_1.btn_claim");
    EXPECT_EQ(Character.ownedCount("material_874"), tickets + 10);
    EXPECT_TRUE(shown("reward_1.tick"));
    EXPECT_FALSE(shown("reward_1.btn_claim"));
    // Claiming a later reward leaves an earlier one still to be claimed.
    EXPECT_TRUE(shown("reward_0.btn_claim"));
}

TEST_F(SeasonPanels, ABarrelIsOpenedForPoints)
{
    stand(200);
    openFromTheRing("btn_PvpLeagueShop");
    const int points = Character.character_pvp_point;
    EXPECT_EQ(text("txt_points").toInt(), points);
    // A barrel of a higher league can be looked at, but it shows a note in place of the button.
    click("barrel_2_0");
    EXPECT_EQ(text("wareMC.noteTxt"), "Opens in the Jounin League");
    EXPECT_FALSE(shown("wareMC.btn_buy"));

    click("barrel_1_1");
    click("wareMC.btn_buy");
    // The ware costs 60. The text, the client's character and the server's record must agree on
    // what is left.
    EXPECT_EQ(text("txt_points").toInt(), points - 60);
    EXPECT_EQ(Character.character_pvp_point, server.character()["pvp_points"].toInt());
    EXPECT_EQ(lid("barrel_1_0") + ' ' + lid("barrel_1_1") + ' ' + lid("barrel_2_0"), "open empty locked");
    EXPECT_FALSE(shown("wareMC.btn_buy"));
}

TEST_F(SeasonPanels, TheHallShowsASeasonAtATime)
{
    openFromTheRing("btn_PvpHallOfFame");
    EXPECT_EQ(text("seasonMC.monthTxt"), "February 2026");
    EXPECT_FALSE(text("seasonMC.champion_2.nameTxt").isEmpty());
    EXPECT_GE(text("seasonMC.champion_0.trophiesTxt").toInt(), text("seasonMC.champion_1.trophiesTxt").toInt());
    // The pages run backwards in time: next after February is January.
    click("btn_next");
    EXPECT_EQ(text("seasonMC.monthTxt"), "January 2026");
}

} // namespace
