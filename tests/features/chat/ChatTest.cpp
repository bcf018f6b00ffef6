#include "Combat/Rehearsal.h"
#include "features/chat/WorldChat.h"
#include "platform/data/Json.h"
#include "support/GameTest.h"
#include "support/Prompter.h"

#include <list>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const QString input = "chatBoxMc.chatInputDesktop.chatInputMc";
const QString board = "chatBoxMc.scrollPaneHolder.pane.view.content";
const QString offline = "chatBoxMc.onlineMc.offlineIcon";
const QString onlineList = "chatBoxMc.pane.view.content.listOnlineUsers";

class Chat : public GameTest {
protected:
    // Another player's end of the line.
    struct Other : SocketClient {
        using SocketClient::SocketClient;
        QStringList lines, announcements;
        int id = 0;
    };

    Other& joinAs(const QString& name, const QString& room = "/global-chat", const QString& key = Character.sessionkey)
    {
        Other& other = others.emplace_back(server.url() + room, SocketClient::Settings{.revision = 3});
        other.id = server.characterId(name);
        other.on("history", [&](const Value& history) {
            for (const Value& line : history)
                other.lines << line["message"].toString();
        });
        other.on("message", [&](const Value& line) { other.lines << line["message"].toString(); });
        other.on("announcement", [&](const Value& text) { other.announcements << text.toString(); });
        other.send("auth", Value::record({{"character_id", other.id}, {"session_key", key}}));
        other.send("open-chatbox");
        other.connect();
        settle();
        return other;
    }

    void say(Other& other, const QString& line)
    {
        server.setTime(server.time().addSecs(3));
        other.send("sendMessage", line);
        settle();
    }

    void putInClan(const QString& name, const Value& clan)
    {
        server.setCharacter(Value::record({{"clan", clan.isNone() ? clan : Value::record({{"id", clan}})}}),
                            server.characterId(name));
    }

    std::shared_ptr<WorldChat> keepClanChat()
    {
        putInClan("Heron", 1);
        const auto chat = makeScreen<WorldChat>(main(), "clan");
        chat->manualClose();
        wait(500);
        return chat;
    }

    QStringList rows()
    {
        QStringList texts;
        for (const Clip& row : at(board).children())
            texts << row["chatContents"].text();
        return texts;
    }

    std::list<Other> others;
};

TEST_F(Chat, TwoPlayersTalkAndNeitherCanSmuggleMarkupIn)
{
    enterVillage();
    const int stint = server.characterId("Stint");
    server.setCharacter(Value::record({{"name", "<b>St"}, {"name_color", "#f00\" size=\"99"}}), stint);
    server.setCharacter(Value::record({{"name_color", "#3f7f6b"}}));
    Other& other = joinAs("<b>St");
    say(other, "<i>early</i>");

    open("Panels.WorldChat");
    type(input, "Hello");
    press(Qt::Key_Return);
    EXPECT_THAT(rows(), ElementsAre("<i>early</i>", "Hello"));
    EXPECT_EQ(other.lines, rows());
    EXPECT_EQ(text(input), "");
    EXPECT_EQ(text(board + ".chatMC1.txt_name"), QString("[ID %1] <b>St").arg(stint));
    EXPECT_TRUE(at(board + ".chatMC1.txt_name").html().contains("#000000"));
    EXPECT_TRUE(at(board + ".chatMC2.txt_name").html().contains("#3f7f6b", Qt::CaseInsensitive));
    EXPECT_TRUE(shown(board + ".chatMC1.btn_AddFriend"));
    EXPECT_FALSE(shown(board + ".chatMC2.btn_AddFriend"));
    EXPECT_EQ(text("chatBoxMc.onlineMc.onlineTxt"), "2 Players Online");
    EXPECT_THAT(text(onlineList).toStdString(), testing::HasSubstr("<b>St"));

    press(Qt::Key_A);
    EXPECT_EQ(text(input), "Cooldown for 3 seconds");
    click("chatBoxMc.chatInputDesktop.send_msg");
    wait(3000);
    EXPECT_EQ(text(input), "");
    click("chatBoxMc.chatInputDesktop.send_msg");
    EXPECT_EQ(text(input), "") << "an empty line starts no cooldown";
    EXPECT_EQ(other.lines.size(), 2);
}

