#include "Combat/rules/effects/Effects.h"

#include <QHash>

namespace combat::Effects {
namespace {

const QHash<Key, Row>& allRows()
{
    static const QHash<Key, Row> rows = [] {
        QHash<Key, Row> all;
        for (const std::span<const Row> table :
             {buffs, debuffs, otherSpellings, weaponGear, wornGear, instantEffects, customEffects})
            for (const Row& row : table)
                all.insert(row.effect, row);
        for (const Row& buff : buffs)
            all[buff.effect].type = Type::Buff;
        for (const Row& debuff : debuffs)
            all[debuff.effect].type = Type::Debuff;
        return all;
    }();
    return rows;
}

} // namespace

const Row& rowOf(Key key)
{
    static const QHash<Key, Row>& rows = allRows();
    static const Row unknown;
    const auto found = rows.constFind(key);
    return found == rows.cend() ? unknown : *found;
}

std::optional<QString> getEffectName(Key key)
{
    const Row& row = rowOf(key);
    return row.type == Type::None ? std::nullopt : std::optional(row.effect_name.toString());
}

QStringList getAllEffectNames(Type type)
{
    QStringList names;
    for (const Row& row : allRows())
        if (row.type == type)
            names << row.effect_name.toString();
    return names;
}

bool isInstant(Key key)
{
    const Row& row = rowOf(key);
    return row.act && !row.has(Trait::CustomBuff, Trait::CustomDebuff, Trait::OnlyAsDebuff);
}

bool doesEffectGoesToActiveAfterPassive(Key key)
{
    const Row& row = rowOf(key);
    return row.has(Trait::Weapon) || !row.appliedAs.isEmpty();
}

QString convertPassiveToActiveEffect(Key key)
{
    const Key applied = rowOf(key).appliedAs;
    return (applied.isEmpty() ? key : applied).toString();
}

} // namespace combat::Effects
