#include "server/services/daily/Attendance.h"

namespace server {
namespace {

// The page before is kept: if the clock was ahead, it goes on once that is put right.
void turnTo(Value card, const QString& month)
{
    const Value page = Value::record({{"month", card["month"]}, {"days", card["days"]}, {"claimed", card["claimed"]}});
    const Value before = card["before"]["month"] == month ? card["before"] : Value::record();
    card.set("month", month)
        .set("days", before["days"].orElse(Value::list()))
        .set("claimed", before["claimed"].orElse(Value::list()))
        .set("before", page);
}

} // namespace

Value attend(Player& player, const Call& call)
{
    const QDate today = call.now.date();
    const QString month = today.toString("yyyy-MM");
    Value card = player.notes("attendance");
    if (card["month"] != month)
        turnTo(card, month);
    if (card["days"].contains(today.day()))
        return card;

    const bool cameYesterday = card["last"] == today.addDays(-1).toString(Qt::ISODate);
    card["days"].push(today.day());
    return card.set("last", today.toString(Qt::ISODate))
        .set("total", card["total"].toInt() + 1)
        .set("inARow", cameYesterday ? card["inARow"].toInt() + 1 : 1);
}

} // namespace server
