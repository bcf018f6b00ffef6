/*
 * Opens a colour palette by clicking its button and checks the ways it closes: by a swatch, by a
 * typed hex value, by a press elsewhere or with its picker. A choice is logged from the picker's
 * callback, which reads the hex value, so that must be set before the callback runs.
 */
#include "platform/widgets/ColorPicker.h"
#include "platform/display/StageTest.h"

using namespace sketch;

namespace {

struct Picking : StageTest {
    Picking()
    {
        // So near the lower right corner of the stage, the palette has to find its place inward to
        // stay wholly visible.
        button.moveTo(1800, 950);
        picker.emplace(button, [this](QColor) { log.push_back(picker->hexValue().toStdString()); });
        click(onButton);
    }

    Clip palette() const { return stage.root.childAt(1).find("colorPalette"); }

    const Clip button = show(sprite({.tracks = {track("swatch", plate())}}));
    const QPointF onButton{1850, 1000};
    std::optional<ColorPicker> picker;
};

} // namespace

TEST_F(Picking, ClickOnASwatchPicksAndCloses)
{
    EXPECT_TRUE(QRectF(0, 0, Stage::width, Stage::height).contains(palette().boundsIn(stage.root)));
    const QRectF swatches = palette()["swatches"].boundsIn(stage.root);
    // Ten columns share the width, so 1.5 / 10 is the middle of the second.
    click({swatches.left() + swatches.width() * 1.5 / 10, swatches.center().y()});
    EXPECT_EQ(heard(), Log{"FF0000"});
    EXPECT_EQ(button["swatch"].colorTransform(), ColorTransform::tint(Qt::red));
    EXPECT_FALSE(palette());
}

TEST_F(Picking, SixTypedDigitsPick)
{
    palette()["hex"].setText("");
    palette()["hex"].focus();
    // The z is no hex digit and has to be dropped, or the six that count would not come out as
    // 3F7F6B.
    for (const QChar letter : QString("3fz7f6b"))
        stage.keyPressed(letter.toUpper().unicode(), letter);
    stage.keyPressed(Qt::Key_Return);
    EXPECT_EQ(heard(), Log{"3F7F6B"});
    EXPECT_FALSE(palette());
}

TEST_F(Picking, PaletteGoesWithAPressBesideItAndWithItsPicker)
{
    click({5, 5});
    EXPECT_FALSE(palette());
    click(onButton);
    EXPECT_TRUE(palette());
    picker.reset();
    EXPECT_FALSE(palette());
    EXPECT_EQ(heard(), Log{});
}
