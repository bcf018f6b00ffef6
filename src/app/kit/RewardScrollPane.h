#pragma once

#include "app/kit/ScreenPart.h"
#include "platform/widgets/ScrollPane.h"

// A reward list as a grid of icons that the player drags. Its cells are the game's `IconReward`.
class RewardScrollPane : public ScreenPart {
public:
    struct Layout {
        int item_per_line = 2;                           // of a row if it is vertical, else of a column; 0: all in one
        int x = 0, y = 0;                                // from one cell to the next
        Qt::Orientation scroll_direction = Qt::Vertical; // in which the grid grows
        std::optional<int> width, height;                // of the view; without one, all of the grid and a margin
        bool scroll_visible = false;
    };

    RewardScrollPane(Screen& screen, const Clip& holder);

    void updateRewardPane(const QStringList& rewards, const Layout& layout);

private:
    void clearContent();

    ScrollPane pane;
};
