#pragma once

#include "platform/data/Utc.h"

#include <QByteArray>
#include <QDateTime>
#include <QStringList>

#include <concepts>
#include <memory>
#include <variant>
#include <vector>

// Data from outside: a reply, a record of the game data, a stored option.
//
// Lists and records are shared: a copy of a Value sees the changes made through the original, and `copy` makes one that
// doesn't. Every read is safe: what isn't there is `Missing`, which reads as 0, "", false or an empty list.
// Threads may read the same Value at once; one that changes it must be its only holder.
class Value {
public:
    enum class Kind { Missing, Null, Bool, Number, Text, Bytes, Date, List, Record };
    struct Field;
    static constexpr int maxDepth = 200; // readers refuse deeper nesting, writers cut it off

    // None of these is inline: every file uses Values, and the variant's members are slow to compile.
    Value();
    Value(std::nullptr_t);
    template <std::same_as<bool> T>
    Value(T flag) : Value(Exactly(), flag)
    {
    }
    template <class T>
    requires(std::is_arithmetic_v<T> && !std::same_as<T, bool>) Value(T number) : Value(Exactly(), double(number)) {}
    Value(QString text);
    Value(const char* text);
    Value(std::initializer_list<Value> items); // a list: {1, "two"}. So copy with ( ) or =, never with { }.
    Value(const QStringList& texts);

    static Value list(std::vector<Value> items = {});
    static Value record(); // keeps its keys in the order in which they were set
    static Value record(std::initializer_list<Field> fields);
    static Value recordOf(std::vector<Field> fields); // of two fields with one key, the later value holds
    static Value bytes(QByteArray bytes);
    static Value date(QDateTime date);

    // Assignable only as a variable, so that `value["key"] = 1`, which would change nothing, doesn't compile.
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&) &;
    Value& operator=(Value&&) & noexcept;
    ~Value();

    Kind kind() const { return Kind(data.index()); }
    bool isMissing() const { return kind() == Kind::Missing; }
    bool isNone() const { return kind() <= Kind::Null; } // missing or null
    bool isBool() const { return kind() == Kind::Bool; }
    bool isNumber() const { return kind() == Kind::Number; }
    bool isText() const { return kind() == Kind::Text; }
    bool isList() const { return kind() == Kind::List; }
    bool isRecord() const { return kind() == Kind::Record; }

    // Conversions are lenient: "12" is 12, 12 is "12", true is 1; what is no number is 0.
    bool toBool() const; // false for none, false, 0, not-a-number and ""; true for all else
    int toInt() const;   // wrapped to 32 bits
    qint64 toInt64() const;
    double toNumber() const;
    QString toString() const; // "" for none; a list is its items joined by ","
    QStringList toStringList() const;
    QByteArray toBytes() const;
    QDateTime toDate() const;
    Value orElse(const Value& fallback) const { return isNone() ? fallback : *this; }

    // A record also answers an index (as the key "3"), a list also a key that spells an index.
    Value operator[](const QString& key) const;
    Value operator[](const char* key) const;
    Value operator[](qsizetype index) const;
    Value operator[](int index) const { return (*this)[qsizetype(index)]; }
    bool has(const QString& key) const; // null, which many servers send for what isn't there, doesn't count
    int size() const;                   // of a list or record; 0 for all else
    bool isEmpty() const { return size() == 0; }
    bool contains(const Value& item) const; // whether a list holds an equal item

    // `for (const Value& item : list)`, `for (const auto& [key, value] : record.fields())`; empty for other kinds.
    // A list must keep its size during the loop.
    const Value* begin() const;
    const Value* end() const;
    std::vector<Field> fields() const;
    QStringList keys() const;

    // A Value of another kind first becomes an empty record or list; otherwise every holder sees the change.
    Value& set(const QString& key, Value value);
    Value& setAt(int index, Value value); // a list grows as needed
    Value& push(Value item);
    Value& insertAt(int index, Value item);
    void remove(const QString& key);
    void removeAt(int index);

    Value copy() const;                        // deep
    bool isSameAs(const Value& other) const;   // the very same list or record
    const void* identity() const;              // tells one list or record from another; null for all else
    bool operator==(const Value& other) const; // same content, deep, in any order of keys; 12 equals "12", not "012"

private:
    struct Exactly {};
    Value(Exactly, bool flag);
    Value(Exactly, double number);

    struct List;
    struct Record;
    class Copier;
    class Comparer;
    List* asList() const;
    Record* asRecord() const;
    List& becomeList();

    std::variant<std::monostate, std::nullptr_t, bool, double, QString, QByteArray, QDateTime, std::shared_ptr<List>,
                 std::shared_ptr<Record>>
        data;
};

struct Value::Field {
    QString key;
    Value value;
};
