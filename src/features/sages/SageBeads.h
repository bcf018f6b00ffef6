#pragma once

#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// The learned sage skills, the mode's own or the common ones, beside the string of beads that holds those which go into
// battle. It tells nobody of a change: its screen asks for `equipped`.
class SageBeads : public ScreenPart {
public:
    // `openTree` runs when the mode's tab is tapped while it is selected.
    SageBeads(Screen& screen, Clip art, Main::Action openTree);

    void show(const Value& ofMode, const Value& common);
    QStringList equipped() const { return strung; }

private:
    enum Tab { Mode, Common };

    void onTab(int tab);
    void showCategory(int tab, int page);
    void showRow(const PagedList::Row& row);
    void showEquipState(const PagedList::Row& row);
    void describe(const PagedList::Row& row);
    void equip(const PagedList::Row& row);
    void takeOut(int bead);
    void showEquipped();

    const Clip art;
    const Main::Action openTree;
    QStringList strung; // until it is saved, only here
    Value categories[2];
    int category = Mode;
    Tabs tabs;
    PagedList rows;
};
