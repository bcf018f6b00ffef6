// What the player sees while a movie that a screen can't do without is slow to come.
#pragma once

#include "app/Main.h"

// A progress function for LoadQueue::add. After half a second it shows the loading overlay with a percentage, until the
// load ends or its queue is emptied.
std::function<void(double part)> showProgressIfSlow(Main& main);
