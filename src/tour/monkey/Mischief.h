#pragma once

#include "server/LocalServer.h"
#include "tour/monkey/Dice.h"

// What a bad line or a sick server does to the game, one thing at a time.
class Mischief {
public:
    Mischief(LocalServer& server, Dice& dice) : server(server), dice(dice) {}

    struct Trick {
        QString what;       // "refuses"
        bool isLie = false; // the game may learn what isn't so
    };
    Trick begin(); // what it does from now on
    void end();    // all is well again, and what was held is served

private:
    LocalServer& server;
    Dice& dice;
};
