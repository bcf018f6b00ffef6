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
    const Letterbox box({1000, 360}, 1.5);
    EXPECT_EQ(box.pixels(), QRect(270, 0, 960, 540));
    EXPECT_EQ(box.toStage({820, 360}), QPointF(1920, 1080));
    EXPECT_EQ(box.windowRectAround({1, 1, 3, 3}), QRect(180, 0, 3, 3));
}

TEST_F(GameWindowTest, ClicksArriveInStageCoordinatesButNotFromTheBars)
{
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
    click({50, 150}, 70'150);
    EXPECT_EQ(bought, 0);
    click({50, 150}, 70'500);
    EXPECT_EQ(bought, 1);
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
    EXPECT_EQ(ask(Qt::ImSurroundingText).toString(), "******");
}
