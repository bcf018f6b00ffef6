// What walks through a whole Value: copying, comparing, joining. A list or record may hold itself.
#include "platform/data/Numbers.h"
#include "platform/data/ValueParts.h"

#include <algorithm>

namespace {

// `path` has the lists from the outermost down to this one. One found inside itself adds nothing,
// so a list of 1 and itself gives "1,". A list that merely occurs twice side by side is joined
// both times, since each leaves the path when done.
void join(const Value& list, QString& out, std::vector<const void*>& path)
{
    if (path.size() >= Value::maxDepth || std::ranges::count(path, list.identity()) > 0)
        return;
    path.push_back(list.identity());
    for (const Value& item : list) {
        if (&item != list.begin())
            out += u',';
        // An inner list is joined here and not by its `toString`, which would start with an empty
        // path and never notice a circle.
        item.isList() ? join(item, out, path) : void(out += item.toString());
    }
    path.pop_back();
}

} // namespace

QString Value::toString() const
{
    switch (kind()) {
    case Kind::Bool: return std::get<bool>(data) ? QStringLiteral("true") : QStringLiteral("false");
    case Kind::Number: return numberText(std::get<double>(data));
    case Kind::Text: return std::get<QString>(data);
    case Kind::Bytes: return QString::fromUtf8(std::get<QByteArray>(data));
    case Kind::Date: return std::get<QDateTime>(data).toString(Qt::ISODateWithMs);
    case Kind::List: break;
    // Records have no text of their own and give "", like missing and null.
    default: return {};
    }
    QString joined;
    std::vector<const void*> path;
    join(*this, joined, path);
    return joined;
}

// What occurs twice in the original is copied twice, so the copy's parts can be changed one by one. Only a part that
// holds itself does so in the copy too.
class Value::Copier {
public:
    Value copy(const Value& original)
    {
        // Other kinds share nothing that can be changed, so a plain copy is enough.
        if (!original.identity())
            return original;
        for (const auto& [ancestor, itsCopy] : path)
            if (ancestor == original.identity())
                return itsCopy;

        // The copy of a list starts with the original's items, still shared, and each is then
        // replaced by its own copy. It must be on the path before that, so that a part which leads
        // back here finds the unfinished copy instead of copying forever.
        Value made = original.isList() ? list(original.asList()->items) : record();
        path.emplace_back(original.identity(), made);
        if (List* list = made.asList()) {
            for (Value& item : list->items)
                replace(item);
        } else {
            *made.asRecord() = *original.asRecord();
            // Only values are replaced. The keys and their order stay, so the hash table copied
            // along with the fields still fits.
            for (Field& field : made.asRecord()->fields)
                replace(field.value);
        }
        path.pop_back();
        return made;
    }

private:
    void replace(Value& part)
    {
        if (part.identity())
            part = copy(part);
    }

    std::vector<std::pair<const void*, Value>> path;
};

Value Value::copy() const
{
    return Copier().copy(*this);
}

class Value::Comparer {
public:
    bool equal(const Value& left, const Value& right)
    {
        // Plain values are compared directly, and a number also with a text that spells it. The
        // very same list or record is equal without a walk.
        if (!left.identity() || left.isSameAs(right))
            return left.data == right.data || isSpeltBy(left, right) || isSpeltBy(right, left);
        if (left.kind() != right.kind() || left.size() != right.size())
            return false;
        const std::pair pair(left.identity(), right.identity());
        // This pair is already being compared further up, so it is taken as equal here; any
        // difference shows up in the rest of that comparison. Two lists that each hold 1 and
        // themselves are thus equal, where a further descent would never end.
        if (std::ranges::count(path, pair) > 0)
            return true;

        path.push_back(pair);
        const bool same = left.isList() ? equalItems(left, right) : equalFields(*left.asRecord(), *right.asRecord());
        path.pop_back();
        return same;
    }

private:
    static bool isSpeltBy(const Value& number, const Value& text)
    {
        return number.isNumber() && text.isText() && number.toString() == std::get<QString>(text.data);
    }

    bool equalItems(const Value& left, const Value& right)
    {
        return std::ranges::equal(left, right, [this](const Value& a, const Value& b) { return equal(a, b); });
    }

    // The sizes are known to be equal and no record has a key twice, so finding each left key on
    // the right is enough. Looking keys up makes the order irrelevant.
    bool equalFields(const Record& left, Record& right)
    {
        return std::ranges::all_of(left.fields, [&](const Field& field) {
            const Field* other = right.find(QStringView(field.key));
            return other && equal(field.value, other->value);
        });
    }

    std::vector<std::pair<const void*, const void*>> path;
};

bool Value::operator==(const Value& other) const
{
    return Comparer().equal(*this, other);
}
