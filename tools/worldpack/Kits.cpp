// Completes the villagers and the ready account's further characters: whatever a kit doesn't say follows from its
// level.
#include "platform/data/Bytes.h"
#include "worldpack/World.h"

namespace worldpack {
namespace {

// By element number, from 1.
constexpr struct ElementNames {
    const char* points;
    // Differs from the name in the points for lightning only, which the academy lists as thunder.
    const char* academy;
} elementNames[] = {
    {"wind", "wind"}, {"fire", "fire"}, {"lightning", "thunder"}, {"earth", "earth"}, {"water", "water"}};

constexpr int levelsOfARank = 20;
constexpr int skillsInUse = 8;
constexpr int highestSkillLevel = 10;

// Fills one kit in place. Nothing is returned: kit shares its record with the world's rules, as
// copies of a Value do, so what is set here ends up there. The steps work out their values even
// where the kit has its own, so a bad element or shelf id fails either way.
class Outfitter {
public:
    Outfitter(World& world, const Entry& entry, bool premium)
        : world(world), entry(entry), kit(entry.fields), level(entry.level()), premium(premium)
    {
    }

    void complete()
    {
        // One step per twenty levels, in odd numbers: levels 1 to 20 give 1, 21 to 40 give 3, 41
        // to 60 give 5. Taking 1 off the level keeps level 20 in the first step.
        offer("rank", 1 + 2 * ((level - 1) / levelsOfARank));
        dress();
        spendPoints();
        chooseSkills();
        learnTalents();
        learnSageSkills();
        raise(kit["pet"]);
        for (const Value& pet : kit["morePets"])
            raise(pet);
    }

private:
    // The kit's own value wins; only a missing one is filled in.
    void offer(const QString& field, const Value& value) { kit.set(field, kit[field].orElse(value)); }

    // Taste goes by the name, so that it is the same at every packing.
    Value favourite(const QString& topic, const Value& choices) const
    {
        // Six hex digits make a number below 2^24, which fits in a uint. The topic is hashed along
        // with the name, so that the picks for different fields don't move together. The remainder
        // depends on the length of the list, so one more choice can change what existing
        // characters get. The max keeps an empty list from dividing by zero.
        const uint taste = bytes::sha256((entry.text("name") + topic).toUtf8()).left(6).toUInt(nullptr, 16);
        return choices[int(taste % std::max(choices.size(), 1))];
    }

    // Answers the first record with the id. An unknown id ends the packing, as fail doesn't come
    // back.
    Value recordOf(const char* table, const Value& id) const
    {
        for (const Value& record : world.tables[table])
            if (record["id"] == id)
                return record;
        entry.fail(QString("there is no \"%1\"").arg(id.toString()));
    }

    // The ids of so many that the character may use, from the highest level down.
    QStringList best(const char* table, const QStringList& ids, int count) const
    {
        // Ids with "%s" are filled in with the character's gender before the lookup, because
        // records exist only for the full id. Premium records drop out unless the character is
        // premium.
        std::vector<Value> allowed;
        for (const QString& id : ids)
            if (const Value record = recordOf(table, QString(id).replace("%s", kit["gender"].toString()));
                record["level"].toInt() <= level && (premium || !record["premium"].toBool()))
                allowed.push_back(record);
        // Stable, so equal levels keep the order of ids: at level 25, records of levels 10, 20, 20
        // and 30 with a count of 2 give both of level 20, the first listed in front.
        std::ranges::stable_sort(allowed, std::greater(), [](const Value& record) { return record["level"].toInt(); });
        QStringList found;
        for (const Value& record : allowed)
            found << record["id"].toString();
        return found.mid(0, count);
    }

    void dress()
    {
        constexpr struct {
            const char* piece;
            const char* shelf;
            // Taste picks among this many of the highest that are allowed. A small number keeps
            // gear near the character's level, while 99 lets hair come from far below it.
            int choices;
            bool gendered;
        } pieces[] = {{"weapon", "weapons", 3},
                      {"back", "backs", 3},
                      {"accessory", "accs", 3},
                      {"set", "sets", 4, true},
                      {"hair", "hairs", 99, true}};
        const QString gender = entry.text("gender");
        for (const auto& [piece, shelf, choices, gendered] : pieces) {
            // The normal catalogue is where shelve puts things for gold and tokens. Gear for pvp,
            // clan or crew money has to be named in the kit.
            QStringList ids = world.screen("shop")["normal"][shelf].toStringList();
            // Drops the other gender's ids and keeps the shared ones with "%s", which best then
            // fills in.
            if (gendered)
                ids.removeIf([&](const QString& id) { return !id.endsWith(u'_' + gender) && !id.endsWith("%s"); });
            offer(piece, favourite(piece, best("library", ids, choices)));
        }
        // Face and hair colour come from lists in the rules, with no check of level or premium.
        const Value looks = world.rules["villagers"]["usualLooks"];
        offer("face", favourite("face", looks["faces"]));
        offer("hairColor", favourite("hairColor", looks["hairColors"]));
    }

    // A point a level, dealt out to the character's elements in turn.
    void spendPoints()
    {
        const Value elements = entry.need("elements");
        Value points = Value::record();
        // Level 5 with elements 1 and 3 gives wind 3 and lightning 2: points left over go to the
        // elements named first.
        for (int point = 0; point < level; ++point) {
            const char* name = namesOf(elements[point % std::max(elements.size(), 1)]).points;
            points.set(name, points[name].toInt() + 1);
        }
        offer("points", points);
    }

