/*
 * Settles a finished battle for its players and keeps what outlasts it: trophies, the notes on a
 * season, the hall of fame and the record of past battles. settle reads both sides' trophies,
 * books each player through settleFor, then stores one record of the two. Nearly everything about
 * a season goes through notesOf, which closes a season that has ended before it hands the notes
 * out. Closing needs hallOfFame to have run first, as the champions are found from notes that
 * still name the old season. Villagers have no notes here: their trophies are worked out from
 * level and time whenever asked for.
 */
#include "server/services/pvp/Honours.h"

#include "server/Refusal.h"
#include "server/Reward.h"
#include "server/Settlement.h"
#include "server/common/Battle.h"
#include "server/common/Mail.h"
#include "server/common/Marks.h"
#include "server/common/Milestones.h"
#include "server/common/Season.h"
#include "server/common/Spoils.h"

#include <QLocale>

namespace server::pvp {
namespace {

// The Value is passed by copy, yet the caller sees the new number, since copies share one record.
// A field that is missing counts from 0.
void count(Value notes, const QString& field)
{
    notes.set(field, notes[field].toInt() + 1);
}

// A villager has no friend to lose to.
void countMeeting(Player& player, const Player& opponent)
{
    if (opponent.isVillager())
        return;
    Value met = player.today()["pvp_opponents"].orElse(Value::record());
    count(met, QString::number(opponent.id));
    player.today().set("pvp_opponents", met);
}

// A loss takes no more than the player has, so trophies don't fall below 0. A win is worth more
// against somebody with more trophies, within the swing. Were win 30, perGap 50 and swing 10,
// beating somebody 200 ahead would bring 30 + 4, and somebody 1000 ahead 30 + 10.
int trophiesFor(Call& call, const Fought& fought, bool isWinner, int own, int others)
{
    if (fought.mode != "ranked")
        return 0;
    const Value rules = call.world.rules("pvp")["trophies"];
    if (!isWinner)
        return -std::min(own, rules["loss"].toInt());
    const int swing = rules["swing"].toInt();
    return rules["win"].toInt() + std::clamp((others - own) / rules["perGap"].toInt(), -swing, swing);
}

// As granted, since that may be more than was promised.
Value grantPay(Call& call, Player& player, const Fought& fought, bool isWinner)
{
    const Value rules = call.world.rules("pvp");
    const Value pay = rules["pay"][fought.mode][isWinner ? "win" : "loss"];
    const auto granted = [&](const QString& entry) { return Reward::read(player.grant(entry).value(0)).amount; };
    // The first entry is the xp, the second the gold, both for the level held before this pay is
    // granted.
    const QStringList amounts = missionsPay(call.world, player.level(), pay);
    Value rewards = Value::record({{"gold", granted(amounts[1])},
                                   {"xp", granted(amounts[0])},
                                   {"points", granted("pvp_" + pay["points"].toString())}});
    // Xp has been granted by now, so this is where it turns into levels.
    riseInLevel(player);
    Milestones(player, "pvp", rules["milestones"]).advance();
    // The first win of the day brings an extra, whichever mode it is in. The flag is kept with the
    // day's notes, so a second win today finds it set.
    if (isWinner && !player.today()["pvp_won"].toBool()) {
        player.today().set("pvp_won", true);
        rewards.set("etc", player.grant(rules["firstWin"]));
    }
    return rewards;
}

// Books one side of the battle; `own` and `others` are the trophies both had before it. An idle
// player who lost still loses trophies but gets no pay, and one who is idle without being the
// loser keeps the trophies as they were.
Value settleFor(Call& call, Player& player, const Player& opponent, const Fought& fought, int own, int others)
{
    const bool isIdle = fought.result.idle.contains(player.id);
    const bool isLoser = fought.result.loser == player.id, isWinner = !isLoser && !isIdle;
    // A loser has fought to the end only if the reason is "defeat"; any other reason counts as
    // having left.
    const bool hasFought = isWinner || (!isIdle && fought.result.reason == "defeat");
    Value notes = notesOf(call, player);
    if (isWinner)
        count(notes, "won");
    if (isLoser)
        count(notes, "lost");
    if (isLoser && fought.result.reason == "absence")
        count(notes, "disconnected");
    if (fought.mode == "ranked" && !isIdle)
        count(notes, "season_battles");

    // Must be asked before countMeeting, or this battle would count against itself. With
    // paidPerOpponent at 3, the third meeting finds 2 booked and is paid, and the fourth finds 3
    // and isn't.
    const QString unpaid = whyUnpaid(call, player, opponent);
    const bool paid = unpaid.isEmpty();
    countMeeting(player, opponent);
    const int levelBefore = player.level();
    const int change = paid && (isWinner || isLoser) ? trophiesFor(call, fought, isWinner, own, others) : 0;
    notes.set("trophy", own + change);
    Value rewards = Value::record({{"gold", 0}, {"xp", 0}, {"points", 0}});
    if (paid && hasFought)
        rewards = grantPay(call, player, fought, isWinner);
    if (paid && isWinner)
        countWins(player, "live", 1);
    // Here "trophy" is the change and not the total; settle reads it back from this answer for the
    // record. The note stays empty for a battle that was fought and paid.
    return Value::record({{"id", fought.result.winner},
                          {"battle_id", fought.battle},
                          {"trophy", change},
                          {"rewards", rewards},
                          {"xp", player.amountOf("xp")},
                          {"level", player.level()},
                          {"level_up", player.level() > levelBefore},
                          {"note", isIdle      ? "You never lifted a hand, so this brings you nothing."
                                   : hasFought ? unpaid
                                               : "Who leaves before the end gets nothing."}});
}

// Shows a fighter as of after the battle. `fought.skills` must have an entry for either side,
// villagers too, since at() throws without one. What is worn is copied, so that the portrait
// doesn't share it with the player's state.
Value portrayal(const Player& player, const Fought& fought, int trophies, int change)
{
    QStringList talents = player.state["talents"].toStringList();
    talents.removeAll("");
    return Value::record({{"id", player.id},
                          {"name", player.state["name"]},
                          {"rank", player.rank()},
                          {"level", player.level()},
                          {"trophy", trophies},
                          {"change", change},
                          {"skills", fought.skills.at(player.id)},
                          {"talents", talents},
                          {"special_class", player.state["class"].orElse(nullptr)},
                          {"set", player.state["wears"].copy()}});
}

// A part for the level, which is there from the season's first day, and a part that grows with the
// deeds done between that day and `time`. Nothing is stored, so any moment of a season can be
// asked for.
int trophiesAt(Call& call, const Villager& villager, QDate firstDay, const QDateTime& time)
{
    const Value rules = call.world.rules("leaderboards")["trophies"];
    return villager.level * rules["villagersPerLevel"].toInt() +
           int(villager.deeds("pvp", rules["villagersPerDay"].toNumber(), call.startOf(firstDay), time));
}

// The players' rows are {id, trophy}.
std::vector<SeasonScore> standings(Call& call, const Value& players, QDate firstDay, const QDateTime& time)
{
    // Villagers are added here, so the rows passed in must not hold them too. Equal scores keep
    // their order, which puts players before villagers.
    std::vector<SeasonScore> scores;
    for (const Value& row : players)
        scores.push_back({row["id"].toInt(), row["trophy"].toInt64()});
    for (const Villager& villager : villagers(call))
        scores.push_back({villager.id, trophiesAt(call, villager, firstDay, time)});
    std::ranges::stable_sort(scores, std::greater(), &SeasonScore::score);
    return scores;
}

// Of the players, only those count who have fought the season's battles.
Value championsOf(Call& call, int season, QDate firstDay)
{
    // Finds players by the season their notes name. Once notesOf has moved a player on, this query
    // misses them, so the result has to be stored before that.
    const Value players = call.store.query(
        "SELECT id, json_extract(state, '$.pvp.trophy') AS trophy FROM characters "
        "WHERE json_extract(state, '$.pvp.season') = ? AND json_extract(state, '$.pvp.season_battles') >= ?",
        {season, call.world.rules("pvp")["minBattles"]});
    Value champions = Value::list();
    for (const auto& [id, trophies] : standings(call, players, firstDay, call.startOf(firstDay.addMonths(1)))) {
        if (champions.size() == 3)
            break;
        const Player player = call.character(id);
        champions.push(Value::record({{"id", id},
                                      {"name", player.state["name"]},
                                      {"rank", player.rank()},
                                      {"level", player.level()},
                                      {"trophy", trophies},
                                      {"league", leagueOf(call, int(trophies))},
                                      {"set", player.state["wears"].copy()}}));
    }
    return champions;
}

// The clock was ahead: these seasons haven't ended.
void forgetFutureChampions(Call& call)
{
    // Season 5, say, is over once the first day of season 6 has come, so its entry goes while that
    // day is still ahead.
    Value hall = call.shared("pvp-hall-of-fame");
    for (const QString& season : hall.keys())
        if (isAhead(call, Season(call).firstDayOf(season.toInt() + 1)))
            hall.remove(season);
}

// These two objects hand their functions over when the program starts; nothing else refers to them
// by name.
const Settlement futureChampions("hall of fame", forgetFutureChampions);
// notesOf is called for what it does on the way: closing an ended season and sending its prize.
// Players without notes on "pvp" are passed over.
const Settlement endedRing("ring", [](Player& player, Call& call) {
    if (player.state["pvp"].isRecord())
        notesOf(call, player);
});

} // namespace

// A count from another day is ignored, so the first meeting of a day is paid as long as the rule
// allows one at all.
QString whyUnpaid(Call& call, const Player& player, const Player& opponent)
{
    const int paid = call.world.rules("pvp")["paidPerOpponent"].toInt();
    const Value today = player.state["today"]; // only read: two can meet while the saved game is locked
    if (!call.isToday(today["date"]) || today["pvp_opponents"][QString::number(opponent.id)].toInt() < paid)
        return {};
    return QString("You have fought %1 %2 times today. Until tomorrow, more brings you nothing.")
        .arg(opponent.state["name"].toString(), QString::number(paid));
}

int trophiesOf(Call& call, const Villager& villager)
{
    return trophiesAt(call, villager, Season(call).firstDay, call.now);
}

// A villager who fights comes as a Player. It is turned into a Villager here, so that its trophies
// follow the same reckoning as in the standings.
int trophiesOf(Call& call, const Player& player)
{
    if (!player.isVillager())
        return player.state["pvp"]["trophy"].toInt();
    return trophiesOf(call, Villager{player.id, player.state["name"].toString(), player.level(),
                                     player.state["villager"]["zeal"].toNumber()});
}

// Counts the leagues whose threshold is reached, which gives the right index as long as the rule
// lists them from the lowest up. With thresholds 0, 100 and 300, 150 trophies reach two, so the
// index is 1. Below the first threshold it is still 0.
int leagueOf(Call& call, int trophies)
{
    const Value leagues = call.world.rules("pvp")["leagues"];
    return std::max(0, int(std::ranges::count_if(
                           leagues, [&](const Value& league) { return trophies >= league["from"].toInt(); })) -
                           1);
}

// A player's trophies are `trophy` in its notes on "pvp".
std::vector<SeasonScore> trophyStandings(Call& call)
{
    // Who has no notes has NULL for trophies and drops out. Villagers are left out because
    // standings adds them itself.
    const Value players = call.store.query("SELECT id, json_extract(state, '$.pvp.trophy') AS trophy FROM characters "
                                           "WHERE trophy > 0 AND json_extract(state, '$.villager') IS NULL");
    return standings(call, players, Season(call).firstDay, call.now);
}

Value hallOfFame(Call& call)
{
    // Has to come first: an entry made too early would otherwise pass for a finished one in the
    // loop below.
    forgetFutureChampions(call);
    Value hall = call.shared("pvp-hall-of-fame");
    const Season current(call);
    // Fills in whichever past seasons are missing and leaves the others as they are. In the first
    // season there are none.
    for (int number = 1; number < current.number; ++number)
        if (const QString season = QString::number(number); !hall.has(season))
            hall.set(season, championsOf(call, number, current.firstDayOf(number)));
    return hall;
}

Value notesOf(Call& call, Player& player)
{
    Value notes = player.notes("pvp");
    const Season current(call);
    // Notes from a season that hasn't begun are moved back to the running one, with their battles
    // kept and no prize sent.
    if (isAhead(call, current.firstDayOf(notes["season"].toInt())))
        notes.set("season", current.number);
    if (notes["season"].toInt() >= current.number)
        return notes;
    hallOfFame(call); // while the notes still tell how the last season ended
    const Value rules = call.world.rules("pvp"), letter = rules["letter"];
    // The league is that of the trophies held when the season is closed. The letter's key carries
    // the season's number, which keeps one season's prize apart from the next.
    if (notes["season_battles"].toInt() >= rules["minBattles"].toInt()) {
        const Value league = rules["leagues"][leagueOf(call, notes["trophy"].toInt())];
        mail::sendOnce(call, player.id, "ring " + notes["season"].toString(),
                       {letter["sender"].toString(), letter["title"].toString(),
                        letter["body"].toString().arg(league["name"].toString()), league["prize"]});
    }
    // Trophies and the counts of battles won and lost carry over; the season's battles and emptied
    // barrels start afresh.
    return notes.set("season", current.number).set("season_battles", 0).set("emptied", Value::list());
}

std::map<int, Value> settle(Call& call, const Fought& fought)
{
    std::map<int, Value> told;
    // If either character is gone, nothing is booked for the other one either.
    if (!call.hasCharacter(fought.host) || !call.hasCharacter(fought.enemy))
        return told;
    Player host = call.character(fought.host), enemy = call.character(fought.enemy);
    // Both are read before either side is settled, since settling the host changes the trophies
    // that the enemy's change is reckoned from.
    const int hostTrophies = trophiesOf(call, host), enemyTrophies = trophiesOf(call, enemy);
    if (!host.isVillager())
        told[host.id] = settleFor(call, host, enemy, fought, hostTrophies, enemyTrophies);
    if (!enemy.isVillager())
        told[enemy.id] = settleFor(call, enemy, host, fought, enemyTrophies, hostTrophies);
    // Two villagers leave no record.
    if (told.empty())
        return told;

    // A villager isn't in `told`, so its change is 0.
    const auto changeOf = [&](const Player& player) {
        const auto found = told.find(player.id);
        return found == told.end() ? 0 : found->second["trophy"].toInt();
    };
    const Value record =
        Value::record({{"type", fought.mode == "ranked" ? "Ranked" : "Casual"},
                       {"winner", fought.result.winner},
                       {"date", QLocale::c().toString(call.now, "d MMM yyyy, HH:mm")},
                       {"host", portrayal(host, fought, hostTrophies + changeOf(host), changeOf(host))},
                       {"enemy", portrayal(enemy, fought, enemyTrophies + changeOf(enemy), changeOf(enemy))}});
    call.store.query("INSERT INTO live_battles (host, enemy, fought, record) VALUES (?, ?, ?, ?)",
                     {host.id, enemy.id, call.now.toSecsSinceEpoch(), record});
    // Old records are cleared out whenever a new one is added.
    call.store.query("DELETE FROM live_battles WHERE fought < ?",
                     {call.now.addDays(-call.world.rules("pvp")["historyDays"].toInt()).toSecsSinceEpoch()});
    return told;
}

} // namespace server::pvp
