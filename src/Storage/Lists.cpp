/*
 * Reads and edits the list texts by splitting them, changing the entries and joining them again.
 * Each edit works on the caller's text in place, and the single-entry functions act on the first
 * match, so a read and the edit after it mean the same entry.
 */
#include "Storage/Lists.h"

#include "platform/data/Numbers.h"

#include <limits>

namespace lists {
namespace {

bool isEntryFor(const QString& entry, const QString& id)
{
    // The character after the id has to be ":" or the end; otherwise "wpn_1" would also match
    // "wpn_10:3".
    return entry.startsWith(id) && (entry.size() == id.size() || entry[id.size()] == ':');
}

QStringList::iterator findEntry(QStringList& texts, const QString& id)
{
    return std::find_if(texts.begin(), texts.end(), [&](const QString& entry) { return isEntryFor(entry, id); });
}

// An emptied list is the empty text; the null text would say that no character is loaded.
QString joined(const QStringList& texts)
{
    return texts.isEmpty() ? QString("") : texts.join(',');
}

} // namespace

QStringList split(const QString& list)
{
    return list.split(',', Qt::SkipEmptyParts);
}

Entry entryOf(const QString& text)
{
    return {text.section(':', 0, 0), wrapToInt32(readNumber(text.section(':', 1, 1)))};
}

std::vector<Entry> entries(const QString& list)
{
    std::vector<Entry> result;
    for (const QString& text : split(list))
        result.push_back(entryOf(text));
    return result;
}

QStringList ids(const QString& list)
{
    QStringList result = split(list);
    for (QString& entry : result)
        entry = entry.section(':', 0, 0);
    return result;
}

bool holds(const QString& list, const QString& id)
{
    QStringList texts = split(list);
    return findEntry(texts, id) != texts.end();
}

int numberOf(const QString& list, const QString& id)
{
    QStringList texts = split(list);
    const auto found = findEntry(texts, id);
    return found == texts.end() ? 0 : entryOf(*found).number;
}

void addCount(QString& list, const QString& id, qint64 amount)
{
    // Added in 64 bits, so that a large gain on top of a large count is cut to the greatest int
    // below instead of wrapping round to a negative one.
    const qint64 count = numberOf(list, id) + amount;
    if (count > 0)
        return setNumber(list, id, int(std::min<qint64>(count, std::numeric_limits<int>::max())));

    // Nothing is left: -2 for "wpn_01" turns "wpn_01:2,wpn_02:1" into "wpn_02:1". Without such an
    // entry the list stays untouched, so a loss never creates one.
    QStringList texts = split(list);
    if (const auto found = findEntry(texts, id); found != texts.end()) {
        texts.erase(found);
        list = joined(texts);
    }
}

void setNumber(QString& list, const QString& id, int number)
{
    // Replaces the whole entry where it stands, so an existing one keeps its place in the list.
    const QString entry = id + ':' + QString::number(number);
    QStringList texts = split(list);
    if (const auto found = findEntry(texts, id); found != texts.end())
        *found = entry;
    else
        texts.prepend(entry);
    list = joined(texts);
}

void addId(QString& list, const QString& id)
{
    // An entry with a number counts as held too: "skill_01:5" keeps "skill_01" from being added.
    if (!holds(list, id))
        list = list.isEmpty() ? id : id + ',' + list;
}

void removeId(QString& list, const QString& id)
{
    QStringList texts = split(list);
    // Written back only after a removal, so a null list stays null instead of becoming the empty
    // text.
    if (texts.removeIf([&](const QString& entry) { return isEntryFor(entry, id); }) > 0)
        list = joined(texts);
}

} // namespace lists
