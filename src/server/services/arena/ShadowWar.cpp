// The squad arena: its opponents and battles, and its boards.
#include "server/CharacterRecord.h"
#include "server/PageBoard.h"
#include "server/Service.h"
#include "server/Settlement.h"
#include "server/common/Battle.h"
#include "server/common/Defenders.h"
#include "server/common/Season.h"
#include "server/common/Spoils.h"
#include "server/services/arena/ArenaSeason.h"

#include <QRandomGenerator>

namespace server::shadowWarService {
namespace {

const QString arenaMode = "arena";

void addTo(Value entry, const char* count, int change)
{
    entry.set(count, entry[count].toInt() + change);
}

// ---- A defeat is never reported, so a battle is booked as one when it starts: `booked` is {code, season, enemy,
// lost}.

Value bookLoss(ArenaSeason& season, const Player& player, int enemy)
{
    addTo(season.entryOf(player.id), "attacks", 1);
    addTo(season.entryOf(enemy), "defends", 1);
    addTo(season.entryOf(enemy), "defend_wins", 1);
    const int lost = -season.moveTrophies(player.id, -season.rules["trophies"]["loss"].toInt());
    return Value::record({{"season", season.number()}, {"enemy", enemy}, {"lost", lost}});
}

// Answers whether the season still goes on, so that something else can be booked.
bool strikeLoss(ArenaSeason& season, Player& player)
{
    const Value booked = player.notes("arena")["booked"];
    player.notes("arena").remove("booked");
    if (booked["season"] != season.number())
        return false;
    addTo(season.entryOf(player.id), "attacks", -1);
    addTo(season.entryOf(booked["enemy"].toInt()), "defends", -1);
    addTo(season.entryOf(booked["enemy"].toInt()), "defend_wins", -1);
    season.moveTrophies(player.id, booked["lost"].toInt());
    return true;
}

int trophiesForBeating(const ArenaSeason& season, int winner, int beaten)
{
    const Value rule = season.rules["trophies"];
    const std::optional<Contender> loser = season.find(beaten);
    const int gap = loser ? loser->trophy - season.find(winner)->trophy : 0, swing = rule["swing"].toInt();
    return rule["win"].toInt() + std::clamp(gap / rule["perGap"].toInt(), -swing, swing);
}

int bookVictory(ArenaSeason& season, const Player& player, int enemy, qint64 seconds)
{
    const int won = season.moveTrophies(player.id, trophiesForBeating(season, player.id, enemy));
    season.moveTrophies(enemy, -season.rules["trophies"]["defence"].toInt());
    addTo(season.entryOf(enemy), "defends", 1);
    const Value entry = season.entryOf(player.id);
    addTo(entry, "attacks", 1);
    addTo(entry, "attack_wins", 1);
    addTo(entry, "seconds", int(std::max<qint64>(0, seconds)));
    return won;
}

// The player is in the season, and a battle of theirs that couldn't begin was none.
ArenaSeason enter(Player& player, Call& call)
{
    ArenaSeason season = ArenaSeason::settled(call);
    season.enrol(player);
    cancelUnenteredBattle(player, arenaMode);
    if (wasCancelled(player, player.notes("arena")["booked"]["code"]))
        strikeLoss(season, player);
    return season;
}

Energy energyOf(Player& player, Call& call)
{
    return Energy(player, call, arenaMode, call.world.rules("arena")["energy"]);
}

Value getSeason(Player&, Call& call)
{
    const Season month(call);
    const QString dates = month.firstDay.toString("d") + " - " + month.lastDay.toString("d MMMM yyyy");
    const Value season =
        Value::record({{"num", ArenaSeason::settled(call).number()}, {"date", dates}, {"time", month.secondsLeft}});
    return success({{"active", true}, {"season", season}});
}

// The squad's card is shown once a season.
Value getStatus(Player& player, Call& call)
{
    const ArenaSeason season = enter(player, call);
    const Contender self = *season.find(player.id);
    const bool isNew = player.notes("arena")["greeted"] != season.number();
    player.notes("arena").set("greeted", season.number());
    return success({{"squad", self.squad},
                    {"rank", self.league(season.rules)},
                    {"trophy", self.trophy},
                    {"energy", energyOf(player, call).amount()},
                    {"show_profile", isNew},
                    {"squads", ArenaSeason::squadsOf(season.standings())}});
}

Value refillEnergy(Player& player, Call& call)
{
    const ArenaSeason season = enter(player, call);
    Energy energy = energyOf(player, call);
    energy.refill(season.rules["refillPrice"], "Your energy is full.");
    return success({{"energy", energy.amount()}});
}

// ---- The opponents

// Who may be offered next, in that order: real players within reach, and then by lot those nearest in level.
std::vector<Contender> candidatesFor(const ArenaSeason& season, Player& player, const Value& passedOver)
{
    const Value rule = season.rules["offers"];
    const auto gap = [&](const Contender& other) { return std::abs(other.level - player.level()); };
    std::vector<Contender> all = season.standings();
    std::erase_if(all, [&](const Contender& other) { return other.id == player.id || passedOver.contains(other.id); });
    std::ranges::sort(all, {}, [&](const Contender& other) { return std::pair(gap(other), other.id); });

    addTo(player.notes("arena"), "draws", 1);
    QRandomGenerator lot(quint32(player.id * 7919 + player.notes("arena")["draws"].toInt()));
    const auto others = std::stable_partition(all.begin(), all.end(), [&](const Contender& other) {
        return !other.isVillager && gap(other) <= rule["levelReach"].toInt();
    });
    std::shuffle(all.begin(), others, lot);
    const auto pool = all.erase(std::min(others, all.begin() + rule["players"].toInt()), others);
    std::shuffle(pool, pool + std::min<qsizetype>(rule["pool"].toInt(), all.end() - pool), lot);
    return all;
}

// Fills the places that are free, with nobody who has been beaten today.
void fillOffers(const ArenaSeason& season, Player& player, const Value& kept, const Value& passedOver = {})
{
    Value offers = Value::list(), taken = Value::list();
    for (const Value& ids : {kept, passedOver, player.today()["arena_beaten"]})
        for (const Value& id : ids)
            taken.push(id);
    for (const Value& id : kept)
        if (!player.today()["arena_beaten"].contains(id) && season.find(id.toInt()))
            offers.push(id);
    const int count = season.rules["offers"]["count"].toInt();
    if (offers.size() < count)
        for (const Contender& other : candidatesFor(season, player, taken))
            if (offers.size() < count)
                offers.push(other.id);
    player.notes("arena").set("offers", offers).set("offered_on", player.today()["date"]);
}

// Each day brings new ones.
Value getEnemies(Player& player, Call& call)
{
    const ArenaSeason season = enter(player, call);
    const Value notes = player.notes("arena");
    fillOffers(season, player, notes["offered_on"] == player.today()["date"] ? notes["offers"] : Value());
    Value enemies = Value::list();
    for (const Contender& other : season.standings()) {
        if (!notes["offers"].contains(other.id))
            continue;
        Player defender = call.character(other.id);
        Value set = defenderRecord(call, defender)["character_sets"];
        set.set("skills", set["skills"].toString().split(u',', Qt::SkipEmptyParts));
        enemies.insertAt(
            0, Value::record(
                   {{"id", other.id}, {"squad", other.squad}, {"rank", other.league(season.rules)}, {"set", set}}));
    }
    return success({{"enemies", enemies}});
}

Value refreshEnemies(Player& player, Call& call)
{
    const ArenaSeason season = enter(player, call);
    require(player.notes("arena")["offered_on"] == player.today()["date"],
            "A new day has brought new opponents, free of charge.");
    player.pay(season.rules["refreshPrice"]);
    fillOffers(season, player, {}, player.notes("arena")["offers"]);
    require(!player.notes("arena")["offers"].isEmpty(), "There is nobody else left today.");
    return success({{"result", "New opponents have stepped up."}});
}

// ---- The battle

// [.., opponent]
Value startBattle(Player& player, Call& call)
{
    ArenaSeason season = enter(player, call);
    const int enemy = call[2].toInt();
    require(player.notes("arena")["offers"].contains(enemy) && season.find(enemy) &&
                !player.today()["arena_beaten"].contains(enemy),
            "That opponent has left. Please look at the opponents again.");
    const int cost = season.rules["battleEnergy"].toInt();
    const QString code =
        openBattle(player, call,
                   {.mode = arenaMode,
                    .terms = Value::record({{"enemy", enemy}}),
                    .energy = energyOf(player, call).spend(cost, QString("A battle takes %1 energy.").arg(cost))});
    player.notes("arena").set("booked", bookLoss(season, player, enemy).set("code", code));
    return success({{"id", code}});
}

// [.., whose record]. One attacks with what one wears, and is met with one's preset.
Value getEnemyInfo(Player& player, Call& call)
{
    Player fighter = call.character(call[2]);
    if (fighter.id != player.id)
        return defenderRecord(call, fighter);
    noteBattleEntered(player);
    return characterRecord(call, player);
}

QStringList payForWin(Call& call, Player& player)
{
    const Value pay = call.world.rules("arena")["pay"];
    return missionsPay(call.world, player.level(), pay) + pay["rewards"].toStringList() +
           strayDragonBall(player, call, "arena");
}

// [.., code, total damage, report, digest]. A battle counts in the season in which it began. If others have closed that
// meanwhile, the loss stands.
Value finishBattle(Player& player, Call& call)
{
    return settleBattle(player, {arenaMode, call[2], call[5], call[4]}, [&](const Value& battle) {
        ArenaSeason season = ArenaSeason::asLastSeen(call);
        season.enrol(player);
        const int enemy = battle["terms"]["enemy"].toInt();
        const qint64 seconds = call.now.toSecsSinceEpoch() - battle["started"].toInt64();
        const int won = strikeLoss(season, player) ? bookVictory(season, player, enemy, seconds) : 0;
        player.today().set("arena_beaten", player.today()["arena_beaten"].push(enemy));

        const Contender self = *season.find(player.id);
        return victoryAlone(player, call, payForWin(call, player))
            .set("trophy", self.trophy)
            .set("win_trophy", won)
            .set("rank", self.league(season.rules));
    });
}

// Older saved games have their wins only in the arena's own record.
void countEarlierWins(Player& player, Call& call)
{
    const int thisSeason = call.shared("arena")["entries"][player.id]["attack_wins"].toInt();
    int won = thisSeason;
    for (const Value& season : player.state["arena"]["seasons"])
        won += season["attack_wins"].toInt();
    const int counted = player.state["battles_won"][arenaMode].toInt();
    if (won > counted)
        countWins(player, arenaMode, won - counted, std::max(0, thisSeason - counted));
}

// ---- The boards

Value boardRow(const ArenaSeason& season, const Contender& who)
{
    return Value::record({{"id", who.id},
                          {"name", who.name},
                          {"trophy", who.trophy},
                          {"rank", who.league(season.rules)},
                          {"squad", who.squad}});
}

// [.., squad]
Value squadLeaderboard(Player& player, Call& call)
{
    const int squad = call[2].toInt();
    require(squad >= 0 && squad < ArenaSeason::squadCount, "There is no such squad.");
    const ArenaSeason season = enter(player, call);
    Value players = Value::list();
    for (const Contender& who : season.standings())
        if (who.squad == squad)
            players.push(boardRow(season, who));
    return success({{"players", players}});
}

Value globalLeaderboard(Player& player, Call& call)
{
    const ArenaSeason season = enter(player, call);
    const std::vector<Contender> all = season.standings();
    Value players = Value::list();
    for (const Contender& who : all)
        players.push(boardRow(season, who));
    return success({{"squads", ArenaSeason::squadsOf(all)}, {"players", players}});
}

Value liveRanking(Call& call)
{
    Value rows = Value::list();
    for (const Contender& who : ArenaSeason::settled(call).standings())
        rows.push({who.name, who.trophy});
    return rows;
}

Value seasonRewards(Call& call)
{
    return Value::record({{"data", call.world.rules("arena")["rewards"]}});
}

const Service service("ShadowWar", {{"getSeason", getSeason},
                                    {"getStatus", getStatus},
                                    {"refillEnergy", refillEnergy},
                                    {"getEnemies", getEnemies},
                                    {"refreshEnemies", refreshEnemies},
                                    {"startBattle", startBattle},
                                    {"getEnemyInfo", getEnemyInfo},
                                    {"finishBattle", finishBattle},
                                    {"squadLeaderboard", squadLeaderboard},
                                    {"globalLeaderboard", globalLeaderboard}});
const WebService web("/api/event", {{"/sw", seasonRewards}});
const PageBoard page("leaderboard", "Arena trophies", liveRanking);
const Settlement earlierWins("arena's earlier wins", countEarlierWins);

} // namespace
} // namespace server::shadowWarService
