/*
 * Lets the player string learned sage skills onto a row of beads, picking them from two paged
 * lists, one of the character's mode and one common to all. `show` takes both lists and draws one;
 * a tab switches between them. `equip` and `takeOut` change only `strung`, the ordered ids on the
 * beads, and then call `showEquipped`, which redraws the beads and the state of the listed rows
 * together. Neither sends anything to the server.
 */
#include "features/sages/SageBeads.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "Storage/SenjutsuInfo.h"
#include "app/kit/Frames.h"
#include "app/kit/ToolTip.h"
#include "features/sages/Sages.h"
#include "platform/display/QuickTaps.h"

namespace {

constexpr int beadCount = 8, sageRowsPerPage = 8, firstSageLevel = 80;

// Below the sages' level some beads still look open, though none takes a skill.
int openBeads()
{
    // Four beads at level 80 and one more for every ten levels: 95 gives 5 and 120 gives 8. Level
    // 130 would give 9, more than there are. Division rounds toward zero, so 71 to 79 still give
    // 4, while 70 gives 3.
    return (Character.level() - firstSageLevel) / 10 + 4;
}

int sageEquipLimit()
{
    // Unlike the look of the beads, this is 0 below level 80 and never above the eight that exist.
    return Character.level() < firstSageLevel ? 0 : std::min(openBeads(), beadCount);
}

// A skill that no tree knows goes by its level's record, and failing that by its id.
TreeSkill learnedSageSkill(const Value& entry)
{
    const QString id = entry["id"].toString();
    const int level = entry["level"].toInt();
    // The tree is built from this one entry, so its skill comes back with the level that the entry
    // names.
    for (const TreeSkill& skill : sageTree(entry["type"].toString(), Value::list({entry})))
        if (skill.id == id)
            return skill;
    const SkillFigures figures = sageFiguresAt({.id = id, .name = id}, level);
    return {.id = id, .name = figures.name, .description = figures.description, .level = level};
}

} // namespace

SageBeads::SageBeads(Screen& screen, Clip content, Main::Action openTree)
    : ScreenPart(screen), art(std::move(content)), openTree(std::move(openTree)),
      strung(lists::split(Character.character_equipped_senjutsu_skills)),
      tabs(screen, {.tabs = namedClips(art, {"tagMode", "tagOther"}), .chosen = [this](int tab) { onTab(tab); }}),
      rows(screen, {.slots = numberedClips(art, "learnedSenjutsu_", sageRowsPerPage),
                    .controls = {.art = art, .previous = "btnPrevPage", .next = "btnNextPage", .page = "pageTxt"},
                    .show = std::bind_front(&SageBeads::showRow, this),
                    .emptyHasNoPages = true})
{
    rows.onRowClick("", std::bind_front(&SageBeads::describe, this));
    rows.onRowClick("btnEquip", std::bind_front(&SageBeads::equip, this));
    for (int bead = 0; bead < beadCount; ++bead)
        onClick(art.numbered("btnClearSkill_", bead), [this, bead] { takeOut(bead); });

    const auto explain = [this](const Clip& subject, double width, std::function<QString()> html) {
        scope.on(subject, Event::RollOver,
                 [=, this](Event&) { main.tooltip().show(html(), {.fixedWidth = width, .isTitled = true}, subject); });
    };
    explain(tabs[Mode], 220, [] { return "<b>Upgrade Senjutsu</b>\n\nClick to learn / upgrade your Senjutsu skills"; });
    for (int place = 0; place < sageRowsPerPage; ++place)
        explain(art.numbered("learnedSenjutsu_", place)["Senjutsu"], 350, [this, place] {
            const PagedList::Row* row = rows.rowAt(place);
            // A place that the page doesn't fill has no row, and so gives an empty text.
            return row ? sageSkillTooltip(learnedSageSkill(row->entry)) : QString();
        });
}

