/*
 * Checks that a renderer which keeps rasters and redraws only what has changed still gives the
 * picture a fresh one would. Tests alter a tree under root, call render(), and then compare three
 * things: the region reported as changed, the picture, and the counts of rasters made and bytes
 * held. A renderer carries its cache from one call to the next, so the number and order of the
 * render() calls is part of each test. Stage units are scaled to the size asked for, and the small
 * stage is half as large as the stage itself.
 */
#include "Scenery.h"
#include "platform/display/Element.h"

#include <QPainter>
#include <QRandomGenerator>
#include <QThreadPool>

namespace {

// Some of everything, changed at random.
class Jumble {
public:
    Jumble()
    {
        QImage photo(40, 30, QImage::Format_ARGB32_Premultiplied);
        photo.fill(Qt::cyan);
        photo.setPixelColor(7, 9, Qt::red);
        for (int index = 0; index < 12; ++index) {
            const Clip thing = addBlock(root, {-90, -60, 180, 120}, anyColor(), 25);
            // Each thing has a rounded block of its own and a child on it, a picture for odd
            // numbers and a text for even ones, so that one change can touch several kinds of
            // drawing.
            thing.add(index % 2 ? Clip::picture(photo)
                                : Clip::textField({.box = {-80, -20, 160, 40}, .text = "Kunai"}));
            place(thing, {0, 0, 1920, 1080});
            things.push_back(thing);
        }
    }

    // Picks one thing and one change for it. The functions refer to locals of this call and are
    // built anew each time, so they must not be kept beyond it.
    void change()
    {
        const Clip thing = things[random.bounded(int(things.size()))];
        const std::function<void()> changes[] = {
            [&] {
                place(thing, {-40, -40, 2000, 1160});
            },
            [&] { thing.setRotation(upTo(360)); },
            [&] { thing.setScaleX(upTo(6) - 3); },
            [&] { thing.setAlpha(upTo(1)); },
            [&] { thing.setVisible(!thing.isVisible()); },
            [&] { thing.tint(anyColor()); },
            [&] { root.add(thing); },
            [&] {
                place(thing.childAt(0), {0, 0, 50, 50});
            },
            [&] {
                thing.drawCircle({upTo(80), upTo(80)}, 30, anyColor());
            },
            [&] {
                thing.setFilters({Glow{anyColor(), float(upTo(60)), float(upTo(60))}});
            },
            [&] {
                thing.setFilters({ColorMatrix::saturation(float(upTo(1))), DropShadow{.angle = float(upTo(360))}});
            },
            [&] {
                // Things are children of root, so the thing's position is also right for a mask
                // placed in root. The mask stays there and does not join "things", so it is not
                // changed later.
                thing.setMask(addBlock(root, {thing.position(), QSizeF(90, 70)}, Qt::red, random() % 2 * 20));
            },
        };
        changes[random.bounded(int(std::size(changes)))]();
    }

    const Clip root = Clip::container();

private:
    // From 0 up to, but not including, most.
    double upTo(double most) { return random.bounded(most); }
    void place(const Clip& thing, const QRectF& within)
    {
        // Moves the origin only, so a thing may still reach beyond the given area.
        thing.setX(within.x() + upTo(within.width()));
        thing.setY(within.y() + upTo(within.height()));
    }
    // fromRgb ignores the alpha bits, so the colour is always opaque.
    QColor anyColor() { return QColor::fromRgb(random()); }