    const ElementNames& namesOf(const Value& element) const
    {
        // Checked before indexing, as element 1 stands at place 0.
        if (element.toInt() < 1 || element.toInt() > std::ssize(elementNames))
            entry.fail("an element is a number from 1 to 5");
        return elementNames[element.toInt() - 1];
    }

    void chooseSkills()
    {
        const Value academy = world.screen("academy");
        // One of the two schools by taste, then the kit's elements. The school's skills stand
        // first, so they win a tie in level. addSkills puts only first ranks into these lists.
        QStringList taught = academy[favourite("school", {"taijutsu", "genjutsu"}).toString()].toStringList();
        for (const Value& element : kit["elements"])
            taught << academy[namesOf(element).academy].toStringList();
        offer("skills", best("skills", taught, skillsInUse));
    }

    // Holds the level between 1 and 10, so callers may pass the raw result of a formula: 12
    // becomes 10.
    QString trained(const Value& skill, int skillLevel) const
    {
        return skill.toString() + u':' + QString::number(std::clamp(skillLevel, 1, highestSkillLevel));
    }

    void learnTalents()
    {
        const Value descriptions = world.screen("talent_description");
        QStringList learned;
        for (const QString& talent : kit["talents"].toStringList()) {
            // The keys of the screen tell which skills a talent has; no match means that the kit
            // names an unknown talent.
            const QStringList places = descriptions.keys().filter("talent_" + talent + "_skill_");
            if (places.isEmpty())
                entry.fail(QString("there is no talent \"%1\"").arg(talent));
            // A tenth of the level, rounded up: level 10 trains to 1, 11 to 2 and 45 to 5.
            for (const QString& place : places)
                learned << trained(descriptions[place]["talent_skill_id"], (level + 9) / 10);
        }
        offer("talentSkills", learned);
    }

    // The mode's own skills grow with the level, from the one at which they unlock each other, unless the kit has their
    // sageLevels. Of those common to all modes it has what comes with any, and its commonSageSkills, grown as they are
    // sold.
    void learnSageSkills()
    {
        if (!kit.has("senjutsu"))
            return;
        const Value rules = world.rules["training"], inUse = rules["sages"]["inUse"];
        const int above = level - rules["sages"]["needs"]["level"].toInt();
        // One more for every full four levels above what the mode needs: nine above give linkLevel
        // plus 2.
        const int usual = rules["linkLevel"].toInt() + above / 4;
        QStringList learned, active;
        for (const Value& id : rules["sages"]["comesWithMode"])
            learned << trained(id, 1);
        for (const Value& id : kit["commonSageSkills"])
            learned << trained(id, rules["skillShop"]["skillLevel"].toInt());
        for (int place = 0; const Value& skill : world.tables["senjutsu"]) {
            // Takes only this mode's records of level 1, so that a skill isn't learned again for
            // its higher levels.
            if (skill["level"] != 1 || skill["type"] != kit["senjutsu"])
                continue;
            // The place counts this mode's skills only and moves on even for one that is left out,
            // so sageLevels must follow the order of the table. Where it has no number, the usual
            // one holds.
            const int skillLevel = kit["sageLevels"][place++].orElse(usual).toInt();
            // A 0 leaves the skill out. It has to be caught here, because trained would raise it
            // to 1.
            if (skillLevel == 0)
                continue;
            learned << trained(skill["skill_id"], skillLevel);
            // A skill without a cooldown is learned, but takes no place among those in use.
            if (skill["cooldown"].toInt() > 0)
                active << skill["skill_id"].toString();
        }
        if (active.isEmpty())
            entry.fail(QString("there is no sage mode \"%1\"").arg(entry.text("senjutsu")));
        offer("sageSkills", learned);
        // If first were 2, every 10 and most 5, a character 25 levels above would have 4 places,
        // and one 60 above would have 5.
        const int allowed = std::min(inUse["first"].toInt() + above / inUse["every"].toInt(), inUse["most"].toInt());
        offer("sageSkillsInUse", active.mid(0, allowed));
    }

    // A pet knows every attack that its level allows.
    void raise(Value pet) const
    {
        // A kit without a pet ends here.
        if (!pet.isRecord())
            return;
        const Value kind = recordOf("pet", pet["pet_swf"]);
        const int petLevel = pet["pet_level"].orElse(level).toInt();
        QStringList flags;
        // One flag per attack, in the order of the kind: at pet level 20, attacks of levels 1, 15
        // and 30 give "1,1,0".
        for (const Value& attack : kind["attacks"])
            flags << (attack["level"].toInt() <= petLevel ? "1" : "0");
        // The pet shares its record with the kit, so setting fields here is enough. A name or
        // skills that it has already are kept.
        pet.set("pet_name", pet["pet_name"].orElse(kind["name"]))
            .set("pet_level", petLevel)
            .set("pet_skills", pet["pet_skills"].orElse(flags.join(u',')));
    }

    World& world;
    const Entry entry;
    Value kit;
    const int level;
    const bool premium;
};

} // namespace

// Chooses from the shelves, academy lists and tables that other steps fill, so it has to run after
// them. The account's premium mark holds for all its further characters, while a villager has its
// own. The text before each kit is the place that a failure names.
void completeKits(World& world)
{
    const Value ready = world.rules["start"]["readyAccount"];
    for (const Value& kit : ready["moreCharacters"])
        Outfitter(world, {"rules/start.json: " + kit["name"].toString(), kit}, ready["premium"].toBool()).complete();
    for (const Value& kit : world.rules["villagers"]["villagers"])
        Outfitter(world, {"rules/villagers.json: " + kit["name"].toString(), kit}, kit["premium"].toBool()).complete();
}

} // namespace worldpack
