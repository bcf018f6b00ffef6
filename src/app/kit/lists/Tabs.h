#pragma once

#include "app/kit/ScreenPart.h"
#include "app/kit/lists/Looks.h"

// A row of tabs, of which at most one is selected: at first none. They count from 0.
//
//     Tabs tabs{*this, {.tabs = namedClips(clip, {"mcWeapon", "mcSet"}), .chosen = [this](int tab) { … }}};
class Tabs : public ScreenPart {
public:
    struct Setup {
        std::vector<Clip> tabs;
        std::function<void(int tab)> chosen; // also when it was selected already
        std::function<bool()> isBusy;        // while it says so, clicks are ignored
        Looks looks;
    };

    Tabs(Screen& screen, Setup setup);

    void choose(int tab); // as a click does
    void mark(int tab);   // the look alone; -1 for none
    int current() const { return selected; }
    Clip operator[](int tab) const { return setup.tabs.at(size_t(tab)); }

private:
    const Setup setup;
    int selected = -1;
};
