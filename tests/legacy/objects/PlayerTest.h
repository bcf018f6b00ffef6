// The character of a player who has logged in.
#pragma once

#include "legacy/client/data/InventoryData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/shell/ShellTest.h"

struct PlayerTest : ShellTest {
    using Key = legacy::DBCharacterData;
    using Fields = std::vector<Value::Field>;
    static constexpr int id = 77;

    PlayerTest() { logIn(); }

    static legacy::DBCharacter record(const Fields& fields)
    {
        legacy::DBCharacter record;
        record.set(Key::ID, id);
        record.set(Key::NAME, "Kestrel");
        record.set(Key::XP, 1);
        for (const auto& [key, value] : fields)
            record.set(key, value);
        return record;
    }
    // A new one at each call. What its record lacks is a new character's.
    std::shared_ptr<legacy::Character> player(const Fields& fields = {})
    {
        the<legacy::Party>().setMainChar(record(fields));
        return the<legacy::Party>().getMainChar();
    }
    static Value owning(const char* kind, const Value& things) { return Value::record({{kind, things}}); }

    legacy::GameTables& tables = the<legacy::GameTables>();
};
