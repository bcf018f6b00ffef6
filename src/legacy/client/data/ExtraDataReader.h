#pragma once

#include "legacy/client/data/FieldType.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// Applies what the server tells of the player's character beside its record, field by field and in a fixed order. A
// step that fails throws, and what was applied until then stays.
class ExtraDataReader : Member {
public:
    ExtraDataReader(Context& context, const Value& data, Character& character)
        : Member(context), data(data), character(character)
    {
    }
    void apply();

private:
    using enum FieldType;

    // ---- Where a field goes: a variable, which keeps its type, or an entry of `EventState::more`, whose type is
    // named.
    struct Entry {
        Value more;
        FieldType type;
        const char* name;
    };
    Entry more(FieldType type, const char* name) const { return {events.more, type, name}; }

    static void store(bool& target, const Value& value) { target = value.toBool(); }
    static void store(int& target, const Value& value) { target = value.toInt(); }
    static void store(unsigned& target, const Value& value) { target = unsigned(value.toInt()); }
    static void store(QString& target, const Value& value) { target = value.isNone() ? QString() : value.toString(); }
    static void store(Value& list, const Value& value) { list = storedAs(FieldType::List, value); }
    static void store(Entry entry, const Value& value) { entry.more.set(entry.name, storedAs(entry.type, value)); }

    void always(const char* field, auto&& target) const { store(target, data[field]); }
    void ifPresent(const char* field, auto&& target) const
    {
        if (!data[field].isNone())
            store(target, data[field]);
    }
    bool ifTrue(const char* field, auto&& target) const
    {
        const bool isTrue = data[field].toBool();
        if (isTrue)
            store(target, data[field]);
        return isTrue;
    }

    // ---- The steps, in their order.
    void takePvpRecord();
    void takeNotices();
    void takeTraining();
    void limitElements();
    void takePets();
    void tidyWeapons();
    void tidySkills();
    void tidyBodySets();
    void takeTalents();
    void takeInvitations();
    void takeCreationDate();
    void takeDailyGifts();
    void takeOptions();
    void takeLuckySpin();
    void takePopups();
    void takeExams();
    void takeNews();
    void takeAchievements();
    void takeEvents();

    Value list(const char* field) const; // throws if it is none
    static Value copied(const Value& list) { return Value::list({list.begin(), list.end()}); }
    // The ids as they stand, so that the inventory may change while they are gone through.
    QStringList owned(const char* kind) const { return character.getInventory(kind).toStringList(); }

    const Value data;
    Character& character;
    EventState& events = the<EventState>();
};

} // namespace legacy
