#include "legacy/client/battle/CommandBar.h"

// What missions and the rules ask of the command bar, until it answers itself: its own answers go before these.
namespace legacy {

[[gnu::weak]] void CommandBar::enableButtons(const Value&) {}
[[gnu::weak]] void CommandBar::updateSPButton() {}
[[gnu::weak]] void CommandBar::disableSPButton() {}

} // namespace legacy
