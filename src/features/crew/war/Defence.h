#pragma once

#include "app/kit/lists/PagedList.h"
#include "features/crew/war/CastleView.h"

// The crew's own castle in phase 2: who mans it, the player's role, and the way to mend its wall.
class Defence : public CastleView {
public:
    Defence(Main& main, CrewBattle& war, const Value& defendingData);

    void follow() override;

private:
    void switchRole();
    void onRoleSwitched();
    void openRecovery();

    PagedList defenders;
    std::weak_ptr<Screen> recovery;
    bool hasSwitched = false;
};
