#pragma once

#include "app/Screen.h"

// A screen of the clan or the crew, whose services say no in a notice.
class GroupScreen : public Screen {
public:
    template <class Art> // as for Screen
    GroupScreen(Main& main, Art art) : Screen(main, std::move(art))
    {
        failures = {.refusal = FailureStyle::Notice, .lostAs = FailureStyle::Toast};
    }
};
