/*
 * Joins the rows of the effect tables into one hash by key, from which questions about a key are
 * answered. The hash is built on the first call of allRows(), which a constant at namespace scope
 * makes while the program starts, and it doesn't change afterwards. Lookups go through rowOf(),
 * which gives a blank row for a key that no table has, so callers read its fields without testing
 * for a miss. Gear that strikes takes two questions: whether a blow applies anything, and under
 * which key.
 */
#include "Combat/rules/effects/Effects.h"

#include <QHash>

namespace combat::Effects {
namespace {

// Tables are held by reference because their contents are defined in other files and can't be read
// in a constant expression here. A table without a type leaves the type to its rows.
constexpr struct {
    const char* name;
    const std::span<const Row>& rows;
    Type type = Type::None;
} allTables[]{{"buffs", buffs, Type::Buff},
              {"debuffs", debuffs, Type::Debuff},
              {"otherSpellings", otherSpellings},
              {"weaponGear", weaponGear},
              {"wornGear", wornGear},
              {"instantEffects", instantEffects},
              {"customEffects", customEffects}};

const QHash<Key, Row>& allRows()
{
    static const QHash<Key, Row> rows = [] {
        QHash<Key, Row> all;
        QHash<Key, const char*> places;
        for (const auto& table : allTables)
            for (Row row : table.rows) {
                // A new key starts with a null place, so exchange() gives null the first time and
                // the earlier table's name the second. A key that stands twice in one table is
                // caught as well; the message then names that table twice.
                if (const char* other = std::exchange(places[row.effect], table.name))
                    qFatal("Two effects are called \"%s\": in the tables \"%s\" and \"%s\".",
                           qPrintable(row.effect.toString()), other, table.name);
                // Only the tables that give a type overwrite it: "shield", among the instant
                // effects, stays the buff that its own row says it is.
                if (table.type != Type::None)
                    row.type = table.type;
                // The hash keeps a view of the key, not its text, so a row's key must be a literal
                // or something else that lives as long as the program.
                all.insert(row.effect, row);
            }
        return all;
    }();
    return rows;
}

// A name that is taken is told at the first start, and not in the first battle.
[[maybe_unused]] const auto& checkedAtStart = allRows();

} // namespace

const Row& rowOf(Key key)
{
    static const QHash<Key, Row>& rows = allRows();
    // Static, because a reference to it is returned. It has no type, traits, act or other key, so
    // the yes-or-no questions answer no for it.
    static const Row unknown;
    const auto found = rows.constFind(key);
    return found == rows.cend() ? unknown : *found;
}

std::optional<QString> getEffectName(Key key)
{
    const Row& row = rowOf(key);
    // "heal" has a row but no type, and gives nothing; "shield" is typed as a buff and gives
    // "Shield".
    return row.type == Type::None ? std::nullopt : std::optional(row.effect_name.toString());
}

QStringList getAllEffectNames(Type type)
{
    QStringList names;
    // A hash has no fixed order, so callers can't rely on the order of the names. Names may
    // repeat: "reduce_cd" and "pet_reduce_cd" are both "Reduce Cooldown".
    for (const Row& row : allRows())
        if (row.type == type)
            names << row.effect_name.toString();
    return names;
}

bool isInstant(Key key)
{
    const Row& row = rowOf(key);
    // Having an act isn't enough: "pet_sp_drain" has one, yet the answer is no because of
    // OnlyAsDebuff.
    return row.act && !row.has(Trait::CustomBuff, Trait::CustomDebuff, Trait::OnlyAsDebuff);
}

bool doesEffectGoesToActiveAfterPassive(Key key)
{
    const Row& row = rowOf(key);
    // "heal" passes by its Weapon trait and is applied as itself; "freeze" passes by its other key
    // and is applied as "frozen".
    return row.has(Trait::Weapon) || !row.appliedAs.isEmpty();
}

QString convertPassiveToActiveEffect(Key key)
{
    const Key applied = rowOf(key).appliedAs;
    return (applied.isEmpty() ? key : applied).toString();
}

} // namespace combat::Effects
