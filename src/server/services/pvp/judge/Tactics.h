// How a villager plays: to win, and with nothing that a player in its place couldn't do.
#pragma once

#include "Combat/rules/ai/Memory.h"
#include "server/services/pvp/judge/Duel.h"

namespace server::judge {

class Tactics {
public:
    void takeTurn(Duel& duel); // the chooser's

private:
    struct Option {
        int index;  // for the memory
        QString id; // of a skill, or "weapon"
        bool isPaidFor;
        double worth;
    };
    std::vector<Option> optionsOf(combat::CharacterModel& self, combat::Fighter& target) const; // the best first

    combat::ai::Memory memory;
};

} // namespace server::judge
