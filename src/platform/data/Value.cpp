// Making, reading and changing Values. What walks a whole tree is in ValueWalks.cpp.
#include "platform/data/Numbers.h"
#include "platform/data/ValueParts.h"

#include <algorithm>
#include <cmath>

namespace {

// The list index that a key spells, or -1.
qsizetype indexSpeltBy(const QString& key)
{
    // Only the plain spelling counts: "3" is an index, while "03" and "+3" are not.
    bool ok = false;
    const int index = key.toInt(&ok);
    return ok && key == QString::number(index) ? index : -1;
}

} // namespace

Value::Value() = default;
Value::Value(std::nullptr_t) : data(nullptr) {}
Value::Value(Exactly, bool flag) : data(flag) {}
Value::Value(Exactly, double number) : data(number) {}
Value::Value(QString text) : data(std::move(text)) {}
Value::Value(const char* text) : data(QString::fromUtf8(text)) {}
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) & = default;
Value& Value::operator=(Value&&) & noexcept = default;
Value::~Value() = default;

Value::Value(std::initializer_list<Value> items) : data(std::make_shared<List>(List{std::vector<Value>(items)})) {}

Value::Value(const QStringList& texts) : Value(list(std::vector<Value>(texts.begin(), texts.end()))) {}

Value Value::list(std::vector<Value> items)
{
    Value made;
    made.becomeList().items = std::move(items);
    return made;
}

Value Value::record()
{
    Value made;
    made.data = std::make_shared<Record>();
    return made;
}

Value Value::record(std::initializer_list<Field> fields)
{
    return recordOf(fields);
}

// Fields go in one by one through `Record::set`, so a repeated key keeps its first place and takes
// its last value: a=1, b=2, a=3 becomes a=3, b=2.
Value Value::recordOf(std::vector<Field> fields)
{
    Value made = record();
    Record& inside = *made.asRecord();
    inside.fields.reserve(fields.size());
    for (Field& field : fields)
        inside.set(std::move(field.key), std::move(field.value));
    return made;
}

Value Value::bytes(QByteArray bytes)
{
    Value made;
    made.data = std::move(bytes);
    return made;
}

Value Value::date(QDateTime date)
{
    Value made;
    made.data = std::move(date);
    return made;
}

// Null for other kinds. The list can be changed even through a const Value, because only the
// pointer to it is const here; the changing methods rely on that.
Value::List* Value::asList() const
{
    const auto* held = std::get_if<std::shared_ptr<List>>(&data);
    return held ? held->get() : nullptr;
}

Value::Record* Value::asRecord() const
{
    const auto* held = std::get_if<std::shared_ptr<Record>>(&data);
    return held ? held->get() : nullptr;
}

// A Value of another kind gets a new list of its own. Whoever shared its former record keeps that
// record unchanged.
Value::List& Value::becomeList()
{
    if (!asList())
        data = std::make_shared<List>();
    return *asList();
}

// A text is judged by its length alone, so "0" is true, and so are empty lists and records.
bool Value::toBool() const
{
    switch (kind()) {
    case Kind::Missing:
    case Kind::Null: return false;
    case Kind::Bool: return std::get<bool>(data);
    case Kind::Number: return toNumber() != 0;
    case Kind::Text: return !std::get<QString>(data).isEmpty();
    default: return true;
    }
}

int Value::toInt() const
{
    return wrapToInt32(toNumber());
}

qint64 Value::toInt64() const
{
    // Gold and experience come as decimal texts, which may have more digits than a double keeps.
    bool exact = false;
    // "9007199254740993" stays exact here, where a double would make it end in 2. A text such as
    // "12.7" isn't a whole number, so it goes through the double and gives 12.
    const qint64 whole = isText() ? std::get<QString>(data).toLongLong(&exact) : 0;
    return exact ? whole : cutTowardZero(toNumber());
}

// Turning not-a-number into 0 at this one place is what makes an unreadable text 0 for `toInt` and
// `toInt64` too. A date gives its milliseconds since 1970, which `toDate` reads back.
double Value::toNumber() const
{
    double number = 0;
    switch (kind()) {
    case Kind::Bool: number = std::get<bool>(data); break;
    case Kind::Number: number = std::get<double>(data); break;
    case Kind::Text: number = readNumber(std::get<QString>(data)); break;
    case Kind::Date: number = double(std::get<QDateTime>(data).toMSecsSinceEpoch()); break;
    default: break;
    }
    return std::isnan(number) ? 0 : number;
}

QStringList Value::toStringList() const
{
    QStringList texts;
    for (const Value& item : *this)
        texts << item.toString();
    return texts;
}

QByteArray Value::toBytes() const
{
    return kind() == Kind::Bytes ? std::get<QByteArray>(data) : toString().toUtf8();
}

