/*
 * Moves a saved game from days of UTC to days in the player's zone, once. A flag in the shared
 * calendar tells that it is done; until then a character who has played on today's date of UTC
 * puts it off. Otherwise the marks of every character are moved, and then the flag is set.
 */
#include "server/OwnDays.h"

#include "server/Call.h"

namespace server {
namespace {

// Where the clock is ahead of UTC, a date of UTC may stand for the day after it.
void moveMarks(Player player, const QDateTime& here, int days)
{
    // Without this record the daily deeds are open again.
    player.state.remove("today");
    player.account.remove("token_gift");
    const QDate yesterday = here.date().addDays(-1);
    for (const auto& [feature, mark] : {std::pair("roulette", "last_spin"), std::pair("attendance", "last")})
        if (Value notes = player.state[feature]; notes.has(mark)) {
            const QDate day = QDate::fromString(notes[mark].toString(), Qt::ISODate);
            // At UTC+9, with the mark on May 10: if it is May 12 here, the mark becomes May 11; if
            // it is May 11 here, `yesterday` holds it at May 10. So no mark reaches today.
            const QDate latest = day.addDays(here.offsetFromUtc() > 0 ? 1 : 0);
            notes.set(mark, std::min(latest, yesterday).toString(Qt::ISODate));
        }
    if (Value card = player.state["attendance"]; card.isRecord()) {
        Value stamps = Value::list();
        // The stamps shift by as many days as the date here differs from that of UTC: by 1, a 4
        // becomes a 5.
        for (const Value& day : card["days"])
            stamps.push(day.toInt() + days);
        card.set("days", stamps);
    }
}

} // namespace

bool goOverToOwnDays(Call& call, const QTimeZone& own)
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
    const QDateTime here = call.now.toTimeZone(own);
    for (const Value& row : call.store.query("SELECT id FROM characters"))
        moveMarks(call.character(row["id"]), here, int(today.daysTo(here.date())));
    calendar.set("own", true);
    return true;
}

} // namespace server
