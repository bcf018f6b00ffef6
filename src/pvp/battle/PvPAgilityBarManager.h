#pragma once

#include "Combat/rules/flow/AgilityRace.h"
#include "platform/time/Scope.h"

class Screen;

namespace pvp {

class Battle;
class Fighter;

// The turn-order bar. The server starts each run; every client works it out, moves the heads, and tells who has
// arrived. Whose turn it is, the server says.
class PvPAgilityBarManager {
public:
    explicit PvPAgilityBarManager(Battle& battle);
    ~PvPAgilityBarManager();

    void setup(); // both fighters stand
    void stop();

private:
    struct Head {
        Fighter* fighter;
        Clip clip;
        int x = 0;
    };

    void listen();
    void onStartAttackBar(const Value& start);
    void startRun();
    void run();
    Value resultOf(int leader) const; // for the server

    Battle& battle;
    std::vector<Head> heads; // in the server's order, which decides ties
    combat::AgilityRace race;
    int turns = 0;
    Running pendingStart;
    std::weak_ptr<Screen> banner;
    Scope moving, scope;
};

} // namespace pvp
