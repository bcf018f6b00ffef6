// The finishes by mode, and their replies. A reply counts whether or not the scene still stands.
#include "Combat/finish/Finisher.h"

#include "Combat/BattleManager.h"
#include "Combat/BattleStates.h"
#include "Combat/finish/AwaitedPrize.h"
#include "Combat/rules/BattleVars.h"
#include "Storage/Character.h"
#include "app/CatchUp.h"
#include "app/clips/Animation.h"
#include "app/kit/BattleRewards.h"
#include "app/kit/Grants.h"
#include "net/Clan.h"
#include "net/Crew.h"
#include "platform/data/Integrity.h"
#include "platform/data/Json.h"

using combat::BattleVars;

namespace {

// The actions are read from Character at the moment of the call, so this has to run before the
// next battle writes its own.
QString reportOf(const Outcome& outcome)
{
    return QString::fromUtf8(json::write(Value::record(
        {{"turns", outcome.turns}, {"damage", outcome.totalDamage}, {"actions", Character.battle_logs}})));
}

// The damage of hits and of effects, the team's size, the turns used, and the two counts of hits.
QString worldBossStatistics(const Outcome& outcome, int maxTurns)
{
    // Limited to the range from 0 to the total, since the next figure subtracts it from that
    // total.
    const double ofEffects = std::max(std::min(outcome.wbEffect, outcome.totalDamage), 0.0);
    // Bounded on both sides: with a limit of 30, a count of 40 left gives 0 and a count of -1
    // gives 30.
    const int turnsUsed = std::max(std::min(maxTurns - outcome.playerTurnsLeft, maxTurns), 0);
    return Value::list({std::floor(outcome.totalDamage - ofEffects), std::floor(ofEffects), int(outcome.team.size()),
                        turnsUsed, outcome.wbHits, outcome.wbAllHits})
        .toString();
}

// What takes the answer to a report. Until then the player reads that the prize is awaited.
Main::OnReply awaitingPrize(Main& main, Main::OnReply take)
{
    // The screen opens as soon as this is called, not when the handler runs. It should be called
    // only where the request is sent with it, or the notice would wait for a reply that nobody
    // asked for.
    const std::weak_ptr<Screen> notice = showScreen<AwaitedPrize>(main.loader, main);
    return [notice, take](const Value& reply) {
        // The screen may be gone by now, and the reply is taken all the same.
        if (const auto open = notice.lock())
            open->destroy();
        take(reply);
    };
}

// A Kage is fought once, however it ends.
bool takeKageBattle()
{
    KageFields& kage = KageState;
    // The flag is read and lowered in one step, but only in a duel with a Kage. In other battles
    // the left side is false and the flag stays as it was.
    return isKagesDuel() && std::exchange(kage.ACTIVE, false);
}

// Who has fought goes home. Whoever wasn't let in stays, unless the server has sent them home, too.
void sendHome(Main& main, const QStringList& team)
{
    QStringList& recruits = Character.character_recruit_ids;
    // Changes Character's own list. An empty team removes nobody, which the clan's finish uses
    // just to have the remaining recruits checked.
    recruits.removeIf([&](const QString& id) { return team.contains(id); });
    if (!recruits.isEmpty())
        main.catchUp().ask();
}

void onBattleFinishAmf(Main& main, const QString& mode, const QStringList& team, const Value& reply)
{
    sendHome(main, team);
    // Three cases are kept apart: a refusal shows its message and gives nothing, an empty reply
    // gives an empty reward, and a success goes on to experience and prize.
    if (!reply.isNone() && !isSuccess(reply)) {
        main.showMessage(reply["result"].orElse("Unknown Error").toString());
        return main.getError(reply["error"].orElse("2000").toString());
    }
    if (!reply.isNone())
        takeExperience(reply);

    if (mode == BattleVars::ARENA_MATCH) {
        main.openPopup("Popups.ShadowWarReward", reply["trophies_got"].toInt());
    } else if (reply.isNone()) {
        battleRewards(main, "0", "0", Value::list());
    } else {
        const Value result = reply["result"];
        battleRewards(main, result[0].toString(), result[1].toString(), result[2], reply["level_up"].toBool(), reply);
        // The last scene follows the rewards. The flag is read when the reply comes, not when the
        // report was sent.
        if (Character.is_confronting_death_event)
            main.continueWith("loadConfrontingDeathDialogue", "scene_3");
    }
}

void tellUnreported(Main& main, const Value& refusal, const QString& group)
{
    main.getNotice(refusal["result"].orElse("The battle couldn't be reported to the " + group + ".").toString());
}

void finishClanBattleRes(Main& main, const Value& reply)
{
    sendHome(main, {}); // members of the clan have fought, and may be hired as friends, too
    // The presence of "gain" marks an accepted attack. Without it the player gets an empty reward,
    // and then the reason or a general sentence in its place.
    if (reply.has("gain")) {
        continueOrReward(main, "showClanBattleResults", reply);
    } else {
        battleRewards(main, "0", "0", Value::list());
        tellUnreported(main, reply, "clan");
    }
    showScreen<Animation>(main.loader, main);
}

} // namespace

