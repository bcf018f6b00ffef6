// The clans' standings in the running season. The numbers are in world/rules/clan-war.json.
#pragma once

#include "server/common/Villagers.h"
#include "server/services/groups/Group.h"

#include <QSet>

namespace server {

// Making one settles the seasons that have ended: the wall of fame, prizes by post, and all reputation back to 0.
// A clan keeps its part under `war`: {reputation, members {id: {reputation, counted}}, recent [[when, gain]]}.
class ClanWar {
public:
    explicit ClanWar(Call& call);

    // These include what the clan's villagers have won by now.
    qint64 reputation(const Group& clan) const;
    qint64 reputation(const Group& clan, const Player& member) const;
    std::vector<Group> standings() const; // the best first
    qint64 gainedWithin(const Group& clan, int seconds) const;

    void score(const Group& clan, const Player& member, int gain) const;
    double worthOf(double defendersLevel) const;

    Value entry(const Group& clan) const; // for lists: id, name, reputation, members, max_members
    Value winners() const;                // of the past seasons, the latest first

    const Value rules;

private:
    Value warOf(const Group& clan) const;
    std::vector<Villager> villagersOf(const Group& clan) const;
    qint64 winsOf(const Villager& villager, const QDateTime& until) const;
    void returnTo(int season);
    void endSeason();
    void sendPrizes(const Group& clan, int place) const;

    Call& call;
    Value state; // {season, winners, attacks}
    const std::vector<Villager> everybody;
    QDateTime begin, end; // of the season, as far as it has come
    mutable QSet<int> upToDate;
};

qint64 attacksScored(Call& call);        // by players, ever; asking costs next to nothing
QString crestOf(Call& call, int clanId); // the address of its picture

} // namespace server
