#pragma once

#include "legacy/client/Context.h"

#include <QString>

namespace legacy {

// What runs the client.
class Environment : Member {
public:
    explicit Environment(Context& context) : Member(context) {}

    bool IS_IN_BROWSER() const;
    bool IS_IN_AIR() const; // on the desktop
    QString DOMAIN() const; // from which the client came
};

} // namespace legacy
