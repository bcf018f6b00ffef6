/*
 * Turns the letter outlines of a movie's typeface into a TrueType font in memory and registers it
 * with Qt, so that a text can be set in it by family name. ownFamily chooses the face; familyOf
 * answers from its cache or has trueType build the file, for which glyphOf draws each letter by
 * way of Contours. The cache is shared by the whole process and guarded by a mutex. Outlines,
 * widths and code map must list the letters in the same order, since a glyph is known by its
 * position alone.
 */
#include "platform/text/Typefaces.h"

#include <QFontDatabase>
#include <QMutex>
#include <QtEndian>

namespace {

// Writes the numbers of a TrueType file, which are all big-endian.
class Table {
public:
    // Keeps the low byte only, so u16 and u32 write negative numbers in two's complement: u16(-2)
    // gives FF FE.
    Table& u8(int value)
    {
        written.append(char(value));
        return *this;
    }
    Table& u16(int value) { return u8(value >> 8).u8(value); }
    Table& u32(quint32 value) { return u16(int(value >> 16)).u16(int(value & 0xffff)); }
    Table& zeros(int count)
    {
        written.append(count, '\0');
        return *this;
    }
    Table& bytes(const QByteArray& some)
    {
        written.append(some);
        return *this;
    }
    int size() const { return int(written.size()); }
    operator const QByteArray&() const { return written; }

private:
    QByteArray written;
};

constexpr int unitsPerEm = 2048;
// Keeps the difference of two coordinates within 32,000, which glyphOf has to write as a signed
// 16-bit number.
constexpr int largestUnit = 16'000;
// One glyph more is added for missing letters, and the total must still fit in 16 bits.
constexpr int mostLetters = 0xfff0;

int toUnits(double ems)
{
    return qRound(qBound(-double(largestUnit), ems * unitsPerEm, double(largestUnit)));
}

// Both formats know straight lines and quadratic curves. TrueType counts upwards.
struct Contours {
    // The index of the last point of each contour.
    std::vector<int> ends;
    std::vector<std::pair<QPoint, bool>> points; // and whether the line passes through them
    QRect box;

    explicit Contours(const QPainterPath& outline)
    {
        for (int index = 0; index < outline.elementCount(); ++index) {
            const QPainterPath::Element element = outline.elementAt(index);
            if (element.isMoveTo()) {
                finish();
                add(element, true);
            } else if (element.isLineTo()) {
                add(element, true);
            } else if (element.isCurveTo()) { // a quadratic one that Qt has raised to a cubic
                const QPointF from = outline.elementAt(index - 1), first = element;
                // Raising put the first control point two thirds of the way to the quadratic one,
                // so one and a half times that way leads back to it: 0 and 20 give 30.
                add(from + (first - from) * 1.5, false);
                add(outline.elementAt(index + 2), true);
                index += 2;
            }
        }
        finish();
    }

private:
    void add(QPointF point, bool isOnLine)
    {
        const QPoint place(toUnits(point.x()), toUnits(-point.y()));
        // With a size of one unit, right() and bottom() are the greatest coordinates themselves; a
        // box without size would be ignored by the union.
        box |= QRect(place, QSize(1, 1));
        points.emplace_back(place, isOnLine);
    }

