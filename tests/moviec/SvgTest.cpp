/*
 * Checks how drawings in SVG are read, from small pieces of markup to the paths that come out.
 * drawing() wraps a piece in a document, writes it to a file and reads that; most tests then
 * flatten the tree, which yields the paths in the order drawn with transforms and paint already
 * worked in. The last test covers what has to be refused, and with which message.
 */
#include "moviec/Svg.h"

#include "platform/io/Files.h"
#include "support/Printers.h"

#include <QTemporaryDir>

using namespace moviec;

namespace {

Svg drawing(const QByteArray& body)
{
    const QTemporaryDir folder;
    files::write(folder.filePath("a.svg"), "<svg width='200' height='100'>\n" + body + "</svg>");
    return Svg::read(folder.filePath("a.svg"));
}

} // namespace

TEST(Svg, ShapesAndTransformsEndUpWhereTheyAreDrawn)
{
    // In the second path, z goes back to 1,2, and the numbers after m0 0 are a relative line to
    // -9,2.5, hence the left edge at -9. The smooth curves T and s mirror the control point before
    // them, so they swing as far to the other side.
    const std::pair<const char*, QRectF> cases[] = {
        {"<path d='M1 2L11 2 11 22Z'/>", {1, 2, 10, 20}},
        {"<path d='m1,2h10v20l-10-5z m0 0 -1e1 .5'/>", {-9, 2, 20, 20}},
        {"<path d='M0 0Q10 20 20 0T40 0'/>", {0, -10, 40, 20}},
        {"<path d='M0 0C0 40 10 40 10 0s10 -40 10 0'/>", {0, -30, 20, 60}},
        {"<rect x='5' width='10' height='4' rx='1'/>", {5, 0, 10, 4}},
        {"<circle cx='5' cy='6' r='4'/>", {1, 2, 8, 8}},
        {"<polygon points='0,0 8,0 8,3'/>", {0, 0, 8, 3}},
        {"<g transform='translate(10 20) scale(2)'><rect x='1' width='3' height='4'/></g>", {12, 20, 6, 8}},
        {"<g transform='translate(5)'><rect width='3' height='4' transform='rotate(90 3 0)'/></g>", {4, -3, 4, 3}},
        {"<rect width='3' height='4' transform='matrix(-1 0 0 2 1 1)'/>", {-2, 1, 3, 8}},
    };
    for (const auto& [body, bounds] : cases)
        EXPECT_EQ(drawing(body).root.flatten().at(0).outline.boundingRect(), bounds) << body;
}

TEST(Svg, PaintIsInheritedAndFadesAndScalesWithItsGroups)
{
    const auto paths = drawing("<g fill='#f00' stroke='#00f' stroke-width='3' opacity='.5' transform='scale(2)'>"
                               "<path d='M0 0H9V9Z' fill-opacity='.5'/>"
                               "<path d='M0 0H9V9Z' style='fill: none; stroke-linecap: round'/></g>"
                               "<path d='M0 0H9V9Z'/>")
                           .root.flatten();
    // The two opacities multiply: a quarter of 255 is 0x40. The stroke has only the group's half,
    // 0x80.
    EXPECT_EQ(paths[0].fill.color().rgba(), 0x40ff0000);
    EXPECT_EQ(paths[0].stroke->color.rgba(), 0x800000ff);
    // The group's scale of 2 widens the stroke of 3.
    EXPECT_EQ(paths[0].stroke->width, 6);
    // SVG fills by the nonzero rule unless told otherwise, while a QPainterPath starts with the
    // odd-even one.
    EXPECT_EQ(paths[0].outline.fillRule(), Qt::WindingFill);
    EXPECT_EQ(paths[1].fill.style(), Qt::NoBrush);
    EXPECT_EQ(paths[1].stroke->cap, Qt::RoundCap);
    EXPECT_EQ(paths[2].fill.color(), QColor(Qt::black));
    EXPECT_FALSE(paths[2].stroke);
}

