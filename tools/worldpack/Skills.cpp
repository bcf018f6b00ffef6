// The skills of the academy with their higher ranks, and the classes' skills. A file is named after its element.
#include "platform/data/Numbers.h"
#include "worldpack/Deed.h"
#include "worldpack/Shops.h"

#include <QFileInfo>

namespace worldpack {
namespace {

// Caps the level of further ranks only; a skill's own level may be higher.
constexpr int highestLevelNeeded = 80;
constexpr int levelsBetweenRanks = 10;
constexpr int beyondAnyDodge = 1000; // it is taken off the target's dodge, which buffs raise above 100

// What the battle does with the skill by its id or its element.
QString smallPrint(const Entry& entry, const QString& element)
{
    // The leading space parts this from the description it is appended to.
    QString text = entry.fields.has("says") ? ' ' + entry.text("says") : QString();
    return element == "taijutsu" ? text + " Costs 5% HP." : text;
}

void addSkill(World& world, const Entry& entry, const QString& element, const QString& shop, double rank)
{
    const int level = entry.level();
    const Curve& curve = world.curve;
    const Deed deed(world, entry, world.scale(level, rank));
    const double gold = curve.at("price", level) * curve.of("priceOfKind", "skill", entry);
    // Taijutsu and class skills cost no cp, however much the deed exerts.
    const double cost = element == "taijutsu" || element == "class" ? 0 : curve.at("skillCost", level) * deed.exertion;

    // The prices are joined second, so they win over fields of the same name in the skill's
    // record.
    Value record =
        joined(skillRecord(world, entry, element, curve.at("effectSize", level)), prices(world, entry, shop, gold));
    record.set("level", level)
        .set("description", deed.description + smallPrint(entry, element))
        .set("cooldown", deed.cooldown);
    record.set("damage", roundHalfUp(curve.at("skillDamage", level) * deed.power)).set("cp_cost", roundHalfUp(cost));
    record.set("target", deed.target())
        .set("multi_hit", deed.onAll)
        .set("hit_chance", entry["sure"].toBool() ? beyondAnyDodge : 0);
    // Only the pvp shop sets price_pvp; the record then has the amount under both names.
    if (record.has("price_pvp"))
        record.set("item_price_pvp", record["price_pvp"]);
    world.add("skills", entry, joined(record, entry.pick("category follows")));
    world.add("skill-effect", entry, Value::record({{"skill_id", entry.id()}, {"skill_effect", deed.effects}}));
}

// The advanced academy sells each further rank for tokens.
void addHigherRanks(World& world, const Entry& entry, const QString& element)
{
    const Value ids = entry["ranks"];
    for (int step = 1; step <= ids.size(); ++step) {
        // Needs a copy of the fields, or the changes below would reach the first rank, which offer
        // still reads.
        Entry higher{entry.place, entry.fields.copy()};
        higher.fields.set("id", ids[step - 1]).set("name", entry.text("name") + rankSuffix(step + 1));
        // A skill of level 60 with three further ranks has them at 70, 80 and 80.
        higher.fields.set("level", std::min(highestLevelNeeded, entry.level() + levelsBetweenRanks * step));
        // Makes a chain: the first further rank follows the skill itself, and a later one follows
        // the id before it in the list.
        higher.fields.set("studs", step + 1).set("follows", step == 1 ? Value(entry.id()) : ids[step - 2]);
        // The last argument climbs to 1: three ranks get 1/3, 2/3 and 1, against 0 for the skill
        // itself. They cost tokens even if the skill was sold for something else.
        addSkill(world, higher, element, "tokens", double(step) / ids.size());
    }
}

void offer(World& world, const Entry& entry, const QString& element, const QString& shop)
{
    // The screens list lightning as thunder.
    const QString tab = element == "lightning" ? "thunder" : element;
    if (shop == "gold" || shop == "tokens")
        append(world.screen("academy"), tab, entry.id());
    // A skill for tokens thus stands both in the academy and on the normal shop's shelf. shelve
    // passes over "none".
    if (shop != "gold")
        shelve(world, shop, "skills", entry.id());
    // Files whose name ends in "jutsu", such as taijutsu, stay out of this list.
    if ((shop == "gold" || shop == "tokens") && !element.endsWith("jutsu"))
        append(world.screen("sow"), tab, entry.id());
}

} // namespace

void addSkills(World& world)
{
    for (const QString& path : world.source.filesIn("skills")) {
        const QString element = QFileInfo(path).baseName();
        for (const Entry& entry : world.source.records(path)) {
            entry.allow(Deed::keys + QString(Deed::skillKeys) + " level sure ranks shop premium category");
            entry.need("effect");
            // A class skill isn't sold unless the entry names a shop; other skills go for gold.
            const QString shop = entry["shop"].orElse(element == "class" ? "none" : "gold").toString();
            addSkill(world, entry, element, shop, 0);
            addHigherRanks(world, entry, element);
            // Only the first rank is offered; the further ones get records, but no place in these
            // lists.
            offer(world, entry, element, shop);
        }
    }
}

} // namespace worldpack
