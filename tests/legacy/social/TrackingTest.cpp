/*
 * Checks the records that the tracking system hands to the hosting page, as heard() returns them.
 * A tracking method fills the leading fields, and the character, the account and the day follow.
 * Some records are held back, depending on the character's level or on the mission, so the tests
 * check what is told as well as what isn't.
 */
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/support/ClientTest.h"

namespace {

using legacy::TrackingSystem;
using testing::ElementsAre, testing::IsEmpty;

// Each record ends in the character's level and id, the account's type and the day on which the character was made.
class Tracking : public ClientTest {
protected:
    Tracking()
    {
        legacy::DBCharacter record;
        record.set(legacy::DBCharacterData::ID, 77);
        record.set(legacy::DBCharacterData::LEVEL, 15);
        the<legacy::Party>().setMainChar(record);
        the<legacy::EventState>().char_crate_date = "2014";
    }
    void setLevel(int level) { the<legacy::Party>().getMainChar()->updateData(legacy::DBCharacterData::LEVEL, level); }
    void setMission(const char* id) { the<legacy::Mission>().curMissionID = id; }

    TrackingSystem& tracking = the<TrackingSystem>();
};

TEST_F(Tracking, EachOperationFillsItsRecord)
{
    // The records are written with | so that empty fields can be seen; it becomes a blank before
    // the comparison. Amounts are whole and not below 0: 25.9 gives 25, while "much" and -5 give
    // 0. A try of -1 counts as Try0, and 40 as "Try6 over".
    const struct {
        std::function<void()> track;
        const char* record;
    } cases[] = {
        {[&] { tracking.generalTrack("a", {.amount = -5}); }, "null|a|null||0"},
        {[&] { tracking.trackLevelUp(); }, "|LevelUp|15||0"},
        {[&] { tracking.trackSale("HairStyle", "25.9", "hair_3"); }, "hair_3|Sale|HairStyle||25"},
        {[&] { tracking.trackSale("HairStyle", "much", "hair_3"); }, "hair_3|Sale|HairStyle||0"},
        {[&] { tracking.trackExam("ExamChunin", "msn55", "ExamsStart"); }, "ExamsStartFree|Exam_new|msn55||0"},
        {[&] { tracking.trackExamTry("msn55", -1); }, "Try0_Free|Exam_new|msn55||0"},
        {[&] { tracking.trackExamTry("msn55", 40); }, "Try6 over_Free|Exam_new|msn55||0"},
        {[&] { tracking.trackExamPay("msn201", "2"); }, "Q2Free|ExamSale|msn201||30"},
        {[&] { tracking.trackExamPay("msn134", "2", "b", "9"); }, "Q2bFree|ExamSale|msn134||9"},
        {[&] { tracking.trackResetSkill(); }, "|ResetSkill|Free||1000"},
        {[&] { tracking.trackHuntBoss("Start", "owl"); }, "owl|HuntBoss|Free|Start|0"},
        {[&] { tracking.trackClanStamina("refill", 3); }, "stamina_refill|Clan|stamina||3"},
        {[&] {
             setMission("msn204");
             tracking.trackExamPart("msn204", 3, "Pass");
         },
         "Q3Pass|Exam_new|msn204||0"},
        {[&] {
             setMission("msn205");
             tracking.trackExamPart("msn205", 2, "Start");
         },
         "Part2Start|Exam_new|msn205||0"},
    };
    for (const auto& [track, record] : cases) {
        track();
        EXPECT_THAT(heard(),
                    ElementsAre("eventTracking " + QString(record).replace('|', ' ').toStdString() + " 15 77 0 2014"));
    }
    // Part 3 of msn206 gives nothing, though the same part of msn204 did. The payment for msn56
    // and the empty mission are dropped as well.
    setMission("msn206");
    tracking.trackExamPart("msn206", 3, "Pass");
    tracking.trackExamPay("msn56", "2");
    tracking.trackMission({});
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(Tracking, OnlyTheLevelsFromOneToAHundredAreTold)
{
    // Clicks are told at 1 and 100 but not at 0 and 101, while generalTrack is told at each of
    // them. heard() empties the log, so each count is for one call.
    for (const int level : {0, 1, 100, 101}) {
        setLevel(level);
        tracking.trackClick2("a", "b");
        EXPECT_EQ(heard().size(), level == 1 || level == 100 ? 1u : 0u) << level;
        tracking.generalTrack("a");
        EXPECT_EQ(heard().size(), 1u) << level;
    }
    the<legacy::Party>().removeMainChar();
    // Without a character the shop click is dropped, but the login is told, with 0 for level and
    // id.
    tracking.trackClick("Shop", "");
    tracking.trackClick("Login", "");
    EXPECT_THAT(heard(), ElementsAre("eventTracking  Login   0 0 0 0 2014"));
}

TEST_F(Tracking, AnActionKeepsItsNumberIfItIsntTold)
{
    tracking.trackAmfService("CharacterDAO.buyItem");
    // Case matters: buyitem gets no number. The action at level 0 takes number 2 untold. Of the
    // numbers 3 to 9 the last isn't told either, so there are 1 + 6 = 7 records, ending in
    // Action_8.
    tracking.trackAmfService("CharacterDAO.buyitem");
    setLevel(0);
    tracking.trackStartAction("Mission");
    setLevel(15);
    for (int count = 3; count <= 9; ++count)
        tracking.trackStartAction("Mission");
    const Log actions = heard();
    ASSERT_EQ(actions.size(), 7u);
    EXPECT_EQ(actions.front(), "eventTracking BuyItem Action_1 StartAction  0 15 77 0 2014");
    EXPECT_EQ(actions.back(), "eventTracking Mission Action_8 StartAction  0 15 77 0 2014");
}

TEST_F(Tracking, AValueIsNewOnceInItsCategory)
{
    EXPECT_TRUE(tracking.isTracked("news", 3));
    // The number 3 and the text "3" are the same value, but each category remembers its own.
    EXPECT_FALSE(tracking.isTracked("news", "3"));
    EXPECT_TRUE(tracking.isTracked("ads", 3));
}

} // namespace
