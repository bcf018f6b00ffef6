#include "platform/io/HttpClient.h"

#include "platform/data/Bytes.h"
#include "platform/time/Clock.h"
#include "support/Printers.h"
#include "support/Waiting.h"

#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>
#include <csignal>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// Talks to a peer that answers each path with the bytes it was given and hangs up; other paths get no answer. So does a
// neighbour, on another host.
class HttpClient : public testing::Test {
protected:
    HttpClient()
    {
        listen(peer, "127.0.0.1");
        listen(neighbour, "127.0.0.2");
    }
    ~HttpClient() override { cancelAllHttp(); }

    void listen(QTcpServer& server, const QString& host)
    {
        server.listen(QHostAddress(host));
        QObject::connect(&server, &QTcpServer::newConnection, [this, &server] {
            QTcpSocket* socket = server.nextPendingConnection();
            QObject::connect(socket, &QTcpSocket::readyRead, [this, socket] { onRequest(*socket); });
        });
    }

    void onRequest(QTcpSocket& socket)
    {
        const QByteArray request = socket.readAll();
        heard += request;
        if (const QByteArray path = request.split(' ').value(1); answers.contains(path)) {
            socket.write("HTTP/1.1 " + answers[path]);
            socket.disconnectFromHost();
        }
    }

    static QByteArray whole(const QByteArray& head, const QByteArray& body)
    {
        return head + "\r\nConnection: close\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" + body;
    }

    QUrl at(const QString& path) const { return QString("http://127.0.0.1:%1").arg(peer.serverPort()) + path; }

    static HttpResponse fetch(HttpRequest request)
    {
        std::optional<HttpResponse> response;
        sendHttp(std::move(request), [&](const HttpResponse& given) {
            EXPECT_GT(Clock::instance().errandsUnderWay(), 0);
            response = given;
        });
        EXPECT_FALSE(response);
        EXPECT_TRUE(handleEventsUntil([&] { return response.has_value(); }));
        return response.value_or(HttpResponse());
    }

    QHash<QByteArray, QByteArray> answers = {{"/plain", whole("200 OK", "hello")}};
    QByteArray heard;
    QTcpServer peer, neighbour;
};

} // namespace

TEST_F(HttpClient, TellsWholeAnswersFromBrokenOnes)
{
    const QString twoMembers = "1f8b08000000000002032b29cf570000a2c1ac4d04000000" // as gzip writes them
                               "1f8b0800000000000203cb4dcd4d4a2d2a0600ffd2a04507000000";
    const struct {
        QByteArray answer;
        int status;
        QByteArray body;
    } cases[] = {
        {whole("200 OK\r\nContent-Encoding: deflate", bytes::deflate("packed")), 200, "packed"},
        {whole("200 OK\r\nContent-Encoding: deflate", bytes::deflate("bare").mid(2).chopped(4)), 200, "bare"},
        {whole("200 OK\r\nContent-Encoding: GZIP,deflate", bytes::deflate(bytes::fromHex(twoMembers))), 200,
         "two members"},
        {whole("200 OK\r\nContent-Encoding: gzip", bytes::fromHex(twoMembers)), 200, "two members"},
        {whole("200 OK\r\nContent-Encoding: gzip", bytes::fromHex(twoMembers).chopped(9)), 0, ""},
        {whole("200 OK\r\nContent-Encoding: UTF-8", "as it is"), 200, "as it is"},
        {"200 OK\nContent-Length: 4\n\nbare", 200, "bare"},
        {whole("302 Found\r\nLocation: /plain", ""), 200, "hello"},
        {whole("400 Bad", "why"), 400, "why"},
        {whole("401 Who", "why"), 401, "why"},
        {whole("503 Busy", "why"), 503, "why"},
        {whole("200 OK", "cut short").chopped(3), 0, ""},
        {whole("302 Found\r\nLocation: file:///etc/passwd", ""), 0, ""},
    };
    for (const auto& [answer, status, body] : cases) {
        SCOPED_TRACE(answer.toStdString());
        answers["/case"] = answer;
        const HttpResponse response = fetch({.url = at("/case")});
        EXPECT_EQ(response.status, status);
        EXPECT_EQ(response.body.toStdString(), body.toStdString());
        EXPECT_EQ(response.ok(), status == 200);
        EXPECT_EQ(response.mayPass(), status == 0 || status == 503);
        EXPECT_EQ(Clock::instance().errandsUnderWay(), 0);
    }
    EXPECT_FALSE(fetch({.url = at("/silent"), .idleTimeout = 20}).ok());
    EXPECT_TRUE(fetch({.url = at("/plain"), .idleTimeout = 0}).ok());
    EXPECT_FALSE(fetch({.url = QUrl::fromLocalFile(QCoreApplication::applicationFilePath())}).ok());
}

