#pragma once

#include "app/Screen.h"

// In place of the launcher, where the game can't begin at all: a damaged saved game, a data folder that is in use.
class StartFailure : public Screen {
public:
    StartFailure(Main& main, const QString& reason);

private:
    void quit();
};
