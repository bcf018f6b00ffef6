#pragma once

#include "app/kit/Previews.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"
#include "features/skills/SkillBar.h"

// Puts a set together from the skills that the character owns: their tabs, pages and search, one skill's details with
// its preview, and the bar. Its art is a `skill-picker`, with as many of the ten tabs as it wants.
// What becomes of the set, and what `btn_close` does, is the business of the screen that builds on it.
class SkillPicker : public Screen {
protected:
    struct Manner {
        bool waitsForIcons = true; // arrows, tabs and remove buttons do nothing while a page is being filled
        bool dropsSurplus = true;  // of a set that is longer than the bar
        bool namesEveryTab = true; // in a tooltip; or only those of the elements
        bool rewindsPreview = false;
    };

    SkillPicker(Main& main, const QString& className, const QString& set, Manner manner);

    static constexpr auto emptySetNotice = "Equipped skill cannot empty";

    QString equippedSkill() const { return bar.skills().join(','); }
    void showSet(const QStringList& skills);

private:
    void changeCategory(int tab);
    void handleSearchFilter();
    void showRow(const PagedList::Row& row) const;
    void showWhetherEquipped(const PagedList::Row& row) const;
    void showSkillDetail(const PagedList::Row& row);
    void resetSkillDetail();
    void equipSkill(const PagedList::Row& row);
    void removeEquippedSkill(int place);

    bool isBusy() const { return manner.waitsForIcons && list.isFilling(); }

    const Manner manner;
    bool isDescription = false; // where the search looks
    QString selectedSkill;
    SkillBar bar;
    PagedList list;
    Tabs tabs;
    SkillPreview preview{*this, clip["preview"]};
};
