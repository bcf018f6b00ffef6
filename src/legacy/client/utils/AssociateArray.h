#pragma once

#include "platform/data/Value.h"

namespace legacy {

// A record whose values also stand in a list, in an order of its own.
class AssociateArray {
public:
    enum Order { AsText = 0, NUMERIC = 1, DESCENDING = 2, CASEINSENSITIVE = 4 }; // joined with |

    // The given record is used itself, not a copy.
    explicit AssociateArray(const Value& source = {}, const QStringList& fields = {},
                            const std::vector<int>& orders = {});

    bool contains(const QString& key) const { return map[key].toBool(); } // so 0, false and "" aren't contained
    Value getById(const QString& key) const { return map[key]; }
    Value getByPos(unsigned position) const { return list[qsizetype(position)]; }
    void addItem(const QString& key, const Value& value);

    // They answer what was taken out, or null. Its key stays in the record, with null.
    Value removeById(const QString& key);
    Value removeByPos(unsigned position);

    void sort(); // by the items' texts
    // By these fields, one after the other, each with its order.
    void sortOn(const QStringList& fields, const std::vector<int>& orders = {});

    // The list and the record themselves.
    const Value& arr() const { return list; }
    const Value& obj() const { return map; }
    int length() const { return list.size(); }

private:
    static bool isSame(const Value& left, const Value& right);

    Value map, list = Value::list();
};

} // namespace legacy