    // A fixed seed gives the same changes in each run, so a failure that names a step can be
    // repeated.
    QRandomGenerator random{7};
    std::vector<Clip> things;
};

// The four pixels around a point, each by its nearness.
QColor overWhite(const QImage& image, QPointF point, double alpha)
{
    // Puts pixel centres on whole numbers: (3.5, 2.5) becomes (3, 2), where pixel 3,2 has a
    // nearness of 1 and the other three have 0.
    point -= {0.5, 0.5};
    double red = 255, green = 255, blue = 255;
    for (const QPoint step : {QPoint(0, 0), {1, 0}, {0, 1}, {1, 1}}) {
        const QPoint at = QPoint(qFloor(point.x()), qFloor(point.y())) + step;
        // Beyond the picture everything counts as transparent, so its border fades into the white.
        const QColor color = image.valid(at) ? image.pixelColor(at) : Qt::transparent;
        const double nearness = (1 - std::abs(at.x() - point.x())) * (1 - std::abs(at.y() - point.y()));
        const double share = nearness * alpha * color.alphaF();
        // Starts from white and moves towards the pixel's colour by its share. As alpha is part of
        // the share, the colour of a transparent neighbour does not bleed in.
        red -= share * (255 - color.red());
        green -= share * (255 - color.green());
        blue -= share * (255 - color.blue());
    }
    return {qRound(red), qRound(green), qRound(blue)};
}

// One renderer per test, kept between calls, so that the second render() shows what was reused.
struct RendererTest : testing::Test {
    QRegion render(QSize size = smallStage) { return renderer.render(root, size, Stage::Quality::Medium); }

    const Clip root = Clip::container();
    Renderer renderer;
};

} // namespace

TEST_F(RendererTest, DrawingOnlyTheChangesGivesThePictureOfAFreshStart)
{
    Jumble jumble;
    root.add(jumble.root);
    // Its pixels start undefined, so the very first region has to cover the whole picture.
    QImage window(smallStage, QImage::Format_ARGB32_Premultiplied);
    for (int step = 0; step < 100; ++step) {
        jumble.change();
        QRegion changed = render();
        changed += render(); // a change of scale settles
        QPainter painter(&window);
        // Only what was reported gets copied. A place the region leaves out stays stale in the
        // window and fails this comparison or a later one.
        painter.setClipRegion(changed);
        painter.drawImage(0, 0, renderer.picture());
        // The painter must let go of the image before it is compared.
        painter.end();
        ASSERT_TRUE(window == drawnAnew(root)) << "after change " << step;
    }
}

TEST_F(RendererTest, ThePictureIsTheSameOnAnyNumberOfThreads)
{
    Jumble jumble;
    for (int step = 0; step < 90; ++step)
        jumble.change();
    QThreadPool& pool = *QThreadPool::globalInstance();
    const int usual = pool.maxThreadCount();
    pool.setMaxThreadCount(1);
    // The picture made by one thread is the measure for the others.
    const QImage alone = drawnAnew(jumble.root, {1920, 1080});
    for (const int threads : {3, 16}) {
        pool.setMaxThreadCount(threads);
        // A failure here does not leave the test, so the limit of the pool, which the whole
        // process shares, is still restored below.
        EXPECT_TRUE(drawnAnew(jumble.root, {1920, 1080}) == alone) << threads;
    }
    pool.setMaxThreadCount(usual);
}

TEST_F(RendererTest, MovingAndFadingMakeNoRasterAndTouchOnlyTheirSurroundings)
{
    const Clip block = addBlock(root, {0, 0, 40, 40}, Qt::red);
    block.moveTo(100, 100);
    block.setFilters({Glow{}});
    render();
    const int made = renderer.rastersMade();
    // Nothing has changed since the last call, so nothing may be reported.
    EXPECT_TRUE(render().isEmpty());

    // A move by 200 and 4 units is one of 100 and 2 whole pixels at half size.
    block.moveTo(300, 104);
    block.setAlpha(0.5);
    // The block leaves 50 to 70 and arrives at 150 to 170 across, so the area allows for both
    // places and the glow around them.
    EXPECT_TRUE(QRect(20, 20, 200, 80).contains(render().boundingRect()));
    EXPECT_TRUE(hasColor(renderer.picture(), {160, 60}, QColor(128, 0, 0)));
    EXPECT_EQ(renderer.rastersMade(), made);
}

