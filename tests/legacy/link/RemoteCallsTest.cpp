/*
 * Sends calls to a local gateway and checks their order, their failures and what a failure does to
 * the client. ZendAMFClient sends one call at a time and waits for its answer; calls made before
 * connect() are kept until then. AMFConnector stands above it and turns a failure into a fatal
 * error and a report to the server. Account accepts login data when its signature fits. Timed
 * batches run on a test clock, so a test must advance the clock and then wait for the errands.
 */
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using legacy::Account;
using legacy::AMFConnector;
using legacy::ZendAMFClient;
using testing::ElementsAre;

struct LegacyRemoteCalls : StageTest {
    LegacyRemoteCalls()
    {
        // Errors go to the same log as replies, so a test sees both in the order they happened.
        client.onError = [this](const QString& text) { log.push_back(text.toStdString()); };
        client.onIOError = client.onError;
    }

    // Its reply tells how many calls the server had heard by then.
    auto tell(const std::string& name)
    {
        return [this, name](const Value&) { log.push_back(name + " " + std::to_string(gateway.calls.size())); };
    }

    legacy::Context context;
    ZendAMFClient& client = context.the<ZendAMFClient>();
    Gateway gateway;
};

TEST_F(LegacyRemoteCalls, GoOutOneAtATimeAndInTheirOrder)
{
    // Called before connect(), so it is announced as an error but not lost: it goes out first,
    // with its nested arguments intact.
    client.service("Early.bird", {1, {2, 3}, "four"}, tell("early"));
    EXPECT_THAT(heard(), ElementsAre("Connection not available"));

    client.connect(gateway.address());
    client.service("A.a", {}, tell("a"));
    client.service("B.b", {}, tell("b"));
    ASSERT_TRUE(awaitErrands());
    // The counts prove the waiting: had all three calls been sent together, the first reply would
    // not say 1.
    EXPECT_THAT(heard(), ElementsAre("early 1", "a 2", "b 3"));
    EXPECT_EQ(gateway.calls[0].args, Value({1, {2, 3}, "four"}));
    EXPECT_EQ(gateway.calls[1].args, Value::list());
}

TEST_F(LegacyRemoteCalls, AFailureIsToldAndHoldsNobodyUp)
{
    client.connect(gateway.address());
    // Each of the three troubles gives one error and no reply. D.fine is still sent, as the fourth
    // call.
    gateway.troubles = {{"A.fault", Gateway::Fault}, {"B.busy", Gateway::NoService}, {"C.torn", Gateway::Gibberish}};
    for (const char* service : {"A.fault", "B.busy", "C.torn", "D.fine"})
        client.service(service, {}, tell(service));
    ASSERT_TRUE(awaitErrands());
    EXPECT_THAT(heard(), ElementsAre("no A.fault", "NetStatus Error:Call.Failed", "NetStatus Error:Call.BadVersion",
                                     "D.fine 4"));

    // A bad address is reported by connect() itself, and the call after it fails with an error of
    // its own, not with a reply.
    client.connect("gateway.swf");
    client.service("E.lost", {}, tell("never"));
    ASSERT_TRUE(awaitErrands());
    EXPECT_THAT(heard(), ElementsAre("Error:\"gateway.swf\" is no web address.", testing::StartsWith("IO Error:")));
}

