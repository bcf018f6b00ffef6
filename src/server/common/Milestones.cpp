/*
 * Keeps a count and the claimed rows in the player's notes, under the name of the row of rewards.
 * A row opens once the count reaches its requirement, and is then marked by either `claim`, which
 * grants, or `handOut`, which leaves that to the caller. Claims are saved as row indices, so rows
 * that change places would take over each other's claims.
 */
#include "server/common/Milestones.h"

#include "server/Refusal.h"

namespace server {
namespace {

// Brings both forms of a row to a reward list: the id "material_01" with quantity 3 becomes
// "material_01:3", with quantity 1 it stays bare.
Value rewardsOfMilestone(const Value& row)
{
    if (row.has("rewards"))
        return row["rewards"];
    const int quantity = row["quantity"].toInt();
    const QString id = row["id"].toString();
    return quantity > 1 ? id + u':' + QString::number(quantity) : id;
}

} // namespace

Milestones::Milestones(Player& player, const QString& name, const Value& rows)
    : player(player), rows(rows), store(player.notes("milestones")[name])
{
    if (store.isRecord())
        return;
    store = Value::record({{"count", 0}, {"claimed", Value::list()}});
    player.notes("milestones").set(name, store);
}

Value Milestones::claimed() const
{
    Value flags = Value::list();
    for (int index = 0; index < rows.size(); ++index)
        flags.push(store["claimed"].contains(index));
    return flags;
}

std::vector<int> Milestones::waiting() const
{
    std::vector<int> waiting;
    for (int row = 0; row < rows.size(); ++row)
        if (count() >= rows[row]["requirement"].toInt64() && !store["claimed"].contains(row))
            waiting.push_back(row);
    return waiting;
}

// Checks nothing itself: the row must come from `waiting`, or a reward could go out early or
// twice.
QString Milestones::handOut(int row)
{
    store["claimed"].push(row);
    return rewardsOfMilestone(rows[row]).toString();
}

QStringList Milestones::claim(const Value& index, qint64 reached)
{
    const int place = index.toInt();
    require(rows[place].isRecord(), "There is no such reward.");
    require(!store["claimed"].contains(place), "You have claimed this reward already.");
    // `reached` decides here and not the stored count, which may stand still where the real one is
    // kept elsewhere.
    require(reached >= rows[place]["requirement"].toInt64(), "You haven't reached this reward yet.");
    store["claimed"].push(place);
    return player.grant(rewardsOfMilestone(rows[place]));
}

} // namespace server
