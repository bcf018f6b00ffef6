#pragma once

#include "legacy/client/objects/Character.h"

namespace legacy {

// A character that another player plays.
class PvPCharacter : public Character {
public:
    PvPCharacter(Context& context, const DBCharacter& record);

    void skillCheck() override {} // the server has done it

private:
    void initClassSkill();
};

} // namespace legacy
