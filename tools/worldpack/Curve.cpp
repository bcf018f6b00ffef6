/*
 * Looks up tuning numbers in one entry of curve data, by level or by name, and rounds numbers to
 * hundredths or to price tags. levels() runs at() over the whole level range to make a table.
 */
#include "worldpack/Curve.h"

#include "platform/data/Numbers.h"

namespace worldpack {

double Curve::at(const QString& row, int level) const
{
    std::map<int, double> points;
    for (const auto& [key, value] : file["byLevel"][row].fields())
        points[key.toInt()] = value.toNumber();
    if (points.empty())
        file.fail(QString("\"byLevel\" has no row \"%1\"").arg(row));

    // The first point at or above the level. With points 10: 20 and 20: 40, level 15 lies halfway
    // and gives 30.
    const auto above = points.lower_bound(level);
    if (above == points.begin())
        return above->second;
    const auto below = std::prev(above);
    if (above == points.end())
        return below->second;
    return std::lerp(below->second, above->second, double(level - below->first) / (above->first - below->first));
}

double Curve::of(const QString& row, const QString& name, const Entry& asker) const
{
    const Value names = file["byName"][row];
    if (!names.has(name))
        asker.fail(QString("%1 \"%2\" is none of %3").arg(row, name, names.keys().join(", ")));
    return names[name].toNumber();
}

qint64 Curve::experience(int level) const
{
    // Levels count from 1, the list from 0.
    return file.need("experience")[level - 1].toInt64();
}

Value Curve::levels() const
{
    Value rows = file.pick("experience");
    for (const QString& row : file["byLevel"].keys()) {
        Value values = Value::list();
        for (int level = 1; level <= file["experience"].size(); ++level)
            values.push(hundredths(at(row, level)));
        rows.set(row, values);
    }
    return rows;
}

double hundredths(double number)
{
    return roundHalfUp(number * 100) / 100.0;
}

qint64 priceTag(double price)
{
    // The step grows tenfold until fewer than 100 of it make the price: 1234 ends at step 100, and
    // 12.34 rounds to 12 steps. The result is at least 1.
    qint64 step = 1;
    while (price / step >= 100)
        step *= 10;
    return std::max<qint64>(1, roundHalfUp(price / step) * step);
}

} // namespace worldpack
