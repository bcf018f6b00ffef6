// The course of a match between clients that obey.
#include "server/pvp/MatchTest.h"

namespace matchTest {
namespace {

TEST_F(MatchTest, IsPlayedToItsEndAndAllSeeTheSame)
{
    start(contender(hostId), contender(enemyId));
    settle();
    ASSERT_TRUE(playOut());
    const int loser = match->result()->loser;
    EXPECT_EQ(match->result()->reason.toStdString(), "defeat");
    for (const auto& [id, client] : clients)
        EXPECT_EQ(client.hpOf(loser), 0);
}

} // namespace
} // namespace matchTest
