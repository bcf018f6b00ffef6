/*
 * Writes a first screen in XML from an SVG model, along with an SVG of the art that stays a
 * picture. Drafter cuts the stage into clips, and children() walks each group: plain art is
 * gathered into pictures, and the rest goes through any(), which writes a text, a component, a
 * picture or a nested group and calls children() again for the last. A table, searched by
 * data-kit, says which component a group becomes. The picture SVG and the counters are shared by
 * all clips of a draft, so one Drafter serves one draft() call.
 */
#include "moviec/screens/Draft.h"

#include "moviec/screens/SvgWriter.h"
#include "moviec/screens/Xml.h"

namespace moviec::screens {
namespace {

constexpr double stageWidth = 1920;

struct Counterpart {
    QString kit;             // data-kit begins with this; the first that matches holds
    QString element;         // the tag, with what is always so
    QString words;           // the attribute that takes its first text
    QString texts, clips;    // the attributes that take the ids within it, in order; "!": made up if it is missing
    std::optional<int> wide; // its size, against the far edges of its first path
    std::optional<int> high;
};

// Stands in place of attribute names: the named parts within are written out as child elements
// instead.
const QString asChildren = "*";

// Longer prefixes have to stand before the shorter ones they begin with: with "button" ahead of
// "button-ink", an ink button would become a plain one. As for the sizes, a window whose first
// path ends at 500,300 gets width 508 and height 298.
const std::vector<Counterpart> counterparts{
    {"window", "window", "title", "titleName", "close", 8, -2},
    {"popup", "popup", "title", "", asChildren, 4, 10},
    {"button-paper", R"(button kind="paper")", "text", "", asChildren, 0, 0},
    {"button-ink", R"(button kind="ink")", "text", "", asChildren, -8, 3},
    {"button-chosen", R"(button states="selected")", "text", "", asChildren, -8, -4},
    {"button-off", R"(button states="off")", "text", "", asChildren, 0, 0},
    {"button", "button", "text", "", asChildren, 0, 0},
    {"close", "close"},
    {"tab-off", "tab", "text", "", "", 0},
    {"tab", R"(tab preview="selected")", "text", "", "", 0},
    {"pager", "pager", "", "page!", "previous! next!"},
    {"search", "search", "hint", "input!", "find!", 0},
    {"field", "field", "sample", "input!", "", 0},
    {"stepper", "stepper", "sample", "value!", "less! more!", 52},
    {"switch", "switch"},
    {"radio", "radio"},
    {"scroll-bar", "scroll-bar", "", "", "track! thumb!", {}, 8},
    {"icon-slot", "icon-slot", "", "", "holder!"},
    {"reward-", "reward-slot", "", "amount!", "item! skill!"},
    {"item-", "item-slot", "", "level amount", "holder!", 0, -3},
    {"skill-", "skill-slot", "", "cooldown", "holder!"},
    {"head-holder", "head-holder", "", "", "holder!"},
    {"bar-cp", R"(bar color="indigo")", "", "value", "fill!", 0, 0},
    {"bar-xp", R"(bar color="gold")", "", "value", "fill!", 0, 0},
    {"bar-", "bar", "", "value", "fill!", 0, 0},
    {"money-token", R"(money icon="symbol-token")", "sample", "value!", "plus", 8},
    {"money", "money", "sample", "value!", "plus", 8},
    {"countdown", "countdown", "", "value!", "", 4},
    {"hud-button", R"(hud-button icon="icon-star")", "text"},
    {"sign", "sign", "text"},
    {"sash", "sash", "", "", asChildren, 48},
    {"character-frame", "character-frame"},
    {"rank-bar", "rank-bar", "", "caption!", "fill!"},
    {"agility-bar", "agility-bar"},
    {"turn-timer", "turn-timer", "", "value!"},
    {"name-plate", "name-plate", "sample", "caption!", "fill!", 0},
    {"dialogue", "dialogue", "speaker", "", "", -6, 0},
    {"tooltip", "tooltip", "title", "", "", -6, 12},
    {"toast", "toast", "text", "", "", 0},
    {"preview", "preview-box", "", "", "holder", 0, -4},
};

const Counterpart* counterpartOf(const SvgNode& node)
{
    // A node without data-kit gives an empty text, which begins with none of the entries, so the
    // result is null.
    const auto found = std::ranges::find_if(
        counterparts, [&](const Counterpart& entry) { return node.data.value("kit").startsWith(entry.kit); });
    return found == counterparts.end() ? nullptr : &*found;
}

// Begins with a space, so that results can be strung together after a tag. An empty value gives
// nothing at all, which lets callers pass optional values without a check. Name and value go in
// with one arg() call, so a "%1" in the value stays as it is.
QString attribute(const QString& name, const QString& value)
{
    return value.isEmpty() ? QString() : QString(R"( %1="%2")").arg(name, value.toHtmlEscaped());
}

// Always with x and y, since some components would otherwise place themselves.
QString placeOf(const QTransform& matrix)
{
    // Compared as written, so that equal scales give one number, "1.5", and unequal ones two, "1.5
    // 2".
    const QString across = shortNumber(matrix.m11(), 3), down = shortNumber(matrix.m22(), 3);
    return attribute("x", shortNumber(matrix.dx(), 0)) + attribute("y", shortNumber(matrix.dy(), 0)) +
           (matrix.type() == QTransform::TxScale ? attribute("scale", across == down ? across : across + ' ' + down)
                                                 : "");
}

// Goes in document order, parents before their children, and looks on inside a match too. The
// pointers lead into the tree, so it mustn't change while they are in use.
void collect(const SvgNode& node, const auto& isWanted, std::vector<const SvgNode*>& found)
{
    for (const SvgNode& child : node.children) {
        if (isWanted(child))
            found.push_back(&child);
        collect(child, isWanted, found);
    }
}

std::vector<const SvgNode*> allWithin(const SvgNode& node, const auto& isWanted)
{
    std::vector<const SvgNode*> found;
    collect(node, isWanted, found);
    return found;
}

bool isText(const SvgNode& node)
{
    return node.kind == SvgNode::Kind::Text;
}

bool isNamed(const SvgNode& node)
{
    return !node.id.isEmpty();
}

bool isElement(const SvgNode& node)
{
    return isNamed(node) || isText(node) || counterpartOf(node);
}

// A rotated node is art with all it holds, texts and names included, as placeOf() has no way to
// write a rotation. Any other node is art only if neither it nor anything within it has an id, a
// text or a counterpart.
bool isOnlyArt(const SvgNode& node)
{
    return node.transform.isRotating() || (!isElement(node) && allWithin(node, isElement).empty());
}

class Drafter {
public:
    explicit Drafter(QString name) : name(std::move(name)) {}

