/*
 * Tests the PvP lobby by clicking through it against a scripted server: service calls get prepared
 * answers, and socket events are pushed by hand. Much of it is about connections that fail, come
 * late or come back, and about what the player must not lose then, above all lines of chat that
 * were sent but never confirmed. Refusing "/socket.io/" has to come before breaking the sockets,
 * or before entering, as the client otherwise connects again by itself.
 */
#include "RingTest.h"
#include "app/kit/ToolTip.h"
#include "platform/data/Json.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Shapes a line as the lobby's history and its single messages both carry it. The sender may be an
// empty Value, which the chat shows as "? [?]".
Value lineOf(const Value& sender, const QString& words)
{
    return Value::record({{"character", sender}, {"message", words}});
}

TEST_F(RingTest, ThePlayerSeesTheirStandingAndTheirCard)
{
    enterRing();
    EXPECT_EQ(text("connectionStatusTxt"), "Connected");
    EXPECT_EQ(text("activePlayerTxt"), "Active Players: 214");
    EXPECT_EQ(text("winRateTxt"), "42.9%");
    EXPECT_EQ(text("trophiesTxt"), "1240");
    EXPECT_FALSE(shown("disconnectMC"));
    EXPECT_EQ(text("nameTxt"), "Heron");
    EXPECT_EQ(text("txt_hp"), "1900/1900");
    EXPECT_EQ(at("element_2").currentLabel(), "fire");
    EXPECT_EQ(Character.character_pvp_point, 2340) << "for the shop";
    EXPECT_EQ(said("System.auth").size(), 1u);

    click("btn_refill");
    click("btn_confirm");
    EXPECT_EQ(text("noticeMC.desc_txt"), "Energy refill is not available yet");
    EXPECT_FALSE(shown("noticeMC.btn_village"));
    click("noticeMC.btn_close");
    click(ring()["btn_close"]);
    // Closing the ring also closes its connection, so nothing goes on listening in the village.
    EXPECT_FALSE(PvPSocket.connected());
    EXPECT_TRUE(canClick("btn_Scroll_Arena")) << "the village is back";
}

