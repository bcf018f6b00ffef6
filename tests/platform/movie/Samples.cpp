/*
 * Builds the movies and file bytes that the tests feed to reader and writer. One half assembles
 * model objects directly, with one shape shared between tracks and one sprite shared between
 * tracks and classes. The other half writes a file tag by tag: small helpers turn hex digits, bit
 * strings and ints into tag bodies, and fileOf() puts header and end around them. Characters refer
 * to each other by number, so their definitions are joined ahead of the timeline that places them.
 */
#include "platform/movie/Samples.h"

#include "platform/data/Bytes.h"

#include <QBuffer>

using namespace movie;

namespace samples {
namespace {

ShapePtr ownShape()
{
    // The ring keeps the path's default odd-even rule, so the rectangle inside the ellipse becomes
    // a hole. The hook is filled by winding, which gives the shape both rules.
    QPainterPath ring, hook;
    ring.addEllipse(0, 0, 40, 30);
    ring.addRect(10, 10, 10, 10);
    hook.setFillRule(Qt::WindingFill);
    hook.addPolygon(QPolygonF({{0, 0}, {20, 5}, {5, 20}}));
    return std::make_shared<Shape>(std::vector<Path>{
        {ring, QRadialGradient(20, 15, 20, 25, 15), Stroke{Qt::black, 2}},
        {hook, QLinearGradient(0, 0, 20, 20), Stroke{Qt::red, 1, Qt::MiterJoin, Qt::FlatCap}},
        {hook, checkers(Qt::white, Qt::blue)},
    });
}

SpritePtr ownSprite()
{
    const ShapePtr shape = ownShape();
    const QImage image = checkers(Qt::green, Qt::transparent);
    // The shift of 10.05 pixels is 201 twips, the twentieths of a pixel in which the format
    // counts, so a file can hold it unrounded.
    const Key turned{3, QTransform(0.5, 0.25, -0.25, -2, 10.05, -7), {{0.5, 1, 0, 0.25}, {-255, 0, 40, 0}}};
    const Key lit{4, {}, {}, {Glow{QColor(1, 2, 3, 4), 8, 9, 1.5}, DropShadow(), ColorMatrix::saturation(0.3f)}};
    // The first track lasts all six frames and masks the two after it. The moving one has a key on
    // each of its frames 2 to 5, the first on the track's own first frame, as soundness::holds
    // demands.
    return std::make_shared<Sprite>(Sprite{
        .frames = 6,
        .tracks = {{shape, "mask", 1, 6, {{1}}, 2},
                   {shape, "moving", 2, 5, {{2}, turned, lit, {5}}},
                   {std::make_shared<Picture>(Picture{image}), "", 6, 6, {{6}}},
                   {std::make_shared<Picture>(Picture{image, encoded(image, "jpeg")}), "photo", 1, 1, {{1}}},
                   {std::make_shared<Text>(Text{{0, 0, 80, 20}, {}, "Hello"}), "名前", 1, 6, {{1}}}},
        .labels = {{"idle", 1}, {"normal", 1}, {"exit", 4}},
        .rules = {{3, {EndRule::GoToAndPlay, 2}}, {5, {EndRule::GoToAndStop, 4}}, {6, {EndRule::Stop}}},
        .className = "Panel",
    });
}

// Two squares of 1 px side by side: a red one, whose edges run clockwise, and a blue one, which lies to the left of its
// edges. They share one edge, the only one with a stroke. Then new styles, and a green triangle.
QByteArray authoredShape()
{
    const QByteArray right = "11 0100 00 010100", left = "11 0100 00 101100";
    const QByteArray down = "11 0100 01 010100", up = "11 0100 01 101100";
    const QByteArray squares = "0 00100 01" + right +                        // red to the right
                               "0 01010 10 1" + down +                       // blue to the left, stroked
                               "0 01010 00 0" + left + up +                  // red alone
                               "0 00111 00110 010100 010100 10 00" + right + // from (20, 20), blue alone
                               up + left + "0 10011 00000 01";               // new styles, the first to the left
    const QByteArray triangle = "11 0100 1 010100 010100" + up + "10 0011 10110 10110 10110 01010" + "0 00000";
    // Squares and triangle are packed separately because the new styles between them are whole
    // bytes, and each call of bits() ends on a byte boundary.
    return tag(22, 1, QRectF(0, 0, 2, 1), hex("02 00ff0000 000000ff 01 0100 101010 21"), bits(squares),
               hex("01 0000ff00 00 10"), bits(triangle));
}

// One glyph: a square of half an em on the baseline.
QByteArray authoredFont()
{
    const QByteArray glyph = bits("0001 0000 0 00010 1 11 1001 00 01000000000 11 1001 01 11000000000"
                                  "11 1001 00 11000000000 11 1001 01 01000000000 0 00000");
    // The two offsets count from the first of them: as 16-bit words they take 4 bytes, so the
    // glyph starts at 4 and ends at 4 plus its size. The cast matters, for body() writes a word
    // only for exactly an int.
    return tag(48, 2, hex("03 00 06"), QString("Arial"), 1, 4, int(4 + glyph.size()), glyph, hex("41"));
}

QByteArray authoredPictures()
{
    const QByteArray jpeg = encoded(checkers(Qt::red, Qt::red), "jpeg");
    // The JPEG is cut at its baseline frame header. Tag 8 gets what comes before, closed by an end
    // marker, and tag 6 a start marker and the rest, so picture 14 is complete only with both. The
    // cut needs an encoder that writes this marker.
    const qsizetype frameHeader = jpeg.indexOf("\xff\xc0");
    return tag(36, 10, hex("03"), 2, 2, hex("01"), bytes::deflate(hex("ff000080 0000ffff  0001 0000 0100 0000"))) +
           tag(20, 11, hex("04"), 1, 1, bytes::deflate(hex("03e0 0000"))) +
           tag(20, 12, hex("05"), 1, 1, bytes::deflate(hex("00 102030"))) + tag(21, 13, hex("ffd9ffd8"), jpeg) +
           tag(8, jpeg.left(frameHeader), hex("ffd9")) + tag(6, 14, hex("ffd8"), jpeg.mid(frameHeader));
}

QByteArray authoredTimeline()
{
    // Two frames end with show and the third with the one that fileOf() appends, so the label
    // stands on the third. Text 3 leaves depth 9 in the second frame, and 99 is a number that
    // nothing defines.
    const QByteArray show = tag(1), blur = hex("01 00000400 00000400 08");
    const QByteArray glow = hex("02 ff0000ff 00000600 00000600 0002 21");
    return tag(26, hex("26"), 5, 1, QTransform::fromTranslate(3, 4), QString("hero")) + //
           tag(26, hex("42"), 2, 1, 6) + tag(4, 3, 9, QTransform()) + tag(12, hex("0700")) + show +
           tag(70, hex("0101"), 5, hex("02"), blur, glow) + tag(5, 3, 9) + place(7, 99) + show + //
           tag(26, hex("03"), 5, 4) + tag(43, QString("last"));
}

} // namespace

Movie ownMovie()
{
    const SpritePtr panel = ownSprite();
    const auto root = std::make_shared<Sprite>(
        Sprite{.tracks = {{panel, "one", 1, 1, {{1}}}, {panel, "two", 1, 1, {{1}}}}, .className = "Document"});
    // A file can hold both fractions exactly: 360.5 pixels are 7210 twips, and 29.5 frames a
    // second are 7552 of the 256ths in which the rate is stored.
    return {{640, 360.5},
            29.5,
            root,
            {{"Panel", panel}, {"Alias", panel}, {"Document", root}},
            {{"beep", hex("fffb9064") + QByteArray(413, 'x')}}};
}

QByteArray authoredFile()
{
    const QByteArray staticText = tag(11, 3, QRectF(), QTransform::fromTranslate(100, 0), hex("01 0a 8d"), 2,
                                      hex("0000ff"), 40, 400, hex("02"), bits("0 0100101100 0 0100101100"), hex("00"));
    const QByteArray field =
        tag(37, 4, QRectF(-2, -2, 50, 20), hex("8d 10"), 2, 240, hex("112233ff"), QString("variable"), QString("Hi"));
    const QByteArray plain = hex("00 00"); // no matrix, no colour
    const QByteArray button =
        tag(34, 5, hex("00"), 0, hex("03"), 1, 1, plain, hex("04"), 3, 1, plain, hex("08"), 1, 2, plain, hex("00"));
    const QByteArray sounds = tag(14, 6, hex("2f 80040000 0000 fffb")) + tag(14, 7, hex("1f 80040000 0000 1234"));
    // A short tag header can state at most 62 bytes, so the tag with 100 needs the long form.
    const QByteArray unknown = tag(82, QByteArray(100, 'x')) + tag(1013, hex("0102"));
    QByteArray exports;
    // Every number gets an export tag of its own, named by its digits. Nothing here defines 8 and
    // 9, so these two exports lead nowhere.
    for (int id = 1; id <= 14; ++id)
        exports += tag(56, 1, id, QString::number(id));
    return fileOf(unknown + authoredShape() + authoredFont() + staticText + field + button + sounds +
                  authoredPictures() + exports + authoredTimeline());
}

Movie movieOf(const Definition& definition)
{
    return {.classes = {{"Only", definition}}};
}

QByteArray uncompressed(const QByteArray& file)
{
    // Version and length in bytes 1 to 7 stay, as the length is that of the uncompressed file in
    // either form. The rest must be a deflated body, for the result of inflate is dereferenced at
    // once.
    return "F" + file.mid(1, 7) + *bytes::inflate(file.mid(8));
}

QImage checkers(QColor light, QColor dark)
{
    QImage image(6, 5, QImage::Format_ARGB32_Premultiplied);
    // Squares of 3 pixels, the lower row cut to 2 by the height: (3, 0) gives 1 and is dark, (3,
    // 3) gives 2 and is light.
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            image.setPixelColor(x, y, (x / 3 + y / 3) % 2 ? dark : light);
    return image;
}

QByteArray encoded(const QImage& image, const char* format)
{
    QBuffer buffer;
    // The image writer opens the buffer itself, so no call to open() is needed.
    image.save(&buffer, format, 100);
    return buffer.data();
}

QByteArray hex(const char* digits)
{
    return QByteArray::fromHex(digits);
}

QByteArray bits(const QByteArray& onesAndZeros)
{
    swf::Output out;
    // The first digit becomes the first bit, and whatever is neither 1 nor a space counts as 0.
    for (const char digit : onesAndZeros)
        if (digit != ' ')
            out.flag(digit == '1');
    return out.content();
}

QByteArray place(int depth, int id, const QTransform& matrix)
{
    return tag(26, hex("06"), depth, id, matrix);
}

QByteArray sprite(int id, const QByteArray& tags)
{
    // The declared frame count stays 1 whatever the tags hold. The script tests go by the show
    // tags instead: one inside the given tags makes two frames with the one added here.
    return tag(39, id, 1, tags, tag(1), tag(0));
}

// 550 by 400 pixels, 12 frames a second.
QByteArray fileOf(const QByteArray& tags)
{
    const QByteArray content = hex("7800055f00000fa000 000c 0100") + tags + tag(1) + tag(0);
    // The 8 covers signature, version and the length itself. As body() writes an int as 16 bits,
    // the length goes out in two halves, the low one first: 70000 becomes 4464 and 1.
    const int length = int(8 + content.size());
    return body(QByteArray("FWS\x09"), length & 0xffff, length >> 16, content).content();
}

} // namespace samples
