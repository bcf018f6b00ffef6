#pragma once

#include "Combat/rules/Arithmetic.h"
#include "platform/data/Value.h"

#include <algorithm>
#include <span>

namespace combat {

// An effect's key, or a skill's id, as the rules ask for it.
using Key = QStringView;

inline bool isAmong(Key key, std::span<const Key> keys)
{
    return std::ranges::find(keys, key) != keys.end();
}
inline bool isAmong(Key key, std::initializer_list<Key> keys)
{
    return std::ranges::find(keys, key) != keys.end();
}

// A buff, a debuff or an effect of gear: a record whose fields are the game data's. It is shared like the Value in it,
// so a change shows wherever the record is held. An empty one is false, reads as 0 and "", and forgets what it is told.
class Effect {
public:
    Effect() = default;
    explicit Effect(Value record) : record(std::move(record)) {}
    static Effect of(std::initializer_list<Value::Field> fields) { return Effect(Value::record(fields)); }

    explicit operator bool() const { return record.isRecord(); }
    bool isSameAs(const Effect& other) const { return record.isSameAs(other.record); }
    Effect shallowCopy() const { return Effect(Value::recordOf(record.fields())); }

    Value operator[](const char* field) const { return record[field]; }
    bool has(const char* field) const { return !record[field].isMissing(); }
    double number(const char* field) const { return record[field].toNumber(); }
    int whole(const char* field) const { return record[field].toInt(); }
    bool flag(const char* field) const { return record[field].toBool(); }
    QString text(const char* field) const { return record[field].toString(); }

    const Effect& set(const QString& field, Value value) const
    {
        if (*this)
            Value(record).set(field, std::move(value));
        return *this;
    }
    void remove(const QString& field) const { Value(record).remove(field); }

    QString key() const { return text("effect"); }
    bool is(Key wanted) const { return key() == wanted; }
    QString name() const { return text("effect_name"); }
    double amount() const { return number("amount"); }
    int duration() const { return whole("duration"); }
    bool isActive() const { return number("duration") > 0; }
    bool isPercent() const { return text("calc_type") == u"percent"; }
    bool isNumber() const { return text("calc_type") == u"number"; }

    // That many percent of the base, rounded down, or else the amount itself.
    int amountOf(double base) const { return isPercent() ? percentOf(base, amount()) : cut(amount()); }

    Value record;
};

using EffectList = std::vector<Effect>;

// The records of a list, not copies of them.
inline EffectList effectsIn(const Value& list)
{
    EffectList effects;
    for (const Value& record : list)
        if (record.isRecord())
            effects.emplace_back(record);
    return effects;
}

} // namespace combat
