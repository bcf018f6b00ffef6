/*
 * Reads JSON into values and writes values as JSON. RapidJSON reports each piece of the text to a
 * builder, which stacks values and keys and folds them into a list or record when it closes. With
 * a taker, the items of an outermost list are handed out one by one instead. A writer walks a
 * value recursively into one byte array, and `asRead` brings a value to the kinds JSON can hold
 * without going through text. Nesting that is too deep makes reading fail, but is written as null.
 */
#include "platform/data/Json.h"

#include "platform/data/Gaps.h"
#include "platform/data/JsonItems.h"

#include <QFile>

#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string_view>

namespace json {
namespace {

// Hands out one shared string for the keys and short words that a file repeats thousands of times.
class Words {
public:
    // One slot for each 64 bytes of text, so 6400 bytes get 100. At least one is needed, since
    // `get` divides by their number.
    explicit Words(qsizetype textSize) : recent(std::clamp<qsizetype>(textSize / 64, 1, 4093)) {}

    QString get(std::string_view utf8)
    {
        if (utf8.size() > 32)
            return QString::fromUtf8(utf8.data(), utf8.size());
        // Each hash has one slot, and a different word simply replaces the one there. That costs
        // some sharing, but the table never grows.
        Word& word = recent[std::hash<std::string_view>()(utf8) % recent.size()];
        if (word.utf8 != utf8)
            word = {std::string(utf8), QString::fromUtf8(utf8.data(), utf8.size())};
        return word.text;
    }

private:
    struct Word {
        std::string utf8;
        QString text;
    };
    std::vector<Word> recent;
};

// Collects what the parser reports. Items wait on a stack until their list or record closes and its size is known.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
public:
    // With `takeItem`, the items of the outermost list go there, without gaps. That list stays empty.
    using Taker = std::function<void(const Value&)>;
    Builder(qsizetype textSize, Keys rule, Allowance& allowance, Taker takeItem)
        : words(textSize), rule(rule), allowance(allowance), takeItem(std::move(takeItem))
    {
    }
    Value result() const { return values.back(); }
    QString repeated; // the key at which it gave up

    bool Null() { return add(nullptr); }
    bool Bool(bool flag) { return add(flag); }
    bool RawNumber(const char* digits, unsigned length, bool)
    {
        // The digits arrive as text because of the flag given to the parser. A number that a
        // double can't hold, such as 1e999, ends the parse.
        double number = 0;
        return std::from_chars(digits, digits + length, number).ec == std::errc() && add(number);
    }
    bool String(const char* text, unsigned length, bool) { return add(words.get({text, length})); }
    bool Key(const char* text, unsigned length, bool)
    {
        QString key = words.get({text, length});
        // The search begins at the first key of the innermost open record, as outer records that
        // are still open may use the same key.
        if (rule == Keys::Differ && std::find(keys.begin() + firstKeys.back(), keys.end(), key) != keys.end())
            repeated = key;
        keys.push_back(std::move(key));
        // Returning false makes the parser stop with its termination error. `repeated` then tells
        // `parse` the real reason.
        return repeated.isNull();
    }
    bool StartArray() { return ++depth <= Value::maxDepth; }
    bool StartObject()
    {
        // The outermost value is a record, so there are no items to hand out. With the taker still
        // set, its fields would be at depth 1 and pass for items.
        if (depth == 0)
            takeItem = {};
        firstKeys.push_back(qsizetype(keys.size()));
        return ++depth <= Value::maxDepth;
    }

    bool EndArray(unsigned count)
    {
        // The items went to the taker and never reached the stack, so none may be taken off it.
        if (handsOver())
            count = 0;
        std::vector<Value> items(std::make_move_iterator(values.end() - count), std::make_move_iterator(values.end()));
        return close(count, Value::list(std::move(items)));
    }