// The digest is made from the id, the code and the report, so the class must declare those three
// ahead of it. Report and digest are made once here and belong together: a finish that sends
// another text has to make a digest for that text.
Finisher::Finisher(Main& main, const Outcome& outcome)
    : main(main), exam(main.exam), outcome(outcome), id(Character.char_id), key(Character.sessionkey),
      code(Character.battle_code), damage(outcome.totalDamage), report(reportOf(outcome)),
      digest(battleDigest(id, code, report))
{
}

void Finisher::dispatch()
{
    // Stands before the question of who won, because a world boss battle is reported after a loss
    // as well.
    if (outcome.againstWorldBoss)
        return finishWorldBoss();
    // Has to be called before the result is looked at, so that a lost duel uses up the Kage, too.
    const bool againstKage = takeKageBattle();
    if (!outcome.won)
        finishLost();
    else if (againstKage)
        send("KageEvent.finishBattle", orderA());
    else
        finishWon();
}

void Finisher::finishWorldBoss()
{
    const WorldBossFields& boss = WorldBossState;
    const QString statistics = worldBossStatistics(outcome, boss.MAX_TURNS); // in place of the report
    // finishEvent chooses its service by this flag. Left up, it could send a later event's battle
    // to the wrong one.
    Character.is_ramadhan_event = false;
    // The digest is made anew from the statistics. The member of that name belongs to the report,
    // which isn't sent here.
    send("WorldBoss.finishBattle",
         {id, boss.BOSS_ID, code, damage, battleDigest(id, code, statistics), statistics, key});
}

void Finisher::finishWon()
{
    // Each mode has its own order of arguments, so a list can't be moved from one branch to
    // another. The shadow war's service takes the wanted action first and the arguments as a list
    // within the list. An unknown mode sends nothing and ends in an empty reward.
    const QString& mode = outcome.mode;
    if (mode == BattleVars::FRIENDLY_MATCH)
        send("FriendService.endBerantem", {id, code, digest, key, report});
    else if (mode == BattleVars::CLAN_MATCH)
        finishClanBattle();
    else if (mode == BattleVars::CREW_MATCH)
        finishCrewBattle();
    else if (mode == BattleVars::MISSION_MATCH)
        finishMission();
    else if (mode == BattleVars::SHADOWWAR_MATCH)
        send("ShadowWar.executeService", {"finishBattle", {id, key, code, damage, report, digest}});
    else if (mode == BattleVars::DRAGON_HUNT_MATCH)
        send("DragonHuntEvent.finishBattle", {id, Character.christmas_boss_id, code, digest, damage, key, report,
                                              CaptureState.DH_MODE, outcome.capturedAt});
    else if (mode == BattleVars::EVENT_MATCH)
        finishEvent();
    else if (mode == BattleVars::EXAM_MATCH)
        finishExam();
    else if (mode == BattleVars::TEST_MATCH)
        battleRewards(main, "0", "0", "Testing");
    else
        showNoRewards();
}