TEST_F(Chat, TheOnlineListFollowsEveryFourSecondsAndItsCountAtOnce)
{
    enterVillage();
    open("Panels.WorldChat");
    joinAs("Stint");
    joinAs("Crake");
    joinAs("Crake");
    wait(3900);
    EXPECT_EQ(text("chatBoxMc.onlineMc.onlineTxt"), "3 Players Online");
    EXPECT_EQ(text(onlineList), "[1] Heron");
    others.pop_front();
    wait(200);
    EXPECT_EQ(text(onlineList).simplified(), "[1] Heron [4] Crake");
}

TEST_F(Chat, ALongOnlineListScrolls)
{
    const QString name = QString("Far too many names ").repeated(40);
    server.setCharacter(Value::record({{"name", name}}), server.characterId("Stint"));
    enterVillage();
    open("Panels.WorldChat");
    joinAs(name);
    wait(4100);
    const Clip list = at(onlineList).parent();
    drag("chatBoxMc.pane", {0, -300});
    EXPECT_LT(list.y(), -200);
}

TEST_F(Chat, AReaderWhoHasScrolledUpKeepsTheirLine)
{
    enterVillage();
    open("Panels.WorldChat");
    Other& other = joinAs("Stint");
    const auto lineAtTheTop = [&] { return rows()[int(-at(board).y() / 105)]; };
    for (int number = 1; number <= 199; ++number)
        say(other, QString::number(number));
    EXPECT_EQ(lineAtTheTop(), "193");

    drag("chatBoxMc.scrollPaneHolder.pane", {0, 250});
    wait(2000);
    const QString line = lineAtTheTop();
    EXPECT_LT(line.toInt(), 193);
    for (const char* more : {"200", "201", "202"})
        say(other, more);
    EXPECT_EQ(lineAtTheTop(), line);
    EXPECT_EQ(rows().size(), 200);
    EXPECT_EQ(joinAs("Crake").lines.first(), "153");
}

TEST_F(Chat, TheServerChecksSessionLengthAndPace)
{
    enterVillage();
    Other& listener = joinAs("Heron");
    Other& impostor = joinAs("Stint", "/global-chat", server.openSession(server.createAccount("other", "a password")));
    Other& speaker = joinAs("Stint");
    Other& twin = joinAs("Stint");
    say(impostor, "I am Stint");
    say(speaker, QString(201, 'a'));
    say(speaker, "   ");
    say(speaker, "one\nline");
    twin.send("sendMessage", "too soon");
    settle();

    EXPECT_THAT(listener.lines, ElementsAre("one line"));
    EXPECT_THAT(impostor.lines, IsEmpty());
    EXPECT_THAT(impostor.announcements, Contains("You can't speak here."));
    EXPECT_THAT(speaker.announcements, ElementsAre("A message may have 200 characters at most."));
    EXPECT_THAT(twin.announcements, ElementsAre("You are writing too fast."));
}

TEST_F(Chat, AClansRoomIsForItsMembersOnly)
{
    enterVillage();
    for (const auto& [name, clan] : {std::pair{"Stint", 1}, {"Avocet", 1}, {"Crake", 2}})
        putInClan(name, clan);
    putInClan("Godwit", nullptr);
    Other &stint = joinAs("Stint", "/clan-chat"), &avocet = joinAs("Avocet", "/clan-chat");
    Other &rival = joinAs("Crake", "/clan-chat"), &loner = joinAs("Godwit", "/clan-chat"), &world = joinAs("Avocet");
    say(stint, "At dawn");
    putInClan("Avocet", nullptr);
    say(stint, "Now that she is gone");
    say(avocet, "I heard that");

    EXPECT_THAT(stint.lines, ElementsAre("At dawn", "Now that she is gone"));
    EXPECT_THAT(avocet.lines, ElementsAre("At dawn"));
    EXPECT_THAT(avocet.announcements, Contains("You are no longer in this clan."));
    EXPECT_THAT(loner.announcements, ElementsAre("You are not in a clan."));
    EXPECT_THAT(rival.lines + loner.lines + world.lines, IsEmpty());
}

