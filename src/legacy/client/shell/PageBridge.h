#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

#include <functional>

namespace legacy {

// The door to the page that shows the client. Without such a page nothing happens.
class PageBridge : Member {
public:
    using Friends = std::function<void(const Value& friends)>;

    explicit PageBridge(Context& context) : Member(context) {}

    void callJS(const QString& function, const Value& values = Value::list()); // the page gets them as one list

    // ---- What the page may call
    void addJSCallBack();
    void getNewsfeedReward(int gold);
    void closeNewsfeed();
    void requestPermissionCallback(const QString& permission, bool granted);
    void checkWhatPermissionCallback(const Value& permissions);

    // ---- Friends who play
    void getAppFBFriends(const Friends& answer, bool refresh = false); // on Facebook
    void gotAppFriends(const Value& friends);

    // ---- Ways out of the game
    void gotoURL(const QString& address, const QString& window = "_self"); // or "_blank"
    void gotoPaymentGateway();
    void buyCrystal();
    void gotoEarnTokenPage();
    void showInviteFriend();
};

} // namespace legacy
