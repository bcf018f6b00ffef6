// What a file in services/ needs. Such a file is some functions and a table, and is entered nowhere else:
//
//     Value bow(Player& player, Call& call)
//     {
//         require(player.level() >= 5, "The shrine opens at level 5.");
//         player.oncePerDay("shrine", "You have bowed today.");
//         player.pay("gold_100");
//         return success({{"reward", player.grant(call.world.rules("shrine")["gifts"][call[2].toInt()])}});
//     }
//
//     const Service shrine("Shrine", {{"bow", bow}});
#pragma once

#include "server/Call.h"
#include "server/Claim.h"
#include "server/Refusal.h"

namespace server {

// Where the character id and the session key stand among a call's arguments, counted from 0.
struct Proof {
    int id = 0;
    int key = 1; // below 0: counted from the end
};
constexpr Proof keyFirst{.id = 1, .key = 0};
constexpr Proof keyLast{.key = -1};
constexpr Proof keyAt(int index)
{
    return {.key = index};
}

// A function that takes a Player runs only for a caller who has proved to be that player: by character id and session
// key, or on a web path by the bearer token. One that takes none checks for itself. Where the two aren't the first
// arguments, say so: {"bow", bow, keyLast}. The arguments keep their places.
struct Method {
    Method(const char* name, Value (*open)(Call&)) : name(name), open(open) {}
    Method(const char* name, Value (*ofPlayer)(Player&, Call&), Proof proof = {})
        : name(name), ofPlayer(ofPlayer), proof(proof)
    {
    }

    const char* name;
    Value (*open)(Call&) = nullptr;
    Value (*ofPlayer)(Player&, Call&) = nullptr;
    Proof proof;
};

// Remote calls, "Service.method". Several files may add to one service. The actions of a "Service.executeService" are
// listed as methods like any other.
struct Service {
    Service(const QString& name, std::initializer_list<Method> methods, const char* file = __builtin_FILE());
    static const Method* find(const QString& serviceAndMethod);
    static QStringList all();
};

// JSON over HTTP. A method's name is the rest of its path, in which "*" stands for one piece. A text that it returns
// is sent bare.
struct WebService {
    WebService(const QString& prefix, std::initializer_list<Method> methods, const char* file = __builtin_FILE());
    static const Method* find(const QString& path, Value& wildPieces);
    static QStringList all();
};

// A reply of status 1.
Value success(std::initializer_list<Value::Field> fields = {});

} // namespace server