void Finisher::finishLost()
{
    // The dialog is tried only for stages that have one. If it can't be continued with, the plain
    // window takes its place, so a loss doesn't end without a word.
    if (!hasFailDialog() || !main.continueWith("showFailDialog"))
        battleRewards(main, "0", "0", "Lost");
}

// A grade-S stage reports itself once, after its last battle.
void Finisher::finishMission()
{
    const int stage = Character.stage_grade_s_mission;
    // A reference, because stage 2 raises the count itself: wins at 0 and 1 start battles 1 and 2,
    // and the win at 2 is reported. For stages 4 and 5 it is only read here, and they go on below
    // 7 and below 4.
    int& counter = exam.grade_s_battle_counter;
    if (stage == 2 && counter < 2)
        return carryOverTo("startGradeSBattle", ++counter);
    // Stage 3 goes by the ambush flag instead of a count.
    if (stage == 3 && exam.is_ambush_battle)
        return carryOverTo("continueAmbushBattle");
    if (stage == 4 && counter < 7)
        return goOn("continueStage4GradeS");
    if (stage == 5 && counter < 4)
        return goOn("continueStage5GradeS");
    // Reached when no further battle follows, so what was carried between the battles is dropped
    // before the report.
    exam.remainingStatus = Value::list();
    send("BattleSystem.finishMission", {id, Character.mission_id, code, digest, damage, key, report, stage});
}

void Finisher::finishClanBattle()
{
    Clan.delayDestroy(false);
    // The clan's replies have a form of their own, so they don't go through the handler that send
    // uses.
    const auto onReply = [&main = main](const Value& reply) { finishClanBattleRes(main, reply); };
    main.service(Clan.finishManualAttack({report, Character.clan_attack_id, code, digest},
                                         ClanService::Tally{outcome.playerTurnsLeft, outcome.totalDamage}),
                 awaitingPrize(main, onReply), true);
}

// The crew's service has a code of its own for the battle.
void Finisher::finishCrewBattle()
{
    // The digest below is made with the code in this record, not with the member that the other
    // finishes use. Both it and the body must come from the same record.
    const Value battle = Crew.getBattleData();
    const Value body = Value::record({{"b", battle["b"]},
                                      {"s", report},
                                      {"c", battle["c"]},
                                      {"t", battle["t"]},
                                      {"f", Character.temp_recruit_ids},
                                      {"h", battleDigest(id, battle["b"], report)}});
    Crew.delayDestroy(false);
    const auto onReply = [&main = main](const Value& reply) {
        Character.addMerit(reply["data"]["m"].toInt());
        // Without "data" the window gets an empty value in place of the reply, and the notice
        // after it tells why.
        battleRewards(main, "0", "0", Value::list(), false, reply.has("data") ? reply : Value());
        if (!reply.has("data"))
            tellUnreported(main, reply, "crew");
    };
    main.service(Crew.finishBattle(body), awaitingPrize(main, onReply), true);
}

void Finisher::send(const QString& method, const Value& arguments)
{
    // Mode and team are copied and Main is bound directly, without `this`. The reply can thus be
    // taken after this Finisher is gone.
    const auto onReply = [&main = main, mode = outcome.mode, team = outcome.team](const Value& reply) {
        onBattleFinishAmf(main, mode, team, reply);
    };
    main.service(method, arguments, awaitingPrize(main, onReply), true);
}

void Finisher::goOn(const QString& continuation, const Value& argument)
{
    continueOrReward(main, continuation, argument);
}

void Finisher::carryOverTo(const QString& continuation, const Value& argument)
{
    // Stored before going on, so that it is in place when the next battle begins. Steps that call
    // goOn directly leave the stored status as it was.
    exam.remainingStatus = outcome.remainingStatus;
    goOn(continuation, argument);
}

void Finisher::showNoRewards()
{
    // Only opens the window: the server isn't told of the battle.
    battleRewards(main, "0", "0", Value::list());
}
