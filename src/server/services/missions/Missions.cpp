// The mission room: who comes along, and a mission from its start to its pay. The limits are in
// world/rules/missions.json.
#include "platform/data/Bytes.h"
#include "platform/data/Numbers.h"
#include "server/CharacterRecord.h"
#include "server/Service.h"
#include "server/services/missions/GradeS.h"

namespace server::missionsService {
namespace {

// Missing for a grade that the room doesn't offer.
Value gradeOf(Call& call, const Value& mission)
{
    return call.world.rules("missions")["grades"][mission["grade"].toString()];
}

// Missing for a mission that can be run without end.
Value runsLeft(Player& player, Call& call, const Value& mission)
{
    const Value perDay = gradeOf(call, mission)["runsPerDay"];
    if (perDay.isNone())
        return {};
    return std::max(0, perDay.toInt() - runsToday(player, mission["id"].toString()));
}

Value squadMember(Call& call, const QString& fighter)
{
    if (!fighter.startsWith("char_"))
        return Value::record({{"type", "npc"}, {"id", Value::record({{"recruiter_id", fighter}})}});
    const Player recruit = call.character(fighter.section(u'_', 1));
    Value info = Value::record({{"name", recruit.state["name"]},
                                {"level", recruit.level()},
                                {"rank", recruit.rank()},
                                {"emblem", recruit.isPremium()},
                                {"set", recruit.state["wears"]}});
    for (int slot = 0; slot < 3; ++slot)
        info.set("element_" + QString::number(slot + 1), recruit.state["elements"][slot].toInt());
    return Value::record({{"type", "char"}, {"id", recruit.id}, {"info", info}});
}

Value getMissionRoomData(Player& player, Call& call)
{
    cancelUnenteredBattle(player, missionMode);
    Value squad = Value::list();
    for (const QString& fighter : recruitsOf(call, player))
        squad.push(squadMember(call, fighter));
    Value daily = Value::record();
    for (const auto& [id, mission] : call.world.table("mission").fields())
        if (const Value left = runsLeft(player, call, mission); !left.isMissing())
            daily.set(id, left);
    return success({{"recruit", squad}, {"daily", daily}});
}

Value removeRecruitments(Player& player, Call&)
{
    player.state.set("recruits", Value::list());
    return success({{"result", "Your teammates have gone home."}});
}

// Refuses unless the room offers the mission to this player, and otherwise answers what setting out costs.
BattleStart admit(Player& player, Call& call, const Value& mission)
{
    const QString id = mission["id"].toString();
    require(player.isPremium() || !mission["premium"].toBool(), "Must Premium User to play this mission!");
    require(player.level() >= std::max(mission["level"].toInt(), gradeOf(call, mission)["level"].toInt()),
            "Level too low!");
    cancelUnenteredBattle(player, missionMode);
    if (mission["grade"] == "s")
        return GradeS(player, call).startStage(id);
    const Value left = runsLeft(player, call, mission);
    require(left.isMissing() || left.toInt() > 0, "You have 0 chance to enter this mission, come back tomorrow!");
    return {.mode = missionMode, .terms = Value::record({{"mission", id}}), .run = left.isMissing() ? QString() : id};
}

// [character id, mission, enemy ids, enemy stat text, agility, digest of those three, session key, grade-S stage];
// answers the bare code.
Value startMission(Player& player, Call& call)
{
    const Value mission = call.world.table("mission")[call[1].toString()];
    const QStringList enemies = mission["enemies"].toStringList();
    require(gradeOf(call, mission).isRecord() && !enemies.isEmpty(), "There is no such mission.");
    requireIntact(call[5] == bytes::sha256((call[2].toString() + call[3].toString() + call[4].toString()).toUtf8()));
    require(call[2] == enemies.join(u',') && call[3] == enemyStatText(call.world, enemies),
            "Your game knows other enemies for this mission. Please start it again.");
    return openBattle(player, call, admit(player, call, mission));
}

// [.., a mission without enemies]. `finishMission` pays it.
Value startSageScrollMiniGame(Player& player, Call& call)
{
    const Value mission = call.world.table("mission")[call[2].toString()];
    require(gradeOf(call, mission).isRecord() && mission["enemies"].isEmpty(), "There is no such game.");
    return success({{"code", openBattle(player, call, admit(player, call, mission))}});
}

// [character id, session key, code], for a battle of any mode whose fighters the game couldn't load. There is no code
// if its start was never answered, and then nobody has entered it.
Value cancelOpenBattle(Player& player, Call& call)
{
    if (call[2].isMissing())
        cancelUnenteredBattle(player, player.state["battle"]["mode"].toString());
    else
        cancelBattle(player, call[2]);
    return success();
}

QStringList payOf(const Value& mission, double multiplier)
{
    Value rewards = mission["rewards"].copy();
    for (const char* currency : {"xp", "gold"})
        rewards.set(currency, cutTowardZero(rewards[currency].toNumber() * multiplier));
    QStringList entries;
    for (const QString currency : {"xp", "gold", "tp", "ss"})
        entries << currency + u'_' + QString::number(rewards[currency].toInt());
    return entries + rewards["materials"].toStringList();
}

// [character id, mission, code, digest, total damage, session key, report, grade-S stage]. What is paid is the mission
// that was started, whichever the finish names.
Value finishMission(Player& player, Call& call)
{
    return settleBattle(player, {missionMode, call[2], call[3], call[6]}, [&](const Value& battle) {
        const Value terms = battle["terms"];
        if (terms.has("spoils"))
            return victory(player, call, terms["spoils"]);
        const Value mission = call.world.table("mission")[terms["mission"].toString()];
        if (terms.has("stage"))
            GradeS(player, call).winStage(terms);
        return victory(player, call, payOf(mission, terms["multiplier"].orElse(1).toNumber()));
    });
}

const Service missionRoom("CharacterService",
                          {{"getMissionRoomData", getMissionRoomData}, {"removeRecruitments", removeRecruitments}});
const Service missionBattles("BattleSystem", {{"startMission", startMission, keyAt(6)},
                                              {"finishMission", finishMission, keyAt(5)},
                                              {"startSageScrollMiniGame", startSageScrollMiniGame},
                                              {"cancelBattle", cancelOpenBattle}});

} // namespace
} // namespace server::missionsService
