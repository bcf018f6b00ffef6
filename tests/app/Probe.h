#pragma once

#include "app/Screen.h"

// A screen of one button and one icon slot, which lets a test use what a screen may use.
class Probe : public Screen {
public:
    explicit Probe(Main& main) : Screen(main, Clip::container())
    {
        button.drawRect({100, 100, 200, 100}, Qt::red);
        slot.moveTo(600, 400);
        slot.drawRect({0, 0, 100, 100}, Qt::white);
        for (const char* kind : {"rewardIcon", "skillIcon"})
            slot.add(Clip::container(kind)).add(Clip::container("iconHolder"));
    }

    using Screen::after, Screen::ask, Screen::change, Screen::confirm, Screen::coverHub, Screen::failures,
        Screen::icons;
    using Screen::initButton, Screen::initButtonDisable, Screen::offClick, Screen::onClick;
    using Screen::on, Screen::reloadWith, Screen::removeButtonListener;

    const Clip button = clip.add(Clip::container("btn"));
    const Clip slot = clip.add(Clip::container("slot"));
};
