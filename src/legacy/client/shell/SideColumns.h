#pragma once

#include "legacy/client/Context.h"
#include "platform/time/Scope.h"

namespace legacy {

// Five buttons of a side column are shown at a time. The arrows turn it by one, like a ring.
class SideColumns : Member {
public:
    explicit SideColumns(Context& context) : Member(context) {}

    void setIconPost(); // after the left column was laid out
    void setRightIconPost();

    void leftIconUp();
    void leftIconDown();
    void rightIconUp();
    void rightIconDown();

private:
    Scope scope;
};

} // namespace legacy
