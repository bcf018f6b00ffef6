// The world chat, and a room for each clan. The numbers are in world/rules/chat.json.
#include "server/SocketService.h"
#include "server/common/Speech.h"

namespace server::chatService {
namespace {

// A peer's notes: `key`, its session; `room`, while it may speak there; `listens`, once it has opened the chat box.
QString roomOf(const Peer& peer)
{
    // Empty for a peer that hasn't been admitted or has been shown out, which the other methods
    // use as the test for both.
    return peer.notes["room"].toString();
}

bool listensIn(const Peer& peer, const QString& room)
{
    return peer.notes["listens"].toBool() && roomOf(peer) == room;
}

Value speakerRecord(const Player& player)
{
    return Value::record({{"id", player.id},
                          {"name", player.state["name"]},
                          {"level", player.level()},
                          {"rank", player.rank()},
                          {"premium", int(player.isPremium())}});
}

// Only characters with a name colour of their own are in the answer, so it may be empty. An id
// that comes twice does no harm, as it sets the same key again.
Value colorsOf(Call& call, const Value& ids)
{
    Value colors = Value::record();
    for (const Value& id : ids)
        if (const Value color = call.store.state(Store::Table::Characters, id)["name_color"]; color.isText())
            colors.set(id.toString(), color);
    return colors;
}

// A peer goes through three steps: "auth" gives it a room, "open-chatbox" makes it a listener, and
// "sendMessage" speaks to the listeners of its room. The subclasses decide which room a player
// belongs to. Whatever changes who is in a room adds it to changedRooms, and onChange then sends
// each such room its new list once.
class Chat : public SocketService {
    virtual QString roomFor(const Player& player) const = 0; // none: there is no room for them

    void onEvent(Peer& peer, const QString& event, const Value& argument, Call& call) override
    {
        // Opening the box without a room is ignored, while speaking without one is refused with a
        // sentence.
        if (event == "auth")
            admit(peer, argument, call);
        else if (event == "open-chatbox" && !roomOf(peer).isEmpty())
            greet(peer, call);
        else if (event == "sendMessage")
            speak(peer, argument, call);
    }

    // Who is refused stays connected, and hears nothing: a dismissed panel would only come back.
    void onRefusal(Peer& peer, const QString&, const Refusal& refusal) override
    {
        peer.send("announcement", refusal.sentence);
    }

    void onLeave(Peer& peer) override { showOut(peer); }

    void onChange(Call& call) override
    {
        // Must come first: showing somebody out adds to changedRooms, which the loop then empties.
        showOutStrangers(call);
        for (const QString& room : std::exchange(changedRooms, {}))
            sendToRoom(room, "online-users", onlineIn(room));
    }

    // {character_id, session_key}
    void admit(Peer& peer, const Value& credentials, Call& call)
    {
        // The peer leaves its old room before the checks, so if one of them fails it is in no room
        // at all. The fresh notes also lack `listens`, so it has to open the chat box again.
        showOut(peer);
        const Player player = call.player(credentials["character_id"], credentials["session_key"]);
        const QString room = roomFor(player);
        require(!room.isEmpty(), "You are not in a clan.");
        peer.characterId = player.id;
        peer.notes =
            Value::record({{"key", credentials["session_key"]}, {"room", room}, {"name", player.state["name"]}});
        changedRooms << room;
    }

    void greet(Peer& peer, Call& call)
    {
        const QString room = roomOf(peer);
        const Value history = messagesIn(call, room);
        const Value online = onlineIn(room);
        // Colours are needed for those online and for those who only appear in the history.
        Value ids = Value::list();
        for (const Value& user : online["users"])
            ids.push(user["id"]);
        for (const Value& message : history)
            ids.push(message["character"]["id"]);

        // Sent before the peer listens, so that on first opening only the others get it here; its
        // own colour comes with the next message. The colours go out ahead of the names and lines
        // that they belong to.
        if (const Value own = colorsOf(call, Value::list({peer.characterId})); !own.isEmpty())
            sendToRoom(room, "nickname-colors", own);
        peer.notes.set("listens", true);
        peer.send("nickname-colors", colorsOf(call, ids));
        peer.send("online-users", online);
        peer.send("history", history);
    }

    void speak(Peer& peer, const Value& line, Call& call)
    {
        require(!roomOf(peer).isEmpty(), "You can't speak here.");
        // The session is looked up again for each line, and so is the room, since a player may
        // have left the clan after it was admitted.
        const Player player = call.player(peer.characterId, peer.notes["key"]);
        const QString room = roomOf(peer);
        require(roomFor(player) == room, "You can't speak here.");

        const QString text = speech.heard(player.id, line, call);
        // Where speech leaves nothing of the line, nothing is kept or sent.
        if (text.isEmpty())
            return;
        const Value message = Value::record({{"message", text}, {"character", speakerRecord(player)}});
        keepMessage(call, room, message);
        // Runs before the message goes out, so that those who have left the clan don't receive it.
        showOutStrangers(call);
        sendToRoom(room, "message", message);
    }

    virtual void showOutStrangers(Call&) {}

    Value onlineIn(const QString& room) const
    {
        // Keyed by character, so one that is connected twice is listed and counted once.
        std::map<int, Value> names;
        for (const Peer* peer : peers())
            if (roomOf(*peer) == room)
                names[peer->characterId] = peer->notes["name"];
        Value users = Value::list();
        for (const auto& [id, name] : names)
            users.push(Value::record({{"id", id}, {"name", name}}));
        return Value::record({{"total", users.size()}, {"users", users}});
    }

    void sendToRoom(const QString& room, const QString& event, const Value& argument)
    {
        sendToAll(event, argument, [&](const Peer& peer) { return listensIn(peer, room); });
    }

    QSet<QString> changedRooms;
    Speech speech;

protected:
    void showOut(Peer& peer)
    {
        // The room is noted before the notes are wiped. A second call finds no room and adds
        // nothing.
        if (!roomOf(peer).isEmpty())
            changedRooms << roomOf(peer);
        peer.notes = Value::record();
    }
};

class WorldRoom final : public Chat {
    QString roomFor(const Player&) const override { return "world"; }
};

class ClanRooms final : public Chat {
    QString roomFor(const Player& player) const override
    {
        // A member of clan 12 belongs to "clan/12". Without a clan the answer is empty, at which
        // admit refuses.
        return player.state["clan"].isRecord() ? "clan/" + player.state["clan"]["id"].toString() : "";
    }

    void showOutStrangers(Call& call) override
    {
        for (Peer* peer : peers()) {
            const int id = peer->characterId;
            // Stays only if the character is at hand and its clan is still the peer's room: one
            // admitted to "clan/12" that is now in "clan/15" is shown out. It remains connected,
            // but needs a new "auth" to get a room.
            if (roomOf(*peer).isEmpty() || (call.hasCharacter(id) && roomFor(call.character(id)) == roomOf(*peer)))
                continue;
            showOut(*peer);
            peer->send("announcement", "You are no longer in this clan.");
        }
    }
};

const SocketNamespace<WorldRoom> world("/global-chat");
const SocketNamespace<ClanRooms> clans("/clan-chat");

} // namespace
} // namespace server::chatService
