// The season in the ring: its ladder, its barrels and its champions. That a battle counts for a belt is in PvPTest.
#include "server/ServerTest.h"

namespace {

class League : public ServerTest {
protected:
    // In the season of March, which is the third.
    void stand(int trophies, int battles = 10, int character = LocalServer::readyId)
    {
        server.setCharacter(
            Value::record({{"pvp", Value::record({{"trophy", trophies}, {"season", 3}, {"season_battles", battles}})}}),
            character);
    }
};

TEST_F(League, TheLadderShowsWhoStandsNextAboveAndBelow)
{
    const struct {
        int trophies, league, rung;
    } cases[]{{0, 0, 6}, {420, 2, 3}, {9000, 4, 0}};
    for (const auto& [trophies, league, rung] : cases) {
        stand(trophies);
        const Value reply = play("PvpSeason.getLeague"), rungs = reply["neighbours"];
        EXPECT_EQ(reply["league"], league);
        ASSERT_EQ(rungs.size(), 7);
        EXPECT_EQ(rungs[rung]["char_id"], LocalServer::readyId) << trophies;
        for (int below = 1; below < 7; ++below) {
            EXPECT_GE(rungs[below - 1]["trophy"].toInt(), rungs[below]["trophy"].toInt());
            EXPECT_EQ(rungs[below - 1]["place"].toInt() + 1, rungs[below]["place"].toInt());
        }
    }
}

TEST_F(League, ABarrelIsSoldOnceASeasonToWhoHasReachedItsLeague)
{
    stand(200);
    server.setCharacter(Value::record({{"pvp_points", 100}}));
    const auto buy = [this](const char* ware) { return play("PvpSeason.buyWare", {ware}); };
    const auto points = [this] { return server.character()["pvp_points"].toInt(); };
    const int tickets = server.character()["inventory"]["essential_12"].toInt();
    EXPECT_EQ(buy("essential_12:5")["rewards"], Value::list({"essential_12:5"}));
    EXPECT_EQ(points(), 40);

    const std::pair<const char*, const char*> refused[]{
        {"essential_12:5", "You have emptied that barrel. It is filled again next season."},
        {"material_900:2", "That barrel opens in the Jounin League."},
        {"item_18:5", "You don't have enough pvp points."},
        {"wpn_59:1", "Nobody here has filled such a barrel."}};
    for (const auto& [ware, told] : refused)
        EXPECT_EQ(buy(ware)["result"], told);
    EXPECT_EQ(points(), 40);
    EXPECT_EQ(server.character()["inventory"]["essential_12"], tickets + 5);

    server.setCharacter(Value::record({{"pvp_points", 100}}));
    server.setTime(QDate(2026, 4, 1).startOfDay(utc));
    EXPECT_EQ(buy("essential_12:5")["status"], 1);
}

TEST_F(League, AHallRemembersThreeOfEachSeasonAsTheyStoodAtItsEnd)
{
    const auto champions = [this](int page) {
        QStringList names;
        for (const Value& champion : play("PvpSeason.getHallOfFame")["seasons"][page]["champions"])
            names << champion["name"].toString() + ' ' + champion["trophy"].toString();
        return names;
    };
    ASSERT_EQ(play("PvpSeason.getHallOfFame")["seasons"].size(), 2) << "the villagers were here before";
    EXPECT_EQ(champions(1).size(), 3);
    const QStringList february = champions(0);

    stand(9000);
    stand(9500, 9, server.characterId("Stint")); // a battle short
    server.setTime(QDate(2026, 4, 2).startOfDay(utc));
    play("PvPService.getCharacterStats"); // begins a new season for Heron
    server.setCharacter(Value::record({{"pvp", Value::record({{"trophy", 10}, {"season", 4}})}}));
    EXPECT_EQ(champions(0)[0], "Heron 9000");
    EXPECT_EQ(champions(0).size(), 3);
    EXPECT_EQ(champions(1), february);
}

} // namespace
