// The way into the features that the server must allow first, and into any screen that a banner names.
#pragma once

#include "app/Main.h"

namespace LinkMenu {

inline const QString ClanWar = "ClanWar", CrewWar = "Crew", ShadowWar = "ShadowWar", PvP = "PvP";

// `link` is one of the four, a screen ("Panels.Recharge"), or an external panel and its movie ("Shop|PetShop").
// Any other text opens nothing.
void open(Main& main, const QString& link);

} // namespace LinkMenu
