// Both ends of socket.io: each against one that we didn't write, and against one that misbehaves.
#include "net/socket/SocketClient.h"
#include "platform/data/Json.h"
#include "server/LocalServer.h"
#include "server/SocketService.h"
#include "support/Checkout.h"
#include "support/Impostor.h"
#include "support/Printers.h"
#include "support/Processes.h"
#include "support/Waiting.h"

#include <QTcpServer>
#include <QTcpSocket>
#include <QWebSocket>
#include <QWebSocketServer>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct ForeignPeer : ChildProcess {
    explicit ForeignPeer(const QStringList& arguments)
    {
        // The environment starts out empty, so no Python setting of the machine running the tests
        // reaches the peer.
        QProcessEnvironment plain;
        plain.insert("PYTHONDONTWRITEBYTECODE", "1");
        setProcessEnvironment(plain);
        // Only the errors go to the test's own output. Standard output stays with the process,
        // where the tests read the peer's lines.
        setProcessChannelMode(ForwardedErrorChannel);
        start("/usr/bin/python3", QStringList{inCheckout("tests/net/socket_peer.py")} + arguments);
    }
};

// A client that notes what it is told.
struct NotingClient : SocketClient {
    NotingClient(const QString& address, const Settings& settings = {}) : SocketClient(address, settings)
    {
        onConnect = [this] { told.push_back("connected"); };
        onDisconnect = [this](const QString& reason) { told.push_back("lost: " + reason.toStdString()); };
        onError = [this](const QString& what) { told.push_back("error: " + what.toStdString()); };
        // Connects only after the three handlers are set, so that not even an error found at once
        // is missed.
        connect();
    }
    bool hasBeenTold(size_t count)
    {
        // Counts everything since the client was made, not what is new. After three entries a test
        // asks for 4 to await the next one. False means that time ran out.
        return handleEventsUntil([&] { return told.size() >= count; });
    }

    std::vector<std::string> told;
};

// A server that says just these frames to whoever comes.
struct ScriptedServer : QWebSocketServer {
    explicit ScriptedServer(const QStringList& frames) : QWebSocketServer("", NonSecureMode)
    {
        listen(QHostAddress::LocalHost);
        connect(this, &QWebSocketServer::newConnection, [this, frames] {
            QWebSocket* socket = nextPendingConnection();
            // The server owns the socket, so both end together.
            socket->setParent(this);
            connect(socket, &QWebSocket::textMessageReceived, [this](const QString& frame) { heard << frame; });
            // All frames go out at once, without waiting for anything the client says.
            for (const QString& frame : frames)
                socket->sendTextMessage(frame);
        });
    }
    QString address() const { return serverUrl().toString(); }

    QStringList heard;
};

// A client that says whatever the test likes.
struct RawClient : QWebSocket {
    RawClient(const LocalServer& server, const QString& rest, const QString& origin = {}) : QWebSocket(origin)
    {
        connect(this, &QWebSocket::textMessageReceived, [this](const QString& frame) { heard << frame; });
        connect(this, &QWebSocket::disconnected, [this] { isOver = true; });
        open(QUrl(server.url().replace("http", "ws") + rest));
        // Returns once the server has said something or hung up, so a test can tell from the first
        // frame whether it was let in.
        handleEventsUntil([this] { return isOver || !heard.isEmpty(); });
    }
    // The base class closes the socket after the two members below are gone. Without cutting the
    // signals first, its last one would write to a dead isOver.
    ~RawClient() override { disconnect(); }

    QStringList heard;
    bool isOver = false;
};

// A service that rings once, so many milliseconds after somebody has wound it up.
class AlarmClock final : public server::SocketService {
    void onEvent(server::Peer&, const QString&, const Value& milliseconds, server::Call&) override
    {
        due.setRemainingTime(milliseconds.toInt());
        // The far look is asked for first, so the nearer one after it has to count as well, or the
        // alarm would be a minute late.
        lookAgainIn(60'000);
        lookAgainIn(milliseconds.toInt());
    }
    void onChange(server::Call& call) override
    {
        if (due.hasExpired())
            call.shared("alarm").set("rang", true);
    }

    // Never expires until wound, so a change before that rings nothing.
    QDeadlineTimer due{QDeadlineTimer::Forever};
};
// Nothing hands this object to a server: that it exists under this path is enough for clients to
// reach the service.
const server::SocketNamespace<AlarmClock> alarmClock("/alarm-clock");

class Sockets : public testing::Test {
protected:
    // The clock is shared by all tests, so each starts it afresh. What one has advanced or left
    // pending would otherwise disturb the next.
    Sockets() { Clock::instance().reset(); }

