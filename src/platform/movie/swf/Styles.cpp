#include "platform/movie/swf/Styles.h"

#include "platform/movie/swf/Records.h"

namespace swf {
namespace {

constexpr std::array spreads{QGradient::PadSpread, QGradient::ReflectSpread, QGradient::RepeatSpread,
                             QGradient::PadSpread};
constexpr std::array caps{Qt::RoundCap, Qt::FlatCap, Qt::SquareCap, Qt::RoundCap};
constexpr int mostStops = 15;

int codeOf(const auto& table, auto value)
{
    return int(std::ranges::find(table, value) - table.begin());
}

Alpha alphaOf(int version)
{
    return version >= 3 ? Alpha::With : Alpha::Without;
}

// Qt keeps one stop a position, so the two of a hard edge are moved a hair apart.
QGradientStops readStops(Input& in, int count, int version)
{
    constexpr double hair = 1e-6;
    QGradientStops stops;
    for (int index = 0; index < count; ++index) {
        const double earliest = stops.isEmpty() ? 0 : stops.last().first + hair;
        const double latest = 1 - (count - 1 - index) * 2 * hair;
        const double position = std::min(std::max(in.u8() / 255.0, earliest), latest);
        stops.append({position, readColor(in, alphaOf(version))});
    }
    return stops;
}

QBrush readGradient(Input& in, int kind, int version)
{
    const QTransform matrix = readMatrix(in);
    const int header = in.u8();
    const QGradientStops stops = readStops(in, header & 0x0f, version);
    const double focus = kind == fill::Focal ? std::clamp(in.s16() / 256.0, -1.0, 1.0) : 0;
    if (stops.isEmpty())
        return {};
    if (!matrix.isInvertible())
        return stops.last().second;

    QGradient gradient = QLinearGradient(-fill::gradientRadius, 0, fill::gradientRadius, 0);
    if (kind != fill::Linear)
        gradient = QRadialGradient(0, 0, fill::gradientRadius, focus * fill::gradientRadius, 0);
    gradient.setSpread(spreads[header >> 6]);
    gradient.setStops(stops);
    QBrush brush(gradient);
    brush.setTransform(matrix);
    return brush;
}

// The file's matrix takes a picture's pixels to twips.
QBrush readPictureFill(Input& in, const Dictionary& dictionary)
{
    const QImage image = dictionary.picture(in.u16());
    const QTransform matrix = readMatrix(in).scale(1 / twipsPerPixel, 1 / twipsPerPixel);
    if (image.isNull() || !matrix.isInvertible())
        return {};
    QBrush brush(image);
    brush.setTransform(matrix);
    return brush;
}

// How far a stop's colour is from what its neighbours alone would give there.
double noticeability(const QGradientStop& before, const QGradientStop& stop, const QGradientStop& after)
{
    const double part = (stop.first - before.first) / (after.first - before.first);
    double sum = 0;
    for (const auto channel : {&QColor::red, &QColor::green, &QColor::blue, &QColor::alpha})
        sum +=
            std::abs(std::lerp((before.second.*channel)(), (after.second.*channel)(), part) - (stop.second.*channel)());
    return sum;
}

QGradientStops thinnedOut(QGradientStops stops)
{
    while (stops.size() > mostStops) {
        std::vector<double> losses;
        for (int index = 1; index + 1 < stops.size(); ++index)
            losses.push_back(noticeability(stops[index - 1], stops[index], stops[index + 1]));
        stops.removeAt(1 + (std::ranges::min_element(losses) - losses.begin()));
    }
    return stops;
}

// From the space in which a gradient's points are given to the shape's.
QTransform gradientSpace(const movie::Path& path)
{
    const QRectF box = path.outline.boundingRect();
    const QTransform toBox(box.width(), 0, 0, box.height(), box.x(), box.y());
    switch (path.fill.gradient()->coordinateMode()) {
    case QGradient::ObjectMode: return path.fill.transform() * toBox;
    case QGradient::ObjectBoundingMode: return toBox * path.fill.transform();
    default: return path.fill.transform();
    }
}

// Every gradient of a file is the same one around the origin, which a matrix lays along `radius`.
void writeGradient(Output& out, fill::Kind kind, const movie::Path& path, QLineF radius)
{
    const double x = radius.dx() / fill::gradientRadius, y = radius.dy() / fill::gradientRadius;
    const QGradientStops stops = thinnedOut(path.fill.gradient()->stops());
    out.u8(kind);
    writeMatrix(out, QTransform(x, y, -y, x, radius.x1(), radius.y1()) * gradientSpace(path));
    out.u8(codeOf(spreads, path.fill.gradient()->spread()) << 6 | int(stops.size()));
    for (const auto& [position, color] : stops) {
        out.u8(rounded(position * 255, 0, 255));
        writeColor(out, color);
    }
}

void writeLinearGradient(Output& out, const movie::Path& path)
{
    const auto& gradient = static_cast<const QLinearGradient&>(*path.fill.gradient());
    writeGradient(out, fill::Linear, path, {(gradient.start() + gradient.finalStop()) / 2, gradient.finalStop()});
}

void writeRadialGradient(Output& out, const movie::Path& path)
{
    const auto& gradient = static_cast<const QRadialGradient&>(*path.fill.gradient());
    const QLineF toFocus(gradient.center(), gradient.focalPoint());
    const int focus = rounded(toFocus.length() / gradient.radius() * 256, 0, 256);
    const QLineF radius = QLineF::fromPolar(gradient.radius(), focus ? toFocus.angle() : 0);
    writeGradient(out, focus ? fill::Focal : fill::Radial, path, radius.translated(gradient.center()));
    if (focus)
        out.u16(focus);
}

QColor oneColorOf(const QBrush& brush)
{
    return brush.gradient() ? brush.gradient()->stops().first().second : brush.color();
}

} // namespace

QBrush readFill(Input& in, int version, const Dictionary& dictionary)
{
    const int kind = in.u8();
    if (kind == fill::Solid)
        return readColor(in, alphaOf(version));
    if (kind == fill::Linear || kind == fill::Radial || kind == fill::Focal)
        return readGradient(in, kind, version);
    if (kind >= fill::TiledPicture && kind <= fill::LastPicture)
        return readPictureFill(in, dictionary);
    throw Refusal{"a fill is of no known kind"};
}

void writeFill(Output& out, const movie::Path& path, const PictureIds& pictureId)
{
    switch (path.fill.style()) {
    case Qt::LinearGradientPattern: return writeLinearGradient(out, path);
    case Qt::RadialGradientPattern: return writeRadialGradient(out, path);
    case Qt::TexturePattern:
        out.u8(fill::TiledPicture);
        out.u16(pictureId(path.fill.textureImage()));
        return writeMatrix(out, path.fill.transform().scale(twipsPerPixel, twipsPerPixel));
    default: out.u8(fill::Solid); return writeColor(out, oneColorOf(path.fill));
    }
}

movie::Stroke readStroke(Input& in, int version, const Dictionary& dictionary)
{
    movie::Stroke stroke;
    const int twips = in.u16();
    stroke.width = twips <= 1 ? 1 : twips / twipsPerPixel; // a hairline is drawn one pixel wide
    if (version < 4) {
        stroke.color = readColor(in, alphaOf(version));
        return stroke;
    }
    stroke.cap = caps[in.bits(2)];
    const quint32 join = in.bits(2);
    const bool hasFill = in.flag();
    in.skip(1); // the other end's cap
    if (join == shape::BevelJoin)
        stroke.join = Qt::BevelJoin;
    if (join == shape::MiterJoin)
        stroke.join = in.u16() / 256.0 == shape::svgMiterLimit ? Qt::SvgMiterJoin : Qt::MiterJoin;
    stroke.color = hasFill ? oneColorOf(readFill(in, version, dictionary)) : readColor(in);
    return stroke;
}

void writeStroke(Output& out, const movie::Stroke& stroke)
{
    const bool pointed = stroke.join == Qt::MiterJoin || stroke.join == Qt::SvgMiterJoin;
    const int join = pointed ? shape::MiterJoin : stroke.join == Qt::BevelJoin ? shape::BevelJoin : shape::RoundJoin;
    const int cap = codeOf(caps, stroke.cap);
    out.u16(rounded(stroke.width * twipsPerPixel, 2, largestWord)); // less would be a hairline
    out.u8(cap << 6 | join << 4);
    out.u8(cap);
    if (pointed)
        out.u16(int(256 * (stroke.join == Qt::SvgMiterJoin ? shape::svgMiterLimit : shape::plainMiterLimit)));
    writeColor(out, stroke.color);
}

} // namespace swf
