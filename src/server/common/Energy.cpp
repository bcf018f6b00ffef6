/*
 * Keeps an amount that is spent at once and comes back by the clock. The constructor first credits
 * the periods that have passed since the saved moment, so every later call works with the present
 * amount. Spending, restoring and refilling all change it through `add`, which also decides when a
 * new wait begins.
 */
#include "server/common/Energy.h"

#include "server/Refusal.h"

namespace server {

// A period of at least one second rules out a division by zero. On the clock, with 1800 seconds
// and a `now` of 4000, the wait began at 3600.
Energy::Energy(Player& player, const Call& call, const QString& name, const Value& rule)
    : most(rule["most"].toInt()), player(player), name(name), now(call.now.toSecsSinceEpoch()),
      period(std::max<qint64>(1, rule["everySeconds"].toInt64())),
      beginning(rule["onTheClock"].toBool() ? now - now % period : now), store(player.notes("energy")[name])
{
    if (!store.isRecord()) {
        store = Value::record({{"amount", most}, {"since", beginning}});
        player.notes("energy").set(name, store);
    }
    if (isFull())
        return;
    // A clock that was set back brings nothing, and takes nothing.
    const qint64 since = std::min(beginning, store["since"].toInt64());
    const qint64 periods = (now - since) / period;
    restore(int(std::min<qint64>(most, periods * rule["gain"].toInt())));
    // Only whole periods are used up: 4000 seconds at 1800 each bring two gains and move `since`
    // by 3600, so the other 400 still count.
    store.set("since", since + periods * period);
}

SpentEnergy Energy::spend(int count, const QString& refusal, int status)
{
    require(count >= 0 && count <= amount(), refusal, status);
    add(-count);
    return {name, count};
}

int Energy::restore(int count)
{
    const int restored = std::max(0, std::min(count, most - amount()));
    add(restored);
    return restored;
}

void Energy::add(int count)
{
    // While it was full, `since` stood still. Without a new beginning, that idle time would bring
    // back at once what is being spent.
    if (isFull())
        store.set("since", beginning);
    store.set("amount", amount() + count);
}

void Energy::refill(const Value& price, const QString& refusalWhenFull)
{
    require(!isFull(), refusalWhenFull);
    player.pay(price);
    restore(most);
}

void giveBack(Player& player, const SpentEnergy& spent)
{
    if (spent.amount == 0)
        return;
    Value store = player.notes("energy")[spent.name];
    store.set("amount", store["amount"].toInt() + spent.amount);
}

} // namespace server
