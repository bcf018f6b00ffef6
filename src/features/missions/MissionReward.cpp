/*
 * Fills the reward popup from one result and closes it again. The constructor writes experience
 * and gold, lets showScores settle which scores are seen, then reads the rewards: the texts "Lost"
 * and "Run" lead to showDefeat, and a list leads to showSpoils. The claim button is the way out
 * through closePop.
 */
#include "features/missions/MissionReward.h"

#include "app/kit/BattleRewards.h"
#include "app/kit/RewardSlot.h"
#include "app/popups/Notices.h"

namespace {

// roomOfMerit is the width that the merit takes up to the left of the damage.
constexpr int slotCount = 10, roomOfMerit = 96;

} // namespace

MissionReward::MissionReward(Main& main, const Value& result) : Screen(main, "MissionReward")
{
    fitPopupBox(clip);
    clip["txt_xp"].setText(result["xp"].toString());
    clip["txt_gold"].setText(result["gold"].toString());
    showScores(result["record"]);
    onClick(clip["btn_claim"], &MissionReward::closePop);

    // Either a word for a defeat or a list of spoils. Anything else counts as an empty list, and a
    // list is cut to the ten slots there are.
    const Value rewards = result["rewards"];
    if (rewards == "Lost")
        showDefeat("Lost", "You've died !");
    else if (rewards == "Run")
        showDefeat("Run", "You ran away !");
    else
        showSpoils(rewards.isList() ? rewards.toStringList().mid(0, slotCount) : QStringList());
    // Comes after the outcome, so that a headline replaces the words that showDefeat has put
    // there.
    if (result["record"].has("headline"))
        clip["battleStatus"].setText(result["record"]["headline"].toString());
}

void MissionReward::showDefeat(const QString& outcome, const QString& status)
{
    clip["outcome"].gotoAndStop(outcome);
    clip["battleStatus"].setText(status);
    clip["spoils"].hide();
    clip["btn_claim.txt"].setText("Continue");
}

void MissionReward::showSpoils(const QStringList& entries)
{
    // The frame number is the number of entries, so three entries go to frame 3. There is no frame
    // 0, hence the label for none.
    const Clip spoils = clip["spoils"];
    if (entries.isEmpty())
        spoils.gotoAndStop("empty");
    else
        spoils.gotoAndStop(entries.size());

    for (int index = 0; index < entries.size(); ++index) {
        const Reward reward = parseBattleReward(entries[index]);
        const Clip slot = spoils.numbered("item", index);
        setTagText(slot["amtTxt"], reward.quantity > 1 ? "x" + QString::number(reward.quantity) : QString());
        icons.loadItemIcon(slot["iconHolder"], reward.id, "icon");
    }
}

// The trophies of the arena, or else the merit and damage of a crew's battle. A world boss has the damage alone.
void MissionReward::showScores(const Value& record)
{
    const bool hasTrophies = !record["trophy"].isNone();
    for (const char* part : {"txt_trophy", "leagueIcon"})
        clip[part].setVisible(hasTrophies);
    const bool hasMerit = record["data"].has("m");
    for (const char* part : {"txt_merit", "meritIcon"})
        clip[part].setVisible(!hasTrophies && hasMerit);
    for (const char* part : {"txt_dmg", "dmgIcon"}) {
        clip[part].setVisible(!hasTrophies && record["data"].has("d"));
        // Without merit the damage moves 96 to the left into its place. The shift starts from the
        // present position, so a second call would move it again.
        clip[part].setX(clip[part].x() - (hasMerit ? 0 : roomOfMerit));
    }

    clip["txt_trophy"].setText(record["trophy"].toString() + " (+" + record["win_trophy"].toString() + ")");
    // The clamp keeps the index within the eight leagues, 0 to 7, whatever rank the record holds.
    clip["leagueIcon"].gotoAndStop(frameOfIndex(std::clamp(record["rank"].toInt(), 0, 7)));
    clip["txt_merit"].setText("+" + record["data"]["m"].toString());
    clip["txt_dmg"].setText("+" + record["data"]["d"].toString());
}

void MissionReward::closePop()
{
    destroy();
    returnFromBattle(main);
}
