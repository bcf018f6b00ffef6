/*
 * Draws a small tree and looks at single pixels and at the bounds of the ink to check colour
 * transforms, filters, masks and scaling. Most tests change the block or its holder and draw root
 * anew, so no picture depends on an earlier one. Places are given in pixels of the picture, which
 * drawClip maps one to one unless it is handed a matrix.
 */
#include "Scenery.h"

namespace {

// A block of two colours from 100,100 to 200,160, within a holder.
struct LooksTest : testing::Test {
    LooksTest()
    {
        // The block's origin lies on the seam of its two colours, with the brown half at x -50 to
        // 0 and the blue child at 0 to 50. Turning or mirroring it therefore leaves it in the same
        // place.
        block.moveTo(150, 130);
        addBlock(block, {0, -30, 50, 60}, Qt::blue);
    }
    QImage drawn() const { return drawClip(root, {300, 260}); }

    // Members are initialised in the order of their declaration, so brown, root and holder must
    // stay ahead of block, which is built from them.
    const QColor brown{200, 100, 40};
    const QPoint onBrown{120, 130};
    const Clip root = Clip::container();
    const Clip holder = root.add(Clip::container());
    const Clip block = addBlock(holder, {-50, -30, 50, 60}, brown);
};

} // namespace

TEST_F(LooksTest, ColoursOfAncestorsApplyAfterThoseOfTheChild)
{
    const ColorTransform halfRed{{0.5, 1, 1, 1}}, moreRed{{1, 1, 1, 1}, {100, 0, 0, 0}};
    const struct {
        ColorTransform inner, outer;
        Filters filters;
        QColor expected;
    } cases[] = {
        {halfRed, moreRed, {}, {200, 100, 40}},
        {moreRed, halfRed, {}, {150, 100, 40}},
        {{{1, 1, 1, 0.5}}, ColorTransform::tint(Qt::green), {}, {0, 255, 0, 128}},
        {{{1, 1, 1, 0}, {0, 0, 0, 255}}, {}, {}, brown},
        {{}, {}, {ColorMatrix::saturation(0)}, {126, 126, 126}},
        {{}, moreRed, {ColorMatrix::brightness(0.5)}, {200, 50, 20}},
    };
    for (const auto& [inner, outer, filters, expected] : cases) {
        block.setColorTransform(inner);
        block.setFilters(filters);
        holder.setColorTransform(outer);
        EXPECT_TRUE(hasColor(drawn(), onBrown, expected));
        EXPECT_EQ(inkOf(drawn()), QRect(100, 100, 100, 60));
    }
}

TEST_F(LooksTest, AGlowFadesEvenlyAroundTheWholeSubtree)
{
    for (const float blur : {9.f, 60.f}) {
        block.setFilters({Glow{Qt::green, blur, blur, 1}});
        const QImage image = drawn();
        const auto alphaAt = [&](int x) { return image.pixelColor(x, 130).alpha(); };
        EXPECT_TRUE(hasColor(image, {149, 130}, brown)) << "the blue child casts nothing on its sibling";
        EXPECT_EQ(image.pixelColor(99, 130).green(), 255);
        EXPECT_GT(alphaAt(99), 80);
        // Checks the fall from the edge outwards: for a blur of 9 at columns 99, 96 and 90, for 60
        // at 99, 79 and 39.
        EXPECT_LT(alphaAt(99 - int(blur / 3)), alphaAt(99) * 2 / 3);
        EXPECT_EQ(alphaAt(99 - int(blur)), 0);
        // Each is the third column outside the block, which covers 100 to 199.
        EXPECT_NEAR(alphaAt(97), alphaAt(202), 4);
    }
}

TEST_F(LooksTest, ALargeGlowShowsNoSeamsBetweenItsBands)
{
    const Clip pillar = Clip::container();
    pillar.drawRect({100, 0, 1600, 600}, Qt::red);
    pillar.setFilters({DropShadow{Qt::black, 50, 50, 1, 13, 100}});
    const QImage image = drawClip(pillar, {200, 600});
    // Without a shadow here the loop would compare empty pixels and pass for nothing.
    ASSERT_GT(image.pixelColor(90, 100).alpha(), 0);
    // These rows lie further from both ends of the pillar than the blur and the offset reach, so
    // they must all be alike.
    for (int y = 100; y < 500; ++y)
        ASSERT_TRUE(hasColor(image, {90, y}, image.pixelColor(90, 100)));
}

