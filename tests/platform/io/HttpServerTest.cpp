#include "platform/io/HttpServer.h"

#include "support/Printers.h"
#include "support/Waiting.h"

#include <QTcpSocket>
#include <gmock/gmock.h>

#include <list>

namespace {

// Answers with what it was asked, as "METHOD path body", at once or when it is told to.
class Answering : public testing::Test {
protected:
    static HttpAnswer answerTo(const HttpQuestion& question)
    {
        return {.body = question.method + ' ' + question.address + ' ' + question.body};
    }

    void hear(const HttpQuestion& question, const HttpServer::Asker& asker)
    {
        ++heard;
        if (question.address.startsWith("/later"))
            waiting.emplace_back(answerTo(question), asker);
        else if (question.address == "/large")
            asker.answer({.body = QByteArray(20'000'000, 'x')});
        else
            asker.answer(answerTo(question));
    }

    QTcpSocket& connectTo(HttpServer& server, const QByteArray& words = {})
    {
        if (ports.count(&server) == 0)
            ports[&server] = *server.open();
        QTcpSocket& socket = sockets.emplace_back();
        socket.connectToHost("127.0.0.1", ports[&server]);
        socket.write(words);
        EXPECT_TRUE(socket.waitForConnected());
        return socket;
    }

    // All that the server says until it hangs up.
    QByteArray conversation(const QByteArray& words)
    {
        QTcpSocket& socket = connectTo(server, words);
        EXPECT_TRUE(handleEventsUntil([&] { return socket.state() == QTcpSocket::UnconnectedState; }));
        return socket.readAll();
    }

    static bool isOpen(const QTcpSocket& socket) { return socket.state() == QTcpSocket::ConnectedState; }

