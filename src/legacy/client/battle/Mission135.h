#pragma once

#include "legacy/client/battle/BattlePart.h"
#include "legacy/client/outside/MissionMovies.h"

namespace legacy {

// That mission's clip: its numbers. Damage is in percent.
struct ElementalMission : MissionClip {
    using MissionClip::MissionClip;

    struct Damage {
        double deal = 100, suffer = 100;
    };

    unsigned NoofTurnChange = 0, NoofTurnChangeBG_Modifier = 0; // rounds, and how many fewer for each enemy missing
    unsigned MaxAttribute = 0, MinAttribute = 0, NormalAttribute = 0, SecondAttribute = 0;
    Damage Normal, Super, Weaken;        // of an enemy, by how it gets on with the background
    Damage Enemy_1{1, 1}, Enemy_2{1, 1}; // factors of these, once one or two are left
};

// The mission whose background takes on another element every few rounds, and strengthens or weakens the enemies by
// theirs. Elements are 1 to 5: fire, wind, lightning, earth, water.
class Mission135 : BattlePart {
public:
    using BattlePart::BattlePart;

    void Mission135_SpecialAction(); // on other missions it does nothing
    void Mission135_SetElementalMan(int background, const std::vector<FighterPtr>& enemies);
    void Mission135_SetElementalMan_attribute(int background, const FighterPtr& enemy, int element, int living);

private:
    std::shared_ptr<ElementalMission> mission() const;
    int nextBackground(const Clip& background) const;
};

} // namespace legacy
