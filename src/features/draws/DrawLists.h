// The popups that every draw has. What a slot shows beside its icon, and how many go on a page, is up to the art.
#pragma once

#include "app/kit/Previews.h"
#include "app/kit/lists/PagedList.h"

// What can be won, in three tiers.
class PrizeList : public ScreenPart {
public:
    // The names of a tier's arrows, in which "%1" stands for its number; the top tier has the number `first`.
    struct Arrows {
        QString previous, next;
        int first = 0;
    };

    PrizeList(Screen& screen, const Clip& popup, const Arrows& arrows, SkillPreview* preview = nullptr);

    void open(const Value& prizes); // {top, mid, common}

private:
    const Clip popup;
    std::array<std::optional<PagedList>, 3> tiers;
};

// Who has won what.
class DrawHistory : public ScreenPart {
public:
    DrawHistory(Screen& screen, const Clip& popup, const QString& rowPrefix, SkillPreview* preview = nullptr);

    void open(const QString& title, const Value& histories);

private:
    void showRow(const PagedList::Row& row);

    const Clip popup;
    SkillPreview* const preview;
    PagedList rows;
};