    bool EndObject(unsigned count)
    {
        std::vector<Value::Field> fields;
        fields.reserve(count);
        // Counts down from the record's first field to its last, which keeps the order of the
        // text. Key and value stand equally far from their stacks' ends, because nested records
        // have already removed their keys.
        for (size_t back = count; back > 0; --back)
            fields.push_back({std::move(keys[keys.size() - back]), std::move(values[values.size() - back])});
        keys.resize(keys.size() - count);
        firstKeys.pop_back();
        // With a taker, nested records that are really lists with gaps are mended here.
        return close(count, takeItem ? listOrRecord(std::move(fields)) : Value::recordOf(std::move(fields)));
    }

private:
    bool handsOver() const { return depth == 1 && takeItem; }

    // A handful at a time, so that threads seldom meet at the allowance.
    bool spend()
    {
        constexpr int handful = 1024;
        // The first value already pays for 1024, and the 1025th pays for the next 1024. A text of
        // one value thus costs a whole handful.
        return added++ % handful != 0 || (allowance -= handful) >= 0;
    }

    bool add(Value value)
    {
        if (!spend())
            return false;
        if (handsOver())
            takeItem(value);
        else
            values.push_back(std::move(value));
        return true;
    }

    bool close(unsigned count, Value whole)
    {
        // The depth goes down first, because the finished whole belongs to the level outside: an
        // item closing at depth 2 is handed over at depth 1, and the outermost list itself goes on
        // the stack.
        --depth;
        values.resize(values.size() - count);
        return add(std::move(whole));
    }

    Words words;
    const Keys rule;
    Allowance& allowance;
    Taker takeItem;
    std::vector<Value> values;
    std::vector<QString> keys;
    std::vector<qsizetype> firstKeys; // of each open record, among `keys`
    int depth = 0;
    int added = 0;
};

// Not-a-number reads as 0, and is the one number that doesn't equal what it reads as.
bool isFinite(const Value& number)
{
    return std::isfinite(number.toNumber()) && number == number.toNumber();
}

class Writer {
public:
    explicit Writer(Layout layout) : layout(layout) {}
    QByteArray out;

    void write(const Value& value)
    {
        switch (value.kind()) {
        case Value::Kind::Missing:
        case Value::Kind::Null: out += "null"; break;
        case Value::Kind::Bool: out += value.toBytes(); break;
        // JSON can't express infinity or not-a-number.
        case Value::Kind::Number: out += isFinite(value) ? value.toBytes() : "null"; break;
        case Value::Kind::Text:
        case Value::Kind::Date: writeText(value.toString()); break;
        case Value::Kind::Bytes: writeText(value.toBytes().toBase64()); break;
        case Value::Kind::List:
        case Value::Kind::Record: writeNested(value); break;
        }
    }

private:
    void writeText(const QString& text)
    {
        const QByteArray utf8 = text.toUtf8();
        const char* plain = utf8.cbegin(); // where those letters begin that go as they are
        out += '"';
        for (const char& letter : utf8) {
            // The cast matters where char is signed: the bytes of letters beyond ASCII would be
            // negative there and be escaped as control characters.
            if (letter != '"' && letter != '\\' && quint8(letter) >= 0x20)
                continue;
            out.append(plain, &letter - plain);
            plain = &letter + 1;
            if (letter == '"' || letter == '\\')
                out.append('\\').append(letter);
            else if (letter == '\n')
                out += "\\n";
            else
                out += "\\u00" + QByteArray(1, letter).toHex();
        }
        out.append(plain, utf8.cend() - plain).append('"');
    }

    void writeNested(const Value& value)
    {
        // `path` holds the lists and records still open, so a value inside itself becomes null,
        // while one that occurs twice side by side is written twice.
        if (path.size() >= Value::maxDepth || std::ranges::count(path, value.identity()) > 0)
            return write(nullptr);
        out += value.isList() ? '[' : '{';
        path.push_back(value.identity());
        int written = 0;
        for (const Value& item : value) {
            startLine(written++ > 0);
            write(item);
        }
        for (const auto& [key, item] : value.fields()) {
            // Skipped before the comma is written, so a missing field leaves no trace.
            if (item.isMissing())
                continue;
            startLine(written++ > 0);
            writeText(key);
            out += layout == Layout::Indented ? ": " : ":";
            write(item);
        }
        // Taken off before the last line starts, so that the closing bracket stands as far in as
        // the line that opened it. Empty ones stay on one line.
        path.pop_back();
        if (written > 0)
            startLine(false);
        out += value.isList() ? ']' : '}';
    }

