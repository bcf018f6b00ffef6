#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// The mission whose background takes on another element every few rounds, and strengthens or weakens the enemies by
// theirs. Elements are 1 to 5: fire, wind, lightning, earth, water.
class Mission135 : BattlePart {
public:
    using BattlePart::BattlePart;

    void Mission135_SpecialAction(); // on other missions it does nothing
    void Mission135_SetElementalMan(int background, const std::vector<FighterPtr>& enemies);
    void Mission135_SetElementalMan_attribute(int background, const FighterPtr& enemy, int element, int living);
};

} // namespace legacy
