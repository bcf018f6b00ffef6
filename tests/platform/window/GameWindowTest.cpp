/*
 * Sends Qt events to a real window and checks what reaches the stage: points, clicks, keys and
 * text from an input method. The window is 960 by 740, so a window point becomes a stage point by
 * taking 100 off its y and doubling both numbers. Listeners hang on a scope, and what they heard
 * is compared at the end.
 */
#include "platform/window/GameWindow.h"

#include "support/Printers.h"

#include <QCoreApplication>
#include <QInputMethodEvent>
#include <gtest/gtest.h>

namespace {

// The stage at half its size, between bars of 100 pixels above and below.
struct GameWindowTest : testing::Test {
    GameWindowTest() { window.resize(960, 740); }

    void click(QPointF point, quint64 time = 0)
    {
        for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
            QMouseEvent event(type, point, point, Qt::LeftButton, {}, {});
            event.setTimestamp(time);
            QCoreApplication::sendEvent(&window, &event);
        }
    }
    QVariant ask(Qt::InputMethodQuery what)
    {
        QInputMethodQueryEvent query(what);
        QCoreApplication::sendEvent(&window, &query);
        return query.value(what);
    }

    Stage stage;
    GameWindow window{stage};
    Scope scope;
};

} // namespace

TEST(Letterbox, CountsInDevicePixels)
{
    // In device pixels the window is 1500 by 540. The stage fits at half size, 960 by 540, which
    // leaves 540 across, or 270 on each side. The window point 820 is 1230 device pixels, 960 past
    // the left bar, hence the right edge of the stage.
    const Letterbox box({1000, 360}, 1.5);
    EXPECT_EQ(box.pixels(), QRect(270, 0, 960, 540));
    EXPECT_EQ(box.toStage({820, 360}), QPointF(1920, 1080));
    // The left edge, 270.5 device pixels, is 180.33 in the window and goes down to 180, so that
    // the whole units cover all of it.
    EXPECT_EQ(box.windowRectAround({1, 1, 3, 3}), QRect(180, 0, 3, 3));
}

TEST_F(GameWindowTest, ClicksArriveInStageCoordinatesButNotFromTheBars)
{
    // The red reaches far beyond the stage, so a click let through from a bar would hit it and be
    // counted.
    stage.root.drawRect({-500, -500, 3000, 2000}, Qt::red);
    QList<QPointF> clicks;
    scope.on(stage.root, Event::Click, [&](Event& event) { clicks << event.stagePoint; });
    click({480, 50});
    click({480, 150});
    EXPECT_EQ(clicks, QList{QPointF(960, 100)});
}

TEST_F(GameWindowTest, OpensInFullScreenWhereThatWasChosen)
{
    window.setFullScreen(true);
    window.show();
    EXPECT_TRUE(window.isFullScreen());
}

