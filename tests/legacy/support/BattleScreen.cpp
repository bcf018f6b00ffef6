#include "legacy/client/battle/CommandBar.h"

// What missions ask of the command bar, until it answers itself: its own answer goes before this.
namespace legacy {

[[gnu::weak]] void CommandBar::enableButtons(const Value&) {}

} // namespace legacy