TEST_F(HttpClient, AnAnswerThatNeverEndsIsGivenUp)
{
    const struct {
        QByteArray status, piece;
        int deadline;
        const char* error;
        bool isDownload = false;
    } cases[]{{"200 OK", "x", 100, "The server did not answer in time."},
              {"200 OK", QByteArray(64 << 10, 'x'), 100, "The server did not answer in time.", true},
              {"200 OK", "x", 0, "The server did not answer in time.", true},
              {"200 OK", QByteArray(1 << 20, 'x'), 0, "The server's answer is too large."},
              {"200 OK\r\nTransfer-Encoding: chunked", ("64\r\n" + QByteArray(100, 'x') + "\r\n").repeated(1000), 0,
               "The server's answer is too large."},
              {"500 Sorry", QByteArray(1 << 20, 'x'), 0, "The server's answer is too large."}};
    for (const auto& each : cases) {
        QTcpServer endless;
        endless.listen(QHostAddress::LocalHost);
        QObject::connect(&endless, &QTcpServer::newConnection, [&] {
            QTcpSocket* socket = endless.nextPendingConnection();
            socket->write("HTTP/1.1 " + each.status + "\r\n\r\n");
            auto* drip = new QTimer(socket);
            drip->callOnTimeout(socket, [&each, socket] {
                if (socket->state() == QTcpSocket::ConnectedState && socket->bytesToWrite() == 0)
                    socket->write(each.piece);
            });
            drip->start(1);
        });
        const QUrl address = QString("http://127.0.0.1:%1").arg(endless.serverPort());
        HttpRequest request{.url = address, .deadline = each.deadline, .largestBody = 2 << 20};
        if (each.isDownload) {
            request.onData = [](int, const QByteArray&) {};
            request.idleTimeout = 500;
        }
        EXPECT_EQ(fetch(request).error, each.error);
        EXPECT_EQ(Clock::instance().errandsUnderWay(), 0);
    }

    answers["/packed"] = whole("200 OK\r\nContent-Encoding: deflate", bytes::deflate(QByteArray(3 << 20, 'x')));
    EXPECT_TRUE(fetch({.url = at("/packed"), .largestBody = 2 << 20}).isEndless) << "it counts as it is unpacked";
}

class EachMethod : public HttpClient, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Methods, EachMethod, testing::Values("GET", "POST"));

