/*
 * Declares one function; a reference parameter needs no more than Registry's forward declaration.
 */
#pragma once

class Registry;

void registerAppScreens(Registry& registry);
