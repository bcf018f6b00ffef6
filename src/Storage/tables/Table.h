// What the fifteen tables of game data have in common: each is built from the records of one file, and looked up by id.
//
// A look-up never fails. It answers the stored record itself, which all callers share, or for an unknown id a new
// record of defaults. Whoever means to change a record asks the table's `getCopy`.
#pragma once

#include "platform/data/Value.h"

#include <QHash>

#include <functional>

class Table {
public:
    struct Entry {
        Value record;
        bool isComplete = false;
    };
    using Entries = QHash<QString, Entry>;

    virtual ~Table() = default;

    // Replaces all that the table held. Of two records with one key the later stays; one without a key is passed over.
    void constructData(const Value& records);
    // The same in two steps, of which the first leaves the table as it is and may run on any thread.
    void prepare(Entries& draft, const Value& fileRecord) const;
    void adopt(Entries draft);

    bool constructed() const { return isConstructed; }
    bool has(const QString& id) const { return entries.contains(id); }
    virtual void clear();

protected:
    Value lookUp(const QString& id);
    // Ascending by the number behind the first "_": "wpn_2" comes before "wpn_10".
    QStringList idsWhere(const std::function<bool(const QString& id, const Value& record)>& passes) const;
    QStringList idsUnless(const char* flag) const;
    QStringList idsWith(const char* field, const QString& text) const;

private:
    virtual const char* keyField() const { return "id"; }
    virtual Value build(const Value& fileRecord) const = 0; // of a missing record: the answer for an unknown id
    virtual void complete(Value&) const {}                  // a copy of the file's, once, when it is first looked up

    Entries entries;
    bool isConstructed = false;
};

// A field of a table's records. It takes what the file has under `source`, null included, and else the fallback.
// A field without a fallback is optional.
struct TableField {
    QString name;
    const char* source;
    Value fallback;
};

Value buildRecord(const std::vector<TableField>& fields, const Value& fileRecord);

// Sets the fields that the record lacks.
void fillMissing(Value record, const std::vector<Value::Field>& defaults);
