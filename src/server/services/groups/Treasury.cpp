// The treasury, and what it buys.
#include "platform/data/Counted.h"
#include "server/Reward.h"
#include "server/common/Marks.h"
#include "server/common/Season.h"
#include "server/services/groups/Rules.h"

namespace server {

using namespace groups;

namespace {

constexpr int longestAnnouncement = 2000;

// The treasury stores gold under a plural key, unlike the currency's own id, while tokens go by
// the same word in both.
const char* fundOf(const QString& currency)
{
    return currency == "gold" ? "golds" : "tokens";
}

} // namespace

// The try block spans the whole body. A refusal from pay() is raised again with the same sentence
// but with the status Unpaid, so callers needn't set it themselves.
void charge(Player& player, const Value& price)
try {
    player.pay(price);
} catch (const Refusal& refusal) {
    refuse(refusal.sentence, Unpaid);
}

// toLongLong() gives 0 for text that isn't a whole number or doesn't fit 64 bits, so one range
// check refuses those together with zero and negative amounts.
qint64 positiveAmount(const Value& amount)
{
    const qint64 number = amount.toString().toLongLong();
    require(number > 0 && number <= Reward::most, "The amount must be a whole number above 0.", BadInput);
    return number;
}

void Group::donate(Player& member, const QString& currency, const Value& amount)
{
    const qint64 sum = positiveAmount(amount);
    // The member pays before the fund grows, so a refused payment adds nothing to it. A gift of
    // 500 gold is charged as "gold_500".
    charge(member, currency + u'_' + QString::number(sum));
    state.set(fundOf(currency), state[fundOf(currency)].toInt64() + sum);
    const char* donated = currency == "gold" ? "gold_donated" : "token_donated";
    // The member's own total is kept apart from the fund, and spend() leaves it alone.
    membership(member).set(donated, membership(member)[donated].toInt64() + sum);
    log(nameOf(member) + " donated " + (currency == "gold" ? QString::number(sum) + " gold" : counted(sum, "token")) +
        '.');
}

void Group::spend(const Value& price)
{
    // The fund is read afresh for each entry, so entries in the same currency add up. With 300
    // gold, a price of 200 and 150 passes the first and is refused at the second, which would
    // leave -50.
    for (const QString& entry : entriesOf(price)) {
        const Reward cost = Reward::read(entry);
        const qint64 left = state[fundOf(cost.id)].toInt64() - cost.amount;
        require(left >= 0, "Your " + word() + " doesn't have enough " + cost.id + ".", Unpaid);
        state.set(fundOf(cost.id), left);
    }
}

void Group::upgradeBuilding(const Player& actor, const QString& field)
{
    requireRight(actor, Right::Build);
    const Value building = buildingsOf(*call, kind)[field];
    require(building.isRecord(), "There is no such building.", NotThere);
    const int level = state["buildings"][field].toInt();
    // prices[level] is the cost of going from level to level + 1, so the number of prices is the
    // highest level. With three prices, level 2 pays prices[2] and becomes 3, and level 3 is
    // refused.
    require(level < building["prices"].size(), "This building is at its highest level.", NotAllowed);
    requireTold(actor, field, level, "Somebody else has raised this building meanwhile.");
    spend(building["prices"][level]);
    // What has returned so far has returned at the old rate.
    for (Player& member : members())
        stamina(member);
    state["buildings"].set(field, level + 1);
    log(QString("%1 raised the %2 to level %3.").arg(nameOf(actor), building["name"].toString()).arg(level + 1));
}

int Group::enlarge(const Player& actor)
{
    requireRight(actor, Right::Enlarge);
    const Value rule = rules()["members"];
    // The last step may be a short one: 40 places with a step of 5 and a most of 42 give 42. From
    // 42 the result is 42 again, which the next check refuses.
    const int cap = std::min(state["max_members"].toInt() + rule["step"].toInt(), rule["most"].toInt());
    require(cap > state["max_members"].toInt(), "Your " + word() + " is as large as it can be.", NotAllowed);
    requireTold(actor, "places", state["max_members"], "Somebody else has made room meanwhile.");
    // The price follows the whole new size, not the places added: a cap of 25 at 2 tokens a place
    // costs 50.
    spend("tokens_" + QString::number(cap * rule["tokensPerPlace"].toInt()));
    state.set("max_members", cap);
    membership(actor)["told"].set("places", cap); // as the answer does
    log(QString("%1 made room for %2 members.").arg(nameOf(actor)).arg(cap));
    return cap;
}

void Group::rename(const Player& actor, const QString& newName)
{
    requireRight(actor, Right::Rename);
    const Value rule = rules()["rename"];
    const QDate today = call->now.date();
    // With closedDays at 3, renaming is refused when the last day is 3 days off and allowed when
    // it is 4 days off.
    require(today.daysTo(Season(*call).lastDay) > rule["closedDays"].toInt(),
            "Renaming is closed until the next season begins.", NotAllowed);
    const QDate renamed = QDate::fromString(state["renamed"].toString(), Qt::ISODate);
    const QDate allowed = renamed.addDays(rule["cooldownDays"].toInt());
    // A group without a readable date of renaming has no wait, and neither has one whose date lies
    // ahead of the clock, which would otherwise block it for too long.
    require(!renamed.isValid() || today >= allowed || isAhead(*call, renamed),
            "Your " + word() + " can be renamed again on " + allowed.toString(Qt::ISODate) + ".", NotAllowed);
    // The name is checked before the price is spent, so a name that is refused costs nothing.
    checkName(*call, kind, newName.simplified());
    spend(rule["price"]);
    // Logged before the state takes the new name, so that name() can still give the old one.
    log(nameOf(actor) + " renamed " + name() + " to " + newName.simplified() + ".");
    state.set("name", newName.simplified()).set("renamed", today.toString(Qt::ISODate));
}

void Group::announce(const Player& actor, const QString& text)
{
    requireRight(actor, Right::Announce);
    // size() counts UTF-16 units, so a character outside the basic plane, such as most emoji,
    // counts as two. An empty text passes and clears the announcement.
    require(text.size() <= longestAnnouncement,
            QString("An announcement has at most %1 characters.").arg(longestAnnouncement), BadInput);
    state.set("announcement", text);
}

} // namespace server
