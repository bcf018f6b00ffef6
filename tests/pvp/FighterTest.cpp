// What a live battle is made of, without a battle.
#include "platform/data/Json.h"
#include "platform/time/Clock.h"
#include "pvp/battle/BattleTimer.h"
#include "pvp/battle/CharacterManager.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Checks two parts of a live battle on their own: how a fighter's record is read and changed, and
// how the turn timer runs, holds and goes on. fighter() lays the given fields over a small base
// record and replaces top-level fields whole, so a test that passes its own "set" or "stat" keeps
// nothing of the base one. The timer test moves the shared Clock by hand, so it resets it first
// and never waits in real time.
pvp::CharacterManager fighter(const QString& changes)
{
    Value record = *json::read(R"({"id": "12", "set": {}, "point": {}, "stat": {"hp": 950, "maxHp": 1000}})");
    for (const auto& [key, value] : json::read(changes.toUtf8())->fields())
        record.set(key, value);
    return pvp::CharacterManager(record);
}

TEST(LiveFighter, ReadsListsAndTextsAlike)
{
    const auto elements = [](const QString& record) {
        const pvp::CharacterManager one = fighter(record);
        return std::vector{one.getElementType(1), one.getElementType(2), one.getElementType(3)};
    };
    EXPECT_THAT(elements(R"({"elements": [1, 3]})"), ElementsAre(1, 3, 0));
    // A single element_1 beats the first entry of the list, while slots 2 and 3 still read their
    // own positions: the 4 is dropped, and 5 and 1 stay.
    EXPECT_THAT(elements(R"({"element_1": 2, "elements": [4, 5, 1]})"), ElementsAre(2, 5, 1));
    EXPECT_THAT(elements("{}"), ElementsAre(0, 0, 0));

    EXPECT_THAT(fighter(R"({"set": {"skills": "skill_01 , skill_02,skill_03"}})").getEquippedSkills(),
                ElementsAre("skill_01", "skill_02", "skill_03"));
    EXPECT_THAT(fighter(R"({"set": {"skills": ""}})").getEquippedSkills(), IsEmpty());
    for (const char* talents : {R"("skill_1003:3,skill_1010:1")", R"(["skill_1003:3", "skill_1010:1"])"}) {
        const pvp::CharacterManager learned = fighter(QString(R"({"set": {"talents": %1}})").arg(talents));
        EXPECT_EQ(learned.getTalentLevel(u"skill_1003"), 3);
        EXPECT_EQ(learned.getTalentLevel(u"skill_1004"), 0);
    }
}

TEST(LiveFighter, TakesOnlyTheStatsThatItHas)
{
    pvp::CharacterManager one = fighter("{}");
    one.updateStats(*json::read(R"({"hp": 0, "luck": 7})"));
    EXPECT_TRUE(one.isDead());
    EXPECT_FALSE(one.character["stat"].has("luck"));

    one.setCharId(77);
    EXPECT_EQ(one.getID(), 77);
    // A negative id withdraws the 77, and the record's own "12", which is text there, counts
    // again.
    one.setCharId(-1);
    EXPECT_EQ(one.getID(), 12);
}

TEST(TurnTimer, GoesOnWithTheSecondsThatWereLeft)
{
    Clock::instance().reset();
    const auto pass = [](int seconds) { Clock::instance().advance(seconds * 1000); };
    QString notes;
    pvp::BattleTimer timer(30);
    timer.onTick = [&] { notes += '.'; };
    timer.onComplete = [&] { notes += '!'; };
    EXPECT_FALSE(timer.pauseTurnTimer() || timer.resumeTurnTimer());

    timer.startTurnTimer();
    pass(5);
    EXPECT_TRUE(timer.pauseTurnTimer());
    EXPECT_FALSE(timer.pauseTurnTimer());
    // 25 of the 30 seconds remain, yet only 20 are kept. The whole turn therefore ticks 5 + 20 =
    // 25 times before its one completion.
    EXPECT_EQ(timer.secondsLeft(), 20) << "no turn that was held is longer";
    pass(60);
    EXPECT_TRUE(timer.resumeTurnTimer());
    pass(60);
    EXPECT_EQ(notes, QString(25, '.') + '!');
    EXPECT_FALSE(timer.pauseTurnTimer() || timer.resumeTurnTimer());

    timer.startTurnTimer(3);
    pass(1);
    timer.pauseTurnTimer();
    // Stopping throws a held turn away, so there is nothing left to resume.
    timer.stopTurnTimer();
    EXPECT_FALSE(timer.resumeTurnTimer());
}

} // namespace
