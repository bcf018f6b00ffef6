// What art from authoring tools has and ours hasn't.
#include "Scenery.h"
#include "platform/display/Element.h"
#include "platform/movie/swf/Layer.h"

namespace {

// The lower and the upper colour of the blend tests. Red and green lie on opposite sides of the
// middle in the two, which tells Overlay from HardLight.
const QColor back(100, 150, 200), top(200, 100, 40);

struct AuthoredLooks : testing::Test {
    // The square is root's own drawing and no child, so it outlasts removeChildren() and does not
    // count for childAt().
    AuthoredLooks() { root.drawRect({0, 0, 100, 100}, back); }
    QImage drawn(QSize size = {200, 200}, double scale = 1) const
    {
        return drawClip(root, size, QTransform::fromScale(scale, scale));
    }
    // Covers the upper left quarter of the square, so one picture shows both the mixed colour and
    // the untouched one. The blend mode is set on the element itself.
    Clip addTop(Blend blend, const Clip& parent) const
    {
        const Clip block = addBlock(parent, {0, 0, 50, 50}, top);
        block.element()->blend = blend;
        return block;
    }
    void add(movie::Path path, bool exact = false) const
    {
        movie::Shape shape({std::move(path)});
        // Has to be set before the next line, which copies the shape into a pointer to const.
        shape.exact = exact;
        root.add(Clip::of(std::make_shared<const movie::Shape>(shape)));
    }

    const Clip root = Clip::container();
};

// An open outline without area, of use only with a stroke.
QPainterPath line(QPointF from, QPointF to)
{
    QPainterPath outline(from);
    outline.lineTo(to);
    return outline;
}

} // namespace

TEST_F(AuthoredLooks, EachBlendModeMixesInItsWay)
{
    // Per channel, Multiply gives 100 * 200 / 255 = 78 for red, Screen 100 + 200 - 78 = 222, and
    // Add stops at 255. Overlay picks its formula by the lower colour and HardLight by the upper.
    // Alpha and Erase leave the square as it is, since no layer encloses them.
    const std::pair<Blend, QColor> cases[] = {
        {Blend::Normal, top},
        {Blend::Layer, top},
        {Blend::Multiply, {78, 59, 31}},
        {Blend::Screen, {222, 191, 209}},
        {Blend::Lighten, {200, 150, 200}},
        {Blend::Darken, {100, 100, 40}},
        {Blend::Difference, {100, 50, 160}},
        {Blend::Add, {255, 250, 240}},
        {Blend::Subtract, {0, 50, 160}},
        {Blend::Invert, {155, 105, 55}},
        {Blend::Overlay, {157, 127, 162}},
        {Blend::HardLight, {188, 118, 63}},
        {Blend::Alpha, back},
        {Blend::Erase, back},
    };
    for (const auto& [blend, expected] : cases) {
        root.removeChildren();
        const Clip block = addTop(blend, root);
        EXPECT_TRUE(hasColor(drawn(), {20, 20}, expected)) << int(blend);
        EXPECT_TRUE(hasColor(drawn(), {70, 70}, back)) << int(blend);
        // Half a degree leaves 20,20 well within the block, so the colour must not depend on the
        // block standing upright.
        block.setRotation(0.5);
        EXPECT_TRUE(hasColor(drawn(), {20, 20}, expected)) << int(blend) << ", turned";
        // At alpha 0 each of the modes has to give back the lower colour, even those that darken
        // or invert it.
        block.setAlpha(0);
        EXPECT_TRUE(hasColor(drawn(), {20, 20}, back)) << int(blend) << ", faded";
    }
}

TEST_F(AuthoredLooks, ErasingCutsALayerAndNothingBehindIt)
{
    const Clip layer = addBlock(root, {0, 0, 100, 100}, Qt::red);
    layer.element()->blend = Blend::Layer;
    addTop(Blend::Erase, layer);
    // The hole in the red layer shows root's square, which the eraser must leave whole.
    EXPECT_TRUE(hasColor(drawn(), {20, 20}, back));
    EXPECT_TRUE(hasColor(drawn(), {70, 70}, Qt::red));
}

TEST_F(AuthoredLooks, AMaskedElementBlendsAsAWhole)
{
    const Clip block = addTop(Blend::Add, root);
    block.setMask(addBlock(root, {0, 0, 30, 30}, Qt::black, 5));
    // Within the mask the sum is the same as without one, and at 40,40, inside the block but
    // outside the mask, nothing is added.
    EXPECT_TRUE(hasColor(drawn(), {20, 20}, QColor(255, 250, 240)));
    EXPECT_TRUE(hasColor(drawn(), {40, 40}, back));
}

TEST_F(AuthoredLooks, FiltersCanBlurGlowInwardsAndHideTheirSource)
{
    const Glow glow{Qt::green, 12, 12, 4};
    const auto with = [&](bool inside, Source source) {
        Glow changed = glow;
        changed.inside = inside;
        changed.source = source;
        return Filters{changed};
    };
    // The block spans 100 to 150: "edge" lies one pixel within it and "outside" two pixels beyond.
    // All three are clear of root's square, so what shows there comes from the block and its
    // filter alone.
    const QPoint middle(125, 125), edge(101, 125), outside(98, 125);
    const std::tuple<const char*, Filters, QColor, QColor, QColor> cases[] = {
        {"hidden", with(false, Source::Hidden), Qt::green, Qt::green, Qt::green},
        {"cut out", with(false, Source::CutOut), Qt::transparent, Qt::transparent, Qt::green},
        {"inside", with(true, Source::Drawn), top, Qt::green, Qt::transparent},
        {"inside, hidden", with(true, Source::Hidden), Qt::transparent, Qt::green, Qt::transparent},
    };
    const Clip block = addBlock(root, {100, 100, 50, 50}, top);
    for (const auto& [name, filters, inMiddle, atEdge, beyond] : cases) {
        block.setFilters(filters);
        EXPECT_TRUE(hasColor(drawn(), middle, inMiddle)) << name;
        // The glow is strong but not quite full this close to the edge, hence the wide tolerance.
        EXPECT_TRUE(hasColor(drawn(), edge, atEdge, 40)) << name;
        EXPECT_TRUE(hasColor(drawn(), outside, beyond, 40)) << name;
    }
    block.setFilters({Blur{12, 12}});
    EXPECT_TRUE(hasColor(drawn(), middle, top));
    // A blur spreads an edge evenly to both sides, so the pixel at the edge keeps about half its
    // cover. Twelve pixels out nothing is left.
    EXPECT_NEAR(drawn().pixelColor(100, 125).alpha(), 128, 20);
    EXPECT_EQ(drawn().pixelColor(88, 125).alpha(), 0);
}

