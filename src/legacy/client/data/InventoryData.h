#pragma once

#include <QStringList>

namespace legacy {

// The kinds of things that a character owns, as its record keeps them. Most are lists of ids, one for each piece.
struct InventoryData {
    using Text = const char*;

    static constexpr Text TYPE_WEAPON = "weapon", TYPE_BODY_SET = "body_set", TYPE_ITEM = "item",
                          TYPE_ESSENCE = "essence", TYPE_MATERIAL = "material", TYPE_CURRENCY = "currency",
                          TYPE_BACK_ITEM = "back", TYPE_ACCESSORY = "accessory", TYPE_HAIR = "hair", TYPE_PET = "pet",
                          TYPE_SKILL = "skill";
    static constexpr Text TYPE_MISSION = "mission";       // {success, fail, time} by mission
    static constexpr Text TYPE_DAILY_TASK = "daily_task"; // the one that runs
    static constexpr Text TYPE_MAGATAMA = "magatama";     // counts by number
    static constexpr Text TYPE_BLOODLINE = "bloodline", TYPE_SENJUTSU = "senjutsu";

    static inline const QStringList ITEM_TYPES{TYPE_WEAPON,  TYPE_BODY_SET, TYPE_ITEM, TYPE_BACK_ITEM,
                                               TYPE_ESSENCE, TYPE_MATERIAL, TYPE_HAIR};
};

} // namespace legacy
