/*
 * Checks how a screen's button functions treat a bare two-frame clip: which handler answers, which
 * frame shows under the pointer, and how it looks when disabled. The clip is added to a Probe
 * screen, and pointer and clicks go through the stage as a player's would. Handlers receive a
 * number, so the list of heard numbers tells which registration answered.
 */
#include "app/Probe.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

class Buttons : public GameTest {
protected:
    // Two frames without labels, and a caption.
    Clip addButton()
    {
        const auto caption = std::make_shared<movie::Text>(movie::Text{.box = {0, 0, 200, 60}});
        const Clip added = Clip::of(std::make_shared<const movie::Sprite>(
            movie::Sprite{.frames = 2, .tracks = {{.definition = caption, .name = "txt", .last = 2, .keys = {{}}}}}));
        added.setName("plain");
        added.drawRect({0, 0, 200, 60}, Qt::red);
        return probe->clip.add(added);
    }
    // The frames that it shows at rest, under the pointer, and after that.
    QList<int> faces()
    {
        QList<int> shown;
        for (const bool isPointedAt : {false, true, false}) {
            isPointedAt ? hover("plain") : client().stage.pointerLeft();
            // One frame at 40 a second, enough for the button to react to the pointer.
            wait(25);
            shown << button.currentFrame();
        }
        return shown;
    }

    std::shared_ptr<Probe> probe = showScreen<Probe>(main().loader, main());
    // Declared after the probe, because addButton() needs the probe's clip.
    Clip button = addButton();
    QList<int> heard;
    std::function<void(int)> hear = [this](int number) { heard << number; };
};

TEST_F(Buttons, TwoBareFramesFollowThePointerInsteadOfFlickering)
{
    probe->onClick(button, hear, 1);
    // Left to itself, a clip of two frames would play on and alternate between them.
    wait(25);
    EXPECT_THAT(faces(), ElementsAre(1, 2, 1));
    EXPECT_FALSE(button.isPlaying());
}

TEST_F(Buttons, TheFirstHandlerStaysUntilItIsRemoved)
{
    probe->initButton(button, hear, "Buy", 1);
    // A button that has a handler ignores a second one until the first is removed.
    probe->initButton(button, hear, "", 2);
    click("plain");
    EXPECT_EQ(text("plain.txt"), "Buy");
    probe->removeButtonListener(button);
    // Without its handler the button no longer follows the pointer either.
    EXPECT_THAT(faces(), ElementsAre(1, 1, 1));
    probe->onClick(button, hear, 3);
    click("plain");
    EXPECT_THAT(heard, ElementsAre(1, 3));
}

TEST_F(Buttons, WithoutAHandlerItOnlyShowsTheHand)
{
    probe->initButton(button, nullptr, "Soon");
    EXPECT_THAT(faces(), ElementsAre(1, 1, 1));
    hover("plain");
    // The button counts as clickable for the pointer's shape, although its frame doesn't change.
    EXPECT_TRUE(client().stage.showsHand());
}

TEST_F(Buttons, ADisabledButtonIsGreyAndStillAnswers)
{
    probe->initButton(button, hear, "", 1);
    // Changes the look and what isEnabled() says, but leaves the handler in place, so the click is
    // still heard.
    disableButton(button);
    click("plain");
    EXPECT_THAT(heard, ElementsAre(1));
    EXPECT_FALSE(isEnabled(button) || button.filters().empty());
    EXPECT_LT(button["txt"].alpha(), 0.5);
    enableButton(button);
    EXPECT_EQ(button["txt"].alpha(), 1);
    EXPECT_TRUE(isEnabled(button) && button.filters().empty());
}

TEST_F(Buttons, OneSetUpAsDisabledFollowsThePointerAndDoesNothingUntilItIsWoken)
{
    probe->initButton(button, hear, "Draw", 1);
    // Unlike disableButton(), this takes the handler's place: the click below is not heard, though
    // the frames still follow the pointer.
    probe->initButtonDisable(button, "Wait");
    click("plain");
    EXPECT_THAT(faces(), ElementsAre(1, 2, 1));
    EXPECT_EQ(text("plain.txt"), "Wait");
    EXPECT_FALSE(button.filters().empty());

    // This time the new handler is accepted at once, with no removal before it, and the grey
    // filter goes.
    probe->initButton(button, hear, "Draw", 2);
    click("plain");
    EXPECT_THAT(heard, ElementsAre(2));
    EXPECT_TRUE(button.filters().empty());
}

} // namespace
