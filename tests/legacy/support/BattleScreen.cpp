#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/battle/PlaybackServices.h"

// What missions, the rules and the playback of actions ask of the battle screen, until it answers itself: its own
// answers go before these.
namespace legacy {

[[gnu::weak]] void CommandBar::enableButtons(const Value&) {}
[[gnu::weak]] void CommandBar::updateSPButton() {}

[[gnu::weak]] void PlaybackServices::playAction(const FighterPtr& fighter, const QString& label)
{
    fighter->playAction(label);
}
[[gnu::weak]] void PlaybackServices::playHit(const FighterPtr& fighter)
{
    fighter->playHit();
}
[[gnu::weak]] void PlaybackServices::checkWeaponPurifyRestore(const FighterPtr&) {}
[[gnu::weak]] void PlaybackServices::checBackItemPurifyRestore(const FighterPtr&) {}
[[gnu::weak]] QString PlaybackServices::GetOverHeadString(const Value& effect) const
{
    return effect["type"].toString();
}

} // namespace legacy
