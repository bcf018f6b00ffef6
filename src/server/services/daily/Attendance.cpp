#include "server/services/daily/Attendance.h"

#include "server/common/Mail.h"

#include <QLocale>

namespace server {
namespace {

// The page before is kept: if the clock was ahead, it goes on once that is put right. And if the clock was behind, what
// it has stamped meanwhile doesn't take the place of a month that is over now.
void turnTo(Value card, const QString& month)
{
    const Value page = Value::record({{"month", card["month"]}, {"days", card["days"]}, {"claimed", card["claimed"]}});
    const Value before = card["before"], resumed = before["month"] == month ? before : Value::record();
    const QString monthBefore = before["month"].toString();
    const bool wasBehind = card["month"].toString() < monthBefore && monthBefore < month;
    card.set("month", month)
        .set("days", resumed["days"].orElse(Value::list()))
        .set("claimed", resumed["claimed"].orElse(Value::list()))
        .set("before", wasBehind ? before : page);
}

// What was earned in a month that is over, and not claimed, comes by letter. `paid` is the last such month: an earlier
// one comes from a clock that was behind.
void payEndedMonth(const Player& player, Call& call, Value card)
{
    const QString month = card["before"]["month"].toString(), paid = card["paid"].toString();
    const QString thisMonth = card["month"].toString();
    if (month >= thisMonth || (month < paid && paid < thisMonth))
        return;
    card.set("paid", month);
    const Value rules = call.world.rules("daily"), letter = rules["letter"], days = card["before"]["days"];
    Value claimed = card["before"]["claimed"];
    QStringList rewards;
    for (const Value& tier : rules["attendance"])
        if (days.size() >= tier["price"].toInt() && !claimed.contains(tier["id"])) {
            claimed.push(tier["id"]);
            rewards << tier["item"].toString();
        }
    const QString name = QLocale::c().toString(QDate::fromString(month, "yyyy-MM"), "MMMM");
    if (!rewards.isEmpty())
        mail::send(
            call, player.id,
            {letter["sender"].toString(), letter["title"].toString().arg(name), letter["body"].toString(), rewards});
}

} // namespace

Value attend(Player& player, Call& call)
{
    const QDate today = call.now.date();
    const QString month = today.toString("yyyy-MM");
    Value card = player.notes("attendance");
    const bool isTurned = card["month"] != month;
    if (isTurned)
        turnTo(card, month);
    if (isTurned || !card.has("paid")) // an older game has turned the page, and paid nothing
        payEndedMonth(player, call, card);
    if (card["days"].contains(today.day()))
        return card;

    const bool cameYesterday = card["last"] == today.addDays(-1).toString(Qt::ISODate);
    const int inARow = card["inARow"].toInt();
    if (!cameYesterday)
        card.set("longestRow", std::max(card["longestRow"].toInt(), inARow));
    card["days"].push(today.day());
    return card.set("last", today.toString(Qt::ISODate))
        .set("total", card["total"].toInt() + 1)
        .set("inARow", cameYesterday ? inARow + 1 : 1);
}

} // namespace server
