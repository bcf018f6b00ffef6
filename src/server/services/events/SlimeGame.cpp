// The slime game of the winter festival: its hearts, and prizes by the score. The numbers are in
// world/rules/slime-game.json.
#include "platform/data/Bytes.h"
#include "server/Service.h"
#include "server/common/Energy.h"

#include <QUuid>

namespace server::slimeGameService {
namespace {

Energy heartsOf(Player& player, Call& call)
{
    return {player, call, "slime_game", call.world.rules("slime-game")["energy"]};
}

Value prizesFor(int score, const Value& ranks)
{
    Value prizes = Value::list();
    for (const Value& rank : ranks)
        if (score >= rank["from"].toInt())
            prizes = rank["rewards"];
    return prizes;
}

Value getMinigameData(Player& player, Call& call)
{
    return success({{"energy", heartsOf(player, call).amount()}});
}

Value refillMinigameEnergy(Player& player, Call& call)
{
    Energy hearts = heartsOf(player, call);
    hearts.refill(call.world.rules("slime-game")["refill"], "Your energy is full already.");
    return success({{"energy", hearts.amount()}});
}

// The heart is taken with the prizes, so a game whose finish never arrives costs nothing.
Value startMinigame(Player& player, Call& call)
{
    require(heartsOf(player, call).amount() > 0, "You have no energy left.");
    const QString code = QUuid::createUuid().toString(QUuid::Id128).left(10);
    player.notes("slime_game").set("code", code).set("started", call.now.toSecsSinceEpoch());
    return success({{"code", code}});
}

// [.., score, digest]
Value finishMinigame(Player& player, Call& call)
{
    const Value rules = call.world.rules("slime-game");
    Value game = player.notes("slime_game");
    require(game.has("code"), "No game is being played.");
    const QStringList proof{call[0].toString(), call[1].toString(), call[2].toString(), game["code"].toString()};
    requireIntact(call[3].toString() == bytes::sha256(proof.join(u'|').toUtf8()));
    require(call.now.toSecsSinceEpoch() - game["started"].toInt64() >= rules["leastSeconds"].toInt(),
            "The game isn't over yet.");
    const int score = call[2].toInt();
    require(score >= 0 && score <= rules["highestScore"].toInt(), "Nobody has that many fingers.");
    game.remove("code");

    Energy hearts = heartsOf(player, call);
    hearts.spend(1, "You have no energy left.");
    return success({{"rewards", player.grant(prizesFor(score, rules["ranks"]))}, {"current_energy", hearts.amount()}});
}

const Service service("ChristmasEvent2025", {{"getMinigameData", getMinigameData},
                                             {"refillMinigameEnergy", refillMinigameEnergy},
                                             {"startMinigame", startMinigame},
                                             {"finishMinigame", finishMinigame}});

} // namespace
} // namespace server::slimeGameService
