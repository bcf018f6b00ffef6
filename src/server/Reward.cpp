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
    const QString digits = isCurrency ? entry.section(u'_', 1) : entry.contains(u':') ? entry.section(u':', 1) : "1";

    bool ok = false;
    const int amount = digits.toInt(&ok);
    require(ok && amount >= 0, "That amount makes no sense.");
    return {isCurrency ? currency : entry.section(u':', 0, 0), amount, isCurrency};
}

QStringList entriesOf(const Value& rewards)
{
    return rewards.toString().remove(u' ').split(u',', Qt::SkipEmptyParts);
}

QStringList addedUp(const QStringList& entries)
{
    Value amounts = Value::record(); // in the order of their first entries
    for (const QString& entry : entries) {
        const Reward reward = Reward::read(entry);
        const QString thing = reward.isCurrency ? entry.section(u'_', 0, 0) + u'_' : reward.id + u':';
        amounts.set(thing, amounts[thing].toInt64() + reward.amount);
    }
    QStringList sums;
    for (const auto& [thing, amount] : amounts.fields())
        sums << (amount == 1 && thing.endsWith(u':') ? thing.chopped(1) : thing + amount.toString());
    return sums;
}

} // namespace server
