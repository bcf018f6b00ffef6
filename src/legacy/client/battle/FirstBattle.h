#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// A character that was made in this run plays the tutorial before the server knows it. However its first battle ended,
// it is created there now, and what others get at the login is fetched.
class FirstBattle : BattlePart {
public:
    using BattlePart::BattlePart;

    void createCharacter();

private:
    using Answer = void (FirstBattle::*)(const Value& reply);

    QString sessionKey() const;
    void request(const char* service, const Value& arguments, Answer answer);
    void onAmfCreateCharacter(const Value& reply);
    void onAmfGetCreateCharacter(const Value& reply);
    void getExtraDataResult(const Value& reply);
};

} // namespace legacy