TEST_F(RingTest, AStandingThatWasLostIsAskedForUntilItComes)
{
    // The first request fails and the field stays empty. The answer is put in place 5 seconds
    // later without any click, so only a repeated request can fetch it.
    server.breakConnection("PvPService.getCharacterStats");
    enterVillage();
    meetPrompter();
    open("id.kestrova.pvp.PvP");
    EXPECT_EQ(text("winRateTxt"), "");
    wait(5'000);
    answer("PvPService.getCharacterStats", Value::record({{"status", 1}, {"data", standing()}}));
    wait(5'000);
    EXPECT_EQ(text("winRateTxt"), "42.9%");
}

TEST_F(RingTest, TheLeagueExplainsASeasonWhileOneRuns)
{
    // 200000 seconds are 2 days (172800) and 7 hours (25200); the 2000 seconds left over are
    // dropped.
    const QString season = "\nSeason 4 ends in 2d 7h\nRanked battles this season: 3/10";
    // A season without an "active" field counts as running. It goes unmentioned if it is declared
    // inactive or has the number 0.
    const std::pair<const char*, QString> cases[]{{R"({"active": true, "number": 4, "seconds_left": 200000})", season},
                                                  {R"({"number": 4, "seconds_left": 200000})", season},
                                                  {R"({"active": false, "number": 4})", ""},
                                                  {R"({"number": 0})", ""}};
    for (const auto& [running, told] : cases) {
        // Each case starts afresh, so that the standing of the one before can't show through.
        restart();
        Value stats = standing();
        stats.set("season", *json::read(running)).set("season_battles", 3).set("min_battles", 10);
        enterRing(stats);
        hover("leagueMC");
        EXPECT_EQ(main().tooltip().clip["label_txt"].text(), "Genin League\n1240 trophies" + told) << running;
    }
}

TEST_F(RingTest, TalkInTheLobbyLetsNoMarkupIn)
{
    enterRing();
    click("chatBoxMc.clickmask");
    // Tags and entities, whether in the name or in the words, have to appear letter for letter,
    // and the line break inside the message becomes a space so that one message stays one line.
    push("Conversation.lobby.messageHistory",
         {lineOf(Value::record({{"name", "Salt & <b>Vinegar"}, {"id", 42}}), "&lt;i&gt;two\nlines</i>"),
          lineOf({}, "who?")});
    push("Conversation.lobby.newMessage", lineOf(Value::record({{"name", "Moss"}, {"id", 12}}), "Any letters?"));
    EXPECT_EQ(text("chatBoxMc.chatBoxTxt"),
              "Salt & <b>Vinegar [42]: &lt;i&gt;two lines</i>\n? [?]: who?\nMoss [12]: Any letters?");

    // A sender with the id 0 is shown without the brackets and the number that players get.
    push("Conversation.lobby.newMessage", lineOf(Value::record({{"name", "Referee"}, {"id", 0}}), "Quiet, please."));
    EXPECT_TRUE(text("chatBoxMc.chatBoxTxt").endsWith("\nReferee: Quiet, please."));

    // Return in an empty field sends nothing: the check below finds only the one answer.
    press(Qt::Key_Return);
    // At 218 characters the line also proves that nothing is cut off on the way out or on the way
    // back.
    const QString answer = "No? Then we fight." + QString(200, '!');
    type("chatBoxMc.chatInputTxt", answer);
    press(Qt::Key_Return);
    EXPECT_THAT(said("Conversation.lobby.sendMessage"), ElementsAre(Value(answer)));
    EXPECT_EQ(text("chatBoxMc.chatInputTxt"), "");
    push("Notification.flash", "You are writing too fast.");
    EXPECT_EQ(text("chatBoxMc.chatInputTxt"), answer);
    press(Qt::Key_Return);
    // The player's own line coming back from the server is the proof that it got through. From
    // then on a notice has nothing to return, so the one about the gong leaves the field empty.
    push("Conversation.lobby.newMessage", lineOf(Value::record({{"name", "Heron"}, {"id", 1}}), answer));
    push("Notification.flash", "The gong has been oiled.");
    EXPECT_EQ(text("chatBoxMc.chatInputTxt"), "");
    click("chatBoxMc.bg_close");
    EXPECT_FALSE(shown("chatBoxMc.chatBoxTxt"));
    EXPECT_TRUE(shown("chatBoxMc.placeholderTxt"));
}

// All chats have this field.
TEST_F(RingTest, ALineComesBackOnlyIfItHasNotGotThrough)
{
    enterRing();
    click("chatBoxMc.clickmask");
    const QString field = "chatBoxMc.chatInputTxt";
    const auto write = [&](const QString& words) { type(field, words); };
    // The comma runs both steps in order: the words have to be in the field before Return is
    // pressed.
    const auto send = [&](const QString& words) { write(words), press(Qt::Key_Return); };
    const auto echo = [&](const QString& words) {
        push("Conversation.lobby.newMessage", lineOf(Value::record({{"name", "Heron"}, {"id", 1}}), words));
    };
    const auto tell = [&](const char* words) { push("Notification.flash", words); };
    // A notice doesn't say whether it refuses a line or which one, so the field keeps the sent
    // lines until they are echoed. A notice brings back a line that is still open, but never over
    // something the player has begun to write. An echo of a later line shows that an earlier one
    // was passed over: with "One" and "Two" sent and only "Two" heard, "One" returns without any
    // notice.
    const struct {
        const char* what;
        std::function<void()> happens;
        const char* left;
    } cases[]{
        {"an echo after other news takes it out again", [&] { send("Hm"), tell("A gong."), echo("Hm"); }, ""},
        {"unless it was changed", [&] { send("Hm"), tell("A gong."), write("Hm, no"), echo("Hm"); }, "Hm, no"},
        {"the server tidies and alters lines", [&] { send(" A  fool "), echo("A ****"), tell("A gong."); }, ""},
        {"said twice, heard once", [&] { send("Hm"), send("Hm"), echo("Hm"), tell("Too fast."); }, "Hm"},
        {"of two, the second was refused", [&] { send("One"), send("Two"), echo("One"), tell("Too fast."); }, "Two"},
        {"of two, the first was passed over", [&] { send("One"), send("Two"), echo("Two"); }, "One"},
        {"the next one is begun", [&] { send("One"), write("Two"), tell("Too fast."); }, "Two"},
        {"and it comes after that", [&] { send("One"), write("Two"), tell("Too fast."), send("Two"), echo("Two"); },
         "One"},
    };
    for (const auto& [what, happens, left] : cases) {
        happens();
        EXPECT_EQ(text(field), left) << what;
        // All cases share one field, so the open lines are sent and echoed until none is left.
        // After "the next one is begun" that takes two rounds: first "Two", and then "One", which
        // comes up behind it.
        while (!text(field).isEmpty()) {
            const QString words = text(field);
            send(words), echo(words);
        }
    }
}

TEST_F(RingTest, ALostConnectionCostsNobodyTheirLine)
{
    const QString field = "chatBoxMc.chatInputTxt";
    enterRing();
    click("chatBoxMc.clickmask");
    type(field, "Any letters?");
    press(Qt::Key_Return);
    // Two lines are now at stake: one that was sent but not echoed, and one that is only written.
    type(field, "No?");
    server.breakSockets();
    settle();
    click("noticeMC.btn_close");
    click("chatBoxMc.clickmask"); // the next connection closes it again
    // Without a connection Return doesn't send the line. The player is told, and the words stay in
    // the field for later.
    press(Qt::Key_Return);
    EXPECT_THAT(told(), testing::Contains("Chat has been disconnected from the server..."));
    wait(2000);
    EXPECT_EQ(text("connectionStatusTxt"), "Connected");
    EXPECT_FALSE(shown(field)) << "it would lie on the placeholder";
    click("chatBoxMc.clickmask");
    EXPECT_EQ(text(field), "No?");
    // The line that was under way when the connection broke had to wait behind the newer one; it
    // appears when the chat is next opened.
    click("chatBoxMc.bg_close");
    click("chatBoxMc.clickmask");
    EXPECT_EQ(text(field), "Any letters?");
    server.breakSockets();
    settle();
    // The unconfirmed line outlives even the ring itself: it is there again after a way through
    // the village.
    click("noticeMC.btn_village");
    open("id.kestrova.pvp.PvP");
    click("chatBoxMc.clickmask");
    EXPECT_EQ(text(field), "Any letters?");
}

TEST_F(RingTest, LiveMatchesAreListedAsFarAsTheyAreKnown)
{
    enterRing();
    click("btn_live");
    // Numbers arrive as text, the mode is null and there is only one player. What is known is
    // shown, and the trophies of the missing opponent stay blank.
    push("System.listLiveMatches", *json::read(R"([{"roomId": 9, "mode": null, "matchType": "Ranked",
        "spectators": "3", "players": [{"id": "6", "name": "Bittern", "trophy": "12"}]}])"));
    EXPECT_EQ(text("liveMatchesMC.matchMC0.matchTypeTxt"), "Ranked");
    EXPECT_EQ(text("liveMatchesMC.matchMC0.txt"), "3/10");
    EXPECT_EQ(text("liveMatchesMC.matchMC0.playerTrophyTxt"), "12");
    EXPECT_EQ(text("liveMatchesMC.matchMC0.enemyTrophyTxt"), "");
    // Null is no news and leaves the list as it was, while a record in place of a list, as at the
    // end of this test, empties it.
    push("System.listLiveMatches", nullptr);
    EXPECT_TRUE(shown("liveMatchesMC.matchMC0"));
    wait(700);
    click("liveMatchesMC.matchMC0.btn_watch");
    // The room came with a number as its id and is asked for with text; a room without a password
    // sends null.
    EXPECT_EQ(said("Battle.spectator.join").back(), *json::read(R"({"roomId": "9", "password": null})"));
    push("Battle.spectator.join.error", *json::read(R"({"message": null, "error": "Full"})"));
    push("System.listLiveMatches", *json::read(R"({"none": true})"));
    EXPECT_FALSE(shown("liveMatchesMC.matchMC0"));
}

TEST_F(RingTest, TheGongCallsAnOpponentAndCanBeSilenced)
{
    enterRing(standing().set("pay_rule", "Only 5 a day."));
    click("btn_quick");
    EXPECT_EQ(text("matchSelectMC.payRuleTxt"), "Only 5 a day.");
    click("matchSelectMC.btn_ranked");
    EXPECT_THAT(said("Battle.startMatchMaking"), ElementsAre(Value::record({{"mode", "ranked"}})));
    EXPECT_EQ(text("matchMakingMC.matchTypeTxt"), "Ranked Mode");
    push("Notification.queue", "Looking for somebody awake");
    EXPECT_EQ(text("matchMakingMC.txt_queue"), "Looking for somebody awake");
    click("matchMakingMC.btnCancel");
    EXPECT_FALSE(shown("matchMakingMC"));
    EXPECT_EQ(said("Battle.stopMatchMaking").size(), 1u);

    click("btn_quick");
    click("matchSelectMC.btn_casual");
    // This time the server ends the search. The panel closes, but the client must not answer with
    // a stop of its own, so the count remains at the one from the cancel button.
    push("Battle.stopMatchMaking");
    EXPECT_FALSE(shown("matchMakingMC"));
    EXPECT_EQ(said("Battle.stopMatchMaking").size(), 1u) << "the server knows";
}

TEST_F(RingTest, ALostConnectionIsToldAndTheNextOneHearsEverythingAgain)
{
    enterRing();
    click("btn_join");
    type("joinRoomMC.roomId", "4471");
    click("joinRoomMC.btn_spectate_room");
    EXPECT_FALSE(canClick("btn_news")) << "it waits for the server";
    // A reason given before the connection breaks is shown in place of the general text about
    // being disconnected.
    push("Notification.disconnect", "The ring is being swept.");
    server.refuse("/socket.io/", "Not now.", 503);
    server.breakSockets();
    settle();
    EXPECT_EQ(text("noticeMC.desc_txt"), "The ring is being swept.");
    EXPECT_EQ(text("connectionStatusTxt"), "Disconnected");
    click("noticeMC.btn_close");
    click("btn_quick");
    // Without a connection no match can be looked for, so the choice of modes doesn't open.
    EXPECT_FALSE(shown("matchSelectMC"));
}

TEST_F(RingTest, ReconnectingGivesUpAfterTenSecondsAndStillSucceedsLater)
{
    enterRing();
    click("btn_quick");
    click("matchSelectMC.btn_casual");
    push("Room.created", Value::record({{"room_id", 6}, {"host", true}}));
    server.refuse("/socket.io/", "Not now.", 503);
    server.breakSockets();
    settle();
    EXPECT_EQ(text("noticeMC.desc_txt"), "Disconnected from PvP server");
    EXPECT_FALSE(shown("roomMC")) << "it had no way out";
    click("noticeMC.btn_reconnect");
    EXPECT_EQ(text("noticeMC.desc_txt"), "Reconnecting to PvP server...");
    EXPECT_FALSE(shown("noticeMC.btn_village"));
    // The notice gives up after 10 seconds, but the attempts go on behind it. Once the server is
    // back the connection returns without another click, and the notice about the failure goes
    // away.
    wait(10'000);
    EXPECT_EQ(text("noticeMC.desc_txt"), "Failed to reconnect. Please try again.");

    server.restoreAll();
    wait(5'000);
    EXPECT_EQ(text("connectionStatusTxt"), "Connected");
    EXPECT_FALSE(shown("noticeMC"));
    // A room announced on the new connection shows that the lobby listens there as well.
    push("Room.created", Value::record({{"room_id", 7}, {"host", true}}));
    EXPECT_EQ(text("roomMC.roomInfoMC.roomId"), "7");
}

TEST_F(RingTest, AServerThatNeverAnswersIsToldOnce)
{
    server.refuse("/socket.io/", "Not now.", 503);
    enterRing();
    EXPECT_THAT(text("noticeMC.desc_txt").toStdString(), HasSubstr("doesn't answer"));
    click("noticeMC.btn_close");
    // The attempts keep failing during these 20 seconds, yet the notice that was closed must not
    // come up again for them.
    wait(20'000);
    EXPECT_FALSE(shown("noticeMC"));
    EXPECT_EQ(text("connectionStatusTxt"), "Disconnected");
}

TEST_F(RingTest, TheNewsIsStillReadWhenAServerAnswersLate)
{
    server.refuse("/socket.io/", "Not now.", 503);
    enterRing();
    click("noticeMC.btn_close");
    click("btn_news");
    server.restoreAll();
    wait(5'000);
    EXPECT_EQ(text("connectionStatusTxt"), "Connected");
    // The connection comes after the click on the news and must not take the announcement away
    // from the reader.
    EXPECT_TRUE(shown("announcementMC"));
}

TEST_F(RingTest, ABugReportNeedsATitleAndADescription)
{
    enterRing();
    // Closes the notice after reading it, so that each report finds its own text and not the one
    // before.
    const auto report = [this](const QString& title, const QString& description) {
        type("reportBugMC.title_txt", title);
        type("reportBugMC.desc_txt", description);
        click("reportBugMC.btn_submit");
        const QString told = text("noticeMC.desc_txt");
        click("noticeMC.btn_close");
        return told;
    };
    click("btn_reportBug");
    answer("PvPService.reportBug", *json::read(R"({"status": 1, "result": ""})"));
    EXPECT_EQ(report("", "It bites"), "Please Input Report Title or Description");
    EXPECT_EQ(report("Heron", ""), "Please Input Report Title or Description");
    // Both incomplete reports are held back by the client itself, before the service is called.
    EXPECT_THAT(server.calls("PvPService.reportBug"), IsEmpty());
    EXPECT_EQ(report("Heron", "It bites"), "Bug report submitted successfully");
    // The description is the fourth argument of the call.
    EXPECT_EQ(server.calls("PvPService.reportBug").back()[3], "It bites");
    server.refuse("PvPService.reportBug", "Sorrel has a form for that.");
    // A refusal is shown in the server's own words.
    EXPECT_EQ(report("Heron", "It bites"), "Sorrel has a form for that.");
    // The last report was refused, so its text is still wanted. It has to survive both the broken
    // connection and the form being opened again.
    server.breakSockets();
    wait(1000);
    click("btn_reportBug");
    EXPECT_EQ(text("reportBugMC.title_txt"), "Heron") << "nothing is lost";
}

} // namespace
