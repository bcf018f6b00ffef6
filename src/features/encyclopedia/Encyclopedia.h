#pragma once

#include "app/Screen.h"

// The library: six books, each of which opens over it.
class Encyclopedia : public Screen {
public:
    explicit Encyclopedia(Main& main);
};