TEST_F(AuthoredLooks, AGroundIsAsLargeAsTheBounds)
{
    QPainterPath disc;
    disc.addEllipse(110, 110, 50, 50);
    add({disc, top});
    root.childAt(0).element()->ground = qRgb(1, 2, 3);
    // A corner of the bounds that the disc, from 110 to 160, does not reach. The ground fills it
    // and lies beneath the disc.
    EXPECT_TRUE(hasColor(drawn(), {111, 111}, QColor(1, 2, 3)));
    EXPECT_TRUE(hasColor(drawn(), {135, 135}, top));
    EXPECT_TRUE(hasColor(drawn(), {108, 108}, Qt::transparent));
}

TEST_F(AuthoredLooks, StrokesKeepALeastWidthOrTheirOwn)
{
    add({line({1000, 1100}, {1000, 1900}), {}, movie::Stroke{.color = Qt::red, .width = 1, .thinnest = 1}});
    add({line({1500, 1100}, {1500, 1900}), {}, movie::Stroke{.color = Qt::red, .width = 6, .scales = false}});
    // At a tenth the first stroke would be 0.1 wide and is held at 1; the second does not scale
    // and stays 6 wide.
    for (const Clip& child : root.children())
        child.setScale(0.1);
    const QImage image = drawn();
    // Adds up the cover of 16 pixels across the line, which gives its width in pixels however it
    // falls on them.
    const auto inkAround = [&](int x) {
        int alpha = 0;
        for (int at = x - 8; at < x + 8; ++at)
            alpha += image.pixelColor(at, 150).alpha();
        return alpha / 255.0;
    };
    EXPECT_NEAR(inkAround(100), 1, 0.02);
    EXPECT_NEAR(inkAround(150), 6, 0.02);
    // Centred on x = 100, a line one pixel wide would half cover columns 99 and 100. It is
    // expected whole on column 100.
    EXPECT_TRUE(hasColor(image, {100, 150}, Qt::red)) << "on one column of pixels";
}

TEST_F(AuthoredLooks, AStrokeCanBeShaded)
{
    QLinearGradient shade(110, 0, 190, 0);
    shade.setStops({{0, Qt::red}, {1, Qt::blue}});
    // Flat caps end the stroke where the gradient ends. Pixel 111 lies 1.5 of 80 along it, about 2
    // per cent, which the tolerance of 8 allows.
    add({line({110, 150}, {190, 150}), {}, movie::Stroke{.width = 20, .cap = Qt::FlatCap, .fill = shade}});
    EXPECT_TRUE(hasColor(drawn(), {111, 150}, Qt::red, 8));
    EXPECT_TRUE(hasColor(drawn(), {188, 150}, Qt::blue, 8));
}

TEST_F(AuthoredLooks, AnExactShapeStandsBetweenPixelsOnceItRests)
{
    QPainterPath box;
    box.addRect(110, 110, 40, 40);
    add({box, top}, true);
    root.childAt(0).setX(0.5);
    // The box now runs from 110.5 to 150.5, so its first and last columns are half covered each
    // instead of being moved to whole pixels.
    EXPECT_NEAR(drawn().pixelColor(110, 120).alpha(), 128, 3);
    EXPECT_NEAR(drawn().pixelColor(150, 120).alpha(), 128, 3);
}

// A square of two triangles, which share their longest edge.
TEST_F(AuthoredLooks, NothingShinesThroughBetweenNeighbouringFills)
{
    // Coordinates are in twentieths of a pixel, so the square is 100 wide and 95 high.
    swf::Layer layer;
    layer.fills = {Qt::red, Qt::blue};
    layer.begin({0, 0}, {.rightFill = 1});
    layer.addLine({2000, 0});
    layer.addLine({2000, 1900});
    // The shared edge is given once, with a fill on either side: 1 is the red of the upper right
    // triangle, 2 the blue of the lower left one.
    layer.begin({2000, 1900}, {.leftFill = 2, .rightFill = 1});
    layer.addLine({0, 0});
    layer.begin({2000, 1900}, {.rightFill = 2});
    layer.addLine({0, 1900});
    layer.addLine({0, 0});
    std::vector<movie::Path> paths;
    layer.appendPaths(paths, Qt::OddEvenFill);
    // Green behind shows a gap at once: two edges that each cover half a pixel, drawn one after
    // the other, would let a quarter of it through, about 64.
    addBlock(root, {0, 0, 100, 100}, Qt::green);
    root.add(Clip::of(std::make_shared<const movie::Shape>(paths)));
    const QImage image = drawn();
    for (int at = 3; at < 90; ++at)
        EXPECT_LE(qGreen(image.pixel(at, at * 95 / 100)), 3) << at;
}
