// Requests that the game would never send.
#include "server/ServerTest.h"
#include "support/Processes.h"
#include "support/Waiting.h"

#include <QTcpSocket>

#include <list>

#include <sys/resource.h>

namespace {

// Writes raw bytes to a socket, for headers and lengths that an ordinary client wouldn't send.
class ServerGate : public ServerTest {
protected:
    // Of the answer to bytes sent as they are.
    int statusAfter(const QByteArray& request)
    {
        QTcpSocket socket;
        socket.connectToHost("127.0.0.1", quint16(QUrl(server.url()).port()));
        socket.write(request);
        handleEventsUntil([&] { return socket.canReadLine(); });
        // The second word of the status line: "HTTP/1.1 403 Forbidden" gives 403.
        return socket.readLine().split(' ').value(1).toInt();
    }

    const QByteArray ownHost = QUrl(server.url()).authority().toLatin1();
};

TEST_F(ServerGate, OnlyThisMachinesOwnRequestsAreServed)
{
    // A call that leaves a trace, one more tp. A refusal must therefore show in the character as
    // well as in the status.
    const QByteArray body = remoteCall({}, "CharacterService.addItems", {1, sessionKey, "tp_1"}).body;
    // A host may not merely begin with the local address, and an origin has to match in its port,
    // too. "null" is refused, as is a request without any Host.
    const std::pair<QByteArray, int> cases[] = {
        {"Host: " + ownHost, 200},
        {"Host: localhost", 200},
        {"Host: " + ownHost + "\r\nOrigin: http://" + ownHost, 200},
        {"Host: moor.example", 403},
        {"Host: 127.0.0.1.moor.example", 403},
        {"Host: moor.example\r\nOrigin: http://moor.example", 403},
        {"Host: " + ownHost + "\r\nOrigin: http://moor.example", 403},
        {"Host: " + ownHost + "\r\nOrigin: http://127.0.0.1:1", 403},
        {"Host: " + ownHost + "\r\nOrigin: null", 403},
        {"Accept: */*", 403},
    };
    for (const auto& [headers, status] : cases) {
        const int before = server.character()["tp"].toInt();
        const QByteArray length = QByteArray::number(body.size());
        EXPECT_EQ(statusAfter("POST /amf HTTP/1.1\r\n" + headers + "\r\nContent-Length: " + length + "\r\n\r\n" + body),
                  status)
            << headers.toStdString();
        EXPECT_EQ(server.character()["tp"].toInt() - before, status == 200 ? 1 : 0);
    }
}

// None of these is ever sent to its end.
TEST_F(ServerGate, ALargeRequestIsRefusedWhileItArrives)
{
    const QByteArray head = "POST /amf HTTP/1.1\r\nHost: " + ownHost + "\r\n";
    // Both ways announce 30,000,000 bytes, the chunk in hexadecimal, but only 2,000,000 follow. An
    // answer that waited for the end would never come.
    for (const char* way : {"Content-Length: 30000000\r\n\r\n", "Transfer-Encoding: chunked\r\n\r\n1C9C380\r\n"})
        EXPECT_EQ(statusAfter(head + way + QByteArray(2'000'000, 'x')), 413) << way;
}

TEST_F(ServerGate, EachRequestOfAConnectionIsMeasuredAlone)
{
    // Together the four come to 2,400,000 characters, though each is acceptable alone; a count
    // that ran on over the connection would refuse a later one.
    for (int count = 0; count < 4; ++count)
        EXPECT_EQ(play("CharacterService.getInfo", {1, QString(600'000, u'x')})["status"], 1);
}

TEST(ServerCrowd, ACrowdThatSaysNothingShutsNobodyOut)
{
    // Sets the soft limit on open files, capped at the hard one, which can't be exceeded.
    const auto mayOpen = [](rlim_t files) {
        rlimit limit{};
        getrlimit(RLIMIT_NOFILE, &limit);
        limit.rlim_cur = std::min(files, limit.rlim_max);
        setrlimit(RLIMIT_NOFILE, &limit);
    };
    const QTemporaryDir data;
    // A child process inherits the limit, so it has to be lowered before the program starts and
    // raised afterwards for the test's own 1,100 sockets.
    mayOpen(1024); // as usual; the crowd has more
    const ServerProgram program(data.path());
    mayOpen(4096);

    // A list, because sockets can be neither copied nor moved, as a growing vector would require.
    std::list<QTcpSocket> crowd;
    for (int count = 0; count < 1'100; ++count) {
        crowd.emplace_back().connectToHost("127.0.0.1", quint16(QUrl(program.url).port()));
        ASSERT_TRUE(crowd.back().waitForConnected());
    }
    EXPECT_TRUE(fetch({.url = program.url + "/go/terms"}).ok());
}

} // namespace
