// A duel a day against whoever wears the Kage's hat. The numbers are in world/rules/kage.json.
#include "server/Service.h"
#include "server/common/Battle.h"
#include "server/common/Spoils.h"

namespace server::kageService {
namespace {

const QString duel = "kage"; // its battles' mode, and the run of the day

// The strongest of the player's own rank. Every rank but the last has two numbers.
Value kageOf(const Player& player, Call& call)
{
    return call.world.rules("kage")["kages"][(player.rank() - 1) / 2];
}

QStringList prizeOf(const Player& player, Call& call)
{
    return missionsPay(call.world, player.level(), call.world.rules("kage")["pays"])
           << kageOf(player, call)["gives"].toString();
}

// Sometimes the Kage forgets to ask for it back.
QStringList forgottenHat(const Player& player, Call& call)
{
    const Value rules = call.world.rules("kage");
    const QString hat = player.gendered(rules["hat"].toString());
    const bool isForgotten = call.dice.bounded(100) < rules["hatChance"].toInt();
    return isForgotten && player.amountOf(hat) == 0 ? QStringList{hat} : QStringList();
}

QString standingOf(Player& player)
{
    if (runsToday(player, duel) == 0)
        return "waiting";
    return player.today()["beat_kage"].toBool() ? "won" : "lost";
}

Value getData(Player& player, Call& call)
{
    cancelUnenteredBattle(player, duel);
    const Value rules = call.world.rules("kage");
    return success({{"kage", kageOf(player, call)},
                    {"level", rules["level"]},
                    {"standing", standingOf(player)},
                    {"prize", prizeOf(player, call)},
                    {"hat", rules["hat"]},
                    {"next_in", call.now.secsTo(call.startOf(call.now.date().addDays(1)))}});
}

Value startBattle(Player& player, Call& call)
{
    const Value level = call.world.rules("kage")["level"];
    require(player.level() >= level.toInt(), "The Kage duels from level " + level.toString() + ".");
    cancelUnenteredBattle(player, duel);
    require(runsToday(player, duel) == 0, "You have had today's duel. Come back tomorrow!");
    const Value terms = Value::record({{"prize", prizeOf(player, call)}});
    return success({{"code", openBattle(player, call, {.mode = duel, .terms = terms, .run = duel})}});
}

// [character id, Kage, code, total damage, digest, report, session key]
Value finishBattle(Player& player, Call& call)
{
    return settleBattle(player, {duel, call[2], call[4], call[5]}, [&](const Value& battle) {
        const bool isTodays = runsToday(player, duel) > 0; // one that ends after midnight was yesterday's
        if (isTodays)
            player.today().set("beat_kage", true);
        const QStringList hat = forgottenHat(player, call);
        Value reply = victoryAlone(player, call, battle["terms"]["prize"].toStringList() + hat);
        return reply.set("headline", !hat.isEmpty() ? "The hat is yours!"
                                     : isTodays     ? "Kage until midnight!"
                                                    : "Well fought!");
    });
}

const Service service("KageEvent",
                      {{"getData", getData}, {"startBattle", startBattle}, {"finishBattle", finishBattle, keyAt(6)}});

} // namespace
} // namespace server::kageService
