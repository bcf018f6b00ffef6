/*
 * Reads the fills and strokes of shapes into Qt's brushes and our strokes, and writes them back.
 * The readers are templates over the number of states, one for a plain shape and two for a
 * morphing one, so both share the code that follows the file's order of fields. Gradient stops are
 * gathered as they come, then put in order and, where light is mixed, split into finer steps
 * before a QGradient gets them. Writing lays the file's one gradient over Qt's line or circle with
 * a matrix and thins the stops out to what the header can count.
 */
#include "platform/movie/swf/Styles.h"

#include "platform/movie/swf/Records.h"

namespace swf {
namespace {

// Two bits of the file choose an entry here and in `caps`, so the fourth repeats the first to give
// code 3 a meaning. codeOf finds the first of the two, so 3 is not written.
constexpr std::array spreads{QGradient::PadSpread, QGradient::ReflectSpread, QGradient::RepeatSpread,
                             QGradient::PadSpread};
constexpr std::array caps{Qt::RoundCap, Qt::FlatCap, Qt::SquareCap, Qt::RoundCap};
// The header of a gradient has four bits for the count.
constexpr int mostStops = 15;
constexpr int mixesLight = 1;
constexpr int keepsBothWidths = 0x06; // however the shape is scaled

int codeOf(const auto& table, auto value)
{
    return int(std::ranges::find(table, value) - table.begin());
}

Alpha alphaOf(int version)
{
    return version >= 3 ? Alpha::With : Alpha::Without;
}

// As a file has them: positions up to 255, in any order.
using Stops = std::vector<std::pair<int, QColor>>;

QColor mixed(const QColor& from, const QColor& to, double part)
{
    const auto channel = [part](float one, float other) { return std::lerp(one, other, float(part)); };
    return QColor::fromRgbF(channel(from.redF(), to.redF()), channel(from.greenF(), to.greenF()),
                            channel(from.blueF(), to.blueF()), channel(from.alphaF(), to.alphaF()));
}

QColor raised(const QColor& color, float power)
{
    return QColor::fromRgbF(std::pow(color.redF(), power), std::pow(color.greenF(), power),
                            std::pow(color.blueF(), power), color.alphaF());
}

// Raising to gamma gives roughly the light of a stored value, and the inverse power leads back.
// Halfway from black to white this gives about 186 of 255, where mixing the stored values gives
// 128. Alpha is mixed as it is.
QColor mixedAsLight(const QColor& from, const QColor& to, double part)
{
    constexpr float gamma = 2.2f;
    return raised(mixed(raised(from, gamma), raised(to, gamma), part), 1 / gamma);
}

// A stop counts only for what the stops before it have left uncovered. Qt keeps one stop a position, so the two of a
// hard edge are moved a hair apart.
QGradientStops inOrder(const Stops& stops, auto mix)
{
    constexpr double hair = 1e-6;
    QGradientStops ordered{{0, stops.front().second}};
    // No stop so far lies beyond this position. It is therefore at least that of the stop before,
    // and less than that of a stop which gets past the check below, so the division there is never
    // by zero.
    int covered = 0;
    const auto append = [&](int position, const QColor& color) {
        const double earliest = ordered.last().first + hair;
        ordered.append({std::min(std::max(position / 255.0, earliest), 1.0), color});
    };
    for (size_t index = 0; index < stops.size(); ++index) {
        const auto& [position, color] = stops[index];
        // For the first stop, `index - 1` wraps around to a huge number, which the comparison with
        // the size turns down.
        const auto isAlsoAt = [&, at = position](size_t other) {
            return other < stops.size() && stops[other].first == at;
        };
        if (position <= covered) {
            // With red, green and blue all at 100, red is appended at 100, green covers 100 to
            // 101, and blue is passed over. The next stop then starts at 101 with a colour mixed
            // from blue.
            if (isAlsoAt(index - 1) && isAlsoAt(index + 1)) { // between the two of an edge: it shows for a step
                append(covered, color);
                append(++covered, color);
            }
            continue;
        }
        const auto& [before, colorBefore] = stops[index > 0 ? index - 1 : 0];
        // The stop before may have been passed over, so the colour is worked out for where the
        // covered part ends. After stops at 0, 200 and 100, one at 255 starts at 200, with 100/155
        // of the way from the third colour to its own.
        const QColor start =
            index > 0 ? mix(colorBefore, color, double(covered - before) / (position - before)) : color;
        if (start != ordered.last().second)
            append(covered, start);
        append(position, color);
        covered = position;
    }
    // The last stop may have been passed over too, as the second of an edge is, yet its colour
    // holds from there to the end.
    if (ordered.last().second != stops.back().second)
        append(covered, stops.back().second);
    return ordered;
}

// Qt mixes the stored values of colours. Where their light is to be mixed, stops in between come close to that.
QGradientStops withStepsOfLight(const QGradientStops& stops)
{
    constexpr int steps = 12;
    QGradientStops all;
    for (int index = 0; index + 1 < stops.size(); ++index) {
        const auto& [begin, from] = stops[index];
        const auto& [end, to] = stops[index + 1];
        // Different positions in a file are at least 1/255 apart, so anything closer is a hair
        // made by inOrder. Steps within it would blur the edge.
        const bool isEdge = end - begin < 1.0 / 255;
        all.append(stops[index]);
        for (int step = 1; step < (isEdge || from == to ? 1 : steps); ++step) {
            // The same part serves position and colour, so each added stop lies on the curve of
            // mixed light. The first is about 0.02 of the way along, the sixth exactly half.
            const double even = double(step) / steps, part = even * even * (3 - 2 * even); // closer at the ends
            all.append({std::lerp(begin, end, part), mixedAsLight(from, to, part)});
        }
    }
    all.append(stops.last());
    return all;
}

// The part of a gradient that one or, if it morphs, two states have of their own.
struct GradientState {
    QTransform matrix;
    Stops stops;
    double focus = 0;
};

QBrush gradientOf(int kind, int header, const GradientState& state, bool isOwnArt)
{
    if (state.stops.empty())
        return {};
    // Qt cannot paint through a matrix that flattens everything, so the last colour fills the
    // whole shape.
    if (!state.matrix.isInvertible())
        return state.stops.back().second;
    QGradient gradient = QLinearGradient(-fill::gradientRadius, 0, fill::gradientRadius, 0);
    if (kind != fill::Linear)
        gradient = QRadialGradient(0, 0, fill::gradientRadius, state.focus * fill::gradientRadius, 0);
    gradient.setSpread(spreads[header >> 6]);
    // By default Qt mixes colours already multiplied by their alpha. This mixes the channels and
    // alpha each on their own.
    if (!isOwnArt)
        gradient.setInterpolationMode(QGradient::ComponentInterpolation);
    const bool isOfLight = (header >> 4 & 3) == mixesLight;
    gradient.setStops(isOfLight ? withStepsOfLight(inOrder(state.stops, mixedAsLight)) : inOrder(state.stops, mixed));
    QBrush brush(gradient);
    brush.setTransform(state.matrix);
    return brush;
}

// `states` follow one another within each of the gradient's parts.
template <size_t count>
std::array<QBrush, count> readGradients(Input& in, int kind, int version, const Dictionary& dictionary)
{
    std::array<GradientState, count> states;
    for (GradientState& state : states)
        state.matrix = readMatrix(in);
    // The top two bits are the spread, the next two the way of mixing, the low four the count of
    // stops. 0x92 is a repeating gradient mixed as light, with two stops.
    const int header = in.u8();
    for (int left = header & 0x0f; left > 0; --left)
        for (GradientState& state : states) {
            const int position = in.u8();
            state.stops.emplace_back(position, readColor(in, alphaOf(version)));
        }
    // The focus is in 256ths of the radius, so 128 lies halfway to the rim.
    for (GradientState& state : states)
        state.focus = kind == fill::Focal ? std::clamp(in.s16() / 256.0, -1.0, 1.0) : 0;
    std::array<QBrush, count> brushes;
    std::ranges::transform(states, brushes.begin(), [&](const GradientState& state) {
        return gradientOf(kind, header, state, dictionary.isOwnArt);
    });
    return brushes;
}

// The file's matrix takes a picture's pixels to twips.
template <size_t count>
std::array<QBrush, count> readPictures(Input& in, const Dictionary& dictionary)
{
    const QImage image = dictionary.picture(in.u16());
    std::array<QBrush, count> brushes;
    for (QBrush& brush : brushes) {
        // The matrix is read even if there is no picture, or whatever follows the fill would be
        // read from the wrong place.
        const QTransform matrix = readMatrix(in).scale(1 / twipsPerPixel, 1 / twipsPerPixel);
        if (image.isNull() || !matrix.isInvertible())
            continue;
        brush = QBrush(image);
        brush.setTransform(matrix);
    }
    return brushes;
}

template <size_t count>
std::array<QBrush, count> readFills(Input& in, int version, const Dictionary& dictionary)
{
    const int kind = in.u8();
    if (kind == fill::Linear || kind == fill::Radial || kind == fill::Focal)
        return readGradients<count>(in, kind, version, dictionary);
    if (kind >= fill::TiledPicture && kind <= fill::LastPicture)
        return readPictures<count>(in, dictionary);
    // The kind tells how long a fill is, so after an unknown one nothing more could be found.
    if (kind != fill::Solid)
        throw Refusal{"a fill is of no known kind"};
    std::array<QBrush, count> brushes;
    for (QBrush& brush : brushes)
        brush = readColor(in, alphaOf(version));
    return brushes;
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
    // The first and last stop are never candidates, which is why the first loss belongs to stop 1.
    // Losses are worked out anew each round, since a removal gives its neighbours new neighbours.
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
    // In Qt's products the left matrix applies first, so the two modes differ in whether the
    // brush's transform works before or after the stretching to the box. In a box 200 by 100 at
    // (10, 20), the point (0.5, 0.5) lands on (110, 70).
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
    // The first matrix turns and scales evenly: the origin goes to the start of `radius`, and the
    // point at gradientRadius on the x axis to its end.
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
    // The file's gradient runs from one side of the origin to the other, so the line starts in the
    // middle. From 0 to 100 in Qt, the origin lies at 50 and the radius is 50.
    writeGradient(out, fill::Linear, path, {(gradient.start() + gradient.finalStop()) / 2, gradient.finalStop()});
}

void writeRadialGradient(Output& out, const movie::Path& path)
{
    const auto& gradient = static_cast<const QRadialGradient&>(*path.fill.gradient());
    const QLineF toFocus(gradient.center(), gradient.focalPoint());
    // The file's focus lies on the x axis, so the gradient is turned until that axis points to
    // Qt's focal point. With a radius of 100 and a focal point 50 away, this is 128; if it rounds
    // to 0, a plain radial gradient is written.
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

// Before the fourth version, a stroke has only a width and a colour.
template <size_t count>
std::array<movie::Stroke, count> readStrokes(Input& in, int version, const Dictionary& dictionary)
{
    movie::Stroke common;
    common.thinnest = dictionary.isOwnArt ? 0 : 1;
    std::array<int, count> twips;
    // The widths of all states come first, then what they share, then their fills or colours.
    for (int& width : twips)
        width = in.u16();
    bool hasFill = false;
    if (version >= 4) {
        common.cap = caps[in.bits(2)];
        const quint32 join = in.bits(2);
        hasFill = in.flag();
        const bool keepsWidth = in.flag(), keepsHeight = in.flag();
        // Only both flags together keep a width from scaling; one alone does not count.
        common.scales = !(keepsWidth && keepsHeight);
        in.skip(1); // the other end's cap
        if (join == shape::BevelJoin)
            common.join = Qt::BevelJoin;
        // The limit tells Qt's two mitered joins apart. writeStroke writes a limit for each, and
        // any but the SVG one is read as the plain join.
        if (join == shape::MiterJoin)
            common.join = in.u16() / 256.0 == shape::svgMiterLimit ? Qt::SvgMiterJoin : Qt::MiterJoin;
    }
    std::array<QBrush, count> fills;
    if (hasFill)
        fills = readFills<count>(in, version, dictionary);
    std::array<movie::Stroke, count> strokes;
    for (size_t index = 0; index < count; ++index) {
        movie::Stroke& stroke = strokes[index] = common;
        // A width of 0 or 1 twip means a line one pixel wide at any scale.
        const bool isHairline = twips[index] <= 1;
        stroke.width = isHairline ? 1 : twips[index] / twipsPerPixel;
        stroke.scales &= !isHairline;
        stroke.fill = fills[index];
        // No colour is stored beside a fill, so one is taken from the fill: the first stop of a
        // gradient, or the brush's own colour.
        stroke.color = hasFill ? oneColorOf(stroke.fill) : readColor(in, alphaOf(version));
    }
    return strokes;
}

} // namespace

QBrush readFill(Input& in, int version, const Dictionary& dictionary)
{
    return readFills<1>(in, version, dictionary)[0];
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

std::array<QBrush, 2> readMorphingFill(Input& in, const Dictionary& dictionary)
{
    return readFills<2>(in, 3, dictionary);
}

movie::Stroke readStroke(Input& in, int version, const Dictionary& dictionary)
{
    return readStrokes<1>(in, version, dictionary)[0];
}

std::array<movie::Stroke, 2> readMorphingStroke(Input& in, bool isExtended, const Dictionary& dictionary)
{
    return readStrokes<2>(in, isExtended ? 4 : 3, dictionary);
}

void writeStroke(Output& out, const movie::Stroke& stroke)
{
    const bool pointed = stroke.join == Qt::MiterJoin || stroke.join == Qt::SvgMiterJoin;
    const int join = pointed ? shape::MiterJoin : stroke.join == Qt::BevelJoin ? shape::BevelJoin : shape::RoundJoin;
    const int cap = codeOf(caps, stroke.cap);
    out.u16(rounded(stroke.width * twipsPerPixel, 2, largestWord)); // less would be a hairline
    // The cap is written twice, here for the start and in the next byte for the end. The bit for a
    // fill stays clear, so a plain colour has to follow.
    out.u8(cap << 6 | join << 4 | (stroke.scales ? 0 : keepsBothWidths));
    out.u8(cap);
    if (pointed)
        out.u16(int(256 * (stroke.join == Qt::SvgMiterJoin ? shape::svgMiterLimit : shape::plainMiterLimit)));
    writeColor(out, stroke.color);
}

} // namespace swf
