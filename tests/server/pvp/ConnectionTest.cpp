// Whoever loses the connection may come back and play on. The match never hangs, and never ends twice.
#include "server/pvp/MatchTest.h"

namespace matchTest {
namespace {

struct Step {
    const char* event;
    // From the host to the match if true; the same event may also travel the other way.
    bool isToServer;
};

class CutConnection : public MatchTest, public testing::WithParamInterface<Step> {
protected:
    CutConnection()
    {
        // Only sets the trap: deliverNext() makes the cut when the first matching letter turns up,
        // and that letter is lost with the line.
        cutAt(GetParam().event, GetParam().isToServer);
        start(contender(hostId), contender(enemyId));
        // Each client goes through the four kinds by its own count, so that the skill, charge and
        // dodge steps below come up at all; the default choice is always the weapon.
        for (auto& [id, client] : clients)
            client.choose = [turn = 0]() mutable {
                const QStringList choices{"weapon", "skill", "charge", "dodge"};
                return Message{"Battle.action." + choices[turn++ % 4], Value::record({{"skill_id", "skill_01"}})};
            };
        EXPECT_TRUE(playUntil([this] { return host().isCutOff; }));
    }
};

TEST_P(CutConnection, IsTakenUpAgain)
{
    // Eight seconds are well within the 45 after which the next test sees the match lost.
    wait(8);
    reconnect(hostId);
    const int turns = host().turns;
    EXPECT_TRUE(playUntil([&] { return host().turns > turns + 1; }));
    ASSERT_TRUE(playOut());
    EXPECT_EQ(match->result()->reason.toStdString(), "defeat");
}

TEST_P(CutConnection, LosesTheMatchIfItStaysAway)
{
    // The constructor stopped right after the cut, so now is still that moment. The division below
    // drops any part of a second.
    const qint64 since = now;
    ASSERT_TRUE(playOut());
    EXPECT_EQ(match->result()->reason.toStdString(), "absence");
    EXPECT_EQ(match->result()->loser, hostId);
    EXPECT_EQ((now - since) / 1000, 45);
}

using LostConnection = MatchTest;

TEST_F(LostConnection, CountsNoTurnAsIdleThatPassedMeanwhile)
{
    start(contender(hostId), contender(enemyId));
    host().choose = [] { return Message{}; };
    // In Course the match ends with the host's fourth idle turn, so three leave it one short, just
    // as 44 seconds away are one short of the 45.
    ASSERT_TRUE(playUntil([this] { return enemy().count("Battle.action.skip") == 3; }));
    cut(hostId);
    wait(44);
    reconnect(hostId);
    EXPECT_FALSE(match->result());
    const int turns = host().turns;
    ASSERT_TRUE(playOut());
    EXPECT_EQ(match->result()->reason.toStdString(), "absence");
    EXPECT_GE(host().turns, turns + 3) << "it had all its turns again";
}

// As when the server's own line has failed. Who comes back alone only begins to wait.
using BothConnections = MatchTest;

TEST_F(BothConnections, AreLostAndNobodyHasWonUnlessOneComesBack)
{
    // The seconds run from the host's cut. The enemy follows at 30, and 30 + 45 = 75 ends it for
    // both; whoever returns at 30 + 10 = 40 waits 45 more, until 85. A loser of 0 means that none
    // is checked.
    const struct {
        std::optional<int> comesBack;
        const char* reason;
        int loser, seconds;
    } cases[]{{{}, "outage", 0, 75}, {hostId, "absence", enemyId, 85}, {enemyId, "absence", hostId, 85}};
    for (const auto& [comesBack, reason, loser, seconds] : cases) {
        SCOPED_TRACE(comesBack.value_or(0));
        clients.clear();
        start(contender(hostId), contender(enemyId));
        host().choose = enemy().choose = [] { return Message{}; };
        ASSERT_TRUE(waitForTurnOf(host()));
        const qint64 since = now;
        cut(hostId);
        wait(30);
        cut(enemyId);
        wait(10);
        if (comesBack)
            reconnect(*comesBack);
        ASSERT_TRUE(playOut());
        EXPECT_EQ(match->result()->reason.toStdString(), reason);
        EXPECT_EQ((now - since) / 1000, seconds);
        EXPECT_TRUE(loser == 0 || match->result()->loser == loser);
    }
}

INSTANTIATE_TEST_SUITE_P(AtEachStep, CutConnection,
                         testing::Values(Step{"Battle.getPlayerInfo", true}, Step{"Battle.getPlayerInfo", false},
                                         Step{"Battle.readyToFight", true}, Step{"Battle.updateInfo", false},
                                         Step{"Battle.startAttackBar", false}, Step{"Battle.ambush", true},
                                         Step{"Battle.action.ambush", false}, Step{"Battle.action.weapon", true},
                                         Step{"Battle.action.weapon", false}, Step{"Battle.action.finished", true},
                                         Step{"Battle.action.skill", false}, Step{"Battle.action.dodge", false},
                                         Step{"Battle.action.charge", false}),
                         [](const auto& info) {
                             // A test's name can't hold dots. The direction keeps two steps of one
                             // event apart, as in BattleactionweaponFromIt and
                             // BattleactionweaponToIt.
                             return QString(info.param.event).remove('.').toStdString() +
                                    (info.param.isToServer ? "FromIt" : "ToIt");
                         });

} // namespace
} // namespace matchTest
