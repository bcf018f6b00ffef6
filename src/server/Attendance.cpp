/*
 * Keeps a card in the character's notes, emptied along with its claims when the month changes, and
 * enters each day once.
 */
#include "server/Attendance.h"

namespace server {

Value attend(Player& player, const Call& call)
{
    const QDate today = call.now.date();
    const QString month = today.toString("yyyy-MM");
    Value card = player.notes("attendance");
    if (card["month"] != month)
        card.set("month", month).set("days", Value::list()).set("claimed", Value::list());
    if (!card["days"].contains(today.day()))
        card["days"].push(today.day());
    return card;
}

} // namespace server
