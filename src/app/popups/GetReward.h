#pragma once

#include "app/Screen.h"

// Shows what the player has just been given, twelve things at most.
class GetReward : public Screen {
public:
    GetReward(Main& main, Main::Gift kind, const Value& rewards, const QString& background);

private:
    void fillSlot(const Clip& slot, const QString& entry);
};