void SageBeads::show(const Value& ofMode, const Value& common)
{
    categories[Mode] = ofMode;
    categories[Common] = common;

    const QString mode = Character.character_senjutsu;
    tabs[Mode].setVisible(!mode.isEmpty());
    tabs[Mode]["txt"].setText(SenjutsuInfo::displayName(mode).remove(" Sage Mode"));
    art["txtSkillName"].setText("");
    art["txtSkillDesc"].setText("");
    art["hintMC"].show();
    // Keeps the page that was open, so a refresh doesn't throw the player back to the first.
    // Without a mode, only the common list can be shown.
    showCategory(mode.isEmpty() ? Common : Mode, rows.page());
    showEquipped();
}

void SageBeads::onTab(int tab)
{
    // The first press on the mode's tab shows its list; a press while that list is open goes on to
    // the tree.
    if (tab == Mode && category == Mode)
        return openTree();
    showCategory(tab, 1);
}

void SageBeads::showCategory(int tab, int page)
{
    category = tab;
    tabs.mark(tab);
    gotoLabel(art["tagBackgroundMc"], tab == Mode ? Character.character_senjutsu : "other", "other");
    art["noneMC"].setVisible(categories[tab].isEmpty());
    rows.show(categories[tab], page);
}

void SageBeads::showRow(const PagedList::Row& row)
{
    const TreeSkill skill = learnedSageSkill(row.entry);
    row.slot["txtSkillName"].setText(skill.name);
    row.slot["txtLevel"].setText(skill.level);
    icons.loadIconSWF("skills", skill.id, row.slot["Senjutsu.holder"]);
    showEquipState(row);
}

void SageBeads::showEquipState(const PagedList::Row& row)
{
    const QString id = row.entry["id"].toString();
    const bool isPassive = sageFiguresAt({.id = id}, row.entry["level"].toInt()).isPassive();
    // Passive comes first, as such a skill takes no bead. The equip button shows only when neither
    // word applies, which also keeps a skill from being strung twice.
    const QString state = isPassive ? "Passive" : strung.contains(id) ? "Equipped" : "";
    row.slot["txtSkillEquipped"].setText(state);
    row.slot["btnEquip"].setVisible(state.isEmpty());
}

void SageBeads::describe(const PagedList::Row& row)
{
    const TreeSkill skill = learnedSageSkill(row.entry);
    rows.mark(row.place);
    art["hintMC"].hide();
    art["txtSkillName"].setText(skill.name);
    art["txtSkillDesc"].setText(skill.description);
}

void SageBeads::equip(const PagedList::Row& row)
{
    // Counts what is strung, not what looks open: at level 95 a sixth skill is turned down.
    if (strung.size() >= sageEquipLimit())
        return;
    strung << row.entry["id"].toString();
    showEquipped();
}

void SageBeads::takeOut(int bead)
{
    if (bead >= strung.size())
        return;
    // Later skills move up to close the gap: taking bead 1 from A, B, C leaves A, C. The beads are
    // thus always filled from the left.
    strung.removeAt(bead);
    showEquipped();
}

void SageBeads::showEquipped()
{
    for (int bead = 0; bead < beadCount; ++bead) {
        const Clip slot = art.numbered("skill_", bead);
        const bool isFilled = bead < strung.size();
        // A filled bead looks enabled even if the character's level wouldn't open it, so that its
        // skill can be seen and taken out.
        slot.gotoAndStop(isFilled || bead < openBeads() ? "enable" : "disable");
        slot["holder"].setVisible(isFilled);
        art.numbered("btnClearSkill_", bead).setVisible(isFilled);
        // Past the end of the list, `value` gives an empty string where indexing would be out of
        // range.
        standFor(art.numbered("btnClearSkill_", bead), strung.value(bead));
        if (isFilled)
            icons.loadIconSWF("skills", strung[bead], slot["holder"]);
    }
    // A skill just strung or taken out may be on the open page, so its label and button have to
    // follow.
    for (int place = 0; place < sageRowsPerPage; ++place)
        if (const PagedList::Row* row = rows.rowAt(place))
            showEquipState(*row);
}
