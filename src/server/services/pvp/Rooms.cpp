#include "server/services/pvp/Rooms.h"

#include "server/common/Villagers.h"
#include "server/services/pvp/Honours.h"

namespace server::pvp {
namespace {

Value rulesOf(Call& call)
{
    return call.world.rules("pvp")["rooms"];
}

} // namespace

bool Rooms::isIn(int id) const
{
    return std::ranges::any_of(rooms, [&](const auto& entry) { return entry.second.hasPlace(id); });
}

std::set<int> Rooms::everybody() const
{
    std::set<int> ids;
    for (const auto& [id, room] : rooms)
        ids.insert({room.terms.host, room.terms.guest});
    ids.erase(0);
    return ids;
}

Rooms::Entry Rooms::roomOf(int id)
{
    return std::ranges::find_if(rooms, [&](const auto& entry) { return entry.second.hasPlace(id); });
}

Terms Rooms::newTerms(int host, const QString& mode, Call& call)
{
    const Value stages = call.world.rules("pvp")["stages"];
    const int number = ++lastNumber;
    return {.id = QString::number(number),
            .host = host,
            .mode = mode == "ranked" ? "ranked" : "casual",
            .stage = stages[number % stages.size()].toString()};
}

// What a client needs to draw the room, from the beginning.
void Rooms::show(const Room& room, int id)
{
    const auto& [name, host, guest, mode, stage, password, allowsScrolls, allowsSpectators] = room.terms;
    Value record = Value::record({{"room_id", name},
                                  {"host", id == host},
                                  {"password", password.isEmpty() ? Value(nullptr) : password},
                                  {"mode", room.terms.shownMode()},
                                  {"allow_scrolls", allowsScrolls},
                                  {"allow_spectators", allowsSpectators},
                                  {"stage", stage}});
    if (id == guest)
        record.set("enemy_id", host);
    visitors.tell(id, id == host ? "Room.created" : "Room.joinedAsEnemy", record);
    if (id == host && guest)
        visitors.tell(id, "Room.newPlayerJoined", Value::record({{"enemy_id", guest}}));
    if (room.isReady)
        visitors.tell(id, "Room.allReady");
}

void Rooms::tellBoth(const Room& room, const QString& event, const Value& payload)
{
    visitors.tell(room.terms.host, event, payload);
    visitors.tell(room.terms.guest, event, payload);
}

void Rooms::announce(const Room& room, int id, const QString& news)
{
    tellBoth(room, "Conversation.room.newMessage", refereeSays(visitors.find(id)->name + news));
}

// Before they fight for nothing.
void Rooms::tellIfUnpaid(const Room& room, Call& call)
{
    const Player host = call.character(room.terms.host), guest = call.character(room.terms.guest);
    for (auto [player, opponent] : {std::pair(&host, &guest), std::pair(&guest, &host)})
        if (const QString reason = whyUnpaid(call, *player, *opponent); !reason.isEmpty())
            visitors.tell(player->id, "Conversation.room.newMessage", refereeSays(reason));
}

// ---- A player's own room.

// A second tap finds the room made.
void Rooms::create(const Visitor& host, const Value& wish, Call& call)
{
    if (isIn(host.id))
        return;
    const Value settings = wish["settings"];
    const QString password = wish["password"].toString();
    require(call.world.rules("pvp")["stages"].contains(settings["stage"]), "Nobody knows the way to that place.");
    require(password.size() <= rulesOf(call)["longestPassword"].toInt(), "Nobody can remember a password that long.");
    Terms terms = newTerms(host.id, settings["mode"].toString(), call);
    terms.stage = settings["stage"].toString();
    terms.password = password;
    terms.allowsScrolls = settings["allowScrolls"].toBool();
    terms.allowsSpectators = settings["allowSpectators"].toBool();
    show(rooms[terms.id] = {.terms = terms, .since = call.uptime}, host.id);
}

void Rooms::join(const Visitor& guest, const QString& id, const QString& password, Call& call)
{
    const Entry entry = rooms.find(id.trimmed());
    require(entry != rooms.end() && !entry->second.isMatched, "There is no such room. Its battle may have begun.");
    Room& room = entry->second;
    if (room.hasPlace(guest.id))
        return;
    require(!room.shownOut.contains(guest.id), "You have been shown out of this room.");
    require(room.terms.password.isEmpty() || room.terms.password == password, "That is not the password.");
    require(!visitors.find(room.terms.guest), "The room is full.");
    leave(guest.id, call);
    if (room.terms.guest) // a villager makes way
        clearSeat(room, call);
    seat(room, guest.id, call);
    show(room, guest.id);
    tellIfUnpaid(room, call);
}

void Rooms::seat(Room& room, int guest, Call& call)
{
    room.terms.guest = guest;
    room.since = call.uptime;
    visitors.tell(room.terms.host, "Room.newPlayerJoined", Value::record({{"enemy_id", guest}}));
}

void Rooms::clearSeat(Room& room, Call& call)
{
    visitors.tell(room.terms.host, "Room.kicked", Value::record({{"charId", room.terms.guest}}));
    room.terms.guest = 0;
    room.isReady = false;
    room.since = call.uptime;
}

void Rooms::leave(int id, Call& call)
{
    const Entry entry = roomOf(id);
    if (entry == rooms.end())
        return;
    if (entry->second.isMatched || entry->second.terms.host == id)
        close(entry, entry->second.isMatched ? "Your opponent has left." : "The host has left, and locked up.", id);
    else
        clearSeat(entry->second, call);
}

// Without a payload, the event sends a client back to the lobby; but not while it believes to be matched.
void Rooms::close(Entry entry, const QString& reason, int leaver)
{
    const Room room = std::move(entry->second);
    rooms.erase(entry);
    for (const int id : {room.terms.host, room.terms.guest}) {
        if (id == leaver)
            continue;
        visitors.tell(id, "Battle.stopMatchMaking");
        visitors.tell(id, "Room.kicked");
        visitors.explain(id, reason);
    }
}

void Rooms::kick(const Visitor& host, int guest, Call& call)
{
    const Entry entry = roomOf(host.id);
    if (entry == rooms.end() || entry->second.isMatched || entry->second.terms.host != host.id || !guest ||
        entry->second.terms.guest != guest)
        return;
    entry->second.shownOut.insert(guest);
    visitors.tell(guest, "Room.kicked", Value::record({{"charId", guest}}));
    if (!visitors.isHere(guest))
        visitors.explain(guest, "You have been kicked from the room.");
    clearSeat(entry->second, call);
}

void Rooms::makeReady(const Visitor& guest)
{
    const Entry entry = roomOf(guest.id);
    if (entry == rooms.end() || entry->second.terms.guest != guest.id)
        return;
    entry->second.isReady = true;
    tellBoth(entry->second, "Room.allReady");
}

void Rooms::start(const Visitor& host, const QString& id, Call& call)
{
    const Entry entry = rooms.find(id);
    if (entry == rooms.end() || entry->second.terms.host != host.id)
        return;
    const Room& room = entry->second;
    require(room.terms.guest && room.isReady, "Your opponent isn't ready.");
    const Visitor* guest = visitors.find(room.terms.guest);
    require(!guest || guest->isHere(), "Your opponent has lost the connection. Give them a moment.");
    begin(entry, call);
}

// The battle comes first: if it can't begin, the room still stands.
void Rooms::begin(Entry entry, Call& call)
{
    battles.begin(entry->second.terms, call);
    rooms.erase(entry);
}

void Rooms::speak(const Visitor& visitor, const Value& message)
{
    if (const Entry entry = roomOf(visitor.id); entry != rooms.end())
        tellBoth(entry->second, "Conversation.room.newMessage", message);
}

// ---- A room from a queue.

void Rooms::openFor(int host, int guest, const QString& mode, Call& call)
{
    Terms terms = newTerms(host, mode, call);
    terms.guest = guest;
    const Room& room = rooms[terms.id] = {.terms = terms, .isMatched = true, .isReady = true, .since = call.uptime};
    show(room, host);
    show(room, guest);
    tellIfUnpaid(room, call);
}

void Rooms::callOff(int id)
{
    if (const Entry entry = roomOf(id); entry != rooms.end() && entry->second.isMatched)
        close(entry, "The match was called off.");
}

// Who chooses skills gets more time, and so does the other; once.
void Rooms::askForTime(const Visitor& visitor, Call& call)
{
    const Entry entry = roomOf(visitor.id);
    if (entry == rooms.end() || !entry->second.isMatched || std::exchange(entry->second.hasMoreTime, true))
        return;
    entry->second.since = call.uptime;
    tellBoth(entry->second, "Room.countdown.start", rulesOf(call)["loadoutSeconds"]);
}

// ---- Villagers.

// The nearest in level, but not always the same.
std::vector<int> Rooms::freeVillagers(int level, size_t count, Call& call) const
{
    std::set<int> busy = battles.fighters();
    busy.merge(everybody());
    std::vector<Villager> free = villagersNear(call, level, std::numeric_limits<int>::max());
    std::erase_if(free, [&](const Villager& villager) { return busy.contains(villager.id); });
    free.resize(std::min(free.size(), count + size_t(rulesOf(call)["villagersToSpare"].toInt())));
    const QString topic = "pvp" + QString::number(lastNumber);
    std::ranges::sort(free, {}, [&](const Villager& villager) { return villager.luck(topic, call.now.date()); });
    std::vector<int> ids;
    for (const Villager& villager : free)
        if (ids.size() < count)
            ids.push_back(villager.id);
    return ids;
}

void Rooms::stageBattles(int level, Call& call)
{
    while (battles.list().size() < rulesOf(call)["battlesToWatch"].toInt()) {
        const std::vector<int> pair = freeVillagers(level, 2, call);
        if (pair.size() < 2)
            return;
        Terms terms = newTerms(pair[0], lastNumber % 2 ? "casual" : "ranked", call);
        terms.guest = pair[1];
        battles.begin(terms, call);
    }
}

// ---- The connection, and the clock.

void Rooms::connectionLost(int id, bool forGood, Call& call)
{
    if (forGood)
        return leave(id, call);
    if (const Entry entry = roomOf(id); entry != rooms.end()) {
        entry->second.wasCut = true;
        const QString time = rulesOf(call)["comeBackSeconds"].toString();
        announce(entry->second, id, " has lost the connection, and has " + time + " seconds to come back.");
    }
}

void Rooms::connectionRestored(int id)
{
    if (const Entry entry = roomOf(id); entry != rooms.end()) {
        show(entry->second, id);
        announce(entry->second, id, " is back.");
    }
}

void Rooms::look(Call& call)
{
    due = never;
    for (Entry entry = rooms.begin(); entry != rooms.end();)
        lookAt(entry++, call);
}

void Rooms::lookAt(Entry entry, Call& call)
{
    Room& room = entry->second;
    const auto hasPassed = [&](const char* rule, qint64 since) {
        const qint64 end = since + rulesOf(call)[rule].toInt() * 1000;
        if (call.uptime < end)
            due = std::min(due, end);
        return call.uptime >= end;
    };
    for (const int id : {room.terms.host, room.terms.guest}) {
        const Visitor* visitor = visitors.find(id);
        if (!visitor || visitor->isHere())
            continue;
        if (hasPassed("comeBackSeconds", *visitor->awaySince)) {
            visitors.explain(id, "You were away for too long, so your place in the room is gone.");
            leave(id, call);
        }
        return;
    }
    if (room.isMatched) {
        if (room.wasCut && hasPassed(room.hasMoreTime ? "loadoutSeconds" : "countdownSeconds", room.since))
            begin(entry, call);
        else if (hasPassed("answerSeconds", room.since))
            close(entry, "One of you never answered, so the match is off.");
        return;
    }
    const bool isOpen = room.terms.password.isEmpty() && room.shownOut.empty();
    if (!room.terms.guest && isOpen && hasPassed("guestAfterSeconds", room.since)) {
        const std::vector<int> willing = freeVillagers(visitors.find(room.terms.host)->level, 1, call);
        if (!willing.empty())
            seat(room, willing[0], call);
    }
    if (room.terms.guest && !visitors.find(room.terms.guest) && !room.isReady &&
        hasPassed("readyAfterSeconds", room.since)) {
        room.isReady = true;
        tellBoth(room, "Room.allReady");
    }
}

} // namespace server::pvp
