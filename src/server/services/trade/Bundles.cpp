// What is sold by the bundle, for tokens: the week's deals, costumes and food.
#include "server/Service.h"
#include "server/common/Wares.h"

#include <QLocale>

namespace server::bundleService {
namespace {

// Of a record with `price` in tokens and `items`.
Value sell(Player& player, Call& call, const Value& bundle)
{
    player.pay("tokens_" + bundle["price"].toString());
    return success({{"rewards", handOverBundle(call, player, bundle["items"])}});
}

Value dealsOfTheWeek(Call& call)
{
    const Value rules = call.world.rules("deals");
    const QDate sunday = call.now.date().addDays(Qt::Sunday - call.now.date().dayOfWeek());
    const QString end = "Until " + QLocale::c().toString(sunday, "d MMMM");
    const int eachWeek = rules["eachWeek"].toInt();

    Value deals = Value::list();
    for (const Value& deal : rules["standing"])
        deals.push(deal.copy().set("end", "Always in stock"));
    for (int place = 0; place < eachWeek; ++place) {
        const int index = int((sunday.toJulianDay() / 7 * eachWeek + place) % rules["rotating"].size());
        deals.push(rules["rotating"][index].copy().set("end", end));
    }
    return deals;
}

Value getDeals(Player&, Call& call)
{
    return success({{"deals", dealsOfTheWeek(call)}});
}

// [.., deal]
Value buyDeal(Player& player, Call& call)
{
    for (const Value& deal : dealsOfTheWeek(call))
        if (deal["id"].toInt() == call[2].toInt())
            return sell(player, call, deal);
    refuse("That deal has ended.");
}

Value getCostumes(Player&, Call& call)
{
    return success({{"packages", call.world.rules("costumes")["packages"]}});
}

// [.., key]
Value buyCostume(Player& player, Call& call)
{
    const Value costume = call.world.rules("costumes")["packages"][call[2].toString()];
    require(costume.isRecord(), "There is no such costume.");
    return sell(player, call, costume);
}

// Food keeps, so one needn't be in a clan yet to lay some in.
Value buyFood(Player& player, Call& call)
{
    const Value rules = call.world.rules("shops");
    const Value bundle = rules["foodBundles"][call[0].toString()];
    require(bundle.isRecord(), "There is no such bundle.", 404);
    player.pay("tokens_" + bundle["price"].toString());
    player.grant(rules["food"].toString() + u':' + bundle["qty"].toString());
    return bundle;
}

const Service deals("SpecialDeals", {{"getDeals", getDeals}, {"buy", buyDeal}});
const Service costumes("ExoticPackage", {{"get", getCostumes}, {"buy", buyCostume}});
const WebService food("/clan", {{"/player/buy-onigiri/*", buyFood}});

} // namespace
} // namespace server::bundleService
