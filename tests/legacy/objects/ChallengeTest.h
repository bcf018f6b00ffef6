// Characters who fight: the player, and others like them.
#pragma once

#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/Dice.h"
#include "legacy/support/FighterTest.h"

namespace legacy {

// Joins the fighter's fixture with a log of notices and short ways to make records, characters and
// effects. The battle is a local one unless a test changes it.
struct ChallengeTest : FighterTest {
    using Key = DBCharacterData;
    using Fields = std::vector<Value::Field>;

    struct Notices : PopupLibrary {
        explicit Notices(Log& log) : log(log) {}
        void showInfo(const QString& text) override { log.push_back(text.toStdString()); }
        // Refers to the fixture's own log, so notices mix with its other entries in the order they
        // occur.
        Log& log;
    };

    ChallengeTest()
    {
        context.the<Outside>().popup = std::make_shared<Notices>(log);
        battle.type = Battle::TYPE_LOCAL;
    }

    // What it lacks is a new character's: level 1, with 100 of HP and CP.
    DBCharacter record(const Fields& fields)
    {
        DBCharacter record;
        // Every record gets a fresh ID. The given fields are set afterwards, so a test may replace
        // both the ID and the XP.
        record.set(Key::ID, ++lastId);
        record.set(Key::XP, 1);
        for (const auto& [key, value] : fields)
            record.set(key, value);
        return record;
    }
    std::shared_ptr<Character> player(const Fields& fields = {})
    {
        // The new character takes the place of the main one, so a second call changes whom the
        // party returns.
        context.the<Party>().setMainChar(record(fields));
        return context.the<Party>().getMainChar();
    }
    static Value effect(const char* type, double amount = 0, int duration = 3)
    {
        return Value::record({{"type", type}, {"duration", duration}, {"amount", amount}});
    }
    void fightOn(const char* background) { battle.setBattleBg(Clip::container(background)); }

    GameTables& tables = context.the<GameTables>();
};

} // namespace legacy
