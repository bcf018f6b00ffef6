// The server has answered with an error, and the player can only log out.
#pragma once

#include "app/Screen.h"

class ErrorManager : public Screen {
public:
    ErrorManager(Main& main, const Value& code);
};
