/*
 * Buys prize draws at the event stalls through remote calls and holds the replies against the
 * prize lists, the purse and the histories. Most tests use the fixture's server and its ready
 * character. The one about seeds starts servers of its own, because the seed is given when a
 * server is made. Draws, histories and milestones build on one another within a test, so the order
 * of its calls matters.
 */
#include "server/ServerTest.h"

namespace {

class Draws : public ServerTest {
protected:
    Value drawInSummer(const Value& money, const Value& draws)
    {
        return play("SummerEvent2025.getGachaRewards", {money, draws});
    }
};

TEST_F(Draws, OnlyWhatTheButtonsOfferIsSoldAndOnlyToWhoCanPay)
{
    // With something of both materials in the bag, a refused draw that still took its price would
    // show in the comparison at the end.
    server.grant({"material_2195:2", "material_874:9"});
    const Value before = server.character(), account = server.account();
    for (const auto& [money, draws] :
         {std::pair{"tokens", 2}, {"tokens", 0}, {"tokens", -1}, {"coins", 6}, {"gold", 1}})
        EXPECT_EQ(drawInSummer(money, draws)["result"], "That draw isn't on offer.") << money << draws;
    EXPECT_EQ(drawInSummer("coins", 3)["result"], "You don't have enough Firework Coin.");
    // This stall expects the session key before the character's id, so the call can't go through
    // play(), which puts the id first.
    EXPECT_EQ(call("ChristmasEvent2021.getGachaRewards", {sessionKey, 1, "tokens", 1})["status"], 2);
    EXPECT_EQ(server.character(), before);
    EXPECT_EQ(server.account(), account);
}

TEST_F(Draws, PrizesComeFromTheListsByTheirTiersWeightAndASkillOnlyOnce)
{
    server.setAccount(Value::record({{"tokens", 100'000}}));
    QStringList won;
    for (int round = 0; round < 100; ++round)
        won << drawInSummer("tokens", 6)["rewards"].toStringList();
    ASSERT_EQ(won.size(), 600);
    // Six hundred prizes leave ample room for a skill to turn up twice, were it not left out once
    // owned.
    EXPECT_LE(won.filter("skill_").size(), 1);
    EXPECT_THAT(won.filter("%s"), testing::IsEmpty());

    // Pays for exactly 200 rounds of three draws.
    server.grant({"material_874:600"});
    const Value lists = call("ChristmasEvent2021.getRewardList", {sessionKey, 1});
    int common = 0;
    for (int round = 0; round < 200; ++round)
        for (const Value& prize : call("ChristmasEvent2021.getGachaRewards", {sessionKey, 1, "coins", 3})["rewards"]) {
            common += lists["common"].contains(prize);
            EXPECT_TRUE(lists["common"].contains(prize) || lists["mid"].contains(prize) ||
                        lists["top"].contains(prize));
        }
    // Of 600 prizes, 80 percent are expected to be common, which makes 480. The standard deviation
    // is the root of 600 × 0.8 × 0.2, about 9.8, and six of them are just under 60.
    EXPECT_NEAR(common, 480, 60); // six standard deviations
}

TEST_F(Draws, TheSameSeedBringsTheSamePrizesWhateverElseIsDrawnMeanwhile)
{
    // Plays five rounds of six draws on a fresh server and returns the 30 prizes in order. With
    // spinsToo, another stall is drawn from before each round, which would shift the prizes if
    // both stalls shared one random sequence.
    const auto drawn = [](quint32 seed, bool spinsToo) {
        LocalServer other({.contentFolder = inContent("server"), .passwordRounds = 1, .seed = seed});
        const QString key = other.openSession(LocalServer::readyId);
        other.grant({"tokens_100000"});
        const auto play = [&](const QString& method, std::initializer_list<Value> rest) {
            Value arguments = {LocalServer::readyId, key};
            for (const Value& argument : rest)
                arguments.push(argument);
            return remoteReply(fetch(remoteCall(other.url(), method, arguments)));
        };
        QStringList won;
        for (int round = 0; round < 5; ++round) {
            if (spinsToo)
                play("DragonHuntEvent.getGachaRewards", {"tokens", 6});
            won << play("SummerEvent2025.getGachaRewards", {"tokens", 6})["rewards"].toStringList();
        }
        return won;
    };
    const QStringList won = drawn(3, false);
    EXPECT_EQ(won.size(), 30);
    EXPECT_EQ(drawn(3, true), won);
    EXPECT_NE(drawn(4, false), won);
}

TEST_F(Draws, EachStallKeepsItsOwnHistoriesAndMilestones)
{
    // What the history shows before anyone here has drawn, kept to find it again behind the own
    // draws.
    const Value ofVillagers = play("SummerEvent2025.getGlobalGachaHistory")["histories"];
    EXPECT_FALSE(ofVillagers.isEmpty());
    drawInSummer("tokens", 6);
    drawInSummer("tokens", 3);
    // Six and three draws make nine, one too few for the first milestone. The single draw that
    // follows opens it.
    EXPECT_EQ(play("SummerEvent2025.claimBonusGachaRewards", {0})["status"], 2);
    const Value last = drawInSummer("tokens", 1)["rewards"][0];

    const Value own = play("SummerEvent2025.getPersonalGachaHistory")["histories"];
    ASSERT_EQ(own.size(), 10);
    EXPECT_EQ(own[0]["reward"], last);
    // The newest entry comes first, so the last of the ten belongs to the first purchase and
    // carries its size, 6.
    EXPECT_EQ(own[9]["spin"], 6);
    const Value all = play("SummerEvent2025.getGlobalGachaHistory")["histories"];
    EXPECT_EQ(all[0], own[0]);
    // The ten own draws stand in front and push the villagers' newest entry from place 0 to place
    // 10.
    EXPECT_EQ(all[10], ofVillagers[0]);
    EXPECT_TRUE(play("HalloweenEvent2025.getPersonalGachaHistory")["histories"].isEmpty());

    EXPECT_EQ(play("HalloweenEvent2025.claimBonusGachaRewards", {0})["status"], 2);
    for (const int index : {-1, 1, 8})
        EXPECT_EQ(play("SummerEvent2025.claimBonusGachaRewards", {index})["status"], 2) << index;
    EXPECT_EQ(play("SummerEvent2025.claimBonusGachaRewards", {0})["status"], 1);
    EXPECT_EQ(play("SummerEvent2025.claimBonusGachaRewards", {0})["status"], 2);
}

} // namespace
