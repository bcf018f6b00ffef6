// The live battles under way, with whoever watches them.
#pragma once

#include "server/services/pvp/Match.h"
#include "server/services/pvp/Visitors.h"

#include <set>

namespace server::pvp {

// How a battle is to be fought, and who may see it.
struct Terms {
    QString id; // of its room, and of the battle after it
    int host = 0, guest = 0;
    QString mode; // "ranked" or "casual"
    QString stage, password;
    bool allowsScrolls = true, allowsSpectators = true;

    QString shownMode() const { return mode == "ranked" ? "Ranked" : "Casual"; }
};

Value refereeSays(const QString& text); // a message for the chat of a room or a battle

class Battles {
public:
    explicit Battles(Visitors& visitors) : visitors(visitors) {}

    void begin(const Terms& terms, Call& call);
    bool isFighting(int id) const;
    std::set<int> fighters() const;

    // Any event "Battle.…" that says which battle it is about.
    void receive(const Visitor& visitor, const QString& event, const Value& payload, Call& call);
    void speak(const Visitor& visitor, const Value& message);

    Value list() const; // of those that may be watched
    void watch(const Visitor& visitor, const QString& id, const QString& password, Call& call);
    void stopWatching(int id);

    void connectionLost(int id, Call& call);
    void connectionRestored(int id, Call& call);

    void look(Call& call);
    qint64 nextDue() const;

private:
    struct Battle {
        Terms terms;
        std::unique_ptr<Match> match;
        Value players;                     // as the list of live matches shows them
        std::map<int, QStringList> skills; // what each fights with
        std::set<int> spectators = {};
        std::map<int, qint64> returning = {}; // who is back, and may have forgotten the battle by then
        qint64 endDue = 0;                    // once it has a result; later, if that couldn't be saved

        QString nameOf(int id) const { return players[id == terms.host ? 0 : 1]["name"].toString(); }
        QString opponentOf(int id) const { return nameOf(id == terms.host ? terms.guest : terms.host); }
        qint64 nextDue() const { return match->result() ? endDue : match->nextDue(); }
    };
    // Who was away from it hears of it on coming back: from the result, if the game still shows the battle, or else by
    // the news.
    struct Ending {
        QString event; // "Battle.ended", or "Battle.gone" if nobody has won
        Value record;
        QString news;
        bool isTold = false;
        qint64 newsDue = never;
    };
    using Entry = std::map<QString, Battle>::iterator;

    Entry battleOf(int id);
    Value startRecord(const Battle& battle, bool isSpectator) const;
    void tellAll(const Battle& battle, const QString& event, const Value& payload);
    void announce(const Battle& battle, int id, const QString& news);
    void tellCount(const Battle& battle) { tellAll(battle, "Battle.spectator.count", battle.spectators.size()); }
    void endIfDecided(Entry entry, Call& call);
    bool end(Battle& battle, Call& call); // false if it must be tried again
    void callOff(const Battle& battle, const QString& reason);
    void tellResult(const Battle& battle, const Match::Result& result, std::map<int, Value>& ends);
    void tellEnd(const Battle& battle, int player, const QString& event, const Value& record, const QString& news);
    void tellItIsOver(int id, const Value& battle);
    void tellNews(Call& call);

    Visitors& visitors;
    std::map<QString, Battle> battles;
    std::map<int, Ending> lastEnds; // by player
    std::set<QString> ended;        // since the server began
};

} // namespace server::pvp
