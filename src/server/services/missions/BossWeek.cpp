/*
 * Runs a weekly creature whose life is worn down by players and villagers together. Callers enter
 * through settled(), which first brings the shared book up to the current week: it looks for an
 * unnoticed fall, pays a week that ended without one, and opens the next. Players' blows are
 * stored as sums, while villagers' blows are worked out for a given moment, so standings, life
 * left and the second of the fall all derive from standingsAt(). A strike is cut to the life left
 * and may itself bring the fall, which freezes the standings and sends the prizes.
 */
#include "server/services/missions/BossWeek.h"

#include "server/Settlement.h"
#include "server/common/Mail.h"
#include "server/common/Marks.h"
#include "server/common/Spoils.h"
#include "server/services/events/BoardPrizes.h"

#include <map>
#include <ranges>

namespace server {
namespace {

// The villagers who stand on the wall that week: {id: [name, zeal]}. Chosen once, since whoever reads a letter looks.
Value chooseWatch(Call& call, const Value& rules, QDate monday)
{
    // The map sorts villagers by their luck for this Monday, and the lowest values are taken. With
    // fewer villagers than places, all of them stand watch.
    std::multimap<double, Villager> byLuck;
    for (const Villager& villager : villagers(call))
        if (villager.level >= rules["level"].toInt())
            byLuck.emplace(villager.luck("watch", monday), villager);
    Value watch = Value::record();
    for (const auto& [luck, villager] : byLuck | std::views::take(rules["watch"]["villagers"].toInt()))
        watch.set(QString::number(villager.id), {villager.name, villager.zeal});
    return watch;
}

qint64 blowsOf(const Villager& villager, Call& call, QDate monday, const QDateTime& time)
{
    // A luck of 0 makes a fight worth 700 blows, 0.5 makes it 1000 and 1 makes it 1300.
    const double each = BossWeek::usualFight * (0.7 + 0.6 * villager.luck("strength", monday));
    const double perDay = call.world.rules("world-boss")["watch"]["fightsPerDay"].toNumber();
    return qint64(each * double(villager.deeds("world_boss", perDay, call.startOf(monday), time)));
}

const Settlement endedWeek("world boss", [](Call& call) { BossWeek::settled(call); });

} // namespace

BossWeek::BossWeek(Call& call) : rules(call.world.rules("world-boss")), call(call), book(call.shared("world-boss")) {}

BossWeek BossWeek::settled(Call& call)
{
    BossWeek week(call);
    week.settle();
    return week;
}

void BossWeek::settle()
{
    // dayOfWeek() runs from 1 for Monday to 7 for Sunday, so a Monday stays as it is and a Sunday
    // goes back 6 days.
    const QDate today = call.now.date(), thisMonday = today.addDays(1 - today.dayOfWeek());
    if (isAhead(call, monday()))
        returnTo(thisMonday);
    // Villagers may have felled it since anybody last looked. This must be known before the week
    // is closed, as a fall pays its own prizes and the payment below is for a creature that
    // survived.
    if (book.has("monday"))
        seeWhetherItFell();
    if (monday() >= thisMonday)
        return;
    if (book.has("monday") && !hasFallen())
        sendPrizes();
    book.set("monday", thisMonday.toString(Qt::ISODate)).set("blows", Value::record()).remove("fallen");
    book.set("watch", chooseWatch(call, rules, thisMonday));
    // If the week is opened late, the watch alone may have brought the creature down already.
    seeWhetherItFell();
}

// The clock was ahead. A fall for which nobody was paid hasn't come about.
void BossWeek::returnTo(QDate thisMonday)
{
    book.set("monday", thisMonday.toString(Qt::ISODate)).set("watch", chooseWatch(call, rules, thisMonday));
    if (book["blows"].isEmpty())
        book.remove("fallen");
    // A moment noted while the clock was ahead is pulled back to now, so that neither lies in the
    // future.
    for (const char* moment : {"struck", "fallen"})
        if (book.has(moment))
            book.set(moment, std::min(book[moment].toInt64(), call.now.toSecsSinceEpoch()));
}

Value BossWeek::creature() const
{
    const Value creatures = rules["creatures"];
    // Mondays are seven days apart, so the quotient grows by one a week and the creatures take
    // turns. With three of them, weeks 300, 301, 302 and 303 give 0, 1, 2 and 0.
    return creatures[int(monday().toJulianDay() / 7 % creatures.size())];
}

QDateTime BossWeek::lastMoment() const
{
    // Villagers' blows grow with the time asked for, so the standings must stop at the fall, or
    // else at the end of the week.
    if (hasFallen())
        return call.moment(book["fallen"]);
    return std::min(call.now, end());
}

std::vector<SeasonScore> BossWeek::standingsAt(const QDateTime& time) const
{
    std::vector<SeasonScore> scores;
    for (const auto& [id, blows] : book["blows"].fields())
        if (call.hasCharacter(id.toInt()))
            scores.push_back({id.toInt(), blows.toInt64()});
    for (const auto& [id, guard] : book["watch"].fields()) {
        const Villager villager{.id = id.toInt(), .name = guard[0].toString(), .zeal = guard[1].toNumber()};
        if (const qint64 blows = blowsOf(villager, call, monday(), time); blows > 0)
            scores.push_back({villager.id, blows});
    }
    // The sort is stable, so at equal scores players, who were added first, stay ahead of
    // villagers.
    std::ranges::stable_sort(scores, std::greater(), &SeasonScore::score);
    return scores;
}

qint64 BossWeek::takenBy(const QDateTime& time) const
{
    qint64 taken = 0;
    for (const SeasonScore& score : standingsAt(time))
        taken += score.score;
    return taken;
}

qint64 BossWeek::lifeLeft() const
{
    return hasFallen() ? 0 : std::max<qint64>(0, life() - takenBy(lastMoment()));
}

// It stood when a player last struck it. From then on only the villagers have, who never take a blow back.
void BossWeek::seeWhetherItFell()
{
    if (hasFallen() || takenBy(lastMoment()) < life())
        return;
    // The moment of the last strike may be left from an earlier week, hence the later of it and
    // this week's start.
    qint64 standing = std::max(call.startOf(monday()).toSecsSinceEpoch(), book["struck"].toInt64());
    qint64 fallen = std::max(standing, lastMoment().toSecsSinceEpoch());
    // Halves the span while the creature stands at its lower end and has fallen at its upper. From
    // 100 and 108 it tries 104, and if the creature still stood then, 106, until the two are one
    // second apart. When a strike itself fells it, both ends are equal and the loop is skipped.
    while (fallen - standing > 1) {
        const qint64 middle = (standing + fallen) / 2;
        (takenBy(call.moment(middle)) < life() ? standing : fallen) = middle;
    }
    // Set before the prizes go out, since the letter, the prizes and the final standings all
    // depend on it.
    book.set("fallen", fallen);
    sendPrizes();
}

QStringList BossWeek::prizeOf(int place, const Player& player, bool fallen) const
{
    const Value prize = prizeOfPlace(rules["prizes"][fallen ? "fallen" : "gone"], place);
    const Value gold = Value::record({{"gold", 100 * prize["missions"].toInt()}});
    // missionsPay() puts experience before gold, and mid(1) drops the experience.
    return prize["things"].toStringList() + missionsPay(call.world, player.level(), gold).mid(1);
}

void BossWeek::sendPrizes()
{
    const Value letter = rules["letters"][hasFallen() ? "fallen" : "gone"];
    const QString name = call.world.table("enemy")[creature()["enemy"].toString()]["name"].toString();
    int place = 0;
    for (const SeasonScore& score : standings()) {
        // Villagers take up places too: a player behind two of them is third.
        ++place;
        if (const Player player = call.character(score.id); !player.isVillager())
            mail::sendOnce(call, player.id, "world boss " + book["monday"].toString(),
                           {letter["sender"].toString(), letter["title"].toString().arg(name),
                            letter["body"].toString().arg(place), prizeOf(place, player, hasFallen())});
    }
}

void BossWeek::strike(const Player& player, qint64 blows)
{
    // After the fall lifeLeft() is 0, so later blows end here, as do blows of zero or less.
    const qint64 counted = std::min(blows, lifeLeft());
    if (counted <= 0)
        return;
    const QString id = QString::number(player.id);
    book["blows"].set(id, book["blows"][id].toInt64() + counted);
    book.set("struck", call.now.toSecsSinceEpoch());
    seeWhetherItFell();
}

} // namespace server
