// The war over the seven castles, for the length of a call; its numbers are in world/rules/crew-war.json.
// On odd days the crews beat the foes at the castles, and at midnight each castle goes to whoever has beaten the most
// there. On even days they take the castles from each other.
#pragma once

#include "server/common/Season.h"
#include "server/services/groups/Group.h"

class QRandomGenerator;

namespace server {

class CrewWar {
public:
    enum Phase { Foes = 1, Sieges = 2 };
    enum Role { Defender = 1, Attacker = 2 };
    static constexpr int whole = 100; // the life of a wall and of its defenders is in per cent

    struct Blow {
        bool isWon = false;
        int damage = 0;
    };

    // No timer runs: whoever looks first plays the hours that have passed for the villagers, and ends a season that is
    // over.
    static CrewWar settled(Call& call);

    const Value rules;
    const Value shown; // the game data's record "crew"
    // {until, day, castles, damage {crew: sum}, foeWinners [crews], pool, news, previous}. A member's own `damage` and
    // `boss_kill` are in their membership.
    Value state;

    Phase phase() const { return phaseOn(call.now.date()); }

    // Changed in place: {id (from 1), owner (0: nobody), wall, defenders, guards [characters], kills {crew: count}}.
    Value castle(const Value& id) const; // refuses if there is none
    QString nameOf(const Value& castle) const { return shown["castle"][castle["id"].toInt() - 1].toString(); }
    std::optional<Group> ownerOf(const Value& castle) const;
    QString ownerNameOf(const Value& castle) const;
    std::vector<Player> guardsOf(const Value& castle) const;
    Value postOf(const Group& crew, const Player& member) const; // the castle that they guard; missing for an attacker
    Role roleOf(const Group& crew, const Player& member) const;

    int beatFoe(const Group& crew, const Player& member, const Value& castle); // answers the damage that it counts for
    Blow attack(Group& crew, const Player& member, Value castle, QRandomGenerator& dice);
    static void mend(Value castle, int life);
    void payIntoPool(Player& payer, int tokens);

    // How long the player waits for another role, or for another mending without a price: "12 min". Empty once it has
    // come.
    QString waitForRole(Player& player) const;
    QString waitForMending(Player& player) const;

    qint64 damageOf(const Group& crew) const { return state["damage"][crew.id].toInt64(); }
    std::vector<Group> ranking() const; // by the season's damage

    int bonusOf(const Group& crew, const QString& building) const; // the `amount` of its level

private:
    struct Hand;

    explicit CrewWar(Call& call);

    static Phase phaseOn(QDate day) { return day.day() % 2 ? Foes : Sieges; }
    int strengthOf(const Group& crew, const Player& member, const Value& rule) const;
    void countDamage(const Group& crew, const Player& member, int damage);
    void handOver(Value castle, const Group& crew);

    void settle();
    void returnToPresent();
    void beginSeason(QDate firstDay);
    void beginDay(QDate day);
    void awardToBestHunter(const Value& castle);
    std::vector<Hand> villagersInCrews() const;
    void playHour(std::vector<Hand>& hands);
    void act(Hand& hand, QDate day, QRandomGenerator& dice);

    void settleSeason(QDate lastDay);
    void sendPrizes(const Group& crew, int rank, const Season& season);

    Call& call;
    QDateTime time; // now, or when that which is being settled came about
};

// What grows with the level: a rule {base, perLevel}.
double atLevel(const Value& rule, int level);

// Refuses unless `h` of the request's body is the digest of these.
void requireCrewDigest(const Call& call, const Value& fields);

} // namespace server
