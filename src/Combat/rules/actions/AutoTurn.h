// How auto battle chooses, in the scene and in a battle that nobody sees.
#pragma once

#include <QStringList>

#include <vector>

namespace combat {

class CharacterModel;
struct Skill;

struct AutoHabits {
    QStringList order;                 // the player's saved steps; without any it chooses for itself
    int& autoPtr;                      // the step at which the next search begins
    std::vector<const Skill*>& recent; // the last two skills of its own choice
};

// An exceptional turn in which there is nothing to use stays open.
void takeAutoTurn(CharacterModel& fighter, const AutoHabits& habits);

} // namespace combat
