/*
 * Plays several characters of one account against each other, through the services for friends,
 * mail, teams, challenges, groups and leaderboards. Small helpers put the acting character's id
 * before the shared session key, so a test can switch sides from call to call. Reading has effects
 * here: a list of requests that has been fetched counts as read, and the calls for "all" act on
 * those alone. Several tests also move the server's clock or write its state directly to reach a
 * limit or the end of a month.
 */
#include "platform/data/Bytes.h"
#include "platform/data/Integrity.h"
#include "server/ServerTest.h"
#include "server/Service.h"
#include "server/services/groups/Group.h"

namespace {

// [.., "clan" or "crew", whom]
Value foundAndInvite(server::Player& player, server::Call& call)
{
    // Whatever isn't "clan" founds a crew.
    const auto kind = call[2] == "clan" ? server::GroupKind::Clan : server::GroupKind::Crew;
    server::Group::found(call, kind, player, "Inkwells").invite(player, call[3]);
    return server::success();
}

// Registers the service when the program starts, so the tests can reach it by name like the game's
// own.
const server::Service founders("TestFounders", {{"invite", foundAndInvite}});

// The ready account's characters are strangers to each other, and one session speaks for all of them.
class ServerFriends : public ServerTest {
protected:
    Value as(int id, const QString& method, const Value& more = Value::list())
    {
        Value arguments = {id, sessionKey};
        for (const Value& argument : more)
            arguments.push(argument);
        return call(method, arguments);
    }

    // Wraps whom in a list because as() spreads its list into separate arguments. So {nib, avocet,
    // 9999} arrives as one argument that is a list.
    Value deal(int id, const QString& method, const Value& whom)
    {
        return as(id, "FriendService." + method, Value::list({whom}));
    }

    // All mail goes through one method: the action's name comes first, then the id, key and letter
    // in a list of their own.
    Value post(int id, const QString& action, const Value& letter = {})
    {
        return call("MailService.executeService", {action, {id, sessionKey, letter}});
    }

    // Gives the names in the server's order, separated by spaces, and "" for an empty list.
    // Fetching "friendRequests" this way also marks the requests as read, so some tests call it
    // for that alone.
    QString listed(int id, const QString& method, const char* list, const Value& argument = 1)
    {
        QStringList names;
        for (const Value& entry : deal(id, method, argument)[list])
            names << entry["char"]["name"].toString();
        return names.join(' ');
    }

    // The request has to come first, since accepting without one is refused.
    void befriend(int one, int other)
    {
        deal(one, "addFriend", other);
        deal(other, "acceptFriend", one);
    }

