// The lobby of live battles, at "/pvp": who is there, what they say to each other, and the way from their events to the
// queues, the rooms and the battles. The numbers are in world/rules/pvp.json.
#include "server/Accounts.h"
#include "server/CharacterRecord.h"
#include "server/common/SkillSets.h"
#include "server/common/Speech.h"
#include "server/services/pvp/Loadout.h"
#include "server/services/pvp/Queues.h"

namespace server::pvp {
namespace {

class Lobby final : public SocketService {
    using Handler = void (Lobby::*)(Visitor& visitor, const Value& payload, Call& call);
    static const std::map<QString, Handler> handlers;

    void onEvent(Peer& peer, const QString& event, const Value& payload, Call& call) override
    {
        if (event == "System.auth")
            return admit(peer, payload, call);
        Visitor* visitor = visitors.find(peer.characterId);
        require(visitor && visitor->peer == &peer, "Please log in first.");
        if (const auto handler = handlers.find(event); handler != handlers.end())
            (this->*handler->second)(*visitor, payload, call);
        else if (event.startsWith("Battle."))
            battles.receive(*visitor, event, payload, call);
    }

    // Some refusals must also undo what the client shows already.
    void onRefusal(Peer& peer, const QString& event, const Refusal& refusal) override
    {
        // The game shows these as done already; whoever comes back finds what is so.
        static const QStringList shownAtOnce{"Battle.action.run", "Battle.stopMatchMaking", "Room.exit"};
        if (!peer.characterId || shownAtOnce.contains(event)) {
            peer.send("Notification.disconnect", refusal.sentence);
            return peer.dismiss();
        }
        if (event.startsWith("Battle.action."))
            return peer.send(event, Value::record({{"id", peer.characterId}, {"error", refusal.sentence}}));
        if (event == "Battle.spectator.join")
            return peer.send("Battle.spectator.join.error", Value::record({{"message", refusal.sentence}}));
        if (event == "Battle.startMatchMaking")
            peer.send("Battle.stopMatchMaking");
        peer.send("Notification.flash", refusal.sentence);
    }

    void onLeave(Peer& peer) override
    {
        if (Visitor* visitor = visitors.find(peer.characterId); visitor && visitor->peer == &peer) {
            visitor->peer = nullptr;
            visitor->saidGoodbye = peer.saidGoodbye;
        }
    }

    void onChange(Call& call) override
    {
        for (auto& [id, visitor] : visitors.all) {
            if (visitor.peer && !call.hasCharacter(id)) { // it was deleted from elsewhere
                std::exchange(visitor.peer, nullptr)->dismiss();
                visitor.saidGoodbye = true;
            }
            missIfGone(visitor, call);
        }
        queues.look(call);
        rooms.look(call);
        battles.look(call);
        forgetWhoIsGone(call);
        tellHowManyAreThere();
        const qint64 next = std::min({queues.nextDue(), rooms.nextDue(), battles.nextDue()});
        if (next != never)
            lookAgainIn(next - call.uptime);
    }

    // ---- Who is there.

    // {character_id, session_key, ver}
    void admit(Peer& peer, const Value& credentials, Call& call)
    {
        const Player player = call.player(credentials["character_id"], credentials["session_key"]);
        checkBuild(call, credentials["ver"]);
        require(!peer.characterId || peer.characterId == player.id, "This connection is somebody else's.");
        const Value fighter = fighterRecord({player.id, characterRecord(call, player)}, call.world);
        const Value history = messagesIn(call, "pvp");

        Visitor& visitor = visitors.all[player.id];
        if (Peer* former = visitor.peer; former && former != &peer) {
            former->send("Notification.disconnect", "You have come in by another door, so this one is closed.");
            former->dismiss();
            visitor.peer = nullptr;
        }
        missIfGone(visitor, call);
        visitor.id = peer.characterId = player.id;
        visitor.name = player.state["name"].toString();
        visitor.level = player.level();
        visitor.key = credentials["session_key"].toString();
        visitor.peer = &peer;
        visitor.saidGoodbye = false;
        visitor.awaySince.reset();

        peer.send("System.mapIDs", call.world.rules("pvp")["stages"]);
        peer.send("System.activePlayers", count());
        peer.send("Client.characterInfo", Value::record({{"character", fighter}}));
        peer.send("Conversation.lobby.messageHistory", history);
        rooms.connectionRestored(player.id);
        battles.connectionRestored(player.id, call);
        visitors.tellWhatWasLost(player.id);
    }

