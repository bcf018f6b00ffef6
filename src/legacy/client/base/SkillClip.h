#pragma once

#include "legacy/client/base/ActionBase.h"

namespace legacy {

// The animation of one skill, a fresh one for each fighter that has it.
class SkillClip : public Moves {
public:
    using Moves::Moves;

    virtual void playAnimation(const Value& /*battleAction*/, const TargetPoint& /*target*/) {}
    virtual Clip getAsset(const QString& /*name*/) const { return {}; } // "icon"
    virtual QString className() const { return clip.className(); }      // "Skill_" and the skill's number

    QString skillId; // under which its movie is registered
};
using SkillClipPtr = std::shared_ptr<SkillClip>;

} // namespace legacy
