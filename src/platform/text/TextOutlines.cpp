// A laid-out text as outlines. Drawn like any other shape, it is sharp at every scale and the same on every thread.
#include "platform/text/TextLayout.h"

#include <QGlyphRun>
#include <QHash>
#include <QRawFont>

namespace {

using Alphabet = QHash<quint32, QPainterPath>;

Alphabet& alphabetOf(const QRawFont& font)
{
    constexpr int mostAlphabets = 200;
    thread_local QHash<QString, Alphabet> alphabets;
    if (alphabets.size() > mostAlphabets)
        alphabets.clear();
    return alphabets[font.familyName() + font.styleName() + QString::number(font.pixelSize())];
}

void addLetters(QPainterPath& outline, const QGlyphRun& run, QPointF origin, const QRectF& view)
{
    const QRawFont font = run.rawFont();
    const QList<quint32> glyphs = run.glyphIndexes();
    const QList<QPointF> positions = run.positions();
    const double reach = 2 * font.pixelSize();
    Alphabet& alphabet = alphabetOf(font);
    for (qsizetype index = 0; index < glyphs.size(); ++index) {
        const QPointF place = origin + positions[index];
        if (place.x() < view.left() - reach || place.x() > view.right() + reach)
            continue;
        auto letter = alphabet.find(glyphs[index]);
        if (letter == alphabet.end())
            letter = alphabet.insert(glyphs[index], font.pathForGlyph(glyphs[index]));
        outline.addPath(letter->translated(place));
    }
}

QRectF stretchOf(const QTextLine& line, const QRectF& rect, int from, int to)
{
    const QPointF topLeft(rect.left() + line.cursorToX(from), rect.top());
    return QRectF(topLeft, QPointF(rect.left() + line.cursorToX(to), rect.bottom())).normalized();
}

bool isNear(const QRectF& line, const QRectF& view)
{
    return line.bottom() >= view.top() - line.height() && line.top() <= view.bottom() + line.height();
}

} // namespace

std::vector<movie::Path> TextLayout::letters(const QRectF& view) const
{
    std::vector<movie::Path> paths;
    for (const Line& line : lines) {
        if (!isNear(line.rect, view) || line.text.textLength() == 0)
            continue;
        const size_t last = content.spanAt(line.text.textStart() + line.text.textLength() - 1);
        for (size_t span = content.spanAt(line.text.textStart()); span <= last; ++span)
            if (QPainterPath outline = outlineOf(line, span, view); !outline.isEmpty())
                paths.push_back({std::move(outline), content.spans[span].style.format.color});
    }
    return paths;
}

QPainterPath TextLayout::outlineOf(const Line& line, size_t span, const QRectF& view) const
{
    const int from = std::max(content.spans[span].start, line.text.textStart());
    const int to = std::min(endOf(span), line.text.textStart() + line.text.textLength());
    QPainterPath outline;
    for (const QGlyphRun& run : line.text.glyphRuns(from, to - from))
        addLetters(outline, run, {line.rect.left(), line.baseline - line.text.ascent()}, view);
    if (content.spans[span].style.underline) {
        const QRectF stretch = stretchOf(line.text, line.rect, from, to);
        const double thickness = std::max(1.0, std::round(stretch.height() / 20));
        outline.addRect(stretch.left(), line.baseline + thickness, stretch.width(), thickness);
    }
    outline.setFillRule(Qt::WindingFill);
    return outline;
}

QPainterPath TextLayout::highlight(int from, int to, const QRectF& view) const
{
    QPainterPath outline;
    for (const Line& line : lines) {
        const int start = std::max(from, line.text.textStart());
        const int end = std::min(to, line.text.textStart() + line.text.textLength());
        if (start < end && isNear(line.rect, view))
            outline.addRect(stretchOf(line.text, line.rect, start, end));
    }
    return outline;
}
