#include "moviec/screens/Texts.h"

#include <QFontMetricsF>
#include <QRegularExpression>

#include <cmath>

namespace moviec::screens {
namespace {

constexpr double gutters = 4;          // a field keeps 2 free on each side
constexpr double smallestShrink = 0.8; // of words that the art itself writes
constexpr double unlimited = 100000;

const Attributes::Choices<Qt::AlignmentFlag> alignments{
    {"left", Qt::AlignLeft}, {"center", Qt::AlignHCenter}, {"right", Qt::AlignRight}};

QSizeF measure(const QString& words, const movie::TextFormat& format, double width)
{
    QFont font(format.font);
    font.setPixelSize(qRound(format.size));
    font.setWeight(QFont::Weight(format.weight));
    font.setHintingPreference(QFont::PreferNoHinting);
    const QFontMetricsF metrics(font);
    const QRectF lines = metrics.boundingRect({0, 0, width - gutters, unlimited}, Qt::TextWordWrap, words);
    const double count = std::max(1.0, std::round(lines.height() / metrics.height()));
    return {std::ceil(lines.width()) + gutters, std::ceil(count * (metrics.height() + format.leading)) + gutters};
}

void changeFormat(movie::TextFormat& format, Attributes& source)
{
    format.font = source.text("font", format.font);
    format.weight = int(source.number("weight", format.weight));
    format.italic = source.flag("italic", format.italic);
    format.size = source.number("size", format.size);
    format.color = source.color("color", format.color);
    format.leading = source.number("leading", format.leading);
}

movie::TextFormat formatOf(Attributes& element)
{
    const QString name = element.text("style", "body");
    const Node* declared = element.vocabulary.style(name);
    if (!declared)
        element.node.fail(QString("there is no text style '%1'").arg(name));
    movie::TextFormat format;
    Attributes style(*declared, element.vocabulary);
    changeFormat(format, style);
    style.refuseUnread();
    changeFormat(format, element);
    format.align = element.choice("align", alignments);
    return format;
}

QString visibleWords(const movie::Text& text)
{
    static const QRegularExpression tags("<[^>]*>");
    return text.html ? QString(text.text).replace("<br>", "\n").remove(tags) : text.text;
}

void refuseOverflow(const movie::Text& text, const Node& where)
{
    const QString words = visibleWords(text);
    if (words.isEmpty() || text.input || text.autoSize)
        return;
    movie::TextFormat smallest = text.format;
    if (text.shrinks)
        smallest.size *= smallestShrink;
    const QSizeF needed = measure(words, smallest, text.wrap ? text.box.width() : unlimited);
    if (needed.width() > text.box.width())
        where.fail(QString("\"%1\" is too wide for its box of %2").arg(words).arg(text.box.width()));
    if (text.multiline && needed.height() > text.box.height())
        where.fail(QString("\"%1\" is too long for its box of %2").arg(words).arg(text.box.height()));
}

} // namespace

PlacedText readText(Attributes& element, Purpose purpose)
{
    movie::Text text;
    text.format = formatOf(element);
    text.text = element.text("text").replace("\\n", "\n");
    text.html = element.flag("html");
    text.wrap = element.flag("wrap");
    text.multiline = text.wrap || text.text.contains('\n');
    text.password = element.flag("password");
    text.input = element.flag("input", text.password);
    text.selectable = element.flag("selectable", text.input);
    text.autoSize = element.flag("grows");
    text.maxChars = int(element.number("maxChars", 0));
    text.hint = element.text("hint");
    text.middle = element.flag("middle", !text.multiline);
    text.shrinks = element.flag("shrinks", !text.multiline && !text.input && !text.autoSize);

    // What code writes, or what wraps, can't be measured here.
    const bool hasWidth = element.has("width") || element.has("name") || text.wrap;
    const double width = hasWidth ? element.number("width") : lineWidth(visibleWords(text), text.format) + gutters;
    const double height = element.has("name") && text.wrap && !text.autoSize
                              ? element.number("height")
                              : element.number("height", measure(visibleWords(text), text.format,
                                                                 text.wrap ? width : unlimited)
                                                             .height());
    text.box = {0, 0, width, height};
    refuseOverflow(text, element.node);

    if (element.has("sample") && purpose == Purpose::Preview)
        text.text = element.text("sample").replace("\\n", "\n");
    const double share = text.format.align == Qt::AlignRight ? 1 : text.format.align == Qt::AlignHCenter ? 0.5 : 0;
    return {text, hasWidth ? 0 : -width * share};
}

double lineWidth(const QString& line, const movie::TextFormat& format)
{
    return measure(line, format, unlimited).width();
}

} // namespace moviec::screens
