#include "server/services/daily/Attendance.h"

namespace server {

Value attend(Player& player, const Call& call)
{
    const QDate today = call.now.date();
    const QString month = today.toString("yyyy-MM");
    Value card = player.notes("attendance");
    if (card["month"] != month)
        card.set("month", month).set("days", Value::list()).set("claimed", Value::list());
    if (card["days"].contains(today.day()))
        return card;

    const bool cameYesterday = card["last"] == today.addDays(-1).toString(Qt::ISODate);
    card["days"].push(today.day());
    return card.set("last", today.toString(Qt::ISODate))
        .set("total", card["total"].toInt() + 1)
        .set("inARow", cameYesterday ? card["inARow"].toInt() + 1 : 1);
}

} // namespace server
