// Who stands where in the squad arena. world/rules/arena.json has its numbers.
#pragma once

#include "server/Call.h"
#include "server/common/Villagers.h"

namespace server {

struct Contender {
    int id;
    QString name;
    int level;
    bool isVillager;
    int squad;
    int trophy;

    int league(const Value& rules) const;
};

class ArenaSeason {
public:
    static constexpr int squadCount = 5;

    // The running season. In a new month the one before is closed first: it pays, and leaves each player's figures in
    // their `pastSeasons`.
    static ArenaSeason settled(Call& call);
    static ArenaSeason asLastSeen(Call& call) { return ArenaSeason(call); } // it may be over, and waits to be closed

    int number() const { return book["number"].toInt(); }

    // A player joins the smallest squad by coming to the arena; a villager belongs to one anyway.
    void enrol(const Player& player);

    std::vector<Contender> standings() const; // the best first
    std::optional<Contender> find(int id) const;
    static Value squadsOf(const std::vector<Contender>& standings); // [{squad, trophy}], the best first

    // Changed in place: {squad, joined, gained, attacks, attack_wins, defends, defend_wins, seconds}.
    Value entryOf(int id);
    int moveTrophies(int id, int change); // never below none; answers by how many they have moved

    // {season, started_at, ended_at, attacks, attack_wins, defends, defend_wins, seconds}; the past ones newest first.
    Value figuresOf(const Player& player) const;
    static Value pastSeasons(Player& player) { return player.notes("arena")["seasons"].orElse(Value::list()); }

    const Value rules;

private:
    explicit ArenaSeason(Call& call) : rules(call.world.rules("arena")), call(call), book(call.shared("arena")) {}

    QDate firstDay() const { return QDate::fromString(book["first_day"].toString(), Qt::ISODate); }
    QDate lastDay() const { return firstDay().addMonths(1).addDays(-1); }
    QDateTime until() const; // now, or the season's end if that has passed
    Contender contenderOf(const Villager& villager) const;
    void settle();
    void close();
    QStringList prizesOf(const Contender& who, const std::vector<Contender>& all) const;

    Call& call;
    Value book; // {number, first_day, entries: {character id: entry}}
};

} // namespace server
