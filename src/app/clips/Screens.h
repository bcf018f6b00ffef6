/*
 * Declares one function, for which a forward declaration of Registry is enough.
 */
#pragma once

class Registry;

void registerClipViews(Registry& registry);
