/*
 * Declares the single entry point that registers the mission screens with a Registry; the forward
 * declaration keeps this header free of the Registry definition.
 */
#pragma once

class Registry;

void registerMissionScreens(Registry& registry);
