// The lists of the friends screen, and what changes them. The numbers are in world/rules/friends.json.
#include "platform/data/Counted.h"
#include "server/CharacterRecord.h"
#include "server/Service.h"
#include "server/common/Villagers.h"
#include "server/services/social/Friends.h"

namespace server::friendListsService {
namespace {

// Rows of {id, name, favourite}.
Value friendsOf(Call& call, const Player& player)
{
    // A friendship is two rows, one under each of the pair, so asking for the player's own rows
    // finds them all. A row not yet accepted is a request and belongs to askersOf.
    return call.store.query("SELECT id, name, favourite FROM friends JOIN characters ON id = other "
                            "WHERE character = ? AND accepted ORDER BY name",
                            {player.id});
}

Value askersOf(Call& call, const Player& player)
{
    // A request lies under the one who was asked, with the asker in `other`; rowid puts the
    // earliest first. Only the id is selected because knownAskersOf compares whole rows of two
    // readings: a column that changed between them would make an asker look new.
    return call.store.query("SELECT other AS id FROM friends WHERE character = ? AND NOT accepted ORDER BY rowid",
                            {player.id});
}

Value entryOf(const Player& listed)
{
    return Value::record(
        {{"id", listed.id},
         {"char", Value::record({{"name", listed.state["name"]}, {"level", listed.level()}, {"rank", listed.rank()}})},
         {"account_type", int(listed.isPremium())},
         {"sets", headOf(listed)}});
}

// A page beyond the last is the last.
Value pageOf(Call& call, const char* list, const Value& rows, const Value& asked)
{
    // Each list has its own page size, found under the same name that the reply gives it. It is
    // divided by below, so it must be above zero.
    const int size = call.world.rules("friends")["perPage"][list].toInt();
    // Rounds up: 21 rows at 10 a page make (21 + 9) / 10 = 3 pages, and asking for page 5 then
    // gives 3. An empty list would make 0 pages, but is raised to 1, as clamp needs an upper bound
    // no lower than its lower one.
    const int pages = std::max(1, (rows.size() + size - 1) / size), page = std::clamp(asked.toInt(), 1, pages);
    Value entries = Value::list();
    // Page 3 of 21 rows at 10 a page runs from index 20 to min(30, 21), so it has a single entry.
    // Characters are looked up for the shown page alone, however long the list is.
    for (int index = (page - 1) * size; index < std::min(page * size, rows.size()); ++index)
        entries.push(entryOf(call.character(rows[index]["id"])));
    return success(
        {{list, entries}, {"page", Value::record({{"current", page}, {"total", pages}})}, {"total", rows.size()}});
}

// Whichever of them are shown, the total counts all friends.
template <class Test>
Value friendsWhere(Player& player, Call& call, const Value& page, Test isShown)
{
    // The test runs here and not in the query, so that one reading gives both the rows to show and
    // the count of all friends.
    const Value all = friendsOf(call, player);
    Value shown = Value::list();
    for (const Value& row : all)
        if (isShown(row))
            shown.push(row);
    // pageOf has counted the shown rows, so its total is replaced. With 30 friends and 4
    // favourites the favourites report a total of 30, while their pages are still reckoned from 4.
    return pageOf(call, "friends", shown, page)
        .set("total", all.size())
        .set("limit", friends::limitOf(call, player))
        .set("recruitable", friends::isRecruitable(player));
}

// [.., page], as are the next three.
Value allFriends(Player& player, Call& call)
{
    return friendsWhere(player, call, call[2], [](const Value&) { return true; });
}

Value getFavorite(Player& player, Call& call)
{
    return friendsWhere(player, call, call[2], [](const Value& row) { return row["favourite"].toBool(); });
}

Value friendRequests(Player& player, Call& call)
{
    const Value askers = askersOf(call, player);
    // Remembers the whole list, not just the page sent. acceptAll and removeAll act on nobody
    // outside it.
    player.notes("friends").set("askers", askers);
    return pageOf(call, "invitations", askers, call[2]);
}

// Whoever has asked since the player read the list goes on waiting.
Value knownAskersOf(Call& call, Player& player)
{
    const Value read = player.notes("friends")["askers"];
    Value known = Value::list();
    // Starts from the requests that stand now, so one answered in the meantime drops out too. If 4
    // and 7 were read, 7 has been answered and 9 has asked since, only 4 is left.
    for (const Value& row : askersOf(call, player))
        if (read.contains(row))
            known.push(row);
    return known;
}

Value getRecommendations(Player& player, Call& call)
{
    const int wanted = call.world.rules("friends")["recommended"].toInt();
    Value strangers = Value::list();
    // Villagers are fetched without a limit on their number, since friends and askers among them
    // are passed over and would otherwise leave the list short. The player's own requests need no
    // test: a villager accepts those at once.
    for (const Villager& villager : villagersNear(call, player.level(), std::numeric_limits<int>::max()))
        if (strangers.size() < wanted && !friends::areFriends(call, player.id, villager.id) &&
            !friends::hasAsked(call, villager.id, player.id))
            strangers.push(Value::record({{"id", villager.id}}));
    return pageOf(call, "recommendations", strangers, call[2]);
}

// [.., an id or a piece of a name]
Value search(Player& player, Call& call)
{
    const QString words = call[2].toString().trimmed();
    // Searches the player's friends alone and shows the first page of what it finds. An id must
    // match in full, so "12" finds friend 12 but not 123, unless the name has "12" in it. Empty
    // words are part of every name and list all friends.
    return friendsWhere(player, call, 1, [&](const Value& row) {
        return row["id"].toString() == words || row["name"].toString().contains(words, Qt::CaseInsensitive);
    });
}

Value saying(const QString& form, const Player& whom)
{
    return success({{"result", form.arg(whom.state["name"].toString())}});
}

// [.., friend], as are those that follow.
template <bool isFavourite>
Value markFavourite(Player& player, Call& call)
{
    // Refuses anybody who isn't a friend before a row is touched.
    const Player other = friends::friendOf(call, player, call[2]);
    // Changes the player's own row only; the friend's row about the player keeps its own mark.
    call.store.query("UPDATE friends SET favourite = ? WHERE character = ? AND other = ?",
                     {int(isFavourite), player.id, other.id});
    return saying(isFavourite ? "%1 is one of your favourites." : "%1 is no longer a favourite.", other);
}

Value addFriend(Player& player, Call& call)
{
    // Anybody may be named here, as the checks are in friends::ask. It answers true when the
    // friendship began at once, which picks the message.
    const Player other = call.character(call[2]);
    return saying(friends::ask(call, player, other) ? "%1 is now your friend." : "Your request is on its way to %1.",
                  other);
}

Value acceptFriend(Player& player, Call& call)
{
    const Player other = call.character(call[2]);
    friends::accept(call, player, other);
    return saying("%1 is now your friend.", other);
}

Value saying(const QString& result)
{
    return success({{"result", result}});
}

// A selection may still name those who have gone since.
Value removeSelected(Player& player, Call& call)
{
    int removed = 0;
    // Asking anew for each id also copes with one named twice: the first pass deletes the rows, so
    // the second finds no friend and isn't counted. Requests in the selection are left alone.
    for (const Value& id : call[2])
        if (friends::areFriends(call, player.id, id.toInt())) {
            friends::part(call, player, call.character(id));
            ++removed;
        }
    require(removed > 0, "None of them is your friend.");
    return saying(counted(removed, "friend") + " removed.");
}

// Also takes a list of friends, or one who has asked.
Value removeFriend(Player& player, Call& call)
{
    if (call[2].isList())
        return removeSelected(player, call);
    // Must be read before the parting, which deletes the row that tells a request from a
    // friendship. Without a request, friendOf refuses whoever is no friend.
    const bool isRequest = friends::hasAsked(call, call[2].toInt(), player.id);
    const Player other = isRequest ? call.character(call[2]) : friends::friendOf(call, player, call[2]);
    friends::part(call, player, other);
    return saying(isRequest ? "You have turned %1 down." : "%1 is no longer your friend.", other);
}

int partWithAll(Player& player, Call& call, const Value& rows)
{
    // The rows were read before the first parting, so the deletions don't shorten the list or the
    // count.
    for (const Value& row : rows)
        friends::part(call, player, call.character(row["id"]));
    return rows.size();
}

Value unfriendAll(Player& player, Call& call)
{
    return saying(counted(partWithAll(player, call, friendsOf(call, player)), "friend") + " removed.");
}

Value removeAll(Player& player, Call& call)
{
    return saying(counted(partWithAll(player, call, knownAskersOf(call, player)), "request") + " turned down.");
}

// Those for whom there is no room go on waiting.
Value acceptAll(Player& player, Call& call)
{
    // Tells the player outright that the list is full, where the loop would merely accept nobody.
    require(friends::hasRoom(call, player), "Your list of friends is full.");
    int accepted = 0;
    // Room is asked for again before each asker, since every acceptance takes a place. It has to
    // be asked here because friends::accept refuses when either side is full, which would break
    // off the loop. With 48 friends, a limit of 50 and three askers who have room, the first two
    // get in and the third waits.
    for (const Value& row : knownAskersOf(call, player))
        if (const Player asker = call.character(row["id"]);
            friends::hasRoom(call, player) && friends::hasRoom(call, asker)) {
            friends::accept(call, player, asker);
            ++accepted;
        }
    return saying(counted(accepted, "request") + " accepted.");
}

// Teammates.cpp registers two more methods under this same service name.
const Service service("FriendService", {{"friends", allFriends},
                                        {"getFavorite", getFavorite},
                                        {"friendRequests", friendRequests},
                                        {"getRecommendations", getRecommendations},
                                        {"search", search},
                                        {"setFavorite", markFavourite<true>},
                                        {"removeFavorite", markFavourite<false>},
                                        {"addFriend", addFriend},
                                        {"acceptFriend", acceptFriend},
                                        {"removeFriend", removeFriend},
                                        {"unfriendAll", unfriendAll},
                                        {"removeAll", removeAll},
                                        {"acceptAll", acceptAll}});

} // namespace
} // namespace server::friendListsService
