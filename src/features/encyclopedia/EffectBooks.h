// Two ways to read what the buffs and debuffs do.
#pragma once

#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"
#include "platform/widgets/ScrollPane.h"

// The library's book: by category and by name, eight to a page.
class EncyclopediaEffect : public Screen {
public:
    EncyclopediaEffect(Main& main, Clip content);

private:
    void changeTab(int tab);
    void sortEffect(int category);
    Value searchEffect(const QString& words);
    QString inCategoryColor(const QString& text) const;
    void showTitle() const;
    void showEffect(const PagedList::Row& row) const;

    const Clip panelMC = clip["panelMC"];
    int selectedCategory = 0;
    PagedList effects;
    Tabs tabs, categories;
};

// One long scroll, in the order in which they were written down.
class EffectScroll : public Screen {
public:
    explicit EffectScroll(Main& main);

private:
    void changeTab(int tab);
    void clearSearch();
    void showEffects(const QString& words);

    const Clip effectTxt = clip["effectTxt"];
    const std::vector<Clip> tabs = namedClips(clip, {"btn_buff", "btn_debuff"});
    int selectedTab = 0;
    std::optional<ScrollPane> pane;
};
