#pragma once

#include "features/groups/GroupScreen.h"

// The clan's reputation and the player's prestige after an attack.
void bookClanAttack(const Value& result);

// What an attack has won. After a manual one it leads back to the clan village, with fresh records.
class ClanBattleResults : public GroupScreen {
public:
    ClanBattleResults(Main& main, const Value& result, bool liesOnHub = false);

private:
    void onOk();
    void onClanData();
    void onNoClanData(const Value& refusal);
    void leave();
};
