/*
 * Sends calls from a probe screen to a test server and checks what becomes of each answer. A call
 * has two handlers, one for the player's state and one for the screen; the first runs even when
 * the screen has gone. The tests set the server's behaviour, ask, let things settle, and then look
 * at the gold, the count of screen updates, the notices and the overlay. Later ones add logging
 * out, retries and answers that come late.
 */
#include "app/Probe.h"
#include "net/AmfManager.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

const Value success = Value::record({{"status", 1}, {"gold", 5}});
// The words for three different failures: a broken connection, a damaged answer and a fault on the
// server.
const QString lost = "The connection broke. This is how things stand now.";

void grantGold(const Value& reply)
{
    Character.addGold(reply["gold"].toInt());
}

class Calls : public GameTest {
protected:
    // Gold shows that the state handler ran, and shows that the screen handler did. The call is
    // returned so that a test can chain its options, such as untilAnswered(), before anything is
    // answered.
    auto ask(const QString& method = "Bank.ask")
    {
        return probe->change(method, {7}, grantGold, [this](const Value&) { ++shows; });
    }
    bool overlayShows() { return main().loader.parent()["loaderMC"].childCount() > 0; }

    std::shared_ptr<Probe> probe = showScreen<Probe>(main().loader, main());
    int shows = 0;
};

TEST_F(Calls, SuccessChangesTheStateAndThenTheScreen)
{
    answer("Bank.ask", success);
    ask();
    EXPECT_TRUE(overlayShows());
    settle();
    EXPECT_THAT(server.calls("Bank.ask"), ElementsAre(Value{7}));
    EXPECT_EQ(Character.gold(), 5);
    EXPECT_EQ(shows, 1);
    EXPECT_FALSE(overlayShows());
}

TEST_F(Calls, AReplyToAClosedScreenStillCounts)
{
    answer("Bank.ask", success);
    ask();
    // The fixture lets go of its pointer first, so that nothing in the test keeps the closed
    // screen alive while the answer is under way.
    std::exchange(probe, nullptr)->destroy();
    settle();
    EXPECT_EQ(Character.gold(), 5);
    EXPECT_EQ(shows, 0);
    EXPECT_FALSE(overlayShows());
}

TEST_F(Calls, AFailedFirstCallIsToldAndLeavesAWayOut)
{
    answer("Bank.ask", Value::record({{"status", 2}, {"result", "Closed for lunch"}}));
    // The button already has an action that needs the data. After the failure closableBy() must
    // replace it, so that the click closes the screen and doesn't run this.
    probe->onClick(probe->button, [] { ADD_FAILURE() << "It would save what never came."; });
    ask().closableBy(probe->button);
    settle();
    EXPECT_FALSE(probe->isClosed());
    click("btn");
    EXPECT_TRUE(probe->isClosed());

    answer("Bank.ask", Value::record({{"status", 2}, {"result", "Still at lunch"}}));
    probe = showScreen<Probe>(main().loader, main());
    ask().orClose();
    settle();
    EXPECT_TRUE(probe->isClosed());
    EXPECT_THAT(told(), ElementsAre("Closed for lunch", "Still at lunch"));
}

TEST_F(Calls, APanelWhoseServiceTheServerLacksClosesOnANotice)
{
    // The screen must either have been shown its data or be closed, never both or neither. The
    // count starts anew for each probe, because the comparison relies on it.
    const auto open = [this](const char* field) {
        shows = 0;
        probe = showScreen<Probe>(main().loader, main());
        ask().orUnavailable("Bank", field);
        settle();
        EXPECT_EQ(probe->isClosed(), shows == 0);
    };
    answer("Bank.ask", success);
    open("gold");
    EXPECT_THAT(told(), ElementsAre());

    // The call succeeds, but the reply has no "vaults" field, which counts as a missing service
    // just like the 404 and the fault after it.
    open("vaults");
    answer("Bank.ask", Value::record({{"status", 0}, {"error", "404"}}));
    open("gold");
    server.restoreAll();
    server.fault("Bank.ask");
    open("gold");
    const QString closed = "This isn't available in this version of the game.";
    EXPECT_THAT(told(), ElementsAre(closed, closed, closed));
}

TEST_F(Calls, AListAmongThePlayersArgumentsStaysOneArgument)
{
    Character.char_id = 7;
    Character.sessionkey = "key";
    // The list must stay nested: three arguments, not the four that come of joining 1 and 2 to the
    // id and the key.
    EXPECT_EQ(asPlayer(Value{1, 2}), (Value{7, "key", Value{1, 2}}));
    EXPECT_EQ(asPlayerKeyFirst("x"), (Value{"key", 7, "x"}));
}

TEST_F(Calls, AReplyDoesNotReachTheNextCharacter)
{
    answer("Bank.ask", success);
    ask();
    // The answer to ask() is still on its way when the player goes to choose a character. Its 5
    // gold must not land in the state that follows.
    server.silent("SystemLogin.getAllCharacters");
    open("Panels.CharacterSelect");
    EXPECT_EQ(Character.gold(), 0);
}