    // It may come back, and finds what it has left: but not its place in a queue, which its game has given up as well.
    void missIfGone(Visitor& visitor, Call& call)
    {
        if (visitor.id == 0 || visitor.peer || visitor.awaySince) // the first is yet to come in
            return;
        visitor.awaySince = call.uptime;
        if (queues.leave(visitor.id) && !visitor.saidGoodbye)
            visitors.explain(visitor.id, "The search for an opponent ended with your connection. The gong is free.");
        rooms.connectionLost(visitor.id, visitor.saidGoodbye, call);
        battles.connectionLost(visitor.id, call);
    }

    void forgetWhoIsGone(Call& call)
    {
        const qint64 patience = call.world.rules("pvp")["rooms"]["comeBackSeconds"].toInt() * 1000;
        std::erase_if(visitors.all, [&](const auto& entry) {
            const auto& [id, visitor] = entry;
            if (visitor.peer || call.uptime < *visitor.awaySince + patience || rooms.isIn(id) || battles.isFighting(id))
                return false;
            battles.stopWatching(id);
            return true;
        });
    }

    // The villagers who fight are as active as anybody.
    int count() const
    {
        std::set<int> ids = battles.fighters();
        ids.merge(rooms.everybody());
        for (const auto& [id, visitor] : visitors.all)
            if (visitor.peer)
                ids.insert(id);
        return int(ids.size());
    }

    void tellHowManyAreThere()
    {
        if (const int now = count(); std::exchange(toldCount, now) != now)
            sendToAll("System.activePlayers", now, isAdmitted);
    }

    static bool isAdmitted(const Peer& peer) { return peer.characterId != 0; }

    // ---- What they say.

    // Missing if there is nothing to pass on.
    Value messageOf(const Visitor& visitor, const Value& line, Call& call)
    {
        const Player player = call.player(visitor.id, visitor.key);
        const QString text = speech.heard(visitor.id, line, call);
        if (text.isEmpty())
            return {};
        return Value::record(
            {{"character", Value::record({{"id", visitor.id}, {"name", player.state["name"]}})}, {"message", text}});
    }

    void speakInLobby(Visitor& visitor, const Value& line, Call& call)
    {
        if (const Value message = messageOf(visitor, line, call); message.isRecord()) {
            keepMessage(call, "pvp", message);
            sendToAll("Conversation.lobby.newMessage", message, isAdmitted);
        }
    }

    void speakInRoom(Visitor& visitor, const Value& payload, Call& call)
    {
        if (const Value message = messageOf(visitor, payload["message"], call); message.isRecord())
            rooms.speak(visitor, message);
    }

    void speakInBattle(Visitor& visitor, const Value& payload, Call& call)
    {
        if (const Value message = messageOf(visitor, payload["message"], call); message.isRecord())
            battles.speak(visitor, message);
    }

    // ---- Queues and rooms. Who begins something has left what it was at, except for a battle.

    void leaveOthers(const Visitor& visitor)
    {
        require(!battles.isFighting(visitor.id), "Your battle isn't over.");
        queues.leave(visitor.id);
        battles.stopWatching(visitor.id);
    }

    void startMatchMaking(Visitor& visitor, const Value& wish, Call& call)
    {
        leaveOthers(visitor);
        rooms.leave(visitor.id, call);
        queues.enter(visitor, wish["mode"] == "ranked" ? "ranked" : "casual", call);
    }

    void stopMatchMaking(Visitor& visitor, const Value&, Call&)
    {
        queues.leave(visitor.id);
        rooms.callOff(visitor.id); // in case that somebody was found at the same moment
    }

    void createRoom(Visitor& visitor, const Value& wish, Call& call)
    {
        leaveOthers(visitor);
        rooms.create(visitor, wish, call);
    }

