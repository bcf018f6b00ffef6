#pragma once

namespace legacy {

// The keys of a weapon's record, which also has a list of effects.
struct WeaponData {
    using Text = const char*;

    static constexpr Text ID = "id", NAME = "name", DRSCRIPTION = "description", LEVEL = "level", RARITY = "rarity",
                          PREMIUM = "premium", VENDOR = "vendor", SELLABLE = "sellable", GOLD = "gold",
                          CRYSTAL = "crystal", MAGATAMA = "magatama", WEAPON_REQUIRED = "weapon_required";
    static constexpr Text DAMAGE = "damage", AGILITY = "agility", DODGE = "dodge", CRITICAL = "critical", FIRE = "fire",
                          WIND = "wind", LIGHTNING = "lightning", EARTH = "earth", WATER = "water";
    static constexpr Text SWF_NAME = "swfName", ANIMATION = "animation"; // its movie, and how its bearer strikes
};

} // namespace legacy
