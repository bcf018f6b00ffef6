#pragma once

#include "server/LocalServer.h"
#include "tour/monkey/Dice.h"

// What a bad line or a sick server does to the game, one thing at a time.
class Mischief {
public:
    Mischief(LocalServer& server, Dice& dice) : server(server), dice(dice) {}

    struct Trick {
        QString what;        // "refuses"
        bool isLie = false;  // the game may learn what isn't so
        bool isSlow = false; // the answers come one by one, each by `letThrough`
    };
    Trick begin(); // what it does from now on
    // The next answer comes, unless it is lost on the way or broken. Answers whether the same call waits behind its
    // own.
    bool letThrough();
    void end(); // all is well again, and what was held is served

private:
    LocalServer& server;
    Dice& dice;
};
