// The files of world/, as records that know where they were written.
#pragma once

#include "platform/data/Value.h"

#include <stdexcept>

namespace worldpack {

// A mistake in the world. `what()` reads "file: record: message".
struct Mistake : std::runtime_error {
    explicit Mistake(const QString& message) : std::runtime_error(message.toStdString()) {}
};

// One record as a person wrote it.
struct Entry {
    QString place; // "items/weapons.json: wpn_01"
    Value fields;

    Value operator[](const QString& key) const { return fields[key]; }
    QString id() const { return text("id"); }
    Value need(const QString& key) const;
    QString text(const QString& key) const { return need(key).toString(); }
    int level() const { return need("level").toInt(); }

    // The records listed under a key, such as a creature's attacks.
    std::vector<Entry> parts(const QString& key) const;

    // Refuses every key but the given ones (separated by blanks), so that a misspelt one isn't passed over.
    void allow(const QString& keys) const;

    // A new record with those of the keys that this one has.
    Value pick(const QString& keys) const;

    [[noreturn]] void fail(const QString& message) const { throw Mistake(place + ": " + message); }
};

class Source {
public:
    explicit Source(QString folder) : folder(std::move(folder)) {}

    Entry file(const QString& path) const;
    QStringList filesIn(const QString& subfolder) const;

    // The records of a file, or of all files in a folder. One that is "like" another starts with that one's fields.
    std::vector<Entry> records(const QString& path) const;

private:
    QString folder;
};

// Sets every field of `more` in `record`, and answers it.
Value joined(Value record, const Value& more);

} // namespace worldpack