    void finish()
    {
        // Before the first contour this finds no points and adds nothing. A square that returns to
        // its start has five points; the last is dropped, so its end is index 3.
        const int begin = ends.empty() ? 0 : ends.back() + 1;
        if (int(points.size()) > begin + 1 && points.back() == points[begin])
            points.pop_back(); // contours close by themselves
        if (int(points.size()) > begin)
            ends.push_back(int(points.size()) - 1);
    }
};

QByteArray glyphOf(const QPainterPath& outline)
{
    constexpr size_t mostPoints = 0x7fff;
    const Contours contours(outline);
    // Without bytes a letter keeps its width but shows nothing, as a space does.
    if (contours.points.empty() || contours.points.size() > mostPoints)
        return {};
    const auto& [ends, points, box] = contours;
    Table glyph;
    // Since add turned y round, the top of the box is its lowest y, which the format wants before
    // the highest.
    glyph.u16(int(ends.size())).u16(box.left()).u16(box.top()).u16(box.right()).u16(box.bottom());
    for (const int end : ends)
        glyph.u16(end);
    glyph.u16(0); // no instructions
    // As the other flag bits are clear, every coordinate is a 16-bit step from the point before,
    // the first one from 0.
    for (const auto& [place, isOnLine] : points)
        glyph.u8(isOnLine);
    for (int former = 0; const auto& [place, isOnLine] : points)
        glyph.u16(place.x() - std::exchange(former, place.x()));
    for (int former = 0; const auto& [place, isOnLine] : points)
        glyph.u16(place.y() - std::exchange(former, place.y()));
    return glyph.zeros((4 - glyph.size() % 4) % 4);
}

// The first glyph stands for what is missing.
QByteArray codeMap(const std::vector<movie::Typeface::Letter>& letters, int count)
{
    Table map;
    map.u16(0).u16(1).u16(3).u16(10).u32(12);
    // Each letter is a group of its own, 12 bytes after a head of 16, so two letters take 40. The
    // format expects ascending codes, and the letters are written in the order they come.
    map.u16(12).u16(0).u32(16 + 12 * count).u32(0).u32(count);
    for (int index = 0; index < count; ++index)
        map.u32(letters[index].code).u32(letters[index].code).u32(index + 1);
    return map;
}

QByteArray nameTable(const QString& family)
{
    constexpr int familyName = 1, styleName = 2, fullName = 4, postScriptName = 6;
    const std::pair<int, QString> names[] = {
        {familyName, family}, {styleName, "Regular"}, {fullName, family}, {postScriptName, family}};
    Table table, texts;
    table.u16(0).u16(int(std::size(names))).u16(6 + 12 * int(std::size(names)));
    for (const auto& [id, name] : names) {
        // Length and offset are in bytes, two for each UTF-16 unit. The offset counts from the
        // start of the texts, so it is read before this name is appended.
        table.u16(3).u16(1).u16(0x409).u16(id).u16(int(name.size()) * 2).u16(texts.size());
        for (const QChar letter : name)
            texts.u16(letter.unicode());
    }
    return table.bytes(texts);
}

QByteArray trueType(const movie::Typeface& face, const QString& family)
{
    const int count = std::min(int(face.letters.size()), mostLetters);
    const int ascent = toUnits(face.ascent), descent = toUnits(face.descent);
    Table glyphs, places, widths;
    // Glyph n lies between entries n and n + 1. Two equal entries make the first glyph empty; each
    // letter then adds only its end.
    places.u32(0).u32(0);
    widths.u16(unitsPerEm / 2).u16(0);
    for (int index = 0; index < count; ++index) {
        const QByteArray glyph = glyphOf(face.letters[index].outline);
        glyphs.bytes(glyph);
        places.u32(quint32(glyphs.size()));
        widths.u16(std::max(0, toUnits(face.letters[index].advance)));
        widths.u16(glyph.isEmpty() ? 0
                                   : qFromBigEndian<qint16>(glyph.constData() + 2)); // its left edge stays where it is
    }
    Table head, lines, most, system, script;
    head.u32(0x10000).u32(0x10000).u32(0).u32(0x5f0f3cf5).u16(0).u16(unitsPerEm).zeros(16);
    // The box is the widest that toUnits allows, so it holds every glyph. The last 1 announces
    // 32-bit offsets, as `places` has them.
    head.u16(-largestUnit).u16(-largestUnit).u16(largestUnit).u16(largestUnit).u16(0).u16(8).u16(2).u16(1).u16(0);
    lines.u32(0x10000).u16(ascent).u16(-descent).u16(0).u16(largestUnit).zeros(22);
    lines.u16(count + 1);
    most.u32(0x10000).u16(count + 1).u16(0x7fff).u16(0x7fff).u16(0).u16(0).u16(2).zeros(16);
    // Bold and italic faces are declared regular too: ownFamily has made that choice already, and
    // the family has no other face.
    system.u16(1).u16(unitsPerEm / 2).u16(400).u16(5).zeros(54).u16(0x40).u16(0).u16(0xffff);
    system.u16(ascent).u16(-descent).u16(0).u16(std::max(0, ascent)).u16(std::max(0, descent)).zeros(8);
    script.u32(0x30000).zeros(28);

    const std::pair<const char*, QByteArray> tables[] = {{"OS/2", system},
                                                         {"cmap", codeMap(face.letters, count)},
                                                         {"glyf", glyphs},
                                                         {"head", head},
                                                         {"hhea", lines},
                                                         {"hmtx", widths},
                                                         {"loca", places},
                                                         {"maxp", most},
                                                         {"name", nameTable(family)},
                                                         {"post", script}};
    // Ten tables give a power of 8, and so the search numbers 128, 3 and 32.
    const int tableCount = int(std::size(tables)), power = int(std::bit_floor(unsigned(tableCount)));
    Table file, content;
    file.u32(0x10000).u16(tableCount).u16(power * 16).u16(std::countr_zero(unsigned(power)));
    file.u16((tableCount - power) * 16);
    for (const auto& [tag, table] : tables) {
        // The entry gives the bare length, while the padding keeps every table at a multiple of
        // four; the first starts at 12 + 16 * 10 = 172.
        file.bytes(tag).u32(0).u32(quint32(12 + 16 * tableCount + content.size())).u32(quint32(table.size()));
        content.bytes(table).zeros((4 - int(table.size()) % 4) % 4);
    }
    return file.bytes(content);
}

// A typeface becomes a font when a text is first set in it, and stays one.
QString familyOf(const movie::Typeface& face)
{
    constexpr size_t mostFaces = 500;
    static QMutex mutex;
    static std::map<quint64, QString> families;
    // Held while the font is built as well, so two threads can't load the same face twice.
    const QMutexLocker locker(&mutex);
    if (const auto known = families.find(face.serial); known != families.end())
        return known->second;
    // Faces that are already known still get their answer beyond this limit.
    if (families.size() >= mostFaces)
        return {};
    const QString name = QString("Movie %1").arg(face.serial);
    const bool isLoaded = QFontDatabase::addApplicationFontFromData(trueType(face, name)) >= 0;
    // A failure is remembered as an empty name, so it is not tried again.
    return families[face.serial] = isLoaded ? name : QString();
}

} // namespace

QString ownFamily(const movie::Text& text, const movie::TextFormat& format)
{
    const movie::Typeface* best = nullptr;
    const auto suits = [&](const movie::Typeface& face) {
        // Counts the matches, 0 to 2: for an upright format of weight 700, a bold italic face gets
        // 1 and a bold upright one 2.
        return (face.bold == (format.weight >= 600)) + (face.italic == format.italic);
    };
    // The first of equals stays, and a face of the right name is taken even if neither trait
    // matches.
    for (const movie::TypefacePtr& face : text.typefaces)
        if (face->name.compare(format.font, Qt::CaseInsensitive) == 0 && (!best || suits(*face) > suits(*best)))
            best = face.get();
    return best ? familyOf(*best) : QString();
}