TEST_F(RendererTest, WhatMovesBehindSomethingOpaqueChangesNothing)
{
    const Clip bird = addBlock(root, {0, 0, 40, 40}, Qt::red);
    const Clip wall = addBlock(root, {-400, -400, 800, 800}, Qt::blue, 30);
    wall.moveTo(960, 540);
    // The first render takes in the jump back and whatever was done to the wall, so the second
    // reports the bird's short move alone.
    const auto birdShows = [&] {
        bird.moveTo(900, 500);
        render();
        bird.moveTo(940, 520);
        return !render().isEmpty();
    };
    EXPECT_FALSE(birdShows());
    // Turned by 20 degrees, the wall still covers both places of the bird, though its edges are no
    // longer upright.
    wall.setRotation(20);
    EXPECT_FALSE(birdShows());
    wall.setAlpha(0.9);
    EXPECT_TRUE(birdShows());
}

TEST_F(RendererTest, TurnedAndFadedPicturesAreWhatPlainArithmeticMakesOfThem)
{
    QImage photo(301, 77, QImage::Format_ARGB32_Premultiplied);
    photo.fill(Qt::transparent);
    // The left edge slants, neighbouring columns differ strongly and some stretches are half
    // transparent, so a wrong offset or a wrong weight shows up. The outer two pixels stay clear.
    for (int y = 2; y < photo.height() - 2; ++y)
        for (int x = 2 + y; x < photo.width() - 2; ++x)
            photo.setPixelColor(x, y, QColor(x * 7 % 256, y * 3, x % 2 * 90, x % 100 < 80 ? 255 : y));
    addBlock(root, {0, 0, 1920, 1080}, Qt::white);
    const Clip clip = root.add(Clip::picture(photo));
    clip.moveTo(400, 400);
    for (const auto& [angle, alpha] : {std::pair(0., 1.), {0, 0.6}, {0.4, 1}, {33, 1}, {90, 1}, {-140, 0.6}}) {
        clip.setRotation(angle);
        clip.setAlpha(alpha);
        const QImage drawn = drawnAnew(root, {1920, 1080});
        const QTransform back = clip.matrix().inverted();
        // The photo's diagonal is about 311 long, so around 400,400 it stays within 89 to 711 at
        // any angle. Every seventh row is enough and keeps the test short.
        for (int y = 90; y < 710; y += 7)
            for (int x = 90; x < 710; ++x)
                ASSERT_TRUE(hasColor(drawn, {x, y}, overWhite(photo, back.map(QPointF(x + 0.5, y + 0.5)), alpha), 3))
                    << angle;
    }
}

TEST_F(RendererTest, ElementsOfOneDefinitionShareARaster)
{
    QPainterPath disc;
    disc.addEllipse(0, 0, 50, 50);
    const auto shape = std::make_shared<const movie::Shape>(std::vector<movie::Path>{{disc, Qt::red}});
    for (int index = 0; index < 20; ++index) {
        const Clip clip = root.add(Clip::of(shape));
        // Fractional places and a new angle for each clip: one raster has to serve them all.
        clip.moveTo(100 + index * 60.3, 200);
        clip.setRotation(index * 13);
    }
    render();
    EXPECT_EQ(renderer.rastersMade(), 1);
}

TEST_F(RendererTest, AnUnfoldingWindowIsNotMadeAtEveryScaleAndEndsSharp)
{
    const Clip window = addBlock(root, {-700, -430, 1400, 860}, Qt::white, 30);
    window.moveTo(960, 540);
    for (int frame = 1; frame <= 13; ++frame) {
        // Runs from 0.44 to 0.92, a new scale in each frame, for which at most three rasters may
        // be made.
        window.setScale(0.4 + 0.04 * frame);
        render();
    }
    EXPECT_LE(renderer.rastersMade(), 3);
    // The scale has stopped changing, and this call must replace any stretched raster by a sharp
    // one.
    render();
    EXPECT_TRUE(renderer.picture() == drawnAnew(root));
}

TEST_F(RendererTest, UprightEdgesAreSharpOnALargeWindowAndBetweenPixels)
{
    // At twice the size the block runs from 200.3 to 300.3. Its edges are expected on 200 and 300,
    // where plain cover would leave column 200 at 70 per cent and column 300 at 30.
    addBlock(root, {0, 0, 50, 50}, Qt::white).moveTo(100.15, 100.15);
    render({3840, 2160});
    EXPECT_TRUE(hasColor(renderer.picture(), {199, 250}, Qt::black));
    EXPECT_TRUE(hasColor(renderer.picture(), {200, 200}, Qt::white));
    EXPECT_TRUE(hasColor(renderer.picture(), {299, 299}, Qt::white));
    EXPECT_TRUE(hasColor(renderer.picture(), {300, 250}, Qt::black));
}

