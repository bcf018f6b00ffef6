/*
 * Keeps at most one tab marked and reports choices: a click, unless the owner is busy, goes
 * through choose, which marks the tab before it calls `chosen`, so current() is already the new
 * one there.
 */
#include "app/kit/lists/Tabs.h"

Tabs::Tabs(Screen& screen, Setup given) : ScreenPart(screen), setup(std::move(given))
{
    mark(-1);
    for (int tab = 0; tab < std::ssize(setup.tabs); ++tab) {
        setup.looks.followPointer((*this)[tab], scope);
        onClick((*this)[tab], [this, tab] {
            if (!setup.isBusy || !setup.isBusy())
                choose(tab);
        });
    }
}

void Tabs::choose(int tab)
{
    mark(tab);
    if (setup.chosen)
        setup.chosen(tab);
}

void Tabs::mark(int tab)
{
    selected = tab;
    for (int each = 0; each < std::ssize(setup.tabs); ++each)
        setup.looks.show((*this)[each], each == tab);
}
