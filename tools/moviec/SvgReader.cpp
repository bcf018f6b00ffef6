// Reads an SVG file. What a movie could not show is an error, so that nothing goes missing in silence.
#include "moviec/Svg.h"
#include "moviec/SvgSyntax.h"

#include <QFile>
#include <QXmlStreamReader>

namespace moviec {
namespace {

using Attributes = QHash<QString, QString>;

// What a group hands down to its children. Opacity and transform are missing on purpose: they stay
// with their node, and flatten() combines them, so handing them down would apply them twice.
const QStringList inheritedAttributes{
    "fill",           "fill-opacity", "fill-rule", "stroke",      "stroke-width", "stroke-opacity", "stroke-linejoin",
    "stroke-linecap", "font-family",  "font-size", "font-weight", "font-style",   "text-anchor"};
const QStringList refusedAttributes{"filter", "mask", "clip-path", "stroke-dasharray"};

// Walks through the XML once, from front to back. enter() loads an element's attributes into
// `attributes`, from which the other functions read. Entering a child replaces them, so whatever
// is needed of the parent must be taken before. Each function that reads an element has to leave
// `xml` at that element's end, or the loop around it would lose its place.
class Reader {
public:
    Reader(const QString& file, const QByteArray& bytes, const Paints& paints) : file(file), xml(bytes), paints(paints)
    {
    }

    Svg read()
    {
        if (!xml.readNextStartElement() || xml.name() != u"svg")
            fail("this is not an SVG file");
        Svg svg{file};
        // The size needs the root's attributes now. node() enters the same element again, which
        // works because `xml` hasn't moved on.
        enter({});
        svg.size = {number("width"), number("height")};
        svg.root = node({});
        // Broken XML can simply end the loops early, leaving half a drawing, so it has to be
        // checked for here.
        if (xml.hasError())
            fail(xml.errorString());
        return svg;
    }

private:
    [[noreturn]] void fail(const QString& message) const { throw Error(file, int(xml.lineNumber()), message); }

    [[noreturn]] void failAt(const QString& name) const
    {
        fail(QString("can't read %1=\"%2\"").arg(name, attributes.value(name).left(40)));
    }

    void enter(const Attributes& inherited)
    {
        // Later inserts win: an element's own attribute replaces an inherited one, and a rule in
        // `style` replaces both. With fill="red" and style="fill:blue", the fill is blue.
        attributes = inherited;
        for (const QXmlStreamAttribute& attribute : xml.attributes())
            attributes.insert(attribute.qualifiedName().toString(), attribute.value().toString());
        for (const QString& rule : attributes.take("style").split(';', Qt::SkipEmptyParts))
            attributes.insert(rule.section(':', 0, 0).trimmed(), rule.section(':', 1).trimmed());
        for (const QString& name : refusedAttributes)
            if (attributes.value(name, "none") != "none")
                fail(QString("movies have no \"%1\"").arg(name));
    }

    // "50%" gives 0.5, "12px" gives 12 and "3em" is an error. `otherwise` stands in only for a
    // missing attribute; an empty one is an error as well.
    double number(const QString& name, double otherwise = 0) const
    {
        if (!attributes.contains(name))
            return otherwise;
        QString text = attributes[name];
        // Has to come before the sign is removed from the text below.
        const double unit = text.endsWith('%') ? 0.01 : 1;
        bool ok = false;
        const double value = text.remove('%').remove("px").toDouble(&ok);
        if (!ok)
            failAt(name);
        return value * unit;
    }

    QPointF point(const QString& x, const QString& y, QPointF otherwise = {}) const
    {
        return {number(x, otherwise.x()), number(y, otherwise.y())};
    }

    // A missing colour is black, as in SVG. The palette is looked up without regard to opacity,
    // which comes from its own attribute and is held between 0 and 1.
    QColor color(const QString& name, const QString& opacityName) const
    {
        QColor color = QColor::fromString(attributes.value(name, "#000"));
        if (!color.isValid())
            failAt(name);
        color = paints.value(color.rgb(), color.rgb());
        color.setAlphaF(float(std::clamp(number(opacityName, 1), 0.0, 1.0)));
        return color;
    }

    QTransform transform(const QString& name) const
    {
        const auto parsed = parseTransform(attributes.value(name));
        if (!parsed)
            failAt(name);
        return *parsed;
    }

