/*
 * Gets a mission from the server and turns the answer into a battle. requestMission sends the
 * enemies as this game knows them, with a digest, and passes a BattleKind on if a mission code
 * comes back; otherwise it tells the player why not. startMission adds the origin and begins the
 * fight, while a run of several battles can supply a step of its own.
 */
#include "Combat/StartMission.h"

#include "Storage/Character.h"
#include "Storage/EnemyInfo.h"
#include "Storage/MissionLibrary.h"
#include "Storage/StatManager.h"
#include "app/Call.h"
#include "platform/data/Bytes.h"

namespace {

// What tells a code from a refusal: a text of exactly this many characters is a code.
constexpr int missionCodeLength = 10;

QString describeEnemies(const QStringList& ids)
{
    QStringList texts;
    for (const QString& id : ids)
        texts << describeEnemy(EnemyInfo.getEnemyStats(id));
    // In the order of the ids, with "#" between two enemies and none at the end.
    return texts.join(u'#');
}

Value startArguments(const QString& missionId, const Value& mission, int gradeSStage)
{
    const QStringList enemies = mission["msn_enemy"].toStringList();
    const QString ids = enemies.join(u','), stats = describeEnemies(enemies);
    const QString agility = StatManager.calculate_stats_with_data("agility").toString();
    // The digest covers the three texts joined in this order with nothing between them, so they
    // must be the very texts that are sent beside it.
    const QString digest = bytes::sha256((ids + stats + agility).toUtf8());
    Value arguments{Character.char_id, missionId, ids, stats, agility, digest, Character.sessionkey};
    // Outside grade S the list ends with the session key, at seven entries; a stage of 1 or more
    // becomes the eighth.
    if (gradeSStage > 0)
        arguments.push(gradeSStage);
    return arguments;
}

} // namespace

bool hasSkillEquipped(Main& main)
{
    if (Character.character_skill_set.isEmpty())
        main.showMessage("Please equip at least 1 skill");
    return !Character.character_skill_set.isEmpty();
}

player::BattleKind missionKind(const Value& missionId, const Value& code, int gradeSStage)
{
    return {.mode = combat::BattleVars::MISSION_MATCH,
            .code = code,
            .finish = "BattleSystem.finishMission",
            .arguments = QString("id target code digest damage key report %1").arg(gradeSStage),
            .target = missionId};
}

void requestMission(Main& main, const QString& missionId, int gradeSStage,
                    std::function<void(const player::BattleKind&)> granted, Telling tell)
{
    const Value mission = MissionLibrary.getMissionInfo(missionId);

    // The reply comes after this function has returned, so all but main is captured by copy.
    const auto onReply = [=, &main](const Value& reply) {
        if (!reply.isText() || reply.toString().size() != missionCodeLength) {
            const QString said = reply["result"].toString();
            // The server's own words come first. Without any, the stage decides whether energy or
            // the daily chances are given as the reason.
            return (main.*tell)(!said.isEmpty()   ? said
                                : gradeSStage > 0 ? "Not enough energy to enter this mission"
                                                  : "You have 0 chance to enter this mission, come back tomorrow!");
        }
        player::BattleKind kind = missionKind(missionId, reply, gradeSStage);
        kind.mission_level = mission["msn_level"].toInt();
        granted(kind);
    };
    // Success and failure both end in onReply, so the reply itself decides whether the mission is
    // granted.
    const auto onText = [onReply](const Value& reply) { // the code of the battle is no record
        onReply(reply);
        return true;
    };
    Call{.request = {"BattleSystem.startMission", startArguments(missionId, mission, gradeSStage)},
         .isChange = true,
         .onSuccess = onReply,
         .onFailure = onText,
         .startsBattle = Value()}
        .send(main);
}

void startMission(Main& main, const QString& missionId, const QString& origin, Telling tell)
{
    // The kind is taken by value, so that the origin can be added to it before it is passed on.
    const auto fight = [&main, missionId, origin](player::BattleKind kind) {
        const Value mission = MissionLibrary.getMissionInfo(missionId);
        kind.origin = origin;
        fightAgainst(main, kind, mission["msn_enemy"].toStringList(), mission["msn_bg"].toString());
    };
    requestMission(main, missionId, 0, fight, tell);
}

QString describeEnemy(const Value& enemy)
{
    // The three values go in at one stroke, so a percent sign within one of them isn't taken for a
    // place to fill. A change to this form also changes the digest sent with a mission.
    return QString("id:%1|hp:%2|agility:%3")
        .arg(enemy["enemy_id"].toString(), enemy["enemy_hp"].toString(), enemy["enemy_agility"].toString());
}
