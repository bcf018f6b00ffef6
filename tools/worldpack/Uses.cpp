// Finds what somebody would pay for or win, and then have no use for.
#include "Storage/Reward.h"
#include "worldpack/World.h"

namespace worldpack {
namespace {

// Whom a kit is for has its elements, and the window only shows things.
const QStringList handingOutNothing{"rules/start.json", "rules/villagers.json", "rules/showcase.json"};
const QString shown = "rewards_preview";

// Things are asked for below these keys.
const QStringList asking{"requirements", "requirement", "coin",  "badge",  "ticket",  "food",
                         "gourd",        "kunai",       "ramen", "jewels", "elements"};
// Below these they are sold, forged or drawn: never to somebody who has the only one already.
const QStringList offering{"market",  "hunting",  "chains", "training", "paket",
                           "package", "packages", "top",    "mid",      "common"};

// Those of the skill set that list a category.
const QStringList tabs{"clan", "shadowwar", "package", "leaderboard", "spending"};

struct Uses {
    QStringList asked, offered, promised; // ids, as often as they are named
};

void note(Uses& uses, QStringList Uses::*list, const Value& value)
{
    if (value.isText())
        for (const QString& entry : Reward::entriesOf(value))
            for (const QString& id : QSet{withGender(entry, 0), withGender(entry, 1)})
                uses.*list << id.section(':', 0, 0);
    for (const Value& item : value)
        note(uses, list, item);
    for (const auto& [key, field] : value.fields()) {
        if (key == shown)
            continue;
        note(uses, list, key);
        note(uses, asking.contains(key) ? &Uses::asked : offering.contains(key) ? &Uses::offered : list, field);
    }
}

Uses usesIn(const World& world)
{
    Uses uses;
    for (const char* folder : {"missions", "screens", "rules"})
        for (const QString& path : world.source.filesIn(folder))
            if (!handingOutNothing.contains(path))
                note(uses, &Uses::promised, world.source.file(path).fields);
    return uses;
}

bool isOwnedOnce(const QString& id)
{
    return id.startsWith("hair_") || id.startsWith("skill_");
}

} // namespace

void checkUses(const World& world)
{
    constexpr int lastElement = 5;
    const Uses uses = usesIn(world);
    const auto places = [&](const Value& id) {
        return uses.offered.count(id.toString()) + uses.promised.count(id.toString());
    };
    for (const Value& item : world.tables["library"])
        if (item["type"] == "material" && !item.has("mp") && places(item["id"]) > 0 &&
            !uses.asked.contains(item["id"].toString()))
            world.fail("library", item, "can be had, and nothing takes it: it needs a recipe");

    for (const Value& skill : world.tables["skills"])
        if (skill["type"].toInt() <= lastElement && !tabs.contains(skill["category"].toString()) &&
            (places(skill["id"]) > 0 || skill.has("price_pvp")))
            world.fail("skills", skill,
                       "can be had without its element, and would then stand in no tab of the skill set: it needs one "
                       "of the categories " +
                           tabs.join(", "));

    for (const char* table : {"library", "skills"})
        for (const Value& record : world.tables[table])
            if (isOwnedOnce(record["id"].toString()) && !record["buyable"].toBool() &&
                uses.promised.contains(record["id"].toString()) && places(record["id"]) > 1)
                world.fail(table, record,
                           "is owned once and has no price: where it is promised, it must be had nowhere else");
}

} // namespace worldpack
