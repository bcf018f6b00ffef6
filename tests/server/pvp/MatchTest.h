// A match with clients that do what the game's own client does: they ask for the fighters, run the race themselves,
// play whatever they hear, and say when it is over. A test can make one of them disobey.
#pragma once

#include "server/World.h"
#include "server/services/pvp/Match.h"
#include "support/Checkout.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

#include <deque>

namespace matchTest {

using server::Match;

constexpr int hostId = 11, enemyId = 12, spectatorId = 13;

struct Message {
    QString event;
    Value payload = Value::record();
};

class Client {
public:
    Client(int id, bool isPlayer) : id(id), isPlayer(isPlayer) {}

    std::vector<Message> begin() const; // as soon as the match has started
    std::vector<Message> hear(const Message& message);
    std::vector<Message> comeBack(); // after a lost connection

    const int id;
    const bool isPlayer;
    std::function<Message()> choose = [] { return Message{"Battle.action.weapon"}; }; // none: it lets time pass
    std::function<bool(const QString& event)> keepsQuietAbout = [](const QString&) { return false; };
    bool isCutOff = false;
    bool isLineSilent = false; // what is on its way, from it too, arrives when that is over

    QHash<int, Value> stats; // by fighter
    Value cooldowns;
    int scrolls = 0;
    int turns = 0;
    bool hasActionBar = false;
    std::vector<Message> heard;

    int hpOf(int fighter) const { return stats[fighter]["hp"].toInt(); }
    int count(const QString& event) const;
    Value last(const QString& event) const;

private:
    void apply(int fighter, const Value& changes);
    int race(const Value& list);

    static std::vector<Message> readyForBoth();
    std::vector<Message> useActionBar();

    struct Head {
        int position = 0, carryOver = 0;
    };
    std::array<Head, 2> heads;
    int lastAmbush = -1, runs = 0, reachedTheEnd = 0;
    bool missedRaces = false;
};

class MatchTest : public testing::Test {
protected:
    // Level 40, with 8 points in each element.
    static Match::Contender contender(int id, const QStringList& skills = {"skill_01", "skill_06"});

    void start(const Match::Contender& host, const Match::Contender& enemy, Match::Terms terms = {});
    Client& join(int spectator);
    void cut(int client);
    void reconnect(int client);
    void endSilence(int client);
    // Cuts the host's connection while that event is on its way to it, or from it.
    void cutAt(const QString& event, bool isToServer) { fatal = {event, isToServer}; }

    void say(int client, const Message& message);
    void settle();             // until nothing more is on its way
    void wait(double seconds); // all that falls due on the way happens when it is due
    bool playUntil(const std::function<bool()>& isReached, int mostSeconds = 20'000);
    bool waitForTurnOf(Client& client); // who mustn't choose anything by itself
    bool playOut()
    {
        const bool isOver = playUntil([this] { return match->result().has_value(); });
        settle();
        return isOver;
    }

    Client& host() { return clients.at(hostId); }
    Client& enemy() { return clients.at(enemyId); }

    server::World world{inContent("server")};
    qint64 now = 0; // milliseconds
    std::map<int, Client> clients;
    std::unique_ptr<Match> match;
    QStringList belongings; // whoever's

private:
    struct Letter {
        int client;
        Message message;
        bool isToServer;
    };
    bool deliverNext(); // false if nothing is on its way: then all must see the same
    void expectAgreement() const;

    std::deque<Letter> onTheWay, heldUp;
    std::optional<std::pair<QString, bool>> fatal;
    const Match::TakeItem takeItem = [this](int, const QString& item) { return belongings.removeOne(item); };
};

} // namespace matchTest
