/*
 * Reads fonts, text fields and static texts, and writes fonts and fields. readFont only finds
 * where the glyphs and codes lie; the outlines are decoded once a field needs a typeface or a
 * static text sets a glyph. Both look the font up in the dictionary, so it has to be there before
 * the text is read. A field stays text, while a static text becomes a shape with one path for each
 * record that draws something. What a field's tag does not hold, such as its hint, goes through
 * noteOf into a note and comes back through readNote.
 */
#include "platform/movie/swf/Texts.h"

#include "platform/movie/swf/Records.h"
#include "platform/movie/swf/Shapes.h"

namespace swf {
namespace {

enum FontFlag { Bold = 0x01, Italic = 0x02, WideCodes = 0x04, WideOffsets = 0x08, HasMeasures = 0x80 };

enum FieldFlag {
    HasFont = 0x0001,
    HasMaxLength = 0x0002,
    HasTextColor = 0x0004,
    ReadOnly = 0x0008,
    Password = 0x0010,
    Multiline = 0x0020,
    WordWrap = 0x0040,
    HasText = 0x0080,
    Bordered = 0x0800,
    Html = 0x0200,
    NoSelect = 0x1000,
    HasLayout = 0x2000,
    AutoSize = 0x4000,
    HasFontClass = 0x8000,
};

enum RecordFlag { SetsX = 0x01, SetsY = 0x02, SetsColor = 0x04, SetsFont = 0x08 };

// Ties a member to its flag, for reading and writing alike. Where `whenSet` is false the two are
// opposites: a set ReadOnly makes `input` false, and a false `input` sets ReadOnly.
struct Switch {
    bool movie::Text::*member;
    FieldFlag flag;
    bool whenSet = true;
};
constexpr Switch switches[] = {
    {&movie::Text::html, Html},
    {&movie::Text::multiline, Multiline},
    {&movie::Text::wrap, WordWrap},
    {&movie::Text::autoSize, AutoSize},
    {&movie::Text::password, Password},
    {&movie::Text::selectable, NoSelect, false},
    {&movie::Text::input, ReadOnly, false},
    {&movie::Text::framed, Bordered},
};

constexpr std::array alignments{Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter, Qt::AlignJustify};
constexpr double usualMargin = 2;
constexpr int regularWeight = 400, boldWeight = 700;

// Offsets count from the start of their table.
std::vector<Input> readGlyphTable(QByteArrayView table, int count, bool wide, Budget& budget)
{
    // The count is charged before the vector of that size is made.
    budget.edges.spend(count);
    Input offsets(table);
    // Each glyph gets its own reader of the whole table, moved on to where its outline begins.
    // Nothing marks where it ends.
    std::vector<Input> glyphs(count, Input(table));
    for (Input& glyph : glyphs)
        glyph.skip(wide ? offsets.u32() : offsets.u16());
    return glyphs;
}

// Where a font has no measures, these are usual.
constexpr double usualAscent = 0.9, usualDescent = 0.25, usualAdvance = 0.6;

movie::TypefacePtr readTypeface(const Font& font, Dictionary& dictionary)
{
    movie::Typeface face{font.name, font.bold, font.italic, usualAscent, usualDescent};
    // A copy, so the font's own reader stays at the start of the codes.
    Input in = font.codes;
    std::map<int, movie::Typeface::Letter> letters; // of two with one code, the first holds
    std::vector<int> codes;
    // The file keeps all codes together, then the font's measures, then all advances, so the codes
    // have to be gathered before any letter can be made.
    for (size_t index = 0; index < font.glyphs.size(); ++index)
        codes.push_back(font.hasWideCodes ? in.u16() : in.u8());
    if (font.hasLayout) {
        face.ascent = in.u16() / font.unitsPerEm;
        face.descent = in.u16() / font.unitsPerEm;
        face.leading = in.s16() / font.unitsPerEm;
    }
    // The scale makes an em the unit of a letter. With 1000 units per em, a stroke 500 units long
    // comes out as 0.5.
    const double scale = twipsPerPixel / font.unitsPerEm; // glyphs are read as twips
    for (size_t index = 0; index < font.glyphs.size(); ++index) {
        // The advance is read even for a glyph whose code is already taken, so that the next glyph
        // finds its own.
        const double advance = font.hasLayout ? in.s16() / font.unitsPerEm : usualAdvance;
        QPainterPath outline = readGlyph(font.glyphs[index], dictionary) * QTransform::fromScale(scale, scale);
        letters.try_emplace(codes[index], movie::Typeface::Letter{char16_t(codes[index]), std::move(outline), advance});
    }
    // The map hands the letters over by rising code. Code 0 and largestWord are left out.
    for (auto& [code, letter] : letters)
        if (code > 0 && code < largestWord)
            face.letters.push_back(std::move(letter));
    return std::make_shared<movie::Typeface>(std::move(face));
}

// A text's own font, and those that its markup names. A damaged one is left to the device.
std::vector<movie::TypefacePtr> typefacesOf(const movie::Text& text, Dictionary& dictionary)
{
    std::vector<movie::TypefacePtr> faces;
    for (auto& [id, font] : dictionary.fonts) {
        // The markup is only searched for the name, so a font that the text merely mentions counts
        // as used too.
        const bool isUsed = font.name == text.format.font || (text.html && text.text.contains(font.name));
        if (font.glyphs.empty() || font.name.isEmpty() || !isUsed)
            continue;
        try {
            // Made for the first text that needs it and kept with the font for those that follow.
            if (!font.typeface)
                font.typeface = readTypeface(font, dictionary);
            faces.push_back(font.typeface);
        } catch (const Refusal&) {
            // Without glyphs the font is passed over for later fields instead of being tried
            // again, and static texts draw nothing with it.
            font.glyphs.clear();
        }
    }
    return faces;
}

void applyFont(movie::TextFormat& format, int fontId, const Dictionary& dictionary)
{
    const auto found = dictionary.fonts.find(fontId);
    // A font that is not in the dictionary leaves the format as it was.
    if (found == dictionary.fonts.end())
        return;
    const Font& font = found->second;
    if (!font.name.isEmpty())
        format.font = font.name;
    format.weight = font.bold ? boldWeight : regularWeight;
    format.italic = font.italic;
}

void readLayout(Input& in, movie::TextFormat& format)
{
    // The remainder keeps any byte within the table: 5 is read as 1, aligned right.
    format.align = alignments[in.u8() % alignments.size()];
    in.skip(6); // margins and indent
    format.leading = in.s16() / twipsPerPixel;
}

void writeLayout(Output& out, const movie::TextFormat& format)
{
    // The vertical part of the alignment is masked off, as the table has only horizontal ones.
    // What is not found is written as left.
    const auto found = std::ranges::find(alignments, format.align & Qt::AlignHorizontal_Mask);
    out.u8(found == alignments.end() ? 0 : int(found - alignments.begin()));
    out.bytes(QByteArray(6, '\0'));
    out.u16(rounded(format.leading * twipsPerPixel, -0x8000, 0x7fff));
}

void readNote(Input& note, movie::Text& text)
{
    // The fields have to be read in the order in which noteOf writes them. Qt takes weights from 1
    // to 1000.
    text.format.weight = std::clamp(note.u16(), 1, 1000);
    text.middle = note.u8();
    text.shrinks = note.u8();
    text.hint = note.string();
}

Output noteOf(const movie::Text& text)
{
    Output note;
    note.u16(text.format.weight);
    note.u8(text.middle);
    note.u8(text.shrinks);
    note.string(text.hint);
    return note;
}

// What a record of a static text leaves out stays as the record before it has left it.
struct Typesetter {
    const Font* font = nullptr;
    double height = 0; // twips, like the position
    QColor color = Qt::black;
    QPointF position;

