#include "server/services/arena/ArenaSeason.h"

#include "server/Settlement.h"
#include "server/common/Mail.h"
#include "server/common/Marks.h"
#include "server/common/Season.h"
#include "server/services/events/BoardPrizes.h"

namespace server {
namespace {

constexpr int firstRewardedLeague = 3;

int placeAmong(const std::vector<Contender>& all, const Contender& who, bool inSquad)
{
    const auto self = std::ranges::find(all, who.id, &Contender::id);
    return 1 + int(std::count_if(all.begin(), self, [&](const auto& it) { return !inSquad || it.squad == who.squad; }));
}

// A row of the squad's prizes also takes a league. Whoever lacks it slips to the best row for which theirs is enough.
Value squadPrize(const Value& rules, int place, int league)
{
    const Value bands = rules["rewards"]["squad"];
    for (int row = 0; const QString& band : bands.keys())
        if (league >= rules["squadLeagues"][row++].toInt())
            return prizeOfPlace(bands, std::max(place, band.section(u'-', 0, 0).toInt()));
    return {};
}

const Settlement endedArena("arena", [](Call& call) { ArenaSeason::settled(call); });

} // namespace

int Contender::league(const Value& rules) const
{
    return int(std::ranges::count_if(rules["leagues"], [&](const Value& from) { return trophy >= from.toInt(); })) - 1;
}

ArenaSeason ArenaSeason::settled(Call& call)
{
    ArenaSeason season(call);
    season.settle();
    return season;
}

void ArenaSeason::settle()
{
    const Season current(call);
    const auto begin = [&] {
        book.set("number", current.number).set("first_day", current.firstDay.toString(Qt::ISODate));
    };
    if (isAhead(call, current.firstDayOf(number())))
        begin();
    if (current.number <= number())
        return;
    if (number() > 0)
        close();
    book.set("entries", Value::record());
    begin();
}

QDateTime ArenaSeason::until() const
{
    return std::min(call.now, call.startOf(firstDay().addMonths(1)));
}

Value ArenaSeason::entryOf(int id)
{
    const QString key = QString::number(id);
    if (!book["entries"].has(key))
        book["entries"].set(key, Value::record());
    return book["entries"][key];
}

// Among squads of one size, the choice moves on with each season.
void ArenaSeason::enrol(const Player& player)
{
    if (book["entries"][player.id].has("squad"))
        return;
    std::array<int, squadCount> sizes{};
    for (const Contender& member : standings())
        ++sizes[size_t(member.squad)];
    int squad = (player.id + number()) % squadCount;
    while (sizes[size_t(squad)] > std::ranges::min(sizes))
        squad = (squad + 1) % squadCount;
    entryOf(player.id).set("squad", squad).set("joined", call.now.date().toString(Qt::ISODate));
}

// What players have taken from a villager is in its entry; the rest follows from the time.
Contender ArenaSeason::contenderOf(const Villager& villager) const
{
    const Value usual = rules["villagers"];
    const qint64 wins = villager.deeds("arena", usual["winsPerDay"].toNumber(), call.startOf(firstDay()), until());
    const int trophy = villager.level * usual["headStart"].toInt() + int(wins) * rules["trophies"]["win"].toInt() +
                       book["entries"][villager.id]["gained"].toInt();
    return {villager.id,        villager.name, villager.level, true, (villager.id + number()) % squadCount,
            std::max(0, trophy)};
}

std::vector<Contender> ArenaSeason::standings() const
{
    std::vector<Contender> all;
    for (const Villager& villager : villagers(call))
        all.push_back(contenderOf(villager));
    for (const auto& [id, entry] : book["entries"].fields()) {
        if (!entry.has("squad"))
            continue;
        for (const Value& row :
             call.store.query("SELECT name, json_extract(state, '$.level') AS level FROM characters WHERE id = ?",
                              Value::list({id})))
            all.push_back({id.toInt(), row["name"].toString(), row["level"].toInt(), false, entry["squad"].toInt(),
                           entry["gained"].toInt()});
    }
    std::ranges::stable_sort(all, std::greater(), &Contender::trophy);
    return all;
}

std::optional<Contender> ArenaSeason::find(int id) const
{
    const std::vector<Contender> all = standings();
    const auto found = std::ranges::find(all, id, &Contender::id);
    return found == all.end() ? std::nullopt : std::optional(*found);
}

Value ArenaSeason::squadsOf(const std::vector<Contender>& standings)
{
    std::array<int, squadCount> trophies{}, order{0, 1, 2, 3, 4};
    for (const Contender& member : standings)
        trophies[size_t(member.squad)] += member.trophy;
    std::ranges::stable_sort(order, std::greater(), [&](int squad) { return trophies[size_t(squad)]; });
    Value squads = Value::list();
    for (const int squad : order)
        squads.push(Value::record({{"squad", squad}, {"trophy", trophies[size_t(squad)]}}));
    return squads;
}

int ArenaSeason::moveTrophies(int id, int change)
{
    const std::optional<Contender> who = find(id);
    if (!who)
        return 0;
    const int moved = std::max(change, -who->trophy);
    entryOf(id).set("gained", entryOf(id)["gained"].toInt() + moved);
    return moved;
}

// The villagers' raids are counted for each whole day since the player joined. A defence holds more often than not.
Value ArenaSeason::figuresOf(const Player& player) const
{
    const Value entry = book["entries"][player.id];
    int defends = entry["defends"].toInt(), held = entry["defend_wins"].toInt();
    const QString topic = " " + QString::number(player.id);
    const QDate joined = QDate::fromString(entry["joined"].toString(), Qt::ISODate);
    for (const Villager& raider : villagersNear(call, player.level(), rules["villagers"]["raids"].toInt())) {
        for (QDate day = joined; day < until().date(); day = day.addDays(1)) {
            if (raider.luck("raids" + topic, day) >= 0.5 * raider.zeal)
                continue;
            ++defends;
            held += raider.luck("is beaten by" + topic, day) < 0.6 + 0.03 * (player.level() - raider.level);
        }
    }
    return Value::record({{"season", number()},
                          {"started_at", firstDay().toString("d MMM yyyy")},
                          {"ended_at", lastDay().toString("d MMM yyyy")},
                          {"attacks", entry["attacks"].toInt()},
                          {"attack_wins", entry["attack_wins"].toInt()},
                          {"defends", defends},
                          {"defend_wins", held},
                          {"seconds", entry["seconds"].toInt()}});
}

void ArenaSeason::close()
{
    const std::vector<Contender> all = standings();
    for (const Contender& who : all) {
        if (who.isVillager)
            continue;
        Player player = call.character(who.id);
        const Value figures = figuresOf(player);
        player.notes("arena").set("seasons", pastSeasons(player).insertAt(0, figures));
        if (figures["attacks"].toInt() == 0)
            continue;
        const QStringList prizes = prizesOf(who, all);
        mail::sendOnce(
            call, who.id, QString("arena %1").arg(number()),
            {.sender = "Gorse",
             .title = QString("Shadow War Season %1").arg(number()),
             .body = QString("It's over! You came in at place %1, with %2 trophies! %3")
                         .arg(placeAmong(all, who, false))
                         .arg(who.trophy)
                         .arg(prizes.isEmpty() ? "You win applause! That was me!" : "Take these! I need the shelf!"),
             .rewards = prizes});
    }
}

QStringList ArenaSeason::prizesOf(const Contender& who, const std::vector<Contender>& all) const
{
    const Value groups = rules["rewards"];
    const int league = who.league(rules), inSquad = placeAmong(all, who, true);
    QStringList prizes = prizeOfPlace(groups["top_global"], placeAmong(all, who, false)).toStringList() +
                         squadPrize(rules, inSquad, league).toStringList();
    const bool cameAtTheEnd = book["entries"][who.id]["joined"] == lastDay().toString(Qt::ISODate);
    if (squadsOf(all)[0]["squad"] == who.squad && !cameAtTheEnd)
        prizes += prizeOfPlace(groups["winner_squad"], inSquad).toStringList();
    return prizes + groups["league"][groups["league"].keys().value(league - firstRewardedLeague)].toStringList();
}

} // namespace server