TEST(Svg, AGradientSpansItsOutline)
{
    const QBrush fill =
        drawing("<defs><linearGradient id='sky' x2='0' y2='1'><stop stop-color='#f00'/>"
                "<stop offset='100%' stop-color='#00f' stop-opacity='0'/></linearGradient></defs>"
                "<g transform='translate(0 5)'><rect y='10' width='9' height='20' fill='url(#sky)'/></g>")
            .root.flatten()[0]
            .fill;
    const auto& gradient = static_cast<const QLinearGradient&>(*fill.gradient());
    // The gradient's ends are fractions of the shape's box. The box begins at 10, moved by 5, and
    // is 20 high, so the colours run from 15 to 35.
    EXPECT_EQ(fill.transform().map(gradient.start()), QPointF(0, 15));
    EXPECT_EQ(fill.transform().map(gradient.finalStop()), QPointF(0, 35));
    EXPECT_EQ(gradient.stops().back().second.rgba(), 0x000000ff);
}

TEST(Svg, TextsBecomeOutlinesAtTheirAnchor)
{
    const Svg svg =
        drawing("<text x='100' y='50' font-family='Lato, sans-serif' font-size='40' text-anchor='end'>HI</text>");
    EXPECT_EQ(svg.root.children[0].format.font, "Lato");
    const QRectF letters = svg.root.flatten()[0].outline.boundingRect();
    // With the anchor at the end, the text stops at 100, less the small gap that the font leaves
    // beside the last letter.
    EXPECT_NEAR(letters.right(), 97, 3);
    EXPECT_NEAR(letters.bottom(), 50, 1);
    EXPECT_NEAR(letters.height(), 29, 2);
}

TEST(Svg, RecolouringReachesAClassAndLeavesTheOriginal)
{
    const Svg svg = drawing("<!-- a pot --><g transform='translate(9 9)'><g id='pot' data-pin='c'>"
                            "<path class='big main' d='M0 0H9V9Z'/><path d='M0 0H9V9Z'/>"
                            "<g class='main'><path d='M0 0H9V9Z'/><path d='M0 0H9' fill='none'/></g></g></g>");
    // A copy, so the recolouring below mustn't show in the drawing, as the last check makes sure.
    SvgNode pot = *svg.root.find("pot");
    // The comment stands before the outer group, yet it belongs to the named one inside.
    EXPECT_EQ(pot.comment, "a pot");
    EXPECT_EQ(pot.data["pin"], "c");
    pot.recolor("main", Qt::red);
    const auto paths = pot.flatten();
    // "main" counts as one class among several, and on a group it reaches the paths within. A path
    // without fill stays without.
    EXPECT_EQ(paths[0].fill.color(), QColor(Qt::red));
    EXPECT_EQ(paths[1].fill.color(), QColor(Qt::black));
    EXPECT_EQ(paths[2].fill.color(), QColor(Qt::red));
    EXPECT_EQ(paths[3].fill.style(), Qt::NoBrush);
    EXPECT_EQ(svg.root.flatten()[0].fill.color(), QColor(Qt::black));
}

TEST(Svg, WhatAMovieCannotShowIsAnErrorWithItsLine)
{
    const std::pair<const char*, const char*> cases[] = {
        {"<image/>", "a.svg:2: movies have no <image>"},
        {"\n<g filter='url(#blur)'/>", "a.svg:3: movies have no \"filter\""},
        {"<path d='M0 0A1 1 0 0 0 5 5'/>", "a.svg:2: can't read d="},
        {"<path d='M0 0L5'/>", "can't read d="},
        {"<path d='M0 0Z 5'/>", "can't read d="},
        {"<g transform='turn(5)'/>", "can't read transform="},
        {"<rect fill='#12'/>", "can't read fill="},
        {"<rect width='wide'/>", "can't read width="},
        {"<rect fill='url(#sea)'/>", "no gradient url(#sea)"},
        {"<g>", "a.svg:2: "},
    };
    for (const auto& [body, message] : cases)
        EXPECT_THAT([&] { drawing(body); }, testing::ThrowsMessage<Error>(testing::HasSubstr(message))) << body;
}
