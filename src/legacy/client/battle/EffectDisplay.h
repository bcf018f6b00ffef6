#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// The words of what a talent or a sage skill did. An effect is as `SkillLevel::effect`, with {hit, resisted}.
class EffectDisplay : BattlePart {
public:
    using BattlePart::BattlePart;

    // The target is the one who was struck; none: the defender.
    void showBloodlineEffect(const Value& effect, const QString& skillId, const Value& action,
                             const FighterPtr& target = {});
    void showSenjutsuEffect(const Value& effect, const QString& skillId, const Value& action);
};

} // namespace legacy
