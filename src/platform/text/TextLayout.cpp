#include "platform/text/TextLayout.h"

#include "platform/text/Typefaces.h"

#include <QCoreApplication>

#include <clocale>
#include <cmath>

namespace {

// Qt sets texts by the rules of the system's language, once it has taken that on: in Turkish, the "fi" of "Confirm"
// isn't joined. The game speaks the same language everywhere, and is to look the same.
void setTextsAsEverywhere()
{
    std::setlocale(LC_CTYPE, "C.UTF-8");
}
Q_COREAPP_STARTUP_FUNCTION(setTextsAsEverywhere)

constexpr int longestText = 20'000;
constexpr int longestShrinkingText = 5'000;
constexpr double widestLine = 1e6; // Qt measures in fixed-point numbers
constexpr double smallestShrunkSize = 8;
constexpr int mostShrinkSteps = 40;
constexpr double gapAbove = 0.75; // this part of the gap puts capitals in the middle of their line
constexpr double tightness = 2;   // authoring tools make a box as wide as its text, by their own measure
constexpr double slack = 0.5;     // what sticks out by less than this still fits

// Every character keeps its position, which the caret relies on.
QString displayed(QString text, bool password)
{
    if (password)
        return text.fill(QChar(0x2022));
    text.replace(QStringLiteral(" ?"), QStringLiteral("\u00a0?")); // which never begins a line
    text.replace(QStringLiteral("\r\n"), QStringLiteral("\u200b\n"));
    return text.replace(u'\r', QChar::LineSeparator).replace(u'\n', QChar::LineSeparator);
}

double partLeftOf(Qt::AlignmentFlag align)
{
    return align & Qt::AlignHCenter ? 0.5 : align & Qt::AlignRight ? 1 : 0;
}

// Breaking a text into lines takes Qt ever longer, and one that shrinks is broken anew for each size. Of that, no more
// is taken than could find room at the smallest size, with letters of two pixels.
qsizetype lettersToLayOut(const movie::Text& text)
{
    constexpr double leastRoomOfALetter = 2 * smallestShrunkSize;
    if (!text.shrinks)
        return longestText;
    return qsizetype(std::clamp(text.box.width() * text.box.height() / leastRoomOfALetter, longestShrinkingText / 10.0,
                                double(longestShrinkingText)));
}

// The room between lines that the typeface itself asks for.
double gapOf(const QTextLine& line)
{
    return std::max(0.0, line.leading());
}

QFont scaledFont(const movie::Text& text, movie::TextFormat format, double scale)
{
    format.size *= scale;
    QFont font = fontOf(format);
    if (const QString family = ownFamily(text, format); !family.isEmpty()) {
        font.setFamilies(QStringList{family} + font.families());
        font.setWeight(QFont::Normal); // it is drawn as it is meant to look
        font.setItalic(false);
    }
    return font;
}

// Such as an address, or somebody's laughter.
bool hasEndlessWord(const QString& letters)
{
    constexpr int longestWord = 24;
    int length = 0;
    return std::ranges::any_of(letters, [&](QChar letter) {
        length = letter.isSpace() ? 0 : length + 1;
        return length > longestWord;
    });
}

QTextOption optionOf(const movie::Text& text, const QString& letters)
{
    QTextOption option(Qt::AlignLeft | Qt::AlignAbsolute);
    option.setTextDirection(Qt::LeftToRight);
    option.setUseDesignMetrics(true);
    // A text that can shrink does so sooner than break a word.
    const bool keepsWords = text.wrap && text.shrinks && !hasEndlessWord(letters);
    option.setWrapMode(keepsWords ? QTextOption::WordWrap : QTextOption::WrapAtWordBoundaryOrAnywhere);
    if (text.input && !text.wrap)
        option.setFlags(QTextOption::IncludeTrailingSpaces);
    return option;
}

} // namespace

TextLayout::TextLayout(const movie::Text& text) : content(styledContent(text)), margin(QMarginsF() + text.margin)
{
    content.text.truncate(lettersToLayOut(text));
    content.spans.resize(content.spanAt(int(content.text.size())) + 1);
    shaped.setText(displayed(content.text, text.password));
    shaped.setTextOption(optionOf(text, content.text));
    shaped.setCacheEnabled(true);
    breakLines(text, 1);
    if (text.shrinks)
        shrinkToFit(text);
    placeLines(text);
}

