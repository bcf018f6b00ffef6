#pragma once

#include "app/Registry.h"

// Enters one of several external panels that share a class, whose constructor takes the settings after the content.
template <class Family, class Settings>
void addPanel(Registry& registry, const QString& name, const Settings& settings)
{
    const auto make = [settings](Main& main, const Clip& content, const Value&) {
        return makeScreen<Family>(main, content, settings);
    };
    registry.add(name, {.make = make, .isExternal = true});
}
