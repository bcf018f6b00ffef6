/*
 * Reads single reward entries and sums whole lists of them. Reward::read settles what an entry
 * names and how much of it, or refuses. addedUp passes each entry through it, so one bad entry
 * refuses the whole list.
 */
#include "server/Reward.h"

#include "server/Refusal.h"

#include <QHash>

namespace server {

Reward Reward::read(const QString& entry)
{
    static const QHash<QString, QString> currencies = {
        {"gold", "gold"}, {"golds", "gold"},    {"token", "tokens"}, {"tokens", "tokens"},     {"tp", "tp"},
        {"tps", "tp"},    {"xp", "xp"},         {"exp", "xp"},       {"prestige", "prestige"}, {"merit", "merit"},
        {"ss", "ss"},     {"pvp", "pvp_points"}};
    const QString currency = currencies.value(entry.section(u'_', 0, 0));
    const bool isCurrency = !currency.isEmpty();
    // A thing without ":" counts once: "wpn_2" gives 1, "material_1:3" gives 3. A bare "gold"
    // leaves no digits, so the check below refuses it.
    const QString digits = isCurrency ? entry.section(u'_', 1) : entry.contains(u':') ? entry.section(u':', 1) : "1";

    bool ok = false;
    const qint64 amount = digits.toLongLong(&ok);
    require(ok && amount >= 0 && amount <= (isCurrency ? most : INT_MAX), "That amount makes no sense.");
    return {isCurrency ? currency : entry.section(u':', 0, 0), amount, isCurrency};
}

QStringList entriesOf(const Value& rewards)
{
    return rewards.toString().remove(u' ').split(u',', Qt::SkipEmptyParts);
}

QStringList addedUp(const QStringList& entries, const QStringList& had)
{
    Value amounts = Value::record(); // in the order of their first entries
    const auto add = [&](const QString& entry, int sign) {
        const Reward reward = Reward::read(entry);
        // The key keeps its separator, so that key and sum joined read as an entry again.
        const QString thing = reward.isCurrency ? entry.section(u'_', 0, 0) + u'_' : reward.id + u':';
        amounts.set(thing, amounts[thing].toInt64() + sign * reward.amount);
    };
    for (const QString& entry : entries)
        add(entry, 1);
    for (const QString& entry : had)
        add(entry, -1);
    QStringList sums;
    // "material_1:3" and "material_1" less a "material_1:3" leave 1, written as plain
    // "material_1". Sums of 0 or less drop out.
    for (const auto& [thing, amount] : amounts.fields())
        if (amount.toInt64() > 0)
            sums << (amount == 1 && thing.endsWith(u':') ? thing.chopped(1) : thing + amount.toString());
    return sums;
}

} // namespace server
