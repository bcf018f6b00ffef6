#include "features/skills/SkillPicker.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/ItemTexts.h"
#include "features/skills/SkillFacts.h"

namespace {

// The tabs that follow those of the character's elements. Each lists a type or a category.
constexpr int elementTabCount = 3;
constexpr struct {
    const char* name;
    int type;
    const char* category;
} furtherSkillTabs[] = {
    {"Taijutsu", taijutsuType, nullptr}, {"Genjutsu", genjutsuType, nullptr}, {"Clan", 0, "clan"},
    {"Shadow War", 0, "shadowwar"},      {"Package", 0, "package"},           {"Leaderboard", 0, "leaderboard"},
    {"Spending", 0, "spending"},
};

QStringList allSkillsOfTab(int tab)
{
    if (tab < elementTabCount) {
        const int element = characterElements()[size_t(tab)];
        return element >= 1 && element < taijutsuType ? SkillLibrary.getSkillIds(element) : QStringList();
    }
    const auto& further = furtherSkillTabs[tab - elementTabCount];
    return further.category ? SkillLibrary.getSkillByCategory(further.category)
                            : SkillLibrary.getSkillIds(further.type);
}

// In the order in which the character has them.
QStringList ownedSkillsOfTab(int tab)
{
    const QStringList belonging = allSkillsOfTab(tab);
    QStringList owned = lists::split(Character.character_skills);
    owned.removeIf([&](const QString& id) { return !belonging.contains(id); });
    return owned;
}

} // namespace

SkillPicker::SkillPicker(Main& main, const QString& className, const QString& set, Manner manner)
    : Screen(main, className), manner(manner),
      bar(*this, clip, std::bind_front(&SkillPicker::removeEquippedSkill, this)),
      list(*this, {.slots = numberedClips(clip, "item_", 12),
                   .controls = {clip},
                   .movie = [](const Value& id) { return moviePathOf(id.toString()); },
                   .show = std::bind_front(&SkillPicker::showRow, this),
                   .tooltip = [](const Value& id) { return itemTooltip(id.toString()); },
                   .searchIn =
                       [this](const Value& id) {
                           const Value skill = SkillLibrary.getSkillInfo(id.toString());
                           return skill[isDescription ? "skill_description" : "skill_name"].toString();
                       },
                   .waiting = manner.waitsForIcons ? PagedList::Waiting::Arrows : PagedList::Waiting::None}),
      tabs(*this, {.tabs = arrangeElementTabs(icons, clip),
                   .chosen = std::bind_front(&SkillPicker::changeCategory, this),
                   .isBusy = [this] { return isBusy(); }})
{
    for (int tab = elementTabCount; const auto& further : furtherSkillTabs)
        if (const Clip art = clip.find("element_mc" + QString::number(tab++)); art && manner.namesEveryTab)
            icons.showDynamicTooltip(art, further.name);
    icons.showDynamicTooltip(clip["btn_filter.filter_on"], "Search by description");
    icons.showDynamicTooltip(clip["btn_filter.filter_off"], "Search by name");
    clip["btn_filter.filter_on"].hide();

    onClick(clip["btn_filter"], &SkillPicker::handleSearchFilter);
    onClick(clip["btn_clear"], &SkillPicker::showSet, QStringList());
    preview.rewindsAtEnd = manner.rewindsPreview;
    onClick(clip["btn_preview"], [this] { preview.open(selectedSkill); });
    onClick(clip["btn_ResetSkill"], [&main] { main.loadExternalSwfPanel("ResetSkill"); });
    list.onRowClick("btn_equip_skill", std::bind_front(&SkillPicker::equipSkill, this));
    list.onRowClick("", std::bind_front(&SkillPicker::showSkillDetail, this));

    showSet(lists::split(set));
    changeCategory(0);
}

void SkillPicker::showSet(const QStringList& skills)
{
    bar.show(manner.dropsSurplus ? skills.mid(0, SkillBar::capacity) : skills);
    list.refresh();
}

void SkillPicker::changeCategory(int tab)
{
    resetSkillDetail();
    list.show(ownedSkillsOfTab(tab));
}

void SkillPicker::handleSearchFilter()
{
    isDescription = !isDescription;
    clip["btn_filter.filter_on"].setVisible(isDescription);
}

void SkillPicker::showRow(const PagedList::Row& row) const
{
    const Value skill = SkillLibrary.getSkillInfo(row.entry.toString());
    placeIcon(row.movie, iconHolderOf(row.slot));
    row.slot["txt_name"].setText(skill["skill_name"].toString());
    row.slot["txt_level"].setText(skill["skill_level"].toInt());
    showWhetherEquipped(row);
}

void SkillPicker::showWhetherEquipped(const PagedList::Row& row) const
{
    const QString id = row.entry.toString();
    const bool isEquipped = bar.skills().contains(id);
    const bool isWithinReach = Character.level() >= SkillLibrary.getSkillInfo(id)["skill_level"].toInt();
    row.slot["txt_equipped"].setVisible(isEquipped);
    row.slot["btn_equip_skill"].setVisible(!isEquipped && isWithinReach);
    row.slot["lockMC"].setVisible(!isEquipped && !isWithinReach);
}

void SkillPicker::showSkillDetail(const PagedList::Row& row)
{
    selectedSkill = row.entry.toString();
    list.mark(row.place);
    showSkillFacts(icons, clip["skillInfoMC"], selectedSkill);
    clip["btn_preview"].show();
    clip["hintMC"].hide();
}

void SkillPicker::resetSkillDetail()
{
    selectedSkill.clear();
    clip["skillInfoMC"].hide();
    clip["btn_preview"].hide();
    clip["hintMC"].show();
}

void SkillPicker::equipSkill(const PagedList::Row& row)
{
    if (bar.add(row.entry.toString()))
        showWhetherEquipped(row);
}

void SkillPicker::removeEquippedSkill(int place)
{
    QStringList skills = bar.skills();
    if (isBusy() || place >= skills.size())
        return;
    skills.removeAt(place);
    showSet(skills);
}
