#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

// What a thing's tooltip says, in the markup of text fields.
class TooltipData : Member {
public:
    using Text = const char*;

    static constexpr Text TOOLTIP_TYPE_HAIR = "hair", TOOLTIP_TYPE_CLOTHING = "set", TOOLTIP_TYPE_WEAPON = "wpn",
                          TOOLTIP_TYPE_BACKITEM = "backitem", TOOLTIP_TYPE_ACCESSORY = "accessory",
                          TOOLTIP_TYPE_ITEM = "item", TOOLTIP_TYPE_ESSENCE = "essence",
                          TOOLTIP_TYPE_MATERIAL = "material", TOOLTIP_TYPE_CURRENCY = "currency",
                          TOOLTIP_TYPE_SKILL = "skill", TOOLTIP_TYPE_SENJUTSU = "senjutsu",
                          TOOLTIP_TYPE_SKILL_CLASS = "skill_class", TOOLTIP_TYPE_PET = "pet";

    explicit TooltipData(Context& context) : Member(context) {}

    // "" for a kind or an id that doesn't exist; null for one that the shell's data filter refuses. An extra text takes
    // the place of the thing's numbers.
    QString getItemTooltip(const QString& kind, const QString& id, const QString& extraText = {}) const;
};

} // namespace legacy