TEST_F(RendererTest, AHugeShapeIsSharpWhereItShows)
{
    const Clip huge = addBlock(root, {-1000, -1000, 1000, 2000}, Qt::white);
    // The right edge is the clip's origin, so it stays at 1000 whatever the scale, which is pixel
    // 500 at half size.
    huge.moveTo(1000, 500);
    huge.setScale(500);
    render();
    EXPECT_TRUE(hasColor(renderer.picture(), {499, 100}, Qt::white));
    EXPECT_TRUE(hasColor(renderer.picture(), {500, 100}, Qt::black));
    // Whole, the shape would be 250,000 pixels wide, so only the part in view can have been kept.
    EXPECT_LT(renderer.cachedBytes(), 8 << 20);
}

TEST_F(RendererTest, HostileNumbersCostLittleAndSpareTheRest)
{
    // Nothing, a large and a very large negative number, infinity and no number at all. The
    // functions below write them straight into the element, past the setters of Clip.
    const double numbers[] = {0, 9e3, -3e6, qInf(), qQNaN()};
    const Clip victim = root.add(Clip::container());
    // Lies in front of the victim, and has to come out green whatever happens behind it.
    addBlock(root, {0, 0, 20, 20}, Qt::green);
    for (const double n : numbers) {
        const float f = float(n);
        const std::function<void(Element&)> attacks[] = {
            [&](Element& e) { e.matrix = {n, 0, 0, n, 0, 0}; },
            [&](Element& e) { e.matrix = {n, 1, n, 1.001, 5, 5}; },
            [&](Element& e) { e.matrix = {1, 0, 0, 1, n, n}; },
            [&](Element& e) {
                e.color = {{f, f, f, f}, {f, 0, 0, 0}};
            },
            [&](Element& e) {
                e.filters = {DropShadow{Qt::red, f, f, f, f, f}};
            },
            [&](Element& e) {
                Clip(e.shared_from_this()).setMask(addBlock(victim, {0, 0, 9, 9}, Qt::red));
                e.mask.lock()->matrix = {n, 0, 0, n, 0, 0};
            },
        };
        for (const auto& attack : attacks) {
            victim.removeChildren();
            // Each function is tried on a block with a glow and on a plain one, since the filter
            // may replace the glow but not the block beneath.
            const Clip filtered = addBlock(victim, {-50, -50, 300, 200}, Qt::red, 9);
            filtered.setFilters({Glow{}});
            attack(*filtered.element());
            attack(*addBlock(victim, {-50, -50, 300, 200}, Qt::red, 9).element());
            // A new renderer for each case, so that the bytes counted belong to this case alone.
            Renderer fresh;
            fresh.render(root, {480, 270}, Stage::Quality::Medium);
            // The pointer difference is the function's index in the array and names the one that
            // failed.
            ASSERT_TRUE(hasColor(fresh.picture(), {2, 2}, Qt::green)) << n << " in " << &attack - attacks;
            ASSERT_LT(fresh.cachedBytes(), 128 << 20) << n << " in " << &attack - attacks;
        }
    }
}

TEST_F(RendererTest, ATintThatKeepsChangingNeitherFillsMemoryNorEvictsItsDrawing)
{
    const Clip sky = addBlock(root, {0, 0, 1920, 1080}, Qt::white);
    constexpr int frames = 40; // 80 MB of tints
    for (int frame = 1; frame <= frames; ++frame) {
        // A new colour in each frame, so no earlier tint can be used again.
        sky.tint(QColor(frame, 0, 0));
        render();
    }
    EXPECT_LT(renderer.cachedBytes(), 40 << 20);
    // One raster for the drawing and one for each tint. Had the drawing been dropped to make room
    // for tints, it would have been made again and the count would be higher.
    EXPECT_EQ(renderer.rastersMade(), frames + 1);
}