TEST_F(LegacyRemoteCalls, ABatchTakesTheFirstCallOfEachNameEveryTenSeconds)
{
    client.connect(gateway.address());
    // The first call starts the ten seconds. The second A.a, at 9,000, is dropped and its callback
    // isn't called. At 9,999 nothing has been sent, and at 10,000 both names go out.
    client.queuedService("A.a", {1}, tell("first"));
    clock.advance(9'000);
    client.queuedService("A.a", {2}, tell("second"));
    client.queuedService("B.b", {3}, tell("other"));
    clock.advance(999);
    ASSERT_TRUE(awaitErrands());
    EXPECT_TRUE(gateway.calls.empty());

    clock.advance(1);
    // The name is free again once its batch has left. This call starts a new wait and goes out at
    // 20,000.
    client.queuedService("A.a", {4}, tell("next batch"));
    ASSERT_TRUE(awaitErrands());
    EXPECT_THAT(heard(), ElementsAre("first 1", "other 2"));
    clock.advance(10'000);
    ASSERT_TRUE(awaitErrands());
    EXPECT_THAT(heard(), ElementsAre("next batch 3"));
}

struct LegacyLink : ClientTest {
    // Signs a list with the key before it.
    struct Signer : legacy::ClientLibrary {
        // For the key "key" and the list 1234, 2, 50, "key" the signature is key1234,2,50,key, so
        // the tests can write signatures by hand.
        QString getArrayHash(const QString& key, const Value& list) const override { return key + list.toString(); }
    };
    LegacyLink() { the<legacy::Outside>().client = std::make_shared<Signer>(); }
};

TEST_F(LegacyLink, ALostConnectionEndsTheRunAndIsReportedOnce)
{
    the<Account>().setupAccount({1234, 2, 50, "key"}, "key1234,2,50,key");
    the<AMFConnector>().initAmf();
    // A second initAmf() must not double the handlers, or the failure would be reported twice.
    the<AMFConnector>().initAmf();
    // The report fails too, and that failure must not cause another report.
    gateway.troubles = {{"Shop.buy", Gateway::Fault}, {"ReportService.reportAmfError2", Gateway::NoService}};
    the<AMFConnector>().service("Shop.buy", {}, [](const Value&) {});
    the<AMFConnector>().service("Shop.sell", {}, [](const Value&) {});
    ASSERT_TRUE(awaitErrands());

    EXPECT_EQ(the<legacy::Requests>().errorCode(), "2000");
    EXPECT_EQ(legacy::Out::logger.value(0), "Out :: Error :: AMFConnector ::  AMF Client :: no Shop.buy");
    // The report names Shop.sell, the service asked for last, beside the error text of Shop.buy,
    // which failed. The 0 stands where a character's id would be, as there is none.
    EXPECT_THAT(gateway.take("ReportService.reportAmfError2"),
                ElementsAre(Value({"key", 1234, 0, "Shop.sell", "no Shop.buy"})));
}

TEST_F(LegacyLink, OnlyACharacterTellsWhatItHasGained)
{
    the<AMFConnector>().initAmf();
    // There is no character here, so the call is stopped with error 2001 before it reaches the
    // server.
    the<AMFConnector>().service("CharacterService.updateCharacter", {}, [](const Value&) {});
    ASSERT_TRUE(awaitErrands());
    EXPECT_EQ(the<legacy::Requests>().errorCode(), "2001");
    EXPECT_THAT(gateway.take("CharacterService.updateCharacter"), testing::IsEmpty());
}

using LegacyFailureReport = PlayerTest;

TEST_F(LegacyFailureReport, NamesTheCharacterThatTheFailureEndsAndIsCutTo2000Characters)
{
    player();
    // The fault ends the character, so its id has to be taken for the report before that happens.
    the<AMFConnector>().onFault(QString(2500, 'x'));
    ASSERT_TRUE(awaitErrands());
    const Value report = gateway.take("ReportService.reportAmfError2").at(0);
    EXPECT_EQ(report[2], id);
    EXPECT_EQ(report[4].toString().size(), 2000);
}

TEST_F(LegacyLink, OnlyASignedAccountLogsIn)
{
    const struct {
        Value result;
        QString signature;
        bool isAccepted;
    } cases[] = {
        {{1234, 2, 50, "key"}, "key1234,2,50,key", true},
        {{1235, 1, 9000, "forged"}, "key1234,2,50,key", false},
        {{0, 1, 70, "nobody"}, "nobody0,1,70,nobody", false},
    };
    Account& account = the<Account>();
    // The order matters: the first case is accepted, and the two refused ones must leave its id,
    // type and balance alone. The session key is replaced even on refusal. The last case has a
    // fitting signature and is refused for its account id of 0.
    for (const auto& [result, signature, isAccepted] : cases) {
        EXPECT_EQ(account.setupAccount(result, signature), isAccepted);
        EXPECT_EQ(account.getAccountSessionKey(), result[3].toString());
        EXPECT_EQ(account.getAccountId(), 1234);
        EXPECT_EQ(account.getAccountType(), Account::PREMIUM);
        EXPECT_EQ(account.getAccountBalance(), 50);
    }
}

} // namespace
