/*
 * Plays the game through a TLS door in front of the test server and checks that purchases and chat
 * work over it. The fixture puts the door up first, tells the server that it stands behind it, and
 * only then starts to play. Two tests then let the connection end at awkward moments, and compare
 * the server's count of an item with a count kept by the test.
 */
#include "Storage/Library.h"
#include "support/GameTest.h"
#include "support/TlsDoor.h"
#include "support/Waiting.h"

namespace {

// The game over HTTPS, as all live servers speak it.
class SecureLine : public GameTest {
protected:
    explicit SecureLine(int delay = 0, int patience = 0) : door(server.url(), delay, patience)
    {
        server.standBehind(door.url());
        playOn(door.url(), server.readyAccount());
        enterVillage();
    }

    TlsDoor door;
};

// Its goodbye and a request may cross on their way.
class ImpatientServer : public SecureLine {
protected:
    static constexpr int patience = 2'100; // of what was busy less than two seconds ago, nobody tires
    ImpatientServer() : SecureLine(20, patience) {}
};

TEST_F(ImpatientServer, TakesWhateverIsSentWhileItHangsUp)
{
    open("Panels.Shop");
    click("mcItems");
    int owned = Character.ownedCount("item_02");
    // Pauses of 2040, 2060 and 2080 ms end just short of the 2100 ms patience, so that one of the
    // taps may meet the goodbye on its way.
    for (const int pause : {patience - 60, patience - 40, patience - 20}) {
        // The condition never holds, so the whole pause goes by while events are still handled.
        handleEventsUntil([] { return false; }, pause);
        click("item_0.btn_buy_gold");
        click("btn_buy");
        EXPECT_EQ(server.character()["inventory"]["item_02"], ++owned);
        EXPECT_FALSE(told().join(' ').contains("broke"));
        handleEventsUntil([] { return false; }, pause);
        Value reply;
        Call{.request = {"FriendService.getItems", asPlayer()}, .onSuccess = [&](const Value& given) { reply = given; }}
            .send(main());
        settle();
        EXPECT_EQ(reply["status"], 1);
    }
}

TEST_F(SecureLine, AServerThatHangsUpBetweenTwoTapsCostsNoPurchase)
{
    open("Panels.Shop");
    click("mcItems");
    EXPECT_EQ(at("item_0.iconMc.iconHolder").childCount(), 1);
    const QString name = Library.getItemInfo("item_02")["item_name"].toString();
    int owned = Character.ownedCount("item_02");
    // In the second round a 408 comes that answers no request. The purchase that follows must not
    // take it for its own answer.
    for (const char* lastWords : {"", "HTTP/1.1 408 Request Timeout\r\nConnection: close\r\n\r\n"}) {
        click("item_0.btn_buy_gold");
        door.hangUp(lastWords);
        click("btn_buy");
        EXPECT_THAT(told(), testing::Contains("1 " + name + " successfully bought!"));
        EXPECT_EQ(server.character()["inventory"]["item_02"], ++owned);
        wait(5'000); // until the words have gone
    }
}

TEST_F(SecureLine, ALineSaidInTheChatIsShown)
{
    open("Panels.WorldChat");
    type("chatBoxMc.chatInputDesktop.chatInputMc", "Hello");
    press(Qt::Key_Return);
    EXPECT_EQ(text("chatBoxMc.scrollPaneHolder.pane.view.content.chatMC1.chatContents"), "Hello");
}

} // namespace
