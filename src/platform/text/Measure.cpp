/*
 * Maps a format to one of two typefaces, with weight and size brought into range, and measures a
 * text by laying it out.
 */
#include "platform/text/Measure.h"

#include "platform/text/TextLayout.h"

QFont fontOf(const movie::TextFormat& format)
{
    constexpr double largestSize = 500;
    // The script has one face; a bolder or slanted one would be faked.
    const bool script = format.font == u"Kaushan Script";
    QFont font(QStringList{script ? format.font : QStringLiteral("Lato")});
    font.setWeight(QFont::Weight(script ? 400 : std::clamp(format.weight, 400, 900)));
    font.setItalic(format.italic && !script);
    // A size below 1, or one that is no number, becomes 1, as Qt takes no pixel size of 0.
    font.setPixelSize(format.size >= 1 ? qRound(std::min(format.size, largestSize)) : 1);
    font.setHintingPreference(QFont::PreferNoHinting);
    return font;
}

TextMeasure measure(const movie::Text& text)
{
    return TextLayout(text).measured();
}
