// The creature that a week's tide has brought in, and what is left of the life that the whole village wears down.
// Its numbers are in world/rules/world-boss.json.
#pragma once

#include "server/common/Villagers.h"
#include "server/services/events/SeasonScores.h"

namespace server {

class BossWeek {
public:
    // Blows are counted so that a usual fight is worth as much at any level.
    static constexpr int usualFight = 1000;

    // No timer runs: whoever looks first learns at what second it fell, and pays for a week that is over.
    static BossWeek settled(Call& call);

    const Value rules;

    QString name() const { return book["monday"].toString(); }
    Value creature() const; // {enemy, background, fights}
    QDateTime end() const { return call.startOf(monday().addDays(7)); }
    qint64 life() const { return creature()["fights"].toInt64() * usualFight; }
    qint64 lifeLeft() const;
    bool hasFallen() const { return book.has("fallen"); }

    std::vector<SeasonScore> standings() const { return standingsAt(lastMoment()); }
    QStringList prizeOf(int place, const Player& player, bool fallen = true) const;

    void strike(const Player& player, qint64 blows); // no more than it has left count

private:
    explicit BossWeek(Call& call);

    void settle();
    void returnTo(QDate thisMonday);
    QDate monday() const { return QDate::fromString(name(), Qt::ISODate); }
    QDateTime lastMoment() const;
    std::vector<SeasonScore> standingsAt(const QDateTime& time) const;
    qint64 takenBy(const QDateTime& time) const;
    void seeWhetherItFell();
    void sendPrizes();

    Call& call;
    Value book; // {monday, watch, blows {character id: sum}, struck and fallen: in seconds since 1970}
};

} // namespace server
