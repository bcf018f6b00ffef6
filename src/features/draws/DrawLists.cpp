/*
 * Builds the prize list and the draw history from whatever slots the art offers. Both hide their
 * popup at first, and filling and showing it happens in `open`, which can be called again with new
 * data. Each slot's reward is adapted to the player before its icon is loaded, and may offer a
 * skill preview if the screen has one.
 */
#include "features/draws/DrawLists.h"

#include "Storage/Character.h"
#include "app/kit/RewardSlot.h"

namespace {

// Counts from 0 and stops at the first number missing, so a gap in the art's numbering would cut
// off the slots behind it.
std::vector<Clip> slotsCalled(const Clip& art, const QString& prefix)
{
    std::vector<Clip> found;
    while (const Clip slot = art.find(prefix + QString::number(found.size())))
        found.push_back(slot);
    return found;
}

void showPrize(Kestrova& icons, SkillPreview* preview, const Clip& slot, const Value& prize)
{
    // `fillRewards` works on lists, so the single prize goes in as a list of one and comes out as
    // its first entry.
    const QString reward = Character.fillRewards({prize.toString()}).first();
    showReward(icons, slot, reward);
    if (preview)
        preview->offer(slot["btn_preview"], reward);
}

} // namespace

PrizeList::PrizeList(Screen& screen, const Clip& popup, const Arrows& arrows, SkillPreview* preview)
    : ScreenPart(screen), popup(popup)
{
    popup.hide();
    // The handler holds its own copy of the clip, as the name here means the parameter and not the
    // member.
    onClick(popup["btnClose"], [popup] { popup.hide(); });
    const auto show = [this, preview](const PagedList::Row& row) { showPrize(icons, preview, row.slot, row.entry); };
    for (int tier = 0; std::optional<PagedList> & list : tiers) {
        // Slots count tiers from 0, but arrows start at `first`. With 1, the top tier has slots
        // "IconMc0_0" onwards and the arrow "rank1PrevBtn".
        const int number = arrows.first + tier;
        list.emplace(screen, PagedList::Setup{.slots = slotsCalled(popup, QString("IconMc%1_").arg(tier)),
                                              .controls = {popup, arrows.previous.arg(number), arrows.next.arg(number)},
                                              .show = show,
                                              .hidesIdleArrows = true});
        ++tier;
    }
}

void PrizeList::open(const Value& prizes)
{
    popup.show();
    // The order of the names must match the order of the tiers: "top" goes to the slots of
    // "IconMc0_".
    for (size_t tier = 0; const char* name : {"top", "mid", "common"})
        tiers[tier++]->show(prizes[name]);
}

// `rows` is declared after `popup` and `preview`, so both are ready before the list that draws
// with them.
DrawHistory::DrawHistory(Screen& screen, const Clip& popup, const QString& rowPrefix, SkillPreview* preview)
    : ScreenPart(screen), popup(popup), preview(preview),
      rows(screen, {.slots = slotsCalled(popup, rowPrefix),
                    .controls = {.art = popup, .page = "pageTxt"},
                    .show = std::bind_front(&DrawHistory::showRow, this)})
{
    popup.hide();
    onClick(popup["btnClose"], [popup] { popup.hide(); });
}

void DrawHistory::open(const QString& title, const Value& histories)
{
    popup.show();
    popup["titleTxt"].setText(title);
    rows.show(histories);
}

void DrawHistory::showRow(const PagedList::Row& row)
{
    const auto field = [&row](const char* name) { return row.entry[name].toString(); };
    // The index counts from 0, the rank shown from 1.
    row.slot["rankTxt"].setText(row.index + 1);
    row.slot["nameTxt"].setText('[' + field("id") + "] " + field("name"));
    row.slot["levelTxt"].setText(field("level"));
    row.slot["detailTxt"].setText(field("obtained_at") + " | Draw " + field("spin") + 'x');
    // Currency 1 means tokens; any other value shows the coin icon.
    const bool wasForTokens = row.entry["currency"].toInt() == 1;
    row.slot.find("tokenIcon").setVisible(wasForTokens);
    row.slot.find("coinIcon").setVisible(!wasForTokens);
    showPrize(icons, preview, row.slot["iconMC"], row.entry["reward"]);
}
