/*
 * Turns picture tags and image files into premultiplied 32-bit pictures, and pictures back into
 * tags. Lossless tags are inflated and converted pixel by pixel according to their layout; other
 * data goes through decode(), with separate alpha applied afterwards. In both cases admit() checks
 * the size and charges the budget before memory for the pixels is taken. A picture that came from
 * a JPEG keeps that file, which decides how writePicture() stores it.
 */
#include "platform/movie/swf/Pictures.h"

#include "platform/data/Bytes.h"

#include <QBuffer>
#include <QImageReader>

#include <span>

namespace swf {
namespace {

enum Layout { Palette = 3, FifteenBits = 4, FourBytes = 5 };
constexpr QImage::Format pixelFormat = QImage::Format_ARGB32_Premultiplied;
constexpr qsizetype largestJpegTables = 4096;
constexpr qsizetype mostJpegScans = 64; // each takes as long as a whole picture

std::span<QRgb> pixelsOf(QImage& image)
{
    // Rows of 32-bit pixels have no padding, so the whole image can be seen as one run of width
    // times height pixels.
    return {reinterpret_cast<QRgb*>(image.bits()), size_t(image.sizeInBytes()) / sizeof(QRgb)};
}

// The file's colours are already multiplied by their alpha. One that exceeds it would overflow in blending.
QRgb heldWithin(int alpha, QRgb color)
{
    // With an alpha of 100, a red of 200 becomes 100, while one of 60 stays.
    return qRgba(std::min(qRed(color), alpha), std::min(qGreen(color), alpha), std::min(qBlue(color), alpha), alpha);
}

void admit(QSize size, Budget& budget)
{
    if (size.isEmpty())
        throw Refusal{"a picture is damaged"};
    if (size.width() > limit::pictureSide || size.height() > limit::pictureSide)
        throw Refusal{"a picture is too large"};
    budget.pixels.spend(qint64(size.width()) * size.height());
}

// `expected` is the least that the caller will read. Shorter data is refused here, so the loops
// over the result need no checks of their own; it may be longer.
QByteArray unpack(QByteArrayView packed, qsizetype expected)
{
    constexpr qsizetype slack = 1024;
    // The array borrows the packed bytes without a copy, so they have to outlive the call.
    const auto plain = bytes::inflate(QByteArray::fromRawData(packed.data(), packed.size()), expected + slack);
    if (!plain || plain->size() < expected)
        throw Refusal{"a picture is damaged"};
    return *plain;
}

qsizetype rowLength(int width, int bytesPerPixel)
{
    // Rows are padded to a multiple of four bytes: 5 pixels of one byte take 8, and 3 pixels of
    // two bytes take 8 as well.
    return (qsizetype(width) * bytesPerPixel + 3) / 4 * 4;
}

// The target pixels follow one another without gaps, while `rows` moves on by the padded length.
// It must point to that length times the height.
template <int bytesPerPixel>
void fillPixels(QImage& image, const char* rows, auto colorAt)
{
    const int width = image.width(), height = image.height();
    QRgb* pixel = pixelsOf(image).data();
    for (int y = 0; y < height; ++y, rows += rowLength(width, bytesPerPixel))
        for (int x = 0; x < width; ++x)
            *pixel++ = colorAt(rows + x * bytesPerPixel);
}

void readPalettePixels(Input& in, QImage& image, bool hasAlpha)
{
    // The byte holds one less than the number of colours, so 255 stands for 256.
    const int colors = in.u8() + 1;
    const QByteArray plain =
        unpack(in.rest(), colors * (hasAlpha ? 4 : 3) + rowLength(image.width(), 1) * image.height());
    Input content(plain);
    std::array<QRgb, 256> palette;
    // Pixels may name a colour beyond the table. With 256 entries filled in advance, any byte is a
    // valid index and such a pixel is transparent or black.
    palette.fill(hasAlpha ? 0 : qRgb(0, 0, 0));
    for (QRgb& color : std::span(palette).first(colors)) {
        // Bits are read highest first, so three bytes give 0xRRGGBB. The alpha, if there is one,
        // follows as a byte of its own.
        const QRgb rgb = content.bits(24);
        color = heldWithin(hasAlpha ? content.u8() : 255, rgb);
    }
    fillPixels<1>(image, content.rest().data(), [&](const char* at) { return palette[quint8(*at)]; });
}

void readFifteenBitPixels(Input& in, QImage& image)
{
    const QByteArray plain = unpack(in.rest(), rowLength(image.width(), 2) * image.height());
    fillPixels<2>(image, plain.constData(), [](const char* at) {
        // Widens five bits to eight: 31 becomes 255 and 16 becomes 131. The word's top bit isn't
        // used.
        const auto channel = [&](int shift) { return (qFromBigEndian<quint16>(at) >> shift & 31) * 255 / 31; };
        return qRgb(channel(10), channel(5), channel(0));
    });
}

void readFourBytePixels(Input& in, QImage& image, bool hasAlpha)
{
    const QByteArray plain = unpack(in.rest(), image.sizeInBytes());
    fillPixels<4>(image, plain.constData(), [=](const char* at) {
        const QRgb color = qFromBigEndian<quint32>(at);
        // Without alpha the first byte of a pixel means nothing and is replaced by 255.
        return heldWithin(hasAlpha ? qAlpha(color) : 255, color);
    });
}

// Authoring tools write the tables and the picture as two streams, with an end and a start mark between or before them.
QByteArray asOneStream(QByteArray jpeg)
{
    const QByteArrayView seam("\xff\xd9\xff\xd8"), start("\xff\xd8"), scan("\xff\xda");
    // If another start mark follows, both leading marks go. Otherwise only the end mark does,
    // since the start mark behind it belongs to the picture.
    if (jpeg.startsWith(seam))
        jpeg.remove(0, jpeg.sliced(seam.size()).startsWith(start) ? seam.size() : start.size());
    if (!jpeg.startsWith(start))
        return jpeg;
    for (qsizetype at = start.size(); at + seam.size() <= jpeg.size();) {
        const QByteArrayView segment = QByteArrayView(jpeg).sliced(at);
        if (segment.startsWith(seam))
            return jpeg.remove(at, seam.size());
        // After this mark comes compressed data without segment lengths, so the walk can't
        // continue.
        if (segment.startsWith(scan))
            break;
        // The length counts its own two bytes but not the marker's: a segment with the length 67
        // takes 69 bytes. Even a length of 0 moves on by two, so the loop ends.
        at += 2 + qFromBigEndian<quint16>(segment.data() + 2);
    }
    return jpeg;
}

// The decoder is named, so that no other one ever sees these bytes.
movie::Picture decode(const QByteArray& file, Budget& budget)
{
    // Only the first bytes decide; whatever is neither PNG nor GIF is treated as a JPEG.
    const QByteArray format = file.startsWith("\x89PNG") ? "png" : file.startsWith("GIF8") ? "gif" : "jpeg";
    if (format == "jpeg" && file.count("\xff\xda") > mostJpegScans)
        throw Refusal{"a picture has too many scans"};
    QBuffer buffer;
    buffer.setData(file);
    QImageReader reader(&buffer, format);
    reader.setAutoDetectImageFormat(false);
    // The size comes from the file's header, before any pixel is decoded. If it can't be read it
    // is invalid, which counts as empty and is refused.
    admit(reader.size(), budget);
    QImage image = reader.read();
    if (image.isNull())
        throw Refusal{"a picture is damaged"};
    // Opaque pixels are the same in both formats.
    if (image.format() == QImage::Format_RGB32)
        image.reinterpretAsFormat(pixelFormat);
    // A JPEG's bytes are kept so that writing it again loses no quality.
    return {std::move(image).convertToFormat(pixelFormat), format == "jpeg" ? file : QByteArray()};
}

void applyAlpha(QImage& image, QByteArrayView packed)
{
    // One byte for each pixel, without the row padding of the lossless layouts.
    const QByteArray alphas = unpack(packed, qsizetype(image.width()) * image.height());
    const char* alpha = alphas.constData();
    for (QRgb& pixel : pixelsOf(image))
        pixel = heldWithin(quint8(*alpha++), pixel);
}

void writeLossless(Output& file, Output& body, const QImage& image)
{
    const qsizetype row = rowLength(image.width(), 4);
    QByteArray plain(row * image.height(), Qt::Uninitialized);
    // Big-endian order puts alpha first, then red, green and blue, as readFourBytePixels()
    // expects.
    for (int y = 0; y < image.height(); ++y)
        qToBigEndian<quint32>(image.constScanLine(y), image.width(), plain.data() + y * row);
    body.u8(FourBytes);
    body.u16(image.width());
    body.u16(image.height());
    body.bytes(bytes::deflate(plain));
    file.tag(Tag::DefineBitsLossless2, body);
}

void writeJpeg(Output& file, Output& body, const QImage& image, const QByteArray& jpeg)
{
    const QImage channel = image.convertToFormat(QImage::Format_Alpha8);
    QByteArray alphas;
    // The image pads its rows to four bytes but the file doesn't, so only the width is copied from
    // each.
    for (int y = 0; y < channel.height(); ++y)
        alphas.append(QByteArrayView(channel.constScanLine(y), channel.width()));
    // A fully opaque picture needs no alpha data and goes into the simpler tag.
    if (alphas.count('\xff') == alphas.size()) {
        body.bytes(jpeg);
        return file.tag(Tag::DefineBitsJpeg2, body);
    }
    body.u32(quint32(jpeg.size()));
    body.bytes(jpeg);
    body.bytes(bytes::deflate(alphas));
    file.tag(Tag::DefineBitsJpeg3, body);
}

} // namespace

movie::PicturePtr readLosslessPicture(TagInput& tag, Budget& budget)
{
    const bool hasAlpha = tag.code == Tag::DefineBitsLossless2;
    // The three fields are read in the order they are declared, which is the order in the tag.
    const int layout = tag.body.u8(), width = tag.body.u16(), height = tag.body.u16();
    admit({width, height}, budget);
    QImage image(width, height, pixelFormat);
    if (image.isNull())
        throw Refusal{"there is no memory for a picture"};
    switch (layout) {
    case Palette: readPalettePixels(tag.body, image, hasAlpha); break;
    case FifteenBits: readFifteenBitPixels(tag.body, image); break;
    case FourBytes: readFourBytePixels(tag.body, image, hasAlpha); break;
    default: throw Refusal{"a picture is of no known kind"};
    }
    return std::make_shared<movie::Picture>(movie::Picture{std::move(image)});
}

movie::PicturePtr readJpegPicture(TagInput& tag, QByteArrayView tables, Budget& budget)
{
    Input& in = tag.body;
    QByteArray file;
    // Only this tag shares tables with others; the rest bring their own. Tables above the limit
    // are left out.
    if (tag.code == Tag::DefineBits && tables.size() <= largestJpegTables)
        file.append(tables);
    if (tag.code == Tag::DefineBitsJpeg3 || tag.code == Tag::DefineBitsJpeg4) {
        // The length covers the image file alone; what is left in the tag after it is the packed
        // alpha.
        const quint32 length = in.u32();
        in.skip(tag.code == Tag::DefineBitsJpeg4 ? 2 : 0); // deblocking
        file.append(in.bytes(length));
    } else {
        file.append(in.rest());
    }
    movie::Picture picture = decode(asOneStream(std::move(file)), budget);
    // Alpha is applied to JPEGs only, as `jpeg` is empty for PNG and GIF. Tags without a length
    // field were read to their end and never get here with bytes left.
    if (!in.atEnd() && !picture.jpeg.isEmpty())
        applyAlpha(picture.image, in.rest());
    return std::make_shared<movie::Picture>(std::move(picture));
}

movie::PicturePtr decodePicture(const QByteArray& file, Budget& budget)
{
    return std::make_shared<movie::Picture>(decode(file, budget));
}

void writePicture(Output& file, int id, const movie::Picture& picture)
{
    // Both writers count on this format: writeLossless() copies whole 32-bit pixels out of the
    // rows.
    const QImage image = picture.image.convertToFormat(pixelFormat);
    Output body;
    body.u16(id);
    if (picture.jpeg.isEmpty())
        writeLossless(file, body, image);
    else
        writeJpeg(file, body, image, picture.jpeg);
}

} // namespace swf
