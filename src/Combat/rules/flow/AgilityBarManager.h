#pragma once

#include "Combat/rules/Place.h"

#include <vector>

namespace combat {

class Fight;
class Fighter;

// The race that decides who acts next, and what is settled between two turns.
class AgilityBarManager {
public:
    static constexpr int action_bar_width = 600;

    struct Runner {
        Fighter* fighter;
        int agility = 0;
        double from = 0;              // where its head sets out in this run
        double position = 0;          // and where it ends
        double plus_x_next_round = 0; // how far it ran past the end
    };

    explicit AgilityBarManager(Fight& fight) : fight(fight) {}

    std::vector<Runner> team_headMc_agility; // in the order that decides ties
    Place ambush;                            // whose turn it is
    int turns = 0;
    int player_turns = 7; // the main player's turns, counted down from `MAX_TURNS`, or from this where there is no end
    bool enable_actions = false;

    void setupHeadsAndAgility(); // once all fighters have entered
    void startRun();             // ends the turn, or the battle
    void onAmbush();             // begins the next

    enum class Status { Undecided, Won, Lost };
    Status checkForBattleStatus(); // also moves the targets of the player's side off a fallen enemy
    void playWinAnimationToSelfAndTeammates();
    void endWithLastTurn(); // at the first wound in it, or else when the player would have the next

private:
    void checkPlayDeadAnimation();
    bool startsRevive();
    void checkAmbush();
    void replaceFallenTargets(const std::vector<int>& living);

    Fight& fight;
    int last_ambush_index = -1;
};

} // namespace combat
