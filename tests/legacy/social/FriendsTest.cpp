/*
 * Checks where the friend list comes from and what the game builds out of it. Friends arrive from
 * a network's connector or from a scripted server, and the tests hand in a callback that writes
 * the names into the log which heard() returns. Replies of the server need awaitErrands, whereas
 * the connector here and a remembered list answer within the call. Requests go to the hosting page
 * and are read from the same log.
 */
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/SNS.h"
#include "legacy/data/AppData.h"
#include "legacy/support/ClientTest.h"

namespace {

using legacy::AppData, legacy::SNS;
using testing::ElementsAre, testing::IsEmpty;

class Friends : public ClientTest {
protected:
    SNS& sns = the<SNS>();
    // An empty list leaves the bare word "friends", so a test can tell it from no answer.
    const legacy::FriendListAnswer note = [this](const Value& friends) {
        QStringList names;
        for (const Value& one : friends)
            names << one["name"].toString();
        tell("friends", names);
    };
};

struct Connector : legacy::FacebookConnector {
    void getAppFriends(const legacy::FriendListAnswer& answer) override
    {
        answer(Value::list({Value::record({{"name", "Ann"}})}));
    }
};

TEST_F(Friends, FacebookIsAskedOnceTheServerTwiceAndThenNobody)
{
    sns.fbConnector = std::make_shared<Connector>();
    sns.FB_GRAPH_API = "https://pictures.example/";
    the<legacy::LoginState>().ACCESS_TOKEN = "key";
    const Value bo = Value::record({{"id", 7}, {"name", "Bo"}});
    gateway.answers["FacebookService.getFriendList"] =
        Value::record({{"status", "1"}, {"friend_list", Value::list({bo})}});

    Value last;
    // The first pass gets Ann from the connector, the second and third get Bo from the server, and
    // the fourth shows the message and leaves the callback alone. So last still holds Bo.
    for (int count = 0; count < 4; ++count) {
        sns.getAppFriends([&](const Value& friends) {
            last = friends;
            note(friends);
        });
        awaitErrands();
    }
    EXPECT_THAT(heard(),
                ElementsAre("friends Ann", "friends Bo", "friends Bo",
                            "showConfirmation Sorry! We are unable to connect to the Facebook server to acquire your "
                            "friend list. true"));
    EXPECT_EQ(last[0]["pic_square"], "https://pictures.example/7/picture?access_token=key");
    EXPECT_EQ(gateway.take("FacebookService.getFriendList").size(), 2u);

    sns.friendList = Value::list();
    sns.getAppFriends(note); // an empty list is known, too
    EXPECT_THAT(heard(), ElementsAre("friends"));
}

TEST_F(Friends, RenrensFriendsMayBeChallengedAndRecruited)
{
    AppData::type = AppData::SN;
    const auto character = [](int id, const char* owner) {
        return Value::record({{"source_id", owner}, {"character_id", id}, {"character_rank", "3"}, {"name", id}});
    };
    const auto person = [](int id) { return Value::record({{"id", id}, {"name", "Friend " + QString::number(id)}}); };
    // Character 90 belongs to 9, who isn't in the friend list. The first answer still names it,
    // but the recruits are 70 and 71, and 7 has two to challenge while 8 has none.
    gateway.answers["SocialNetwork.getFriends"] =
        Value::record({{"status", "1"},
                       {"friend_list", Value::list({person(7), person(8)})},
                       {"char_list", Value::list({character(70, "7"), character(90, "9"), character(71, "7")})}});

    sns.getFriendList(note);
    awaitErrands();
    EXPECT_THAT(heard(), ElementsAre("friends 70 90 71")); // the characters, as they came
    // No errand is awaited here: the second call answers at once, now with the friends instead of
    // the characters.
    sns.getFriendList(note);
    EXPECT_THAT(heard(), ElementsAre("friends Friend 7 Friend 8"));

    const legacy::Panel& panel = the<legacy::Panel>();
    EXPECT_EQ(panel.challengeCharCache()["7"].size(), 2);
    EXPECT_EQ(panel.challengeCharCache()["8"].size(), 0);
    EXPECT_EQ(panel.recruitCharCache().keys(), QStringList({"70", "71"}));
    EXPECT_EQ(the<legacy::Party>().friendData[1]["character_rank"], 3);
}

TEST_F(Friends, AReplyWithoutFriendsAnswersNone)
{
    AppData::type = AppData::SN;
    // Without a scripted reply the callback gets none, which differs from the empty list that a
    // missing connector gives below.
    sns.getFriendList([&](const Value& friends) { tell(friends.isNone() ? "none" : "some", {}); });
    awaitErrands();
    EXPECT_THAT(heard(), ElementsAre("none"));
    AppData::type = AppData::TS; // whose connector is missing
    sns.getFriendList(note);
    EXPECT_THAT(heard(), ElementsAre("friends"));
}

TEST_F(Friends, NobodyVisitsThemselves)
{
    AppData::type = AppData::FB;
    the<legacy::FBUser>().uid = "7";
    // One entry is null and the other has the player's own id, as a number where uid is text, so
    // nobody remains.
    sns.friendsData = {nullptr, Value::record({{"source_id", 7}, {"character_id", 70}})};
    sns.visitRandomFriend();
    EXPECT_THAT(legacy::Out::logger, ElementsAre("Out :: Error :: SNS :: visitRandomFriend :: nobody to visit"));
}

TEST_F(Friends, TheHostingPageShowsTheRequests)
{
    sns.sendRequestNotify("a", "b", "c", "d");
    sns.confirmRequestNotify("a", "b", "c", "d");
    sns.sendRequestNotification("a", "b", "c");
    sns.confirmRequestNotification("a", "b", "c");
    sns.deleteRequestNotify("a", "b");
    // The ids go out joined by commas. Without ids the text is empty, hence the blank at the end
    // of the last record.
    sns.deleteRequestNotifyArr({1, 2});
    sns.deleteRequestNotifyArr();
    EXPECT_THAT(heard(), ElementsAre("requestListShowDialog a b c d", "requestShowDialog a b c d", "sendRequest a b c",
                                     "confirmRequest a b c", "deleteRequest a", "deleteRequestByRequestId 1,2",
                                     "deleteRequestByRequestId "));
}

} // namespace
