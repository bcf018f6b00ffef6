/*
 * Declares a function that takes the registry by reference, so a forward declaration is enough.
 */
#pragma once

class Registry;

void registerSessionScreens(Registry& registry);
