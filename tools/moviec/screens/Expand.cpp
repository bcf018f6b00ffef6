/*
 * Rewrites the clips of a vocabulary into plain elements, depth first. expandAll() settles likes
 * and the place for children, expandSeries() repeats a node for each value, and expandOne() tests
 * the condition, fills in formulas, expands the children and lets instantiate() replace a
 * component, whose body goes through expandAll() again. Context travels down with the variables,
 * the children passed in, the caller to blame and the depth, while results are appended to the
 * list of the level above.
 */
#include "moviec/screens/Expand.h"

#include "moviec/screens/Formula.h"

namespace moviec::screens {
namespace {

// Elements and components both count as levels, so this stops a component that uses itself.
constexpr int deepestNesting = 64;
// Limits 'to' minus 'from', so 0 to 2000 still passes with its 2001 values; a list in 'each' isn't
// limited.
constexpr int longestSeries = 2000;

// What any element takes, and so every component, without declaring it.
const QStringList commonAttributes = wordsOf(
    "name class movie x y anchor box scale rotation flip pivot alpha tint brightness saturation glow outline shadow "
    "on label unfolds folds preview frames states stops");

struct Context {
    Variables variables;
    const std::vector<Node>* children = nullptr; // what <children/> stands for
    const Node* caller = nullptr;                // who is blamed for a mistake within another file's component
    int depth = 0;
};

bool belongsToItsParent(const Node& node)
{
    return node.tag == "key" || node.tag == "label";
}

bool hasPlaceForChildren(const Node& node)
{
    return node.tag == "children" || std::ranges::any_of(node.children, hasPlaceForChildren);
}

class Expander {
public:
    Expander(const Vocabulary& vocabulary, Purpose purpose) : vocabulary(vocabulary), purpose(purpose) {}

    Variables globals() const { return {{"previewing", purpose == Purpose::Preview ? "yes" : "no"}}; }

    // A like is resolved before the series, so an 'each', 'from' or 'to' that comes with it counts
    // too.
    void expandAll(const std::vector<Node>& nodes, const Context& context, std::vector<Node>& result) const
    {
        for (const Node& node : nodes) {
            // These were already expanded with the caller's variables, so they are copied as they
            // are.
            if (node.tag == "children" && context.children)
                result.insert(result.end(), context.children->begin(), context.children->end());
            else if (node.has("like"))
                expandSeries(vocabulary.withChanges(node), context, result);
            else
                expandSeries(node, context, result);
        }
    }

private:
    // Inside a component from another file, a mistake is shown at the caller's line, and the
    // component's own place goes into 'within'.
    static Node emptyLike(const Node& node, const Context& context)
    {
        if (!context.caller)
            return {.tag = node.tag, .file = node.file, .line = node.line};
        const QString within = QString("<%1>, %2:%3").arg(context.caller->tag, node.file).arg(node.line);
        return {.tag = node.tag, .file = context.caller->file, .line = context.caller->line, .within = within};
    }

    static QStringList seriesOf(const Node& node, const Context& context)
    {
        const Node where = emptyLike(node, context);
        if (node.has("each"))
            return wordsOf(fillIn(node.get("each"), context.variables, where));
        bool hasFirst = false, hasLast = false;
        const int first = fillIn(node.get("from"), context.variables, where).toInt(&hasFirst);
        const int last = fillIn(node.get("to"), context.variables, where).toInt(&hasLast);
        // Counted in 64 bits, since the difference of two ints may not fit into one. If 'from' is
        // above 'to', the series is empty and the element disappears.
        if (!hasFirst || !hasLast || qint64(last) - first > longestSeries)
            where.fail("a series needs two whole numbers, 'from' and 'to'");
        QStringList values;
        for (int number = first; number <= last; ++number)
            values << QString::number(number);
        return values;
    }

    void expandSeries(const Node& node, const Context& context, std::vector<Node>& result) const
    {
        if (!node.has("each") && !node.has("from") && !node.has("to"))
            return expandOne(node, context, result);
        Node member = node;
        for (const char* attribute : {"each", "from", "to", "as"})
            member.take(attribute);
        Context inner = context;
        int index = 0;
        for (const QString& value : seriesOf(node, context)) {
            // With each="red blue" as="color", the first member sees both % and color as red, and
            // index as 0. A series inside this one hides the outer %, so 'as' keeps the value
            // within reach.
            inner.variables["%"] = inner.variables[node.get("as")] = value;
            inner.variables["index"] = QString::number(index++);
            expandOne(member, inner, result);
        }
    }

