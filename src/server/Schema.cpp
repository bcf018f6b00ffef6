#include "server/Schema.h"

#include "server/Refusal.h"
#include "server/Store.h"

namespace server {
namespace {

// A saved game remembers how many of these it has seen, and gets the rest when it is opened. So a change is a new
// statement at the end, and none is ever edited, moved or removed. The first saved games have four and remember none.
constexpr const char* schemaSteps[] = {
    R"(CREATE TABLE IF NOT EXISTS accounts (
         id INTEGER PRIMARY KEY AUTOINCREMENT, username TEXT NOT NULL UNIQUE COLLATE NOCASE,
         password TEXT NOT NULL, state TEXT NOT NULL))",
    R"(CREATE TABLE IF NOT EXISTS characters (
         id INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER NOT NULL REFERENCES accounts, state TEXT NOT NULL,
         name TEXT COLLATE NOCASE AS (json_extract(state, '$.name')) UNIQUE))",
    R"(CREATE TABLE IF NOT EXISTS sessions (
         digest TEXT NOT NULL UNIQUE, account INTEGER NOT NULL REFERENCES accounts,
         character INTEGER REFERENCES characters ON DELETE CASCADE))",
    "CREATE TABLE IF NOT EXISTS shared (id TEXT PRIMARY KEY, state TEXT NOT NULL)",

    // `about` is JSON, `sent` seconds since 1970; `claimed` is 0 only while a gift waits.
    R"(CREATE TABLE mails (
         id INTEGER PRIMARY KEY AUTOINCREMENT, character INTEGER NOT NULL REFERENCES characters ON DELETE CASCADE,
         type INTEGER NOT NULL, sender TEXT NOT NULL, title TEXT NOT NULL, body TEXT NOT NULL, rewards TEXT NOT NULL,
         about TEXT NOT NULL, sent INTEGER NOT NULL, claimed INTEGER NOT NULL, viewed INTEGER NOT NULL DEFAULT 0))",
    "CREATE INDEX mails_of_character ON mails (character)",

    // Friends have a row each; one that isn't accepted is the other's request.
    R"(CREATE TABLE friends (
         character INTEGER NOT NULL REFERENCES characters ON DELETE CASCADE,
         other INTEGER NOT NULL REFERENCES characters ON DELETE CASCADE,
         accepted INTEGER NOT NULL, favourite INTEGER NOT NULL DEFAULT 0, UNIQUE (character, other)))",

    // `record` is JSON, with both fighters as they were, so it outlasts them; times are seconds since 1970.
    R"(CREATE TABLE live_battles (
         id INTEGER PRIMARY KEY AUTOINCREMENT, host INTEGER NOT NULL, enemy INTEGER NOT NULL, fought INTEGER NOT NULL,
         record TEXT NOT NULL))",
    "CREATE INDEX live_battles_of_host ON live_battles (host)",
    "CREATE INDEX live_battles_of_enemy ON live_battles (enemy)",
    R"(CREATE TABLE bug_reports (
         character INTEGER NOT NULL REFERENCES characters ON DELETE CASCADE, sent INTEGER NOT NULL,
         title TEXT NOT NULL, text TEXT NOT NULL))",
};

} // namespace

void upgradeTables(Store& store)
{
    constexpr int known = std::size(schemaSteps);
    store.transaction([&] {
        const int seen = store.version();
        require(seen >= 0 && seen <= known, "The saved game comes from a newer version of the game. Please update.",
                500);
        for (int step = seen; step < known; ++step)
            store.query(schemaSteps[step]);
        if (seen < known)
            store.setVersion(known);
        return Value();
    });
}

} // namespace server
