/*
 * Keeps the same values in a record, for reaching them by key, and in a list, which carries the
 * order. Adding writes to both; a removal looks the value up on one side and then finds it on the
 * other by comparing values. Sorting rearranges the list alone and leaves the record as it was.
 */
#include "legacy/client/utils/AssociateArray.h"

#include <algorithm>

namespace legacy {

namespace {

// Negative when `left` goes first. `order` is a set of flags: with 3, NUMERIC and DESCENDING, 9
// against 5 gives 1 and then -1, so 9 goes first. CASEINSENSITIVE matters only for texts, as
// NUMERIC is tested before it.
int compareFields(const Value& left, const Value& right, int order)
{
    int difference = 0;
    if (order & AssociateArray::NUMERIC)
        difference = (left.toNumber() > right.toNumber()) - (left.toNumber() < right.toNumber());
    else
        difference = left.toString().compare(
            right.toString(), order & AssociateArray::CASEINSENSITIVE ? Qt::CaseInsensitive : Qt::CaseSensitive);
    return order & AssociateArray::DESCENDING ? -difference : difference;
}

// Sorts a copy and writes it back place by place, so the list stays the same object. The sort is
// stable: items that tie keep their order.
void sortList(Value& list, const std::function<bool(const Value&, const Value&)>& isBefore)
{
    std::vector<Value> sorted(list.begin(), list.end());
    std::ranges::stable_sort(sorted, isBefore);
    for (int position = 0; const Value& item : sorted)
        list.setAt(position++, item);
}

} // namespace

AssociateArray::AssociateArray(const Value& source, const QStringList& fields, const std::vector<int>& orders)
    : map(source.orElse(Value::record()))
{
    for (const auto& [key, value] : map.fields())
        list.push(value);
    if (!fields.isEmpty())
        sortOn(fields, orders);
}

void AssociateArray::addItem(const QString& key, const Value& value)
{
    map.set(key, value);
    list.push(value);
}

Value AssociateArray::removeById(const QString& key)
{
    if (!contains(key))
        return nullptr;
    // Taken before the key is cleared, because the search in the list needs it.
    const Value value = map[key];
    map.set(key, nullptr);
    const auto found = std::ranges::find_if(list, [&](const Value& item) { return isSame(item, value); });
    if (found != list.end())
        list.removeAt(int(found - list.begin()));
    return value;
}

Value AssociateArray::removeByPos(unsigned position)
{
    // A negative position arrives here as a huge unsigned number, so it ends in null as well.
    if (position >= unsigned(length()))
        return nullptr;
    const Value value = getByPos(position);
    for (const auto& [key, stored] : map.fields())
        if (isSame(stored, value))
            map.set(key, nullptr);
    list.removeAt(int(position));
    return value;
}

// Records and lists by identity, all else by what it is.
bool AssociateArray::isSame(const Value& left, const Value& right)
{
    return left.identity() || right.identity() ? left.isSameAs(right) : left == right;
}

void AssociateArray::sort()
{
    sortList(list, [](const Value& left, const Value& right) { return left.toString() < right.toString(); });
}

void AssociateArray::sortOn(const QStringList& fields, const std::vector<int>& orders)
{
    // The first field that differs decides. Fields beyond the end of `orders` are compared as
    // texts: two fields with orders {1} compare the first as numbers and the second as text.
    sortList(list, [&](const Value& left, const Value& right) {
        for (int index = 0; const QString& field : fields) {
            const int order = size_t(index) < orders.size() ? orders[index] : int(AsText);
            if (const int difference = compareFields(left[field], right[field], order))
                return difference < 0;
            ++index;
        }
        return false;
    });
}

} // namespace legacy
