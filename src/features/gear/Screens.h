/*
 * Declares the function that registers the gear screens; a forward declaration of Registry is
 * enough for its reference parameter.
 */
#pragma once

class Registry;

void registerGearScreens(Registry& registry);
