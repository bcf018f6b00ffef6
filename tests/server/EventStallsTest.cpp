/*
 * Plays the seasonal stalls and the tree garden through remote calls and checks what they pay out,
 * charge and refuse. The fixture supplies the longer routines: ending a slime game with its proof,
 * and raising a tree from seed to harvest. Many steps rely on what came before, since purchases,
 * hearts and harvests add up on the test's character.
 */
#include "platform/data/Bytes.h"
#include "server/ServerTest.h"

namespace {

class EventStalls : public ServerTest {
protected:
    // The proof is made from score while claimedScore is sent beside it, so a test can let the two
    // disagree.
    Value finishSlimes(int score, const Value& code, int claimedScore)
    {
        const QString proof = QString("1|%1|%2|%3").arg(sessionKey).arg(score).arg(code.toString());
        return play("ChristmasEvent2025.finishMinigame", {claimedScore, bytes::sha256(proof.toUtf8())});
    }

    void pass(int seconds) { server.setTime(server.time().addSecs(seconds)); }

    Value growATree(const char* kind)
    {
        pass(5 * 3600);
        play("DivineTree.plant", {kind});
        // Ten waterings ripen a tree, and a harvest before that is refused. Five cans are bought
        // on the way, so the other five must already be in stock.
        for (int can = 0; can < 10; ++can) {
            EXPECT_EQ(play("DivineTree.harvest")["status"], 2);
            if (can < 5)
                play("DivineTree.buyWater");
            EXPECT_EQ(play("DivineTree.water")["status"], 1);
        }
        EXPECT_EQ(play("DivineTree.water")["result"], "The tree is ready to be harvested.");
        EXPECT_EQ(play("DivineTree.plant", {"tree_oak"})["status"], 2);
        return play("DivineTree.harvest");
    }
};

TEST_F(EventStalls, ASlimeGameCountsOnceAndOnlyIfItCanHaveBeenPlayed)
{
    const Value code = play("ChristmasEvent2025.startMinigame")["code"];
    EXPECT_EQ(finishSlimes(30, code, 30)["result"], "The game isn't over yet.");
    pass(60);
    EXPECT_EQ(finishSlimes(30, code, 130)["status"], 400);
    EXPECT_EQ(finishSlimes(30, "another", 30)["status"], 400);
    // Here the proof fits but the score is out of reach, which gives a refusal (2) instead of a
    // bad request (400). None of these failures uses up the game, as the next call ends it with
    // the same code.
    EXPECT_EQ(finishSlimes(9999, code, 9999)["status"], 2);
    const Value reply = finishSlimes(21, code, 21);
    EXPECT_EQ(reply["rewards"], Value({"material_2231", "gold_1000"}));
    EXPECT_EQ(reply["current_energy"], 7);
    EXPECT_EQ(finishSlimes(21, code, 21)["result"], "No game is being played.");
}

TEST_F(EventStalls, WithoutHeartsNoSlimeGameBeginsUntilTheyAreBought)
{
    // Refused because no heart has been spent yet.
    EXPECT_EQ(play("ChristmasEvent2025.refillMinigameEnergy")["status"], 2);
    // Eight games use up the eight hearts. The eight minutes they take must be too short for one
    // to return.
    for (int game = 0; game < 8; ++game) {
        const Value code = play("ChristmasEvent2025.startMinigame")["code"];
        pass(60);
        finishSlimes(0, code, 0);
    }
    EXPECT_EQ(play("ChristmasEvent2025.startMinigame")["status"], 2);
    const int tokens = server.account()["tokens"].toInt();
    EXPECT_EQ(play("ChristmasEvent2025.refillMinigameEnergy")["energy"], 8);
    EXPECT_EQ(server.account()["tokens"], tokens - 50);
}

TEST_F(EventStalls, TokensSpentAnywhereOpenTheTrackToTheToken)
{
    const auto claim = [this](int sum) { return play("IndependenceEvent2025.claimSpendingRewards", {sum})["status"]; };
    for (int can = 0; can < 9; ++can)
        play("DivineTree.buyWater");
    // Nine cans at 10 tokens make 90. The refused purchase must add nothing, so the tenth can
    // brings the sum to exactly 100.
    EXPECT_EQ(play("SummerEvent2025.buySkill", {2})["status"], 2);
    EXPECT_EQ(play("IndependenceEvent2025.getSpendingRewards")["spent"], 90);
    EXPECT_EQ(claim(100), 2);
    play("DivineTree.buyWater");
    EXPECT_EQ(claim(0), 2); // no row has that sum
    EXPECT_EQ(claim(100), 1);
    EXPECT_EQ(claim(100), 2);
}

TEST_F(EventStalls, AHairStyleThatIsOwnedAlreadyIsWonAsItsPrice)
{
    // Starting from no points, the total afterwards is the amount won, which the reward's text
    // must name.
    server.setCharacter(Value::record({{"pvp_points", 0}, {"season_independence", Value::record({{"ene_2102", 35}})}}));
    const Value reward = play("IndependenceEvent2025.claimBonusRewards", {3})["reward"]; // Heron's own hair
    EXPECT_EQ(reward.toString(), "pvp_" + server.character()["pvp_points"].toString());
    EXPECT_GT(server.character()["pvp_points"].toInt(), 0);
}

TEST_F(EventStalls, ASecondLessonIsSoldOnlyAtItsOwnStallAndItsPrice)
{
    server.grant({"skill_602", "skill_607", "skill_608"});
    const int tokens = server.account()["tokens"].toInt();
    for (const char* second : {"skill_609", "skill_6072", "skill_610"})
        EXPECT_EQ(play("AdvanceAcademy.upgradeSkill", {second})["result"], "No skill can be raised to that.");
    for (const int row : {-1, 0, 2})
        EXPECT_EQ(play("ConfrontingDeathEvent2025.buySkill", {row})["status"], 2) << row;
    EXPECT_EQ(play("ConfrontingDeathEvent2025.buySkill", {1})["status"], 1);
    EXPECT_EQ(play("ConfrontingDeathEvent2025.buySkill", {1})["status"], 2);
    // Only one of the purchases went through, so its price of 1800 is all that may be missing.
    EXPECT_EQ(server.account()["tokens"], tokens - 1800);
}

TEST_F(EventStalls, HarvestsRaiseTheCropAndTheGardenersRank)
{
    EXPECT_EQ(play("DivineTree.water")["result"], "Choose a seed first.");
    EXPECT_EQ(play("DivineTree.plant", {"tree_of_life"})["status"], 2);
    EXPECT_EQ(play("DivineTree.getLeaderboard")["player_rank"], 0);
    for (int harvest = 0; harvest < 5; ++harvest)
        EXPECT_THAT(growATree("tree_birch")["rewards"].toStringList(),
                    testing::IsSupersetOf({"material_874:3", "gold_4000"}));
    // The sixth harvest brings 4200 gold where the first five brought 4000, five percent more.
    EXPECT_THAT(growATree("tree_pine")["rewards"].toStringList(), testing::IsSupersetOf({"tp_40", "gold_4200"}));

    // Puts character 2 far ahead, so that the board has a known leader.
    server.setCharacter(
        Value::record({{"milestones", Value::record({{"divine_tree", Value::record({{"count", 9000}})}})}}), 2);
    const Value board = play("DivineTree.getLeaderboard");
    EXPECT_EQ(board["data"][0]["char_id"], 2);
    EXPECT_EQ(board["player_kill"], 6);
    const auto ahead = std::ranges::count_if(board["data"], [](const Value& row) { return row["kill"].toInt() > 6; });
    // The rank counts from 1: with one row ahead it must be at least 2. It may be greater than the
    // rows shown would suggest.
    EXPECT_GT(board["player_rank"].toInt(), ahead);
}

} // namespace
