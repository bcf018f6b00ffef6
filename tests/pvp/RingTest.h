#pragma once

#include "pvp/PvPSocket.h"
#include "server/SocketService.h"
#include "support/GameTest.h"

#include <mutex>

// Stands in for the server's PvP, before the server is made: it says what a test tells it to say, and keeps what it
// hears.
class Herald {
protected:
    Herald() : own(std::exchange(server::socketServiceMakers()["/pvp"], make)) { box = {}; }
    ~Herald()
    {
        if (own)
            server::socketServiceMakers()["/pvp"] = own;
        else
            server::socketServiceMakers().erase("/pvp");
    }

    struct Said {
        QString event;
        Value argument;
    };

    // It is said when the game next sends the reminder.
    static void prepare(const QString& event, const Value& argument)
    {
        const std::lock_guard turn(lock);
        box.toSay.push_back({event, argument.copy()});
    }
    static inline const QString reminder = "Test.speak";

    // The arguments of all events of that name, the oldest first.
    static std::vector<Value> heard(const QString& event)
    {
        const std::lock_guard turn(lock);
        std::vector<Value> arguments;
        for (const Said& said : box.heard)
            if (said.event == event)
                arguments.push_back(said.argument);
        return arguments;
    }

private:
    struct Box {
        std::vector<Said> heard, toSay;
    };

    struct Service final : server::SocketService {
        void onEvent(server::Peer&, const QString& event, const Value& argument, server::Call&) override
        {
            const std::lock_guard turn(lock);
            if (event != reminder)
                return box.heard.push_back({event, argument});
            for (const Said& said : std::exchange(box.toSay, {}))
                sendToAll(said.event, said.argument);
        }
    };

    static std::unique_ptr<server::SocketService> make() { return std::make_unique<Service>(); }

    static inline std::mutex lock;
    static inline Box box;
    const server::SocketServiceMaker own;
};

// A game whose player enters the ring.
class RingTest : Herald, public GameTest {
protected:
    using Herald::heard;

    void say(const QString& event, const Value& argument = {})
    {
        prepare(event, argument);
        PvPSocket.emit(reminder);
        settle();
    }

    // What the server knows of Heron, who has won three matches of seven.
    static Value standing()
    {
        return Value::record({{"played", 7},
                              {"won", 3},
                              {"lost", 4},
                              {"pvp_points", 2340},
                              {"disconnected", 0},
                              {"trophy", 1240},
                              {"league", 2},
                              {"pvp_version", "1.1.10"},
                              {"pvp_news", "<b>The ring has been swept.</b>"},
                              {"show_news", false}});
    }

    static Value fighter()
    {
        const Value set = Value::record({{"weapon", "wpn_01"},
                                         {"back_item", "back_01"},
                                         {"clothing", "set_01_0"},
                                         {"hairstyle", "hair_05_0"},
                                         {"face", "face_01_0"},
                                         {"skills", {"skill_01"}}});
        return Value::record({{"id", 1},
                              {"name", "Heron"},
                              {"level", 40},
                              {"rank", 3},
                              {"elements", {1, 2}},
                              {"talents", Value::list()},
                              {"stat", Value::record({{"hp", 1900}, {"maxHp", 1900}, {"cp", 1840}, {"maxCp", 1840}})},
                              {"set", set},
                              {"point", Value::record()}});
    }

    Clip ring() { return screen("id.kestrova.pvp.PvP"); }

    void enterRing(const Value& stats = standing())
    {
        answer("PvPService.getCharacterStats", Value::record({{"status", 1}, {"data", stats}}));
        enterVillage();
        open("id.kestrova.pvp.PvP");
        say("Client.characterInfo", Value::record({{"character", fighter()}}));
        say("System.activePlayers", 214);
    }
};
