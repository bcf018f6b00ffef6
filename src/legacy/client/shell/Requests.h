#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

// What every request to the server and every failure goes through: the indicator, the check of the reply, and the fatal
// error, which is the one way of giving up.
class Requests : Member {
public:
    explicit Requests(Context& context) : Member(context) {}

    void initAmf();
    void showAmfLoading();
    void hideAmfLoading(); // however many requests are still under way
    void checkAmf();       // asks the server whether it knows this client; then a character is chosen

    // Locks the game and shows the first error of the run. "0" is an error without a code of its own.
    void onError(const QString& code = "0", const QString& message = "");
    QString errorCode() const { return _errorCode; } // null until then
    QString errorMessage() const { return _errorMessage; }

    // Whether the request succeeded. If so, what the reply changes in the player's belongings has been applied; if not,
    // the error screen is up, and the caller has nothing more to do.
    bool validateAmfResponse(const Value& reply);
    // For requests whose reply nobody reads.
    void onAmfResult(const Value& reply);
    void reportServiceResponse(const Value& reply) { onAmfResult(reply); }

    // Whether a record of the game's tables may be used: those still in development only in a test build.
    bool dataFilter(const Value& record);

    QString cls = ""; // the text that the server check signs
    bool _errorRecover = false;
    Value _errorRecoverObj; // the character that the server has disabled, if it can be recovered
    QStringList testBuild;  // the numbers of those builds, a setting

private:
    void updateInventory(const Value& changes);
    void showReward(const Value& items);

    QString _errorCode, _errorMessage;
};

} // namespace legacy
