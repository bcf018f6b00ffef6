/*
 * Lays out the visible side buttons in two columns that show five places each, and turns a column
 * by moving its buttons from place to place. setUp rebuilds a column from the clips visible at
 * that moment and numbers them from 0. turn shifts these places and starts the movements, and
 * settle finishes them. showArrows has to run before setUp, which hides the arrows of a column
 * with five buttons or fewer.
 */
#include "legacy/client/shell/SideColumns.h"

#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/data/AppData.h"

namespace legacy {

namespace {
constexpr int placesShown = 5, turnTime = 500;
}

// The hidden places above the first lie close together.
double SideColumns::Column::heightOf(int place) const
{
    // Place -2 is 30 above the top.
    return top + place * (place < 0 ? 15 : VillageMap::buttonPitch);
}

void SideColumns::showArrows()
{
    const std::pair<const char*, void (SideColumns::*)()> arrows[] = {{"leftIconUp", &SideColumns::leftIconUp},
                                                                      {"leftIconDown", &SideColumns::leftIconDown},
                                                                      {"rightIconUp", &SideColumns::rightIconUp},
                                                                      {"rightIconDown", &SideColumns::rightIconDown}};
    const bool areShown = !AppData::isSN() && AppData::type != AppData::TS;
    // Without this each update would add a second handler, and one press would count twice.
    clicks.clear();
    for (const auto& [name, press] : arrows) {
        const Clip arrow = the<Shell>().getMainMc()[name];
        arrow.setVisible(areShown);
        clicks.on(arrow, Event::Click, [this, press = press](Event&) { (this->*press)(); });
    }
}

void SideColumns::setIconPost()
{
    setUp(left, the<VillageMap>().leftButtons(), "leftIcon");
}

void SideColumns::setRightIconPost()
{
    setUp(right, the<VillageMap>().rightButtons(), "rightIcon");
}

void SideColumns::setUp(Column& column, const std::vector<Clip>& clips, const QString& arrows)
{
    // The moves go before the buttons, because their callbacks refer to elements of that vector.
    column.moves.clear();
    column.canPress = true;
    column.buttons.clear();
    for (const Clip& clip : clips) {
        // Only the first x seen counts as home, since turn moves the clips aside.
        if (!column.homes.contains(clip.name()))
            column.homes[clip.name()] = clip.x();
        if (clip.isVisible())
            column.buttons.push_back({clip, column.homes[clip.name()], int(column.buttons.size())});
    }
    for (const Button& button : column.buttons) {
        button.clip.setX(button.homeX);
        button.clip.setScale(button.isShown());
    }
    if (!column.buttons.empty())
        column.top = column.buttons.front().clip.y();
    if (column.buttons.size() <= placesShown) {
        for (const char* way : {"Up", "Down"})
            the<Shell>().getMainMc()[arrows + way].hide();
    }
}

void SideColumns::turn(Column& column, int step)
{
    const int count = int(column.buttons.size());
    // A press during a turn is dropped; settle allows the next.
    if (count <= placesShown || !std::exchange(column.canPress, false))
        return;
    for (Button& button : column.buttons) {
        const bool wasShown = button.isShown();
        const bool wasAbove = button.place < 0;
        button.place += step;
        // With eight buttons the places run from -2 to 5 here, so -3 becomes 5, and the button
        // rises from one place lower.
        if (button.place == placesShown - count && count > placesShown + 1) { // round to below the others
            button.place = placesShown;
            button.clip.setY(column.heightOf(placesShown + 1));
        } else if (step > 0 && (button.place == count || (wasAbove && button.place == 0))) { // round to the top
            button.place = 0;
            button.clip.setY(column.top - column.above);
        }
        // A button that appears starts aside and slides home, while one that leaves goes the other
        // way and shrinks to nothing.
        if (button.isShown() && !wasShown)
            button.clip.setX(button.homeX + column.aside);

        const double scale = button.isShown();
        column.moves.tween(button.clip,
                           {.x = button.homeX + (button.isShown() ? 0 : column.aside),
                            .y = column.heightOf(button.place),
                            .scaleX = scale,
                            .scaleY = scale},
                           turnTime, Ease::Linear, [this, &column, &button] { settle(column, button); });
    }
}

// The first that has arrived lets the column turn again.
void SideColumns::settle(Column& column, Button& button)
{
    column.canPress = true;
    if (button.isShown())
        return;
    button.clip.setX(button.homeX);
    // It had to leave at the top first, at place -1, and is put below at place 5 only now that it
    // can't be seen.
    if (button.place < 0 && column.buttons.size() == placesShown + 1) { // of six, one waits below
        button.place = placesShown;
        button.clip.setY(column.heightOf(placesShown));
    }
}

} // namespace legacy