TEST_F(Chat, AKeptPanelListensWhileClosedAndOutlastsFailedAttempts)
{
    enterVillage();
    const auto chat = keepClanChat();
    putInClan("Stint", 1);
    say(joinAs("Stint", "/clan-chat"), "Anybody?");
    chat->show();
    wait(500);
    EXPECT_THAT(rows(), ElementsAre("Anybody?"));
    click("btn_back");
    wait(500);
    EXPECT_FALSE(chat->clip.isOnStage());

    server.refuse("/socket.io/", "Not now.", 503);
    server.breakSockets();
    wait(9 * 1500 + 100);
    server.restoreAll();
    say(joinAs("Stint", "/clan-chat"), "Still there?");
    chat->show();
    wait(1500);
    EXPECT_THAT(rows(), ElementsAre("Anybody?", "Still there?"));
    EXPECT_THAT(told(), IsEmpty());
    EXPECT_FALSE(shown(offline));

    server.refuse("/socket.io/", "Not now.", 503);
    server.breakSockets();
    wait(10 * 1500 + 100);
    EXPECT_THAT(told(), ElementsAre("Something wrong with our end, please re-open the chat menu"));
    EXPECT_TRUE(shown(offline));
    server.restoreAll();
    click("btn_back");
    wait(500);
    say(joinAs("Stint", "/clan-chat"), "Hello again");
    chat->show();
    wait(500);
    EXPECT_THAT(rows(), ElementsAre("Anybody?", "Still there?", "Hello again"));
    EXPECT_FALSE(shown(offline));
    chat->destroy();
}

const server::SocketNamespace<Prompter> prompter("/staged/global-chat"), clanPrompter("/staged/clan-chat");

TEST_F(Chat, IsReadInOtherWords)
{
    script.clear();
    enterVillage();
    Character.chat_socket = server.url() + "/staged/";
    open("Panels.WorldChat");
    Other& cue = others.emplace_back(server.url() + "/staged/global-chat", SocketClient::Settings{.revision = 3});
    cue.connect();
    settle();
    const auto push = [&](const char* event, const char* payload) {
        script.add(event, *json::read(payload));
        cue.send("cue");
        settle();
    };
    push("nickname-colors", "null");
    push("history", R"([{"message": 12, "character": {"id": "1", "name": "Heron", "level": "40", "rank": "3",
                                                      "premium": "0"}}])");
    push("message", R"({"message": "Hm", "character": {"id": 6, "name": null, "level": 4, "rank": 3, "premium": 1}})");
    EXPECT_THAT(rows(), ElementsAre("12", "Hm"));
    EXPECT_FALSE(shown(board + ".chatMC1.btn_AddFriend"));
    EXPECT_EQ(at(board + ".chatMC1.emblemMC").currentFrame(), 1);
    EXPECT_EQ(at(board + ".chatMC2.emblemMC").currentFrame(), 2);
    push("message", R"({"message": "The herons greet you.", "character": null})");
    EXPECT_FALSE(shown(board + ".chatMC3.btn_AddFriend")) << "nobody has said that";
    push("online-users", R"({"total": "2", "users": null})");
    EXPECT_EQ(text("chatBoxMc.onlineMc.onlineTxt"), "2 Players Online");
    push("announcement", "null");
    EXPECT_THAT(told(), IsEmpty());
    push("history", "null");
    EXPECT_THAT(rows(), IsEmpty());
}

TEST_F(Chat, ALineIsWaitedForLongerThanThePauseAndComesBackFromADeadLine)
{
    script.clear();
    enterVillage();
    Character.chat_socket = server.url() + "/staged/";
    const auto chat = keepClanChat();
    chat->show();
    wait(500);
    Other& cue = others.emplace_back(server.url() + "/staged/clan-chat", SocketClient::Settings{.revision = 3});
    cue.connect();
    settle();
    for (const char* words : {"At dawn", "At dusk"}) {
        type(input, words);
        press(Qt::Key_Return);
        wait(5000);
        EXPECT_EQ(text(input), "") << "it may still come";
        if (words == QString("At dawn")) {
            script.add("message", *json::read(R"({"message": "At dawn", "character": {"id": 1}})"));
            cue.send("cue");
            settle();
            EXPECT_EQ(text(input), "");
        }
    }
    server.breakSockets();
    wait(2000);
    EXPECT_EQ(text(input), "At dusk");
    chat->destroy();
}

