/*
 * Lets animated clips run for a set time and checks where they end up: off the stage, at rest on a
 * frame, or at a new angle. The scroll display is the exception, as it follows a count and not the
 * clock.
 */
#include "Storage/NumberUtil.h"
#include "app/clips/Animation.h"
#include "app/clips/ScrollScript.h"
#include "support/GameTest.h"

namespace {

using Clips = GameTest;

TEST_F(Clips, TheBannerGoesByItselfUnlessItStartsTheBattle)
{
    int started = 0;
    const Clip plain = showScreen<Animation>(main().loader, main())->clip;
    // Only the clips are kept. The banner with an action stays on stage after calling it once,
    // while the plain one leaves by itself.
    const Clip starting = showScreen<Animation>(main().loader, main(), [&] { ++started; })->clip;
    wait(400);
    EXPECT_TRUE(plain.isOnStage());
    EXPECT_EQ(started, 0);
    wait(2000);
    EXPECT_FALSE(plain.isOnStage());
    EXPECT_TRUE(starting.isOnStage());
    EXPECT_EQ(started, 1);
}

TEST_F(Clips, FloatingWordsComeToRest)
{
    for (const char* name : {"damagedeal", "healing"}) {
        const Clip words = main().create(name);
        words["txt"].setText("250");
        wait(1500);
        EXPECT_EQ(words.currentFrame(), 41);
        EXPECT_EQ(words["txt"].text(), "250");
    }
}

TEST_F(Clips, ScrollsFillFromTheLast)
{
    const ScrollScript scrolls{main().create("Battle")["scrollDisplayMc_1"]};
    // Marks fill from the right, so 3 gives "..###". A count outside 0 to 5 shows none, instead of
    // being cut to the nearest bound.
    const std::pair<int, QString> cases[]{{5, "#####"}, {0, "....."}, {1, "....#"},
                                          {6, "....."}, {3, "..###"}, {-1, "....."}};
    for (const auto& [count, expected] : cases) {
        scrolls.updateDisplay(count);
        QString marks;
        for (int mark = 1; mark <= 5; ++mark)
            marks += scrolls.clip.numbered("scroll_", mark).currentFrame() == 1 ? '#' : '.';
        EXPECT_EQ(marks, expected) << count;
    }
}

TEST_F(Clips, ADecorationTiltsAnewInEachRound)
{
    const Clip spark = main().create("RandomTiltClip");
    const RandomTiltClip tilting(spark);
    // The angle is -140 + 180 * roll, so 0.99 gives -140 + 178.2 = 38.2.
    for (const auto& [roll, angle] : {std::pair(0.0, -140.0), {0.99, 38.2}}) {
        NumberUtil::replaceSource([roll = roll] { return roll; });
        // The wait grows with the length of the clip, because a new roll shows only when the next
        // round begins.
        wait(25 * spark.totalFrames());
        EXPECT_NEAR(spark.rotation(), angle, 0.01);
    }
    // The source outlives the test, so the fixed roll must be taken out again.
    NumberUtil::replaceSource({});
}

} // namespace
