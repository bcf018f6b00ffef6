/*
 * Passes notifications to the network's connector, gets the player's friends and picks one of them
 * to visit. Friend lists come back through a callback: at once if a list is already held,
 * otherwise when the connector or the server replies. Both server requests keep their caller in
 * `getAppFriendsCallback`, and `answerFriends` calls whoever is there when the reply comes. The
 * reply from Renren also fills `friendList`, `friendListHash` and the caches of characters in
 * `Panel` and `Party`.
 */
#include "legacy/client/social/SNS.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/shell/PageBridge.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/GF.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"

namespace legacy {

void SNS::page(const char* function, const Value& values)
{
    the<PageBridge>().callJS(function, values);
}

// The connectors take the same values in different orders. `kind` goes to Facebook's alone, and
// text 404 is the title that Orkut's message needs. Without a connector for the current network
// nothing is sent.
void SNS::sendNotification(const QString& text, const Value& userIds, const QString& kind)
{
    if (AppData::type == AppData::FB && fbConnector)
        fbConnector->sendNotification(text, userIds, kind);
    else if (AppData::type == AppData::OK && okConnector)
        okConnector->sendMessage(userIds, the<Shell>().text(404).toString(), text);
    else if (AppData::type == AppData::MP && mpConnector)
        mpConnector->sendNotification(userIds, text);
}

// ---- Facebook's friends: first its connector is asked, then twice the server, and then nobody any more.

void SNS::getAppFriends(const FriendListAnswer& answer, bool refresh)
{
    if (friendList.isList() && !refresh)
        return answer(friendList);
    // Counts requests, whether they succeed or not. With a connector the first goes to it, the
    // second and third go to the server, and the fourth shows this message and leaves `answer`
    // uncalled.
    if (friendListRetry >= 3)
        return the<Popups>().showConfirmation(
            "Sorry! We are unable to connect to the Facebook server to acquire your friend list.", [] {}, [] {});
    // The count goes up before the connector is looked at. Without one, the first request goes on
    // to the server too, which then gets three.
    if (friendListRetry++ == 0 && fbConnector)
        return fbConnector->getAppFriends(answer);
    // Must be kept before the request goes out, since the reply finds its caller through it.
    getAppFriendsCallback = answer;
    the<AMFConnector>().service("FacebookService.getFriendList", {the<LoginState>().ACCESS_TOKEN},
                                [this](const Value& reply) { getFriendListResponse(reply); });
}

void SNS::getFriendListResponse(const Value& reply)
{
    // After a failed reply the waiting caller isn't called.
    if (!the<Requests>().validateAmfResponse(reply) || reply["friend_list"].isNone())
        return;
    Value friends = Value::list();
    for (const Value& one : reply["friend_list"]) {
        const QString id = one["id"].toString();
        // Nothing puts a slash between the setting and the id, so `FB_GRAPH_API` must end with
        // one.
        const QString picture = FB_GRAPH_API + id + "/picture?access_token=" + the<LoginState>().ACCESS_TOKEN;
        friends.push(Value::record({{"uid", one["id"]}, {"name", one["name"]}, {"pic_square", picture}}));
    }
    answerFriends(friends);
}

// ---- Renren's friends come from the server together with their characters.

void SNS::getRenRenAppFriends(const FriendListAnswer& answer)
{
    if (friendList.isList())
        return answer(friendList);
    getAppFriendsCallback = answer;
    the<AMFConnector>().service("SocialNetwork.getFriends", {the<Data>().sessionKey, the<LoginState>().RR_SESSION_KEY},
                                [this](const Value& reply) { getRenRenFriendListResponse(reply); });
}

// The fields of a friend's character.
static constexpr const char* friendFields[] = {
    "source_id",        "character_id",      "character_name", "character_level", "character_xp",
    "character_gender", "account_type",      "character_rank", "server_time",     "thumbnail_url",
    "display_name",     "achievement_point", "recruited_time"};

void SNS::getRenRenFriendListResponse(const Value& reply)
{
    if (!the<Requests>().validateAmfResponse(reply))
        return;
    // Unlike a failed reply, one without friends or characters does reach the caller, with a null
    // value, and the list held so far stays.
    if (reply["friend_list"].isNone() || reply["char_list"].isNone())
        return answerFriends(nullptr);

    // List and hash are started anew together and get the same records, so a friend who is gone
    // from the reply is gone from both.
    friendList = Value::list();
    friendListHash = Value::record();
    for (const Value& one : reply["friend_list"]) {
        const Value known =
            Value::record({{"uid", one["id"]}, {"name", one["name"]}, {"pic_square", one["pic_square"]}});
        friendList.push(known);
        friendListHash.set(known["uid"].toString(), known);
    }
    // Has to follow the loop, because it goes through the new `friendList`.
    keepCharacters(reply["char_list"]);
    answerFriends(reply["char_list"]);
}

// The friends' characters may now be challenged and recruited.
void SNS::keepCharacters(const Value& charList)
{
    // Grouped by the friend's id first, as one friend can have several characters.
    QHash<QString, Value> charactersOf;
    for (const Value& one : charList) {
        // A new record with the listed fields alone. The reply itself stays unchanged, and its
        // `char_list` is what the caller gets.
        Value character = Value::record();
        for (const char* field : friendFields)
            character.set(field, one[field]);
        // Comes after the copying, which would otherwise put the raw value back over the number.
        character.set("character_rank", unsigned(one["character_rank"].toInt()));
        charactersOf[one["source_id"].toString()].push(character);
    }
    Value challenged = Value::record(), recruited = Value::record();
    // Goes by friends, not by characters: a friend without characters gets an empty list to
    // challenge and adds nobody to recruit, and a character whose `source_id` belongs to no friend
    // is dropped.
    for (const Value& known : friendList) {
        const QString uid = known["uid"].toString();
        const Value characters = charactersOf.value(uid, Value::list());
        challenged.set(uid, characters);
        for (const Value& character : characters)
            recruited.set(character["character_id"].toString(), character);
    }
    Panel& panel = the<Panel>();
    panel.addChallengeCharCache(challenged);
    panel.addRecruitCharCache(recruited);
    // Read back from the panel, so the new characters must have been added to it before.
    the<Party>().friendData = GF::objectToArray(panel.recruitCharCache());
}

void SNS::answerFriends(const Value& friends)
{
    // A copy, so that the function stays alive if it asks for friends again and thereby replaces
    // the member while it runs.
    if (const FriendListAnswer answer = getAppFriendsCallback) // a later request may have taken the place of the first
        answer(friends);
}

// Without a connector the caller still gets an answer, an empty list.
void SNS::getFriendList(const FriendListAnswer& answer)
{
    if (AppData::isSN())
        getRenRenAppFriends(answer);
    else if (connector)
        connector->getFriendList(answer);
    else
        answer(Value::list());
}

void SNS::visitRandomFriend()
{
    if (AppData::type != AppData::FB)
        return Out::debug("SNS", "visitRandomFriend :: not Facebook application");
    if (friendsData.isEmpty())
        return Out::debug("SNS", "visitRandomFriend :: no friends");
    const QString player = the<FBUser>().uid;
    std::vector<Value> others;
    // The player's own character can be among the data and must not be chosen.
    for (const Value& one : friendsData)
        if (!one.isNone() && one["source_id"].toString() != player)
            others.push_back(one);
    // Both ends of the range can be drawn: with three others the index is 0, 1 or 2. With none the
    // choice is an empty value, which has no `character_id` and ends in the error below.
    const Value chosen = others.empty() ? Value() : others[NumberUtil::randomInt(0, int(others.size()) - 1)];
    if (!chosen["character_id"].toBool())
        return Out::error("SNS", "visitRandomFriend :: nobody to visit");
    the<Screens>().visitFriend(unsigned(chosen["character_id"].toInt()), player);
}

} // namespace legacy