    SvgNode node(const Attributes& inherited)
    {
        enter(inherited);
        SvgNode node;
        node.line = int(xml.lineNumber());
        node.id = attributes.value("id");
        // Empty ids are never put into `lines`, so any number of elements can go without one.
        // Lines count from 1, so 0 means that the id is free.
        if (const int other = lines.value(node.id); other > 0)
            fail(QString("the id \"%1\" is taken in line %2").arg(node.id).arg(other));
        if (!node.id.isEmpty())
            lines.insert(node.id, node.line);
        node.classes = attributes.value("class").split(' ', Qt::SkipEmptyParts);
        node.transform = transform("transform");
        node.opacity = std::clamp(number("opacity", 1), 0.0, 1.0);
        for (auto it = attributes.cbegin(); it != attributes.cend(); ++it)
            if (it.key().startsWith("data-"))
                node.data.insert(it.key().sliced(5), it.value());

        // From here on `attributes` may belong to a child, so everything about this node has to be
        // read above.
        if (xml.name() == u"g" || xml.name() == u"svg")
            readChildren(node);
        else if (xml.name() == u"text")
            readText(node);
        else
            readPath(node);
        return node;
    }

    void readChildren(SvgNode& group)
    {
        // Copied before the loop, since the first child overwrites `attributes`.
        Attributes inherited;
        for (const QString& name : inheritedAttributes)
            if (attributes.contains(name))
                inherited.insert(name, attributes[name]);

        QString comment;
        // Each child is read up to its own end, so an end element seen here is the group's.
        while (!xml.atEnd() && xml.readNext() != QXmlStreamReader::EndElement) {
            if (xml.isComment())
                comment = xml.text().trimmed().toString();
            else if (xml.isStartElement() && !readUndrawn())
                explain(group.children.emplace_back(node(inherited)), std::exchange(comment, {}));
        }
    }

    // Children are read before their group is explained, so a comment nearer to the node is
    // already there and wins. The comment passes down through groups without an id as long as each
    // has a single child.
    static void explain(SvgNode& node, const QString& comment)
    {
        if (node.comment.isEmpty())
            node.comment = comment;
        if (node.id.isEmpty() && node.children.size() == 1)
            explain(node.children.front(), comment);
    }

    // Answers whether the element is one that shows nothing itself.
    bool readUndrawn()
    {
        const QStringView name = xml.name();
        if (name == u"linearGradient" || name == u"radialGradient") {
            readGradient();
        } else if (name == u"defs") {
            // Only gradients are picked out of <defs>, also from nested ones; shapes in there are
            // skipped with all they contain.
            while (xml.readNextStartElement())
                if (!readUndrawn())
                    xml.skipCurrentElement();
        } else if (name == u"title" || name == u"desc" || name == u"metadata" || !xml.prefix().isEmpty()) {
            xml.skipCurrentElement();
        } else {
            return false;
        }
        return true;
    }

    // Stores the gradient under its id for fill(), which looks it up while reading a later
    // element. Its attributes are read on their own, without anything from the surrounding group.
    void readGradient()
    {
        enter({});
        NamedGradient& named = gradients[attributes.value("id")];
        named.transform = transform("gradientTransform");
        // Unless told otherwise, the coordinates are shares of the outline's box, which is why the
        // defaults below lie between 0 and 1.
        named.fitsOutline = attributes.value("gradientUnits") != "userSpaceOnUse";
        if (xml.name() == u"linearGradient")
            named.gradient = QLinearGradient(point("x1", "y1"), point("x2", "y2", {1, 0}));
        else
            named.gradient = QRadialGradient(point("cx", "cy", {0.5, 0.5}), number("r", 0.5));
        while (xml.readNextStartElement()) {
            enter({});
            // An offset of "50%" becomes 0.5. Stops go through the palette as plain fills do.
            named.gradient.setColorAt(std::clamp(number("offset"), 0.0, 1.0), color("stop-color", "stop-opacity"));
            xml.skipCurrentElement();
        }
    }

    void readText(SvgNode& node)
    {
        node.kind = SvgNode::Kind::Text;
        node.anchor = point("x", "y");
        movie::TextFormat& format = node.format;
        // Only the first family counts: "'Some Font', serif" gives Some Font.
        format.font = attributes.value("font-family", format.font).section(',', 0, 0).remove('\'').trimmed();
        format.size = number("font-size", 16);
        const QString weight = attributes.value("font-weight", "normal");
        // Words other than these two, such as "bolder", aren't numbers and end in an error.
        format.weight = weight == "normal" ? 400 : weight == "bold" ? 700 : int(number("font-weight"));
        format.italic = attributes.value("font-style") == "italic";
        format.color = color("fill", "fill-opacity");
        const QString anchor = attributes.value("text-anchor");
        format.align = anchor == "middle" ? Qt::AlignHCenter : anchor == "end" ? Qt::AlignRight : Qt::AlignLeft;
        // Text in nested elements is joined to the rest, and runs of white space shrink to one
        // space. This call also moves `xml` to the element's end.
        node.text = xml.readElementText(QXmlStreamReader::IncludeChildElements).simplified();
    }

