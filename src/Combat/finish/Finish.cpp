/*
 * Turns a fight that is over into a record of its own, and decides from that record what follows.
 * A loss comes first, then a kind's own next step, then a kind with nothing to report, and only
 * what is left is sent to the server. The request is put together from words that the battle's
 * kind supplies, and the awaited-prize screen stands until the reply comes. The reply's handler
 * holds a copy of the record, so it doesn't need the fight any more.
 */
#include "Combat/finish/Finish.h"

#include "Combat/finish/AwaitedPrize.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Storage/Character.h"
#include "app/Call.h"
#include "app/CatchUp.h"
#include "app/kit/BattleRewards.h"
#include "app/kit/Grants.h"
#include "platform/data/Integrity.h"
#include "platform/data/Json.h"

using combat::BattleVars;

namespace {

// The damage of hits and of effects, the team's size, the turns used, and the two counts of hits.
QString worldBossStatistics(const BattleOutcome& outcome)
{
    const int maxTurns = outcome.kind.MAX_TURNS.value_or(0);
    // Held between 0 and the total, so the share of the hits can't fall below 0. A total of 1000.7
    // with 300.5 from effects gives 700 and 300.
    const double ofEffects = std::max(std::min(outcome.wbEffect, outcome.totalDamage), 0.0);
    // With 20 turns allowed and 5 left, 15 were used. Without a limit the result is 0.
    const int turnsUsed = std::max(std::min(maxTurns - outcome.playerTurnsLeft, maxTurns), 0);
    return Value::list({std::floor(outcome.totalDamage - ofEffects), std::floor(ofEffects), int(outcome.team.size()),
                        turnsUsed, outcome.wbHits, outcome.wbAllHits})
        .toString();
}

QString reportOn(const BattleOutcome& outcome)
{
    // Whichever text is chosen here is also what the digest is made from.
    if (outcome.kind.worldBoss)
        return worldBossStatistics(outcome);
    return QString::fromUtf8(json::write(
        Value::record({{"turns", outcome.turns}, {"damage", outcome.totalDamage}, {"actions", outcome.actions}})));
}

// A number among the words stands for itself.
Value argumentsOf(const BattleOutcome& outcome)
{
    const player::BattleKind& kind = outcome.kind;
    const Report report(outcome);
    const QHash<QString, Value> words{{"id", Character.char_id},
                                      {"key", Character.sessionkey},
                                      {"code", kind.code},
                                      {"target", kind.target},
                                      {"damage", outcome.totalDamage},
                                      {"capturedAt", outcome.capturedAt},
                                      {"report", report.text},
                                      {"digest", report.digest},
                                      {"idAsText", Character.char_id.toString()},
                                      {"damageAsText", Value(outcome.totalDamage).toString()}};
    Value arguments = Value::list();
    // The order of the words is the order of the arguments: "id code 5 digest" gives the id, the
    // code, the number 5 and the digest. Words must be parted by exactly one space, and there must
    // be at least one. An empty word is neither a number nor known, and stops the program below.
    for (const QString& word : kind.arguments.split(' ')) {
        bool isNumber = false;
        const double number = word.toDouble(&isNumber);
        if (!isNumber && !words.contains(word))
            qFatal("No report of a battle has a \"%s\".", qPrintable(word));
        arguments.push(isNumber ? Value(number) : words[word]);
    }
    return arguments;
}

// A service with one door for all is told by a second word what is wanted of it.
Request finishOf(const BattleOutcome& outcome)
{
    const QStringList words = outcome.kind.finish.split(' ');
    const Value arguments = argumentsOf(outcome);
    // With a single word the arguments go as they are. With two, the second is put in front and
    // the arguments become a list within the list.
    return {words[0], words.size() > 1 ? Value::list({words[1], arguments}) : arguments};
}

void takePrize(Main& main, const BattleOutcome& outcome, const Value& reply)
{
    // Comes before the reply is judged, so the team goes home after a refusal, too.
    sendHome(main, outcome.team);
    // An empty reply isn't a refusal. It passes on to a reward of nothing, while a refusal shows
    // its message and ends here without one.
    if (!reply.isNone() && !isSuccess(reply)) {
        main.showMessage(reply["result"].orElse("Unknown Error").toString());
        return main.getError(reply["error"].orElse("2000").toString());
    }
    if (!reply.isNone())
        takeExperience(reply);

    if (outcome.kind.mode == BattleVars::ARENA_MATCH) { // which no screen fights today
        main.openPopup("Popups.ShadowWarReward", reply["trophies_got"].toInt());
    } else if (reply.isNone()) {
        battleRewards(main, "0", "0", Value::list());
    } else {
        const Value result = reply["result"];
        battleRewards(main, result[0].toString(), result[1].toString(), result[2], reply["level_up"].toBool(), reply);
        // Runs only after a reply that was neither empty nor refused, and once the rewards have
        // been asked for.
        if (outcome.kind.epilogue)
            outcome.kind.epilogue();
    }
}

} // namespace

