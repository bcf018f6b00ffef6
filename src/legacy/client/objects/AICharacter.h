#pragma once

#include "legacy/client/objects/Character.h"

namespace legacy {

// A character that the computer plays: a recruited friend, or a challenged one.
class AICharacter : public Character {
public:
    AICharacter(Context& context, const DBCharacter& record);

    void skillCheck() override;
    void aiAction(); // chooses its command

    unsigned rewardGold() const;
    unsigned rewardXP() const;
    Value rewardConsumable() const;
    Value rewardItem() const { return {}; }

    bool friendly = false; // on the player's side
};

} // namespace legacy
