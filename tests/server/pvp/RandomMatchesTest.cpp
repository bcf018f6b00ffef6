// Matches between characters who are dealt what the packed world has, and clients that choose at random and may lose
// the connection.
// QUILLMOOR_BATTLES=10000 plays that many.
#include "Combat/rules/RandomBattle.h"
#include "server/pvp/MatchTest.h"

namespace matchTest {
namespace {

class RandomMatches : public MatchTest, public testing::WithParamInterface<int> {
protected:
    Match::Contender dealt(combat::Dealer& dealer, int id)
    {
        Value record = dealer.character();
        record["character_data"].set("character_name", "Somebody").set("character_xp", 0);
        return {id, record, dice.chance(20)};
    }

    // Mostly something sensible; now and then whatever comes to mind.
    Message anything(const Client& client)
    {
        // These are the keys whatever their values, so a skill that is still cooling may be sent
        // too. An empty list must take the first branch, as it has no index to pick.
        const QStringList skills = client.cooldowns.keys();
        if (skills.isEmpty() || dice.chance(15))
            return {
                QStringList{"Battle.action.weapon", "Battle.action.charge", "Battle.action.dodge"}[dice.indexIn(3)]};
        if (dice.chance(5))
            return {"Battle.action.skill", Value::record({{"skill_id", "skill_3000"}})};
        return {"Battle.action.skill", Value::record({{"skill_id", skills[dice.indexIn(skills.size())]}})};
    }

    combat::PackedWorld packed;
    // Seeded once for the whole run and not for each match. The choices at seed 9 depend on what
    // seeds 1 and 5 used up, so replaying it means running parameter 1 from its start.
    combat::SeededDice dice{unsigned(GetParam())};
};

TEST_P(RandomMatches, EndAndAllSeeTheSame)
{
    // Unset gives 0 and so 200 matches. The four parameters share them in steps of 4: parameter 1
    // plays 1, 5, 9 and so on to 197.
    const int wanted = qEnvironmentVariableIntValue("QUILLMOOR_BATTLES");
    for (int seed = GetParam(); seed < (wanted > 0 ? wanted : 200); seed += 4) {
        SCOPED_TRACE(seed);
        combat::Dealer dealer(packed, unsigned(seed));
        clients.clear();
        const Match::Contender host = dealt(dealer, hostId);
        start(host, dealt(dealer, enemyId));
        for (auto& [id, client] : clients)
            client.choose = [this, &client = client] { return anything(client); };
        join(spectatorId);
        if (clients.contains(hostId) && dice.chance(50) && playUntil([this] { return dice.chance(1); })) {
            cut(hostId);
            wait(dice.randomInt(1, 60));
            // The match may end while the host is away, and then there is nothing to come back to.
            if (!match->result())
                reconnect(hostId);
        }
        ASSERT_TRUE(playOut());
        // ASSERT_TRUE leaves by itself; this catches failed EXPECTs, so that later matches don't
        // bury the seed that failed.
        if (HasFailure())
            return;
    }
}

INSTANTIATE_TEST_SUITE_P(Rules, RandomMatches, testing::Range(0, 4));

} // namespace
} // namespace matchTest