TEST_F(GameWindowTest, TheMouseTellsHowHurriedATapIs)
{
    int bought = 0;
    const Clip buyTokens = stage.root.add(Clip::container());
    buyTokens.drawRect({0, 0, 200, 200}, Qt::red);
    scope.on(buyTokens, Event::Click, [&](Event&) { ++bought; });
    const Clip close = stage.root.add(buyTokens.another());
    close.drawRect({0, 0, 200, 200}, Qt::red);
    scope.on(close, Event::Click, [&](Event&) { close.removeFromParent(); });
    click({50, 150}, 70'000);
    // This lands 150 ms after the click that took the upper clip away, too soon to be meant for
    // what came to light beneath it. Both are sent at once, so their timestamps alone tell the
    // hurried tap from the one at 500 ms.
    click({50, 150}, 70'150);
    EXPECT_EQ(bought, 0);
    click({50, 150}, 70'500);
    EXPECT_EQ(bought, 1);
}

TEST_F(GameWindowTest, ATouchThatTheSystemTakesOverIsNoTapAndAFingerThatHasGonePointsAtNothing)
{
    const Clip button = stage.root.add(Clip::container());
    button.drawRect({0, 0, 200, 200}, Qt::red);
    QStringList heard;
    scope.on(button, Event::Click, [&](Event&) { heard << "click"; });
    scope.on(button, Event::RollOut, [&](Event&) { heard << "out"; });
    const QPointingDevice screen("", 1, QInputDevice::DeviceType::TouchScreen, QPointingDevice::PointerType::Finger, {},
                                 10, 0);
    const auto touch = [&](QEvent::Type type) {
        QMouseEvent event(type, {50, 150}, {50, 150}, Qt::LeftButton, {}, {}, &screen);
        QCoreApplication::sendEvent(&window, &event);
    };
    touch(QEvent::MouseButtonPress);
    QTouchEvent cancel(QEvent::TouchCancel, &screen);
    QCoreApplication::sendEvent(&window, &cancel);
    // The cancel has already rolled the pointer out, so this release neither clicks nor rolls out
    // again.
    touch(QEvent::MouseButtonRelease);
    EXPECT_EQ(heard, QStringList{"out"});

    touch(QEvent::MouseMove); // of one finger after another has been lifted
    // Without a press of its own the release makes no click, but it still takes the pointer off
    // the button.
    touch(QEvent::MouseButtonRelease);
    EXPECT_EQ(heard, (QStringList{"out", "out"}));
}

TEST_F(GameWindowTest, AKeyIsTheLatinLetterInItsPlaceWhereTheKeyboardWritesAnotherScript)
{
    int key = 0;
    scope.on(stage.root, Event::KeyDown, [&](Event& event) { key = event.key; });
    const Clip input = stage.root.add(Clip::textField({.box = {0, 0, 200, 40}, .input = true}));
    input.focus();
    struct Case {
        const char* keyboard;
        int written;
        quint32 place;
        const char* text;
        int heard;
    };
    // The place goes in as the native scan code. It decides when the written key belongs to
    // another script, as with the Greek semicolon heard as Q. A Latin letter stands as written
    // wherever it lies, so the French A remains A and the Turkish letter remains itself.
    const Case cases[] = {
        {"English", Qt::Key_Q, 24, "q", Qt::Key_Q},
        {"French, whose A is where others have their Q", Qt::Key_A, 24, "a", Qt::Key_A},
        {"Greek", Qt::Key_Semicolon, 24, ";", Qt::Key_Q},
        {"Russian", 0x0426, 25, "ц", Qt::Key_W},
        {"Russian", Qt::Key_Escape, 9, "", Qt::Key_Escape},
        {"Greek", 0x03a6, 41, "φ", Qt::Key_F},
        {"Turkish", 0x011e, 26, "ğ", 0x011e},
    };
    for (const Case& each : cases) {
        input.setText("");
        QKeyEvent event(QEvent::KeyPress, each.written, {}, each.place, 0, 0, each.text);
        QCoreApplication::sendEvent(&window, &event);
        EXPECT_EQ(key, each.heard) << each.keyboard;
        // The text is always what the keyboard wrote, even where the key was translated.
        EXPECT_EQ(input.text(), each.text) << each.keyboard;
    }
}

TEST_F(GameWindowTest, AnInputMethodTypesIntoAPasswordWithoutReadingIt)
{
    const Clip input = stage.root.add(Clip::textField({.box = {0, 0, 200, 40}, .input = true, .password = true}));
    EXPECT_FALSE(ask(Qt::ImEnabled).toBool());
    click({20, 110});
    EXPECT_TRUE(ask(Qt::ImEnabled).toBool());

    QInputMethodEvent typed;
    typed.setCommitString("sésame");
    QCoreApplication::sendEvent(&window, &typed);
    EXPECT_EQ(input.text(), "sésame");
    // The input method learns the length, six letters, but not the letters.
    EXPECT_EQ(ask(Qt::ImSurroundingText).toString(), "******");
}
