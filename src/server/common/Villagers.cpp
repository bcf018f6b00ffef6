#include "server/common/Villagers.h"

#include "platform/data/Bytes.h"

namespace server {

double Villager::luck(const QString& topic, QDate day) const
{
    const QString digest = bytes::sha256((name + u'|' + topic + u'|' + day.toString(Qt::ISODate)).toUtf8());
    return digest.left(8).toUInt(nullptr, 16) / 0x1p32;
}

// A day brings from half to one and a half times their usual share, evenly over its hours.
qint64 Villager::deeds(const QString& topic, double perDay, const QDateTime& since, const QDateTime& until) const
{
    constexpr double secondsOfADay = 86'400;
    double done = 0;
    for (QDateTime from = since.toUTC(); from < until;) {
        const QDateTime to = std::min(until, from.date().addDays(1).startOfDay(utc));
        done += perDay * zeal * (0.5 + luck(topic, from.date())) * from.secsTo(to) / secondsOfADay;
        from = to;
    }
    return qint64(done);
}

std::vector<Villager> villagers(Call& call)
{
    std::vector<Villager> found;
    for (const Value& row : call.store.query(
             "SELECT id, name, json_extract(state, '$.level') AS level, json_extract(state, '$.villager.zeal') AS zeal "
             "FROM characters WHERE zeal IS NOT NULL ORDER BY id"))
        found.push_back({row["id"].toInt(), row["name"].toString(), row["level"].toInt(), row["zeal"].toNumber()});
    return found;
}

std::vector<Villager> villagersNear(Call& call, int level, int count)
{
    std::vector<Villager> found = villagers(call);
    std::ranges::stable_sort(found, {}, [level](const Villager& villager) { return std::abs(villager.level - level); });
    found.resize(std::clamp<qsizetype>(count, 0, std::ssize(found)));
    return found;
}

} // namespace server
