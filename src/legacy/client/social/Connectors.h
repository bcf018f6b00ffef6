#pragma once

#include "legacy/client/LoadedMovie.h"

#include <functional>

namespace legacy {

// What the social networks' movies do for the client. Each answers as if its network were out of reach, until one that
// knows better takes its place.

using FriendListAnswer = std::function<void(const Value& friends)>; // a list of {uid, name, pic_square}

// "swf/sns/facebook_connector.swf". Once connected it calls the document class's `onFBConnect`.
struct FacebookConnector : LoadedMovie {
    using LoadedMovie::LoadedMovie;
    virtual void setAccessToken(const QString& /*token*/) {}
    virtual void initData(const std::function<void(const Value& login)>& /*answer*/) {} // {uid, name, pic_square}
    virtual void getAppFriends(const FriendListAnswer& /*answer*/) {}
    virtual void sendNotification(const QString& /*text*/, const Value& /*userIds*/, const QString& /*kind*/) {}
};

// "swf/sns/orkut_connector.swf"
struct OrkutConnector : LoadedMovie {
    using LoadedMovie::LoadedMovie;
    virtual void createActivity(const QString& /*title*/, const QString& /*text*/) {}
    virtual void sendMessage(const Value& /*userIds*/, const QString& /*subject*/, const QString& /*text*/) {}
};

// "swf/sns/myspace_connector.swf"
struct MySpaceConnector : LoadedMovie {
    using LoadedMovie::LoadedMovie;
    virtual void sendNotification(const Value& /*userIds*/, const QString& /*text*/) {}
};

// "swf/sns/tessaro_connector.swf"
struct PortalConnector : LoadedMovie {
    using LoadedMovie::LoadedMovie;
    virtual void getFriendList(const FriendListAnswer& /*answer*/) {}
};

} // namespace legacy
