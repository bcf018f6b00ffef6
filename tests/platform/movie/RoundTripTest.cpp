// What is written comes back.
#include "platform/ErrorLog.h"
#include "platform/movie/Samples.h"
#include "support/Printers.h"

#include <QPainter>
#include <gmock/gmock.h>

using namespace movie;
using namespace samples;

namespace {

MoviePtr roundTrip(const Movie& movie)
{
    const auto read = swf::read(swf::write(movie, swf::Mark::With), "sample.swf");
    if (!read)
        throw std::runtime_error(read.error().toStdString());
    return *read;
}

template <class Kind>
Kind roundTrip(const Kind& definition)
{
    using Pointer = std::shared_ptr<const Kind>;
    return *std::get<Pointer>(roundTrip(movieOf(std::make_shared<const Kind>(definition)))->classes.at("Only"));
}

QImage drawn(const Shape& shape)
{
    QImage image(100, 100, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::white);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    for (const auto& [outline, fill, stroke] : shape.paths) {
        painter.fillPath(outline, fill);
        if (stroke)
            painter.strokePath(outline, QPen(stroke->color, stroke->width, Qt::SolidLine, stroke->cap, stroke->join));
    }
    return image;
}

int largestDifference(const QImage& one, const QImage& other)
{
    int largest = 0;
    for (qsizetype index = 0; index < one.sizeInBytes(); ++index)
        largest = std::max(largest, std::abs(one.constBits()[index] - other.constBits()[index]));
    return largest;
}

QPainterPath polygons(std::initializer_list<QList<QPointF>> all, Qt::FillRule rule = Qt::OddEvenFill)
{
    QPainterPath path;
    path.setFillRule(rule);
    for (const auto& corners : all)
        path.addPolygon(corners);
    return path;
}

QBrush turned(QBrush brush)
{
    brush.setTransform(QTransform().translate(20, -10).rotate(30).scale(1.5, 0.75));
    return brush;
}

QGradient shaded(QGradient gradient, QGradient::Spread spread = QGradient::PadSpread,
                 QGradient::CoordinateMode mode = QGradient::LogicalMode)
{
    gradient.setStops({{0, Qt::red}, {0.4, QColor(0, 255, 0, 100)}, {1, Qt::blue}});
    gradient.setSpread(spread);
    gradient.setCoordinateMode(mode);
    return gradient;
}

QGradient ofManyStops()
{
    QLinearGradient gradient(0, 0, 100, 0);
    for (int stop = 0; stop <= 30; ++stop)
        gradient.setColorAt(stop / 30.0, QColor(stop == 17 ? 100 : 0, stop * 8, 0));
    return gradient;
}

TEST(MovieRoundTrip, ShapesLookTheSameAndKeepTheirPaths)
{
    const QList<QPointF> square{{10, 10}, {90, 10}, {90, 90}, {10, 90}, {10, 10}};
    const QList<QPointF> inner{{30, 30}, {70, 30}, {70, 70}, {30, 70}, {30, 30}};
    const QList<QPointF> hook{{20, 20}, {80, 35}, {25, 60}};
    const QPainterPath box = polygons({square});
    const Stroke thick{QColor(0, 0, 0, 200), 9};
    const std::pair<const char*, std::vector<Path>> cases[] = {
        {"nothing", {}},
        {"only bounds", {{box}}},
        {"a hole", {{polygons({square, inner}), Qt::red, thick}}},
        {"no hole", {{polygons({square, inner}, Qt::WindingFill), Qt::red}}},
        {"both rules", {{polygons({square, inner}, Qt::WindingFill), Qt::red}, {polygons({square, inner}), Qt::blue}}},
        {"a fill over a stroke", {{polygons({inner}), {}, thick}, {polygons({hook}), Qt::green}}},
        {"open and closed", {{polygons({hook, inner, {{25, 60}, {90, 90}, {5, 90}}}), Qt::yellow, thick}}},
        {"pointed", {{polygons({hook}), {}, Stroke{Qt::black, 9, Qt::MiterJoin, Qt::SquareCap}}}},
        {"pointed as in SVG", {{polygons({hook}), {}, Stroke{Qt::black, 9, Qt::SvgMiterJoin, Qt::FlatCap}}}},
        {"bevelled", {{box, Qt::red, Stroke{Qt::black, 9, Qt::BevelJoin}}}},
        {"a dot", {{polygons({{{50, 50}, {50.01, 50}}}), {}, thick}}},
        {"edges longer than a field", {{polygons({{{-9000, -9000}, {9000, 9000}, {-9000, 9000}}}), Qt::red}}},
        {"linear", {{box, turned(shaded(QLinearGradient(10, 20, 40, 35), QGradient::ReflectSpread))}}},
        {"radial", {{box, turned(shaded(QRadialGradient(40, 40, 35)))}}},
        {"focal", {{box, shaded(QRadialGradient(50, 50, 40, 40, 30))}}},
        {"by its box", {{box, shaded(QLinearGradient(0, 0, 0, 1), QGradient::PadSpread, QGradient::ObjectMode)}}},
        {"more stops than fit", {{box, ofManyStops()}}},
        {"a picture", {{box, turned(checkers(Qt::red, QColor(0, 0, 255, 128)))}}},
    };
    for (const auto& [name, paths] : cases) {
        SCOPED_TRACE(name);
        const Shape shape(paths), back = roundTrip(shape);
        EXPECT_EQ(back.paths.size(), paths.size());
        EXPECT_LE(largestDifference(drawn(shape), drawn(back)), 16);
        EXPECT_NEAR(back.bounds.width(), shape.bounds.width(), 0.05);
    }
}

TEST(MovieRoundTrip, CurvesStayWithinATenthOfAPixel)
{
    for (const double size : {3.0, 80.0, 20'000.0}) {
        // Its x grows evenly, so the true y is known at every x.
        QPainterPath wave;
        wave.cubicTo(size / 3, size / 3, size * 2 / 3, -size / 3, size, 0);
        const QPainterPath back = roundTrip(Shape({{wave, {}, Stroke{Qt::black}}})).paths.at(0).outline;
        const QPolygonF points = back.toSubpathPolygons(QTransform::fromScale(8, 8)).at(0);
        EXPECT_EQ(points.last() / 8, QPointF(size, 0));
        for (const QPointF point : points) {
            const double t = point.x() / 8 / size;
            ASSERT_NEAR(point.y() / 8, size * t * (1 - t) * (1 - 2 * t), 0.1) << size;
        }
    }
}

TEST(MovieRoundTrip, PicturesKeepTheirPixelsOrTheirJpeg)
{
    const QImage image = checkers(QColor(200, 100, 50, 128), Qt::blue);
    EXPECT_EQ(roundTrip(Picture{image}).image, image);

    for (const int alpha : {255, 128}) {
        const QImage flat = checkers(QColor(200, 100, 50, alpha), QColor(200, 100, 50, alpha));
        const QByteArray jpeg = encoded(flat, "jpeg");
        const Picture back = roundTrip(Picture{flat, jpeg});
        EXPECT_EQ(back.jpeg, jpeg);
        ASSERT_EQ(back.image.format(), flat.format());
        EXPECT_LE(largestDifference(back.image, flat), 3) << alpha;
    }
}

TEST(MovieRoundTrip, TextsKeepEverySetting)
{
    const std::array switches{&Text::html,  &Text::multiline, &Text::wrap,   &Text::autoSize, &Text::selectable,
                              &Text::input, &Text::password,  &Text::middle, &Text::shrinks};
    for (const auto set : switches) {
        Text text{{-2, 3.5, 200, 40}, {"Kaushan Script", 900, true, 21.5, QColor(1, 2, 3, 4), Qt::AlignHCenter, -3}};
        text.text = "Kōga <b>\n忍";
        text.hint = "Name";
        text.maxChars = 12;
        text.*set = true;
        const Text back = roundTrip(text);
        EXPECT_EQ(std::tie(back.box, back.format, back.text, back.hint, back.maxChars),
                  std::tie(text.box, text.format, text.text, text.hint, text.maxChars));
        for (const auto other : switches)
            EXPECT_EQ(back.*other, other == set);
    }
}

TEST(MovieRoundTrip, TimelinesKeepTracksKeysLabelsAndRules)
{
    const Sprite sprite = *std::get<SpritePtr>(ownMovie().classes.at("Panel")), back = roundTrip(sprite);
    EXPECT_EQ(std::tie(back.frames, back.rules, back.className),
              std::tie(sprite.frames, sprite.rules, sprite.className));
    EXPECT_TRUE(std::ranges::equal(back.labels, sprite.labels, [](const Label& one, const Label& other) {
        return one.name == other.name && one.frame == other.frame;
    }));
    ASSERT_EQ(back.tracks.size(), sprite.tracks.size());
    for (size_t index = 0; index < back.tracks.size(); ++index) {
        const Track &is = back.tracks[index], &was = sprite.tracks[index];
        SCOPED_TRACE(index);
        EXPECT_EQ(std::tuple(is.name, is.first, is.last, is.masks, is.definition.index()),
                  std::tuple(was.name, was.first, was.last, was.masks, was.definition.index()));
        EXPECT_TRUE(std::ranges::equal(is.keys, was.keys, [](const Key& one, const Key& other) {
            return std::tie(one.frame, one.matrix, one.color, one.filters) ==
                   std::tie(other.frame, other.matrix, other.color, other.filters);
        }));
    }
}

TEST(MovieRoundTrip, ExportsAndSharingSurviveAndTheBytesAreAlwaysTheSame)
{
    const Movie movie = ownMovie();
    const MoviePtr back = roundTrip(movie);
    EXPECT_EQ(std::tie(back->size, back->frameRate, back->sounds), std::tie(movie.size, movie.frameRate, movie.sounds));
    const Definition panel = back->root->tracks.at(0).definition;
    EXPECT_EQ(back->root->tracks.at(1).definition, panel);
    EXPECT_EQ(back->classes,
              (std::map<QString, Definition>{{"Alias", panel}, {"Document", back->root}, {"Panel", panel}}));
    EXPECT_EQ(std::get<SpritePtr>(panel)->className, "Panel");
    EXPECT_EQ(swf::write(movie), swf::write(ownMovie()));
}

TEST(MovieRoundTrip, WhatTheFormatCannotHoldIsAnErrorAndNoFile)
{
    ErrorLog log;
    EXPECT_TRUE(swf::write(movieOf(std::make_shared<Sprite>(Sprite{.frames = 70'000}))).isEmpty());
    EXPECT_EQ(log.take().size(), 1);
}

} // namespace
