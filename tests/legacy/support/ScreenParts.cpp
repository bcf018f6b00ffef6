#include "legacy/client/objects/Character.h"

// What the turns of a battle call on the player's character, until that is there: it goes before these.
namespace legacy {

[[gnu::weak]] void Character::initSkill2003Lv() {}
[[gnu::weak]] void Character::updateSkill2003Lv() {}
[[gnu::weak]] void Character::playSkill(const Value&, const TargetPoint&)
{
    isPlayingAnimation = true;
}
[[gnu::weak]] void Character::setBattleBuff(const Value& effect)
{
    CharacterBattle::setBattleBuff(effect);
}

} // namespace legacy
