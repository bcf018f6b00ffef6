#pragma once

#include "platform/display/Clip.h"

namespace legacy {

// What stands behind the clip "ohNumber" of a battle frame: it shows a number or a word over the fighter, in the manner
// of its kind (`Timeline::WORD`, `HEAL`, `NORMAL`, `CRITICAL`).
class OverheadNumber : public ClipOwner {
public:
    virtual void showNumber(const QString& kind, const QString& text) = 0;
    void destroy() override {}
};

} // namespace legacy
