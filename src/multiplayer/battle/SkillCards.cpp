/*
 * Puts together the texts of skill cards from the fields of a skill's record. The functions for
 * the kinds of skill pick out name, kind, number lines and description, and card joins these in
 * one order, so a change of layout belongs there. The amount of a special class is worked out on
 * the spot from level and target, and showPools writes to a panel instead of returning a text.
 */
#include "multiplayer/battle/SkillCards.h"

#include "Combat/rules/Arithmetic.h"
#include "Combat/rules/actions/ActionsManager.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/ItemTexts.h"

namespace skillCards {
namespace {

QString valueLine(const char* color, const char* label, const Value& value)
{
    // A value the record lacks is shown as 0.
    return QString("<font color=\"%1\">%2%3</font>").arg(color, label, value.orElse(0).toString());
}

QString cpLine(const Value& cost)
{
    return valueLine("#0000ff", "CP Cost: ", cost);
}

QString cooldownLine(const Value& turns)
{
    return valueLine("#ffcc00", "Cooldown: ", turns);
}

QString card(const Value& name, const QString& kind, QStringList values, const Value& description)
{
    // An empty line is dropped, such as the effect of a skill that does nothing to life; with no
    // lines left, the description follows the kind directly.
    values.removeAll("");
    const QString numbers = values.isEmpty() ? QString() : values.join('\n') + "\n\n";
    return name.toString() + "\n(" + kind + ")\n\n" + numbers + description.toString();
}

QString withAmount(QString description, qint64 amount)
{
    const QString mark = "[valamount]";
    const qsizetype place = description.indexOf(mark);
    // Only the first mark is replaced, and a description without one comes back unchanged.
    return place < 0 ? description : description.replace(place, mark.size(), QString::number(amount));
}

QString poolInThousands(int current, int maximum)
{
    // Each side is judged by itself: 9500 of 12345 reads 9500/12.3k. Exactly 10000 is still
    // written out.
    const auto shortened = [](int amount) {
        return amount > 10000 ? QString::number(amount / 1000.0, 'f', 1) + 'k' : QString::number(amount);
    };
    return shortened(current) + '/' + shortened(maximum);
}

} // namespace

QString damageLine(const Value& amount)
{
    return valueLine("#ff0000", "Damage: ", amount);
}

QString healLine(const Value& amount)
{
    return valueLine("#00ff00", "Heal: ", amount);
}

QString plain(const Value& skill, const QString& effect, const Value& cpCost)
{
    // A type outside this table reads as Skill.
    static const QHash<int, QString> kinds{{1, "Wind"},  {2, "Fire"},     {3, "Lightning"}, {4, "Earth"},
                                           {5, "Water"}, {6, "Taijutsu"}, {7, "Genjutsu"},  {10, "Special Class"}};
    return card(
        skill["skill_name"], kinds.value(skill["skill_type"].toInt(), "Skill"),
        {"Level: " + skill["skill_level"].toString(), effect, cpLine(cpCost), cooldownLine(skill["skill_cooldown"])},
        skill["skill_description"]);
}

QString talent(const Value& atLevel, const Value& cpCost)
{
    return card(atLevel["talent_skill_name"], "Talent Skill",
                {damageLine(atLevel["talent_skill_damage"]), cpLine(cpCost), cooldownLine(atLevel["skill_cooldown"])},
                atLevel["talent_skill_description"]);
}

QString passiveTalent(const Value& talent)
{
    return card(talent["talent_skill_name"], "Passive Skill", {}, talent["talent_skill_description"]);
}

QString sage(const Value& skill)
{
    const QString kind = skill["type"] == "toad"    ? "Toad Senjutsu"
                         : skill["type"] == "snake" ? "Snake Senjutsu"
                                                    : "Senjutsu";
    return card(skill["name"], kind,
                {damageLine(skill["damage"]), valueLine("#ff5300", "SP Cost: ", skill["sp_cost"]),
                 cooldownLine(skill["cooldown"])},
                skill["description"]);
}

QString specialClass(const QString& skillId, double level, const std::optional<Target>& target)
{
    const Value skill = SkillLibrary.getSkillInfo(skillId);
    const double amount = classSkillAmount(skillId, level);
    QString description = skill["skill_description"].toString();
    // Other classes keep the library's description, and so does the surprise attack while there is
    // no target. With one, an amount of 500 against 300 of 1200 life gives 125. A maximum of 0
    // counts as 1, so nothing is divided by zero.
    if (skillId == combat::MEDICAL_CLASS)
        description = withAmount(description, combat::cut(amount));
    else if (skillId == combat::SURPRISE_ATTACK_CLASS && target)
        description =
            withAmount("Ignore target status. According to character's level and target remaining HP, this skill will "
                       "deal [valamount] damage. Used once only in each battle.",
                       combat::floorOf(amount * target->hp / std::max(1, target->maxHp)));
    return card(skill["skill_name"], "Special Class", {}, description);
}

void showPools(const Clip& panel, int hp, int maxHp, int cp, int maxCp)
{
    panel.show();
    panel["txt_hp"].setText(poolInThousands(hp, maxHp));
    panel["txt_cp"].setText(poolInThousands(cp, maxCp));
}

} // namespace skillCards
