// The insides of a Value's lists and records. Only Value's own files include this.
#pragma once

#include "platform/data/Value.h"

#include <QHash>

#include <bit>

struct Value::List {
    std::vector<Value> items;
};

// Fields in their order. A small record is searched from the front; a big one has a hash table of positions as well.
// Its hashes differ from run to run, so nobody can send keys that all want the same place.
struct Value::Record {
    std::vector<Field> fields;

    // The key is a QStringView, or a QLatin1String of plain ASCII.
    template <class Key>
    Field* find(Key key)
    {
        if (table.empty()) {
            for (Field& field : fields)
                if (matches(field, key))
                    return &field;
            return nullptr;
        }
        const int position = slotOf(key);
        return position == vacant ? nullptr : &fields[position];
    }

    void set(QString key, Value value)
    {
        if (Field* known = find(QStringView(key))) {
            known->value = std::move(value);
            return;
        }
        fields.push_back({std::move(key), std::move(value)});
        if (fields.size() * 2 > table.size())
            rebuildTable();
        else
            slotOf(QStringView(fields.back().key)) = int(fields.size() - 1);
    }

    void remove(QStringView key)
    {
        if (const Field* field = find(key)) {
            fields.erase(fields.begin() + (field - fields.data()));
            rebuildTable();
        }
    }

private:
    static constexpr size_t smallUpTo = 24;
    static constexpr int vacant = -1;
    std::vector<int> table;
    quint32 salt = 0;

    template <class Key>
    static bool matches(const Field& field, Key key)
    {
        return field.key.size() == key.size() && QStringView(field.key) == key;
    }

    // The slot that holds the key's position, or the vacant one where it would go.
    template <class Key>
    int& slotOf(Key key)
    {
        quint32 hash = salt;
        for (const auto letter : key)
            hash = (hash ^ QChar(letter).unicode()) * 16777619u;
        hash = (hash ^ hash >> 16) * 0x9E3779B1u; // or keys that meet under one salt would under many
        for (hash ^= hash >> 16;; ++hash) {
            int& slot = table[hash & (table.size() - 1)];
            if (slot == vacant || matches(fields[slot], key))
                return slot;
        }
    }

    void rebuildTable()
    {
        table.clear();
        if (fields.size() <= smallUpTo)
            return;
        table.resize(std::bit_ceil(fields.size() * 2 + 1), vacant);
        salt = quint32(size_t(QHashSeed::globalSeed()));
        for (size_t position = 0; position < fields.size(); ++position)
            slotOf(QStringView(fields[position].key)) = int(position);
    }
};
