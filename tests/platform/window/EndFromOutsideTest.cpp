/*
 * Checks that a termination signal ends the program in good order, and that a session being saved
 * asks the window to close without losing it.
 */
#include "platform/window/EndFromOutside.h"

#include <QGuiApplication>
#include <QSessionManager>
#include <csignal>
#include <gtest/gtest.h>

namespace {

struct EndFromOutsideTest : testing::Test {
    EndFromOutsideTest() { window.show(); }

    Stage stage;
    GameWindow window{stage};
};

TEST_F(EndFromOutsideTest, ASignalClosesTheWindow)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto end = [this] {
        const EndFromOutside ending(window);
        std::raise(SIGTERM);
        // Exit code 0 shows that the event loop returned, as the signal itself would have killed
        // the process without one.
        std::_Exit(QGuiApplication::exec());
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "");
}

TEST_F(EndFromOutsideTest, AsTheSessionIsSavedSoIsTheGameAndItGoesOn)
{
    const EndFromOutside ending(window);
    int toSave = 2;
    // The answers are yes, yes and no, which leaves -1. While there is something to save, the next
    // close is queued.
    window.staysOpen = [&] {
        if (toSave > 0)
            QMetaObject::invokeMethod(&window, &QWindow::close, Qt::QueuedConnection);
        return toSave-- > 0;
    };
    qGuiApp->commitDataRequest(*qGuiApp->findChild<QSessionManager*>());
    EXPECT_EQ(toSave, -1);
    EXPECT_TRUE(window.isVisible());
}

} // namespace
