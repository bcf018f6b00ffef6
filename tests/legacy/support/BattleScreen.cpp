#include "legacy/client/battle/Battle.h"

// What fighters and missions ask of the battle screen, until it answers itself: its own answers go before these.
namespace legacy {

static bool showsChaos = false;

[[gnu::weak]] bool Battle::getShowChaos() const
{
    return showsChaos;
}

[[gnu::weak]] void Battle::reverseShowChaosChecking()
{
    showsChaos = !showsChaos;
}

[[gnu::weak]] void Battle::syncHpCpCommandAction() {}
[[gnu::weak]] void Battle::enableButtons(const Value&) {}
[[gnu::weak]] void Battle::setBattleBg(const Clip&) {}

} // namespace legacy
