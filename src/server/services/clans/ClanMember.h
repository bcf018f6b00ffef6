// A player as a fighter for their clan: battle load, prestige booster, and what an attack brings them.
#pragma once

#include "server/services/clans/ClanWar.h"

namespace server {

class ClanMember {
public:
    static constexpr char battleMode[] = "clan";

    ClanMember(Player& player, Call& call); // refuses for one who is in no clan

    Value record(); // the game's `char`

    qint64 boosterSeconds();
    void buyBooster();

    SpentEnergy spendStamina();
    // Books an attack that has won this much before the battle load. Answers what the result's popup reads of it.
    Value win(ClanWar& war, double worth);

    const Group clan;

private:
    int rewardPercent();

    Player& player;
    Call& call;
    const Value rules;
};

} // namespace server
