/*
 * Builds a tree of nodes from XML bytes by recursive descent, and finds a node's attributes by
 * linear search through a list in written order. The recursion shares one stream reader: a call
 * starts on its element's start tag and returns on the matching end tag, so the caller's loop goes
 * on with the next sibling. parseXml then reads to the end of the bytes and throws if the reader
 * met an error, so no half-read tree gets out.
 */
#include "moviec/screens/Xml.h"

#include <QXmlStreamReader>

namespace moviec::screens {
namespace {

auto attributeNamed(auto& attributes, const QString& name)
{
    return std::ranges::find(attributes, name, &std::pair<QString, QString>::first);
}

// The reader counts lines where a tag ends; a person looks where it begins.
Node readElement(QXmlStreamReader& reader, const QString& file, int line)
{
    Node node{.tag = reader.name().toString(), .file = file, .line = line};
    for (const QXmlStreamAttribute& attribute : reader.attributes())
        node.attributes.emplace_back(attribute.name().toString(), attribute.value().toString());

    QString words;
    while (!reader.atEnd()) {
        // Taken before readNext, while the reader still stands at the end of the previous token,
        // which is where the next one begins.
        const int nextLine = int(reader.lineNumber());
        reader.readNext();
        if (reader.isEndElement())
            break;
        if (reader.isStartElement())
            node.children.push_back(readElement(reader, file, nextLine));
        else if (reader.isCharacters())
            words += reader.text();
    }
    // Text on both sides of a child is joined, so "one <b/> two" gives "one two". It replaces a
    // written attribute of the same name.
    if (!words.trimmed().isEmpty())
        node.set("text", words.simplified());
    return node;
}

} // namespace

bool Node::has(const QString& attribute) const
{
    return attributeNamed(attributes, attribute) != attributes.end();
}

QString Node::get(const QString& attribute) const
{
    const auto found = attributeNamed(attributes, attribute);
    return found == attributes.end() ? QString() : found->second;
}

void Node::set(const QString& attribute, const QString& value)
{
    if (const auto found = attributeNamed(attributes, attribute); found != attributes.end())
        found->second = value;
    else
        attributes.emplace_back(attribute, value);
}

QString Node::take(const QString& attribute)
{
    QString value = get(attribute);
    std::erase_if(attributes, [&](const auto& entry) { return entry.first == attribute; });
    return value;
}

void Node::fail(const QString& message) const
{
    throw Error("art/" + file, line, within.isEmpty() ? message : message + " (in " + within + ")");
}

Node parseXml(const QByteArray& bytes, const QString& file)
{
    QXmlStreamReader reader(bytes);
    Node root;
    if (reader.readNextStartElement())
        root = readElement(reader, file, int(reader.lineNumber()));
    // An error also makes atEnd true, so this loop and the one in readElement end on broken input.
    while (!reader.atEnd())
        reader.readNext();
    if (reader.hasError())
        throw Error("art/" + file, int(reader.lineNumber()), reader.errorString());
    return root;
}

QStringList wordsOf(const QString& text)
{
    return text.simplified().split(' ', Qt::SkipEmptyParts);
}

} // namespace moviec::screens
