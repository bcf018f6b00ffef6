#include "tour/Ledger.h"

#include "platform/data/Json.h"

#include <QRegularExpression>

namespace {

void list(const QString& name, const Value& value, Ledger& lines)
{
    if (!value.isRecord())
        lines[name] = value.isList() ? QString::fromUtf8(json::write(value)) : value.toString();
    for (const auto& [key, field] : value.fields())
        list(name + "." + key, field, lines);
}

// Looking counts as a visit of the day, turns a page, and founds what nobody has asked for before: hearts that are
// full, the crews' castles, the villagers' places in them. What the player was told is noted. A battle leaves its
// number, which is another each time, and one that was called off nothing else.
bool isBookkeeping(const Change& change)
{
    static const QRegularExpression ofLooking(R"(^character\.(today\.|attendance\.|energy\.|titles\.|cancelled_battle|)"
                                              R"(settled_battle\.code$|arena\.greeted|pvp\.(news|season)|)"
                                              R"((clan|crew)\.once))");
    static const QRegularExpression ofTelling(R"(^character\.(mail\.newest$|friends\.askers|castles\.|)"
                                              R"((clan|crew)\.(told|applicants)))");
    const QStringList pages{"character.today.date", "character.grade_s.map"}, nothing{"", "0", "false", "[]"};
    const bool isFounded = change.was.isEmpty() && (!change.isOwn() || change.name.contains(ofLooking));
    return isFounded || pages.contains(change.name) || change.name.contains(ofTelling) ||
           (nothing.contains(change.was) && nothing.contains(change.is));
}

} // namespace

Ledger ledgerOf(const Value& books, const Value& characterId)
{
    Ledger lines;
    for (const auto& [table, rows] : books.fields())
        for (const Value& row : rows) {
            const bool isPlayer = table == "character" && row["id"] == characterId;
            const QString name = isPlayer ? table : table + "/" + row["id"].toString();
            if (const Result<Value> state = json::read(row["state"].toBytes()))
                list(name, *state, lines);
            else
                lines[name] = QString::fromUtf8(json::write(row));
        }
    return lines;
}

bool Change::isOwn() const
{
    return !name.startsWith("shared/") && !name.startsWith("character/");
}

bool Change::isPossession() const
{
    static const QRegularExpression possession(R"(^account/\d+\.tokens$|^character\.(gold|tp|ss|xp|prestige|merit|)"
                                               R"(pvp_points|level|rank|pets|inventory\..+)$)");
    return name.contains(possession);
}

std::vector<Change> changesBetween(const Ledger& before, const Ledger& after)
{
    Ledger either = before;
    either.insert(after);
    std::vector<Change> changes;
    for (const QString& name : either.keys())
        if (const Change change{name, before.value(name), after.value(name)};
            change.was != change.is && !isBookkeeping(change))
            changes.push_back(change);
    return changes;
}

qint64 countIn(const QString& line)
{
    return line.startsWith('[') ? json::read(line.toUtf8())->size() : line.toLongLong();
}