    void joinRoom(Visitor& visitor, const Value& wish, Call& call)
    {
        leaveOthers(visitor);
        rooms.join(visitor, wish["id"].toString(), wish["password"].toString(), call);
    }

    void exitRoom(Visitor& visitor, const Value&, Call& call) { rooms.leave(visitor.id, call); }
    void kick(Visitor& visitor, const Value& whom, Call& call) { rooms.kick(visitor, whom["charId"].toInt(), call); }
    void makeReady(Visitor& visitor, const Value&, Call&) { rooms.makeReady(visitor); }
    void askForTime(Visitor& visitor, const Value&, Call& call) { rooms.askForTime(visitor, call); }
    void startBattle(Visitor& visitor, const Value& room, Call& call) { rooms.start(visitor, room.toString(), call); }

    void listSkills(Visitor& visitor, const Value&, Call& call)
    {
        const Player player = call.player(visitor.id, visitor.key);
        visitors.tell(visitor.id, "Room.skills.list", skillPool(call, player));
        visitors.tell(visitor.id, "Room.skills.set", skillsFor(player, visitor.skills));
    }

    void setSkills(Visitor& visitor, const Value& chosen, Call& call)
    {
        const Player player = call.player(visitor.id, visitor.key);
        const QStringList skills = chosen.toStringList();
        checkSkillSet(call, player, skills, player.state["equipped_skills"]);
        visitor.skills = skills;
        visitors.tell(visitor.id, "Room.skills.set", skills);
    }

    // ---- Battles.

    void listBattles(Visitor& visitor, const Value&, Call& call)
    {
        rooms.stageBattles(visitor.level, call);
        visitors.tell(visitor.id, "System.listLiveMatches", battles.list());
    }

    void watch(Visitor& visitor, const Value& which, Call& call)
    {
        leaveOthers(visitor);
        rooms.leave(visitor.id, call);
        battles.watch(visitor, which["roomId"].toString().trimmed(), which["password"].toString(), call);
    }

    void stopWatching(Visitor& visitor, const Value&, Call&) { battles.stopWatching(visitor.id); }

    void noteClientError(Visitor& visitor, const Value& report, Call&)
    {
        constexpr int most = 20, longest = 300;
        const int count = visitor.peer->notes["errors"].toInt();
        if (count >= most)
            return;
        visitor.peer->notes.set("errors", count + 1);
        const auto text = [&](const char* field) { return report[field].toString().left(longest).simplified(); };
        qWarning().noquote() << "A live battle has failed on a client:" << text("where") << text("msg")
                             << text("stack");
    }

    Visitors visitors;
    Battles battles{visitors};
    Rooms rooms{visitors, battles};
    Queues queues{visitors, rooms};
    Speech speech;
    int toldCount = 0;
};

const std::map<QString, Lobby::Handler> Lobby::handlers{
    {"Battle.clientError", &Lobby::noteClientError},
    {"Battle.spectator.join", &Lobby::watch},
    {"Battle.spectator.leave", &Lobby::stopWatching},
    {"Battle.start", &Lobby::startBattle},
    {"Battle.startMatchMaking", &Lobby::startMatchMaking},
    {"Battle.stopMatchMaking", &Lobby::stopMatchMaking},
    {"Conversation.battle.sendMessage", &Lobby::speakInBattle},
    {"Conversation.lobby.sendMessage", &Lobby::speakInLobby},
    {"Conversation.room.sendMessage", &Lobby::speakInRoom},
    {"Room.countdown.start", &Lobby::askForTime},
    {"Room.create", &Lobby::createRoom},
    {"Room.exit", &Lobby::exitRoom},
    {"Room.join", &Lobby::joinRoom},
    {"Room.kick", &Lobby::kick},
    {"Room.ready", &Lobby::makeReady},
    {"Room.skills.list", &Lobby::listSkills},
    {"Room.skills.set", &Lobby::setSkills},
    {"System.listLiveMatches", &Lobby::listBattles},
};

const SocketNamespace<Lobby> lobby("/pvp");

} // namespace
} // namespace server::pvp
