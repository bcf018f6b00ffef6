#pragma once

#include "legacy/client/Context.h"

#include <QString>

namespace legacy {

// The codes of failures that end the game, and what its error screen says about them.
class ErrorData : Member {
public:
    using Text = const char*;
    static constexpr Text CODE_SESSION_TIMEOUT = "100", CODE_SERVER_MAINTAINANCE = "110",
                          CODE_CLIEN_VERSION_REJECTED = "102", CODE_AMF_CONNECTION_ERROR = "2000",
                          CODE_AMF_CONNECTION_REFUSED = "2001", CODE_CHARACTER_SKILL_INVALID = "2101";

    explicit ErrorData(Context& context) : Member(context) {}

    QString getErrorString(const QString& code) const; // HTML, in the player's language
};

} // namespace legacy
