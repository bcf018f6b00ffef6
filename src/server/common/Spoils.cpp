#include "server/common/Spoils.h"

namespace server {

QStringList rollDrops(Call& call, const QStringList& ids, const Value& chances, int wins)
{
    Value counts = Value::record();
    for (const QString& id : ids)
        for (int win = 0; win < wins; ++win)
            if (call.dice.bounded(100) < chances[id.section(u'_', 0, 0)].toInt())
                counts.set(id, counts[id].toInt() + 1);

    // The game takes gear from a battle by the piece, whatever count it is told.
    QStringList drops;
    for (const auto& [id, count] : counts.fields())
        drops +=
            id.startsWith("material_") ? QStringList{id + u':' + count.toString()} : QStringList(count.toInt(), id);
    return drops;
}

QStringList experienceAndGold(qint64 experience, qint64 gold)
{
    return {"xp_" + QString::number(experience), "gold_" + QString::number(gold)};
}

QStringList missionsPay(World& world, int level, const Value& percent, int wins)
{
    const Value curve = world.rules("levels");
    const auto at = [&](const char* row) { return curve[row][level - 1].toNumber(); };
    const auto share = [&](const char* currency, double whole) {
        return wins * qint64(whole * percent[currency].toNumber() / 100);
    };
    return experienceAndGold(share("xp", at("experience") / at("missionsPerLevel")),
                             share("gold", at("missionGold")));
}

QStringList strayDragonBall(Player& player, Call& call, const QString& mode)
{
    const QString deed = "dragon_ball_" + mode;
    if (player.today().has(deed))
        return {};
    player.today().set(deed, true);
    const Value boxes = call.world.rules("hunts")["dragons"]["strayBoxes"];
    return {boxes[int(call.now.date().toJulianDay() % boxes.size())].toString()};
}

} // namespace server
