/*
 * Runs the race that decides who acts next. The server's start event sorts the heads and updates
 * agility; after a short delay startRun() shows the banner before a player's first run, and run()
 * computes the race at once, then animates it. When the animation ends, the leader and all
 * positions are sent as "Battle.ambush". Each head's x carries over from one run to the next, so
 * the heads' order and positions are state that every run builds on.
 */
#include "pvp/battle/PvPAgilityBarManager.h"

#include "app/clips/Animation.h"
#include "multiplayer/battle/AgilityHead.h"
#include "pvp/PvPSocket.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"

namespace pvp {
namespace {

using combat::AgilityRace;

constexpr int INITIAL_DELAY_MS = 500, timeOfRun = 800;

} // namespace

PvPAgilityBarManager::PvPAgilityBarManager(Battle& battle) : battle(battle) {}

PvPAgilityBarManager::~PvPAgilityBarManager()
{
    // The banner is held weakly and may have closed by itself; one still open is closed here.
    if (const auto open = banner.lock())
        open->destroy();
}

void PvPAgilityBarManager::setup()
{
    const Clip bar = battle.clip["atbBar"];
    for (const combat::Team team : {combat::Team::Enemy, combat::Team::Player})
        if (Fighter* fighter = battle.fighter(team))
            heads.push_back({fighter, bar["holder"].add(makeRunner(battle.main, team, fighter->model.makeHead()))});
    bar.show();
    listen();
    // The start event is registered now and again at every connect, so it is also heard after a
    // reconnection.
    PvPSocket.on("connect", scope, [this](const Value&) { listen(); });
}

void PvPAgilityBarManager::listen()
{
    PvPSocket.on("Battle.startAttackBar", scope, [this](const Value& start) { onStartAttackBar(start); });
}

void PvPAgilityBarManager::stop()
{
    pendingStart.stop();
    moving.clear();
}

// {x: [{i: character, a: agility, p, s: where a spectator finds its head, before the first run and later}]}
void PvPAgilityBarManager::onStartAttackBar(const Value& start)
{
    battle.beginTurns();
    const Value list = start["x"];
    // A fighter missing from the list gets the list's size as its place and sorts last. With heads
    // 7 and 5 and a list naming only 5, the order becomes 5, 7.
    const auto placeOf = [&list](const Head& head) {
        const int id = head.fighter->character_manager.getID();
        int place = 0;
        while (place < list.size() && list[place]["i"].toInt() != id)
            ++place;
        return place;
    };
    std::ranges::stable_sort(heads, {}, placeOf);
    for (Head& head : heads) {
        const Value entry = list[placeOf(head)];
        if (entry.isNone())
            continue;
        head.fighter->character_manager.updateStats(Value::record({{"agility", entry["a"]}}));
        // Players go on from where their own last run ended; only a spectator takes the server's
        // position. It is "p" before the first run and "s" later, the old x if that is missing,
        // and it is clamped to the bar.
        if (battle.isSpectator)
            head.x = std::clamp(entry[turns == 0 ? "p" : "s"].orElse(head.x).toInt(), 0, AgilityRace::ACTION_BAR_WIDTH);
    }
    pendingStart.stop();
    pendingStart = scope.after(INITIAL_DELAY_MS, [this] { startRun(); });
}

// A player's first run follows the banner.
void PvPAgilityBarManager::startRun()
{
    // The match may have ended during the delay.
    if (!battle.vars.matchRunning)
        return;
    if (turns > 0 || battle.isSpectator)
        return run();
    if (const auto open = banner.lock())
        open->destroy();
    // The banner's end starts the run, so the first race waits for it; later runs and a
    // spectator's go straight ahead.
    const auto begin = scope.guard([this] {
        if (const auto open = banner.lock())
            open->destroy();
        run();
    });
    banner = showScreen<Animation>(battle.main.loader, battle.main, begin);
}

void PvPAgilityBarManager::run()
{
    ++turns;
    std::vector<AgilityRace::Runner> runners;
    for (const Head& head : heads)
        runners.push_back({head.fighter->character_manager.getAgility(), head.x});
    const int leader = race.run(runners);
    // With no leader the heads keep their positions and nothing is sent, though the turn has been
    // counted.
    if (leader < 0)
        return;
    // The final positions are stored before anything moves; the tween below only draws the way
    // there.
    for (size_t index = 0; index < heads.size(); ++index)
        heads[index].x = runners[index].x;
    heads[leader].clip.parent().add(heads[leader].clip); // in front of whoever arrives with it

    // Works on copies, because a new start event may sort heads while the tween is running. From
    // 100 to 300, a share of 0.25 puts the head at 150.
    const auto place = [runners, moved = heads](double share) {
        for (size_t index = 0; index < moved.size(); ++index)
            moved[index].clip.setX(std::lerp(double(runners[index].from), double(runners[index].x), share));
    };
    // A run still being drawn is dropped first. The result is worked out now, while leader still
    // matches the order of heads, and sent when the 800 ms are over.
    moving.clear();
    moving.tween(0, 1, timeOfRun, Ease::Linear, place,
                 [this, result = resultOf(leader)] { battle.send("Battle.ambush", result); });
}

Value PvPAgilityBarManager::resultOf(int leader) const
{
    // Positions follow the order of heads, so the same index finds the leader's entry.
    Value positions = Value::list();
    for (const Head& head : heads)
        positions.push(Value::record({{"team", combat::Place{head.fighter->team}.teamName()},
                                      {"num", 0},
                                      {"id", head.fighter->character_manager.getID()},
                                      {"x", head.x}}));
    const Value first = positions[leader];
    return Value::record({{"team", first["team"]}, {"num", 0}, {"char_id", first["id"]}, {"x", positions}});
}

} // namespace pvp
