/*
 * Reads a text element into a field with its format, box and position. The format starts from a
 * declared style and is then changed by the element itself; the flags follow, several of them with
 * defaults that rest on earlier ones; last come the box and the check that the words fit.
 * Measuring needs the finished format and flags, so this order has to stay.
 */
#include "moviec/screens/Texts.h"

#include "platform/text/Measure.h"

#include <cmath>

namespace moviec::screens {
namespace {

constexpr double gutters = 4;          // a field keeps 2 free on each side
constexpr double smallestShrink = 0.8; // of words that the art itself writes
constexpr double unlimited = 100000;

const Attributes::Choices<Qt::AlignmentFlag> textAlignments{
    {"left", Qt::AlignLeft}, {"center", Qt::AlignHCenter}, {"right", Qt::AlignRight}};

// The box that it needs at its full size; one that wraps keeps its width.
QSizeF roomFor(movie::Text text)
{
    // Nearly no limit in the box means that nothing has to shrink or break, so the words measure
    // at full size.
    text.box = {0, 0, text.wrap ? text.box.width() : unlimited, unlimited};
    // An empty field still needs the height of one line.
    if (text.text.isEmpty())
        text.text = "x";
    const QSizeF lines = measure(text).size;
    return {std::ceil(lines.width()) + gutters, std::ceil(lines.height()) + gutters};
}

void changeFormat(movie::TextFormat& format, Attributes& source)
{
    // The present value is the default of each read, so an attribute that isn't given changes
    // nothing. That lets the same function lay the element over its style.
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
    // The style gets its own reader, so that an attribute which no style can have is refused
    // there. Alignment is such a one: it comes from the element alone.
    Attributes style(*declared, element.vocabulary);
    changeFormat(format, style);
    style.refuseUnread();
    changeFormat(format, element);
    format.align = element.choice("align", textAlignments);
    return format;
}

void refuseOverflow(const movie::Text& text, const Node& where)
{
    // Empty fields, input and fields that grow are let through, as their final words or size
    // aren't known here.
    if (text.text.isEmpty() || text.input || text.autoSize)
        return;
    const TextMeasure measured = measure(text);
    // Words of size 40 may shrink to 33 to fit, but not to 31.
    if (!measured.fits || measured.fontSize < text.format.size * smallestShrink)
        where.fail(QString("\"%1\" is too %2 for its box of %3 x %4")
                       .arg(text.text, text.wrap ? "long" : "wide")
                       .arg(text.box.width())
                       .arg(text.box.height()));
}

} // namespace

PlacedText readText(Attributes& element, Purpose purpose)
{
    movie::Text text;
    text.format = formatOf(element);
    text.text = element.text("text").replace("\\n", "\n");
    // A password field is input unless told otherwise, and input is selectable. Text on one line
    // stands in the middle and may shrink, except that input and growing fields don't shrink by
    // default.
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
    // A named field on one line needs no height: the font gives it. One that wraps does, unless it
    // grows.
    const bool hasHeight = element.has("height") || (element.has("name") && text.wrap && !text.autoSize);
    // The width has to be set before the height, since roomFor breaks wrapping words at the width
    // of the box.
    text.box.setWidth(hasWidth ? element.number("width") : roomFor(text).width());
    text.box.setHeight(hasHeight ? element.number("height") : roomFor(text).height());
    refuseOverflow(text, element.node);

    // The sample comes in after the box is settled and checked, so a preview keeps the box that
    // the game has.
    if (element.has("sample") && purpose == Purpose::Preview)
        text.text = element.text("sample").replace("\\n", "\n");
    const double share = text.format.align == Qt::AlignRight ? 1 : text.format.align == Qt::AlignHCenter ? 0.5 : 0;
    // A centred text that measures 86 wide gets -43 and a right-aligned one -86, so that x is its
    // middle or its right edge.
    return {text, hasWidth ? 0 : -text.box.width() * share};
}

double lineWidth(const QString& line, const movie::TextFormat& format)
{
    // The gutters are counted in, as they are for a field without a width.
    return roomFor({.format = format, .text = line}).width();
}

} // namespace moviec::screens
