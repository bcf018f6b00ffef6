#pragma once

#include "features/crew/war/CastleView.h"

// A castle in phase 1, and the way from it to a battle: the foe, then who comes along.
class BossCastle : public CastleView {
public:
    BossCastle(Main& main, CrewBattle& war);
};
