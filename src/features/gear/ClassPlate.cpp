/*
 * Fills a plate from the skill library, with the amount worked out once and then used for the
 * description, the number, its colour and the damage icon.
 */
#include "features/gear/ClassPlate.h"

#include "Storage/Character.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/Badges.h"
#include "app/kit/ItemTexts.h"

namespace {

const QString healerClass = "skill_4000", swordClass = "skill_4004";

// The two named classes take their amount from the player's level. Another base class has none,
// and the rest have one if their skill_damage is above 0. Returning nothing instead of 0 lets the
// plate show a dash.
std::optional<int> amountOfClass(const QString& id)
{
    const int damage = SkillLibrary.getSkillInfo(id)["skill_damage"].toInt();
    if (id == healerClass || id == swordClass)
        return int(classSkillAmount(id, Character.level()));
    return !SpecialClass::isBaseClass(id) && damage > 0 ? std::optional(damage) : std::nullopt;
}

} // namespace

void describeClass(const Clip& plate, const QString& id, Kestrova& icons, const QString& iconFolder)
{
    const Value skill = SkillLibrary.getSkillInfo(id);
    const std::optional<int> amount = amountOfClass(id);
    const bool isBase = SpecialClass::isBaseClass(id);
    const int cooldown = isBase ? 0 : skill["skill_cooldown"].toInt();
    QString description = skill["skill_description"].toString();
    const QString mark = "[valamount]";
    // Without a mark in the text indexOf gives -1, and nothing is replaced. Otherwise the first
    // mark alone is.
    if (const qsizetype at = description.indexOf(mark); at >= 0)
        description.replace(at, mark.size(), QString::number(amount.value_or(-1)));

    plate["skillNameTxt"].setText(skill["skill_name"].toString());
    plate["currskillTxt"].setText(description);
    plate["healTxt"].setText(amount ? QString::number(*amount) : "-");
    plate["healTxt"].setTextColor(!amount ? Qt::white : id == healerClass ? Qt::green : Qt::red);
    plate["cooldownTxt"].setText(cooldown > 0 ? QString::number(cooldown) : "-");
    plate["healIcon"].setVisible(id == healerClass);
    // A base class other than the healer shows this icon even without an amount.
    plate["damageIcon"].setVisible(isBase ? id != healerClass : amount.has_value());
    plate["classMC"].setVisible(isBase);
    plate["classMC"].gotoAndStop(SpecialClass::classFrame(id));
    icons.loadIconSWF(iconFolder, id, plate["iconMC.iconHolder"]);
}