void TextLayout::shrinkToFit(const movie::Text& text)
{
    const double fullSize = fontSize;
    for (int tries = 0; tries < mostShrinkSteps && !overflow().isNull() && fontSize > smallestShrunkSize; ++tries) {
        const bool tooWide = overflow().width() > 0;
        const double guess = fontSize * (tooWide ? frame.width() / size.width() : 0.97);
        breakLines(text, std::max(smallestShrunkSize, std::min(fontSize - 1, std::floor(guess))) / fullSize);
    }
}

void TextLayout::breakLines(const movie::Text& text, double scale)
{
    QList<QTextLayout::FormatRange> formats;
    for (size_t index = 0; text.html && index < content.spans.size(); ++index) {
        const auto& [start, style] = content.spans[index];
        formats.append({start, endOf(index) - start, {}});
        formats.last().format.setFont(scaledFont(text, style.format, scale));
    }
    shaped.setFont(scaledFont(text, text.format, scale));
    shaped.setFormats(formats);
    fontSize = shaped.font().pixelSize();

    frame = text.box + -margin;
    lines.clear();
    size = {0, 0};
    shaped.beginLayout();
    for (QTextLine line = shaped.createLine(); line.isValid(); line = shaped.createLine()) {
        line.setLineWidth(text.wrap ? qBound(1.0, frame.width() + (text.typefaces.empty() ? 0 : tightness), widestLine)
                                    : widestLine);
        const double top = lines.empty() ? 0 : size.height() + text.format.leading;
        lines.push_back({line, QRectF(0, top, line.naturalTextWidth(), line.ascent() + line.descent() + gapOf(line))});
        size = {std::max(size.width(), line.naturalTextWidth()), lines.back().rect.bottom()};
    }
    shaped.endLayout();

    if (text.autoSize) {
        const double width = text.wrap ? frame.width() : size.width();
        frame = {frame.left() + (frame.width() - width) * partLeftOf(text.format.align), frame.top(), width,
                 size.height()};
    }
}

void TextLayout::placeLines(const movie::Text& text)
{
    const bool centred = text.middle && overflow().height() == 0;
    const double top = frame.top() + (centred ? (frame.height() - size.height()) / 2 : 0);
    for (Line& line : lines) {
        const Qt::AlignmentFlag align = content.spans[content.spanAt(line.text.textStart())].style.format.align;
        const double spare = std::max(0.0, frame.width() - line.rect.width());
        line.rect.translate(frame.left() + spare * partLeftOf(align), top);
        // Letters are crisp on a whole pixel.
        line.baseline = std::round(line.rect.top() + gapOf(line.text) * gapAbove + line.text.ascent());
    }
}

int TextLayout::endOf(size_t span) const
{
    return span + 1 < content.spans.size() ? content.spans[span + 1].start : int(content.text.size());
}

TextMeasure TextLayout::measured() const
{
    return {size, lines.front().baseline - frame.top(), int(lines.size()), fontSize, overflow().isNull()};
}

QSizeF TextLayout::overflow() const
{
    const QSizeF excess = size - frame.size();
    return {excess.width() > slack ? std::ceil(excess.width()) : 0,
            excess.height() > slack && lines.size() > 1 ? std::ceil(excess.height()) : 0};
}

const TextLayout::Line& TextLayout::lineAt(double y) const
{
    const auto found = std::ranges::find_if(lines, [y](const Line& line) { return y < line.rect.bottom(); });
    return found == lines.end() ? lines.back() : *found;
}

int TextLayout::positionAt(QPointF point) const
{
    const Line& line = lineAt(point.y());
    return line.text.xToCursor(qBound(0.0, point.x() - line.rect.left(), widestLine));
}

QRectF TextLayout::caretAt(int position) const
{
    position = std::min(position, int(content.text.size()));
    const auto startOf = [](const Line& line) { return line.text.textStart(); };
    const Line& line = *std::prev(std::ranges::upper_bound(lines, position, {}, startOf));
    return {line.rect.left() + line.text.cursorToX(position), line.rect.top(), 0, line.rect.height()};
}

QString TextLayout::linkAt(QPointF point) const
{
    const Line& line = lineAt(point.y());
    if (!line.rect.contains(point))
        return {};
    const int position = line.text.xToCursor(point.x() - line.rect.left(), QTextLine::CursorOnCharacter);
    return content.spans[content.spanAt(position)].style.link;
}
