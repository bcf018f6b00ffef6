/*
 * Splits a colour into its shades, and builds the table that leads from the colours drawings are
 * painted with to those shown. `paintsOf` runs every colour through `shadesOf`, which checks the
 * hex words, and refuses pairs that would make the shades ambiguous. Words of `drawn` beyond the
 * shades are further tones, shifted by as much as the first shade.
 */
#include "moviec/screens/Palette.h"

namespace moviec::screens {
namespace {

// As far from the value as it was from what the colour is drawn in.
QRgb movedAlong(const QColor& shade, const QColor& drawn, const QColor& value)
{
    // With 100 drawn and 150 shown, an own 120 becomes 170; 230 would become 280 and stops at 255.
    const auto moved = [](int own, int from, int to) { return std::clamp(own + to - from, 0, 255); };
    return qRgb(moved(shade.red(), drawn.red(), value.red()), moved(shade.green(), drawn.green(), value.green()),
                moved(shade.blue(), drawn.blue(), value.blue()));
}

} // namespace

std::vector<Node> shadesOf(const Node& color)
{
    static const QStringList suffixes{"", "-dark", "-light"};
    const QStringList values = wordsOf(color.get("value"));
    const QStringList drawn = color.has("drawn") ? wordsOf(color.get("drawn")) : values;
    if ((values.size() != 1 && values.size() != suffixes.size()) || drawn.size() < values.size())
        color.fail(
            "a colour has one 'value', or three with its dark and its light shade, and each is 'drawn' in another");
    for (const QString& hex : drawn + values)
        if (!hex.startsWith('#') || !QColor(hex).isValid())
            color.fail(QString("'%1' is no colour: write it as #rrggbb").arg(hex));
    std::vector<Node> shades;
    for (qsizetype index = 0; index < values.size(); ++index) {
        // A copy of the whole node, so whatever else the colour holds is passed on to its shades.
        Node& shade = shades.emplace_back(color);
        shade.set("id", color.get("id") + suffixes[index]);
        shade.set("drawn", drawn[index]);
        shade.set("value", values[index]);
    }
    return shades;
}

Paints paintsOf(const Node& palette)
{
    Paints paints;
    for (const Node& color : palette.children) {
        if (color.tag != "color")
            continue;
        const std::vector<Node> shades = shadesOf(color);
        for (const Node& shade : shades) {
            const QRgb drawn = QColor(shade.get("drawn")).rgb(), value = QColor(shade.get("value")).rgb();
            // The same pair may come twice, but one drawn colour with two values, or two drawn
            // colours with one value, fails.
            for (auto other = paints.cbegin(); other != paints.cend(); ++other)
                if ((other.key() == drawn) != (other.value() == value)) // a recolouring would take one for the other
                    shade.fail(QString("'%1' is drawn like another colour or has its value, but not both")
                                   .arg(shade.get("id")));
            paints[drawn] = value;
        }
        for (const QString& further : wordsOf(color.get("drawn")).sliced(qsizetype(shades.size())))
            paints[QColor(further).rgb()] =
                movedAlong(further, QColor(shades[0].get("drawn")), QColor(shades[0].get("value")));
    }
    return paints;
}

} // namespace moviec::screens
