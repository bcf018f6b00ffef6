// Talents and sage skills: each has a record in the skill table, and one for each of its ten levels.
#include "platform/data/Numbers.h"
#include "worldpack/Deed.h"
#include "worldpack/Shops.h"

#include <QFileInfo>

namespace worldpack {
namespace {

constexpr int levels = 10;
constexpr int firstTalentLevel = 40;
constexpr int firstSageLevel = 80;
const QString skillKeys = Deed::keys + QString(Deed::skillKeys) + " numbers outrolls";

// One level of a skill. Without an effect to show, a skill is always on and its "does" lists stats.
struct Step {
    Value record; // the fields that talents and sage skills share
    QString description;
    QString target = "Self";
    int cooldown = 0;
    double power = 0;
    double exertion = 0;
};

// "numbers" are fields that the battle reads by name: a range such as "1..10", or a list with one value a level. They
// may stand within records and lists, beside plain words; "says" then names them by their path, as
// {on_death.recover_hp}.
struct Numbers {
    const Entry& entry;
    Scale scale;
    int level;
    QString says = entry["says"].toString();

    Value at(const QString& path, const Value& written)
    {
        const QString within = path.isEmpty() ? path : path + '.';
        Value read = written.isRecord() ? Value::record() : Value::list();
        if (written.isRecord()) {
            for (const auto& [field, value] : written.fields())
                read.set(field, at(within + field, value));
        } else if (written.isList() && (written[0].isRecord() || written[0].isText())) {
            for (const Value& value : written)
                read.push(at(within + QString::number(read.size()), value));
        } else {
            read = figure(path, written);
            says.replace('{' + path + '}', read.toString());
            if (path == entry["outrolls"].toString())
                read = read.toNumber() + 1; // the battle wants it above the roll, not just level with it
        }
        return read;
    }