TEST_F(Calls, NoRetryPopupOrErrorOutlivesALogOut)
{
    server.breakConnection("Bank.*");
    // Three failures at different stages meet the logout: this call has used up its tries and
    // shows the popup, the next is between two tries, and the last has an error on its way.
    ask("Bank.givenUp").untilAnswered();
    wait(60'000);
    ASSERT_TRUE(screen("ReconnectNotice"));
    ask("Bank.retried").untilAnswered();
    settle();
    answer("Shop.late", Value::record({{"status", 0}, {"error", 666}}));
    ask("Shop.late");

    main().logout();
    wait(10'000);
    EXPECT_THAT(screens(), ElementsAre(screen("Managers.LoginManager")));
    // One call means that the retry planned before the logout was dropped.
    EXPECT_EQ(server.calls("Bank.retried").size(), 1);
}

TEST_F(Calls, ACallFromBeforeALogOutNeitherKeepsNorEndsTheNextOverlay)
{
    answer("Bank.ask", success);
    // The held version check belongs to the session before the logout. While it is open it must
    // not keep the new overlay up, and its late answer must not take down the one that
    // loading(true) shows.
    server.silent("SystemLogin.checkVersion");
    probe->ask("SystemLogin.checkVersion", {Character.build_num}, [](const Value&) {});
    settle();
    main().logout();
    ask();
    settle();
    EXPECT_FALSE(overlayShows());

    main().loading(true);
    server.releaseHeldCalls();
    settle();
    EXPECT_TRUE(overlayShows());
}

TEST_F(Calls, TheOverlayStaysUntilTheLastAnswer)
{
    answer("Bank.ask", success);
    server.silent("Bank.slow");
    ask("Bank.slow");
    ask();
    settle();
    // The quick call has done its work, but the slow one is still open, so the overlay stays and
    // the button below can't be clicked.
    EXPECT_EQ(shows, 1);
    EXPECT_TRUE(overlayShows());
    EXPECT_FALSE(canClick("btn"));
}

TEST_F(Calls, EveryFailureIsToldAndLeavesTheScreenUsable)
{
    const std::pair<std::function<void()>, QString> cases[]{
        {[&] { server.refuse("Bank.ask", "Closed on Sundays."); }, "Closed on Sundays."},
        {[&] {
             // A failure without a "result" has no words of its own and gets the general ones.
             answer("Bank.ask", Value::record({{"status", 3}}));
         },
         "Unknown Error"},
        {[&] { server.breakConnection("Bank.ask"); }, lost},
        {[&] { server.damage("Bank.ask"); }, lost},
        {[&] { server.fault("Bank.ask"); }, lost},
    };
    for (const auto& [tamper, words] : cases) {
        tamper();
        ask();
        settle();
        EXPECT_THAT(told(), ElementsAre(words));
        EXPECT_TRUE(canClick("btn"));
        wait(5000);
    }
    // One sum covers all the cases: no failure may have run either handler.
    EXPECT_EQ(shows + Character.gold(), 0);
}

TEST_F(Calls, AnErrorOpensTheErrorScreenWhichAnotherAnswerLeavesStanding)
{
    answer("Bank.ask", Value::record({{"status", 0}, {"error", 666}}));
    // This answer is held until the error screen stands, to show that a late success doesn't clear
    // it away.
    server.silent("SystemLogin.checkVersion");
    probe->ask("SystemLogin.checkVersion", {Character.build_num}, [](const Value&) {});
    ask();
    settle();
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(text("errorTitle"), "Account Problem");
}

TEST_F(Calls, AScreensOwnHandlerTakesTheFailureWhileTheScreenStands)
{
    server.refuse("Bank.ask", "No.");
    int heard = 0;
    ask().withoutOverlay().otherwise([&](const Value&) { ++heard; });
    EXPECT_FALSE(overlayShows());
    settle();
    EXPECT_TRUE(told().isEmpty());

    // The same handler again, but the screen closes before the answer comes. It must not be
    // called, so heard stays at 1, and the failure is told in the ordinary notice.
    ask().otherwise([&](const Value&) { ++heard; });
    probe->destroy();
    settle();
    EXPECT_EQ(heard, 1);
    EXPECT_THAT(told(), ElementsAre("No."));
}

TEST_F(Calls, ReconnectingTriesSevenTimesAndThenOnceForEachTap)
{
    server.breakConnection("Bank.ask");
    ask().untilAnswered();
    wait(100);
    EXPECT_THAT(told(), ElementsAre("Reconnecting..."));
    wait(60'000);
    // A minute is enough for the automatic tries to run out at seven. From then on each tap sends
    // exactly one call, hence eight after the first.
    EXPECT_EQ(server.calls("Bank.ask").size(), 7);

    click("btn_reconnect");
    EXPECT_EQ(server.calls("Bank.ask").size(), 8);
    EXPECT_EQ(text("txt_msg"), "Connection error, please reconnect.");

    answer("Bank.ask", success);
    click("btn_reconnect");
    EXPECT_EQ(shows, 1);
    EXPECT_TRUE(canClick("btn"));
}

} // namespace
