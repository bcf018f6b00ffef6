/*
 * Turns skill records into the HTML text of tooltips, for ordinary skills, sage skills and class
 * skills. Each entry point takes a record, mixes in figures of the player when there is one, and
 * joins titles from the language library with coloured lines. The sage texts come as templates,
 * whose bracketed places are filled from a table of fields. Without a player the record's own cost
 * and the base amounts are shown.
 */
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/ButtonData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/data/TooltipData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/utils/Texts.h"
#include "platform/data/Numbers.h"

namespace legacy {

namespace {

// The places in a sage skill's text, for each of its three effects. `%1` is the effect's number.
struct SagePlace {
    // Both strings carry `%1`, so one row serves effects 1 to 3: with 2 the first row reads
    // `effect_chancetoeffect_2`.
    const char* place;
    const char* field;
    // An amount of 30 with factor -1 and plus 100 shows 70; with factor 1 it shows 130.
    int plus = 0, factor = 1; // what is shown is the field times the factor, and more
    // Without `keepsSign` a minus is dropped, so an amount of -20 reads 20. `isWhole` takes the
    // field as an integer before the sum.
    bool keepsSign = false, isWhole = false;
};
constexpr SagePlace sagePlaces[] = {
    {"[valCHANCETOEFFECT_%1]", "effect_chancetoeffect_%1"},
    {"[valCHANCETOHIT_%1]", "effect_chancetohit_%1"},
    {"[valAMOUNT_%1]", "effect_amount_%1"},
    {"[val100minusAMOUNT_%1]", "effect_amount_%1", 100, -1, true},
    {"[val100plusAMOUNT_%1]", "effect_amount_%1", 100, 1, true},
    {.place = "[valTURN_%1]", .field = "duration_%1", .plus = -1, .isWhole = true},
};

QString unsignedText(double number)
{
    return numberText(std::abs(number));
}

// Works on its own copy of the text, and a place that the text lacks costs nothing but a search.
QString sageDescription(QString text, const Value& level)
{
    for (int effect = 1; effect <= 3; ++effect) {
        for (const SagePlace& one : sagePlaces) {
            const Value field = level[QString(one.field).arg(effect)];
            const double shown = (one.isWhole ? field.toInt() : field.toNumber()) * one.factor + one.plus;
            text.replace(QString(one.place).arg(effect), one.keepsSign ? numberText(shown) : unsignedText(shown));
        }
        // The requirement is a list parted by '|', and its fourth part is the amount: "a|b|c|25"
        // gives 25. With an empty requirement the place stays in the text as it is.
        const QString requirement = level[QString("effect_requirement_%1").arg(effect)].toString();
        if (!requirement.isEmpty())
            text.replace(QString("[valreqAMOUNT_%1]").arg(effect),
                         unsignedText(Value(requirement.section('|', 3, 3)).toNumber()));
    }
    text.replace("[valDAMAGE]", unsignedText(level["skill_damage"].toNumber()));
    return text.replace("[valLEVEL]", unsignedText(level["skill_level"].toNumber()));
}

} // namespace

QString TooltipData::skill(const Value& record) const
{
    // From two hits on, the damage is that of all hits together, rounded only after the product:
    // 12.5 with 3 hits is 37.5 and shows 38.
    double damage = record["damage"].toInt();
    if (const int hits = record["skill_hit_num"].toInt(); hits >= 2)
        damage = roundHalfUp(record["damage"].toNumber() * hits);
    const double cp = player() ? shownCp(record, *player()) : record["cp"].toNumber();
    // A healing skill keeps its amount in `damage` too; only the title and the colour change.
    const bool heals = record["effect"]["type"].toString() == SkillData::EFFECT_TYPE_HEAL;

    return nameOf(record) + "<br>(" + getSkillTypeName(record["type"].toString()) + ")<br><br>" +
           title(TitleData::LEVEL) + ": " + record["level"].toString() + "<br>" +
           inColor(blue, title(TitleData::CHAKRA) + ": " + numberText(cp)) + "<br>" +
           inColor(heals ? green : red,
                   title(heals ? TitleData::HEAL : TitleData::DAMAGE) + ": " + numberText(damage)) +
           "<br>" + title(TitleData::COOLDOWN) + ": " + record["cooldown"].toString() +
           described(record["description"].toString());
}

// Of several effects, the last one counts.
double TooltipData::shownCp(const Value& skill, const CharacterBase& fighter)
{
    const Value buffs = fighter.getBattleBuff(), debuffs = fighter.getBattleDebuff();
    const double cp = skill["cp"].toNumber();
    // A percentage of the base cost: 50 with an amount of 150 gives 75.
    const auto share = [cp](const Value& effect) { return cp * effect["amount"].toInt() / 100; };

    // Each step below starts again from `cp`, not from `shown`, so effects replace one another and
    // the order of the steps decides. A cost of 100 under the illusion and a later share of 80
    // shows 80, not 112.
    double shown = cp;
    const Value seal = debuffs[BattleData::SKILL_341], illusion = debuffs[BattleData::EFFECT_CUBE_ILLUSION];
    if (CharacterBase::isActive(illusion))
        shown = cp * 1.4;
    if (CharacterBase::isActive(seal))
        shown = share(seal);
    // This one only makes worse what is dear already.
    const bool isDear = CharacterBase::isActive(illusion) || CharacterBase::isActive(seal);
    if (isDear && CharacterBase::isActive(debuffs[BloodlineData::EFFECT_EXTRA_CP_USE]))
        shown = cp * 2;
    // Here the amount is what is taken off, so 30 leaves 70 of 100; in the next step it is the
    // share that remains.
    if (const Value buff = buffs[BattleData::EFFECT_PET_SAVE_CP]; CharacterBase::isActive(buff))
        shown = cp * (1 - buff["amount"].toInt() / 100.0);
    if (const Value buff = buffs[BattleData::EFFECT_REDUCE_CP_REQUIRE]; CharacterBase::isActive(buff))
        shown = share(buff);
    return roundHalfUp(shown);
}

// An unknown type gives an empty string, which leaves empty brackets in the text of `skill`.
QString TooltipData::getSkillTypeName(const QString& type) const
{
    constexpr std::pair<Text, Text> buttons[] = {
        {SkillData::TYPE_WIND, ButtonData::WIND},         {SkillData::TYPE_FIRE, ButtonData::FIRE},
        {SkillData::TYPE_LIGHTNING, ButtonData::THUNDER}, {SkillData::TYPE_EARTH, ButtonData::EARTH},
        {SkillData::TYPE_WATER, ButtonData::WATER},       {SkillData::TYPE_TAIJUTSU, ButtonData::TAIJUTSU},
        {SkillData::TYPE_GENJUTSU, ButtonData::GENJUTSU},
    };
    for (const auto& [name, key] : buttons) {
        if (type == name)
            return the<Outside>().language->btnTxt(key);
    }
    return {};
}

QString TooltipData::senjutsu(const QString& id, const Value& record) const
{
    // Only the first entry of `effect` is shown.
    Value level = record["effect"][0];
    if (id == "senjutsu_skill3000" && player())
        level.set("skill_sp", player()->maxSP()); // it takes all there is

    const bool isPassive = record["senjutsu_type"].toInt() == SenjutsuData::SKILL_TYPE_PASSIVE;
    // A passive skill or a zero shows a dash. The cooldown doesn't pass through here, so its dash
    // depends on `isPassive` alone.
    const auto shown = [&](const Value& number) {
        return isPassive || number.toNumber() == 0 ? QString("-") : number.toString();
    };
    QString text = nameOf(record);
    if (isPassive)
        text += "<br>" + inColor(gold, '(' + title(TitleData::PASSIVE) + ' ' + title(TitleData::SKILL) + ')');
    text += "<br><br>" + inColor(red, title(TitleData::DAMAGE) + ": " + shown(level["skill_damage"])) + "<br>" +
            inColor(orange, title(TitleData::SP) + ": " + shown(level["skill_sp"])) + "<br>" +
            inColor(gold, title(TitleData::COOLDOWN) + ": " + (isPassive ? "-" : record["cooldown"].toString()));
    const QString description = sageDescription(record["tooltip"].toString(), level);
    return "<font size='13'>" + text + (description.isEmpty() ? "" : "<br>" + description) + "</font>";
}

QString TooltipData::classSkill(const QString& id, const Value& record) const
{
    const int levels = player() ? std::max(0, int(player()->getLevel()) - 60) : 0;
    // The amount grows with each level above 60: at level 80, `skill2004` has 700 + 64 * 20 = 1980
    // and `skill2000` has 2400. Up to level 60, or with no player, the base stays.
    const int amount = id == "skill2004" ? 700 + 64 * levels : id == "skill2000" ? 1000 + 70 * levels : 0;
    const Value classes = the<Outside>().language->txt(1580);
    QString description = record["description"].toString();
    // Up to two places get the same amount, one in each pass.
    for (int place = 0; place < 2; ++place)
        description = replaceFirst(description, "[valamount]", QString::number(amount));
    // `special_class` counts from 1, the list of class names from 0.
    return nameOf(record) + "<br>(" + classes[record["special_class"].toInt() - 1].toString() + ')' +
           described(description);
}

} // namespace legacy
