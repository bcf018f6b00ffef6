/*
 * Sets badge clips to the frame that fits a character's rank, element, talent or class. Classes
 * without a frame of their own need more: the badge's art is hidden and marked, and an icon is
 * loaded into a holder in its place. The next call for the same badge undoes this first, so badges
 * can be used again for other characters.
 */
#include "app/kit/Badges.h"

#include "Storage/GameData.h"
#include "Storage/SkillLibrary.h"
#include "platform/display/Element.h"
#include "platform/io/LoadQueue.h"

namespace {

const QString classIconHolder = "__scClassIcon";

void showNumbered(const Clip& badge, const QString& prefix, const Value& number)
{
    // Rank 3 asks for the frame "rank3". If the badge lacks it, "none" is tried, and without that
    // the badge is hidden.
    const QString own = prefix + QString::number(number.toInt());
    const QString label = badge.hasLabel(own) ? own : "none";
    badge.setVisible(badge.hasLabel(label));
    if (badge.isVisible())
        badge.gotoAndStop(label);
}

void restoreClassArt(const Clip& badge)
{
    for (const Clip& child : badge.children()) {
        if (child.name() == classIconHolder) {
            child.removeFromParent();
        } else if (child.property("classHidden").toBool()) {
            // Only children with the mark are shown again; what was invisible for another reason
            // stays so.
            child.setProperty("classHidden", false);
            child.show();
        }
    }
}

// Answers where the art was.
QRectF hideClassArt(const Clip& badge)
{
    QRectF area;
    for (const Clip& child : badge.children()) {
        if (!child.isVisible() || child.element()->kind == Element::Kind::Text || child.name() == "changeClassBtn")
            continue;
        // The united bounds of all the hidden art tell where the icon goes and how large it may
        // be.
        if (const QRectF bounds = child.boundsIn(badge); !bounds.isEmpty())
            area |= bounds;
        child.setProperty("classHidden", true);
        child.hide();
    }
    // With no art to measure, the icon takes the middle of the whole badge.
    return area.isEmpty() ? badge.boundsIn(badge) : area;
}

// Each decoration has a holder of its own, so an icon that comes too late lands in one that nobody sees.
void decorateClassMC(const Clip& badge, const QString& classId)
{
    const QRectF area = hideClassArt(badge);
    const Clip holder = badge.add(Clip::container(classIconHolder));
    holder.setPointerEnabled(false);
    holder.moveTo(area.center().x(), area.center().y());

    // Art of 50 by 40 gives a side of 32, which leaves a margin around the icon.
    const double side = 0.8 * std::min(area.width(), area.height());
    LoadQueue::named("class badges").add({"skill_icons/" + classId + ".swf"}, [holder, side](const Loaded& loaded) {
        const Clip icon = loaded.content.find("icon");
        // An icon that is missing or empty leaves the holder empty, and its width must not become
        // the divisor below.
        if (icon.width() <= 0)
            return;
        const QRectF bounds = holder.add(icon).boundsIn(holder);
        // The icon's origin need not be its centre. Bounds from 0 to 50 move it by -25, so that
        // scaling the holder by 32 / 50 keeps it centred.
        icon.moveTo(icon.x() - bounds.center().x(), icon.y() - bounds.center().y());
        holder.setScale(side / bounds.width());
    });
}

} // namespace

void showRank(const Clip& badge, const Value& rank)
{
    showNumbered(badge, "rank", rank);
}

void showElement(const Clip& badge, const Value& element)
{
    showNumbered(badge, "element", element);
}

void showTalent(Main& main, const Clip& badge, const Value& talentId, bool isLocked)
{
    const QString id = talentId.toString();
    const bool isKnown = GameData.get("talent_info").has(id);
    // A known talent is shown even if isLocked is set; the lock counts only for an empty place.
    badge.gotoAndStop(isKnown ? "talent" : isLocked ? "locked" : "free");
    badge["iconHolder"].removeChildren();
    if (isKnown)
        badge["iconHolder"].add(main.create(id + "_logo"));
}

void showClass(const Clip& badge, const Value& classId)
{
    // This must come before the new art is hidden: otherwise the old holder would be measured as
    // art, and the children still hidden would be skipped.
    restoreClassArt(badge);
    badge.gotoAndStop(SpecialClass::classFrame(classId));
    const QString id = classId.toString();
    // An absent class may also come as the text "null" or "classNull", for which no icon is
    // loaded.
    if (badge && !SpecialClass::isBaseClass(classId) && !id.isEmpty() && id != "null" && id != "classNull")
        decorateClassMC(badge, id);
}

bool SpecialClass::isBaseClass(const Value& classId)
{
    return CLASS_SKILL_ARR.contains(classId.toString());
}

QString SpecialClass::classFrame(const Value& classId)
{
    return isBaseClass(classId) ? classId.toString() : "classNull";
}

QString SpecialClass::skillName(const Value& classId)
{
    const QString id = classId.toString();
    // A skill without a name is called by its id, so the result is empty only for an empty id or
    // an empty name.
    return id.isEmpty() ? id : SkillLibrary.getSkillInfo(id)["skill_name"].orElse(id).toString();
}

QString SpecialClass::className(const Value& givenName, const Value& classId)
{
    for (const QString& name : {givenName.toString(), skillName(classId)})
        if (!name.isEmpty())
            return name;
    return "Special Class";
}
