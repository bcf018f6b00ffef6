// The way into live battles, and what the game server remembers of them. The battles themselves are fought in the
// lobby.
#include "platform/data/Json.h"
#include "server/CharacterRecord.h"
#include "server/Service.h"
#include "server/common/Season.h"
#include "server/services/pvp/Honours.h"

namespace server::pvp {
namespace {

Value checkAccess(Player&, Call& call)
{
    return success({{"url", QString(call.baseUrl).replace("http", "ws") + "/pvp"}});
}

// With the fighter as it is now: a battle may have made a level.
Value getCharacterStats(Player& player, Call& call)
{
    const Value rules = call.world.rules("pvp"), news = rules["news"];
    const Season season(call);
    Value notes = notesOf(call, player);
    const int won = notes["won"].toInt(), lost = notes["lost"].toInt(), trophy = notes["trophy"].toInt();
    const int league = leagueOf(call, trophy);
    const bool isNews = notes["news"] != news["version"];
    notes.set("news", news["version"]);
    const Value fighter = fighterRecord({player.id, characterRecord(call, player)}, call.world);
    const QString payRule =
        QString("Only %1 battles a day against the same player bring anything.").arg(rules["paidPerOpponent"].toInt());
    return success({{"data", Value::record({{"played", won + lost},
                                            {"won", won},
                                            {"lost", lost},
                                            {"disconnected", notes["disconnected"].toInt()},
                                            {"pvp_points", player.state["pvp_points"]},
                                            {"trophy", trophy},
                                            {"league", league},
                                            {"league_name", rules["leagues"][league]["name"]},
                                            {"season", Value::record({{"active", true},
                                                                      {"number", season.number},
                                                                      {"seconds_left", season.secondsLeft}})},
                                            {"season_battles", notes["season_battles"].toInt()},
                                            {"min_battles", rules["minBattles"]},
                                            {"pay_rule", payRule},
                                            {"character", fighter},
                                            {"pvp_version", news["version"]},
                                            {"pvp_news", news["text"]},
                                            {"show_news", isNews}})}});
}

// As the player sees it.
Value battleRecord(const Player& player, const Value& row)
{
    const Result<Value> read = json::read(row["record"].toBytes());
    require(bool(read), "The notes on that battle can't be read.");
    const Value record = *read;
    const Value own = record[record["host"]["id"] == player.id ? "host" : "enemy"];
    const int change = own["change"].toInt();
    return Value::record({{"id", row["id"]},
                          {"won", record["winner"] == player.id},
                          {"type", record["type"]},
                          {"trophy", (change > 0 ? "+" : "") + QString::number(change)},
                          {"date", record["date"]},
                          {"host", record["host"]},
                          {"enemy", record["enemy"]}});
}

Value getBattleActivity(Player& player, Call& call)
{
    Value battles = Value::list();
    for (const Value& row : call.store.query("SELECT id, record FROM live_battles WHERE host = ? OR enemy = ? "
                                             "ORDER BY id DESC LIMIT ?",
                                             {player.id, player.id, call.world.rules("pvp")["history"]}))
        battles.push(battleRecord(player, row));
    return success({{"battles", battles}});
}

// [.., battle]
Value getDetailBattle(Player& player, Call& call)
{
    const Value rows = call.store.query("SELECT id, record FROM live_battles WHERE id = ? AND ? IN (host, enemy)",
                                        {call[2].toInt64(), player.id});
    require(!rows.isEmpty(), "Nobody here remembers that battle.");
    Value reply = success();
    for (const auto& [field, value] : battleRecord(player, rows[0]).fields())
        reply.set(field, value);
    return reply;
}

// [.., title, description]. The form keeps its texts, so the same report may come again.
Value reportBug(Player& player, Call& call)
{
    const Value rules = call.world.rules("pvp")["reports"];
    const QString title = call[2].toString().trimmed(), text = call[3].toString().trimmed();
    require(!title.isEmpty() && !text.isEmpty(), "Please Input Report Title or Description");
    require(title.size() <= rules["longestTitle"].toInt() && text.size() <= rules["longestText"].toInt(),
            "That is a novel. Please send us the first chapter.");
    const Value known =
        call.store.query("SELECT title, text FROM bug_reports WHERE character = ? AND sent BETWEEN ? AND ?",
                         {player.id, call.now.addDays(-1).toSecsSinceEpoch(), call.now.toSecsSinceEpoch()});
    if (!known.contains(Value::record({{"title", title}, {"text", text}}))) {
        require(known.size() < rules["perDay"].toInt(), "That is enough for today. We are still reading.");
        call.store.query("INSERT INTO bug_reports (character, sent, title, text) VALUES (?, ?, ?, ?)",
                         {player.id, call.now.toSecsSinceEpoch(), title, text});
    }
    return success({{"result", "Thank you. Somebody will look under the floor."}});
}

const Service service("PvPService", {{"checkAccess", checkAccess},
                                     {"getCharacterStats", getCharacterStats},
                                     {"getBattleActivity", getBattleActivity},
                                     {"getDetailBattle", getDetailBattle},
                                     {"reportBug", reportBug}});

} // namespace
} // namespace server::pvp