    // What one picture can't show at once stands to the right of the stage, and becomes clips of its own.
    Draft draft(SvgNode stage)
    {
        // Stable, so both parts keep their drawing order. With the name Shop, the stage becomes
        // the class Shop and two asides become Shop2 and Shop3.
        const auto asides = std::ranges::stable_partition(
            stage.children, [](const SvgNode& child) { return child.transform.dx() < stageWidth; });
        std::vector<SvgNode> clips(asides.begin(), asides.end());
        stage.children.erase(asides.begin(), asides.end());
        clips.insert(clips.begin(), std::move(stage));

        QStringList lines;
        // Only the children of an aside are written; its own place beside the stage is dropped.
        for (size_t index = 0; index < clips.size(); ++index)
            lines << element("clip" + attribute("class", index ? name + QString::number(index + 1) : name),
                             children(clips[index], {}));
        return {element("art", lines).join('\n') + '\n', pictures.finished()};
    }

private:
    // Each level adds two spaces to lines that the inner levels have already indented. The closing
    // tag is the opening up to its first space, so the opening may carry attributes.
    static QStringList element(const QString& opening, QStringList content = {})
    {
        if (content.isEmpty())
            return {'<' + opening + "/>"};
        for (QString& line : content)
            line.prepend("  ");
        return QStringList{'<' + opening + '>'} << content << "</" + opening.section(' ', 0, 0) + '>';
    }

    // Models write ids as whole paths.
    static QString nameOf(const SvgNode& node, const QString& path)
    {
        // Within "shop", the id "shop.buy" becomes "buy", while "shopper" stays whole for want of
        // the dot.
        return node.id.startsWith(path + '.') ? node.id.mid(path.size() + 1) : node.id;
    }

    QStringList children(const SvgNode& group, const QString& path)
    {
        QStringList lines;
        SvgNode art;
        for (const SvgNode& child : group.children) {
            if (isOnlyArt(child)) {
                art.children.push_back(child);
                continue;
            }
            // The art gathered so far goes out before the element and the gathering starts anew,
            // which keeps the order of drawing: art, text, art gives two pictures with the text
            // between them.
            lines << picture(std::exchange(art, {}));
            lines << any(child, path);
        }
        return lines << picture(art);
    }

    // The order of the tests counts: a text stays a text even with a data-kit, and a path with a
    // counterpart becomes the component. The inner path is the id of the nearest named group, so
    // an unnamed group in between doesn't keep nameOf() from shortening ids.
    QStringList any(const SvgNode& node, const QString& path)
    {
        const QString named = attribute("name", nameOf(node, path)), inner = isNamed(node) ? node.id : path;
        if (isText(node))
            return text(node, named);
        if (const Counterpart* counterpart = counterpartOf(node))
            return component(node, *counterpart, named, inner);
        if (node.kind == SvgNode::Kind::Path)
            return picture({.children = {node}}, named);
        return element((isNamed(node) ? "clip" + named : "group") + placeOf(node.transform), children(node, inner));
    }

