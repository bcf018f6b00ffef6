// The clans' standings in the running season. The numbers are in world/rules/clan-war.json.
#pragma once

#include "server/common/Villagers.h"
#include "server/services/groups/Group.h"

namespace server {

// A clan keeps its part under `war`: {reputation, members {id: {reputation, counted}}, recent [[when, gain]]}.
class ClanWar {
public:
    // Counts what the villagers have won by now, and ends the seasons that are over: the wall of fame, prizes by post,
    // and all reputation back to 0.
    static ClanWar settled(Call& call);

    qint64 reputation(const Group& clan) const;
    qint64 reputation(const Group& clan, const Player& member) const;
    std::vector<Group> standings() const; // the best first
    qint64 gainedWithin(const Group& clan, int seconds) const;

    void score(const Group& clan, const Player& member, int gain);
    double worthOf(double defendersLevel) const;

    Value entry(const Group& clan) const; // for lists: id, name, reputation, members, max_members
    Value winners() const;                // of the past seasons, the latest first

    const Value rules;

private:
    explicit ClanWar(Call& call);

    std::vector<Villager> villagersOf(const Group& clan) const;
    qint64 winsOf(const Villager& villager, const QDateTime& until) const;
    void settle();
    void countVillagersWins(const Group& clan);
    void returnTo(int season);
    void endSeason();
    void sendPrizes(const Group& clan, int place);

    Call& call;
    Value state; // {season, winners, attacks}
    const std::vector<Villager> everybody;
    QDateTime begin, end; // of the season, as far as it has come
};

qint64 attacksScored(Call& call);        // by players, ever; asking costs next to nothing
QString crestOf(Call& call, int clanId); // the address of its picture

} // namespace server
