// The five elements. Their numbers are also the types of their skills; 0 is no element.
#pragma once

#include <array>

struct ElementNames {
    int number;
    const char* name;    // in attributes and effects: "increase_attrib_lightning", "lightning_faint"
    const char* dataKey; // in the game data "academy" and "sow", and in the mode of an exam stage
};

inline constexpr std::array<ElementNames, 5> elementNames = {{
    {1, "wind", "wind"},
    {2, "fire", "fire"},
    {3, "lightning", "thunder"},
    {4, "earth", "earth"},
    {5, "water", "water"},
}};
