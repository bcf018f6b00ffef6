// The server's answer to a banned account: why, for how long, and whom to ask.
#pragma once

#include "app/Screen.h"

class BanManager : public Screen {
public:
    // `ban` has ban_type, reason, message and punishment.
    BanManager(Main& main, const Value& ban);

private:
    void describe(const Value& ban);
};
