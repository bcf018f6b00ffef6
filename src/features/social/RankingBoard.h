#pragma once

#include "app/kit/lists/PagedList.h"

// Ranked players: the first three on a podium, the others seven to a page. A click on one opens their profile.
// Its art is a `ranking`; an entry is {char_id, name, rank, sets} and its score.
class RankingBoard : public ScreenPart {
public:
    struct Setup {
        Clip art;
        QString scoreField, scoreText;
        QString colorField = "char_id"; // the id by which a name has its colour
    };

    RankingBoard(Screen& screen, Setup setup);

    void show(const Value& entries);

private:
    void showPlace(const PagedList::Row& row, int position) const;
    void showWinner(const PagedList::Row& row) const;
    void showFollower(const PagedList::Row& row) const;

    const Setup setup;
    PagedList winners, followers;
};
