#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/social/Connectors.h"
#include "legacy/client/social/FeedTable.h"
#include "legacy/client/social/SNSData.h"
#include "platform/display/Event.h"

namespace legacy {

// The player as the social network knows them.
struct FBUser {
    QString uid = "", username = "", pic = "";
};

// The player's social network: feeds on their wall, requests to friends, and the friends who play. Each network goes a
// way of its own, by `AppData::type`.
class SNS : Member {
public:
    using Done = std::function<void()>;

    explicit SNS(Context& context) : Member(context) {}

    // ---- Wall feeds. What each is about is in `SNSData`.
    // Fills the first "[p1]", "[p2]" and "[p3]".
    static QString replaceMsg(QString text, const QString& p1 = "", const QString& p2 = "", const QString& p3 = "");
    void publishFeedById(const QString& key, const QString& p1 = "", const QString& p2 = "", const QString& p3 = "",
                         bool direct = false, const Done& done = {}); // direct: without asking first
    void publishFeed(const QString& kind, const QString& p1 = "", const QString& p2 = "", const QString& p3 = "",
                     const Done& done = {});
    void publishShareFeed(const QString& kind, const QString& p1 = "", const QString& p2 = "", const QString& p3 = "",
                          const Done& done = {});
    void publishLevelupFeed();
    void publishDailyTask(const Value& a, const Value& b, const Value& c);
    void publishRankup(unsigned rank);

    int fbFeedGold = 0, fbFeedIcon = 0; // of the feed that is offered on Facebook

    // A check box "publish this", of the frames "checked" and "unchecked".
    void togglePublish(const Event& click);
    bool isPublish(); // true once after it was ticked
    void setPublish(bool publish) { _isPublish = publish; }

    // ---- Requests. The page shows the dialogs and answers nobody.
    void sendRequestNotify(const QString& a = "", const QString& b = "", const QString& c = "", const QString& d = "",
                           const Done& = {})
    {
        page("requestListShowDialog", {a, b, c, d});
    }
    void confirmRequestNotify(const QString& a = "", const QString& b = "", const QString& c = "",
                              const QString& d = "", const Done& = {})
    {
        page("requestShowDialog", {a, b, c, d});
    }
    void sendRequestNotification(const QString& a = "", const QString& b = "", const QString& c = "", const Done& = {})
    {
        page("sendRequest", {a, b, c});
    }
    void confirmRequestNotification(const QString& a = "", const QString& b = "", const QString& c = "",
                                    const Done& = {})
    {
        page("confirmRequest", {a, b, c});
    }
    void deleteRequestNotify(const QString& a = "", const QString& = "", const QString& = "", const Done& = {})
    {
        page("deleteRequest", {a});
    }
    void deleteRequestNotification(const QString& a = "", const QString& = "", const QString& = "", const Done& = {})
    {
        page("deleteRequest", {a});
    }
    void deleteRequestNotifyArr(const Value& requestIds = {}, const QString& = "", const QString& = "",
                                const Done& = {})
    {
        page("deleteRequestByRequestId", Value::list({requestIds.orElse(Value::list())}));
    }
    void sendNotification(const QString& text, const Value& userIds, const QString& kind = "user_to_user");

    // ---- Friends who play, as records {uid, name, pic_square}.
    void getAppFriends(const FriendListAnswer& answer, bool refresh = false); // on Facebook
    void getRenRenAppFriends(const FriendListAnswer& answer);
    void getFriendList(const FriendListAnswer& answer); // on any other
    void visitRandomFriend();

    Value friendList;                       // missing until there is one
    Value friendListHash = Value::record(); // the same by `uid`
    Value friendsData;                      // their characters; for whoever fills it
    QString challengeFriendName;
    QString FB_GRAPH_API = "https://graph.network.example/"; // a setting: the network's, for pictures

    // ---- The networks' movies, by the document class.
    std::shared_ptr<FacebookConnector> fbConnector;
    std::shared_ptr<OrkutConnector> okConnector;
    std::shared_ptr<MySpaceConnector> mpConnector;
    void setConnector(const std::shared_ptr<PortalConnector>& portal) { connector = portal; }

    void postedFeed(); // for whoever learns that the feed which was offered last has been posted

    void initFBJSListener() {}
    void callFBJS(const QString& /*function*/, const Value& /*values*/) {}

private:
    // ---- Feeds
    Post postOf(const QString& kind, const QString& p1, const QString& p2, const QString& p3) const;
    bool offer(const WallFeed& feed, const Post& post);
    void publish(const char* pageFunction, const Post& post);
    void rejectPublishFeed();
    void rejectPublishFeed2(int text);
    void publishCallback();
    void confirmPublishLevelup();
    void confirmPublishDailyTask(const Value& a, const Value& b, const Value& c);
    void createActivity(int title, int text, const QString& level = {});
    void generatedFeed(int id);
    void trackFeed(const QString& service, int id);
    QString characterName() const;
    QString genderWord() const;

    Done _cb; // runs when a feed has been posted or refused; stays until the next feed
    bool _isPublish = false;
    int savedFeedId = 0; // of the last one that was offered

    // ---- Requests and friends
    void page(const char* function, const Value& values);
    void getFriendListResponse(const Value& reply);
    void getRenRenFriendListResponse(const Value& reply);
    void keepCharacters(const Value& charList);
    void answerFriends(const Value& friends);

    std::shared_ptr<PortalConnector> connector;
    FriendListAnswer getAppFriendsCallback;
    int friendListRetry = 0;
};

} // namespace legacy
