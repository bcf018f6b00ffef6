/*
 * Turns the ids of a request into players, either by session key or by the character's row, and
 * checks the integrity value among the arguments.
 */
#include "server/Call.h"

#include "platform/data/Integrity.h"
#include "server/Refusal.h"
#include "server/Sessions.h"

namespace server {

Player Call::player(const Value& characterId, const Value& sessionKey)
{
    return Player(*this, characterId.toInt(), accountOfSession(store, sessionKey.toString(), characterId));
}

Player Call::character(const Value& id)
{
    const Value row = store.query("SELECT account FROM characters WHERE id = ?", {id.toInt64()})[0];
    require(row.isRecord(), "There is no such character.");
    return Player(*this, id.toInt(), row["account"].toInt());
}

bool Call::hasCharacter(const Value& id)
{
    return !store.query("SELECT 1 FROM characters WHERE id = ?", {id.toInt64()}).isEmpty();
}

void Call::verifyIntegrity(int index) const
{
    // The smaller of the two keeps the range inside the list: for index 4 with 2 arguments, it
    // takes both.
    const Value before = Value::list({arguments.begin(), arguments.begin() + std::min(index, arguments.size())});
    requireIntact(arguments[index] == integrityValue(before));
}

} // namespace server
