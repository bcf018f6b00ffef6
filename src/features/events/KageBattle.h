#pragma once

#include "app/Screen.h"
#include "app/kit/Countdown.h"

// The pavilion above the roofs, whose own roof is the Kage's hat. The strongest of a rank wears the hat and can be
// challenged once a day; whoever wins wears it until midnight.
class KageBattle : public Screen {
public:
    KageBattle(Main& main, Clip content);

private:
    void getData();
    void onData(const Value& reply);
    void showKage(const QString& rank, bool hasAdjourned);
    void showWinner(const QString& hat);
    void showPrize(const QStringList& rewards);
    void showWhen(bool isWaiting, const Value& reply);
    void askForDuel();
    void startBattle();
    void onStarted(const Value& reply);

    const Clip panelMC = clip["panelMC"];
    Countdown countdown{scope};
    Value kage; // its record in the game's table
};
