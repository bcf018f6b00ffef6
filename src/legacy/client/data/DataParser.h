#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/base/DBCharacter.h"

#include <functional>

namespace legacy {

// Turns what the server and the data library deliver into the shell's tables, character records and state. Where an
// operation answers false, a failure ended it: what it had stored until then stays, and the log goes to the server.
class DataParser : Member {
public:
    explicit DataParser(Context& context) : Member(context) {}

    bool parseSystemData(const Value& reply);     // fills `GameTables`
    void parseVersionData(const Value& versions); // of the movies: {type, version} each
    void parseHairData(const Value& hairs);

    // A character as the server sends it, flat and with lists as texts. What is damaged takes its default. Whether it
    // is for a battle changes nothing; only the player's own has items that expire.
    DBCharacter parseRawCharacter(const Value& raw, bool forBattle = false, bool isMainChar = false);
    DBCharacter parsePetData(const Value& pet, bool forBattle = false); // throws if it can't be one
    void submitSkillTrainingError(const QString& message);

    // What the server tells of the player's character beside its record. The tables and the character must stand.
    bool parseCharacterData(const Value& extraData);

private:
    // Runs steps that may throw. If one does, the log goes to the server, and false comes back.
    bool guarded(const char* operation, const std::function<void()>& steps);
    void fillTables(const Value& reply);
    void takeSystemState(const Value& reply);
    void onSubmitLogDumpResult(const Value& reply);
};

} // namespace legacy
