// What is spent on battles and returns with the clock: hearts, energy, stamina. No timer runs: what has returned is
// worked out whenever somebody looks.
//
//     Energy hearts(player, call, "halloween", rules["energy"]);
//     openBattle(player, call, {.mode = "halloween", .energy = hearts.spend(1, "You have no energy left.")});
#pragma once

#include "server/Call.h"

namespace server {

// What a battle has cost, so that one that couldn't begin gives it back.
struct SpentEnergy {
    QString name;
    int amount = 0;
};

class Energy {
public:
    // The rule is {most, gain, everySeconds}. With `onTheClock` it returns to everybody at the same moments, such as
    // each half hour; otherwise the wait begins when it is first spent. It starts full.
    Energy(Player& player, const Call& call, const QString& name, const Value& rule);

    int amount() const { return store["amount"].toInt(); }
    bool isFull() const { return amount() >= most; }

    SpentEnergy spend(int count, const QString& refusal, int status = 2);
    int restore(int count); // no further than full; answers how much that was
    void add(int count);    // also beyond full, where nothing returns until it is spent
    void refill(const Value& price, const QString& refusalWhenFull);

    const int most;

private:
    Player& player;
    const QString name;
    const qint64 now;
    const qint64 period;
    const qint64 beginning; // of a wait that starts now
    Value store;            // {amount, since}
};

void giveBack(Player& player, const SpentEnergy& spent);

} // namespace server