    void expandOne(const Node& source, Context context, std::vector<Node>& result) const
    {
        Node node = emptyLike(source, context);
        if (++context.depth > deepestNesting)
            node.fail(QString("<%1> contains itself").arg(node.tag));
        // Tested before the other attributes are filled in, so their formulas may rely on the
        // condition.
        if (source.has("if") && !isTrue(fillIn(source.get("if"), context.variables, node)))
            return;
        for (const auto& [attribute, value] : source.attributes)
            if (attribute != "if")
                node.attributes.emplace_back(attribute, fillIn(value, context.variables, node));
        if (isLeftOut(node))
            return;
        // Children are expanded here, with the variables of this place, before a component gets
        // hold of them.
        expandAll(source.children, context, node.children);
        const Node* component = vocabulary.component(node.tag);
        result.push_back(component ? instantiate(*component, node, context) : std::move(node));
    }

    bool isLeftOut(Node& node) const
    {
        // "only" leaves the element out of the game and "no" out of a preview. Any other value is
        // kept, for the element to use as its own attribute.
        const QString preview = node.get("preview");
        if (preview != "only" && preview != "no")
            return false;
        node.take("preview");
        return (preview == "only") != (purpose == Purpose::Preview);
    }

    // A default may build on what was given and on the defaults before it.
    Variables argumentsOf(const Node& component, const Node& call) const
    {
        // Starts from the globals alone: a component doesn't see the variables of the place it is
        // used at.
        Variables arguments = globals();
        for (const auto& [attribute, value] : call.attributes) {
            if (!component.has(attribute) && !commonAttributes.contains(attribute))
                call.fail(QString("<%1> has no attribute '%2'").arg(call.tag, attribute));
            arguments[attribute] = value;
        }
        for (const auto& [parameter, standard] : component.attributes) {
            if (call.has(parameter))
                continue;
            if (standard == "?")
                call.fail(QString("<%1> needs '%2'").arg(call.tag, parameter));
            // With size="20" and width="{size * 2}" declared in that order, a call without either
            // gets a width of 40, and one with size="30" gets 60.
            arguments[parameter] = fillIn(standard, arguments, call);
        }
        return arguments;
    }

    Node instantiate(const Node& component, const Node& call, const Context& outer) const
    {
        const Variables arguments = argumentsOf(component, call);
        Node group{.tag = "group", .file = call.file, .line = call.line, .within = call.within};
        if (!arguments["width"].isEmpty() && !arguments["height"].isEmpty())
            group.set("box", arguments["width"] + ' ' + arguments["height"]);
        for (const QString& attribute : commonAttributes)
            if (arguments.contains(attribute))
                group.set(attribute, arguments[attribute]);
        // A component that declares one of these deals with it in its own body, so the group
        // mustn't carry it as well.
        for (const char* handedOn : {"name", "preview"})
            if (component.has(handedOn))
                group.take(handedOn);

        std::vector<Node> children;
        for (const Node& child : call.children)
            (belongsToItsParent(child) ? group.children : children).push_back(child);
        if (!children.empty() && !hasPlaceForChildren(component))
            call.fail(QString("<%1> has no place for children").arg(call.tag));

        // The outermost caller stays the one to blame. Within a single file there is none, and
        // mistakes show at their own line.
        const Node* caller = outer.caller ? outer.caller : component.file != call.file ? &call : nullptr;
        expandAll(component.children, {arguments, &children, caller, outer.depth}, group.children);
        return group;
    }

    const Vocabulary& vocabulary;
    const Purpose purpose;
};

} // namespace

std::vector<Node> expand(const Vocabulary& vocabulary, Purpose purpose)
{
    const Expander expander(vocabulary, purpose);
    std::vector<Node> result;
    expander.expandAll(vocabulary.clips(), {expander.globals()}, result);
    return result;
}

} // namespace moviec::screens