TEST_F(LooksTest, AShadowFallsTheSameWayHoweverItsCasterStands)
{
    block.setFilters({DropShadow{Qt::black, 0, 0, 1, 20, 0}});
    for (const QTransform& pose : {QTransform(), QTransform::fromScale(-1, 1), QTransform().rotate(179.9)}) {
        // The pose applies first, about the seam, and the move after it, so the block covers 100
        // to 200 each time and its shadow 120 to 220. A shadow that turned with its caster would
        // show at 95.
        block.setMatrix(pose * QTransform::fromTranslate(150, 130));
        EXPECT_TRUE(hasColor(drawn(), {217, 130}, Qt::black));
        EXPECT_TRUE(hasColor(drawn(), {95, 130}, Qt::transparent));
    }
}

TEST_F(LooksTest, AMaskCountsByItsOutlineWhereverItHangs)
{
    const Clip elsewhere = root.add(Clip::container());
    elsewhere.moveTo(10, 10);
    holder.moveTo(0, 5);
    for (const double cornerRadius : {0, 15}) {
        for (const Clip& parent : {holder, elsewhere}) {
            // Taking off the parent's position puts the opening at the same place in the picture
            // under either parent.
            const QRectF opening = QRectF(130, 115, 40, 30).translated(-parent.position());
            // An alpha of 10 out of 255 still has to open the mask fully, as only the outline
            // counts.
            const Clip mask = addBlock(parent, opening, QColor(0, 255, 0, 10), cornerRadius);
            block.setMask(mask);
            const QImage image = drawn();
            EXPECT_EQ(inkOf(image), QRect(130, 115, 40, 30));
            EXPECT_TRUE(hasColor(image, {145, 130}, brown));
            // The corner pixel tells a rounded opening from a square one, which the bounds alone
            // cannot do.
            EXPECT_TRUE(hasColor(image, {130, 115}, cornerRadius ? Qt::transparent : brown));
            mask.removeFromParent();
        }
    }
}

TEST_F(LooksTest, AMaskCutsTurnedThingsAndTheirGlowAndAnEmptyOneHidesAll)
{
    block.setRotation(30);
    block.setFilters({Glow{Qt::green, 30, 30, 5}});
    // The mask is taller than the picture needs, so the turned block and its glow are cut on the
    // left and right only.
    block.setMask(addBlock(holder, {130, 0, 40, 260}, Qt::red));
    EXPECT_EQ(inkOf(drawn()).left(), 130);
    EXPECT_EQ(inkOf(drawn()).width(), 40);

    // A mask without content is not the same as no mask: nothing lies inside it, so nothing is
    // drawn.
    holder.setMask(root.add(Clip::container()));
    EXPECT_TRUE(inkOf(drawn()).isEmpty());
}

TEST_F(LooksTest, AClipIsDrawnThroughTheGivenMatrixInPlaceOfItsOwn)
{
    // x goes to 110 - 2x, so -50 to 50 becomes 210 to 10, and y from -30 to 30 becomes 10 to 130.
    // The blue half ends up on the left, and neither the block's position nor its holder plays a
    // part.
    const QImage image = drawClip(block, {300, 200}, QTransform(-2, 0, 0, 2, 110, 70));
    EXPECT_EQ(inkOf(image), QRect(10, 10, 200, 120));
    EXPECT_TRUE(hasColor(image, {20, 70}, Qt::blue));
}

TEST_F(LooksTest, AShrunkPictureAveragesItsPixels)
{
    QImage stripes(400, 400, QImage::Format_ARGB32_Premultiplied);
    // One row in four is white, so the mean is 255 / 4, about 64. Blending only the two rows next
    // to a pixel's centre would give 128, for instance from rows 203 and 204 for y = 25.
    for (int y = 0; y < 400; ++y)
        std::fill_n(reinterpret_cast<QRgb*>(stripes.scanLine(y)), 400, y % 4 ? 0xff000000 : 0xffffffff);
    const QImage image = drawClip(Clip::picture(stripes), {60, 60}, QTransform::fromScale(0.125, 0.125));
    EXPECT_EQ(inkOf(image), QRect(0, 0, 50, 50));
    EXPECT_TRUE(hasColor(image, {25, 25}, QColor(64, 64, 64)));
}
