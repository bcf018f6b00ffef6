/*
 * Checks how the local server counts achievements, when it takes them as earned and which title a
 * character wears. The tests shape the character's record directly or play other services, then
 * ask the achievement service what has come of it. Counts follow the record, but what has once
 * been earned stays earned when the record falls back. Several tests therefore first bring about a
 * condition, then undo it, and look only afterwards.
 */
#include "platform/data/Integrity.h"
#include "server/ServerTest.h"

namespace achievementsTest {
namespace {

constexpr int id = LocalServer::readyId;

class Achievements : public ServerTest {
protected:
    // Without an argument it asks for the player's own title, with an id for that character's.
    QString title(std::initializer_list<Value> of = {}) { return play("Achievement.getTitle", of)["title"].toString(); }

    // A name that isn't in the list gives an empty Value.
    Value called(const QString& name)
    {
        for (const Value& achievement : play("Achievement.getData")["achievements"])
            if (achievement["id"] == name)
                return achievement;
        return {};
    }
    // Puts both states into one string, so that a test can compare with "3" or "earned" alike.
    QString progress(const QString& name)
    {
        const Value achievement = called(name);
        return achievement["earned"].toBool() ? "earned" : achievement["count"].toString();
    }
};

TEST_F(Achievements, WhoHasChosenNoTitleWearsTheLastOfTheUsualOnes)
{
    // Level 9 isn't enough for any title. The next record meets the conditions of more than one,
    // and the last of them is worn.
    server.setCharacter(Value::record({{"level", 9}}));
    EXPECT_EQ(title(), "");
    server.setCharacter(Value::record({{"pvp", Value::record({{"trophy", 1500}})}, {"level", 60}}));
    EXPECT_EQ(title(), "Louder than the Drum");
    EXPECT_EQ(title({server.characterId("Bittern")}), "Knows Every Address");
}

TEST_F(Achievements, AChosenTitleIsWornBeforeEverybodyAndOutlastsWhatEarnedIt)
{
    const Value pets = server.character()["pets"];
    // The same pet three times counts as three, one short of what the achievement asks. Wearing it
    // is refused, as is a name that doesn't exist.
    server.setCharacter(Value::record({{"pets", {pets[0], pets[0], pets[0]}}}));
    EXPECT_EQ(progress("animals"), "3");
    const Value refusal = play("Achievement.wear", {"animals"});
    EXPECT_EQ(refusal["status"], 2);
    EXPECT_EQ(refusal["result"], "This patch isn't yours yet.");
    EXPECT_EQ(play("Achievement.wear", {"nothing"})["status"], 2);

    server.setCharacter(Value::record({{"pets", {pets[0], pets[0], pets[0], pets[0]}}}));
    EXPECT_EQ(play("Achievement.wear", {"animals"})["title"], "Followed by Animals");
    EXPECT_EQ(progress("animals"), "earned");
    // The pets are gone and level 100 would bring other titles, yet the chosen one is still worn.
    server.setCharacter(Value::record({{"pets", Value::list()}, {"level", 100}}));
    EXPECT_EQ(progress("animals"), "earned");
    EXPECT_EQ(title({id}), "Followed by Animals");
}

TEST_F(Achievements, AreKeptThoughNobodyLookedWhileTheyHeld)
{
    // The trophies reach 1500 and drop to 1488 before anybody asks for achievements. The
    // roulette's call in between is what gives the server the chance to notice.
    for (const int trophies : {1500, 1488}) {
        server.setCharacter(Value::record({{"pvp", Value::record({{"trophy", trophies}})}}));
        play("DailyRoulette.getData");
    }
    // The spins fall on days 0 to 6 and then on day 8. Seven in a row earn the achievement, and
    // the missed day mustn't take it away again.
    for (const int daysLater : {0, 1, 1, 1, 1, 1, 1, 2}) {
        server.setTime(server.time().addDays(daysLater));
        play("DailyRoulette.spin");
    }
    EXPECT_EQ(progress("drum"), "earned");
    EXPECT_EQ(progress("heron"), "earned");
}

TEST_F(Achievements, KnowTheArenaWinsOfOlderSavedGames)
{
    const auto winsOf = [](int season, int wins) { return Value::record({{"season", season}, {"attack_wins", wins}}); };
    const auto roadWalked = [this] { return play("BattlePass.getRoad")["progress"]["battles"]; };
    // Two closed seasons give 10 + 5 wins and the running one 4, so the achievement stands at 19,
    // while the road counts just the 4.
    server.setCharacter(Value::record(
        {{"battles_won", Value::record()}, {"arena", Value::record({{"seasons", {winsOf(2, 10), winsOf(1, 5)}}})}}));
    call("ShadowWar.executeService", {"getStatus", {id, sessionKey}});
    server.setShared("arena", Value::record({{"entries", Value::record({{"1", winsOf(3, 4)}})}}));
    // The second login must find the old wins already counted and not add them again.
    for (int time = 0; time < 2; ++time) {
        play("SystemLogin.getCharacterData");
        EXPECT_EQ(progress("gorse"), "19");
        EXPECT_EQ(roadWalked(), 4) << "those of this month";
    }
}

TEST_F(Achievements, CountWhatHasBeenDone)
{
    server.setCharacter(Value::record({{"battles_won", Value::record()}, {"talent_skills", Value::record()}}));
    server.grant({"material_509:20"});
    const Value code = call("HuntingHouse.startHunting", {id, 1, sessionKey})["code"];
    // Both calls carry the same code, so they count as one victory. With the two skipped battles
    // that makes 3; counted twice, it would be 4.
    for (int time = 0; time < 2; ++time) // the game may send it twice
        call("HuntingHouse.finishHunting", {id, 1, code, battleDigest(id, code, "{}"), sessionKey, "{}"});
    call("SkipBattle.skip", {id, "hunting_house", 1, 2, sessionKey});
    // Entries are counted, not their levels: two talents of levels 3 and 1 make 2. The inventory
    // holds two skills and one set, hence 2 for "tricks" and 1 for "coats".
    server.setCharacter(
        Value::record({{"talent_skills", Value::record({{"skill_1001", 3}, {"skill_1002", 1}})},
                       {"inventory", Value::record({{"skill_01", 1}, {"skill_02", 1}, {"set_01_0", 1}})}}));

    for (const auto& [name, count] : {std::pair{"teeth", "3"},
                                      {"monsters", "3"},
                                      {"dragon", "0"},
                                      {"family", "1"},
                                      {"gifted", "2"},
                                      {"tricks", "2"},
                                      {"coats", "1"},
                                      {"grove", "0"},
                                      {"orders", "earned"}})
        EXPECT_EQ(progress(name), count) << name;
    server.setCharacter(Value::record({{"senjutsu", "toad"}}));
    EXPECT_EQ(progress("grove"), "earned");
}

} // namespace
} // namespace achievementsTest