QDateTime Value::toDate() const
{
    switch (kind()) {
    case Kind::Date: return std::get<QDateTime>(data);
    case Kind::Number: return QDateTime::fromMSecsSinceEpoch(toInt64(), utc);
    case Kind::Text: return QDateTime::fromString(toString(), Qt::ISODateWithMs);
    default: return {};
    }
}

// The answer is a copy, but a list or record in it is still shared: changing that changes this
// record's part too. Setting something on a missing answer leaves this record as it was.
Value Value::operator[](const QString& key) const
{
    if (Record* record = asRecord()) {
        const Field* field = record->find(QStringView(key));
        return field ? field->value : Value();
    }
    // A key that spells no index becomes -1, which the index operator answers with `Missing`.
    return isList() ? (*this)[indexSpeltBy(key)] : Value();
}

Value Value::operator[](const char* key) const
{
    const QLatin1String letters(key);
    Record* record = asRecord();
    // Spares making a QString for the usual plain key. One with other letters is UTF-8, whose
    // bytes would be wrong letters as Latin-1, so it takes the slower way. So do lists, whose key
    // may spell an index; an empty Value needs no search.
    if (!record || std::any_of(letters.begin(), letters.end(), [](char letter) { return letter & 0x80; }))
        return size() > 0 ? (*this)[QString::fromUtf8(key)] : Value();
    const Field* field = record->find(letters);
    return field ? field->value : Value();
}

Value Value::operator[](qsizetype index) const
{
    if (const List* list = asList())
        return index >= 0 && index < std::ssize(list->items) ? list->items[index] : Value();
    return isRecord() ? (*this)[QString::number(index)] : Value();
}

bool Value::has(const QString& key) const
{
    if (Record* record = asRecord()) {
        const Field* field = record->find(QStringView(key));
        return field && !field->value.isNone();
    }
    return !(*this)[key].isNone();
}

int Value::size() const
{
    const Record* record = asRecord();
    // For what is neither list nor record both ends are null, and their difference is 0.
    return record ? int(record->fields.size()) : int(end() - begin());
}

bool Value::contains(const Value& item) const
{
    return std::find(begin(), end(), item) != end();
}

// Points into the list's own storage, so adding or removing items, through whichever holder, can
// leave it dangling.
const Value* Value::begin() const
{
    const List* list = asList();
    return list ? list->items.data() : nullptr;
}

const Value* Value::end() const
{
    const List* list = asList();
    return list ? list->items.data() + list->items.size() : nullptr;
}

// A copy of the fields, so the record may gain or lose keys while a loop runs over them. Lists and
// records among the values are still shared.
std::vector<Value::Field> Value::fields() const
{
    const Record* record = asRecord();
    return record ? record->fields : std::vector<Field>();
}

QStringList Value::keys() const
{
    QStringList keys;
    if (const Record* record = asRecord())
        for (const Field& field : record->fields)
            keys << field.key;
    return keys;
}

Value& Value::set(const QString& key, Value value)
{
    if (!asRecord())
        data = std::make_shared<Record>();
    asRecord()->set(key, std::move(value));
    return *this;
}

// Places skipped over are filled with missing values: setting index 3 in a list of one gives four
// items, with 1 and 2 missing. A negative index sets nothing, yet a Value of another kind has
// become a list by then.
Value& Value::setAt(int index, Value value)
{
    std::vector<Value>& items = becomeList().items;
    if (index >= std::ssize(items))
        items.resize(size_t(index) + 1);
    if (index >= 0)
        items[index] = std::move(value);
    return *this;
}

// The item comes by value, so one of this very list may be passed, even if the storage moves as it
// grows.
Value& Value::push(Value item)
{
    becomeList().items.push_back(std::move(item));
    return *this;
}

Value& Value::insertAt(int index, Value item)
{
    std::vector<Value>& items = becomeList().items;
    // An index out of range goes to the nearer end: in a list of two, 9 appends and -1 puts in
    // front.
    items.insert(items.begin() + std::clamp(index, 0, size()), std::move(item));
    return *this;
}

// Unlike `set`, this leaves a Value of another kind as it is.
void Value::remove(const QString& key)
{
    if (Record* record = asRecord())
        record->remove(key);
}

void Value::removeAt(int index)
{
    if (List* list = asList(); list && index >= 0 && index < size())
        list->items.erase(list->items.begin() + index);
}

// The address of the shared part, equal for all its holders. It identifies the part only while
// somebody holds it, as a later one may get the same address.
const void* Value::identity() const
{
    return isList() ? static_cast<const void*>(asList()) : asRecord();
}

bool Value::isSameAs(const Value& other) const
{
    // Without the first test any two numbers or texts would count as the same, both having no
    // identity.
    return identity() && identity() == other.identity();
}
