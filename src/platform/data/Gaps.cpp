/*
 * Makes lists of records whose keys are whole numbers. `withoutGaps` repairs nested values first,
 * puts them back in place, and leaves the choice for each record to `listOrRecord`.
 */
#include "platform/data/Gaps.h"

#include <map>

Value listOrRecord(std::vector<Value::Field> fields)
{
    std::map<int, Value> items;
    for (const auto& [key, value] : fields) {
        const int index = key.isEmpty() || !key[0].isDigit() ? -1 : key.toInt();
        // Writing the number out again rules out keys such as "01" and those too large for an int.
        if (index < 0 || key != QString::number(index))
            return Value::recordOf(std::move(fields));
        items.emplace(index, value);
    }
    if (!items.contains(0))
        return Value::recordOf(std::move(fields));
    Value list = Value::list();
    // The map is ordered by number, so "10" comes after "2", and the keys 0, 2, 5 become the
    // places 0, 1, 2.
    for (const auto& [index, item] : items)
        list.push(item);
    return list;
}

Value withoutGaps(Value heard)
{
    for (int index = 0; const Value& item : heard) {
        if (item.identity())
            heard.setAt(index, withoutGaps(item));
        ++index;
    }
    if (!heard.isRecord())
        return heard;
    for (const auto& [key, value] : heard.fields())
        if (value.identity())
            heard.set(key, withoutGaps(value));
    return heard["0"].isMissing() ? heard : listOrRecord(heard.fields());
}
