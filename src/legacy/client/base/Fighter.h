#pragma once

#include <memory>

namespace legacy {

// Anyone who fights: the player, who plays along or against, enemies, recruits and pets. The same one is the same
// pointer.
class CharacterBattle;
using FighterPtr = std::shared_ptr<CharacterBattle>;

} // namespace legacy