// Copies what it needs out of the fight. The kind and the actions come from Character instead, so
// this must be called before another battle takes their place there.
BattleOutcome outcomeOf(const combat::Fight& fight, bool won)
{
    QStringList team;
    for (const combat::Fighter* fighter : fight.character_team_players)
        team << fighter->player_identification;
    return {.kind = Character.battle,
            .won = won,
            .totalDamage = fight.total_damage_done,
            .turns = fight.agility_bar_manager.turns,
            .playerTurnsLeft = fight.agility_bar_manager.player_turns,
            .team = team,
            .actions = Character.battle_logs,
            .capturedAt = fight.vars.CAPTURED_AT,
            .remainingStatus = fight.remainingStatus(),
            .wbEffect = fight.wbEffect,
            .wbHits = fight.wbHits,
            .wbAllHits = fight.wbAllHits};
}

// A reply counts whether or not the scene still stands.
void finishBattle(Main& main, const BattleOutcome& outcome)
{
    const player::BattleKind& kind = outcome.kind;
    main.loading(false);
    // A lost battle against a world boss isn't stopped here: it goes on like a won one and can be
    // reported. Other losses end with the kind's own step, if it has one, or the "Lost" window.
    if (!outcome.won && !kind.worldBoss)
        return kind.afterLoss ? kind.afterLoss() : battleRewards(main, "0", "0", "Lost");
    // Takes over the rest, including any report, so nothing below runs for such a kind.
    if (kind.next)
        return kind.next(outcome);
    if (kind.finish.isEmpty())
        return battleRewards(main, "0", "0", kind.mode == BattleVars::TEST_MATCH ? Value("Testing") : Value::list());
    sendReport(main, finishOf(outcome), [&main, outcome](const Value& reply) { takePrize(main, outcome, reply); });
}

// The connection may be what has failed, so this keeps trying.
void cancelBattle(Main& main)
{
    // Without a code there is no battle to call off.
    const Value code = Character.battle.code;
    if (code.toString().isEmpty())
        return;
    // Asks for the current state only if the server agreed. A refusal changes nothing here.
    const auto onReply = [&main](const Value& reply) {
        if (isSuccess(reply))
            main.catchUp().ask();
    };
    main.service(callingOff(code), onReply, true);
}

// Members are initialised in the order of their declaration, and the digest reads the text. Text
// must therefore stay declared ahead of digest in the struct.
Report::Report(const BattleOutcome& outcome)
    : text(reportOn(outcome)), digest(battleDigest(Character.char_id, outcome.kind.code, text))
{
}

void sendReport(Main& main, const Request& request, Main::OnReply take)
{
    // Held weakly, because the player may have closed the screen before the reply comes. The reply
    // is then still taken. An open notice goes first, so it doesn't stand over what the reply
    // opens.
    const std::weak_ptr<Screen> notice = showScreen<AwaitedPrize>(main.loader, main);
    const auto onReply = [notice, take](const Value& reply) {
        if (const auto open = notice.lock())
            open->destroy();
        take(reply);
    };
    main.service(request, onReply, true);
}

void sendHome(Main& main, const QStringList& team)
{
    // A reference, so the ids are removed from Character itself. With recruits a and b and a team
    // of a and c, b remains and the server is asked. If nobody remains, it isn't.
    QStringList& recruits = Character.character_recruit_ids;
    recruits.removeIf([&](const QString& id) { return team.contains(id); });
    if (!recruits.isEmpty())
        main.catchUp().ask();
}
