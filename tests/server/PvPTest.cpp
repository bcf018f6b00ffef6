// The lobby of live battles, over real sockets.
#include "server/ServerTest.h"
#include "support/Contestant.h"

#include <list>

using testing::Contains;
using testing::HasSubstr;

namespace {

class PvP : public ServerTest {
protected:
    // Heron is 1; the other ready characters share the account.
    Contestant& enter(const QString& name)
    {
        Contestant& contestant = contestants.emplace_back(server, server.characterId(name), sessionKey);
        EXPECT_TRUE(contestant.hear("Conversation.lobby.messageHistory").isList());
        return contestant;
    }

    void pass(double seconds) { server.setTime(server.time().addMSecs(qint64(seconds * 1000))); }

    // Turns time on until somebody hears that.
    Value awaited(Contestant& contestant, const QString& event, int mostSeconds = 3000)
    {
        for (int second = 0; second < mostSeconds; ++second) {
            if (const Value payload = contestant.hear(event, 20); payload != "never came")
                return payload;
            pass(1);
            server.tendSockets();
        }
        return "never came";
    }

    QString openRoom(Contestant& host, const QString& password = "", bool allowsSpectators = true)
    {
        host.say("Room.create", Value::record({{"password", password},
                                               {"settings", Value::record({{"stage", "mission_1011"},
                                                                           {"mode", "casual"},
                                                                           {"allowPets", false},
                                                                           {"allowScrolls", true},
                                                                           {"allowSpectators", allowsSpectators}})}}));
        return host.hear("Room.created")["room_id"].toString();
    }

    static Value entry(const QString& id, const QString& password = "")
    {
        return Value::record({{"id", id}, {"password", password}});
    }

    std::list<Contestant> contestants;
};

TEST_F(PvP, TwoFromAQueueFightOnceAndBothArePaid)
{
    Contestant& heron = enter("Heron");
    Contestant& stint = enter("Stint");
    const Value ranked = Value::record({{"mode", "ranked"}});
    heron.say("Battle.startMatchMaking", ranked);
    EXPECT_THAT(heron.hear("Notification.queue").toString().toStdString(), HasSubstr("Looking"));
    stint.say("Battle.startMatchMaking", ranked);

    const Value hosts = heron.hear("Room.created"), guests = stint.hear("Room.joinedAsEnemy");
    EXPECT_EQ(hosts["host"], true);
    EXPECT_EQ(guests["host"], false);
    EXPECT_EQ(guests["enemy_id"], heron.id);
    EXPECT_EQ(heron.hear("Room.newPlayerJoined")["enemy_id"], stint.id);
    EXPECT_EQ(hosts["mode"], "Ranked");

    stint.say("Room.countdown.start");
    stint.say("Room.countdown.start");
    stint.say("Battle.start", guests["room_id"]); // which isn't the guest's to say
    stint.say("Room.skills.list");
    EXPECT_EQ(stint.hear("Room.countdown.start"), 25);
    EXPECT_TRUE(stint.hear("Room.skills.list").isList());
    EXPECT_EQ(heron.hear("Room.countdown.start"), 25);

    heron.say("Battle.start", hosts["room_id"]);
    EXPECT_EQ(heron.hear("Battle.started"), stint.hear("Battle.started"));
    const Value end = awaited(heron, "Battle.ended");
    ASSERT_TRUE(end.isRecord());
    const Value other = stint.hear("Battle.ended");
    EXPECT_EQ(end["id"], heron.id);
    EXPECT_EQ(other["id"], heron.id);
    EXPECT_EQ(end["trophy"], 20);
    EXPECT_EQ(other["trophy"], 0) << "there was none to lose";
}

} // namespace
