#include "platform/data/Integrity.h"
#include "server/ServerTest.h"

namespace kageTest {
namespace {

constexpr int id = LocalServer::readyId;

class KageService : public ServerTest {
protected:
    Value begin()
    {
        const Value reply = play("KageEvent.startBattle");
        play("CharacterService.getInfo", {LocalServer::readyId, "EVENT"});
        return reply;
    }
    Value finish(const Value& code)
    {
        return call("KageEvent.finishBattle",
                    {id, "ene_703", code, 1000, battleDigest(id, code, "{}"), "{}", sessionKey});
    }
    QString standing() { return play("KageEvent.getData")["standing"].toString(); }
};

TEST_F(KageService, PaysWhatItHasShownOnceADay)
{
    const Value prize = play("KageEvent.getData")["prize"];
    EXPECT_EQ(prize.toStringList().mid(1), QStringList({"gold_6800", "material_04:3"}));
    const qint64 gold = server.character()["gold"].toInt64();
    const Value code = begin()["code"];
    for (int time = 0; time < 2; ++time) // the game may send it twice
        EXPECT_EQ(finish(code)["result"][1], "6800");
    EXPECT_EQ(server.character()["gold"].toInt64(), gold + 6800);
    EXPECT_EQ(standing(), "won");
    EXPECT_EQ(begin()["result"], "You have had today's duel. Come back tomorrow!");

    server.setTime(server.time().addDays(1));
    EXPECT_EQ(standing(), "waiting");
    EXPECT_EQ(begin()["status"], 1);
    EXPECT_EQ(standing(), "lost");
}

TEST_F(KageService, ADuelOverMidnightLeavesTheNextDaysOpen)
{
    const Value code = begin()["code"];
    server.setTime(server.time().addDays(1));
    EXPECT_EQ(finish(code)["status"], 1);
    EXPECT_EQ(standing(), "waiting");
}

TEST_F(KageService, EachRankHasAKageOfItsOwn)
{
    const std::pair<int, const char*> kages[]{{1, "Genin"},  {2, "Genin"},          {3, "Chunin"},
                                              {6, "Jounin"}, {7, "Special Jounin"}, {9, "Ninja Tutor"}};
    for (const auto& [rank, name] : kages) {
        server.setCharacter(Value::record({{"rank", rank}}));
        EXPECT_EQ(play("KageEvent.getData")["kage"]["rank"], name);
    }
    server.setCharacter(Value::record({{"level", 9}}));
    EXPECT_EQ(begin()["result"], "The Kage duels from level 10.");
}

} // namespace
} // namespace kageTest
