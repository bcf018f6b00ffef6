// Missions, each file named after its grade, and the backgrounds before which they are fought.
#include "platform/data/Numbers.h"
#include "worldpack/World.h"

#include <QFileInfo>

namespace worldpack {
namespace {

constexpr int enemiesInABattle = 3;

// Answers the first background that shows each place: missions name the place.
QHash<QString, QString> addBackgrounds(World& world)
{
    QHash<QString, QString> byPlace;
    for (const Entry& entry : world.source.records("backgrounds.json")) {
        entry.allow("id place stages");
        append(world.screen("backgrounds"), "list", entry.pick("id").set("art", entry.pick("place stages")));
        // Backgrounds with a list of stages, and repeats of a place, stay in the list above, but
        // missions can't reach them by place and the encyclopedia leaves them out.
        if (entry["stages"].isList() || byPlace.contains(entry.text("place")))
            continue;
        byPlace[entry.text("place")] = entry.id();
        append(world.screen("encyclopedia"), "background", entry.id());
    }
    return byPlace;
}

Value rewardsOf(const Curve& curve, const Entry& entry, const QString& grade)
{
    const int level = entry.level();
    const double share = curve.of("rewardOfGrade", grade, entry);
    // Only the grades tp and ss give training points, each its own kind; other missions get 0. The
    // grade's share doesn't scale them.
    const auto points = [&](const char* kind) {
        return grade == kind ? roundHalfUp(curve.at("trainingPoints", level)) : 0;
    };
    // With an experience of 1000, 8 missions a level and a share of 0.5, a mission gives 62.5,
    // rounded up to 63.
    return Value::record({{"xp", roundHalfUp(share * curve.experience(level) / curve.at("missionsPerLevel", level))},
                          {"gold", roundHalfUp(share * curve.at("missionGold", level))},
                          {"tp", points("tp")},
                          {"ss", points("ss")},
                          {"materials", entry["finds"].orElse(Value::list())}});
}

// Flattens both talks into one list, with "before" in front of "after". A line in the source is a
// pair: the speaker, then the words.
Value dialogueOf(const Entry& entry)
{
    Value lines = Value::list();
    for (const char* when : {"before", "after"})
        for (const Value& line : entry[when])
            lines.push(Value::record({{"when", when}, {"who", line[0]}, {"says", line[1]}}));
    return lines;
}

} // namespace

void addMissions(World& world)
{
    // Has to come first: the places of missions are checked against these and replaced by their
    // ids.
    const QHash<QString, QString> backgrounds = addBackgrounds(world);
    for (const QString& path : world.source.filesIn("missions")) {
        // The grade comes from the file name alone, missions/c.json giving c. It also decides the
        // rewards, so renaming a file changes them.
        const QString grade = QFileInfo(path).baseName();
        for (const Entry& entry : world.source.records(path)) {
            entry.allow("id name text level place enemies finds before after story premium");
            const QString place = entry["place"].toString();
            // A place may be left out, but one that is given needs a background without stages.
            if (!place.isEmpty() && !backgrounds.contains(place))
                entry.fail(QString("no background shows \"%1\"").arg(place));
            if (entry.need("enemies").size() > enemiesInABattle)
                entry.fail(QString("a battle has room for %1 enemies").arg(enemiesInABattle));
            Value record = entry.pick("id level enemies story").set("name", entry.need("name")).set("grade", grade);
            // A mission without a place uses its own id as that of its background.
            record.set("description", entry.need("text")).set("bg", place.isEmpty() ? entry.id() : backgrounds[place]);
            record.set("premium", entry["premium"].toBool()).set("dialog", dialogueOf(entry));
            world.add("mission", entry, record.set("rewards", rewardsOf(world.curve, entry, grade)));
        }
    }
}

} // namespace worldpack
