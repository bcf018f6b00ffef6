/*
 * Checks which training missions the filter keeps, and how a clip finds a frame by label or number
 * and what it shows when the art has no such label.
 */
#include "Combat/Hooks.h"

#include "app/kit/Frames.h"
#include "support/GameTest.h"

namespace {

using BattleHooks = GameTest;

TEST_F(BattleHooks, OnlyTrainingsWithoutARunLeftAreDropped)
{
    startUp();
    const QStringList missions{"msn_131", "msn_132", "msn_121", "msn_1"}; // ss, ss, tp, c
    const Value daily = Value::record({{"msn_131", 0}, {"msn_132", 2}, {"msn_1", 0}});
    // Only msn_131 goes: msn_132 has runs left, msn_121 has no count, and msn_1 isn't a training.
    EXPECT_EQ(SenjutsuInfo::filterDoneTraining(missions, Value::record({{"daily", daily}})), missions.mid(1));
    EXPECT_EQ(SenjutsuInfo::filterDoneTraining(missions, {}), missions);
}

TEST_F(BattleHooks, ALabelThatTheArtLacksShowsTheFallback)
{
    const Clip disc = main().create("AgilityHead");
    EXPECT_FALSE(gotoLabel(disc, "fire", "enemy"));
    EXPECT_EQ(disc.currentLabel(), "enemy");
    safeGoto(disc, "fire");
    EXPECT_EQ(disc.currentFrame(), 1);
    EXPECT_TRUE(gotoLabel(disc, "enemy"));
    EXPECT_EQ(frameFor(disc, "toad"), "learnSenjutsu");

    // A number may also come as text, and a label works too: player is frame 1.
    for (const Value& frame : {Value("1"), Value(2), Value("player"), Value("2")}) {
        EXPECT_TRUE(gotoFrame(disc, frame));
        EXPECT_EQ(disc.currentFrame(), frame == "player" ? 1 : frame.toInt());
    }
    EXPECT_FALSE(gotoFrame(disc, "fire") || gotoFrame(disc, nullptr));
    EXPECT_EQ(disc.currentFrame(), 2);
}

} // namespace
