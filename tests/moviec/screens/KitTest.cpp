/*
 * Builds components of the screen kit from short markup and checks what screens rely on: frames
 * for states, room for a finger, and how bars and holders are placed. The last test turns to the
 * real kit in the checkout and draws its gallery.
 */
#include "ScreenTest.h"

#include "moviec/screens/Show.h"
#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

using namespace moviec;
using Kit = ScreenTest;

TEST_F(Kit, AButtonHasItsStatesInTheOrderAskedAndKeepsItsCaption)
{
    // States get frames in the order written, and the colon lets two share one: selected and
    // active are frame 1, over is 2, normal 3 and off 4.
    const Clip button = clip("<button name='b' states='selected:active over normal off'/>")["b"];
    button["txt"].setText("Claim");

    const std::vector<std::pair<QString, int>> frames{{"off", 4}, {"active", 1}, {"normal", 3}, {"selected", 1}};
    for (const auto& [label, frame] : frames) {
        EXPECT_TRUE(button.gotoAndStop(label));
        EXPECT_EQ(button.currentFrame(), frame);
        EXPECT_EQ(button["txt"].text(), "Claim");
    }
    EXPECT_FALSE(button.hasLabel("down"));
}

TEST_F(Kit, EveryTappableRestsAndAnswersOnAFingertip)
{
    const Stage stage;
    for (const QString xml :
         {"button width='60' height='48'", "round-button symbol='plus' size='30'",
          "icon-button icon='icon-eye' size='20'", "link text='Hi'", "close", "tab text='A'", "switch", "radio",
          "checkbox", "sign text='Inn'", "hud-button icon='icon-eye'", "tappable width='10' height='10'"}) {
        const Clip button = clip('<' + xml + " name='b'/>")["b"];
        // Lets time pass first, so that a clip that plays on would have left frame 1.
        Clock::instance().advance(125);
        EXPECT_FALSE(button.isPlaying()) << xml.toStdString();
        EXPECT_EQ(button.currentFrame(), 1) << xml.toStdString();
        const QRectF bounds = button.boundsIn(button);
        // A reach of 31 each way from the middle asks for at least 62 across, even where the
        // markup gives 10.
        for (const QPointF reach : {QPointF(-31, 0), {31, 0}, {0, -31}, {0, 31}})
            EXPECT_TRUE(button.covers(bounds.center() + reach)) << xml.toStdString();
    }
}

TEST_F(Kit, BarsScaleFromTheirLeftEndAndHoldersFitAnIcon)
{
    const Clip screen = clip("<bar fill='hp' x='100'/><reward-slot name='slot' size='100'/>");

    const QRectF full = screen["hp"].boundsIn(screen);
    screen["hp"].setScaleX(0.5);
    // Only the right end may move when the bar is halved, so the left edge is compared with that
    // of the full bar.
    EXPECT_NEAR(screen["hp"].boundsIn(screen).left(), full.left(), 0.5);
    EXPECT_NEAR(screen["hp"].width(), full.width() / 2, 0.5);
    for (const char* holder : {"slot.rewardIcon.iconHolder", "slot.skillIcon.iconHolder"})
        EXPECT_EQ(screen[holder].toStage({100, 100}), QPointF(89, 88));
}

TEST_F(Kit, TheGalleryShowsEveryComponent)
{
    Sources checkout(inCheckout("art"));
    Desk desk(checkout, {});
    QString uses = desk.read("screens/kit/Gallery.xml"), kit;
    for (const QString& file : desk.list("kit", "*.xml"))
        kit += desk.read("kit/" + file);
    // Each tag defined in the kit has to be used in the gallery or in another component. The
    // character after the name keeps a longer tag with the same beginning from counting.
    for (const auto& match : QRegularExpression("<define tag=\"([^\"]+)\"").globalMatch(kit))
        EXPECT_TRUE((uses + kit).contains(QRegularExpression('<' + match.captured(1) + "[ />]")))
            << match.captured(1).toStdString();

    // The pages are drawn into the test's own folder, not into the checkout.
    const QStringList pages = screens::show(desk, "screens/kit/Gallery.xml", art.path());
    ASSERT_EQ(pages.size(), 5);
    EXPECT_EQ(QImage(pages[0]).size(), QSize(1920, 1080));
    EXPECT_NE(QImage(pages[0]), QImage(pages[1]));
}
