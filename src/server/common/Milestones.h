// A row of rewards that open as a count grows (battles, draws, tokens spent), each claimed once.
#pragma once

#include "server/Call.h"

namespace server {

class Milestones {
public:
    // The rows are {requirement, id, quantity}, as the game data shows them, or {requirement, rewards: a reward list}.
    Milestones(Player& player, const QString& name, const Value& rows);

    qint64 count() const { return store["count"].toInt64(); }
    void advance(qint64 steps = 1) { store.set("count", count() + steps); }

    Value claimed() const;            // a flag for each row
    std::vector<int> waiting() const; // the rows that are reached and not claimed yet
    QString handOut(int row);         // a waiting row's rewards, which then count as claimed but aren't granted

    // Grants that row's rewards and answers them as granted. Where the count is kept elsewhere, pass it.
    QStringList claim(const Value& index) { return claim(index, count()); }
    QStringList claim(const Value& index, qint64 reached);

private:
    Player& player;
    const Value rows;
    Value store; // {count, claimed: [indices]}
};

} // namespace server
