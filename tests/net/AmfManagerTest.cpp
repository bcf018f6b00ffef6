/*
 * Checks how a remote call ends when the connection breaks, the server reports a fault or no
 * answer comes. Each test prepares the local server, sends a request through service() and moves
 * time on with settle() or wait(). What the reply functions heard and what the player was told
 * then show whether the call was given up or sent again.
 */
#include "net/AmfManager.h"

#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

using Remoting = GameTest;

TEST_F(Remoting, AnErrorFunctionHearsABrokenConnectionFirstAndAFaultAlone)
{
    QStringList heard;
    // Sends one request that needn't be answered and hands back what was heard, emptying the list
    // for the next round.
    const auto ask = [&] {
        main().service(
            Request{"Bank.ask"},
            [&](const Value& reply) { heard << (AmfManager::isConnectionLost(reply) ? "lost" : "reply"); }, false,
            [&](const Value&) { heard << "error"; });
        settle();
        return std::exchange(heard, {});
    };
    server.breakConnection("Bank.ask");
    EXPECT_THAT(ask(), ElementsAre("error", "lost"));
    server.fault("Bank.ask");
    EXPECT_THAT(ask(), ElementsAre("error"));
    // Two requests made two calls, so neither was repeated after failing. Both arrived with null,
    // as no arguments were given.
    EXPECT_THAT(server.calls("Bank.ask"), ElementsAre(Value(nullptr), Value(nullptr)));
}

// It may have failed over a battle's report, whose prize would else be gone.
TEST_F(Remoting, WhatMustBeAnsweredIsAlsoSentAgainAfterAFault)
{
    Value reply;
    server.fault("Bank.ask");
    main().service(
        "Bank.ask", {}, [&](const Value& arrived) { reply = arrived; }, true);
    wait(6000);
    EXPECT_THAT(told(), ElementsAre("Reconnecting..."));
    // The fault must not reach the reply function, which would have filled this value.
    EXPECT_TRUE(reply.isMissing());
    answer("Bank.ask", "here");
    wait(5000);
    EXPECT_EQ(reply, "here");
}

// Each try takes ten seconds there.
TEST_F(Remoting, OnADeadLineThePlayerSeesItAndIsSoonAsked)
{
    server.silent("EventsService.get");
    main().service("EventsService.get", {}, {}, true);
    int tries = 0;
    // A round holds the call for ten seconds, lets it end with nothing and allows five more for
    // the next try to start. The limit of seven keeps the test from running on if the notice never
    // appears.
    for (; tries < 7 && !screen("ReconnectNotice"); ++tries) {
        wait(10'000);
        // In the first round no try has failed yet, so the player has been told nothing.
        EXPECT_EQ(told(), tries > 0 ? QStringList("Reconnecting...") : QStringList()) << tries;
        server.releaseHeldCall(LocalServer::Arrival::Nothing);
        settle();
        wait(5000);
    }
    // Counted after each round, so the notice came up once three tries had failed.
    EXPECT_EQ(tries, 3);

    answer("EventsService.get", "here");
    click("btn_reconnect");
    wait(2000);
    EXPECT_THAT(screens(), testing::IsEmpty());
}

} // namespace
