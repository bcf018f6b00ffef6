/*
 * Fills a popup with rewards: the gift's kind sets the wording, and layOutSlots pairs the entries
 * with slots, which fillSlot then dresses one by one.
 */
#include "app/popups/GetReward.h"

#include "Storage/Reward.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"
#include "app/popups/Notices.h"

GetReward::GetReward(Main& main, Main::Gift kind, const Value& rewards, const QString& background)
    : Screen(main, "GetReward")
{
    fitPopupBox(clip);
    for (const char* closer : {"btn_close", "btn_confirm", "bg"})
        onClick(clip[closer], &GetReward::destroy);
    // A background that the art has no label for leaves the art on the frame where it stands.
    if (clip["backgroundMC"].hasLabel(background))
        clip["backgroundMC"].gotoAndStop(background);
    if (kind != Main::Gift::Plain) {
        clip["txt_title"].setText("Congratulations !");
        clip["txt_description"].setText(kind == Main::Gift::Learned ? "You learned" : "You got");
    }

    for (const auto& [slot, entry] : layOutSlots(clip["rewardMC"], "iconMC", Reward::entriesOf(rewards)))
        fillSlot(slot, entry);
}

void GetReward::fillSlot(const Clip& slot, const QString& entry)
{
    // The part before the first underscore: "material_01:120" gives "material" and gets an amount,
    // while "wpn_01" gives "wpn" and an empty tag.
    const QString kind = entry.section('_', 0, 0);
    const bool isCounted = kind == "material" || kind == "item" || kind == "essential";
    setTagText(slot["amtTxt"], isCounted ? countLabel(entry) : QString());

    // Each slot has two frames for an icon. Exactly one is visible, and the icon must go into that
    // one's holder.
    const bool isSkill = kind == "skill";
    slot["icon"].setVisible(!isSkill);
    slot["skillIcon"].setVisible(isSkill);
    icons.loadItemIcon(slot[isSkill ? "skillIcon.iconHolder" : "icon.iconHolder"], entry, "icon");
}
