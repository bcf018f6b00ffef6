/*
 * Opens the statistics panel with F3 over a started game and checks its readings, its clickable
 * halves and its reset button. The readings are lines of one text field, picked by number.
 */
#include "app/host/SavedLogin.h"
#include "platform/time/Clock.h"
#include "support/GameTest.h"

namespace {

class Profiler : public GameTest {
protected:
    Profiler()
    {
        startUp();
        pressF3();
    }

    void pressF3() { client().stage.keyPressed(Qt::Key_F3); }
    QString line(int number) { return text("readings.txt").section('\n', number, number); }

    void clickAt(QPointF point)
    {
        client().stage.pointerPressed(point);
        client().stage.pointerReleased(point);
    }
};

TEST_F(Profiler, CountsThePicturesOfEachSecondAndNotTheFramesCaughtUp)
{
    EXPECT_EQ(line(0), "FPS: 0 / 40");
    wait(1000);
    EXPECT_EQ(line(0), "FPS: 40 / 40");
    // At 40 frames a second a picture takes 1000 / 40 = 25 ms.
    EXPECT_EQ(line(1), "MS: 25");
    EXPECT_GT(line(2).section(' ', 1).toDouble(), 1);

    // Ten steps of 100 ms make one second. In each the clock catches up four frames, but only one
    // picture is shown, so the panel must say 10 and not 40.
    for (int picture = 0; picture < 10; ++picture) {
        Clock::instance().advance(100);
        settle();
    }
    EXPECT_EQ(line(0), "FPS: 10 / 40");
    EXPECT_EQ(line(1), "MS: 100");

    pressF3();
    EXPECT_FALSE(screen("Stats"));
}

TEST_F(Profiler, ItsHalvesLowerAndRaiseTheFrameRate)
{
    clickAt({70, 80});
    EXPECT_EQ(line(0), "FPS: 0 / 39");
    // From 39 two clicks in the upper half lead to 41.
    clickAt({70, 20});
    clickAt({70, 45});
    EXPECT_EQ(Clock::instance().frameRate(), 41);
}

TEST_F(Profiler, AfterAResetTheNextStartKnowsNoOptionAndNoPassword)
{
    main().runtime.options().set("option_framerate", 24);
    SavedLogin::save(main(), {"reed", "six herons"});
    settle();
    // Read before the reset, which also deletes the option that names the entry.
    const QString entry = main().runtime.options()["login_entry"].toString();
    ASSERT_NE(entry, "");
    click("btn_reset");

    restart();
    // A value other than nullopt, so that an answer of "nothing saved" differs from no answer.
    std::optional<QString> password = "not asked yet";
    main().runtime.secrets->load(entry, [&](auto saved) { password = saved; });
    settle();
    EXPECT_EQ(password, std::nullopt);
    EXPECT_TRUE(main().runtime.options().isEmpty());
}

} // namespace
