/*
 * Checks timing, enemy turns, friend observers and hunting reports of Sequences. The first fixture
 * needs just a stage with its clock and a context of its own, as those tests set the state
 * directly and read results back. The hunting tests need the started shell, because a report is
 * signed with the session key and goes through the gateway. There logIn() has to come first, and
 * replies are awaited before the gateway is read.
 */
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/shell/ShellTest.h"
#include "legacy/utils/Out.h"

namespace {

using testing::ElementsAre;

struct LegacySequences : StageTest {
    legacy::Context context;
    legacy::Sequences& sequences = context.the<legacy::Sequences>();
};

// A negative result is the time until the next window, a positive one the time left in the current
// window, and 0 means that no window is left. At 50 it is 100 - 50, told as -50; at 150 it is 200
// - 150 = 50. The end is exclusive: at 200 the first window is over and the next is 100 away.
TEST_F(LegacySequences, DoubleExperienceCountsDownToItsBeginAndToItsEnd)
{
    legacy::EventState& events = context.the<legacy::EventState>();
    const auto window = [](int start, int end) { return Value::record({{"start", start}, {"end", end}}); };
    events.timeGetExtraData = 10;
    events.doubleXPArr = {window(100, 200), window(300, 400)};
    std::vector<int> left;
    for (const int second : {50, 100, 150, 200, 350, 400}) {
        // The windows count from the server's time, 10 seconds, and the clock takes a difference
        // in milliseconds. The seconds must therefore ascend.
        clock.advance(1000 * (10 + second) - clock.now());
        left.push_back(sequences.isDoubleXP());
    }
    EXPECT_THAT(left, ElementsAre(-50, 100, 50, -100, 50, 0));
}

TEST_F(LegacySequences, TheEnemysActionsAreFoundInTheServersText)
{
    // Before a text has arrived, a turn yields action 0 instead of failing on the empty sequence.
    EXPECT_EQ(sequences.getEnemyRobotSeq(3), 0);
    // A digit stands for the action whose string contains it: 0 and 5 give action 0, 2 and 7 give
    // 1, 4 and 9 give 2.
    sequences.robotCode = {.prefix = 2, .filler = 3, .modulus = 10, .actions = {"05", "27", "49"}, .salt = "pepper"};
    // The prefix 12 leaves 2 modulo 10, so after the three filler characters two digits, 99, are
    // passed over. Of 0173245, the 1 and 3 belong to no action and drop out; 0, 7, 2, 4, 5 become
    // 0, 1, 1, 2, 0.
    sequences.setEnemyRobotSeq("12xyz" // begins at the third digit
                               "99"
                               "0173245");
    ASSERT_EQ(sequences.eneSeqLength(), 5);
    std::vector<int> actions;
    // Turns 5 and 6 lie beyond the five actions and start over with 0 and 1.
    for (int turn = 0; turn < 7; ++turn)
        actions.push_back(sequences.getEnemyRobotSeq(turn));
    EXPECT_THAT(actions, ElementsAre(0, 1, 1, 2, 0, 0, 1));
}

TEST_F(LegacySequences, FriendsAreToldToWhoeverAskedOnce)
{
    // The panel implements the friend list's interface but not the one for permissions, which is
    // why its registration for permissions is turned down below.
    struct Panel : legacy::MovieObject, legacy::FriendListObserver {
        using MovieObject::MovieObject;
        void notifyFriendListUpdate(const Value& friends) override { heard.push_back(friends.size()); }
        std::vector<int> heard;
    };
    // The logger is shared by all tests of the process, so lines left by others have to go first.
    legacy::Out::logger.clear();
    const auto panel = std::make_shared<Panel>(Clip::container("friends"));
    sequences.addFriendListObserver(panel);
    sequences.addFriendListObserver(panel);
    sequences.addFriendListObserver(nullptr);
    sequences.addFriendPermissionObserver(panel);
    sequences.notifyFriendListObserverList({"Ada", "Bo"});
    sequences.notifyFriendPermissionObserverList(true);
    // One entry, for two friends: the second registration was refused, or the list would be told
    // twice.
    EXPECT_THAT(panel->heard, ElementsAre(2));
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: Main::addFriendListObserver :: Object has already been added to the "
                            "observer list:friends",
                            "Out :: Error :: Main::addFriendListObserver :: Object null",
                            "Out :: Error :: Main::addFriendPermissionObserver :: notifyMethodName not founnd in "
                            "object:friends"));
}

struct LegacyHunt : ShellTest {
    // Returns the calls the gateway got for this operation. A new main character is set each time,
    // so that the level is the one asked for.
    std::vector<Value> report(int level, bool start, bool won)
    {
        legacy::DBCharacter record;
        record.set(legacy::DBCharacterData::LEVEL, level);
        the<legacy::Party>().setMainChar(record);
        the<legacy::Sequences>().logHuntingMission(start, won);
        awaitReplies();
        return gateway.take(start ? "CharacterDAO.startHunting" : "CharacterDAO.finishHunting");
    }
};

TEST_F(LegacyHunt, IsReportedOfBeginnersWithItsOutcomeInTheNumber)
{
    logIn();
    EXPECT_THAT(report(5, true, false), testing::IsEmpty()); // no boss
    the<legacy::Battle>().subType = legacy::BattleData::SUBTYPE_BOSS;
    // Levels 5 to 10 are reported, both ends included. The bool compares as 0 or 1, so a report
    // must also be sent exactly once.
    for (const auto& [level, isReported] : std::map<int, bool>{{4, false}, {5, true}, {10, true}, {11, false}})
        EXPECT_EQ(report(level, true, false).size(), isReported) << level;

    const auto& code = the<legacy::Sequences>().huntCode;
    for (const bool won : {true, false}) {
        // The number differs from draw to draw, so the rule is tried twenty times for each
        // outcome: its remainder by the modulus has the parity of a win just when the hunt was
        // won.
        for (int draw = 0; draw < 20; ++draw) {
            const std::vector<Value> reports = report(7, false, won);
            ASSERT_EQ(reports.size(), 1u);
            const int number = reports[0][2].toInt();
            EXPECT_EQ(number % code.modulus % 2 == code.parityOfWin, won) << number;
            // This is the signer's readable form, with the session key that logIn() set.
            EXPECT_EQ(reports[0][3], "key<" + QString::number(number) + ">");
        }
    }
}

} // namespace