    const HttpServer::Handler handler = [this](const auto& question, const auto& asker) { hear(question, asker); };
    int heard = 0;
    std::list<std::pair<HttpAnswer, HttpServer::Asker>> waiting;
    std::list<QTcpSocket> sockets;
    std::map<HttpServer*, quint16> ports;
    HttpServer server{handler};
};

TEST_F(Answering, RequestsThatComeTogetherAreAnsweredInTheirOrder)
{
    QTcpSocket& socket = connectTo(server, "GET /later HTTP/1.1\r\n\r\n"
                                           "POST /b HTTP/1.1\r\nContent-Length: 4\r\n\r\nreed"
                                           "HEAD /c HTTP/1.1\r\n\r\n"
                                           "GET /d HTTP/1.1\r\nConnection: close\r\n\r\n"
                                           "GET /never HTTP/1.1\r\n\r\n");
    ASSERT_TRUE(handleEventsUntil([&] { return waiting.size() == 1; }));
    EXPECT_EQ(heard, 1);
    waiting.front().second.answer(waiting.front().first);
    EXPECT_EQ(heard, 1) << "who answers may be in the middle of something";
    EXPECT_TRUE(handleEventsUntil([&] { return !isOpen(socket); }));

    QByteArray expected;
    for (const QByteArray answer : {"GET /later ", "POST /b reed", "HEAD /c ", "GET /d "}) {
        HttpAnswer whole{.body = answer};
        if (answer.startsWith("GET /d"))
            whole.moreHeaders = "Connection: close\r\n";
        expected += whole.head() + (answer.startsWith("HEAD") ? "" : answer);
    }
    EXPECT_EQ(socket.readAll().toStdString(), expected.toStdString());
    EXPECT_EQ(heard, 4);
}

TEST_F(Answering, ABodyMayComeInAnyWay)
{
    const QByteArray last = "\r\nConnection: close\r\n";
    EXPECT_TRUE(conversation("POST / HTTP/1.1\r\nTransfer-Encoding: chunked" + last +
                             "\r\n4\r\nreed\r\n6;soft=1\r\n grass\r\n0\r\n\r\n")
                    .endsWith("POST / reed grass"));
    EXPECT_TRUE(conversation("GET / HTTP/1.0\r\n\r\n").endsWith("GET / "));

    QTcpSocket& careful =
        connectTo(server, "POST / HTTP/1.1\r\nExpect: 100-continue\r\nContent-Length: 4" + last + "\r\n");
    ASSERT_TRUE(handleEventsUntil([&] { return careful.bytesAvailable() > 0; }));
    EXPECT_EQ(careful.readAll(), "HTTP/1.1 100 Continue\r\n\r\n");
    for (const char letter : QByteArray("reed")) {
        careful.write(&letter, 1);
        careful.flush();
        handleEventsUntil([] { return false; }, 5);
    }
    EXPECT_TRUE(handleEventsUntil([&] { return !isOpen(careful); }));
    EXPECT_TRUE(careful.readAll().endsWith("POST / reed"));
}

TEST_F(Answering, WhatIsNoRequestIsTurnedAway)
{
    const QByteArray post = "POST / HTTP/1.1\r\n";
    const std::pair<QByteArray, int> cases[] = {
        {"reeds\r\n\r\n", 400},
        {post + "Content-Length: 4\r\nTransfer-Encoding: chunked\r\n\r\n", 400},
        {post + "Content-Length: 4\r\nContent-Length: 5\r\n\r\nreeds", 400},
        {post + "Content-Length: -4\r\n\r\n", 400},
        {post + "Transfer-Encoding: chunked\r\n\r\nreeds\r\n", 400},
        {post + "Content-Length: 1048577\r\n\r\n", 413},
        {post + "Transfer-Encoding: chunked\r\n\r\n100001\r\n", 413},
        {post + "A: " + QByteArray(100'000, 'x'), 431},
        {"GET / HTTP/1.1\r\nUpgrade: websocket\r\nContent-Length: 4\r\n\r\nreed", 400},
    };
    for (const auto& [words, status] : cases)
        EXPECT_EQ(conversation(words).split(' ').value(1).toInt(), status) << words.left(100).toStdString();
    EXPECT_EQ(heard, 0);
}

TEST_F(Answering, WhoDoesNotTakeAnswersIsNotHeardAnyMore)
{
    constexpr int requests = 8000;
    QTcpSocket& socket = connectTo(server);
    socket.setReadBufferSize(1);
    for (int count = 0; count < requests; ++count)
        socket.write("POST /" + QByteArray(2000, 'a') + " HTTP/1.1\r\nContent-Length: 4\r\n\r\nreed");
    int before = -1;
    handleEventsUntil([&] { return std::exchange(before, heard) == heard && heard > 0; }, 2'000);
    EXPECT_LT(heard, requests);

    // Read after all, none is missing.
    socket.setReadBufferSize(0);
    qint64 answers = 0;
    EXPECT_TRUE(handleEventsUntil([&] { return (answers += socket.readAll().count(" reed")) == requests; }));
    EXPECT_EQ(heard, requests);
}

TEST_F(Answering, PatienceEnds)
{
    constexpr int soon = 200;
    const QByteArray whole = "GET / HTTP/1.1\r\n\r\n", begun = "GET / HTTP/1.1\r\nA: ";

    HttpServer impatient(handler, {.request = soon});
    QTcpSocket &idle = connectTo(impatient, whole), &slow = connectTo(impatient, begun);
    EXPECT_TRUE(handleEventsUntil([&] {
        slow.write("x"); // a byte now and then doesn't help
        return !isOpen(slow);
    }));
    EXPECT_TRUE(slow.readAll().startsWith("HTTP/1.1 408 "));
    EXPECT_TRUE(isOpen(idle));

    HttpServer sleepy(handler, {.idle = soon});
    QTcpSocket &silent = connectTo(sleepy), &satisfied = connectTo(sleepy, whole),
               &waitingForUs = connectTo(sleepy, "GET /later HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(handleEventsUntil([&] { return !isOpen(silent) && !isOpen(satisfied); }));
    EXPECT_TRUE(isOpen(waitingForUs));

    HttpServer eager(handler, {.answer = soon});
    QTcpSocket& stubborn = connectTo(eager, "GET /large HTTP/1.1\r\n\r\n");
    stubborn.setReadBufferSize(1);
    EXPECT_TRUE(handleEventsUntil([&] {
        stubborn.write("x");
        return !isOpen(stubborn);
    }));
}

TEST_F(Answering, ANewcomerTakesThePlaceOfWhoIsIdle)
{
    HttpServer small(handler, {.connections = 3});
    QTcpSocket& served = connectTo(small, "GET /later HTTP/1.1\r\n\r\n");
    ASSERT_TRUE(handleEventsUntil([&] { return waiting.size() == 1; }));
    QTcpSocket &begun = connectTo(small, "GET"), &idle = connectTo(small);
    for (int count = 0; count < 20; ++count) {
        QTcpSocket& newcomer = connectTo(small, "GET / HTTP/1.1\r\n\r\n");
        EXPECT_TRUE(handleEventsUntil([&] { return newcomer.bytesAvailable() > 0; }));
    }
    EXPECT_TRUE(handleEventsUntil([&] { return !isOpen(begun) && !isOpen(idle); }));
    waiting.front().second.answer({});
    EXPECT_TRUE(handleEventsUntil([&] { return served.bytesAvailable() > 0; }));
}

} // namespace
