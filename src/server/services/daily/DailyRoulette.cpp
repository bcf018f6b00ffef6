// One spin a day, whose prize grows with the days in a row. The numbers are in world/rules/roulette.json.
#include "server/Reward.h"
#include "server/Service.h"
#include "server/common/Chance.h"

namespace server::dailyRouletteService {
namespace {

// The row lasts until a whole day has passed without a spin.
int daysInARow(Player& player, const Call& call)
{
    const Value row = player.notes("roulette");
    const QDate lastSpin = QDate::fromString(row["last_spin"].toString(), Qt::ISODate);
    return lastSpin.isValid() && lastSpin.daysTo(call.now.date()) <= 1 ? row["days"].toInt() : 0;
}

Value getData(Player& player, Call& call)
{
    return success({{"bonus", daysInARow(player, call)}, {"can_spin", int(!player.today()["spin"].toBool())}});
}

// Answers the new totals; `reward` counts the wheel's prizes from 1.
Value spin(Player& player, Call& call)
{
    player.oncePerDay("spin", "You can spin again tomorrow.");
    const Value rules = call.world.rules("roulette");
    const Value percents = rules["percentByDaysInARow"];
    const int bonus = std::min(daysInARow(player, call) + 1, percents.size());
    player.notes("roulette").set("last_spin", call.now.date().toString(Qt::ISODate)).set("days", bonus);

    const int index = drawByWeight(call, rules["prizes"]);
    const Reward prize = Reward::read(rules["prizes"][index]["prize"].toString());
    const qint64 amount = prize.amount * percents[bonus - 1].toInt() / 100;
    const QStringList granted = player.grant(prize.id + u'_' + QString::number(amount));
    const bool levelUp = player.levelUp();
    return success({{"reward", index + 1},
                    {"reward_string", granted.join(u',')},
                    {"bonus", bonus},
                    {"xp", player.amountOf("xp")},
                    {"gold", player.amountOf("gold")},
                    {"tokens", player.amountOf("tokens")},
                    {"level_up", levelUp}});
}

const Service service("DailyRoulette", {{"getData", getData}, {"spin", spin}});

} // namespace
} // namespace server::dailyRouletteService
