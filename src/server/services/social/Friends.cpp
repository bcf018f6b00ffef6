/*
 * Keeps friendships and requests as rows of one table, and keeps letters and teams in step with
 * them. A request is a single unaccepted row under the one asked; accepting it makes two accepted
 * rows, one for each side. Both ask and accept end in befriend, which checks the room of both
 * before it writes. Parting deletes the rows in both directions, closes the letters and takes each
 * out of the other's team. Callers learn of a refusal through require, which comes before the
 * writing in each of these steps.
 */
#include "server/services/social/Friends.h"

#include "server/Refusal.h"
#include "server/common/Mail.h"
#include "server/common/SkillSets.h"
#include "server/common/Villagers.h"

namespace server::friends {
namespace {

QString nameOf(const Player& player)
{
    return player.state["name"].toString();
}

// The direction matters for a request, where `character` is the one asked, but not for a
// friendship, which has a row each way.
bool hasRow(Call& call, int character, int other, bool accepted)
{
    return !call.store
                .query("SELECT 1 FROM friends WHERE character = ? AND other = ? AND accepted = ?",
                       {character, other, int(accepted)})
                .isEmpty();
}

// The letter of a request that has been answered offers nothing more.
void closeLetter(Call& call, const Player& asked, const Player& asker)
{
    // Found by the asker's id in what the letter is about, so other letters keep their type. The
    // text stays readable.
    call.store.query("UPDATE mails SET type = ? WHERE character = ? AND json_extract(about, '$.friend') = ?",
                     {int(mail::Type::Plain), asked.id, asker.id});
}

void befriend(Call& call, const Player& player, const Player& other)
{
    require(hasRoom(call, player), "Your list of friends is full.");
    require(hasRoom(call, other), nameOf(other) + " has no room for another friend.");
    // Writes both directions in one statement. A waiting request between the two is replaced by
    // the accepted row, so it no longer counts as a request.
    call.store.query("INSERT OR REPLACE INTO friends (character, other, accepted) VALUES (?, ?, 1), (?, ?, 1)",
                     {player.id, other.id, other.id, player.id});
    closeLetter(call, player, other);
}

void leaveRequest(Call& call, const Player& asker, const Player& asked)
{
    // The asker gets no row, so a request takes up no room in either list until it is accepted.
    call.store.query("INSERT INTO friends (character, other, accepted) VALUES (?, ?, 0)", {asked.id, asker.id});
    const Value letter = call.world.rules("friends")["requestLetter"];
    mail::send(call, asked.id,
               {.sender = nameOf(asker),
                .title = letter["title"].toString(),
                .body = letter["body"].toString().arg(nameOf(asker)),
                .type = mail::Type::FriendRequest,
                .about = Value::record({{"friend", asker.id}})});
}

void sendHome(Player& leader, const Player& teammate)
{
    QStringList team = leader.state["recruits"].toStringList();
    // The same form of id as recruitFriend puts into the team. Removing one who isn't there
    // changes nothing.
    team.removeAll(QString("char_%1").arg(teammate.id));
    leader.state.set("recruits", team);
}

} // namespace

bool areFriends(Call& call, int one, int other)
{
    return hasRow(call, one, other, true);
}

bool hasAsked(Call& call, int asker, int asked)
{
    return hasRow(call, asked, asker, false);
}

Player friendOf(Call& call, const Player& player, const Value& id)
{
    const Player other = call.character(id);
    require(areFriends(call, player.id, other.id), nameOf(other) + " is not your friend.");
    return other;
}

int limitOf(Call& call, const Player& player)
{
    return forAccountOf(player, call.world.rules("friends")["limit"]);
}

bool hasRoom(Call& call, const Player& player)
{
    // A villager has room however many friends it has. For others the limit itself is full: 49 of
    // 50 leaves room, 50 of 50 doesn't.
    const Value rows = call.store.query("SELECT 1 FROM friends WHERE character = ? AND accepted", {player.id});
    return player.isVillager() || rows.size() < limitOf(call, player);
}

bool isRecruitable(const Player& player)
{
    return !player.state["friends"]["stays_home"].toBool();
}

bool ask(Call& call, const Player& asker, const Player& asked)
{
    require(asker.id != asked.id, "You can't send a friend request to yourself.");
    require(!areFriends(call, asker.id, asked.id), nameOf(asked) + " is your friend already.");
    require(!hasAsked(call, asker.id, asked.id), nameOf(asked) + " has your request already.");
    require(hasRoom(call, asker), "Your list of friends is full.");
    // Two requests that cross make a friendship: if 7 has asked 4 and 4 now asks 7, no second
    // request is left. This must be settled before befriend replaces the row it depends on.
    const bool isAccepted = asked.isVillager() || hasAsked(call, asked.id, asker.id);
    isAccepted ? befriend(call, asker, asked) : leaveRequest(call, asker, asked);
    return isAccepted;
}

void accept(Call& call, const Player& asked, const Player& asker)
{
    require(hasAsked(call, asker.id, asked.id), "That friend request no longer stands.");
    befriend(call, asked, asker);
}

void part(Call& call, Player& player, Player other)
{
    // Covers a friendship, which has both rows, and a request from either side, which has one. For
    // the same reason letters are closed in both mailboxes.
    call.store.query("DELETE FROM friends WHERE (character = ? AND other = ?) OR (character = ? AND other = ?)",
                     {player.id, other.id, other.id, player.id});
    closeLetter(call, player, other);
    closeLetter(call, other, player);
    sendHome(player, other);
    sendHome(other, player);
}

void greet(Call& call, Player& player)
{
    Value notes = player.notes("friends");
    if (notes["greeted"].toBool())
        return;
    notes.set("greeted", true);
    const Value letter = call.world.rules("friends")["firstLetter"];
    mail::send(call, player.id,
               {letter["sender"].toString(), letter["title"].toString(), letter["body"].toString(), letter["rewards"]});
    // Takes a single villager for the player's level. The request is left directly and waits for
    // the player's answer.
    for (const Villager& villager : villagersNear(call, player.level(), 1))
        if (!areFriends(call, player.id, villager.id))
            leaveRequest(call, call.character(villager.id), player);
}

} // namespace server::friends
