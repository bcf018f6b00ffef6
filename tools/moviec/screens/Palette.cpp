#include "moviec/screens/Palette.h"

namespace moviec::screens {

std::vector<Node> shadesOf(const Node& color)
{
    static const QStringList suffixes{"", "-dark", "-light"};
    const QStringList values = wordsOf(color.get("value"));
    const QStringList drawn = color.has("drawn") ? wordsOf(color.get("drawn")) : values;
    if ((values.size() != 1 && values.size() != suffixes.size()) || drawn.size() != values.size())
        color.fail("a colour has one 'value', or three with its dark and its light shade, and is 'drawn' in as many");
    std::vector<Node> shades;
    for (qsizetype index = 0; index < values.size(); ++index) {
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
        for (const Node& shade : shadesOf(color)) {
            const QRgb drawn = QColor(shade.get("drawn")).rgb(), value = QColor(shade.get("value")).rgb();
            for (auto other = paints.cbegin(); other != paints.cend(); ++other)
                if ((other.key() == drawn) != (other.value() == value)) // a recolouring would take one for the other
                    shade.fail(QString("'%1' is drawn like another colour or has its value, but not both")
                                   .arg(shade.get("id")));
            paints[drawn] = value;
        }
    }
    return paints;
}

} // namespace moviec::screens
