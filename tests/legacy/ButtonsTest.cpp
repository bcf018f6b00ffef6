/*
 * Checks how the old client wires handlers and labels to button clips. Clips are wired through
 * legacy::Main and clicked through the stage's pointer, and heard() then tells which handlers ran.
 * Reading heard() also empties it, so a second check in the same test sees just the clicks since
 * the first.
 */
#include "legacy/Main.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Frame 1 at rest, frame 2 under the pointer.
movie::SpritePtr buttonArt()
{
    const movie::Definition label = std::make_shared<const movie::Text>();
    return sketch::sprite(
        {.frames = 2,
         .tracks = {sketch::track("clickMask", sketch::plate(), 1, 2), sketch::track("txt", label, 1, 2)}});
}

struct LegacyButtons : StageTest {
    const Clip button = show(buttonArt());
    // Handlers are passed by address and told apart by it, so they live as long as the fixture.
    legacy::Handler start{note("start")}, other{note("other")};

    void click() { StageTest::click({50, 50}); }
};

TEST_F(LegacyButtons, AButtonActsOnceHoweverOftenItIsWired)
{
    // Starts on frame 2 so that the return to frame 1 comes from the wiring. The second call has
    // no label and must leave START as it is.
    button.gotoAndStop(2);
    legacy::Main::initButton(button, &start, "START");
    legacy::Main::initButton(button, &start);
    EXPECT_EQ(button["txt"].text(), "START");
    EXPECT_EQ(button.currentFrame(), 1);

    stage.pointerMoved({50, 50});
    EXPECT_EQ(button.currentFrame(), 2);
    click();
    EXPECT_THAT(heard(), ElementsAre("start"));
    stage.pointerMoved({500, 500});
    EXPECT_EQ(button.currentFrame(), 1);
}

TEST_F(LegacyButtons, OnlyTheHandlerThatIsNamedIsTakenOff)
{
    legacy::Main::initButton(button, &start);
    legacy::Main::initButton(button, &other);
    click();
    EXPECT_THAT(heard(), ElementsAre("start", "other"));

    legacy::Main::disableButton(button, &other);
    click();
    EXPECT_THAT(heard(), ElementsAre("start"));
    EXPECT_EQ(button.currentFrame(), 1);
    EXPECT_TRUE(hasListener(button, Event::Click));
}

TEST_F(LegacyButtons, ADisabledLabelIsTranslatedInAllCopiesButOne)
{
    // A null translation, as for open, keeps the label as given; the tutorChapter copy shows close
    // untranslated.
    legacy::Main::btnTxt = [](const QString& label) { return label == "close" ? "Zu" : QString(); };
    legacy::Main::disableButton(button, &start, "close");
    EXPECT_EQ(button["txt"].text(), "Zu");
    legacy::Main::disableButton(button, &start, "close", legacy::copies::tutorChapter);
    EXPECT_EQ(button["txt"].text(), "close");
    legacy::Main::disableButton(button, &start, "open");
    EXPECT_EQ(button["txt"].text(), "open");
    // btnTxt is static and would go on translating in later tests.
    legacy::Main::btnTxt = nullptr;
}

TEST_F(LegacyButtons, WhatIsMissingIsLoggedAndTheButtonStillWorks)
{
    legacy::Out::logger.clear();
    legacy::Main::initButton({}, &start, "NEXT");
    legacy::Main::disableButton(button, nullptr);
    // The lack of a clickMask is logged, yet the handler still runs: 250, 50 is the middle of this
    // plate, which spans 200 to 300 by 0 to 100.
    const Clip bare = show(sketch::plate({200, 0, 100, 100}));
    legacy::Main::initButton(bare, &start);
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: Main :: initButton :: btn is null :: txt NEXT",
                            "Out :: Error :: Main :: disableButton :: fn is null :: txt null",
                            "Out :: Error :: Main :: initButton :: clickMask is not found :: txt null"));
    StageTest::click({250, 50});
    EXPECT_THAT(heard(), ElementsAre("start"));
}

} // namespace
