#pragma once

#include "legacy/client/battle/BattlePart.h"
#include "legacy/client/outside/MissionMovies.h"

namespace legacy {

// That mission's clip: its numbers. Damage is in percent.
struct ElementalMission : MissionClip {
    using MissionClip::MissionClip;

    unsigned NoofTurnChange = 0, NoofTurnChangeBG_Modifier = 0; // rounds, and how many fewer for each enemy missing
    unsigned MaxAttribute = 0, MinAttribute = 0, NormalAttribute = 0, SecondAttribute = 0;
    // Of an enemy, by how it gets on with the background.
    double NormalDealDamageModifier = 100, NormalSufferDamageModifier = 100;
    double SuperDealDamageModifier = 100, SuperSufferDamageModifier = 100;
    double WeakenDealDamageModifier = 100, WeakenSufferDamageModifier = 100;
    // Factors of these, once only one or two are left.
    double EnemyDealDamageModifier_1 = 1, EnemySufferDamageModifier_1 = 1;
    double EnemyDealDamageModifier_2 = 1, EnemySufferDamageModifier_2 = 1;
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
