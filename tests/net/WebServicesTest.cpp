/*
 * Checks what the game sends to its web services and what it makes of their answers, from bare
 * HTTP up to the requests of Clan and Crew. Those two build the requests and the main object's
 * service sends them, so most tests pass a request through it, let everything settle, and look at
 * the reply or at the calls the server noted. Clan and Crew keep a token, a phase and a list of
 * screens between requests, and several tests check when these are forgotten.
 */
#include "app/Probe.h"
#include "net/Clan.h"
#include "net/Crew.h"
#include "net/Http.h"
#include "support/GameTest.h"
#include "support/Waiting.h"

#include <QTcpServer>
#include <QTcpSocket>

using testing::ElementsAre;

namespace {

class WebServices : public GameTest {
protected:
    void logInToClan()
    {
        Character.char_id = LocalServer::readyId;
        Character.sessionkey = server.openSession(LocalServer::readyId);
        // The token that the login returns has to be handed over by hand. Without this step the
        // next clan request would go out without it.
        Clan.authToken(ask(Clan.login(Character.char_id, Character.sessionkey))["access_token"].toString());
    }

    // The ready character has no clan, which the server says only to those it knows.
    bool clanKnowsUs() { return ask(Clan.getClanData())["code"].toInt() == 404; }

    Value ask(const Request& request)
    {
        // Stays missing if no answer is given by the time everything has settled.
        Value reply;
        main().service(request, [&](const Value& arrived) { reply = arrived; });
        settle();
        return reply;
    }

