/*
 * Lays a list of rewards over the numbered rows of the art and marks each as locked, claimable or
 * claimed. The constructor wires the claim buttons once, by row number, so they stay valid when
 * the list changes. Call `fill` before `showProgress`, which walks the stored list, and call
 * `showProgress` again after each `fill`, since filling hides the marks.
 */
#include "app/kit/MilestoneTrack.h"

#include "Storage/Character.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/Previews.h"
#include "app/kit/RewardSlot.h"

std::vector<Milestone> Milestone::listOf(const Value& rows)
{
    std::vector<Milestone> list;
    for (const Value& row : rows)
        list.push_back({Character.fillRewards({row["id"].toString()}).first(), row["requirement"].toInt64(),
                        row["quantity"].toInt()});
    return list;
}

QString Milestone::reward() const
{
    return quantity > 1 ? id + ':' + QString::number(quantity) : id;
}

MilestoneTrack::MilestoneTrack(Screen& screen, Setup given) : ScreenPart(screen), setup(std::move(given))
{
    // Ends at the first row without a claim button, so the art must number its rows from 0 without
    // a gap.
    for (int row = 0; const Clip button = part(setup.claim, row); ++row)
        onClick(button, [this, row] { setup.claiming(row); });
}

void MilestoneTrack::fill(std::vector<Milestone> rows)
{
    milestones = std::move(rows);
    for (int row = 0; const Clip slot = part(setup.slot, row); ++row) {
        showState(row, State::Unknown);
        // A shorter list than last time leaves slots over, which are hidden and lose their
        // requirement text.
        slot.setVisible(row < std::ssize(milestones));
        if (!slot.isVisible()) {
            part(setup.requirement, row).setText("");
            continue;
        }
        const Milestone& milestone = milestones[row];
        part(setup.requirement, row).setText(QString::number(milestone.requirement) + setup.unit);
        showReward(icons, slot, milestone.reward());
        setTagText(slot.find("ownedTxt"), ownedLabel(milestone.id));
        if (setup.preview)
            setup.preview->offer(slot.find("btn_preview"), milestone.id);
    }
}

void MilestoneTrack::showProgress(qint64 count, const Value& claimed)
{
    for (int row = 0; const Milestone& milestone : milestones) {
        // With a requirement of 50 and a count of 60, a false flag makes the row claimable and a
        // missing one keeps it locked. A true flag means claimed, whatever the count.
        const bool isOpen = !claimed[row].isNone() && count >= milestone.requirement;
        showState(row, claimed[row].toBool() ? State::Claimed : isOpen ? State::Claimable : State::Locked);
        ++row;
    }
}

void MilestoneTrack::showState(int row, State state) const
{
    part(setup.claim, row).setVisible(state == State::Claimable);
    part(setup.lock, row).setVisible(state == State::Locked);
    part(setup.reached, row).setVisible(state == State::Claimable || state == State::Claimed);
    part(setup.tick, row).setVisible(state == State::Claimed);
}