    QStringList picture(const SvgNode& art, const QString& named = {})
    {
        // Callers pass on whatever they have gathered, even nothing, and that mustn't use up a
        // number.
        if (art.children.empty())
            return {};
        const QString id = QString("art%1").arg(++pictureCount);
        pictures.addGroup(id, art.flatten());
        return element("picture" + named + attribute("src", name + ".svg#" + id));
    }

    static QStringList text(const SvgNode& node, const QString& named)
    {
        const movie::TextFormat& format = node.format;
        const double share = format.align == Qt::AlignRight ? 1 : format.align == Qt::AlignHCenter ? 0.5 : 0;
        // A named text gets room for other words: 0.7 of its size per letter, but at least 4
        // sizes. Eight letters at size 20 give 5.6 * 20 = 112; centered, the left edge lies 56 to
        // the left of the anchor. An unnamed text has width 0, so its x is the anchor itself. Both
        // are moved up by 1.08 sizes, here 21.6.
        const double width = named.isEmpty() ? 0 : std::max(4.0, node.text.size() * 0.7) * format.size;
        const QPointF corner = node.transform.map(node.anchor) - QPointF(width * share, format.size * 1.08);
        // The words of a named text are only a sample; without a name they are the text itself.
        return element("text" + named +
                       attribute("style", format.font != "Lato" ? "heading"
                                          : format.weight > 700 ? "strong"
                                                                : "") +
                       attribute("size", shortNumber(format.size)) + attribute("color", format.color.name()) +
                       attribute("align", share == 1  ? "right"
                                          : share > 0 ? "center"
                                                      : "") +
                       placeOf(QTransform::fromTranslate(corner.x(), corner.y())) +
                       (width ? attribute("width", shortNumber(width, 0)) : "") +
                       attribute(named.isEmpty() ? "text" : "sample", node.text));
    }

    QStringList component(const SvgNode& node, const Counterpart& counterpart, const QString& named,
                          const QString& path)
    {
        QString opening = counterpart.element + named + placeOf(node.transform);
        // The first path alone sets the size. Without any path, neither width nor height is
        // written.
        if (const std::vector<movie::Path> art = node.flatten(); !art.empty()) {
            const QPointF corner = art.front().outline.boundingRect().bottomRight();
            if (counterpart.wide)
                opening += attribute("width", shortNumber(corner.x() + *counterpart.wide, 0));
            if (counterpart.high)
                opening += attribute("height", shortNumber(corner.y() + *counterpart.high, 0));
        }
        // The first text counts whether or not it has an id.
        if (const auto texts = allWithin(node, isText); !texts.empty() && !counterpart.words.isEmpty())
            opening += attribute(counterpart.words, texts.front()->text);

        const auto isNamedText = [](const SvgNode& inner) { return isNamed(inner) && isText(inner); };
        const auto isNamedClip = [](const SvgNode& inner) { return isNamed(inner) && !isText(inner); };
        // Just the ids are handed over here; nothing else within the group is written.
        if (counterpart.clips != asChildren)
            return element(opening + names(counterpart.texts, allWithin(node, isNamedText), path) +
                           names(counterpart.clips, allWithin(node, isNamedClip), path));
        QStringList content;
        // Children with neither an id nor a counterpart are not written.
        for (const SvgNode& child : node.children)
            if (isNamed(child) || counterpartOf(child))
                content << any(child, path);
        return element(opening, content);
    }

    // Deals the nodes out to the parameters in order. For "previous! next!" and a single node
    // called "back", the result is previous="back" next="next1", the 1 coming from a count that
    // runs through the whole draft. A parameter without "!" is skipped when the nodes run out, and
    // nodes left over are ignored.
    QString names(const QString& parameters, const std::vector<const SvgNode*>& nodes, const QString& path)
    {
        QString attributes;
        auto node = nodes.begin();
        for (const QString& word : wordsOf(parameters)) {
            const QString parameter = word.section('!', 0, 0);
            if (node != nodes.end())
                attributes += attribute(parameter, nameOf(**node++, path));
            else if (word != parameter)
                attributes += attribute(parameter, parameter + QString::number(++madeUpCount));
        }
        return attributes;
    }

    const QString name;
    SvgWriter pictures;
    int pictureCount = 0, madeUpCount = 0;
};

} // namespace

Draft draftOf(const Svg& model, const QString& name)
{
    // The root is copied into draft(), which takes it apart.
    return Drafter(name).draft(model.root);
}

} // namespace moviec::screens
