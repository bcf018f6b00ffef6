/*
 * Plays one side of a live battle over a socket, without drawing it. Each event listed in `events`
 * is put into `heard`, then answered by `respond`, then passed to `onEvent`. A test sends with
 * `say` and `act` and takes from the queue with `hear`. `act` adds the id of the battle kept from
 * the last "Battle.started", so that event has to come before it.
 */
#pragma once

#include "net/socket/SocketClient.h"
#include "server/LocalServer.h"
#include "support/Waiting.h"

#include <deque>

// A client of live battles without a screen, for tests and measurements that need several at once. In a battle it
// answers what the game's own client answers by itself, and strikes with its weapon.
class Contestant {
public:
    Contestant(const LocalServer& server, int id, const QString& sessionKey, const QString& build = "1.1.10")
        : id(id), address(server.url() + "/pvp"),
          credentials(Value::record({{"character_id", id}, {"session_key", sessionKey}, {"ver", build}}))
    {
        open();
    }

    const int id;
    // Called when this fighter's turn has come. A test may put another move in its place.
    std::function<void()> choose = [this] { act("Battle.action.weapon"); };
    std::function<void(const QString& event, const Value& payload)> onEvent;
    Value battle;          // as it was started
    std::map<int, int> hp; // by fighter, as it is shown
    bool isConnected() const { return socket && socket->connected(); }

    void say(const QString& event, const Value& payload = {}) { socket->send(event, payload); }
    // The default record is made anew for each call, so the battle id set on it doesn't carry over
    // to another one.
    void act(const QString& event, Value payload = Value::record()) // in its battle
    {
        say(event, payload.set("battle_id", battle["battleId"]));
    }
    // Keeps `battle` and `hp`, so that `comeBack` can take up the same battle. Until then there is
    // no socket, and `say` and `act` must not be called.
    void leave() { socket.reset(); }

    // A game that was closed meanwhile no longer knows of its battle.
    void comeBack(bool remembers = true)
    {
        // What came over the old line must not satisfy a `hear` on the new one.
        heard.clear();
        open();
        if (!remembers)
            battle = {};
        // Without a battle, forgotten or not yet started, there is nothing to catch up with.
        if (!battle.isRecord())
            return;
        act("Battle.resync");
        askForFighters();
    }

    // Who has waited for an opponent is the host. Two lines bring no order by themselves.
    static void match(Contestant& host, Contestant& guest, const char* mode)
    {
        host.say("Battle.startMatchMaking", Value::record({{"mode", mode}}));
        host.hear("Notification.queue");
        // Returns before the battle has begun: "Battle.started" is still to be heard on both
        // sides.
        guest.say("Battle.startMatchMaking", Value::record({{"mode", mode}}));
    }

    // Waits for the next such event, and forgets what came before it. Answers its payload. With a patience of its own
    // it may also answer "never came".
    Value hear(const QString& event, std::optional<int> patience = {},
               const std::source_location& where = std::source_location::current())
    {
        // The whole queue is searched, so an event that came before the call counts as well.
        const auto isIt = [&](const auto& message) { return message.first == event; };
        if (!handleEventsUntil([&] { return std::ranges::any_of(heard, isIt); }, patience, where))
            return "never came";
        // With A, B, C, B in the queue, hearing B drops A, answers the first B and leaves C, B for
        // later calls.
        heard.erase(heard.begin(), std::ranges::find_if(heard, isIt));
        const Value payload = heard.front().second;
        heard.pop_front();
        return payload;
    }

private:
    void open()
    {
        // The handlers below hold `this`, as `choose` does, so a Contestant must stay where it was
        // made.
        socket = std::make_unique<SocketClient>(address, SocketClient::Settings{});
        for (const QString event : events)
            socket->on(event, [this, event](const Value& payload) {
                heard.emplace_back(event, payload);
                respond(event, payload);
                // Comes last, so that a test's handler finds `battle` and `hp` already brought up
                // to date.
                if (onEvent)
                    onEvent(event, payload);
            });
        // Handed over before anything else, ahead of the resync that `comeBack` sends right after
        // opening.
        socket->send("System.auth", credentials);
        socket->connect();
    }

