// Live battles over real sockets, with all their players in this process.
#include "bench/Figure.h"
#include "support/Checkout.h"
#include "support/Contestant.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <list>
#include <random>

namespace {

// Players who look for an opponent, fight, and look again. Each thinks for up to so long before it strikes.
class Tournament {
public:
    Tournament(int players, int longestThought) : longestThought(longestThought)
    {
        for (int number = 0; number < players; ++number) {
            const QString name = "Fighter" + QString::number(number);
            const int account = server.createAccount(name, "a password");
            const int id = server.createCharacter(account, name);
            Entrant& entrant = entrants.emplace_back(server, id, server.openSession(account));
            entrant.choose = [this, &entrant] { strikeAfterAThought(entrant); };
            entrant.onEvent = [this, &entrant](const QString& event, const Value& payload) {
                follow(entrant, event, payload);
            };
        }
    }

    // In milliseconds, from the sending of a choice until its player has the result.
    void reportTime(benchmark::State& state, double share, size_t choices)
    {
        const bool allFight = handleEventsUntil([this] { return fighting == int(entrants.size()); });
        times.clear();
        if (!allFight || !handleEventsUntil([&] { return times.size() >= choices; }) || lost > 0)
            return state.SkipWithError("a choice was lost");
        std::ranges::sort(times);
        report(state, times[size_t(double(times.size()) * share)], "ms");
    }

private:
    struct Entrant : Contestant {
        using Contestant::Contestant;
        QElapsedTimer sinceChoice; // valid until its result has come
    };

    void strikeAfterAThought(Entrant& entrant)
    {
        lost += entrant.sinceChoice.isValid();
        QTimer::singleShot(std::uniform_int_distribution(0, longestThought)(dice), &here, [&entrant] {
            entrant.sinceChoice.start();
            entrant.act("Battle.action.weapon");
        });
    }

    void follow(Entrant& entrant, const QString& event, const Value& payload)
    {
        if (event == "Client.characterInfo" || event == "Battle.ended")
            entrant.say("Battle.startMatchMaking", Value::record({{"mode", "casual"}}));
        else if (event == "Room.created")
            entrant.say("Battle.start", payload["room_id"]);
        else if (event == "Battle.action.weapon" && payload["id"] == entrant.id) {
            times.push_back(double(entrant.sinceChoice.nsecsElapsed()) / 1e6);
            entrant.sinceChoice.invalidate();
        }
        fighting += (event == "Battle.started") - (event == "Battle.ended");
    }

    const QTemporaryDir data;
    LocalServer server{{inContent("server"), data.path(), 0, 1}};
    const int longestThought;
    std::minstd_rand dice;
    std::vector<double> times;
    int fighting = 0, lost = 0;
    std::list<Entrant> entrants;
    QObject here;
};

} // namespace

FIGURE_ONCE("pvp-turn", kMillisecond)
{
    for (auto _ : state)
        Tournament(2, 0).reportTime(state, 0.5, 500);
}

// With 100 battles under way, each faster than people play: the time that one choice in a hundred exceeds.
FIGURE_ONCE("pvp-turn-crowded", kMillisecond)
{
    for (auto _ : state)
        Tournament(200, 4000).reportTime(state, 0.99, 1000);
}
