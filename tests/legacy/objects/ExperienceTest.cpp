/*
 * Checks how XP, levels and gold change, and what follows from them for the pet, HP and the level
 * reward. Characters are mostly placed just beside a limit, so that one small change shows on
 * which side the rule falls. The result of updateXP() tells whether a new level was reached, not
 * whether XP was gained. Gold is checked both through the character and through totals sent by the
 * server.
 */
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;

struct PlayerExperienceTest : PlayerTest {
    // At one point below the next level.
    std::shared_ptr<Character> almost(int nextLevel, int rank)
    {
        // The stored level must agree with the XP: for 20 the character is at level 19, one point
        // short of 20.
        return player(
            {{Key::XP, Formula::getXpByLv(unsigned(nextLevel)) - 1}, {Key::LEVEL, nextLevel - 1}, {Key::RANK, rank}});
    }
};

TEST_F(PlayerExperienceTest, EveryRankHasItsHighestLevel)
{
    const struct {
        int rank, cap; // 0: none
    } cases[] = {{0, 0}, {1, 20}, {2, 40}, {3, 40}, {4, 60}, {5, 60}, {6, 80}, {7, 80}};
    for (const auto& [rank, cap] : cases) {
        SCOPED_TRACE(rank);
        // Without a cap the character goes to level 101, past the highest cap in the table.
        const auto grown = almost(cap ? cap : 101, rank);
        EXPECT_FALSE(grown->isLevelCap());
        // The cap itself can still be reached. Only what comes after it is lost: the 50 points
        // count at ranks 0 only, where cap is 0.
        EXPECT_TRUE(grown->updateXP(1));
        EXPECT_EQ(grown->isLevelCap(), cap != 0);
        const int xp = grown->xp();
        grown->updateXP(50);
        EXPECT_EQ(grown->xp(), cap ? xp : xp + 50);
    }
}

TEST_F(PlayerExperienceTest, TutorsGainOnlyWhatIsForcedAndOnlyFromBosses)
{
    const struct {
        const char* about;
        bool isForced, isBoss, isDraw;
        int gained;
    } cases[] = {{"a mission", false, true, false, 0},
                 {"a forced mission", true, false, false, 0},
                 {"a boss", true, true, false, 30},
                 {"a draw", true, false, true, 30}};
    for (const auto& [about, isForced, isBoss, isDraw, gained] : cases) {
        // The level is worked out from the XP, so that no stale level can be mistaken for a rise.
        const auto tutor = player({{Key::XP, 5000}, {Key::LEVEL, Formula::getLvByXp(5000)}, {Key::RANK, 8}});
        the<Battle>().subType = isBoss ? BattleData::SUBTYPE_BOSS : BattleData::SUBTYPE_NORMAL;
        the<EventState>().addingXPInGashapon = isDraw;
        // False even where the 30 points are added, since they bring no new level.
        EXPECT_FALSE(tutor->updateXP(30, true, isForced)) << about;
        EXPECT_EQ(tutor->xp(), 5000 + gained) << about;
    }
}

TEST_F(PlayerExperienceTest, TheLevelFollowsTheExperienceAndHeals)
{
    const auto novice = player({{Key::XP, 140}, {Key::HP, 1}});
    // 140 - 20 leaves 120, still level 1, and HP stays at 1. One more point makes 121, which is
    // level 2 and restores full HP.
    EXPECT_FALSE(novice->updateXP(-20));
    EXPECT_EQ(novice->hp(), 1u);
    EXPECT_TRUE(novice->updateXP(1));
    EXPECT_EQ(novice->getLevel(), 2u);
    EXPECT_EQ(novice->hp(), novice->maxHP());

    // A stored level that does not fit the XP is corrected even by a change of 0. A fall from 30
    // to 2 is not reported as a new level.
    novice->updateData(Key::LEVEL, 30);
    EXPECT_FALSE(novice->updateXP(0));
    EXPECT_EQ(novice->getLevel(), 2u);

    // Not the main character, as its ID differs from the player's, so its XP stays as it was.
    const auto stranger = std::make_shared<Character>(context, record({{Key::ID, id + 1}, {Key::XP, 140}}));
    EXPECT_FALSE(stranger->updateXP(100));
    EXPECT_EQ(stranger->xp(), 140);
}

TEST_F(PlayerExperienceTest, APetBelowItsOwnersLevelGetsAFifth)
{
    const auto owner = almost(21, 1);
    owner->initPet(record({{Key::ID, 5}, {Key::XP, 0}}), "fox", "Fox");
    EXPECT_FALSE(owner->updateXP(13)); // a genin of level 20 gains nothing
    // A fifth of 13 is 2.6, which counts as 3. The owner's own cap does not hold the pet back.
    EXPECT_EQ(owner->pet()->xp(), 3u);
    // The second argument shuts the pet out; otherwise it would get 20 more.
    owner->updateXP(100, false);
    EXPECT_EQ(owner->pet()->xp(), 3u);

    owner->setXp(445, 90);
    EXPECT_EQ(owner->getLevel(), 3u);
    EXPECT_EQ(owner->pet()->xp(), 90u);
    // The pet's XP can be raised this way but not lowered: 20 is below 90 and is ignored.
    owner->setXp(445, 20);
    EXPECT_EQ(owner->pet()->xp(), 90u);
}

TEST_F(PlayerExperienceTest, GoldIsNeverOwed)
{
    const auto owner = player({{Key::GOLD, 100}});
    EXPECT_TRUE(owner->hasEnoughGold(100));
    EXPECT_FALSE(owner->hasEnoughGold(101));
    // 100 - 101 stops at 0. The amount is unsigned, so a plain subtraction would wrap round to a
    // huge sum.
    owner->updateGold(-101);
    EXPECT_EQ(owner->getGold(), 0u);
}

TEST_F(PlayerExperienceTest, TheRichKeepTheirGold)
{
    const auto owner = player();
    const auto change = [this](qint64 total) {
        // The total travels as text, since 3,000,000,000 does not fit into a signed 32-bit number.
        the<Requests>().validateAmfResponse(
            Value::record({{"status", 1}, {"update_inventory", Value::record({{"gold", QString::number(total)}})}}));
    };
    change(3'000'000'000);
    EXPECT_EQ(owner->getGold(), 3'000'000'000u);
    // The sum would be 5,000,000,000, so it stops at the largest unsigned 32-bit number.
    owner->updateGold(2'000'000'000);
    EXPECT_EQ(owner->getGold(), 4'294'967'295u) << "there is no room for more";
    change(-1);
    EXPECT_EQ(owner->getGold(), 0u);
}

TEST_F(PlayerExperienceTest, ARewardWaitsForTheYoung)
{
    gateway.answers["SpecialReward.getLvUpReward"] = Value::record(
        {{"status", "1"},
         {"result", Value::record({{"haslvupreward", true}, {"lvuprewardtype", "3"}, {"lvuptokenclaimed", false}})}});
    // The same answer is ready for both characters, so the flag shows the level's part: 10 is too
    // high, 9 is not.
    player({{Key::LEVEL, 10}})->checkLvUpReward();
    awaitReplies();
    EXPECT_FALSE(the<EventState>().hasLvUpReward);

    player({{Key::LEVEL, 9}})->checkLvUpReward();
    awaitReplies();
    EXPECT_TRUE(the<EventState>().hasLvUpReward);
    // The reply's text "3" is kept as a number.
    EXPECT_EQ(the<EventState>().lvUpRewardType, 3);
    EXPECT_FALSE(the<EventState>().lvUpTokenClaimed);
    EXPECT_THAT(heard(), testing::Contains("showGuide true"));
}

} // namespace
