/*
 * Reads reward texts into `Reward` values. `parseList` gets the single texts from `entriesOf` and
 * hands each to `parse`, which fills in the gender, splits off the quantity and sorts the entry by
 * the word before its first "_". That word decides whether a number is a quantity or an amount.
 */
#include "Storage/Reward.h"

#include "Storage/Lists.h"
#include "platform/data/Numbers.h"

namespace {

Reward::Kind kindOf(const QString& prefix)
{
    using enum Reward::Kind;
    static const QHash<QString, Reward::Kind> kinds = {
        {"wpn", Weapon},    {"back", BackItem},     {"accessory", Accessory}, {"set", Set},
        {"hair", Hair},     {"material", Material}, {"item", Consumable},     {"essential", Essential},
        {"skill", Skill},   {"token", Tokens},      {"tokens", Tokens},       {"gold", Gold},
        {"golds", Gold},    {"tp", TalentPoints},   {"tps", TalentPoints},    {"ss", SagePoints},
        {"xp", Experience}, {"exp", Experience},    {"prestige", Prestige},   {"merit", Merit},
        {"pvp", PvpPoints},
    };
    // An unlisted prefix is no error: the reward becomes `Other` and keeps its prefix and id.
    return kinds.value(prefix, Other);
}

} // namespace

Reward Reward::parse(const QString& entry, int gender)
{
    const lists::Entry item = lists::entryOf(withGender(entry, gender));
    Reward reward{.prefix = item.id.section('_', 0, 0), .id = item.id};
    reward.kind = kindOf(reward.prefix);
    // Without a ":" the quantity stays at the default of 1.
    if (entry.contains(':'))
        reward.quantity = item.number;
    // `isCurrency` compares positions in the enum, so the currencies must stay together at its
    // end, from `Tokens` on. "gold_500" gives the amount 500.
    if (reward.isCurrency())
        reward.amount = cutTowardZero(readNumber(item.id.section('_', 1, 1)));
    return reward;
}

std::vector<Reward> Reward::parseList(const Value& rewards, int gender)
{
    std::vector<Reward> result;
    for (const QString& entry : entriesOf(rewards))
        result.push_back(parse(entry, gender));
    return result;
}

QStringList Reward::entriesOf(const Value& rewards)
{
    return rewards.isList() ? rewards.toStringList() : lists::split(rewards.toString());
}

QString withGender(QString id, int gender)
{
    // For gender 1, "set_12_%s" becomes "set_12_1"; an id without "%s" comes back unchanged.
    if (const qsizetype at = id.indexOf("%s"); at >= 0)
        id.replace(at, 2, QString::number(gender));
    return id;
}
