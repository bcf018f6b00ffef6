/*
 * Checks that measuring and drawing a text agree, and how fonts are found, lines broken, sizes
 * shrunk and overflow cut. Most tests compare the numbers of measure() with the box of the pixels
 * that the drawn text leaves, within a tolerance where a glyph's shape matters.
 */
#include "../draw/Scenery.h"
#include "platform/text/Measure.h"
#include "support/Printers.h"

#include <QFontInfo>

namespace {

const QString sentence = "The quick brown fox jumps over the lazy dog";

QRect inkOf(const movie::Text& text)
{
    // The leading colons pick the overload that takes a picture. The canvas is larger than the
    // boxes tested with it, so ink outside a box is seen.
    return ::inkOf(drawClip(Clip::textField(text), {500, 300}));
}

} // namespace

TEST(TextLayout, FindsItsTypefaces)
{
    EXPECT_EQ(QFontInfo(fontOf({.font = "Kaushan Script"})).family(), "Kaushan Script");
    // A fallback for an unknown family must still keep the weight: 900 is the style named Black.
    EXPECT_EQ(QFontInfo(fontOf({.font = "Unheard Of", .weight = 900})).styleName(), "Black");
}

TEST(TextLayout, LettersStandWhereTheyWereMeasured)
{
    for (const auto& [align, part] : {std::pair(Qt::AlignLeft, 0.0), {Qt::AlignHCenter, 0.5}, {Qt::AlignRight, 1.0}}) {
        // These capitals have flat feet and no descenders, so their ink ends on the baseline. The
        // part is the share of the free room to the left: a width of 100 would start at 50, 150 or
        // 250.
        const movie::Text text{.box = {50, 40, 300, 100}, .format = {.align = align}, .text = "HELM", .middle = true};
        const TextMeasure size = measure(text);
        const QRectF ink = inkOf(text);
        EXPECT_NEAR(ink.left(), 50 + (300 - size.size.width()) * part, 3);
        EXPECT_NEAR(ink.width(), size.size.width(), 6);
        EXPECT_EQ(ink.bottom(), 40 + size.baseline);
        EXPECT_NEAR(ink.center().y(), 90, 1.5);
    }
}

TEST(TextLayout, LettersJoinWhateverTheSystemsLanguage)
{
    const auto drawn = [](const QString& text) {
        return drawClip(Clip::textField({.box = {0, 0, 300, 100}, .text = text}), {300, 100});
    };
    // The zero-width non-joiner keeps f and i apart, so equal pictures would mean that the
    // ligature is missing.
    EXPECT_NE(drawn("Confirm"), drawn("Conf\u200cirm"));
}

TEST(TextLayout, ATextIsSetInTheTypefaceThatItBrings)
{
    movie::Typeface blocks{.name = "Blocks", .ascent = 1, .descent = 0.5};
    for (const char16_t code : {u'H', u'i'}) {
        QPainterPath outline;
        // Outlines are in parts of the font size, with y negative above the baseline.
        outline.addRect(0, -0.5, 0.25, 0.5);
        blocks.letters.push_back({code, outline, 1});
    }
    const auto face = std::make_shared<const movie::Typeface>(blocks);
    const movie::Text text{.box = {10, 10, 400, 200},
                           .format = {.font = "blocks", .size = 40},
                           .text = "HiH",
                           .margin = 2,
                           .typefaces = {face}};
    // Three advances of 40 make 120, and ascent plus descent 1.5 times 40 makes 60. Box and margin
    // put the text at 12, its baseline at 52 and the top of the blocks at 32; the last block
    // starts 80 further on and is 10 wide, hence 90.
    EXPECT_NEAR(measure(text).size.width(), 120, 0.1);
    EXPECT_NEAR(measure(text).size.height(), 60, 1);
    EXPECT_EQ(inkOf(text), QRect(12, 32, 90, 20));
}

TEST(TextLayout, WrapsAndSpacesItsLines)
{
    movie::Text text{.box = {0, 0, 220, 200}, .text = sentence, .multiline = true, .wrap = true};
    const TextMeasure tight = measure(text);
    EXPECT_EQ(tight.lines, 3);
    EXPECT_NEAR(tight.size.height(), 3 * 28 * 1.2, 2);
    text.format.leading = 10;
    // The leading counts between lines only, so three lines gain 2 times 10.
    EXPECT_NEAR(measure(text).size.height(), tight.size.height() + 20, 0.01);
    text.wrap = false;
    // The pair of return and newline is one break, and the last newline opens an empty fourth
    // line.
    text.text = "a\r\nb\rc\n";
    EXPECT_EQ(measure(text).lines, 4);
}

TEST(TextLayout, WhatOverflowsIsCutOffButAFlourishIsNot)
{
    const QRect box(50, 50, 150, 60);
    EXPECT_FALSE(measure({.box = box, .text = sentence}).fits);
    EXPECT_TRUE(box.contains(inkOf({.box = box, .text = sentence})));
    EXPECT_TRUE(box.contains(inkOf({.box = box, .text = sentence, .multiline = true, .wrap = true})));

    // Strokes of a script face that reach past their letters are painted even outside the box.
    const movie::TextFormat script{.font = "Kaushan Script", .size = 60};
    const QRect flourish = inkOf({.box = box, .format = script, .text = "jay"});
    EXPECT_LT(flourish.left(), box.left());
    EXPECT_GT(flourish.bottom(), box.bottom());
}

TEST(TextLayout, ShrinksNoMoreThanItMust)
{
    for (const bool wrap : {false, true}) {
        movie::Text text{.box = {0, 0, 260, 50}, .text = sentence, .wrap = wrap, .shrinks = true};
        const TextMeasure shrunk = measure(text);
        EXPECT_TRUE(shrunk.fits);
        text.shrinks = false;
        // A size larger by one must already fail, or the text was shrunk further than needed.
        text.format.size = shrunk.fontSize + 1;
        EXPECT_FALSE(measure(text).fits) << wrap;
    }
}

TEST(TextLayout, ShrinksForALongWordButBreaksAnEndlessOne)
{
    // The height of 2000 never limits, so only the width matters. A word shrinks until it stays on
    // one line, while sixty W keep their full size and are broken.
    movie::Text text{.box = {0, 0, 100, 2000}, .text = "Extraordinarily", .wrap = true, .shrinks = true};
    EXPECT_EQ(measure(text).lines, 1);
    text.text = QString(60, 'W');
    EXPECT_TRUE(measure(text).fits);
    EXPECT_EQ(measure(text).fontSize, text.format.size);
}

TEST(TextLayout, ATextThatSizesItselfKeepsItsAlignedEdge)
{
    // The right edge stays at 50, so the text grows to the left: a width of 500 would put its left
    // edge at -450.
    const Clip label = Clip::textField({.box = {0, 0, 50, 10}, .format = {.align = Qt::AlignRight}, .autoSize = true});
    label.setText(sentence);
    EXPECT_GT(label.width(), 400);
    EXPECT_EQ(label.boundsIn(label).size(), label.textSize());
    EXPECT_NEAR(label.boundsIn(label).right(), 50, 0.01);
}

TEST(TextLayout, OfAVastTextOnlyTheBeginningIsLaidOut)
{
    // Laid out in full this would be over 70,000 lines. The bound is tighter still for a text that
    // shrinks.
    movie::Text text{.box = {0, 0, 600, 300}, .text = QString("ab\n").repeated(70'000), .wrap = true};
    EXPECT_LT(measure(text).lines, 7'000);
    text.shrinks = true;
    EXPECT_LT(measure(text).lines, 2'000);
}
