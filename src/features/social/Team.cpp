/*
 * Keeps the list of hired teammates in step with replies about hiring and unfriending. `hiring`
 * and `tellHired` put a reply to the same test, so the list and the message agree.
 */
#include "features/social/Team.h"

#include "Storage/Character.h"
#include "platform/data/Bytes.h"

namespace team {
namespace {

bool isIntact(const Value& reply)
{
    const Value recruiters = reply["recruiters"];
    // `recruiters` is a pair: the list of ids, then the SHA-256 of the first id's text alone.
    return recruiters[1] == bytes::sha256(recruiters[0][0].toString().toUtf8());
}

} // namespace

Main::OnReply hiring(std::optional<Price> price)
{
    return [price](const Value& reply) {
        if (!isIntact(reply))
            return;
        // Comes after the test, so a reply that fails it costs nothing.
        if (price)
            pay(*price);
        Character.character_recruit_ids = reply["recruiters"][0].toStringList();
    };
}

void tellHired(Main& main, const Value& reply, const QString& toast)
{
    isIntact(reply) ? main.showMessage(toast) : main.getError("204");
}

Main::OnReply losing(const Value& ids)
{
    return [ids](const Value&) {
        // "12,34" removes "char_12" and "char_34". A single id has no comma and is one part.
        for (const QString& id : ids.toString().split(u','))
            Character.character_recruit_ids.removeAll("char_" + id);
    };
}

void loseAllFriends(const Value&)
{
    Character.character_recruit_ids.removeIf([](const QString& id) { return id.startsWith("char_"); });
}

} // namespace team
