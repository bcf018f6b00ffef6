/*
 * Follows a character's one open battle, kept as "battle" in the player's state, from its start to
 * its end. `openBattle` takes the price and records the terms; `settleBattle` checks the finish,
 * lets the mode pay and keeps the reply for a repeated request. `cancelBattle` gives back what the
 * record says was spent, while `abandonBattle` only drops it. The rest counts runs and wins, hands
 * out rewards and tracks the items used.
 */
#include "server/common/Battle.h"

#include "platform/data/Integrity.h"
#include "server/Reward.h"
#include "server/Service.h"
#include "server/Sessions.h"
#include "server/common/Milestones.h"

#include <algorithm>

namespace server {
namespace {

constexpr int battleCodeLength = 10;
constexpr int longestBattleCode = 64; // of those that the game chooses

bool isBattleOf(const BattleFinish& finish, const Value& battle)
{
    return battle["mode"] == finish.mode && battle["code"] == finish.code.toString();
}

// A pet rises by its master's curve, and never above its master. There its experience stops at the full bar.
void trainPet(Player& player, Call& call, qint64 mastersExperience)
{
    Value pet = player.petAtSide();
    if (pet.isEmpty())
        return;
    const Value marks = call.world.rules("levels")["experience"];
    int level = pet["pet_level"].toInt();
    qint64 experience =
        pet["pet_xp"].toInt64() + mastersExperience * call.world.rules("battle")["petExperiencePercent"].toInt() / 100;
    // `marks[level - 1]` is what it takes to leave a level. With 40 points at level 3, a gain of
    // 100 and a mark of 120, the pet reaches level 4 and keeps 20, if its master is at least level
    // 4.
    for (; level < player.level() && experience >= marks[level - 1].toInt64(); ++level)
        experience -= marks[level - 1].toInt64();
    pet.set("pet_level", level).set("pet_xp", std::min(experience, marks[level - 1].toInt64()));
}

} // namespace

int runsToday(Player& player, const QString& run)
{
    return player.today()["runs"][run].toInt();
}

void countRun(Player& player, const QString& run, int change)
{
    // Never falls below zero. "runs" is set back into the day's record because the first run of a
    // day finds none there.
    if (!run.isEmpty())
        player.today().set("runs", player.today()["runs"].set(run, std::max(0, runsToday(player, run) + change)));
}

QString openBattle(Player& player, Call& call, const BattleStart& start)
{
    require(start.code.size() <= longestBattleCode, "That is no code of a battle.", 400);
    // Given the open battle's own mode, this cancels it whatever the mode, unless it was entered.
    // It comes before the payment, so what is given back can help to pay the new price.
    cancelUnenteredBattle(player, player.state["battle"]["mode"].toString());
    player.pay(start.price);
    countRun(player, start.run, 1);
    player.state.remove("taken_in_match");
    const QString code = start.code.isEmpty() ? randomHex(battleCodeLength) : start.code;
    // Price, run, energy and day are kept for `cancelBattle`. An entered battle that is still open
    // is overwritten here and so is lost.
    player.state.set("battle", Value::record({{"mode", start.mode},
                                              {"code", code},
                                              {"terms", start.terms.orElse(Value::record()).copy()},
                                              {"price", start.price.orElse(Value::list()).copy()},
                                              {"run", start.run},
                                              {"energy", {start.energy.name, start.energy.amount}},
                                              {"day", player.today()["date"]},
                                              {"started", call.now.toSecsSinceEpoch()},
                                              {"used", Value::list()}}));
    return code;
}

void countWins(Player& player, const QString& mode, int wins)
{
    countWins(player, mode, wins, wins);
}

void countWins(Player& player, const QString& mode, int wins, int thisMonth)
{
    Value won = player.notes("battles_won");
    won.set(mode, won[mode].toInt() + wins);
    // The first seven characters of the date are the month: "2026-03-14" counts under "won in
    // 2026-03". With `wins` 5 and `thisMonth` 2, the mode gains five and the month two.
    Milestones(player, wonIn + player.today()["date"].toString().left(7), {}).advance(thisMonth);
}

Value settleBattle(Player& player, const BattleFinish& finish, const std::function<Value(const Value&)>& pay)
{
    requireIntact(finish.digest == battleDigest(player.id, finish.code, finish.report));
    const Value battle = player.state["battle"];
    // Only the last settled battle is kept, so a repeated finish of an older one is refused.
    if (!isBattleOf(finish, battle)) {
        const Value settled = player.state["settled_battle"];
        require(isBattleOf(finish, settled), "That battle is over.");
        return settled["reply"];
    }
    // `battle` still holds the record for `pay`, although the state has let go of it.
    player.state.remove("battle");
    const Value reply = pay(battle);
    if (finish.countsAsWon)
        countWins(player, finish.mode, 1);
    // The reply is copied, so that what the caller does to it later can't change what a repeat
    // gets.
    player.state.set("settled_battle",
                     Value::record({{"mode", finish.mode}, {"code", battle["code"]}, {"reply", reply.copy()}}));
    return reply;
}

bool riseInLevel(Player& player)
{
    const int levelBefore = player.level();
    while (player.levelUp()) {
    }
    return player.level() > levelBefore;
}

Value victoryAlone(Player& player, Call& call, const Value& rewards)
{
    qint64 experience = 0;
    qint64 gold = 0;
    QStringList rest;
    // Counts what `grant` answers, not what was asked for. From xp:50, gold:20 and material_509:2
    // the result is "50", "20" and a list with the material.
    for (const QString& entry : player.grant(rewards)) {
        const Reward reward = Reward::read(entry);
        if (reward.id == "xp")
            experience += reward.amount;
        else if (reward.id == "gold")
            gold += reward.amount;
        else if (reward.amount > 0)
            rest << entry;
    }
    // The master rises first, because the new level is the pet's limit. The reply then shows the
    // experience and level that remain after the rise.
    const bool hasRisen = riseInLevel(player);
    trainPet(player, call, experience);
    return success({{"xp", player.amountOf("xp")},
                    {"level", player.level()},
                    {"level_up", hasRisen},
                    {"result", {QString::number(experience), QString::number(gold), rest}}});
}

Value victory(Player& player, Call& call, const Value& rewards)
{
    player.state.set("recruits", Value::list());
    return victoryAlone(player, call, rewards);
}

void cancelBattle(Player& player, const Value& code)
{
    const Value battle = player.state["battle"];
    // Once the battle is removed the code no longer matches, so a second cancel gives nothing
    // back.
    if (!battle.isRecord() || battle["code"] != code.toString())
        return;
    player.state.remove("battle");
    player.refund(battle["price"]);
    player.state.set("cancelled_battle", battle["code"]);
    giveBack(player, {battle["energy"][0].toString(), battle["energy"][1].toInt()});
    // A run from an earlier day isn't in today's count, so taking it off would grant one too many.
    if (battle["day"] == player.today()["date"])
        countRun(player, battle["run"].toString(), -1);
}

void cancelUnenteredBattle(Player& player, const QString& mode)
{
    if (const Value battle = player.state["battle"]; battle["mode"] == mode && !battle["entered"].toBool())
        cancelBattle(player, battle["code"]);
}

bool wasCancelled(const Player& player, const Value& code)
{
    // Without the check for text, a missing code might match when no battle was ever cancelled.
    return code.isText() && player.state["cancelled_battle"] == code;
}

void noteBattleEntered(Player& player)
{
    if (Value battle = player.state["battle"]; battle.isRecord())
        battle.set("entered", true);
}

void noteItemUsed(Player& player, const QString& item)
{
    if (Value used = player.state["battle"]["used"]; used.isList())
        used.push(item);
}

void abandonBattle(Player& player)
{
    player.state.remove("battle");
}

void takeItemInMatch(Player& player, const QString& item)
{
    player.pay(item);
    player.state.set("taken_in_match", player.state["taken_in_match"].orElse(Value::list()).push(item));
}

bool wasTakenInMatch(Player& player, const QString& item)
{
    Value taken = player.state["taken_in_match"];
    const auto place = std::ranges::find(taken, Value(item));
    if (place == taken.end())
        return false;
    // Removes one entry from the stored list itself: after a, b, a the first report of a leaves b,
    // a, and one more report of a is still accepted.
    taken.removeAt(int(place - taken.begin()));
    return true;
}

QString enemyStatText(World& world, const QStringList& enemies)
{
    QStringList texts;
    for (const QString& id : enemies) {
        const Value enemy = world.table("enemy")[id];
        // All three are filled in at once, so a percent sign in an id isn't taken for a
        // placeholder. An enemy without values gets 0 for both.
        texts << QString("id:%1|hp:%2|agility:%3")
                     .arg(id, enemy["hp"].orElse(0).toString(), enemy["agility"].orElse(0).toString());
    }
    return texts.join(u'#');
}

} // namespace server