    void readPath(SvgNode& node)
    {
        node.kind = SvgNode::Kind::Path;
        node.path.outline = outline();
        node.path.outline.setFillRule(attributes.value("fill-rule") == "evenodd" ? Qt::OddEvenFill : Qt::WindingFill);
        // Needs the finished outline, because a gradient may be fitted to its box.
        node.path.fill = fill(node.path.outline);
        node.path.stroke = stroke();
        // Comes last, because outline() still asks `xml` for the element's name. Anything inside
        // the element, such as a title, is dropped.
        xml.skipCurrentElement();
    }

    QPainterPath outline() const
    {
        QPainterPath path;
        const QStringView name = xml.name();
        if (name == u"path" || name == u"polygon" || name == u"polyline") {
            const QString source = name == u"path" ? "d" : "points";
            const QString data = attributes.value(source);
            // Points are read as path data: "0,0 10,0 10,10" of a polygon becomes "M0,0 10,0
            // 10,10Z", where the pairs after the first are lines. A polyline stays open.
            const auto parsed = parseOutline(name == u"path" ? data : "M" + data + (name == u"polygon" ? "Z" : ""));
            if (!parsed)
                failAt(source);
            path = *parsed;
        } else if (name == u"rect") {
            // A radius given for one direction serves for both: rx="4" alone rounds the corners by
            // 4 and 4. Without either they are square.
            path.addRoundedRect(QRectF(point("x", "y"), QSizeF(number("width"), number("height"))),
                                number("rx", number("ry")), number("ry", number("rx")));
        } else if (name == u"circle" || name == u"ellipse") {
            // A circle has only `r`, which then serves as both radii.
            path.addEllipse(point("cx", "cy"), number("rx", number("r")), number("ry", number("r")));
        } else if (name == u"line") {
            path.moveTo(point("x1", "y1"));
            path.lineTo(point("x2", "y2"));
        } else {
            fail(QString("movies have no <%1>").arg(name));
        }
        return path;
    }

    QBrush fill(const QPainterPath& outline) const
    {
        const QString text = attributes.value("fill");
        if (text == "none")
            return {};
        // "url(#glow)" is looked up as "glow". A missing fill goes to color() and becomes black.
        if (!text.startsWith("url(#"))
            return color("fill", "fill-opacity");
        const auto named = gradients.constFind(text.sliced(5).remove(')'));
        if (named == gradients.cend())
            fail(QString("no gradient %1 stands before this").arg(text));
        const QRectF box = named->fitsOutline ? outline.boundingRect() : QRectF(0, 0, 1, 1);
        QBrush brush(named->gradient);
        // The gradient's own transform applies first, then the box: for a box at x 10 that is 100
        // wide, 0.5 lands at 60. For coordinates that don't refer to the outline, the box of 1 by
        // 1 at the origin changes nothing.
        brush.setTransform(named->transform * QTransform(box.width(), 0, 0, box.height(), box.x(), box.y()));
        return brush;
    }

    // Unlike a fill, a missing stroke means none. A gradient is refused here, since color() can't
    // read it.
    std::optional<movie::Stroke> stroke() const
    {
        if (attributes.value("stroke", "none") == "none")
            return {};
        const QString join = attributes.value("stroke-linejoin"), cap = attributes.value("stroke-linecap");
        return movie::Stroke{color("stroke", "stroke-opacity"), number("stroke-width", 1),
                             join == "round"   ? Qt::RoundJoin
                             : join == "bevel" ? Qt::BevelJoin
                                               : Qt::MiterJoin,
                             cap == "round"    ? Qt::RoundCap
                             : cap == "square" ? Qt::SquareCap
                                               : Qt::FlatCap};
    }

    struct NamedGradient {
        QGradient gradient;
        QTransform transform;
        bool fitsOutline = true;
    };

    QString file;
    QXmlStreamReader xml;
    // Not a copy, so the paints must outlive the reader.
    const Paints& paints;
    Attributes attributes;     // of the element that was entered last, over those it inherits
    QHash<QString, int> lines; // of all ids but those of gradients
    QHash<QString, NamedGradient> gradients;
};

} // namespace

Svg Svg::read(const QString& file, const Paints& paints)
{
    QFile source(file);
    if (!source.open(QIODevice::ReadOnly))
        throw Error(file, 0, "there is no such file");
    return Reader(file, source.readAll(), paints).read();
}

} // namespace moviec
