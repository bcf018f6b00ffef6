// One generator a kind. Each is given a record of the game data, whose field `art` says what to draw.
#pragma once

#include "moviec/assets/Pictures.h"

namespace moviec {

// `icon`; a wearable also the members that go into a figure's holders.
Members itemMembers(Workbench& bench, const Value& record);

// `icon`, and for a skill that is acted a clip named by its id.
Members skillMembers(Workbench& bench, const Value& record);
movie::SpritePtr skillIcon(Workbench& bench, const Value& art);

// A clip named by the id, a head, still pictures and `icon`.
Members enemyMembers(Workbench& bench, const Value& record);
Members npcMembers(Workbench& bench, const Value& record);
Members petMembers(Workbench& bench, const Value& record);

// `BattleBG`.
Members backgroundMembers(Workbench& bench, const Value& record);

} // namespace moviec