TEST_F(Chat, AnyOtherPanelSaysThatItIsOfflineAndStillCloses)
{
    enterVillage();
    open("Panels.WorldChat");
    server.breakSockets();
    settle();
    EXPECT_THAT(told(), ElementsAre("Chat has been disconnected from the server..."));
    EXPECT_TRUE(shown(offline));
    type(input, "Hello?");
    press(Qt::Key_Return);
    click("closeChat");
    wait(500);
    EXPECT_FALSE(screen("WorldChat"));
    EXPECT_THAT(joinAs("Stint").lines, IsEmpty());

    open("Panels.WorldChat");
    EXPECT_EQ(text(input), "Hello?");
    wait(500);
    press(Qt::Key_Return);
    click("closeChat"); // before it could be heard
    wait(500);
    open("Panels.WorldChat");
    wait(500);
    EXPECT_THAT(rows(), ElementsAre("Hello?"));
    EXPECT_EQ(text(input), "") << "it has got through";

    server.setTime(server.time().addSecs(3));
    type(input, "Nobody");
    press(Qt::Key_Return);
    wait(3000);
    server.breakSockets();
    settle();
    type(input, "Hello?");
    click("closeChat");
    wait(500);
    open("Panels.WorldChat");
    wait(1000);
    EXPECT_THAT(rows(), ElementsAre("Hello?", "Nobody"));
    EXPECT_EQ(text(input), "Hello?") << "it was said before, but not this time";
}

TEST_F(Chat, WhileItIsOpenNoKeyIsAMoveInTheBattle)
{
    const auto write = [this](const QString& words) {
        for (const QChar letter : words) {
            client().stage.keyPressed(letter.toUpper().unicode(), letter);
            client().stage.keyReleased(letter.toUpper().unicode());
        }
        wait(600);
    };
    rehearsal::beginMission(*this, "msn_21");
    rehearsal::waitForTurn(*this);
    click("btn_WorldChat");
    write("what, which fish?");
    EXPECT_EQ(text(input), "what, which fish?");
    client().stage.setFocus({}); // as a tap beside the field does
    write("what, which fish?");
    EXPECT_EQ(text(input), "what, which fish?");
    EXPECT_TRUE(shown("actionBar") && shown("atbBar"));

    click("closeChat");
    wait(550);
    write("w");
    EXPECT_FALSE(shown("actionBar"));
}

TEST_F(Chat, ALineThatTheServerRefusesStandsInTheFieldAgain)
{
    enterVillage();
    open("Panels.WorldChat");
    say(joinAs("Heron"), "From another window");
    type(input, "Too soon?");
    press(Qt::Key_Return);
    EXPECT_THAT(told(), ElementsAre("You are writing too fast."));
    EXPECT_EQ(text(input), "Too soon?");
    press(Qt::Key_A);
    EXPECT_EQ(text(input), "Cooldown for 3 seconds");
    wait(3000);
    EXPECT_EQ(text(input), "Too soon?");
    server.setTime(server.time().addSecs(3));
    press(Qt::Key_Return);
    wait(3000);
    EXPECT_EQ(text(input), "");
    EXPECT_THAT(rows(), ElementsAre("From another window", "Too soon?"));
}

TEST_F(Chat, OneTapClearsItOffTheBattlesButtons)
{
    rehearsal::beginMission(*this, "msn_21");
    rehearsal::waitForTurn(*this);
    click("btn_WorldChat");
    wait(550);
    EXPECT_FALSE(canClick("actionBar.btnAttack"));
    click("closeChat");
    wait(550);
    EXPECT_TRUE(canClick("actionBar.btnAttack"));
}

} // namespace
