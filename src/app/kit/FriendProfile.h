#pragma once

#include "app/Main.h"

// Lays any character's profile over the screen. `is_sw` keeps their skills out of sight.
inline std::shared_ptr<Screen> openFriendProfile(Main& main, const Value& id, bool is_sw = false)
{
    return main.openPopup("Panels.UI_Friend_Profile", Value::record({{"id", id}, {"is_sw", is_sw}}));
}
