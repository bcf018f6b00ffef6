#pragma once

class Registry;

void registerVillageScreens(Registry& registry);
