// The other players of a server on which one plays alone. They are characters like any other, each with an account
// that nobody can log in to, so `call.character(id)` and every service work on them. world/rules/villagers.json lists
// them.
#pragma once

#include "server/Call.h"

namespace server {

// No timer moves a villager. What one has done is worked out from the time when somebody looks, and is the same for
// everybody who looks then.
struct Villager {
    int id;
    QString name;
    int level;
    double zeal; // how much they play; 1 is usual

    // From 0 to below 1, and the same all day: whether they are about, accept, attack.
    double luck(const QString& topic, QDate day) const;

    // How often they have done something between two times, if a usual villager does it so often a day. It never falls
    // as `until` goes on. The work grows with the days between, so count from a season's start.
    qint64 deeds(const QString& topic, double perDay, const QDateTime& since, const QDateTime& until) const;
};

std::vector<Villager> villagers(Call& call);                           // by id
std::vector<Villager> villagersNear(Call& call, int level, int count); // the nearest first

} // namespace server