    void startLine(bool afterComma)
    {
        if (afterComma)
            out += ',';
        if (layout == Layout::Indented)
            out.append('\n').append(qsizetype(path.size()) * 2, ' ');
    }

    Layout layout;
    std::vector<const void*> path;
};

// Builds new lists and records and leaves the given value as it is. The cases follow those of
// `Writer`, so numbers that aren't finite become null, and dates and bytes become text.
Value asReadAt(int depth, const Value& value)
{
    switch (value.kind()) {
    case Value::Kind::Missing: return nullptr;
    case Value::Kind::Number: return isFinite(value) ? value : nullptr;
    case Value::Kind::Date: return value.toString();
    case Value::Kind::Bytes: return QString::fromLatin1(value.toBytes().toBase64());
    case Value::Kind::List:
    case Value::Kind::Record: break;
    default: return value;
    }
    // The same limit as in `Writer`. Here it is also what ends the descent into a value that
    // contains itself.
    if (depth == Value::maxDepth)
        return nullptr;
    std::vector<Value> items;
    for (const Value& item : value)
        items.push_back(asReadAt(depth + 1, item));
    if (value.isList())
        return Value::list(std::move(items));
    std::vector<Value::Field> fields = value.fields();
    // Must come before the conversion, which would turn missing fields into nulls that stay.
    std::erase_if(fields, [](const Value::Field& field) { return field.value.isMissing(); });
    for (Value::Field& field : fields)
        field.value = asReadAt(depth + 1, field.value);
    return Value::recordOf(std::move(fields));
}

Result<Value> parse(const QByteArray& text, Keys keys, Allowance& allowance, const Builder::Taker& takeItem)
{
    // Skips a UTF-8 byte order mark, which the parser would refuse. The parser's offsets then
    // count from behind it, so the line number below adds `start` again.
    const qsizetype start = text.startsWith("\xEF\xBB\xBF") ? 3 : 0;
    rapidjson::MemoryStream stream(text.constData() + start, text.size() - start);
    Builder builder(text.size(), keys, allowance, takeItem);
    const auto parsed = rapidjson::Reader().Parse<rapidjson::kParseNumbersAsStringsFlag>(stream, builder);
    if (parsed)
        return builder.result();
    // Asked first, because a spent allowance, a repeated key, deep nesting and a bad number all
    // reach the parser as the same termination error.
    if (allowance < 0)
        return Failure{"It has too many values."};
    const QString reason = !builder.repeated.isNull() ? QString("The record has \"%1\" twice.").arg(builder.repeated)
                           : parsed.Code() == rapidjson::kParseErrorTermination
                               ? "Nested too deeply, or a number out of range."
                               : rapidjson::GetParseError_En(parsed.Code());
    return Failure{QString("line %1: %2").arg(text.left(start + parsed.Offset()).count('\n') + 1).arg(reason)};
}

} // namespace

Result<Value> read(const QByteArray& text, Keys keys)
{
    // A fresh allowance for this text alone, whereas `readItems` draws on its caller's.
    Allowance allowance = mostValues;
    return parse(text, keys, allowance, {});
}

std::optional<Failure> readItems(const QByteArray& text, Allowance& allowance,
                                 const std::function<void(const Value&)>& take)
{
    // Items are handed out while the text is still being parsed, so `take` may have had some of
    // them before a failure is returned.
    const Result<Value> rest = parse(text, Keys::MayRepeat, allowance, take);
    if (!rest)
        return Failure{rest.error()};
    // With a list the rest is empty, as its items are gone. Any other value was read whole and is
    // refused here.
    return rest->isList() ? std::nullopt : std::optional(Failure{"It is no list."});
}

Result<Value> readFile(const QString& path, Keys keys)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return Failure{path + ": " + file.errorString()};
    Result<Value> value = read(file.readAll(), keys);
    return value ? value : Failure{path + ", " + value.error()};
}

Value asRead(const Value& value)
{
    return asReadAt(0, value);
}

QByteArray write(const Value& value, Layout layout)
{
    Writer writer(layout);
    writer.write(value);
    return writer.out;
}

} // namespace json
