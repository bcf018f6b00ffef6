// Whatever a call brings, the server answers it or says no, and keeps nothing vast of it.
#include "server/Accounts.h"
#include "server/Game.h"
#include "server/Service.h"
#include "server/Sessions.h"
#include "server/SocketService.h"
#include "support/Checkout.h"
#include "support/Printers.h"

#include <QRegularExpression>
#include <gtest/gtest.h>

#include <limits>

namespace server::hostileCallsTest {
namespace {

using Limits = std::numeric_limits<double>;
const QRegularExpression gameOnly("^(?!Test|/api/test)"); // other tests have services of their own
constexpr int places = 8;                                 // more arguments than any service reads behind the proof
const QString vastText(100'000, u'x');

// Wrong types, empty things, numbers at and beyond the ends of an int, NaN, nested lists, bytes
// that are no valid UTF-8, and a text of 100,000 letters.
std::vector<Value> hostileValues()
{
    // One key looks like a list's index and one is empty, and the id is a list where a number
    // would be expected.
    const Value record = Value::record({{"0", 1}, {"id", {1, 2}}, {"", Value::record()}});
    std::vector<Value> values{nullptr, "", "-2147483648", "1:99999999999", Value::list(), record};
    for (const double number : {-1.0, -2147483648.0, 2147483647.0, 1e300, Limits::quiet_NaN()})
        values.push_back(number);
    values.push_back(Value::list({record, Value::list({Value::list({-2147483648.0})}), "x"}));
    values.push_back(Value::bytes("\xff\xfe"));
    values.push_back(vastText);
    return values;
}

// On a socket without a wire.
struct Listener final : Peer {
    // Keeps the last argument of each event, from which the socket test takes the room_id and the
    // battleId that the server has made up.
    void send(const QString& event, const Value& argument) override { heard[event] = argument; }
    void dismiss() override {}
    std::map<QString, Value> heard; // the latest of each

private:
    void post(const QString&) override {}
};

// Collects the events from the services' own source, so a new one is tried without being added
// here. The pattern takes names after "event ==" or an opening brace. A word that is no event does
// no harm, as it is only one more thing to say.
QStringList eventsOnSockets()
{
    static const QRegularExpression expected(R"re((?:event == u?|\{)"([a-zA-Z]+(?:[.-][\w.-]+)?)")re");
    QStringList events;
    for (const auto& [path, text] : readCode().asKeyValueRange())
        if (path.startsWith("server/services/") && (text.contains("SocketNamespace<") || path.endsWith("/Match.cpp")))
            for (const QRegularExpressionMatch& match : expected.globalMatch(text))
                events << match.captured(1);
    events.removeAll("Battle.clientError"); // what it says is only logged
    return events;
}

class HostileCalls : public testing::Test {
protected:
    HostileCalls()
    {
        // The key and the token are made directly in the store, so no log-in has to work for these
        // tests.
        game.transaction([&](Call& call) {
            settleVillage(call);
            key = openSession(call.store, 1);
            token = issueToken(call.store, 1, 1);
            return Value();
        });
    }

    // Whether a text that is longer than any that a player may write has been kept.
    bool isAnythingVastSaved()
    {
        // A union takes its column names from the first SELECT, so state stands for the mails'
        // body and the reports' text too. Looking for 5,000 letters in a row also finds the vast
        // text when it was cut short before it was saved.
        return game.transaction([](Call& call) {
                       return call.store.query(
                           "SELECT 1 FROM (SELECT state FROM characters UNION ALL SELECT state FROM accounts "
                           "UNION ALL SELECT state FROM shared UNION ALL SELECT body FROM mails "
                           "UNION ALL SELECT text FROM bug_reports) WHERE instr(state, ?)",
                           {QString(5'000, u'x')});
                   })
                   .size() > 0;
    }

    // All of them hostile, but for the proof of who calls.
    Value argumentsFor(const Method& method, const Value& hostile)
    {
        // Every place holds the same hostile value, and then the id and the key are put right, or
        // the call would be turned away before the method reads the rest. A negative place counts
        // from the end: -1 is 8 - 1 = 7.
        Value arguments = Value::list(std::vector<Value>(places, hostile));
        if (method.ofPlayer)
            arguments.setAt(method.proof.id, 1)
                .setAt(method.proof.key < 0 ? places + method.proof.key : method.proof.key, key);
        return arguments;
    }

    // A single round of password hashing keeps the many calls quick.
    Game game{ServerOptions{.contentFolder = inContent("server"), .passwordRounds = 1}};
    QString key, token;
};

TEST_F(HostileCalls, AreAnsweredByEveryRemoteMethod)
{
    const std::vector<Value> hostile = hostileValues();
    for (const QString& name : Service::all().filter(gameOnly)) {
        SCOPED_TRACE(name.toStdString());
        // The reply is not looked at. The test is that the call comes back, since an exception
        // that gets out fails it.
        for (const Value& value : hostile)
            game.withDigest([&] { return game.callRemote(name, argumentsFor(*Service::find(name), value)); });
        // Asked after each method, so that the trace names the one that has kept the text.
        EXPECT_FALSE(isAnythingVastSaved());
    }
}

TEST_F(HostileCalls, AreAnsweredByEveryPath)
{
    // Every body carries all of these with the same value, whichever of them the path reads.
    const QStringList fields{"name", "announcement", "code", "recruits", "b",    "c", "e", "f", "h", "n", "r", "s",
                             "t",    "id",           "pos",  "char_id",  "stats"};
    const std::vector<Value> hostile = hostileValues();
    for (QString path : WebService::all().filter(gameOnly)) {
        SCOPED_TRACE(path.toStdString());
        for (const Value& value : hostile) {
            Value body = Value::record();
            for (const QString& field : fields)
                body.set(field, value);
            try {
                // Works on a copy of the path, so the star is still there for the next value.
                // Slashes are taken out of the value, which would otherwise add parts to the path
                // and lead elsewhere.
                game.callWeb(QString(path).replace(u'*', value.toString().remove(u'/')), body, token);
            } catch (const Refusal& refusal) {
                // A refusal is a proper answer as long as it says something. Any other exception
                // gets through and fails the test.
                EXPECT_NE(refusal.sentence, "");
            }
        }
        EXPECT_FALSE(isAnythingVastSaved());
    }
}

// Before the log-in, in the lobby, in a room, and all through a battle.
TEST_F(HostileCalls, AreAnsweredOnEverySocket)
{
    const QStringList events = eventsOnSockets();
    // If the search of the source found nothing, all the loops below would pass without saying a
    // word, so three known events must be among the results.
    ASSERT_TRUE(events.contains("Battle.action.skill") && events.contains("Room.create") &&
                events.contains("open-chatbox"));
    const Value credentials = Value::record({{"character_id", 1}, {"session_key", key}, {"ver", "1.1.10"}});
    for (const auto& [space, make] : socketServiceMakers()) {
        SCOPED_TRACE(space.toStdString());
        const std::unique_ptr<SocketService> service = make();
        Listener peer;
        QDateTime now = game.now();
        const auto say = [&](const QString& event, const Value& argument) {
            // Time moves on by two seconds with each event, so no two arrive at the same moment.
            game.setTime(now = now.addSecs(2));
            try {
                game.transaction([&](Call& call) {
                    service->onEvent(peer, event, argument, call);
                    service->onChange(call);
                    return Value();
                });
            } catch (const Refusal& refusal) {
                // Told outside the transaction, which the exception has already left.
                service->onRefusal(peer, event, refusal);
            }
        };
        // Says each event twice, with the bare value and with a record. The record names the
        // running battle correctly, if there is one, so that the hostile fields get past that
        // check.
        const auto sayAll = [&] {
            for (const Value& value : hostileValues())
                for (const QString& event : events) {
                    say(event, value);
                    Value payload = Value::record({{"battle_id", peer.heard["Battle.started"]["battleId"]}});
                    for (const char* field : {"char_id", "skill_id", "scroll_id", "action", "settings", "password",
                                              "mode", "id", "message", "charId"})
                        payload.set(field, value);
                    // Running away is said only with the bare value, so that the battle goes on
                    // for the events that follow.
                    if (event != "Battle.action.run")
                        say(event, payload);
                }
        };
        sayAll();
        // The log-in event has two names, and both are said on every socket. A refusal of one of
        // them is caught in say.
        say("auth", credentials);
        say("System.auth", credentials);
        sayAll();
        if (space != "/pvp")
            continue;
        say("Battle.startMatchMaking", {});
        // With the two seconds that say adds, 62 have passed since the search for a match began.
        // The next event carries nothing of use and is there to let onChange see the new time.
        now = now.addSecs(60);
        say("Room.countdown.start", {});
        ASSERT_TRUE(peer.heard.contains("Room.created"));
        say("Battle.start", peer.heard["Room.created"]["room_id"]);
        ASSERT_TRUE(peer.heard.contains("Battle.started"));
        // The player makes no sensible move, so the battle must reach its end by itself through
        // all of this.
        sayAll();
        EXPECT_TRUE(peer.heard.contains("Battle.ended")) << "the villager has won";
    }
    EXPECT_FALSE(isAnythingVastSaved());
}

TEST_F(HostileCalls, AreTurnedAwayWhenTheyAreVast)
{
    // Six levels of ten make 10^6 tiny texts, which is vast by count. The first case below is vast
    // by length, with 12 times 100,000 letters, and the last hides the many inside a record.
    Value tenfold = "x";
    for (int level = 0; level < 6; ++level)
        tenfold = Value::list(std::vector<Value>(10, tenfold));
    for (const Value& vast :
         {Value::list(std::vector<Value>(12, vastText)), tenfold, Value::list({Value::record({{"a", tenfold}})})})
        EXPECT_EQ(game.callRemote("SystemLogin.loginUser", vast)["result"], "That is too much to ask at once.");
    // Arguments must be a list. A record is refused in other words even when it is small.
    EXPECT_EQ(game.callRemote("SystemLogin.loginUser", Value::record({{"0", "x"}}))["result"],
              "That call makes no sense.");
}

} // namespace
} // namespace server::hostileCallsTest
