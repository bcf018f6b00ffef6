#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

struct TokenData {
    static constexpr unsigned TYPE_RESET_AP = 1, TYPE_RECUSTOMIZATION = 2, TYPE_INSTANT_TRAINING = 3, TYPE_BUY_HAIR = 4;
    static constexpr unsigned TOKEN_FOR_RESET_AP = 300, TOKEN_FOR_RECUSTOMIZATION = 300,
                              TOKEN_FOR_INSTANT_TRAINING = 200, TOKEN_FOR_BUY_HAIR = 200;
};

// What a player pays for with tokens. The balance falls once the server has agreed.
class Token : Member {
public:
    explicit Token(Context& context) : Member(context) {}

    void resetAP(); // the attribute points
    void recustomization();
    void instantTrain(); // ends the training of a skill
    void buyHair(const QString& hairId);
    void saveHairChange(const QString& hairId);

private:
    void request(const char* service, const Value& arguments, void (Token::*succeeded)());
    void resetAPResult();
    void instantTrainResult();
    Value signedHair(const QString& hairId); // the arguments of both calls on hair
    void wearBoughtHair(const QString& hairId);
    void pay(int tokens);
};

} // namespace legacy