    Value response;
    QString error;
    // Both members are overwritten by every answer, so a test must look at them before it sends
    // the next request.
    const Http::OnAnswer hear = [this](const Value& answered, const QString& failure) {
        response = answered;
        error = failure;
    };
};

TEST_F(WebServices, AnAnswerIsJsonOrBareTextOrAnError)
{
    const Value refusal = Value::record({{"errorMessage", "No."}, {"code", 404}});
    const Value wordless = Value::record({{"code", 401}});
    const Value inWords = Value::record({{"errorMessage", "No."}});
    const Value failure = Value::record({{"errorMessage", nullptr}, {"code", 500}});
    // A null code takes the status of the answer, as 404 does here, while words without any code
    // stay as they came. A null message with status 500 gains that code. JSON that breaks off, or
    // a 403 with no body, gives no value but an error. What comes with 502 stays text, even when
    // it is JSON.
    const struct {
        Value body;
        int status;
        Value expected;
    } cases[]{{refusal, 404, refusal}, {"ok", 200, "ok"},
              {"", 200, ""},           {"null", 200, nullptr},
              {"<p>", 502, "<p>"},     {R"({"message":"Bad gateway"})", 502, R"({"message":"Bad gateway"})"},
              {"<p>", 404, "<p>"},     {R"({"message":"Unauthenticated."})", 401, wordless},
              {"[1, 2", 200, Value()}, {" {\"a\"", 200, Value()},
              {"", 403, Value()},      {R"({"errorMessage":"No.","code":null})", 404, refusal},
              {inWords, 500, inWords}, {R"({"errorMessage":null})", 500, failure}};
    for (const auto& [body, status, expected] : cases) {
        server.answer("/api/any", body, status);
        Http::get(server.url() + "/api/any", hear);
        settle();
        EXPECT_EQ(response, expected);
        // Either there is a value or there is an error, never both. The bare word null counts as a
        // value.
        EXPECT_EQ(error.isEmpty(), !expected.isMissing());
    }

    server.breakConnection("/api/any");
    Http::post(server.url() + "/api/any", 1, hear);
    settle();
    EXPECT_TRUE(response.isMissing() && !error.isEmpty());
}

TEST_F(WebServices, ARequestCarriesTheLastTokenAloneAndItsTypedTextEncoded)
{
    QTcpServer peer;
    peer.listen(QHostAddress::LocalHost);
    // Points the clan's requests at a bare socket, so that the test sees the bytes as they were
    // sent.
    Clan.reset("http://127.0.0.1:" + QString::number(peer.serverPort()), {});
    Clan.authToken("first");
    Clan.authToken("second");
    main().service(Clan.searchClansForRequest("../quit?x#"));

    ASSERT_TRUE(handleEventsUntil([&] { return peer.hasPendingConnections(); }));
    QTcpSocket* socket = peer.nextPendingConnection();
    QByteArray heard;
    // The request may come in pieces, so they are gathered until the empty record after the
    // headers is there.
    ASSERT_TRUE(handleEventsUntil([&] { return (heard += socket->readAll()).endsWith("\r\n\r\n{}"); }));
    // Slash, question mark and hash arrive as %2F, %3F and %23, so the typed text can neither
    // leave its place in the path nor begin a query. The space at the end shows that nothing
    // follows it.
    EXPECT_THAT(heard.toStdString(), testing::StartsWith("POST /clan/request/available/..%2Fquit%3Fx%23 "));
    for (const char* header : {"accept: application/json", "content-type: application/json", "agent: kestrova 1.1.10",
                               "authorization: bearer second"}) // Qts differ in how they write the names
        EXPECT_TRUE(heard.toLower().contains(QByteArray("\r\n") + header + "\r\n")) << header;
    EXPECT_FALSE(heard.contains("first"));
}

TEST_F(WebServices, TheTokenLastsThroughABattleButNotIntoAnothersHands)
{
    // Three ways in which a character is left: a destroy that is no longer delayed, the choice of
    // another character, and the logout.
    const std::function<void()> endings[]{
        [] { Clan.delayDestroy(false), Clan.destroy(); },
        [&] { main().loadPanel("Panels.CharacterSelect"); },
        [&] { main().logout(); },
    };
    for (const auto& end : endings) {
        logInToClan();
        Clan.delayDestroy(true);
        // While the delay is on, this must leave the token alone, as the next line checks.
        Clan.destroy();
        EXPECT_TRUE(clanKnowsUs());
        end();
        EXPECT_FALSE(clanKnowsUs());
    }
}

TEST_F(WebServices, AClanBattlesFinishCountsItsTurnsAndDamage)
{
    answer("/clan/battle/*", "ok");
    const Value result{"report", 12, "code", "hash"};
    ask(Clan.finishManualAttack(result, {{.playerTurnsLeft = 2, .totalDamage = 830.9}}));
    ask(Clan.finishManualAttack(result, {}));

    const std::vector<Value> sent = server.calls("/clan/battle/manual/finish");
    ASSERT_EQ(sent.size(), 2);
    Value expected = Value::record({{"id", 12}, {"stats", "report"}, {"code", "code"}, {"hash", "hash"}});
    // The damage of 830.9 is cut to 830, not rounded. The signature is copied from what was sent,
    // so only its length is checked, in the next line.
    EXPECT_EQ(sent[0], expected.set("turns", 5).set("dmg", 830).set("tsig", sent[0]["tsig"]));
    EXPECT_EQ(sent[0]["tsig"].toString().size(), 64);
    // Without any battle figures both numbers go out as -1.
    EXPECT_EQ(sent[1], expected.set("turns", -1).set("dmg", -1).set("tsig", ""));
}

TEST_F(WebServices, AReportThatIsRefusedInWordsIsNotSentAgainWhateverTheStatus)
{
    const QString words = "The tide has turned.";
    std::vector<Value> replies;
    const auto keep = [&](const Value& reply) { replies.push_back(reply); };
    for (const Request& report : {Clan.finishManualAttack({"report", 12, "code", "hash"}, {}), Crew.finishBattle({})}) {
        // A 500 without an errorMessage counts as a passing failure: the report is kept and sent
        // again.
        server.answer(report.method, Value::record({{"message", "Server Error"}}), 500);
        main().service(report, keep, true);
        settle();
        EXPECT_THAT(told(), ElementsAre("Reconnecting..."));
        // The next try meets the same status, but with words meant for the player. They end the
        // matter and arrive as a reply of status 2.
        server.answer(report.method, Value::record({{"errorMessage", words}}), 500);
        wait(10'000); // for the next try, and until the words have gone
        EXPECT_THAT(told(), testing::IsEmpty());
    }
    const Value refusal = Value::record({{"status", 2}, {"result", words}});
    // One reply for each report: the failed first tries reach nobody.
    EXPECT_THAT(replies, ElementsAre(refusal, refusal));
}

TEST_F(WebServices, CrewPathsFollowThePhaseAndTheCastle)
{
    answer("/crew/battle/*", "ok");
    Crew.setPhase(2);
    for (const Request& request : {Crew.startBattle(7), Crew.getCastles(), Crew.getCastles(3), Crew.switchRole(3)})
        ask(request);
    // The phase set above is part of this path, while the paths of the castles and roles do
    // without it.
    EXPECT_THAT(server.calls("/crew/battle/phase2/start"), ElementsAre(Value(7)));
    EXPECT_THAT(server.calls("/crew/battle/castles/"), ElementsAre(Value::record()));
    EXPECT_THAT(server.calls("/crew/battle/castles/3"), ElementsAre(Value::record()));
    EXPECT_THAT(server.calls("/crew/battle/role/switch/3"), ElementsAre(Value("")));
}

TEST_F(WebServices, LeavingTheCrewClosesItsScreensAndForgetsTheWar)
{
    struct Village : Probe {
        explicit Village(Main& main) : Probe(main) { Crew.addUI("village", clip); }
        // Calls back into the crew while the crew is busy closing its screens. The village was
        // added first, so the hall must still be closed after this inner call.
        void onDestroy() override { Crew.destroy(); }
    };
    const auto village = showScreen<Village>(main().loader, main());
    const auto hall = showScreen<Probe>(main().loader, main());
    Crew.addUI("war hall", hall->clip);
    Crew.setPhase(1);

    // A delayed destroy closes no screen and keeps the phase.
    Crew.delayDestroy(true);
    Crew.destroy();
    EXPECT_FALSE(village->isClosed());
    EXPECT_EQ(Crew.getPhase(), 1);

    Crew.delayDestroy(false);
    Crew.destroy();
    EXPECT_TRUE(village->isClosed() && hall->isClosed());
    EXPECT_EQ(Crew.getPhase(), 0);
}

} // namespace