    // These need the server of the base class, which is ready before the members here are
    // initialized.
    const int heron = LocalServer::readyId, stint = server.characterId("Stint"), avocet = server.characterId("Avocet");
    const int nib = server.characterId("Nib"); // the first villager
};

TEST_F(ServerFriends, ARequestWaitsForItsAnswerAndFriendshipIsMutual)
{
    EXPECT_EQ(deal(heron, "addFriend", stint)["status"], 1);
    // In turn: asking twice, asking oneself, asking an unknown id, accepting one's own request,
    // favouring or recruiting someone who hasn't accepted yet, and removing a stranger.
    for (const auto& [method, whom] : {std::pair{"addFriend", stint},
                                       {"addFriend", heron},
                                       {"addFriend", 9999},
                                       {"acceptFriend", stint},
                                       {"setFavorite", stint},
                                       {"recruitFriend", stint},
                                       {"removeFriend", avocet}})
        EXPECT_EQ(deal(heron, method, whom)["status"], 2) << method << whom;
    EXPECT_EQ(listed(stint, "friendRequests", "invitations"), "Heron");
    EXPECT_EQ(listed(heron, "friends", "friends"), "");

    deal(stint, "acceptFriend", heron);
    // A favourite is one-sided, unlike the friendship: Stint lists Heron, and Heron's own list
    // stays empty.
    deal(stint, "setFavorite", heron);
    EXPECT_EQ(listed(heron, "friends", "friends"), "Stint");
    EXPECT_EQ(listed(stint, "getFavorite", "friends"), "Heron");
    EXPECT_EQ(listed(heron, "getFavorite", "friends"), "");
    EXPECT_EQ(play("CharacterService.getInfo", {stint})["friend"], true);

    deal(heron, "recruitFriend", stint);
    // Stint ends the friendship, and it must vanish from Heron's side together with the place in
    // Heron's team.
    deal(stint, "removeFriend", heron);
    EXPECT_EQ(listed(heron, "friends", "friends"), "");
    EXPECT_TRUE(server.character()["recruits"].isEmpty());
}

TEST_F(ServerFriends, VillagersAcceptUpToTheLimitAndAreFoundByPage)
{
    // Without premium the limit is 30 friends.
    server.setAccount(Value::record({{"premium", false}}));
    deal(stint, "addFriend", heron);
    deal(avocet, "addFriend", heron);
    // Villagers accept at once, so these 29 requests leave a single place for Stint and Avocet,
    // who asked before.
    for (int villager = nib; villager < nib + 29; ++villager)
        deal(heron, "addFriend", villager);
    // Marks both requests as read; otherwise acceptAll would pass them over.
    listed(heron, "friendRequests", "invitations");
    EXPECT_EQ(play("FriendService.acceptAll")["result"], "1 request accepted.");
    EXPECT_EQ(listed(heron, "friendRequests", "invitations"), "Avocet");
    EXPECT_EQ(deal(heron, "addFriend", nib + 29)["result"], "Your list of friends is full.");

    // A page beyond the end gives the last one. With 8 to a page, 30 friends fill three pages and
    // leave 6 on the fourth.
    const Value last = deal(heron, "friends", 99);
    EXPECT_EQ(Value({last["page"]["current"], last["friends"].size(), last["total"], last["limit"]}),
              Value({4, 6, 30, 30}));
    // The search ignores case and finds a part of the name.
    EXPECT_EQ(listed(heron, "search", "friends", "PIPI"), "Pipit");
    EXPECT_EQ(listed(heron, "search", "friends", QString::number(stint)), "Stint");
    // The sign is searched for literally; as a wildcard of SQL it would match everyone.
    EXPECT_EQ(listed(heron, "search", "friends", "%"), "");
    // The villagers from nib to nib + 28 are friends already, so the first who may be recommended
    // is nib + 29.
    for (const Value& stranger : deal(heron, "getRecommendations", 1)["recommendations"])
        EXPECT_GE(stranger["id"].toInt(), nib + 29);

    // Only nib counts: Avocet's request is still waiting, and nobody has the id 9999. That leaves
    // 29 of 30 for the next call.
    EXPECT_EQ(deal(heron, "removeFriend", {nib, avocet, 9999})["result"], "1 friend removed.");
    EXPECT_EQ(play("FriendService.unfriendAll")["result"], "29 friends removed.");
    EXPECT_EQ(listed(heron, "friendRequests", "invitations"), "Avocet");
}

TEST_F(ServerFriends, AllAreThoseOfWhomThePlayerHasRead)
{
    deal(stint, "addFriend", heron);
    EXPECT_EQ(listed(heron, "friendRequests", "invitations"), "Stint");
    // Arrives after the list was read, so removeAll drops Stint's request and leaves this one.
    deal(avocet, "addFriend", heron);
    play("FriendService.removeAll");
    EXPECT_EQ(listed(heron, "friendRequests", "invitations"), "Avocet");
    // Asked anew and not read yet, so acceptAll takes only Avocet's, which the check above has
    // read.
    deal(stint, "addFriend", heron);
    play("FriendService.acceptAll");
    EXPECT_EQ(listed(heron, "friends", "friends"), "Avocet");
}

TEST_F(ServerFriends, ATeamHasTwoPlacesAndOnlyThoseWhoWillCome)
{
    befriend(heron, stint);
    befriend(heron, server.characterId("Bittern"));
    EXPECT_EQ(deal(heron, "recruitFriend", server.characterId("Bittern"))["status"], 2);
    // Each call flips the setting and returns the new value: the first turns recruiting off, the
    // second on again.
    EXPECT_EQ(as(stint, "FriendService.recruitable")["recruitable"], false);
    EXPECT_EQ(deal(heron, "recruitFriend", stint)["status"], 2);
    as(stint, "FriendService.recruitable");
    EXPECT_EQ(deal(heron, "recruitFriend", stint)["status"], 1);
    EXPECT_EQ(deal(heron, "recruitFriend", stint)["status"], 2);

    server.setAccount(Value::record({{"premium", false}}));
    // Enough for one teammate at 1000; the 100 left at the end show that the refused attempts cost
    // nothing.
    server.setCharacter(Value::record({{"gold", 1100}}));
    for (const char* refused : {"npc_8", "npc_4", "npc_107", "char_3"})
        EXPECT_EQ(play("CharacterService.recruitTeammate", {refused})["status"], 2) << refused;
    // The digest covers the first member alone, not the whole list.
    EXPECT_EQ(play("CharacterService.recruitTeammate", {"npc_1"})["recruiters"],
              Value({{"char_2", "npc_1"}, bytes::sha256("char_2")}));
    EXPECT_EQ(play("CharacterService.recruitTeammate", {"npc_3"})["result"], "Your team is full.");
    EXPECT_EQ(server.character()["gold"], 100);
}

TEST_F(ServerFriends, OnlyAFriendIsChallengedAndAWinPaysOnce)
{
    // The digest is made of Heron's id 1, the rival's id and the session key. A salt spoils it, to
    // imitate a forged request.
    const auto challenge = [&](int rival, const QString& salt = {}) {
        const QString id = QString::number(rival);
        return call("FriendService.startBerantem",
                    {heron, id, bytes::sha256(("1" + id + sessionKey + salt).toUtf8()), sessionKey});
    };
    // The empty inventory lets the counts below start from nothing, and level 9 is one short of
    // what a challenge needs.
    server.setCharacter(Value::record({{"inventory", Value::record()}, {"level", 9}}));
    deal(heron, "addFriend", nib);
    EXPECT_EQ(challenge(nib)["status"], 2);
    server.setCharacter(Value::record({{"level", 10}}));
    // The level suffices now, so what is refused is a rival who isn't a friend.
    EXPECT_EQ(challenge(stint)["status"], 2);
    EXPECT_EQ(challenge(nib, "x")["status"], 400);

    const Value code = challenge(nib)["battle_code"];
    // The same report is sent twice with a valid digest; the counts of 1 below show that only one
    // of them paid.
    for (int sent = 0; sent < 2; ++sent)
        call("FriendService.endBerantem", {heron, code, battleDigest(heron, code, "report"), sessionKey, "report"});
    EXPECT_EQ(server.character()["inventory"]["material_1002"], 1);
    EXPECT_EQ(server.character()["inventory"]["material_775"], 1) << "the day's dragon ball";
    EXPECT_EQ(deal(heron, "buyItem", 2)["status"], 2);
    EXPECT_EQ(deal(heron, "buyItem", 1)["kunai"], 0);
    EXPECT_EQ(server.character()["inventory"]["item_16"], 1);
}

TEST_F(ServerFriends, AGiftIsClaimedOnceByItsOwnerAndOutlastsDeleting)
{
    play("SystemLogin.getCharacterData");
    play("SystemLogin.getCharacterData");
    const Value mails = post(heron, "getMails")["mails"];
    ASSERT_EQ(mails.size(), 2);
    const Value gift = mails[1]["mail_id"];
    const qint64 gold = server.character()["gold"].toInt64();

    // The session is the gift owner's account, but Stint isn't the character it was sent to.
    for (const char* action : {"openMail", "claimReward", "deleteMail"})
        EXPECT_EQ(post(stint, action, gift)["status"], 2) << action;
    // A gift that is still unclaimed can't be deleted, and deleteAllMails leaves it in place as
    // well.
    EXPECT_EQ(post(heron, "deleteMail", gift)["status"], 2);
    post(heron, "deleteAllMails");
    EXPECT_EQ(post(heron, "getMails")["mails"].size(), 1);
    EXPECT_EQ(post(heron, "claimReward", gift)["status"], 1);
    EXPECT_EQ(post(heron, "claimReward", gift)["status"], 2);
    EXPECT_EQ(post(heron, "claimAllRewards")["rewards"], "");
    EXPECT_EQ(server.character()["gold"], gold + 500);
}

TEST_F(ServerFriends, ALetterOfARequestThatWasTurnedDownMakesNoFriend)
{
    deal(stint, "addFriend", heron);
    const Value letter = post(heron, "getMails")["mails"][0]["mail_id"];
    // removeAll turns down only requests that were read. The letter stays in the mailbox, but its
    // request is gone.
    listed(heron, "friendRequests", "invitations");
    play("FriendService.removeAll");
    EXPECT_EQ(post(heron, "acceptFriendRequest", letter)["status"], 2);
    EXPECT_EQ(listed(heron, "friends", "friends"), "");
}

TEST_F(ServerFriends, AnInvitationAdmitsOnlyTheInvitedAndOnlyOnce)
{
    for (const char* kind : {"clan", "crew"}) {
        play("TestFounders.invite", {kind, stint});
        const Value letter = post(stint, "getMails")["mails"][0]["mail_id"];
        EXPECT_EQ(post(avocet, "acceptInvitation", letter)["status"], 2);
        // The wrong action for this kind of letter is refused and doesn't use it up, as the next
        // line shows.
        EXPECT_EQ(post(stint, "acceptFriendRequest", letter)["status"], 2);
        EXPECT_EQ(post(stint, "acceptInvitation", letter)["result"], "You have joined Inkwells.");
        EXPECT_EQ(server.character(stint)[kind]["id"], server.character()[kind]["id"]);
        // The second attempt may be refused with another status than 2, so anything above 1 will
        // do.
        EXPECT_GT(post(stint, "acceptInvitation", letter)["status"].toInt(), 1);
    }
}

TEST_F(ServerFriends, ABoardShowsRealScoresAndPaysItsBandsWhenTheMonthIsOver)
{
    server.setShared("season-wins/christmas/2026-03", Value::record({{"1", 900}, {"2", 800}}));
    const Value board = play("LeaderboardService.getData", {"christmas"});
    // From the start of 10 March to the start of 1 April there are 22 days, which is the time left
    // on the board.
    EXPECT_EQ(Value({board["data"][0]["name"], board["data"][1]["kill"], board["kill_text"], board["freeze"]}),
              Value({"Heron", 800, "Your wins: 900, place 1", "22d 0h 0m"}));
    // Without a category the board is that of the last one in the list.
    EXPECT_EQ(play("LeaderboardService.getData", {nullptr})["title"],
              play("LeaderboardService.getData", {board["categories"][board["categories"].size() - 1][0]})["title"]);
    EXPECT_EQ(play("LeaderboardService.getData", {"nothing"})["status"], 2);

    play("DailyReward.claimAttendanceReward", {1}); // or it comes by post, too
    // More than a whole month later, the board of March still pays, though nobody asked during
    // April.
    server.setTime(QDate(2026, 5, 2).startOfDay(utc));
    EXPECT_EQ(play("LeaderboardService.getData", {"christmas"})["player_kill"], 0);
    // Heron's 900 wins take place 1 and Stint's 800 place 2, which falls into the band "2-3".
    for (const auto& [id, band] : {std::pair{heron, "1"}, {stint, "2-3"}}) {
        const Value mails = post(id, "getMails")["mails"];
        ASSERT_EQ(mails.size(), 1);
        EXPECT_EQ(mails[0]["mail_rewards"], board["rewards"][band].toString());
    }
}

TEST_F(ServerFriends, WhenTheClockWasAheadABoardPaysASecondTimeOnlyForABetterPlace)
{
    // Sets Heron's wins for March, looks at the mail in April and turns the clock back. Letters
    // stay in the mailbox from one use to the next, so the result is their total and not what is
    // new.
    const auto lettersAfterMonthWith = [this](int wins) {
        server.setShared("season-wins/christmas/2026-03", Value::record({{"1", wins}}));
        post(heron, "getMails");
        server.setTime(QDate(2026, 4, 2).startOfDay(utc));
        const int letters = post(heron, "getMails")["mails"].size();
        server.setTime(QDate(2026, 3, 10).startOfDay(utc));
        return letters;
    };
    play("DailyReward.claimAttendanceReward", {1}); // or it comes by post, too
    EXPECT_EQ(lettersAfterMonthWith(100), 1);
    // The same place again adds no letter; only the 900 wins below, for a better place, bring the
    // second.
    EXPECT_EQ(lettersAfterMonthWith(100), 1);
    EXPECT_EQ(lettersAfterMonthWith(900), 2);
}

} // namespace
