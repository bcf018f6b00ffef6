#pragma once

#include "features/groups/GroupScreen.h"

// Restoring stamina, and raising its maximum. The harbour and the war tell a failure differently.
class CrewStamina : public GroupScreen {
public:
    enum Host { InHarbour, InWar };

    CrewStamina(Main& main, Host host);

private:
    void draw();
    void askToRestore();
    void restore(bool withRoll);
    void onRestored(const Value& reply);
    void onRestoreRefusedInWar(const Value& refusal);
    void raise();
    void refreshStamina();

    const Host host;
};