    void askForFighters()
    {
        // Asks for both sides. `respond` turns each reply into a "readyToFight" for that fighter,
        // also after a resync.
        for (const char* fighter : {"hostId", "enemyId"})
            act("Battle.getPlayerInfo", Value::record({{"char_id", battle[fighter]}}));
    }

    void keep(const Value& fighter, const Value& stats)
    {
        // Stats that don't mention "hp" leave the last known number standing.
        if (stats.has("hp"))
            hp[fighter.toInt()] = stats["hp"].toInt();
    }

    void respond(const QString& event, const Value& payload)
    {
        // Life comes in two shapes: for one fighter in "id" and "stat", or for several as a list
        // in "stats".
        keep(payload["id"], payload["stat"]);
        for (const Value& entry : payload["stats"])
            keep(entry["id"], entry["stat"]);
        if (event == "Battle.started") {
            // Must be kept first, since the questions that follow take their battle id from it.
            battle = payload;
            askForFighters();
        } else if (event == "Battle.getPlayerInfo") {
            act("Battle.readyToFight", Value::record({{"char_id", payload["id"]}}));
        } else if (event == "Battle.startAttackBar") {
            // Names the fighter that the payload puts first, which may be the opponent. The move
            // itself waits for an ambush with this one's own id.
            act("Battle.ambush", Value::record({{"char_id", payload["x"][0]["i"]}}));
        } else if (event == "Battle.action.ambush" && payload["id"] == id) {
            choose();
        } else if (const QString kind = event.section("Battle.action.", 1);
                   !payload.has("error") && !kind.isEmpty() && kind != "ambush" && kind != "skip" && kind != "run") {
            // A move of either fighter is reported as played out at once. "Battle.action.weapon"
            // gives the kind "weapon", and an event of another family an empty one. The opponent's
            // ambush also gets as far as this condition, which is why it is excluded there by
            // name.
            Value end = Value::record({{"action", kind}});
            if (kind == "skill")
                end.set("skillId", payload["skillId"]);
            act("Battle.action.finished", end);
        }
    }

    // An event that is missing here is neither kept nor answered, so `hear` would wait for it in
    // vain.
    static constexpr const char* events[]{"Battle.action.ambush",
                                          "Battle.action.charge",
                                          "Battle.action.dodge",
                                          "Battle.action.run",
                                          "Battle.action.scroll",
                                          "Battle.action.skill",
                                          "Battle.action.skip",
                                          "Battle.action.weapon",
                                          "Battle.ended",
                                          "Battle.getPlayerInfo",
                                          "Battle.gone",
                                          "Battle.spectator.count",
                                          "Battle.startAttackBar",
                                          "Battle.spectator.join.error",
                                          "Battle.started",
                                          "Battle.updateInfo",
                                          "Battle.stopMatchMaking",
                                          "Client.characterInfo",
                                          "Notification.flash",
                                          "Conversation.lobby.messageHistory",
                                          "Notification.popUp",
                                          "Notification.queue",
                                          "Conversation.battle.newMessage",
                                          "Conversation.room.newMessage",
                                          "Room.allReady",
                                          "Conversation.lobby.newMessage",
                                          "Notification.disconnect",
                                          "Room.countdown.start",
                                          "Room.created",
                                          "Room.joinedAsEnemy",
                                          "Room.kicked",
                                          "Room.newPlayerJoined",
                                          "Room.skills.list",
                                          "Room.skills.set",
                                          "System.activePlayers",
                                          "System.listLiveMatches",
                                          "System.mapIDs"};

    const QString address;
    const Value credentials;
    std::unique_ptr<SocketClient> socket;
    std::deque<std::pair<QString, Value>> heard;
};
