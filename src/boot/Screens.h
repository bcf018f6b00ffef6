/*
 * Declares the boot screens' registration; a reference needs `Registry` only by name.
 */
#pragma once

class Registry;

void registerBootScreens(Registry& registry);
