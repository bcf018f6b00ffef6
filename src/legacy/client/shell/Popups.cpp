/*
 * Holds the popups that need more than a plain hand-over: hover texts that may be wrapped in a
 * larger font, reward slots filled from the toolkit's data, and the daily task, which gives way to
 * a notice away from the map.
 */
#include "legacy/client/shell/Popups.h"

#include "legacy/client/items/Toolkit.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/Out.h"

namespace legacy {

void Popups::showDeadPopup()
{
    the<Outside>().confirmation->clip.gotoAndPlay("deadPopup");
}

void Popups::showDynamicTooltip(const Clip& target, const QString& html, bool flag, bool large)
{
    dialog("showDynamicTooltip", target, large ? "<font size ='16'> " + html + " </font>" : html, flag);
}

void Popups::showIconData(const Clip& slot, const QString& id, const QString& amount, bool isNew)
{
    const Clip skillIcon = slot.find("skillIcon"), rewardIcon = slot.find("rewardIcon");
    if (!skillIcon || !rewardIcon) {
        Out::debug("Main", "skillicon or rewardicon not ex");
        return;
    }
    // Both holders are emptied before the look-up, so an unknown id doesn't leave the icon of the
    // slot's former reward behind.
    skillIcon["iconHolder"].removeChildren();
    rewardIcon["iconHolder"].removeChildren();
    const auto data = the<Toolkit>().getDisplayData(replaceFirst(id, "_", ""));
    if (!data)
        return;

    // One of the two icons shows and the other is hidden, so a slot can be used again for the
    // other kind.
    const bool isSkill = id.contains("skill");
    skillIcon.setVisible(isSkill);
    rewardIcon.setVisible(!isSkill);
    (isSkill ? skillIcon : rewardIcon)["iconHolder"].add(data->mc);
    // A single piece shows no count: "1" gives an empty text, "5" gives "x5".
    slot.find("amountTxt").setText(amount == "1" ? "" : "x" + amount);
    slot.find("newMc").setVisible(isNew);
    // The text is already wrapped in 16 points here, so `large` keeps its default of false.
    showDynamicTooltip(slot, "<font size='16'>" + data->tooltip + "</font>");
}

void Popups::showDailyTask()
{
    if (the<Movies>().checkGameStatus() == Timeline::MAP)
        the<Outside>().dailyTask->gotoShow();
    else
        showInfo(the<Shell>().text(211).toString());
}

} // namespace legacy
