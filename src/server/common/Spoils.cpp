/*
 * Works out the rewards of won battles as reward lists, and leaves granting them to the caller.
 * Drops are rolled, while experience and gold are derived from what a mission of a level pays.
 * Levels count from 1 and the tables from 0, hence each `level - 1`.
 */
#include "server/common/Spoils.h"

namespace server {
namespace {

qint64 missionExperience(World& world, int level)
{
    const Value curve = world.rules("levels");
    return qint64(curve["experience"][level - 1].toNumber() / curve["missionsPerLevel"][level - 1].toNumber());
}

} // namespace

QStringList rollDrops(Call& call, const QStringList& ids, const Value& chances, int wins)
{
    Value counts = Value::record();
    // The dice give 0 to 99, so a chance of 60 hits with 0 to 59, 0 never hits and 100 always
    // does. The kind is what stands before the first underscore.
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
    const auto share = [&](const char* currency, double whole) {
        // Fractions are cut off for each win, before multiplying: 50 per cent of 55 is 27, and two
        // wins pay 54, not 55.
        return wins * qint64(whole * percent[currency].toNumber() / 100);
    };
    return experienceAndGold(share("xp", double(missionExperience(world, level))),
                             share("gold", world.rules("levels")["missionGold"][level - 1].toNumber()));
}

QStringList growingPay(World& world, int level, qint64 shown, int battles)
{
    // Only the mission's part grows with the battles: 500 shown, 40 for a mission and 3 battles
    // make 620 experience and 500 gold.
    return experienceAndGold(shown + battles * missionExperience(world, level), shown);
}

QStringList strayDragonBall(Player& player, Call& call, const QString& mode)
{
    const QString deed = "dragon_ball_" + mode;
    if (player.today().has(deed))
        return {};
    player.today().set(deed, true);
    const Value boxes = call.world.rules("hunts")["dragons"]["strayBoxes"];
    // The day's number picks the box, so everybody gets the same one on a day and the next in the
    // list a day later. The list must not be empty, as its size is the divisor.
    return {boxes[int(call.now.date().toJulianDay() % boxes.size())].toString()};
}

} // namespace server
