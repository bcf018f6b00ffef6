/*
 * Works out the giveaways from the calendar: the series take turns in the numbering, so an id
 * alone tells the series, the round and the end. Entering notes the player with the giveaway and
 * its id in a shared record of those undrawn. A settlement goes through that record, draws each
 * giveaway that has ended, sends the winners their letters and strikes the id out.
 */
#include "server/services/daily/Giveaway.h"

#include "server/Settlement.h"
#include "server/common/Mail.h"

namespace server {
namespace {

Value allSeries(Call& call)
{
    return call.world.rules("giveaways")["series"];
}

QDate firstDay(Call& call)
{
    return QDate::fromString(call.world.rules("giveaways")["firstDay"].toString(), Qt::ISODate);
}

// Its keys are the ids of the giveaways that have entrants and no winners yet.
Value undrawn(Call& call)
{
    return call.shared("giveaways/undrawn");
}

const Settlement endedGiveaways("giveaways", Giveaway::drawEnded);

} // namespace

// Ids count from 1 through all rounds: with 3 series, id 8 is the second series in its third
// round.
Giveaway::Giveaway(Call& call, int id) : id(id), series(allSeries(call)[(id - 1) % allSeries(call).size()]), call(&call)
{
}

std::vector<Giveaway> Giveaway::running(Call& call)
{
    const int daysGone = std::max<int>(0, firstDay(call).daysTo(call.now.date()));
    const Value all = allSeries(call);
    std::vector<Giveaway> found;
    // With 3 series, the second lasting 7 days, and 15 days gone: 15 / 7 = 2 full rounds, and 2 *
    // 3 + 1 + 1 = 8. Before the first day the first round is answered.
    for (int index = 0; index < all.size(); ++index)
        found.emplace_back(call, daysGone / all[index]["days"].toInt() * all.size() + index + 1);
    return found;
}

std::optional<Giveaway> Giveaway::previous() const
{
    const int earlier = id - allSeries(*call).size();
    return earlier >= 1 ? std::optional(Giveaway(*call, earlier)) : std::nullopt;
}

QDateTime Giveaway::end() const
{
    const int round = (id - 1) / allSeries(*call).size() + 1;
    // The first moment after the round's last day. Id 8 above ends 21 days after the first day.
    return call->startOf(firstDay(*call).addDays(round * series["days"].toInt()));
}

void Giveaway::enter(const Player& player)
{
    state().set("entrants", entrants().push(player.id));
    undrawn(*call).set(QString::number(id), true);
}

void Giveaway::drawEnded(Call& call)
{
    for (const QString& key : undrawn(call).keys()) {
        Giveaway giveaway(call, key.toInt());
        if (giveaway.end() <= call.now) {
            giveaway.draw();
            undrawn(call).remove(key);
        }
    }
}

// A character that was deleted meanwhile can't win. If the clock was ahead, some have won already, and only what is
// left is drawn among those who have come since.
void Giveaway::draw()
{
    Value named = winners().orElse(Value::list());
    const auto hasWon = [&](const Value& entrant) {
        return std::ranges::any_of(named, [&](const Value& winner) { return winner["id"] == entrant; });
    };
    std::vector<Value> lots, drawn;
    for (const Value& entrant : entrants())
        if (call->hasCharacter(entrant) && !hasWon(entrant))
            lots.push_back(entrant);
    // Never below 0, which std::ranges::sample requires. With fewer lots than prizes left,
    // everybody wins.
    const int left = std::max(series["winners"].toInt() - int(named.size()), 0);
    std::ranges::sample(lots, std::back_inserter(drawn), left, call->dice);

    for (const Value& lot : drawn) {
        Player winner = call->character(lot);
        const Value letter = call->world.rules("giveaways")["letter"];
        // The prizes are granted right here; the letter only tells of them.
        mail::send(*call, winner.id,
                   {letter["sender"].toString(), series["title"].toString(), letter["body"].toString(),
                    winner.grant(series["prizes"]), mail::Type::Receipt});
        named.push(Value::record({{"id", winner.id}, {"name", winner.state["name"]}}));
    }
    state().set("winners", named);
}

} // namespace server