    static ServerOptions beating(int interval, int timeout)
    {
        return {.contentFolder = inContent("server"), .passwordRounds = 1, .heartbeat = {interval, timeout}};
    }

    // The first digit of a frame is its kind: 0 opens, 1 closes, 2 pings, 3 answers a ping and 4
    // carries a message. After a 4 comes a second digit: 0 joins a namespace, 1 leaves it, 2 is an
    // event, 3 its answer and 4 an error. With 25 and 60 seconds no heartbeat comes due within a
    // test.
    const QString opening = R"(0{"sid":"a","pingInterval":25000,"pingTimeout":60000})";
};

TEST_F(Sockets, OurClientTalksToAForeignServer)
{
    ForeignPeer peer({"serve"});
    const QString address = "http://127.0.0.1:" + peer.line();
    // The server is there but refuses the namespace, which must be reported once and not tried
    // again, in spite of the three attempts.
    NotingClient stranger(address + "/nowhere", {.attempts = 3});
    ASSERT_TRUE(stranger.hasBeenTold(1));
    EXPECT_THAT(stranger.told, ElementsAre("error: Unable to connect"));

    NotingClient client(address + "/peer", {.attempts = 3});
    const Value sent = Value::record({{"words", "Grüße, \"moor\""}, {"numbers", {1, 2.5}}});
    Value heard = Value::list();
    client.on("echoed", [&](const Value& argument) { heard.push(argument); });
    client.on("question", [&](const Value& argument) { heard.push(argument); });
    // Sent before any event has been handled, thus before the connection stands, so the client has
    // to keep it until then. The second message leaves only when the first is answered, which
    // fixes the order of what is heard.
    client.send("echo", sent, [&](const Value& answer) {
        heard.push(answer);
        client.send("ask");
    });
    ASSERT_TRUE(client.hasBeenTold(2));
    EXPECT_EQ(heard, Value({sent, "heard", 7}));
    EXPECT_THAT(client.told, ElementsAre("connected", "lost: io server disconnect"));

    // Far longer than a first retry should take. Neither the refused client nor the one the server
    // sent away may have an errand under way.
    Clock::instance().advance(10'000);
    EXPECT_EQ(Clock::instance().errandsUnderWay(), 0) << "who was turned away doesn't come back";
}

TEST_F(Sockets, AForeignClientTalksToOurServer)
{
    // A ping every 50 ms makes it likely that heartbeats fall into the talk, which the foreign
    // client has to bear.
    LocalServer server(beating(50, 60'000));
    ForeignPeer peer({"chat", server.url(), "1", server.openSession(LocalServer::readyId)});
    const Result<Value> heard = json::read(peer.line());
    ASSERT_TRUE(heard);
    EXPECT_EQ((*heard)["message"], "Grüße, \"moor\"");
    EXPECT_EQ((*heard)["character"]["name"], "Heron");
}

TEST_F(Sockets, ALostConnectionIsTriedAgainEverLaterAndOnlySoOften)
{
    LocalServer server(beating(25'000, 60'000));
    NotingClient client(server.url() + "/global-chat", {.attempts = 4, .delay = 1000, .longestDelay = 2500});
    ASSERT_TRUE(client.hasBeenTold(1));
    Clock& clock = Clock::instance();
    // One millisecond before the delay is over nothing may be under way, and with the last one
    // exactly one attempt. It is awaited here, because the next delay counts only from its
    // failure.
    const auto expectAttemptAfter = [&](int delay) {
        clock.advance(delay - 1);
        EXPECT_EQ(clock.errandsUnderWay(), 0) << delay;
        clock.advance(1);
        EXPECT_EQ(clock.errandsUnderWay(), 1) << delay;
        awaitErrands();
    };

    server.breakSockets();
    ASSERT_TRUE(client.hasBeenTold(2));
    expectAttemptAfter(1000);
    EXPECT_THAT(client.told, ElementsAre("connected", "lost: transport close", "connected"));

    // Refuses before it breaks the connection, or the first attempt could still succeed.
    server.refuse("/socket.io/", "Not now.", 503);
    server.breakSockets();
    ASSERT_TRUE(client.hasBeenTold(4));
    // The delay doubles from 1000 and stops at 2500, where 4000 would have been next. That it
    // begins at 1000 again shows that the successful return has reset it.
    for (const int delay : {1000, 2000, 2500, 2500})
        expectAttemptAfter(delay);
    clock.advance(10'000);
    EXPECT_EQ(clock.errandsUnderWay(), 0);
    // Four entries up to the second loss, and one for each of the four failed attempts.
    EXPECT_EQ(client.told.size(), 8);
}

TEST_F(Sockets, TheClientLeavesAServerThatMisbehaves)
{
    // Each script first lets the client connect. Then the first stays silent for longer than 20 +
    // 20 ms, the second sends broken JSON, the third closes, and the fourth sends an event of more
    // than 9 MiB (9 << 20 characters).
    const std::pair<QStringList, const char*> cases[]{
        {{R"(0{"pingInterval":20,"pingTimeout":20})", "40"}, "lost: ping timeout"},
        {{opening, "40", "42[oops"}, "lost: parse error"},
        {{opening, "40", "1"}, "lost: transport close"},
        {{opening, "40", "42[\"a\",\"" + QString(9 << 20, 'a') + "\"]"}, "lost: transport close"},
    };
    for (const auto& [frames, end] : cases) {
        ScriptedServer server(frames);
        NotingClient client(server.address());
        ASSERT_TRUE(client.hasBeenTold(2));
        EXPECT_THAT(client.told, ElementsAre("connected", end));
    }

    // The system accepts the connection for a listening socket, but nobody answers the handshake.
    // Only the client's own 50 ms limit can end the wait.
    QTcpServer mute;
    mute.listen(QHostAddress::LocalHost);
    NotingClient waiting(QString("ws://127.0.0.1:%1").arg(mute.serverPort()), {.connectTimeout = 50});
    ASSERT_TRUE(waiting.hasBeenTold(1));
    EXPECT_THAT(waiting.told, ElementsAre(HasSubstr("did not answer in time")));
}

TEST_F(Sockets, InTheOlderRevisionTheClientPingsAndJoinsOnlyOtherNamespaces)
{
    ScriptedServer server({R"(0{"pingInterval":20,"pingTimeout":60000})", "40"});
    NotingClient client(server.address(), {.revision = 3});
    ASSERT_TRUE(handleEventsUntil([&] { return server.heard.size() >= 2; }));
    // Had the client joined the main namespace by itself, a "40" would stand before the pings. The
    // script never answers them, and the timeout of 60 seconds keeps the client connected
    // meanwhile.
    EXPECT_EQ(server.heard.first(2), QStringList({"2", "2"}));
    EXPECT_THAT(client.told, ElementsAre("connected"));
}

TEST_F(Sockets, AHandlerMayDestroyItsClient)
{
    // The 1 after 42 asks for an answer, so the client is destroyed while one is still owed. The
    // second knock arrives when it is gone.
    ScriptedServer server({opening, "40", R"(421["knock"])", R"(42["knock"])"});
    auto client = std::make_unique<NotingClient>(server.address());
    int knocks = 0;
    // Counts first, since the reset destroys the client and with it the handlers it keeps, perhaps
    // this one too. Neither the handler after it nor the second knock may run, so the count stays
    // at 1.
    client->on("knock", [&](const Value&) { ++knocks, client.reset(); });
    client->on("knock", [&](const Value&) { ++knocks; });
    ASSERT_TRUE(handleEventsUntil([&] { return server.heard.contains("41"); }));
    EXPECT_EQ(knocks, 1);
}

TEST_F(Sockets, SecretsGoNeitherPlainlyAbroadNorToAnImpostor)
{
    NotingClient plain("ws://moor.invalid/pvp", {.attempts = 3});
    // The address is refused before anything is sent, and waiting brings no attempt either.
    EXPECT_EQ(Clock::instance().errandsUnderWay(), 0);
    Clock::instance().advance(10'000);
    EXPECT_THAT(plain.told, ElementsAre(HasSubstr("not a secure one")));

    const Impostor impostor;
    for (const QString& address : {impostor.url(), impostor.url().replace("https", "wss")}) {
        NotingClient client(address);
        ASSERT_TRUE(client.hasBeenTold(1));
        EXPECT_THAT(client.told, ElementsAre(HasSubstr("certificate")));
    }
}

TEST_F(Sockets, AServiceLooksAgainWhenItHasAskedToEvenIfEverybodyHasLeft)
{
    const LocalServer server(beating(25'000, 60'000));
    {
        NotingClient client(server.url() + "/alarm-clock");
        bool isWound = false;
        client.send("wind", 300, [&](const Value&) { isWound = true; });
        // The answer proves that the server has the 300 ms before the client goes out of scope.
        // From then on nobody's message can prompt the service to look.
        ASSERT_TRUE(handleEventsUntil([&] { return isWound; }));
    }
    EXPECT_TRUE(handleEventsUntil([&] { return server.shared("alarm")["rang"].toBool(); }));
}

TEST_F(Sockets, TheServerTurnsAwayWhatIsNoGameOnThisMachine)
{
    const LocalServer server(beating(25'000, 60'000));
    const QString door = "/socket.io/?EIO=4&transport=websocket";
    // No frame at all means that the door stayed shut: for a page from elsewhere, for a revision
    // that isn't spoken, and for another path.
    EXPECT_EQ(RawClient(server, door, "http://moor.example").heard.size(), 0);
    EXPECT_EQ(RawClient(server, "/socket.io/?EIO=2").heard.size(), 0);
    EXPECT_EQ(RawClient(server, "/amf?EIO=4").heard.size(), 0);

    for (const QString& nonsense : {QString("42[oops"), "42[\"a\",\"" + QString(200'000, 'a') + "\"]"}) {
        RawClient client(server, door);
        // Just the opening: in revision 4 the server joins nobody to a namespace unasked.
        ASSERT_EQ(client.heard.size(), 1);
        client.sendTextMessage("40/global-chat,");
        client.sendTextMessage(nonsense);
        EXPECT_TRUE(handleEventsUntil([&] { return client.isOver; }));
    }
}

// Far more than one request may have goes through a connection in its life.
TEST_F(Sockets, TheServerKeepsAClientThatListensAndDropsOneThatOnlyTalks)
{
    const LocalServer server(beating(600'000, 600'000));
    // Each ping has 60,001 bytes, so a hundred of them come to about 6 MB.
    const QByteArray ping = "2" + QByteArray(60'000, 'a');
    RawClient listener(server, "/socket.io/?EIO=3");
    for (int count = 1; count <= 100; ++count) {
        listener.sendTextMessage(ping);
        // The older revision begins with two frames, the opening and "40", and every ping adds its
        // echo. Waiting for each echo is what makes this client one that listens.
        ASSERT_TRUE(handleEventsUntil([&] { return listener.isOver || listener.heard.size() == 2 + count; }));
    }
    EXPECT_FALSE(listener.isOver);

    // A WebSocket would read by itself. Each frame that is echoed is followed by one that is only a sign of life.
    QTcpSocket deaf;
    // Qt takes hardly anything from the system with so small a buffer, so the echoes pile up until
    // the server has to keep them itself.
    deaf.setReadBufferSize(1);
    deaf.connectToHost(QHostAddress::LocalHost, quint16(QUrl(server.url()).port()));
    deaf.write("GET /socket.io/?EIO=3 HTTP/1.1\r\nHost: localhost\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
               "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n");
    ASSERT_TRUE(deaf.waitForReadyRead(longPatience()));
    // Clients must mask their frames. A mask of zeros meets that rule and leaves the bytes as they
    // are.
    const QByteArray noMask(4, 0);
    // 81 is a whole text frame, fe says that it is masked and that a length of 16 bits follows,
    // and ea61 is 60,001, the size of the ping. The second frame is one byte long.
    const QByteArray frames = QByteArray::fromHex("81feea61") + noMask + ping + "\x81\x81" + noMask + "3";
    int sent = 0;
    for (; sent < 1000 && deaf.state() == QTcpSocket::ConnectedState; ++sent) {
        deaf.write(frames);
        // Ends as well when the server hangs up, since the wait then fails. The outer loop sees
        // the closed state and stops.
        while (deaf.bytesToWrite() > 0 && deaf.waitForBytesWritten(longPatience())) {
        }
    }
    // More than 60 rounds are over 3.6 MB, so the client isn't dropped at the first delay. Fewer
    // than 1000 show that it is dropped in the end.
    EXPECT_GT(sent, 60);
    EXPECT_LT(sent, 1000);
}

TEST_F(Sockets, TheServerSpeaksTheOlderRevisionAndDropsWhoFallsSilent)
{
    const LocalServer server(beating(25'000, 60'000));
    RawClient older(server, "/socket.io/?EIO=3&transport=websocket");
    for (const char* frame : {"40/global-chat?x=1,", "2", "40/nope,", R"(42/global-chat,5["open-chatbox"])"})
        older.sendTextMessage(frame);
    // The opening and five answers. The query after the namespace is not repeated in its answer,
    // and the event's number 5 comes back with an empty list.
    ASSERT_TRUE(handleEventsUntil([&] { return older.heard.size() == 6; }));
    EXPECT_EQ(older.heard.mid(1),
              QStringList({"40", "40/global-chat,", "3", R"(44/nope,"Invalid namespace")", "43/global-chat,5[]"}));

    const LocalServer hasty(beating(20, 20));
    // This client answers no ping, so 20 ms after the first one its time is up.
    RawClient silent(hasty, "/socket.io/?EIO=4&transport=websocket");
    EXPECT_TRUE(handleEventsUntil([&] { return silent.isOver; }));
}

} // namespace