// However much it may have.
TEST_P(EachMethod, LittleOfAnAnswerIsTakenWhileTheGameIsBusy)
{
    constexpr qint64 vast = 200 << 20;
    std::atomic<qint64> written = 0;
    std::atomic<quint16> port = 0;
    const std::unique_ptr<QThread> flood(QThread::create([&] {
        QTcpServer server;
        server.listen(QHostAddress::LocalHost);
        port = server.serverPort();
        if (!server.waitForNewConnection(longPatience()))
            return;
        const std::unique_ptr<QTcpSocket> socket(server.nextPendingConnection());
        socket->write("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n");
        const QByteArray chunk = "10000\r\n" + QByteArray(0x10000, 'x') + "\r\n";
        while (written < vast && socket->write(chunk) > 0 &&
               (socket->bytesToWrite() == 0 || socket->waitForBytesWritten(1'000)))
            written += chunk.size();
    }));
    flood->start();
    while (port == 0)
        QThread::msleep(1);
    std::optional<HttpResponse> response;
    sendHttp({.url = QString("http://127.0.0.1:%1").arg(port), .method = GetParam()},
             [&](const HttpResponse& given) { response = given; });
    EXPECT_TRUE(handleEventsUntil([&] { return written > 0; }));
    flood->wait();
    EXPECT_LT(written, 20 << 20);
    EXPECT_TRUE(handleEventsUntil([&] { return response.has_value(); }));
    EXPECT_FALSE(response->ok());
}

// Whether the answer is there before the request has left is a race, hence the rounds.
TEST_F(HttpClient, AHastyAnswerThatIsCutShortIsNotWhole)
{
    QTcpServer hasty;
    hasty.listen(QHostAddress::LocalHost);
    QObject::connect(&hasty, &QTcpServer::newConnection, [&] {
        QTcpSocket* socket = hasty.nextPendingConnection();
        socket->write("HTTP/1.1 " + whole("200 OK", "cut short").chopped(3));
        socket->flush();
        QObject::connect(socket, &QTcpSocket::readyRead, socket, &QTcpSocket::disconnectFromHost);
    });
    const QUrl address = QString("http://127.0.0.1:%1").arg(hasty.serverPort());
    for (int round = 0; round < 1000; ++round)
        ASSERT_EQ(fetch({.url = address}).status, 0) << "round " << round;
}

TEST_F(HttpClient, ABodyIsSentAgainOnlyWhereTheServerAsksForIt)
{
    const struct {
        QByteArray answer;
        int status, sent;
    } cases[] = {
        {"", 0, 1},
        {"200 OK\r\nContent-Le", 0, 1},
        {whole("200 OK", "cut short").chopped(3), 0, 1},
        {whole("307 Temporary Redirect\r\nLocation: /plain", ""), 200, 2},
        {whole("307 Temporary Redirect\r\nLocation: /mute", ""), 0, 2},
    };
    answers["/mute"] = "";
    for (const auto& [answer, status, sent] : cases) {
        SCOPED_TRACE(answer.toStdString());
        answers["/case"] = answer;
        heard.clear();
        const HttpResponse response = fetch({.url = at("/case"), .method = "POST", .body = "buy one"});
        EXPECT_EQ(response.status, status);
        EXPECT_EQ(response.ok(), status == 200);
        EXPECT_EQ(heard.count("buy one"), sent);
    }
}

// As on a dead line, the peer takes nothing until the client has long given up.
TEST_F(HttpClient, WhatWasGivenUpDoesNotArriveLater)
{
    QTcpServer deaf;
    deaf.listen(QHostAddress::LocalHost);
    deaf.pauseAccepting();
    const QUrl address = QString("http://127.0.0.1:%1").arg(deaf.serverPort());
    EXPECT_FALSE(fetch({.url = address, .method = "POST", .body = QByteArray(64 << 20, 'x'), .idleTimeout = 300}).ok());

    const int socket = accept(int(deaf.socketDescriptor()), nullptr, nullptr);
    ASSERT_GE(socket, 0);
    char bytes[1 << 16];
    ssize_t count = 0;
    while ((count = recv(socket, bytes, sizeof bytes, 0)) > 0) {
    }
    EXPECT_EQ(count, -1) << "the connection ended as if all had been said";
    EXPECT_EQ(errno, ECONNRESET);
    close(socket);
}

// A peer that keeps its connections open, as servers do.
class KeptConnection : public HttpClient {
protected:
    KeptConnection()
    {
        server.listen(QHostAddress::LocalHost);
        QObject::connect(&server, &QTcpServer::newConnection, [this] {
            QTcpSocket* socket = server.nextPendingConnection();
            QObject::connect(socket, &QTcpSocket::disconnected, socket, &QTcpSocket::deleteLater);
            QObject::connect(socket, &QTcpSocket::readyRead, [this, socket, number = ++connections] {
                ++requests;
                const bool isMoved = socket->readAll().startsWith("POST /moved ");
                if (number <= dead)
                    return socket->abort();
                socket->write(isMoved ? "HTTP/1.1 307 Temporary Redirect\r\nLocation: /\r\nContent-Length: 0\r\n\r\n"
                                      : "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
                if (isMoved)
                    dead = number;
            });
        });
    }

    QUrl address() const { return QString("http://127.0.0.1:%1").arg(server.serverPort()); }
    HttpResponse ask() { return fetch({.url = address(), .method = "POST", .body = "how?", .mayArriveTwice = true}); }
    HttpResponse buy() { return buyAt("/"); }
    HttpResponse buyAt(const QString& path)
    {
        return fetch({.url = address().resolved(path), .method = "POST", .body = "one"});
    }

    // As many pictures leave behind.
    void leaveConnections(int count)
    {
        int answers = 0;
        for (int each = 0; each < count; ++each)
            sendHttp({.url = address()}, [&](auto&) { ++answers; });
        ASSERT_TRUE(handleEventsUntil([&] { return answers == count; }));
    }

    QTcpServer server;
    int connections = 0, requests = 0;
    int dead = 0; // of the connections: the oldest end when they have heard something
};

TEST_F(KeptConnection, ServesOnUntilItHasLongBeenIdle)
{
    for (int count = 0; count < 3; ++count)
        EXPECT_EQ(ask().body, "ok");
    EXPECT_EQ(connections, 1);
    Clock::instance().sleepThrough(60'000);
    EXPECT_EQ(ask().body, "ok");
    EXPECT_EQ(connections, 2);
}

// A page of icons is followed by a few questions, and by the next page.
TEST_F(KeptConnection, IsOneOfAsManyAsWereNeededAtOnce)
{
    constexpr int many = 10;
    leaveConnections(many);
    for (int count = 0; count < many; ++count)
        EXPECT_TRUE(ask().ok());
    leaveConnections(many);
    EXPECT_LE(connections, many);
}

// The server may have acted on what it heard.
TEST_F(KeptConnection, ThatProvesDeadMayHaveTakenAQuestionButNoPurchase)
{
    EXPECT_EQ(buyAt("/moved").error, "The connection broke.")
        << "the server has sent it to a connection that had served";
    EXPECT_EQ(requests, 2);

    constexpr int many = 10;
    leaveConnections(many);
    dead = connections;
    EXPECT_EQ(ask().body, "ok");
    EXPECT_EQ(requests, many + 4);
    buy();
    EXPECT_EQ(requests, many + 5);
}

// Some servers give it up after five seconds, and some sooner.
TEST_F(KeptConnection, TakesNoPurchaseOnceItIsIdle)
{
    EXPECT_TRUE(buy().ok());
    dead = connections;
    EXPECT_FALSE(handleEventsUntil([] { return false; }, 2'000));
    EXPECT_EQ(buy().body, "ok");
}

// Over TLS every server says something before it hangs up; here it is a line that some send.
TEST_F(KeptConnection, OnWhichTheServerHungUpTakesNoRequest)
{
    constexpr int many = 10;
    for (const bool isPurchase : {false, true}) {
        leaveConnections(many);
        for (auto* socket : server.findChildren<QTcpSocket*>()) {
            socket->write("HTTP/1.1 408 Request Timeout\r\nConnection: close\r\nContent-Length: 0\r\n\r\n");
            socket->disconnectFromHost();
        }
        EXPECT_FALSE(handleEventsUntil([] { return false; }, 100));
        EXPECT_EQ((isPurchase ? buy() : ask()).body, "ok");
    }
    EXPECT_EQ(requests, 2 * (many + 1));
}

// Nothing but curl has used the network yet.
TEST(BrokenLine, DoesNotEndTheGame)
{
    bool isOver = false;
    sendHttp({.url = QUrl("http://127.0.0.1:1")}, [&](const HttpResponse&) { isOver = true; });
    ASSERT_TRUE(handleEventsUntil([&] { return isOver; }));
    std::raise(SIGPIPE);
}

TEST_F(HttpClient, SendsHeadersAndBodyPastAnyProxy)
{
    qputenv("http_proxy", "http://127.0.0.1:1");
    sendHttp({.url = at("/silent"), .method = "POST", .headers = {{"Agent", "Test 1"}}, .body = "{}"}, {});
    EXPECT_TRUE(handleEventsUntil([&] { return heard.endsWith("\r\n\r\n{}"); }));
    EXPECT_TRUE(heard.startsWith("POST /silent "));
    EXPECT_TRUE(heard.toLower().contains("\r\nagent: test 1\r\n")); // newer Qts write all names in small letters
    qunsetenv("http_proxy");
}

TEST_F(HttpClient, SilentCallsHoldUpNobodyAndCancelledOnesCallNobody)
{
    std::vector<HttpCall> calls;
    for (int count = 0; count < 20; ++count)
        calls.push_back(sendHttp({.url = at("/silent"), .idleTimeout = 0}, [](const auto&) { ADD_FAILURE(); }));
    EXPECT_EQ(fetch({.url = at("/plain")}).body, "hello");
    calls[0].cancel();
    EXPECT_EQ(Clock::instance().errandsUnderWay(), 19);
    cancelAllHttp();
    EXPECT_EQ(Clock::instance().errandsUnderWay(), 0);
    EXPECT_TRUE(fetch({.url = at("/plain")}).ok());
}

TEST_F(HttpClient, HandsOverPiecesAndMayBeCancelledFromInside)
{
    const QByteArray big(1 << 20, 'x');
    answers["/big"] = whole("200 OK", big);
    QByteArray pieces;
    qint64 progress = 0;
    const HttpResponse response = fetch({.url = at("/big"),
                                         .largestBody = 64 << 10,
                                         .onProgress = [&](qint64 received, qint64) { progress = received; },
                                         .onData = [&](int, const QByteArray& piece) { pieces += piece; }});
    EXPECT_TRUE(response.ok() && response.body.isEmpty() && pieces == big);
    EXPECT_EQ(progress, big.size());

    HttpCall call;
    call = sendHttp({.url = at("/big"), .onData = [&](auto&&...) { call.cancel(); }}, [](auto&) { ADD_FAILURE(); });
    EXPECT_TRUE(handleEventsUntil([] { return Clock::instance().errandsUnderWay() == 0; }));
}

TEST_F(HttpClient, APlainBodyFollowsNoRedirectToAnotherHost)
{
    const QByteArray elsewhere = "http://127.0.0.2:" + QByteArray::number(neighbour.serverPort());
    answers["/away"] = whole("307 Temporary Redirect\r\nLocation: " + elsewhere + "/plain", "");
    EXPECT_FALSE(fetch({.url = at("/away"), .method = "POST", .body = "password"}).ok());
    EXPECT_FALSE(heard.contains("/plain"));
    EXPECT_TRUE(fetch({.url = at("/away")}).ok());
}

TEST(Addresses, OnlyHttpsAndThisMachineAreSafeForSecrets)
{
    for (const char* address : {"https://moor.example", "http://localhost:8080", "http://127.0.0.1", "http://[::1]"})
        EXPECT_TRUE(isSafeForSecrets(QUrl(address))) << address;
    for (const char* address : {"http://moor.example", "http://localhost.example", "http://127.0.0.1@moor.example",
                                "ftp://localhost", "moor.example", "https:"})
        EXPECT_FALSE(isSafeForSecrets(QUrl(address))) << address;
}