    void readChanges(Input& in, int flags, Alpha alpha, const Dictionary& dictionary)
    {
        if (flags & SetsFont) {
            const auto found = dictionary.fonts.find(in.u16());
            font = found == dictionary.fonts.end() ? nullptr : &found->second;
        }
        if (flags & SetsColor)
            color = readColor(in, alpha);
        if (flags & SetsX)
            position.setX(in.s16());
        if (flags & SetsY)
            position.setY(in.s16());
        // The height shares the font's flag, but in the record it comes after the colour and
        // position, so it cannot be read along with the font.
        if (flags & SetsFont)
            height = in.u16();
    }

    QPainterPath set(size_t glyph, int advance, Dictionary& dictionary)
    {
        const QPointF origin = position / twipsPerPixel;
        // The position moves on even if no glyph can be drawn, so the letters after it keep their
        // places.
        position.rx() += advance;
        dictionary.budget.edges.spend();
        if (!font || glyph >= font->glyphs.size())
            return {};
        // At a height of 240 twips and 1000 units per em, a glyph 500 units high becomes 120 twips
        // high.
        const double scale = height / font->unitsPerEm;
        return readGlyph(font->glyphs[glyph], dictionary) * QTransform(scale, 0, 0, scale, origin.x(), origin.y());
    }
};

} // namespace

Font readFont(TagInput& tag, Budget& budget)
{
    Input& in = tag.body;
    budget.definitions.spend();
    Font font;
    if (tag.code == Tag::DefineFont) {
        // This tag gives no count, but its first glyph follows right after the two-byte offsets: a
        // first offset of 6 means three glyphs. The number is read from a copy, since the offsets
        // count from here.
        const int count = in.atEnd() ? 0 : Input(in).u16() / 2;
        font.glyphs = readGlyphTable(in.rest(), count, false, budget);
        return font;
    }
    const int flags = in.u8();
    font.bold = flags & Bold;
    font.italic = flags & Italic;
    // Units in this tag are finer by that factor, so more of them make an em.
    if (tag.code == Tag::DefineFont3)
        font.unitsPerEm *= twipsPerPixel;
    in.skip(1); // the language
    font.name = QString::fromUtf8(in.bytes(in.u8())).remove(QChar::Null);
    const int count = in.u16();
    const QByteArrayView table = in.rest();
    font.glyphs = readGlyphTable(table, count, flags & WideOffsets, budget);
    font.hasWideCodes = flags & WideCodes || tag.code == Tag::DefineFont3;
    font.hasLayout = flags & HasMeasures;
    if (count > 0) {
        // After the offsets of the glyphs comes one more, that of the codes, just as wide. With
        // ten narrow offsets it is 20 bytes into the table.
        Input afterOffsets(table);
        afterOffsets.skip(count * (flags & WideOffsets ? 4 : 2));
        font.codes = Input(table);
        font.codes.skip(flags & WideOffsets ? afterOffsets.u32() : afterOffsets.u16());
    }
    return font;
}

Font fontOf(const movie::TextFormat& format)
{
    return {format.font, format.weight >= boldWeight, format.italic};
}

void writeFont(Output& file, int id, const Font& font)
{
    // The length has to fit into one byte.
    const QByteArray name = font.name.toUtf8().left(255);
    Output body;
    body.u16(id);
    body.u8(WideCodes | (font.bold ? Bold : 0) | (font.italic ? Italic : 0));
    body.u8(0); // no language
    body.u8(int(name.size()));
    body.bytes(name);
    body.u16(0); // no glyphs
    body.u16(2); // where their codes would be
    file.tag(Tag::DefineFont3, body);
}

movie::TextPtr readTextField(TagInput& tag, Dictionary& dictionary)
{
    Input& in = tag.body;
    movie::Text text;
    text.box = readRect(in);
    const int flags = in.u16();
    for (const auto& [member, flag, whenSet] : switches)
        text.*member = bool(flags & flag) == whenSet;
    if (flags & HasFont)
        applyFont(text.format, in.u16(), dictionary);
    if (flags & HasFontClass)
        in.string();
    // Either way of naming a font is followed by one size, which is held to at least a pixel.
    if (flags & (HasFont | HasFontClass))
        text.format.size = std::max(1.0, in.u16() / twipsPerPixel);
    text.format.color = flags & HasTextColor ? readColor(in) : QColor(Qt::black);
    if (flags & HasMaxLength)
        text.maxChars = in.u16();
    if (flags & HasLayout)
        readLayout(in, text.format);
    in.string(); // the variable that it shows
    if (flags & HasText)
        text.text = in.string();
    // writeTextField puts a note before each field. A field without one gets the usual margin and
    // the typefaces of its file; with one, weight and hint come from the note.
    if (tag.note.atEnd()) {
        text.margin = usualMargin;
        text.typefaces = typefacesOf(text, dictionary);
    } else {
        readNote(tag.note, text);
    }
    return std::make_shared<movie::Text>(std::move(text));
}

void writeTextField(Output& file, int id, const movie::Text& text, int fontId)
{
    int flags = HasFont | HasTextColor | HasLayout | HasText | (text.maxChars > 0 ? HasMaxLength : 0);
    for (const auto& [member, flag, whenSet] : switches)
        flags |= text.*member == whenSet ? flag : 0;
    Output body;
    body.u16(id);
    writeRect(body, text.box);
    body.u16(flags);
    body.u16(fontId);
    body.u16(rounded(text.format.size * twipsPerPixel, 0, largestWord));
    writeColor(body, text.format.color);
    // The flag is set only for a limit above 0, so 0 stands for no limit and takes no room in the
    // tag.
    if (flags & HasMaxLength)
        body.u16(std::min(text.maxChars, largestWord));
    writeLayout(body, text.format);
    body.string({});
    body.string(text.text);
    file.note(noteOf(text));
    file.tag(Tag::DefineEditText, body);
}

movie::ShapePtr readStaticText(TagInput& tag, Dictionary& dictionary)
{
    Input& in = tag.body;
    // The bounds are not used, but have to be read to get to the matrix.
    readRect(in);
    const QTransform matrix = readMatrix(in);
    const int glyphWidth = in.u8(), advanceWidth = in.u8();
    // Glyph numbers and advances are read into 32 bits.
    if (glyphWidth > 32 || advanceWidth > 32)
        throw Refusal{"a text is damaged"};

    Typesetter setter;
    std::vector<movie::Path> paths;
    // A byte of 0 in place of the flags ends the text.
    while (const int flags = in.u8()) {
        dictionary.budget.edges.spend();
        setter.readChanges(in, flags, tag.code == Tag::DefineText2 ? Alpha::With : Alpha::Without, dictionary);
        // All glyphs of a record share a colour, so they go into one path.
        QPainterPath letters;
        letters.setFillRule(Qt::WindingFill); // neighbours may overlap
        for (int left = in.u8(); left > 0; --left) {
            const quint32 glyph = in.bits(glyphWidth);
            letters.addPath(setter.set(glyph, in.signedBits(advanceWidth), dictionary));
        }
        if (!letters.isEmpty())
            paths.push_back({matrix.map(letters), setter.color});
    }
    const auto shape = std::make_shared<movie::Shape>(std::move(paths));
    shape->exact = !dictionary.isOwnArt;
    return shape;
}

} // namespace swf
