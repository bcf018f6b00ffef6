#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"
#include "features/talents/SkillTree.h"

// The gate of the nursery where talents are sold.
class TalentShop : public Screen {
public:
    explicit TalentShop(Main& main);
};

// Its stock, extreme or secret, four talents at a time, with the tree and the price of the selected one.
class TalentsShow : public Screen {
public:
    explicit TalentsShow(Main& main);

private:
    void startMode(bool secret);
    void showEntry(const PagedList::Row& row);
    void onPage();
    void select(int place);
    void showOffer(const QString& instead);
    void applyDiscoverRules();
    void askToDiscover();
    void discover();
    void showOwned();

    const Clip panelMC = clip["panelMC"], offerMC = panelMC["offerMC"];
    bool isSecret = false;
    QString selected;
    MoneyRow money{*this, {{"gold", panelMC["txt_gold"], {}}, {"token", panelMC["txt_token"], panelMC["getMoreBtn"]}}};
    SkillTree tree;
    PagedList entries;
};
