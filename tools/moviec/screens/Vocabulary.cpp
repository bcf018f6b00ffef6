/*
 * Gathers what a screen's file can name. The kit is loaded first, then the screen's file, and each
 * load follows the files that it uses; definitions go into tables by name, and the other elements
 * are kept so that others can be like them. An element with 'like' is written out as a copy of its
 * original with the changes laid over it. Definitions are resolved while loading, so the original
 * of one has to be declared before it.
 */
#include "moviec/screens/Vocabulary.h"

#include "moviec/screens/Palette.h"

#include <QDir>
#include <QFileInfo>

namespace moviec::screens {
namespace {

constexpr int longestChainOfLikes = 16;

const Node* entry(const std::map<QString, Node>& table, const QString& key)
{
    const auto found = table.find(key);
    return found == table.end() ? nullptr : &found->second;
}

bool isCalled(const Node& node, const QString& name)
{
    return node.get("name") == name || wordsOf(node.get("class")).contains(name);
}

// Nearer the top wins, so that a name that several levels use means the outermost.
template <class Nodes>
auto findCalled(Nodes& nodes, const QString& name) -> decltype(&nodes[0])
{
    for (auto& node : nodes)
        if (isCalled(node, name) && node.get("like") != name && node.tag != "change" && node.tag != "label")
            return &node;
    for (auto& node : nodes)
        if (auto* found = findCalled(node.children, name))
            return found;
    return nullptr;
}

void applyChanges(Node& target, const Node& changes)
{
    // The attributes of the changes win over those of the target.
    for (const auto& [attribute, value] : changes.attributes)
        target.set(attribute, value);
    for (Node child : changes.children) {
        if (child.tag != "change") {
            target.children.push_back(std::move(child));
            continue;
        }
        // Taken off the copy, because what remains is set as attributes on the changed element.
        const QString name = child.take("of");
        Node* changed = findCalled(target.children, name);
        if (!changed)
            child.fail(QString("there is no '%1' to change").arg(name));
        applyChanges(*changed, child);
    }
    // The result counts as written where the changes are. Errors point there, and declare sees a
    // screen's variant of a kit component as the screen's own.
    target.file = changes.file;
    target.line = changes.line;
}

} // namespace

Vocabulary::Vocabulary(Workbench& bench, const QString& screenFile) : bench(bench)
{
    for (const QString& file : bench.list("kit", "*.xml"))
        load("kit/" + QFileInfo(file).fileName());
    // Forgets the kit's files, so that locate begins beside the screen and doesn't search the
    // kit's folder on its own account.
    files.clear();
    ownClips = load(screenFile);
}

std::vector<Node> Vocabulary::load(const QString& file)
{
    // A file is noted before it is parsed, so one that is used twice is read once, and files that
    // use each other don't recurse for ever.
    if (files.contains(file))
        return {};
    files << file;

    Node root = parseXml(bench.read(file), file);
    std::vector<Node> rest;
    for (Node& node : root.children) {
        if (node.tag == "define")
            declare(components, "tag", node.has("like") ? withChanges(node) : node);
        else if (node.tag == "style")
            declare(styles, "id", node);
        else if (node.tag == "color")
            for (Node& shade : shadesOf(node))
                declare(colors, "id", std::move(shade));
        else if (node.tag == "use")
            std::ranges::move(load(locate(node.get("file"), node)), std::back_inserter(usedClips));
        else
            rest.push_back(std::move(node));
    }
    // The root "art" is just a wrapper for several elements; any other root is itself the one
    // element of the file.
    if (root.tag == "art")
        return rest;
    root.children = std::move(rest);
    return {root};
}

// A screen's own word hides the kit's, so that the kit can grow without breaking a screen.
void Vocabulary::declare(std::map<QString, Node>& table, const QString& key, Node declaration) const
{
    const QString name = declaration.take(key);
    if (name.isEmpty())
        declaration.fail(QString("<%1> needs '%2'").arg(declaration.tag, key));
    const Node* earlier = entry(table, name);
    // Two definitions clash only if both are in the kit or both outside it. Otherwise the later
    // one, the screen's, replaces the kit's.
    if (earlier && earlier->file.startsWith("kit/") == declaration.file.startsWith("kit/"))
        declaration.fail(QString("'%1' is already defined in %2:%3").arg(name, earlier->file).arg(earlier->line));
    table[name] = std::move(declaration);
}

const Node* Vocabulary::component(const QString& tag) const
{
    return entry(components, tag);
}

const Node* Vocabulary::style(const QString& id) const
{
    return entry(styles, id);
}

QColor Vocabulary::color(const QString& name) const
{
    const QString base = name.section('/', 0, 0);
    const Node* declared = entry(colors, base);
    const QString digits = declared ? declared->get("value") : base;
    // Only values with '#' count, so a colour name that Qt knows but nobody declared stays
    // invalid.
    QColor result = digits.startsWith('#') ? QColor(digits) : QColor();
    if (!result.isValid() || base == name)
        return result;
    bool isNumber = false;
    const int percent = name.section('/', 1).toInt(&isNumber);
    if (!isNumber || percent < 0 || percent > 100)
        return {};
    // "jade/60" gives an alpha of 153, and 100 per cent gives 255.
    result.setAlpha(qRound(percent * 2.55));
    return result;
}

const Node& Vocabulary::original(const Node& copy) const
{
    const QString name = copy.get("like");
    // A definition can be like another definition only. Other elements are sought in the screen's
    // own file first, then in the used ones.
    const Node* found = copy.tag == "define" ? component(name) : findCalled(ownClips, name);
    if (!found && copy.tag != "define")
        found = findCalled(usedClips, name);
    if (!found)
        copy.fail(QString("there is no '%1' to be like").arg(name));
    if (found->tag != copy.tag)
        copy.fail(QString("'%1' is a <%2>").arg(name, found->tag));
    return *found;
}

Node Vocabulary::withChanges(Node copy, int depth) const
{
    // Elements that are like each other would go round without end; the depth puts a stop to it.
    if (depth > longestChainOfLikes)
        copy.fail("it is like itself");
    Node result = original(copy);
    // The original's own 'like' is settled first: if a is like b and b like c, then c gets b's
    // changes and after them a's.
    if (result.has("like"))
        result = withChanges(result, depth + 1);
    // The copy doesn't inherit these two, but it can set its own, since its attributes are applied
    // afterwards.
    result.take("class");
    result.take("movie");
    copy.take("like");
    applyChanges(result, copy);
    return result;
}

QString Vocabulary::locate(const QString& name, const Node& where) const
{
    QStringList folders;
    for (const QString& file : files)
        folders << QFileInfo(file).path();
    // The first hit wins: the screen's folder, then those of used files in the order of loading,
    // then the top. While files are still loading, only those begun so far are searched.
    for (const QString& folder : folders << ".") {
        const QFileInfo candidate(QDir::cleanPath(folder + '/' + name));
        if (!bench.list(candidate.path(), candidate.fileName()).isEmpty())
            return candidate.filePath();
    }
    where.fail(QString("there is no file '%1'").arg(name));
}

} // namespace moviec::screens
