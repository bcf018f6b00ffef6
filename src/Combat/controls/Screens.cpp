#include "Combat/controls/Battle_UI_Gear.h"
#include "app/Registry.h"

namespace {

void addItemRoll(Registry& registry)
{
    registry.add<Battle_UI_Gear>("Panels.Battle_UI_Gear");
}

const Screens controlScreens{addItemRoll};

} // namespace
