#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/outside/MapMenuMovie.h"
#include "platform/time/Scope.h"

namespace legacy {

// The menu bar beside the village map, and the hints that stand over the map for a new player.
class MapMenu : Member {
public:
    explicit MapMenu(Context& context) : Member(context) {}

    void gotoMap();                                // the village
    std::shared_ptr<MapMenuMovie> mapMenu() const; // never null
    Clip clip() const;                             // the bar itself; empty until it is loaded

    void enableMenu() { mapMenu()->enable(); }
    void disableMenu() { mapMenu()->disable(); }
    void enableGearBtn() { mapMenu()->enableGearBtn(); }
    void disableGearBtn() { mapMenu()->disableGearBtn(); }
    void hideMenu() { mapMenu()->hide(); }
    void updateLvStatusBar() { mapMenu()->updateLvStatusBar(); }
    void hideLvStatusBar() { mapMenu()->hideLvStatusBar(); }
    void updateMenuDT() {} // left over from an older bar: both do nothing
    void hideMenuDT() {}

    // After any change of money, level or belongings. On the map, the hints follow it, too.
    void updateMenu(bool flag = true);

private:
    void showHints();
    void clickHint(const char* panel, const char* menuPage);

    Scope clicks;
};

} // namespace legacy
