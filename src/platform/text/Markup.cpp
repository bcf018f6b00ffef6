/*
 * Turns a small part of HTML into one string and a list of spans that say from where each style
 * holds. MarkupReader goes through the source once, taking turns between the text before a tag and
 * the tag itself: follow pushes styles on the stack open and takes them off, and write appends
 * text in the style on top. Bad markup is never refused; it is kept as text or passed over.
 * Content that isn't markup skips the reader and gets a single span.
 */
#include "platform/text/Markup.h"

#include <algorithm>

namespace {

// The base style counts too, so 63 tags can be open at once. Deeper ones add no style, but their
// text is kept.
constexpr size_t deepestNesting = 64;
constexpr double smallestSize = 1, largestSize = 200;

QString entityNamed(QStringView name)
{
    static constexpr std::pair<QStringView, char16_t> named[] = {{u"lt", u'<'},   {u"gt", u'>'},    {u"amp", u'&'},
                                                                 {u"quot", u'"'}, {u"apos", u'\''}, {u"nbsp", 0xa0}};
    for (const auto& [known, character] : named)
        if (name == known)
            return QChar(character);
    if (!name.startsWith(u'#'))
        return {};
    const bool hexadecimal = name.startsWith(u"#x", Qt::CaseInsensitive);
    // A number that can't be read gives 0, which is refused below. #65 and #x41 are both A.
    const char32_t code = name.mid(hexadecimal ? 2 : 1).toUInt(nullptr, hexadecimal ? 16 : 10);
    const bool valid = code > 0 && code <= QChar::LastValidCodePoint && !QChar::isSurrogate(code);
    return valid ? QString::fromUcs4(&code, 1) : QString();
}

// What is no entity stays as it was written.
QString withoutEntities(QStringView source)
{
    constexpr int longestEntity = 10;
    QString text;
    for (qsizetype at = 0; at < source.size(); ++at) {
        // The window includes the ampersand and the semicolon, and &#x10FFFF; just fills it. For
        // &amp; the length is 4, which moves at to the semicolon, and the loop steps past it. The
        // result isn't looked at again, so &amp;lt; becomes &lt; and no more.
        const qsizetype length = source[at] == u'&' ? source.mid(at, longestEntity).indexOf(u';') : -1;
        const QString entity = length > 0 ? entityNamed(source.mid(at + 1, length - 1)) : QString();
        if (entity.isEmpty()) {
            text += source[at];
        } else {
            text += entity;
            at += length;
        }
    }
    return text;
}

struct Tag {
    QString name;
    bool closes = false;
    std::map<QString, QString> attributes;
};

QStringView takeWhile(QStringView& rest, auto belongs)
{
    const QStringView taken = rest.first(std::find_if_not(rest.begin(), rest.end(), belongs) - rest.begin());
    rest = rest.mid(taken.size());
    return taken;
}

QStringView takeValue(QStringView& rest)
{
    if (!rest.startsWith(u'"') && !rest.startsWith(u'\''))
        return takeWhile(rest, [](QChar c) { return !c.isSpace(); });
    // Without a closing quote the value is all that is left.
    const QChar quote = rest.front();
    rest = rest.mid(1);
    const QStringView value = takeWhile(rest, [quote](QChar c) { return c != quote; });
    rest = rest.mid(1);
    return value;
}

// From what stands between the brackets.
Tag readTag(QStringView rest)
{
    const auto takeName = [&rest] {
        takeWhile(rest, [](QChar c) { return !c.isLetter(); });
        return takeWhile(rest, [](QChar c) { return c.isLetterOrNumber(); }).toString().toLower();
    };
    Tag tag{.closes = rest.startsWith(u'/')};
    tag.name = takeName();
    // This ends because takeName removes at least one character: it skips what is no letter, such
    // as the slash at the end of a br tag, and takes the name after it.
    while (!rest.isEmpty()) {
        const QString name = takeName();
        // An attribute without = is dropped; of two with the same name the last one counts.
        if (takeWhile(rest, [](QChar c) { return c.isSpace() || c == u'='; }).contains(u'='))
            tag.attributes[name] = withoutEntities(takeValue(rest));
    }
    return tag;
}

void applyFontAttribute(const QString& name, const QString& value, movie::TextFormat& format)
{
    bool isNumber = false;
    if (name == u"color") {
        const QColor color(value.startsWith(u"0x") ? u'#' + value.mid(2) : value);
        if (color.isValid())
            format.color = color;
    } else if (name == u"size") {
        const int size = value.toInt(&isNumber);
        const bool relative = value.startsWith(u'+') || value.startsWith(u'-');
        // With a format size of 12, +4 gives 16, and -20 gives -8, which is raised to 1. What is
        // no whole number changes nothing.
        if (isNumber)
            format.size = std::clamp(size + (relative ? format.size : 0), smallestSize, largestSize);
    } else if (name == u"face") {
        format.font = value;
    }
}

// The style within a tag; nothing for a tag that isn't known.
std::optional<TextStyle> styleWithin(Tag tag, TextStyle style)
{
    static const std::map<QString, Qt::AlignmentFlag> alignments{
        {"left", Qt::AlignLeft}, {"center", Qt::AlignHCenter}, {"right", Qt::AlignRight}};
    if (tag.name == u"b") {
        // Bold within bold goes from 700 to 900.
        style.format.weight = style.format.weight < 600 ? 700 : 900;
    } else if (tag.name == u"i") {
        style.format.italic = true;
    } else if (tag.name == u"u") {
        style.underline = true;
    } else if (tag.name == u"a") {
        style.link = tag.attributes["href"];
    } else if (tag.name == u"font") {
        for (const auto& [name, value] : tag.attributes)
            applyFontAttribute(name, value, style.format);
    } else if (tag.name == u"p") {
        if (const auto found = alignments.find(tag.attributes["align"].toLower()); found != alignments.end())
            style.format.align = found->second;
    } else {
        return {};
    }
    return style;
}

class MarkupReader {
public:
    // The entry at the bottom is the caller's format. close never takes it off, so open.back()
    // always exists.
    explicit MarkupReader(const movie::TextFormat& format) : open{{{}, {format}}}, result{{}, {{0, {format}}}} {}

