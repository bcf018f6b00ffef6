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
#include "server/Refusal.h"

namespace server {

// A function that takes a Player runs only for a caller who has proved to be that player: by the first two arguments
// (character id, session key), or on a web path by the bearer token. One that takes none checks for itself.
struct Method {
    Method(const char* name, Value (*open)(Call&)) : name(name), open(open) {}
    Method(const char* name, Value (*ofPlayer)(Player&, Call&)) : name(name), ofPlayer(ofPlayer) {}

    const char* name;
    Value (*open)(Call&) = nullptr;
    Value (*ofPlayer)(Player&, Call&) = nullptr;
};

// Remote calls, "Service.method". Several files may add to one service. The actions of a "Service.executeService" are
// listed as methods like any other.
struct Service {
    Service(const QString& name, std::initializer_list<Method> methods);
    static const Method* find(const QString& serviceAndMethod);
};

// JSON over HTTP. A method's name is the rest of its path, in which "*" stands for one piece. A text that it returns
// is sent bare.
struct WebService {
    WebService(const QString& prefix, std::initializer_list<Method> methods);
    static const Method* find(const QString& path, Value& wildPieces);
};

// A reply of status 1.
Value success(std::initializer_list<Value::Field> fields = {});

} // namespace server
