// What tests may ask of the server.
#include "platform/data/Amf.h"
#include "server/ServerTest.h"
#include "support/Waiting.h"

using ServerTampering = ServerTest;

TEST_F(ServerTampering, KeepsACallFromItsService)
{
    // This method flips the account's premium when it runs, which shows whether a call got through
    // to its service.
    const QString method = "CharacterService.toggleEmblem";
    const HttpRequest request = remoteCall(server.url(), method, {1, sessionKey});
    server.recordCalls();

    // Each way of tampering below takes the place of the one before it, for the same method.
    server.answer(method, "anything");
    EXPECT_EQ(remoteReply(fetch(request)), "anything");
    server.refuse("CharacterService.*", "Not now.", 3);
    EXPECT_EQ(remoteReply(fetch(request))["result"], "Not now.");
    server.fault(method);
    // In AMF a reply to /1/onStatus reports a fault, where a normal one goes to /1/onResult.
    EXPECT_EQ(amf::read(fetch(request).body)->messages.at(0).target, "/1/onStatus");
    server.damage(method);
    EXPECT_FALSE(amf::read(fetch(request).body));
    server.breakConnection("/amf");
    // Status 0 means that no HTTP answer came at all.
    EXPECT_EQ(fetch(request).status, 0);
    // Five calls have been made, and premium is as it was: none of them has reached the service.
    EXPECT_EQ(server.account()["premium"], true);

    server.restoreAll();
    fetch(request);
    EXPECT_EQ(server.account()["premium"], false);
    // Five tampered calls and the one after restoreAll make six, so calls are recorded even if the
    // service doesn't see them.
    EXPECT_EQ(server.calls(method), std::vector<Value>(6, Value({1, sessionKey})));

    server.refuse("/clan/season", "Closed.", 503);
    EXPECT_EQ(post("/clan/season")["errorMessage"], "Closed.");
    server.restore("/clan/season");
    EXPECT_EQ(post("/clan/season")["season"], 3);
}

TEST_F(ServerTampering, ASilentCallIsHeldUntilItIsReleasedOrGivenUp)
{
    // The game sends this as ShadowWar.executeService with getSeason inside, and the call is held
    // under the inner name.
    server.silent("ShadowWar.getSeason");
    const HttpRequest request = remoteCall(server.url(), "ShadowWar.executeService", {"getSeason", {1, sessionKey}});
    Value reply;
    sendHttp(request, [&](const HttpResponse& response) { reply = remoteReply(response); });
    const HttpCall givenUp = sendHttp(request, {});
    ASSERT_TRUE(handleEventsUntil([&] { return server.heldCalls() == 2; }));
    // Two calls are being held, yet another one is answered: holding must not block the server.
    EXPECT_EQ(call("EventsService.get", nullptr)["status"], 1);

    givenUp.cancel();
    // The server learns of the cancelled call through the event loop, so its count falls a little
    // later and has to be waited for.
    ASSERT_TRUE(handleEventsUntil([&] { return server.heldCalls() == 1; }));
    server.releaseHeldCalls();
    ASSERT_TRUE(handleEventsUntil([&] { return reply.isRecord(); }));
    EXPECT_EQ(reply["season"]["num"], 3);
}

// Three equal calls are held and released one by one. Each flips premium, even where the answer is
// cut in half or doesn't come, so a lost answer doesn't mean that nothing was done.
TEST_F(ServerTampering, AHeldCallIsServedWhetherOrNotItsAnswerArrives)
{
    using enum LocalServer::Arrival;
    const QString method = "CharacterService.toggleEmblem";
    server.silent(method);
    std::vector<int> arrived;
    for (int count = 0; count < 3; ++count)
        sendHttp(remoteCall(server.url(), method, {1, sessionKey}),
                 [&](const HttpResponse& response) { arrived.push_back(response.status); });
    ASSERT_TRUE(handleEventsUntil([&] { return server.heldCalls() == 3; }));

    bool isPremium = server.account()["premium"].toBool();
    for (const auto& [arrival, status, isRepeated] :
         {std::tuple(Half, 0, true), {Nothing, 0, true}, {Whole, 200, false}}) {
        EXPECT_EQ(server.releaseHeldCall(arrival), isRepeated);
        ASSERT_TRUE(handleEventsUntil([&] { return !arrived.empty(); }));
        // Taking the statuses out empties the list, so the next round waits for its own answer and
        // not for an old one.
        EXPECT_EQ(std::exchange(arrived, {}), std::vector{status});
        // The expected value is flipped within the comparison, once for each call released.
        EXPECT_EQ(server.account()["premium"], isPremium = !isPremium);
    }
    // Nothing is held any more, so there is nothing to release.
    EXPECT_FALSE(server.releaseHeldCall(Whole));
}