    StyledText read(QStringView rest)
    {
        while (!rest.isEmpty()) {
            const qsizetype start = nextTag(rest);
            const qsizetype end = start < 0 ? -1 : rest.indexOf(u'>', start);
            // The tag was looked for before entities are decoded, so a &lt; never begins one.
            write(withoutEntities(end < 0 ? rest : rest.first(start)));
            if (end < 0)
                break;
            follow(readTag(rest.sliced(start + 1, end - start - 1)));
            rest = rest.sliced(end + 1);
        }
        return std::move(result);
    }

private:
    // The bracket of "3 < 4" or "<3" begins no tag.
    static qsizetype nextTag(QStringView html)
    {
        for (qsizetype at = html.indexOf(u'<'); at >= 0 && at + 1 < html.size(); at = html.indexOf(u'<', at + 1))
            if (html[at + 1].isLetter() || html[at + 1] == u'/')
                return at;
        return -1;
    }

    void follow(const Tag& tag)
    {
        // Two paragraphs "a" and "b" give "a\nb": the closing tag and the next opening tag ask for
        // the same break, and write adds it once.
        if (tag.name == u"p")
            breakIsDue |= tag.closes || !(result.text.isEmpty() || result.text.endsWith(u'\n'));
        if (tag.name == u"br")
            write("\n");
        else if (tag.closes)
            close(tag.name);
        else if (auto style = styleWithin(tag, open.back().second); style && open.size() < deepestNesting)
            open.emplace_back(tag.name, *style);
    }

    // Together with whatever was left open inside it.
    void close(const QString& name)
    {
        for (size_t depth = open.size() - 1; depth > 0; --depth)
            if (open[depth].first == name)
                return open.resize(depth);
    }

    void write(const QString& text)
    {
        if (text.isEmpty())
            return;
        // The break is added before the style is compared, so it still belongs to the span before.
        if (std::exchange(breakIsDue, false))
            result.text += u'\n';
        const TextStyle& style = open.back().second;
        // Until there is text the first span is restyled, which keeps it at 0 and avoids empty
        // spans.
        if (result.text.isEmpty())
            result.spans.back().style = style;
        else if (result.spans.back().style != style)
            result.spans.push_back({int(result.text.size()), style});
        result.text += text;
    }

    std::vector<std::pair<QString, TextStyle>> open;
    StyledText result;
    bool breakIsDue = false; // a paragraph has ended; the last one adds no empty line
};

} // namespace

size_t StyledText::spanAt(int position) const
{
    // The first span that starts after the position, less one: with starts 0, 5 and 9, position 5
    // gives 1. As the first span starts at 0, the result can't fall below 0.
    return std::ranges::upper_bound(spans, std::max(position, 0), {}, &Span::start) - spans.begin() - 1;
}

StyledText parseMarkup(QStringView html, const movie::TextFormat& format)
{
    return MarkupReader(format).read(html);
}

StyledText styledContent(const movie::Text& text)
{
    return text.html ? parseMarkup(text.text, text.format) : StyledText{text.text, {{0, {text.format}}}};
}
