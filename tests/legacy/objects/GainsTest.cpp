/*
 * Checks what a character sends to the server after battles and missions, and what the reply
 * brings back. Gains go in through won(), which calls updateDB(), and come out through saved(),
 * which waits for the replies and takes the recorded calls. A plain battle is saved at once, while
 * battles within a mission add up until the mission ends or the sum grows too large. Because
 * saved() empties the recorded calls, each check sees only what was sent since the last one.
 */
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

struct GainsTest : PlayerTest {
    // Writes bonus rewards into the test's log instead of showing them.
    struct Rewards : PopupMovie {
        using PopupMovie::PopupMovie;
        void showBonusReward(const Value& items) override { test.tell("showBonusReward", {items.toString()}); }
    };

    // Members are initialised before this body runs, so the owner already exists when the popup is
    // replaced.
    GainsTest() { the<Outside>().popup = std::make_shared<Rewards>(*this); }

    // Both the clip and the ID are set, so that the battles that follow count as part of a running
    // mission.
    void onMission(const char* mission)
    {
        const auto clip = std::make_shared<MissionClip>();
        clip->type = MissionData::TYPE_NORMAL;
        the<Mission>().curMission = clip;
        the<Mission>().curMissionID = mission;
    }
    void won(unsigned xp, unsigned gold, const QString& mission = {})
    {
        // A null mission marks a battle on its own; a given one ends that mission.
        owner->updateDB(xp, gold, Value::list(), mission, 0, mission.isNull() ? "Battle" : "Mission", "state");
    }
    // {XP, gold, used items, mission} of each save.
    std::vector<Value> saved()
    {
        awaitReplies();
        std::vector<Value> saved;
        for (const Value& call : gateway.take("CharacterService.updateCharacter"))
            saved.push_back({call[3], call[4], call[5], call[8]});
        return saved;
    }

    const std::shared_ptr<Character> owner = player();
    static inline const Value noItems = Value::list();
};

TEST_F(GainsTest, ABattleIsSavedAtOnceWithWhatItTook)
{
    owner->initPet(record({{Key::ID, 5}, {Key::XP, 28}}), "fox", "Fox");
    // The order of use is kept in the call, and the list must be empty afterwards, or the items
    // would be charged again with the next save.
    owner->itemUsedInBattle = {"item3", "item1"};
    won(120, 50);
    EXPECT_TRUE(owner->itemUsedInBattle.isEmpty());
    awaitReplies();
    // The hashed text joins the same values by commas. The null mission is the empty place between
    // "2" and "0", so moving or leaving out a value changes the text.
    EXPECT_THAT(gateway.take("CharacterService.updateCharacter"),
                ElementsAre(Value({"key",
                                   id,
                                   1,
                                   120,
                                   50,
                                   {"item3", "item1"},
                                   5,
                                   2,
                                   nullptr,
                                   "key<key,77,1,120,50,item3,item1,5,2,,0,0>",
                                   "key<1>",
                                   0,
                                   0})));
    // Nothing of the first save is left: only 7 XP, no gold and no items.
    won(7, 0);
    EXPECT_THAT(saved(), ElementsAre(Value({7, 0, noItems, nullptr})));
}

TEST_F(GainsTest, BattlesOfAMissionAreSavedWithIt)
{
    onMission("msn5");
    won(40, 5);
    owner->itemUsedInBattle.push("item3");
    won(60, 5);
    EXPECT_THAT(saved(), IsEmpty());
    // The mission's own gains join those of its battles: 40 + 60 + 100 = 200 XP and 5 + 5 + 20 =
    // 30 gold, with the item used on the way.
    won(100, 20, "msn5");
    EXPECT_THAT(saved(), ElementsAre(Value({200, 30, Value::list({"item3"}), "msn5"})));
    // The sums start again from nothing after a save.
    won(1, 1, "msn5");
    EXPECT_THAT(saved(), ElementsAre(Value({1, 1, noItems, "msn5"})));
}

