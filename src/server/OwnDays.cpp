#include "server/OwnDays.h"

#include "server/Call.h"

namespace server {
namespace {

void moveMarks(Player player, int days)
{
    player.state.remove("today");
    player.account.remove("token_gift");
    for (const auto& [feature, mark] : {std::pair("roulette", "last_spin"), std::pair("attendance", "last")})
        if (Value notes = player.state[feature]; notes.has(mark))
            notes.set(mark, QDate::fromString(notes[mark].toString(), Qt::ISODate).addDays(days).toString(Qt::ISODate));
    if (Value card = player.state["attendance"]; card.isRecord()) {
        Value stamps = Value::list();
        for (const Value& day : card["days"])
            stamps.push(day.toInt() + days);
        card.set("days", stamps);
    }
}

} // namespace

bool goOverToOwnDays(Call& call)
{
    Value calendar = call.shared("calendar");
    if (calendar["own"].toBool())
        return true;
    const QDate today = call.now.toUTC().date();
    const Value played = call.store.query("SELECT 1 FROM characters WHERE ? IN (json_extract(state, '$.today.date'), "
                                          "json_extract(state, '$.attendance.last')) LIMIT 1",
                                          {today.toString(Qt::ISODate)});
    if (!played.isEmpty())
        return false;
    if (const int days = int(today.daysTo(call.now.date())); days != 0)
        for (const Value& row : call.store.query("SELECT id FROM characters"))
            moveMarks(call.character(row["id"]), days);
    calendar.set("own", true);
    return true;
}

} // namespace server
