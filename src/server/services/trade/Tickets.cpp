// The ticket exchange: money or materials by the ticket, the month's pet, or a box of dragon jewels.
#include "platform/data/Counted.h"
#include "server/Service.h"
#include "server/services/training/OwnedPets.h"

namespace server::ticketService {
namespace {

const QStringList exchangedCurrencies{"tokens", "gold", "tp", "ss", "prestige", "merit", "pvp_points"};

Value petOfTheMonth(Call& call)
{
    const QDate today = call.now.date();
    const Value pets = call.world.rules("tickets")["pets"];
    return pets[(today.year() * 12 + today.month()) % pets.size()];
}

Value exchangesOnOffer(Call& call)
{
    const Value rules = call.world.rules("tickets");
    const QDate today = call.now.date();
    const int daysLeft = today.daysInMonth() - today.day() + 1;
    const Value exchanges = rules["exchanges"].copy();
    for (Value exchange : exchanges)
        if (exchange["code"] == "pet")
            exchange.set("swf", petOfTheMonth(call)).set("expiry", counted(daysLeft, "day"));
    return exchanges;
}

// The month may end while the player looks at its pet, which is then still theirs to have.
Value getData(Player& player, Call& call)
{
    player.notes("tickets").set("pet", petOfTheMonth(call));
    const QString ticket = call.world.rules("tickets")["ticket"].toString();
    return success({{"exchanges", exchangesOnOffer(call)}, {"tickets", player.amountOf(ticket)}});
}

QStringList jewelsOf(Call& call, const QString& box, int each)
{
    const Value range = call.world.rules("tickets")["jewels"][box];
    require(range.isList(), "Choose a colour first.");
    QStringList jewels;
    for (int number = range[0].toInt(); number <= range[1].toInt(); ++number)
        jewels << QString("material_%1:%2").arg(number).arg(each);
    return jewels;
}

QStringList rewardsOf(Player& player, Call& call, const Value& exchange, int tickets, const QString& box)
{
    const QString code = exchange["code"].toString();
    if (code == "pet" || code == "dragon_ball") {
        require(tickets == 1, "That is exchanged one ticket at a time.");
        if (code == "dragon_ball")
            return jewelsOf(call, box, exchange["qty"].toInt());
        const QString pet = player.notes("tickets")["pet"].orElse(exchange["swf"]).toString();
        checkMaster(call, player, call.world.table("pet")[pet]);
        return {pet};
    }
    const QString amount = QString::number(exchange["qty"].toInt64() * tickets);
    return {exchangedCurrencies.contains(code) ? code.section(u'_', 0, 0) + u'_' + amount : code + u':' + amount};
}

// All that an exchange can change by the ticket, as it now stands.
Value balancesOf(const Player& player, const QString& ticket, const Value& exchanges)
{
    Value currencies = Value::record(), materials = Value::record({{ticket, player.amountOf(ticket)}});
    for (const QString& currency : exchangedCurrencies)
        currencies.set(currency, player.amountOf(currency));
    for (const Value& exchange : exchanges)
        if (const QString code = exchange["code"].toString(); code.startsWith("material_"))
            materials.set(code, player.amountOf(code));
    return success({{"materials", materials}, {"currencies", currencies}});
}

// [.., code, tickets, box of jewels]
Value exchange(Player& player, Call& call)
{
    const QString ticket = call.world.rules("tickets")["ticket"].toString();
    const Value exchanges = exchangesOnOffer(call);
    const auto chosen = std::ranges::find_if(exchanges, [&](const Value& each) { return each["code"] == call[2]; });
    const int tickets = call[3].toInt();
    require(chosen != exchanges.end(), "Tickets can't be exchanged for that.");
    require(tickets >= 1, "It takes at least one ticket.");
    player.pay(ticket + u':' + QString::number(tickets));
    player.grant(rewardsOf(player, call, *chosen, tickets, call[4].toString()));
    return balancesOf(player, ticket, exchanges);
}

const Service service("RedeemTicket", {{"getData", getData}, {"exchange", exchange}});

} // namespace
} // namespace server::ticketService
