// The auction by candle: a few lots a day, put up by villagers, for which players and villagers bid until a lot's
// candle goes out. The gold of the leading bid is held. The lots and their ends are in world/rules/auction.json.
#include "server/CharacterRecord.h"
#include "server/Reward.h"
#include "server/Service.h"
#include "server/Settlement.h"
#include "server/common/Mail.h"
#include "server/common/Marks.h"
#include "server/common/Villagers.h"

namespace server {
namespace {

// The day's {date, lots}. A lot is {id, item, seller, opens, ends, first, step, visits, seen}, and also {bidder, bid}
// once somebody leads, {players} who have bid, and {closed}. Times are seconds since 1970.
Value auction(Call& call)
{
    return call.shared("auction");
}

QString nameOf(Call& call, const Value& characterId)
{
    return call.hasCharacter(characterId) ? call.character(characterId).state["name"].toString() : "Somebody";
}

bool isStillMade(Call& call, const Value& lot)
{
    return call.world.knows(Reward::read(lot["item"].toString()).id);
}

// "5 x Moon Ore"
QString titleOf(Call& call, const Value& lot)
{
    if (!isStillMade(call, lot))
        return "something that is no longer made";
    const Reward item = Reward::read(lot["item"].toString());
    const QString name = call.world.table("library")[item.id]["name"].toString();
    return item.amount == 1 ? name : QString::number(item.amount) + " x " + name;
}

qint64 leastBid(const Value& lot)
{
    return lot.has("bidder") ? lot["bid"].toInt64() + lot["step"].toInt64() : lot["first"].toInt64();
}

// When somebody comes by, and how far they would go: [time, villager, limit], the earliest first.
Value planVisits(Call& call, const std::vector<Villager>& bidders, qint64 opens, qint64 ends, qint64 worth)
{
    const Value rules = call.world.rules("auction")["villagers"];
    std::vector<Value> visits;
    for (const Villager& bidder : bidders) {
        const int percent = call.dice.bounded(rules["limits"][0].toInt(), rules["limits"][1].toInt() + 1);
        for (int visit = 0; visit < rules["visits"].toInt(); ++visit) {
            const double beforeEnd = std::pow(call.dice.generateDouble(), 2); // of the whole time; mostly it is short
            visits.push_back({ends - qint64(beforeEnd * double(ends - opens)), bidder.id, worth * percent / 100});
        }
    }
    std::ranges::stable_sort(visits, {}, [](const Value& visit) { return visit[0].toInt64(); });
    return Value::list(visits);
}

Value openLot(Call& call, int raft)
{
    const Value rules = call.world.rules("auction"), row = rules["rafts"][raft];
    const QDate today = call.now.date();
    const qint64 day = today.toJulianDay(), opens = call.startOf(today).toSecsSinceEpoch();
    const QTime time = QTime::fromString(rules["ends"][int((day + raft) % rules["ends"].size())].toString(), "HH:mm");
    const qint64 ends = QDateTime(today, time, call.now.timeZone()).toSecsSinceEpoch();
    const auto [item, worth] = row["lots"].fields()[size_t((day + raft) % row["lots"].size())];

    std::vector<Villager> near = villagersNear(call, row["level"].toInt(), rules["villagers"]["near"].toInt());
    std::ranges::shuffle(near, call.dice);
    const int seller = near.back().id;
    near.resize(std::min(near.size() - 1, size_t(rules["villagers"]["bidders"].toInt())));
    return Value::record({{"id", day * 10 + raft},
                          {"item", item},
                          {"seller", seller},
                          {"opens", opens},
                          {"ends", ends},
                          {"first", worth.toInt64() * rules["firstBid"].toInt() / 100},
                          {"step", worth.toInt64() * rules["step"].toInt() / 100},
                          {"visits", planVisits(call, near, opens, ends, worth.toInt64())}});
}

QString heldGold(const Value& lot)
{
    return "gold_" + lot["bid"].toString();
}

// The letter says why: `who` has "outbid" them, or has "withdrawn" the lot, or what `who` put up has "vanished".
void payBack(Call& call, const Value& lot, const char* reason, const Value& who)
{
    if (!call.hasCharacter(lot["bidder"]))
        return;
    Player bidder = call.character(lot["bidder"]);
    if (bidder.isVillager())
        return;
    bidder.refund(heldGold(lot));
    const Value letter = call.world.rules("auction")["letters"][reason];
    mail::send(call, bidder.id,
               {letter["sender"].toString(), letter["title"].toString(),
                letter["body"].toString().arg(nameOf(call, who), titleOf(call, lot)), heldGold(lot),
                mail::Type::Receipt, Value::record({{"lot", lot["id"]}})});
}

void takeTheLead(Call& call, Value lot, int bidder, qint64 bid)
{
    payBack(call, lot, "outbid", bidder);
    lot.set("bidder", bidder).set("bid", bid);
}

void handOver(Call& call, Value lot)
{
    lot.set("closed", true);
    if (!call.hasCharacter(lot["bidder"]) || call.character(lot["bidder"]).isVillager())
        return;
    const Value letter = call.world.rules("auction")["letters"]["won"];
    mail::send(call, lot["bidder"].toInt(),
               {.sender = nameOf(call, lot["seller"]),
                .title = letter["title"].toString(),
                .body = letter["body"].toString().arg(lot["bid"].toString(), titleOf(call, lot)),
                .rewards = lot["item"],
                .about = Value::record({{"instead", heldGold(lot)}})});
}

// One that has been handed over stays so, even if the clock is put back.
bool hasEnded(const Call& call, const Value& lot)
{
    return lot["closed"].toBool() || lot["ends"].toInt64() <= call.now.toSecsSinceEpoch();
}

void withdraw(Call& call, Value lot, const char* reason)
{
    payBack(call, lot, reason, lot["seller"]);
    lot.set("closed", true).remove("bidder");
}

void settle(Call& call, Value lot)
{
    if (lot["closed"].toBool())
        return;
    if (isAhead(call, lot["opens"]))
        return withdraw(call, lot, "withdrawn"); // nobody's gold is held until then
    if (!isStillMade(call, lot))
        return withdraw(call, lot, "vanished"); // an update has dropped it
    int seen = lot["seen"].toInt();
    for (; seen < lot["visits"].size(); ++seen) {
        const Value visit = lot["visits"][seen];
        if (visit[0].toInt64() > call.now.toSecsSinceEpoch())
            break;
        if (lot["bidder"] != visit[1] && leastBid(lot) <= visit[2].toInt64())
            takeTheLead(call, lot, visit[1].toInt(), leastBid(lot));
    }
    if (seen != lot["seen"].toInt())
        lot.set("seen", seen);
    if (hasEnded(call, lot))
        handOver(call, lot);
}

// What the villagers have bid by now: pays back whoever they outbid, and sends off the lots whose candle has gone out.
void settleAuction(Call& call)
{
    for (const Value& lot : auction(call)["lots"])
        settle(call, lot);
}

// The old lots stay for as long as one of them is open, as it may be after the clock was put back by some hours.
Value lotsOfToday(Call& call)
{
    settleAuction(call);
    const QString today = call.now.date().toString(Qt::ISODate);
    const auto isClosed = [](const Value& lot) { return lot["closed"].toBool(); };
    if (auction(call)["date"] != today && std::ranges::all_of(auction(call)["lots"], isClosed)) {
        Value lots = Value::list();
        for (int raft = 0; raft < call.world.rules("auction")["rafts"].size(); ++raft)
            lots.push(openLot(call, raft));
        auction(call).set("date", today).set("lots", lots);
        settleAuction(call);
    }
    return auction(call)["lots"];
}

// The label under which the game's art shows it.
QString standingOf(const Call& call, const Player& player, const Value& lot)
{
    const bool leads = lot["bidder"] == player.id, hasBid = lot["players"].contains(player.id);
    if (hasEnded(call, lot))
        return leads ? "won" : "gone";
    return leads ? "leads" : hasBid ? "outbid" : "open";
}

Value reply(Call& call, const Player& player, const Value& lots)
{
    Value shown = Value::list();
    for (const Value& lot : lots) {
        if (!isStillMade(call, lot))
            continue;
        const qint64 left = hasEnded(call, lot) ? 0 : lot["ends"].toInt64() - call.now.toSecsSinceEpoch();
        Value record = Value::record({{"id", lot["id"]},
                                      {"item", lot["item"]},
                                      {"seller", nameOf(call, lot["seller"])},
                                      {"standing", standingOf(call, player, lot)},
                                      {"least", leastBid(lot)},
                                      {"step", lot["step"]},
                                      {"seconds_left", left},
                                      {"seconds", lot["ends"].toInt64() - lot["opens"].toInt64()}});
        if (call.hasCharacter(lot["bidder"]))
            record.set("bid", lot["bid"])
                .set("bidder", nameOf(call, lot["bidder"]))
                .set("head", headOf(call.character(lot["bidder"])));
        shown.push(record);
    }
    return success({{"lots", shown},
                    {"seconds_to_next", call.now.secsTo(call.startOf(call.now.date().addDays(1)))},
                    {"gold", player.amountOf("gold")}});
}

Value getLots(Player& player, Call& call)
{
    return reply(call, player, lotsOfToday(call));
}

// [.., lot, gold]
Value bid(Player& player, Call& call)
{
    const Value lots = lotsOfToday(call);
    const auto found = std::ranges::find(lots, call[2], [](const Value& lot) { return lot["id"]; });
    require(found != lots.end() && !hasEnded(call, *found), "Too late: the candle has gone out.");

    Value lot = *found;
    const qint64 amount = call[3].toInt64(), least = leastBid(lot);
    const bool leads = lot["bidder"] == player.id;
    if (amount < least)
        refuse((leads               ? "Your bid leads already. To raise it, offer at least "
                : lot.has("bidder") ? nameOf(call, lot["bidder"]) + " was faster. Offer at least "
                                    : QString("Offer at least ")) +
               QString::number(least) + " gold.");

    if (leads)
        player.refund(heldGold(lot));
    player.pay("gold_" + QString::number(amount));
    if (leads)
        lot.set("bid", amount);
    else
        takeTheLead(call, lot, player.id, amount);
    if (!lot["players"].contains(player.id))
        lot.set("players", lot["players"].orElse(Value::list()).push(player.id));
    // Their letter about an earlier bid is out of date.
    call.store.query("DELETE FROM mails WHERE character = ? AND json_extract(about, '$.lot') = ?",
                     {player.id, lot["id"]});
    return reply(call, player, lots);
}

const Service service("Auction", {{"getLots", getLots}, {"bid", bid}});
const Settlement soldLots("auction", settleAuction);

} // namespace
} // namespace server