    Value figure(const QString& path, const Value& written) const
    {
        if (written.isList() && written.size() != levels)
            entry.fail(QString("\"%1\" needs %2 values").arg(path).arg(levels));
        if (written.isList())
            return written[level - 1];
        const QString text = written.toString();
        return !text.isEmpty() && text.front().isLetter() ? written : Value(scale.number(text, entry));
    }
};

QString addNumbers(const Value& record, const Entry& entry, const Scale& scale, int level)
{
    Numbers numbers{entry, scale, level};
    joined(record, numbers.at({}, entry["numbers"].orElse(Value::record())));
    return numbers.says.isEmpty() ? QString() : ' ' + numbers.says;
}

Step stepOf(const World& world, const Entry& entry, const Value& skill, int characterLevel, int level)
{
    const Scale scale = world.scale(characterLevel, double(level - 1) / (levels - 1));
    Step step{Value::record(
        {{"id", QString("%1:%2").arg(entry.id()).arg(level)}, {"skill_id", entry.id()}, {"level", level}})};
    if (entry.fields.has("effect")) {
        const Deed deed(world, entry, scale);
        const double growth = world.curve.of("treeLevel", QString::number(level), entry);
        const double exertion = deed.cooldown > 0 ? deed.exertion * growth : 0; // what plays by itself is free
        step = {step.record, deed.description, deed.target(), deed.cooldown, deed.power * growth, exertion};
        step.record.set("effects", deed.effects).set("multi_hit", deed.onAll).set("anims", skill["anims"]);
        step.record.set("attack_hit_position", skill["attack_hit_position"]);
    } else {
        const Described stats = world.stats.asStats(entry, scale);
        step.description = describe(entry, stats.sentences);
        step.record.set("passive_stats", stats.records);
    }
    step.description += addNumbers(step.record, entry, scale, level);
    step.record.set("target", step.target);
    return step;
}

// A talent's damage and cost count for each level of the character.
double perLevel(const World& world, const char* row, double times)
{
    return hundredths(times * world.curve.at(row, firstTalentLevel) / firstTalentLevel);
}

// The skill table shows the last level. The battle reads it there when it plays a skill that nobody chose.
Value addTreeSkill(World& world, const Entry& entry, const QString& element, int characterLevel)
{
    Value skill = skillRecord(world, entry, element, world.curve.at("effectSize", characterLevel));
    const Step last = stepOf(world, entry, skill, characterLevel, levels);
    skill.set("level", characterLevel).set("description", last.description).set("cooldown", last.cooldown);
    if (element == "talent")
        skill.set("damage", perLevel(world, "skillDamage", last.power))
            .set("cp_cost", perLevel(world, "skillCost", last.exertion));
    else
        skill.set("damage", roundHalfUp(world.curve.at("skillDamage", characterLevel) * last.power));
    world.add("skills", entry, skill.set("target", last.target).set("multi_hit", last.target == "All"));
    if (skill.has("anims"))
        world.add("skill-effect", entry,
                  Value::record({{"skill_id", entry.id()}, {"skill_effect", last.record["effects"]}}));
    return skill;
}

void addTalentSkill(World& world, const Entry& entry, const QString& type)
{
    const Value skill = addTreeSkill(world, entry, "talent", firstTalentLevel);
    for (int level = 1; level <= levels; ++level) {
        Step step = stepOf(world, entry, skill, firstTalentLevel, level);
        step.record.set("type", type).set("skill_target", step.target).set("skill_cooldown", step.cooldown);
        step.record.set("talent_skill_name", entry["name"]).set("talent_skill_description", step.description);
        step.record.set("talent_skill_damage", perLevel(world, "skillDamage", step.power));
        step.record.set("talent_skill_cp_cost", perLevel(world, "skillCost", step.exertion));
        world.add("talents", entry, step.record);
    }
}

Value placeInTree(const Entry& entry)
{
    Value place = Value::record({{"talent_skill_id", entry.id()},
                                 {"talent_skill_name", entry["name"]},
                                 {"talent_skill_description", entry["text"]}});
    for (int link = 0; link < entry["after"].size(); ++link)
        place.set(link == 0 ? "talent_link_skill_id" : "talent_link_skill_id2", entry["after"][link]);
    return place;
}

void addTalent(World& world, const Entry& talent, const QString& id)
{
    talent.allow("name text type picture shop premium skills");
    const QString type = talent.text("type");
    const double gold = world.curve.at("price", firstTalentLevel) * world.curve.of("priceOfKind", type, talent);
    const Value price = prices(world, talent, talent["shop"].orElse("gold").toString(), gold);
    const Value art = Value::record({{"picture", talent.need("picture")}, {"element", "talent"}});
    world.screen("talent_info")
        .set(id, Value::record({{"talent_name", talent.need("name")},
                                {"talent_description", talent.need("text")},
                                {"price_gold", price["price_gold"]},
                                {"price_token", price["price_tokens"]},
                                {"is_emblem", price["premium"]},
                                {"art", art}}));
    int place = 0;
    for (const Entry& entry : talent.parts("skills")) {
        entry.allow(skillKeys + " after");
        addTalentSkill(world, entry, type);
        world.screen("talent_description").set(QString("talent_%1_skill_%2").arg(id).arg(++place), placeInTree(entry));
    }
    append(world.screen("talent_shop"), type, Value::record({{"id", id}, {"lab", type}, {"skill", place}}));
}

void addSageSkill(World& world, const Entry& entry, const QString& type)
{
    entry.allow(skillKeys);
    const Value skill = addTreeSkill(world, entry, "sage", firstSageLevel);
    for (int level = 1; level <= levels; ++level) {
        Step step = stepOf(world, entry, skill, firstSageLevel, level);
        step.record.set("type", type).set("name", entry["name"]).set("description", step.description);
        step.record.set("damage", roundHalfUp(world.curve.at("skillDamage", firstSageLevel) * step.power));
        step.record.set("sp_cost", roundHalfUp(world.curve.at("sageCost", firstSageLevel) * step.exertion));
        world.add("senjutsu", entry, step.record.set("cooldown", step.cooldown));
    }
}

} // namespace

void addTalents(World& world)
{
    for (const QString& path : world.source.filesIn("talents"))
        addTalent(world, world.source.file(path), QFileInfo(path).baseName());
}

void addSageSkills(World& world)
{
    for (const QString& path : world.source.filesIn("sages"))
        for (const Entry& entry : world.source.records(path))
            addSageSkill(world, entry, QFileInfo(path).baseName());
}

} // namespace worldpack
