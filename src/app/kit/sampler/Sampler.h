// Two screens that no player opens: they show the kit at work, to the tour and to the tests.
#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Previews.h"
#include "app/kit/Stepper.h"
#include "app/kit/TryOnFigure.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// Wares under five tabs. A click tries one on, or opens its preview.
class SamplerStall : public Screen {
public:
    explicit SamplerStall(Main& main);

private:
    PagedList::Setup wareList();
    void changeCategory(int tab);
    void chooseWare(const PagedList::Row& row);

    PagedList wares{*this, wareList()};
    Tabs tabs{*this, {.tabs = numberedClips(clip, "tab", 5), .chosen = [this](int tab) { changeCategory(tab); }}};
    MoneyRow money{*this, MoneyRow::goldAndTokens(clip)};
    Stepper stepper{*this, {.art = clip}};
    TryOnFigure figure{*this, clip["char_mc"]};
    SkillPreview skillPreview{*this, clip["skillPreview"]};
    FighterPreview petPreview{*this, clip["petPreview"]};
};

// Rewards of each kind, and every badge.
class SamplerShelf : public Screen {
public:
    explicit SamplerShelf(Main& main);

private:
    void showRewards();
    void showBadges();

    SkillPreview preview{*this, clip["preview"]};
};
