#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"
#include "features/talents/SkillTree.h"

// The grove where a sage mode is learned: its gate, the standing stones of the eight modes, and a page for each.
class SenjutsuShop : public Screen {
public:
    SenjutsuShop(Main& main, Clip content);

private:
    void onDestroy() override { following.reset(); }
    void showPage(const Clip& page);
    void showPicker();
    void showStone(const PagedList::Row& row);
    void showType(const QString& type);
    void showWhetherLearned();
    void askToLearn();
    void learn();

    const Clip introMC = clip["introMC"], pickerMC = clip["pickerMC"], typeMC = clip["typeMC"];
    QString selected;
    MoneyRow money{*this, {{"gold", typeMC["goldTxt"], {}}, {"ss", typeMC["txtSs"], {}}}};
    SkillTree tree;
    PagedList stones;
    // The mode may be reset on a screen above this one.
    Main::Hold following = main.followHud([this] { showWhetherLearned(); });
};
