#pragma once

#include "app/Screen.h"
#include "app/clips/RandomTiltClip.h"

// The banner that sweeps over a battle when it begins, and over a clan's battle when it ends.
class Animation : public Screen {
public:
    // At its end it goes by itself. Given `startBattle`, it calls that instead, and whoever showed it destroys it.
    explicit Animation(Main& main, Main::Action startBattle = {});

private:
    RandomTiltClip spark{clip["flash.spark"]};
};
