#include "server/services/events/SeasonScores.h"

#include "server/CharacterRecord.h"
#include "server/common/Villagers.h"

namespace server {
namespace {

// By character id.
Value seasonWinsOfPlayers(Call& call, const QString& event, QDate day)
{
    return call.shared("season-wins/" + event + u'/' + day.toString("yyyy-MM"));
}

} // namespace

std::vector<SeasonScore> seasonScores(Call& call, const QString& event, QDate day)
{
    std::vector<SeasonScore> scores;
    for (const auto& [id, wins] : seasonWinsOfPlayers(call, event, day).fields())
        if (call.hasCharacter(id.toInt()))
            scores.push_back({id.toInt(), wins.toInt64()});

    const QDate firstDay(day.year(), day.month(), 1);
    const QDateTime since = call.startOf(firstDay), until = std::min(call.now, call.startOf(firstDay.addMonths(1)));
    const double perDay = call.world.rules("seasons")["villagerWinsPerDay"].toNumber();
    for (const Villager& villager : villagers(call))
        if (const qint64 wins = villager.deeds(event, perDay, since, until); wins > 0)
            scores.push_back({villager.id, wins});

    std::ranges::stable_sort(scores, std::greater(), &SeasonScore::score);
    return scores;
}

bool hasPlayersWins(Call& call, const QString& event, QDate day)
{
    return !seasonWinsOfPlayers(call, event, day).isEmpty();
}

void countSeasonWin(Player& player, Call& call, const QString& event)
{
    Value wins = seasonWinsOfPlayers(call, event, call.now.date());
    const QString id = QString::number(player.id);
    wins.set(id, wins[id].toInt64() + 1);
}

Standing standingOf(const Player& player, const std::vector<SeasonScore>& scores)
{
    const auto own = std::ranges::find(scores, player.id, &SeasonScore::id);
    return own == scores.end() ? Standing() : Standing{own->score, int(own - scores.begin()) + 1};
}

Value boardRows(Call& call, const std::vector<SeasonScore>& scores, const QString& scoreField)
{
    Value rows = Value::list();
    for (const auto& [id, score] : scores) {
        if (rows.size() == call.world.rules("leaderboards")["shown"].toInt())
            break;
        const Player ranked = call.character(id);
        rows.push(Value::record({{"id", ranked.id},
                                 {"char_id", ranked.id},
                                 {"name", ranked.state["name"]},
                                 {"rank", ranked.rank()},
                                 {"sets", headOf(ranked)},
                                 {scoreField, score}}));
    }
    return rows;
}

} // namespace server
