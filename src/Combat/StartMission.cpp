#include "Combat/StartMission.h"

#include "Combat/BattleManager.h"
#include "Storage/Character.h"
#include "Storage/EnemyInfo.h"
#include "Storage/MissionLibrary.h"
#include "Storage/StatManager.h"
#include "app/Call.h"
#include "platform/data/Bytes.h"

namespace {

constexpr int missionCodeLength = 10;

// By which the server sees that the game knows the same enemies.
QString describeEnemies(const QStringList& ids)
{
    QStringList texts;
    for (const QString& id : ids) {
        const Value enemy = EnemyInfo.getEnemyStats(id);
        texts << QString("id:%1|hp:%2|agility:%3")
                     .arg(enemy["enemy_id"].toString(), enemy["enemy_hp"].toString(),
                          enemy["enemy_agility"].toString());
    }
    return texts.join(u'#');
}

void fightMission(Main& main, const Value& mission, const Value& reply, const Main::Action& begun)
{
    if (reply.isRecord())
        return reportFailure(main, reply);
    if (!reply.isText() || reply.toString().size() != missionCodeLength)
        return main.showMessage("You have 0 chance to enter this mission, comeback tomorrow!");
    Character.is_hunting_house = false;
    Character.battle_code = reply;
    BattleManager.init(main, combat::BattleVars::MISSION_MATCH, mission["msn_bg"].toString());
    BattleManager.addPlayerToTeam(combat::Team::Player, Character.fighterId());
    for (const QString& id : mission["msn_enemy"].toStringList())
        BattleManager.addPlayerToTeam(combat::Team::Enemy, id);
    BattleManager.startBattle();
    if (begun)
        begun();
}

} // namespace

void startMission(Main& main, const QString& missionId, std::function<void()> begun)
{
    const Value mission = MissionLibrary.getMissionInfo(missionId);
    Character.mission_id = missionId;
    Character.mission_level = mission["msn_level"].toInt();

    const QStringList enemies = mission["msn_enemy"].toStringList();
    const QString ids = enemies.join(u','), stats = describeEnemies(enemies);
    const QString agility =
        StatManager
            .calculate_stats_with_data("agility", Character.level(), Character.atrrib_earth, Character.atrrib_water,
                                       Character.atrrib_wind, Character.atrrib_lightning)
            .toString();
    const QString digest = bytes::sha256((ids + stats + agility).toUtf8());

    const auto overlay = std::make_shared<Main::Hold>(main.holdLoading());
    main.service("BattleSystem.startMission",
                 {Character.char_id, missionId, ids, stats, agility, digest, Character.sessionkey},
                 [&main, mission, overlay, begun](const Value& reply) {
                     overlay->reset();
                     fightMission(main, mission, reply, begun);
                 });
}
