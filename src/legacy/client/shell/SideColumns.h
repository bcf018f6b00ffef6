#pragma once

#include "legacy/client/Context.h"
#include "platform/time/Scope.h"

#include <QHash>

namespace legacy {

// Five buttons of a side column are shown at a time. The arrows turn it by one, like a ring.
class SideColumns : Member {
public:
    explicit SideColumns(Context& context) : Member(context) {}

    void showArrows();
    void setIconPost(); // after the left column was laid out
    void setRightIconPost();

    void leftIconUp() { turn(left, -1); }
    void leftIconDown() { turn(left, 1); }
    void rightIconUp() { turn(right, -1); }
    void rightIconDown() { turn(right, 1); }

private:
    struct Button {
        Clip clip;
        double homeX;
        int place; // 0 to 4 are shown; those above and below are hidden

        bool isShown() const { return place >= 0 && place < 5; }
    };
    struct Column {
        double aside; // how far to the side a button comes from
        double above; // from how far above the first place
        std::vector<Button> buttons = {};
        double top = 0;
        QHash<QString, double> homes = {}; // where each button stood at first
        bool canPress = true;
        Scope moves = {};

        double heightOf(int place) const;
    };
    void setUp(Column& column, const std::vector<Clip>& clips, const QString& arrows);
    void turn(Column& column, int step);
    void settle(Column& column, Button& button);

    Scope clicks;
    Column left{.aside = 0, .above = 15}, right{.aside = 80, .above = 30};
};

} // namespace legacy
