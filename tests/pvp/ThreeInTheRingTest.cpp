/*
 * Plays one ranked meeting from end to end with three games at once: a room with a password, chat,
 * the start, a watcher, a fighter who leaves, and what each is told afterwards. The steps are
 * taken in turn by whichever game is named, and each builds on what the others have done before
 * it. What one game does reaches the others through the server, so a step first waits until its
 * effect has arrived and then checks the texts.
 */
#include "pvp/PvPSocket.h"
#include "support/MeetingTest.h"

using testing::Contains;
using testing::HasSubstr;

namespace {

class ThreeInTheRing : public MeetingTest {
protected:
    void enterRing()
    {
        click("btn_Scroll_Arena");
        wait(600);
        click("btn_Pvp");
        // Unlike the buttons, the socket shows nothing when it is ready, so both are waited for
        // before anything is clicked.
        ASSERT_TRUE(comesTrue([&] { return PvPSocket.connected() && canClick("announcementMC.btn_close"); }));
        EXPECT_EQ(text("nameTxt"), player);
        click("announcementMC.btn_close");
    }

    // Fills in both fields afresh each time, so it can be called again after a refusal while the
    // panel is still open.
    void join(const QString& room, const QString& password)
    {
        type("joinRoomMC.roomId", room);
        type("joinRoomMC.password", password);
        click("joinRoomMC.btn_join_room");
    }

    // Everybody's result is their own; who only watches sees the host's.
    void expectResult(const QString& outcome, const QString& words)
    {
        // The result is opened by news from the server, so it may come some time after the other
        // player has acted.
        ASSERT_TRUE(comesTrue([&] { return bool(screen("Popups.PvPBattleResult")); }));
        EXPECT_TRUE(shown(outcome));
        EXPECT_EQ(text(outcome + ".saysTxt"), words);
        click(outcome + ".btn_claim");
        EXPECT_TRUE(comesTrue([&] { return canClick("btn_quick"); }));
    }
};

TEST_F(ThreeInTheRing, TwoMeetInARoomAndFightWhileTheThirdWatches)
{
    meet({"Heron", "Egret", "Gannet"});
    all([&] { enterRing(); });
    as("Heron", [&] {
        click("btn_create");
        click("createRoomMC.stageMC.bg_0.bgContent");
        type("createRoomMC.password", "no geese");
        click("createRoomMC.btn_create_room");
        ASSERT_TRUE(comesTrue([&] { return shown("roomMC"); }));
        EXPECT_EQ(text("roomMC.roomInfoMC.roomId"), "101");
    });
    as("Egret", [&] {
        click("btn_join");
        join("101", "two geese");
        // The wrong password brings a message and leaves the join panel open, which is why the
        // second attempt needs no new click on btn_join.
        EXPECT_TRUE(comesTrue([&] { return told().contains("That is not the password."); }));
        join("101", "no geese");
        ASSERT_TRUE(comesTrue([&] { return shown("roomMC.roomInfoMC.btn_ready"); }));
        EXPECT_EQ(text("roomMC.teamA_0.userInfoMc.char_name"), "Heron");
        // The line is sent before the ready button is clicked. Heron waits for that readiness, and
        // so can look for the line without a wait of its own.
        type("roomMC.roomInfoMC.chatBoxMc.chatInputTxt", "Is this seat wet?");
        press(Qt::Key_Return);
        click("roomMC.roomInfoMC.btn_ready");
    });
    as("Heron", [&] {
        ASSERT_TRUE(comesTrue([&] { return canClick("roomMC.roomInfoMC.btn_start"); }));
        EXPECT_EQ(text("roomMC.teamB_0.userInfoMc.char_name"), "Egret");
        EXPECT_THAT(text("roomMC.roomInfoMC.chatBoxMc.pvp_room_chat_outputMC").toStdString(), HasSubstr("seat wet"));
        click("roomMC.roomInfoMC.btn_start");
    });
    as("Gannet", [&] {
        click("btn_live");
        // The battle has to reach the list of running matches first. Its host is the name in the
        // row.
        ASSERT_TRUE(comesTrue([&] { return canClick("liveMatchesMC.matchMC0.btn_watch"); }));
        EXPECT_EQ(text("liveMatchesMC.matchMC0.playerNameTxt"), "Heron");
        click("liveMatchesMC.matchMC0.btn_watch");
        // Watching a locked room takes the same password as joining it.
        type("joinRoomMC.password", "no geese");
        click("joinRoomMC.btn_spectate_room");
    });
    // All three must have the battle on screen before the next step; otherwise Egret could leave
    // it before Gannet has begun to watch.
    all([&] { EXPECT_TRUE(comesTrue([&] { return bool(screen("PvPBattle")); })); });

    // Leaving a running battle, once confirmed, counts as a defeat and leads straight back to the
    // ring.
    as("Egret", [&] {
        click(screen("PvPBattle")["btn_close"]);
        click("btn_confirm");
        EXPECT_TRUE(comesTrue([&] { return canClick("btn_quick") && text("loseTxt") == "1"; }));
    });
    // Heron, who stayed, has won. Gannet sees the same victory as the host, but in words that name
    // both fighters.
    as("Heron", [&] { expectResult("victoryMC", "The herons have seen it."); });
    as("Gannet", [&] { expectResult("victoryMC", "Heron has beaten Egret."); });
    as("Heron", [&] {
        EXPECT_EQ(text("winTxt"), "1");
        click("btn_battleHistory");
        // Heron was the host, so Egret stands on the enemy's side of the row.
        EXPECT_TRUE(
            comesTrue([&] { return text("battleHistoryMC.activityMC0.enemyContent.playerNameTxt") == "Egret"; }));
    });
}

} // namespace