TEST_F(GainsTest, OneMissionSavesBeforeItHasBroughtTooMuch)
{
    onMission("msn62");
    won(470, 9);
    // 470 + 30 = 500 may still wait.
    won(30, 0);
    EXPECT_THAT(saved(), IsEmpty());
    // Another 30 would make 530, so the 500 XP and 9 gold go first, without a mission. The new 30
    // and 1 are kept for the next save.
    won(30, 1);
    EXPECT_THAT(saved(), ElementsAre(Value({500, 9, noItems, nullptr})));
    // Ending the mission sends what was held back, even though it brings nothing itself.
    won(0, 0, "msn62");
    EXPECT_THAT(saved(), ElementsAre(Value({30, 1, noItems, "msn62"})));
}

TEST_F(GainsTest, TheFirstMissionOfANewCharacterIsRewardedHere)
{
    // With this flag the end of "msn0" shows its reward without a call to the server.
    the<Party>().isNewCharByCreate = true;
    onMission("msn0");
    won(40, 5, "msn0");
    EXPECT_THAT(saved(), IsEmpty());
    EXPECT_THAT(heard(), ElementsAre("showBonusReward item1,item2,item3"));
}

TEST_F(GainsTest, NobodyElseMaySave)
{
    // Another character's gains are dropped silently.
    std::make_shared<Character>(context, record({{Key::ID, id + 1}}))->updateDB(9, 9, noItems, {}, 0, "Battle");
    EXPECT_TRUE(the<Requests>().errorCode().isNull());
    // The owner may save, but not for this reason: it sets error code "0" and sends nothing.
    owner->updateDB(9, 9, noItems, {}, 0, "Panel");
    EXPECT_EQ(the<Requests>().errorCode(), "0");
    EXPECT_THAT(saved(), IsEmpty());
}

TEST_F(GainsTest, AReplyBringsRewardsWarningsAndMaybeACard)
{
    owner->updateData(Key::LEVEL, 21);
    gateway.answers["CharacterService.updateCharacter"] =
        Value::record({{"status", "1"}, {"maintenance", "at noon"}, {"reward_items", Value::list({"item4"})}});
    gateway.answers["RouletteService.randomAddScatchCard"] = Value::record({{"status", "1"}, {"bango", true}});
    won(1, 1);
    awaitReplies();
    EXPECT_EQ(owner->rewardItems, Value::list({"item4"}));
    EXPECT_EQ(the<EventState>().ShowMainAlertMessage, "at noon");
    EXPECT_THAT(heard(), testing::IsSupersetOf({"showBonusReward item4", "load swf/panels/daily_login_4.swf"}));

    gateway.answers["CharacterService.updateCharacter"] = Value::record({{"status", "0"}, {"error", "301"}});
    won(1, 1);
    awaitReplies();
    // A failed save clears the earlier "item4", so old rewards are not taken for new ones.
    EXPECT_EQ(owner->rewardItems, noItems);
    EXPECT_EQ(the<Requests>().errorCode(), "301");
}

TEST_F(GainsTest, TheDailyTaskIsSavedAsItWas)
{
    Value task = Value::record({{"type", "XP Gained"}, {"total", 60}, {"amount", 20}, {"completeTime", 0}});
    // A separate copy, because the task itself is changed before the calls are checked.
    const Value asItWas = task.copy();
    owner->updateDailyTask(task);
    // Changed after the update was asked for but before the replies are awaited. The call must
    // still carry 20.
    task.set("amount", 60);
    owner->completeDailyTask([this](const Value& reply) { tell("completed", {reply["status"].toString()}); });
    awaitReplies();
    EXPECT_THAT(gateway.take("CharacterDAO.updateDailyTask"),
                ElementsAre(Value({"key", id, asItWas, "key<key,77,60,20,0,XP Gained>", "key<1>"})));
    EXPECT_THAT(gateway.take("CharacterService.completeDailyTask"),
                ElementsAre(Value({"key", 0, 0, "key<00>", "key<2>"})));
    EXPECT_THAT(heard(), testing::Contains("completed 1"));
}

TEST_F(GainsTest, PointsAreCountedAsTexts)
{
    owner->saveTP(5);
    owner->updateData(Key::SENJUTSU_SS, "7");
    owner->saveSS(3);
    // Points are stored as texts but added as numbers: from nothing 5 makes "5", and "7" and 3
    // make "10", not "73".
    EXPECT_EQ(owner->getData(Key::BLOODLINE), "5");
    EXPECT_EQ(owner->getData(Key::SENJUTSU_SS), "10");
}

} // namespace
