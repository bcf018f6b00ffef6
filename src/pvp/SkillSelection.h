#pragma once

#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"
#include "features/skills/SkillBar.h"

namespace pvp {

// Chooses the eight skills that a fighter takes along from those that the server allows in a room. The server hears of
// every change at once, since a battle doesn't wait for whoever is still packing.
class SkillSelection : public Screen {
public:
    using OnChosen = std::function<void(const QStringList& skills)>;

    // The pool holds {id, type: 1 buff, 2 debuff, cat: 1 offense, 2 defense}.
    SkillSelection(Main& main, const Value& pool, const QStringList& equipped, OnChosen chosen);

    void showTime(int seconds); // until the match starts by itself

private:
    void changeCategory();
    void showSet(const QStringList& skills);
    void showRow(const PagedList::Row& row) const;
    void showWhetherEquipped(const PagedList::Row& row) const;
    void showDetail(const PagedList::Row& row);
    void equipSkill(const PagedList::Row& row);
    void removeSkill(int place);
    void showCount() const;
    void tellSkills() const;
    void closeSelection();

    const Value pool;
    const OnChosen chosen;
    SkillBar bar;
    PagedList list;
    Tabs types, categories;
};

} // namespace pvp
