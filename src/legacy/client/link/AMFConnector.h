#pragma once

#include "legacy/client/link/ZendAMFClient.h"

namespace legacy {

class Character;

// A reply is a record with one of these as its `status`; an error has its code in `error`.
struct AMFData {
    static constexpr const char *STATUS_SUCCESS = "1", *STATUS_ERROR = "0";
};

// The one road to the game server. Whatever goes wrong on it ends the run: the shell shows its error screen, and the
// server is told.
class AMFConnector : Member {
public:
    using Reply = ZendAMFClient::Reply;

    explicit AMFConnector(Context& context) : Member(context) {}

    void initAmf(); // connects; again, it changes nothing
    // As `the<AMFConnector>().service("CharacterDAO.getExtraData", {sessionKey, id}, reply)`.
    // What a character has gained only it may tell, as the caller.
    void service(const QString& serviceName, const Value& args, Reply callBackFn, const Character* caller = nullptr);
    const QString& lastService() const { return lastCalled; } // null before the first

    void onFault(const QString& text);

private:
    QString lastCalled;
};

} // namespace legacy
