#include "pvp/SkillSelection.h"

#include "Storage/SkillLibrary.h"
#include "app/kit/ItemTexts.h"
#include "features/skills/SkillFacts.h"
#include "pvp/PvPSocket.h"

namespace pvp {

SkillSelection::SkillSelection(Main& main, const Value& pool, const QStringList& equipped, OnChosen chosen)
    : Screen(main, "SkillSelection"), pool(pool), chosen(std::move(chosen)),
      bar(*this, clip, std::bind_front(&SkillSelection::removeSkill, this)),
      list(*this,
           {.slots = numberedClips(clip, "item_", 5),
            .controls = {clip},
            .movie = [](const Value& id) { return moviePathOf(id.toString()); },
            .show = std::bind_front(&SkillSelection::showRow, this),
            .tooltip = [](const Value& id) { return itemTooltip(id.toString()); },
            .searchIn =
                [](const Value& id) { return SkillLibrary.getSkillInfo(id.toString())["skill_name"].toString(); },
            .waiting = PagedList::Waiting::Search}),
      types(*this, {.tabs = namedClips(clip, {"btn_buff", "btn_debuff"}),
                    .chosen = [this](int) { changeCategory(); },
                    .isBusy = [this] { return list.isFilling(); }}),
      categories(*this, {.tabs = namedClips(clip, {"btn_offense", "btn_defense"}),
                         .chosen = [this](int) { changeCategory(); },
                         .isBusy = [this] { return list.isFilling(); }})
{
    onClick(clip["btn_close"], &SkillSelection::closeSelection);
    initButton(
        clip["btn_clear"],
        [this] {
            if (!list.isFilling())
                showSet({});
        },
        "Reset");
    list.onRowClick("btn_equip_skill", std::bind_front(&SkillSelection::equipSkill, this));
    list.onRowClick("", std::bind_front(&SkillSelection::showDetail, this));
    for (const char* later : {"timerMc", "txt_timer"})
        clip[later].hide();

    bar.show(equipped.mid(0, SkillBar::capacity));
    showCount();
    bar.changed = [this] {
        showCount();
        tellSkills();
    };
    types.mark(0);
    categories.choose(0);
}

void SkillSelection::showTime(int seconds)
{
    for (const char* part : {"timerMc", "txt_timer"})
        clip[part].show();
    clip["txt_timer"].setText(QString("%1s").arg(seconds));
}

// The search keeps its words, and waits to be asked again.
void SkillSelection::changeCategory()
{
    clip["skillInfoMC"].hide();
    Value ids = Value::list();
    for (const Value& skill : pool)
        if (skill["type"].toInt() == types.current() + 1 && skill["cat"].toInt() == categories.current() + 1)
            ids.push(skill["id"]);
    list.show(ids);
}

void SkillSelection::showSet(const QStringList& skills)
{
    bar.show(skills);
    list.refresh();
}

void SkillSelection::showRow(const PagedList::Row& row) const
{
    const Value skill = SkillLibrary.getSkillInfo(row.entry.toString());
    placeIcon(row.movie, iconHolderOf(row.slot));
    row.slot["txt_name"].setText(skill["skill_name"].toString());
    row.slot["txt_dmg"].setText(skill["skill_damage"].toInt());
    row.slot["txt_cp"].setText(skill["skill_cp_cost"].toInt());
    row.slot["txt_cd"].setText(skill["skill_cooldown"].toInt());
    showWhetherEquipped(row);
}

void SkillSelection::showWhetherEquipped(const PagedList::Row& row) const
{
    const bool isEquipped = bar.skills().contains(row.entry.toString());
    row.slot["txt_equipped"].setVisible(isEquipped);
    row.slot["btn_equip_skill"].setVisible(!isEquipped);
}

void SkillSelection::showDetail(const PagedList::Row& row)
{
    list.mark(row.place);
    showSkillFacts(icons, clip["skillInfoMC"], row.entry.toString());
}

void SkillSelection::equipSkill(const PagedList::Row& row)
{
    if (bar.add(row.entry.toString()))
        showWhetherEquipped(row);
}

void SkillSelection::removeSkill(int place)
{
    QStringList skills = bar.skills();
    if (list.isFilling() || place >= skills.size())
        return;
    skills.removeAt(place);
    showSet(skills);
}

void SkillSelection::showCount() const
{
    clip["btn_clear.total"].setText(int(bar.skills().size()));
}

// An emptied set is none: until something lies in it again, the one before counts.
void SkillSelection::tellSkills() const
{
    const QStringList skills = bar.skills();
    if (skills.isEmpty())
        return;
    PvPSocket.emit("Room.skills.set", skills);
    chosen(skills);
}

void SkillSelection::closeSelection()
{
    if (bar.skills().isEmpty())
        return main.getNotice("Equipped skill cannot empty");
    tellSkills();
    destroy();
}

} // namespace pvp
