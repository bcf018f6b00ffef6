/*
 * Declares one function, which takes the Registry by reference, so a forward declaration suffices.
 */
#pragma once

class Registry;

void registerDailyScreens(Registry& registry);
