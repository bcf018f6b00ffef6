// A file as authoring tools make them, put together by hand.
#include "platform/movie/Samples.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

using namespace movie;
using namespace samples;

namespace {

struct AuthoredMovie : testing::Test {
    void SetUp() override
    {
        const auto read = swf::read(samples::authoredFile(), "authored.swf");
        ASSERT_TRUE(read) << read.error().toStdString();
        movie = *read;
    }

    template <class Kind>
    const Kind& defined(int id) const
    {
        return *std::get<std::shared_ptr<const Kind>>(movie->classes.at(QString::number(id)));
    }

    MoviePtr movie;
};

TEST_F(AuthoredMovie, HeaderAndMp3SoundsAreRead)
{
    EXPECT_EQ(movie->size, QSizeF(550, 400));
    EXPECT_EQ(movie->frameRate, 12);
    EXPECT_EQ(movie->sounds, (std::map<QString, QByteArray>{{"6", "\xff\xfb"}}));
}

TEST_F(AuthoredMovie, LooseEdgesAreJoinedIntoOutlines)
{
    const std::vector<Path>& paths = defined<Shape>(1).paths;
    ASSERT_EQ(paths.size(), 5);
    for (const int index : {0, 1}) {
        const QList<QPolygonF> loops = paths[index * 2].outline.toSubpathPolygons();
        ASSERT_EQ(loops.size(), 1);
        EXPECT_TRUE(loops[0].isClosed());
        EXPECT_EQ(loops[0].size(), 5);
        EXPECT_EQ(loops[0].boundingRect(), QRectF(index, 0, 1, 1));
        EXPECT_EQ(paths[index * 2].fill, QBrush(index == 0 ? Qt::red : Qt::blue));
    }
    EXPECT_EQ(paths[1].outline.boundingRect(), QRectF(1, 0, 0, 1)) << "the red one goes on under the blue one";
    EXPECT_EQ(paths[1].stroke.value().fill, QBrush(Qt::red));
    EXPECT_EQ(paths[3].outline.boundingRect(), QRectF(1, 0, 0, 1));
    EXPECT_EQ(paths[3].stroke.value().width, 1) << "a hairline";
    EXPECT_EQ(paths[4].fill, QBrush(Qt::green));
    EXPECT_EQ(paths[4].outline.boundingRect(), QRectF(0, -0.25, 1, 1.25));
}

TEST_F(AuthoredMovie, TextsUseTheirFont)
{
    const Shape& letters = defined<Shape>(3);
    EXPECT_EQ(letters.bounds, QRectF(102, -10, 25, 10));
    EXPECT_EQ(letters.paths.at(0).fill, QBrush(Qt::blue));

    const Text& field = defined<Text>(4);
    EXPECT_EQ(field.format, (TextFormat{"Arial", 700, true, 12, QColor(0x11, 0x22, 0x33)}));
    EXPECT_EQ(field.text, "Hi");
    EXPECT_FALSE(field.input || field.selectable);
    ASSERT_EQ(field.typefaces.size(), 1);
    const Typeface::Letter& letter = field.typefaces[0]->letters.at(0);
    EXPECT_EQ(letter.code, u'A');
    EXPECT_EQ(letter.outline.boundingRect(), QRectF(0, -0.5, 0.5, 0.5));
}

TEST_F(AuthoredMovie, EveryKindOfPictureIsDecoded)
{
    const std::tuple<int, QPoint, QRgb> cases[] = {
        {10, {0, 0}, 0x80800000}, // from a palette, with more red than its alpha allows
        {10, {0, 1}, 0xff0000ff}, // rows are padded
        {11, {0, 0}, 0xff00ff00}, // fifteen bits
        {12, {0, 0}, 0xff102030}, // the first of four bytes is no alpha
        {13, {0, 0}, 0xfffe0000}, // a JPEG with marks before its start
        {14, {0, 0}, 0xfffe0000}, // a JPEG with shared tables
    };
    for (const auto& [id, point, pixel] : cases)
        EXPECT_EQ(defined<Picture>(id).image.pixel(point), pixel) << id;
}

TEST_F(AuthoredMovie, AButtonIsAClipThatRestsOnItsStates)
{
    const Sprite& button = defined<Sprite>(5);
    EXPECT_EQ(button.labels.at(2).name, "down");
    EXPECT_EQ(button.rules.size(), 3);
    std::vector<std::tuple<int, int, float>> parts;
    for (const Track& track : button.tracks)
        parts.emplace_back(track.first, track.last, track.keys.at(0).color.multiplier[3]);
    EXPECT_EQ(parts, (decltype(parts){{1, 2, 1}, {3, 3, 1}, {1, 3, 0}}));
}

TEST_F(AuthoredMovie, CommandsBecomeTracksInTheOrderOfTheirDepths)
{
    const Sprite& root = *movie->root;
    std::vector<std::tuple<QString, int, int, int>> tracks;
    for (const Track& track : root.tracks)
        tracks.emplace_back(track.name, track.first, track.last, track.masks);
    ASSERT_EQ(tracks, (decltype(tracks){{"", 1, 3, 2}, {"hero", 1, 2, 0}, {"hero", 3, 3, 0}, {"", 1, 1, 0}}));
    EXPECT_EQ(root.labels.at(0).frame, 3);

    const Track& replacement = root.tracks[2];
    EXPECT_EQ(replacement.definition, movie->classes.at("4"));
    EXPECT_EQ(replacement.keys.at(0).matrix, QTransform::fromTranslate(3, 4));
    EXPECT_EQ(replacement.keys.at(0).filters, (Filters{Blur(), Glow()}));
}

QByteArray square(const char* right, const char* down, const char* left, const char* up)
{
    return QByteArray("11 0101 00") + right + "11 0101 01" + down + "11 0101 00" + left + "11 0101 01" + up + "0 00000";
}

TEST(AuthoredPlacement, TellsHowAnElementMixesAndWhetherItShows)
{
    const QByteArray first = tag(70, hex("0662"), 1, 1, QTransform(), hex("08 00 112233ff"));
    const QByteArray later = tag(70, hex("0120"), 1, hex("01"));
    const auto read = swf::read(fileOf(sprite(1, {}) + first + tag(1) + later), "placed.swf");
    ASSERT_TRUE(read) << read.error().toStdString();
    const std::vector<Key>& keys = (*read)->root->tracks.at(0).keys;
    ASSERT_EQ(keys.size(), 2);
    EXPECT_EQ(keys[0].blend, Blend::Add);
    EXPECT_FALSE(keys[0].visible);
    EXPECT_EQ(keys[0].ground, 0xff112233);
    EXPECT_TRUE(keys[1].visible);
    EXPECT_EQ(keys[1].blend, Blend::Add);
}

// A square of 1 px that becomes one of 2 px, and turns from black to red.
TEST(AuthoredPlacement, AMorphingShapeHasAStateForEachRatio)
{
    const QByteArray start = hex("01 00 000000ff ff0000ff 00 10") +
                             bits("0 00101 00001 0 0 1" + square("0010100", "0010100", "1101100", "1101100"));
    const QByteArray end = hex("00") + bits("0 00001 00001 0 0" + square("0101000", "0101000", "1011000", "1011000"));
    const QByteArray morph = tag(46, 1, QRectF(), QRectF(), int(start.size()), 0, start, end);
    const QByteArray placements = tag(26, hex("12"), 1, 1, 0x8000) + tag(1) + tag(26, hex("11"), 1, 0xffff);
    const auto read = swf::read(fileOf(morph + placements), "morph.swf");
    ASSERT_TRUE(read) << read.error().toStdString();
    const std::vector<Key>& keys = (*read)->root->tracks.at(0).keys;
    ASSERT_EQ(keys.size(), 2);
    EXPECT_EQ(keys[0].shape->bounds, QRectF(0, 0, 1.5, 1.5));
    EXPECT_EQ(keys[0].shape->paths.at(0).fill, QBrush(QColor(128, 0, 0)));
    EXPECT_EQ(keys[1].shape->bounds, QRectF(0, 0, 2, 2));
}

} // namespace
