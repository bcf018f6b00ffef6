/*
 * Lets DesktopDevice download from a small local server that can break off, ignore ranges, or send
 * a wrong status or body. A test sets the server's fields, starts a download and follows it with
 * awaitEnd(), which moves the clock by hand for the retries. It then compares the reported status,
 * the file on disk and the offsets the server was asked for. The expected size and digest are
 * those of the constant content, whatever the server sends.
 */
#include "boot/DesktopDevice.h"
#include "boot/DeviceId.h"
#include "platform/data/Bytes.h"
#include "platform/io/Files.h"
#include "support/Printers.h"
#include "support/Waiting.h"

#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Twenty bytes: the offsets and the sizes in the expected messages below are reckoned from this.
// Its letters are lower case, so toUpper() gives a file of equal size with another digest.
const QByteArray content = "0123456789abcdefghij";

// Serves one file, as badly as it is told to.
struct FlakyServer : QTcpServer {
    FlakyServer()
    {
        // Without a port the system picks a free one, which address() reads back.
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, [this] {
            QTcpSocket* socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, [this, socket] { serve(*socket); });
        });
    }

    void serve(QTcpSocket& socket)
    {
        // A request without a range matches nothing, and the empty capture turns into 0, the start
        // of the file.
        const int from = QRegularExpression(R"(bytes=(\d+)-)").match(socket.readAll()).captured(1).toInt();
        askedFrom << from;
        // A server that doesn't know ranges answers a resumed request with the whole body and the
        // plain status, so the client must not append it to what it has.
        const bool isRange = from > 0 && knowsRanges;
        const QByteArray rest = isRange ? body.mid(from) : body;
        // The length announces all that is left even if fewer bytes follow. With breaksAfter at 6
        // the first answer promises 20 bytes and sends 6, which the client sees as a broken
        // connection and not as a short file.
        socket.write(QString("HTTP/1.1 %1 -\r\nConnection: close\r\nContent-Length: %2\r\n\r\n")
                         .arg(isRange ? 206 : status)
                         .arg(rest.size())
                         .toLatin1() +
                     rest.left(breaksAfter));
        // Qt sends what is still waiting to be written before it closes.
        socket.disconnectFromHost();
    }

    QByteArray body = content;
    // 1000 is more than any body here, so by default nothing breaks off.
    int status = 200, breaksAfter = 1000;
    bool knowsRanges = true;
    QList<int> askedFrom;
};

class Downloads : public testing::Test {
protected:
    QString address() const { return QString("http://127.0.0.1:%1/a").arg(server.serverPort()); }
    QString start()
    {
        return device.hotDownload(address(), folder.path(), "a.swf", content.size(), bytes::sha256(content));
    }

    // Takes the same arguments as start(), so that a later start() concerns the same file.
    void fetchAhead()
    {
        device.fetchAhead(address(), folder.path(), "a.swf", content.size(), bytes::sha256(content));
        ASSERT_TRUE(awaitErrands());
    }

    // A download in "retry" waits for the clock, which doesn't move by itself here. It is pushed
    // on a second at a time until another state is reached.
    DownloadStatus awaitEnd()
    {
        while (awaitErrands() && device.apkDownloadStatus().state == "retry")
            Clock::instance().advance(1000);
        return device.apkDownloadStatus();
    }

    // Looks at the final name, so a partial download counts as missing.
    QByteArray onDisk() const
    {
        const Result<QByteArray> read = files::read(file);
        return read ? *read : "missing";
    }

    // The order matters: file and runtime are made from folder, and device refers to runtime, so
    // it has to be made last and destroyed first.
    QTemporaryDir folder;
    const QString file = folder.filePath("a.swf");
    FlakyServer server;
    Runtime runtime{{.dataFolder = folder.path()}, nullptr};
    DesktopDevice device{runtime};
};

TEST_F(Downloads, GoOnWhereTheConnectionBroke)
{
    server.breaksAfter = 6;
    EXPECT_EQ(start(), "ok");
    // A second start joins the running download; the offsets below show no additional request.
    EXPECT_EQ(start(), "running");
    ASSERT_TRUE(awaitErrands());
    EXPECT_EQ(device.apkDownloadStatus().saved, 6);
    EXPECT_EQ(onDisk(), "missing");

    const DownloadStatus status = awaitEnd();
    EXPECT_EQ(status.state, "done");
    // Six bytes per connection: 6, 12, 18 and, with the fourth, all 20.
    EXPECT_EQ(status.attempt, 4);
    EXPECT_THAT(server.askedFrom, ElementsAre(0, 6, 12, 18));
    EXPECT_EQ(onDisk(), content);
    EXPECT_EQ(device.sha256File(file), bytes::sha256(content));
}

TEST_F(Downloads, ACancelledOneRestsUntilItIsStartedAgain)
{
    server.breaksAfter = 12;
    start();
    ASSERT_TRUE(awaitErrands());
    device.apkDownloadCancel();
    // Time enough for a retry, had the cancelled download still been waiting for one.
    Clock::instance().advance(5000);
    EXPECT_EQ(awaitEnd().state, "cancelled");

    start();
    EXPECT_EQ(awaitEnd().state, "done");
    // The second start goes on at byte 12, so cancelling keeps the part already saved.
    EXPECT_THAT(server.askedFrom, ElementsAre(0, 12));
}

TEST_F(Downloads, WhatWasFetchedAheadIsThereAtOnce)
{
    fetchAhead();
    EXPECT_EQ(start(), "ok");
    // Read without waiting for any errand.
    EXPECT_EQ(device.apkDownloadStatus().state, "done");
    EXPECT_EQ(onDisk(), content);
}

TEST_F(Downloads, AFailureAheadOfTimeIsForgotten)
{
    server.status = 404;
    fetchAhead();
    server.status = 200;
    EXPECT_EQ(start(), "ok");
    EXPECT_EQ(awaitEnd().state, "done");
}

TEST_F(Downloads, UseWhatAnEarlierRunLeftOnlyIfItIsRight)
{
    // What is left over, whether the server knows ranges, and the offsets asked for. A part of
    // five bytes goes on at 5. If those bytes were wrong, the finished file fails its digest and
    // is fetched again from 0. A part longer than the file is of no use, a right file needs no
    // request, and a wrong one starts from 0.
    const std::tuple<const char*, QByteArray, bool, QList<int>> cases[]{
        {".part", "01234", true, {5}},          {".part", "01234", false, {5}}, {".part", "xxxxx", true, {5, 0}},
        {".part", content + "more", true, {0}}, {"", content, true, {}},        {"", content.toUpper(), true, {0}}};
    for (const auto& [suffix, left, knowsRanges, askedFrom] : cases) {
        SCOPED_TRACE(left.toStdString() + suffix);
        // The file finished in the previous case would otherwise satisfy this one without a
        // request.
        QFile::remove(file);
        files::write(file + suffix, left);
        server.knowsRanges = knowsRanges;
        start();
        EXPECT_EQ(awaitEnd().state, "done");
        EXPECT_EQ(onDisk(), content);
        EXPECT_EQ(std::exchange(server.askedFrom, {}), askedFrom);
    }
}

TEST_F(Downloads, NothingButTheRightFileGetsTheName)
{
    // Status, body, message and number of tries. The server announces each body's true length, so
    // "0123" is a complete answer of wrong size and isn't retried. Neither is a 404, while a 503
    // is tried three times.
    const std::tuple<int, QByteArray, QString, int> cases[]{{200, content.toUpper(), "sha256 tidak cocok", 1},
                                                            {200, "0123", "ukuran 4 != 20", 1},
                                                            {200, content + "!", "ukuran 21 != 20", 1},
                                                            {404, content, "HTTP status 404", 1},
                                                            {503, content, "HTTP status 503", 3}};
    for (const auto& [httpStatus, body, message, tries] : cases) {
        server.status = httpStatus;
        server.body = body;
        start();
        const DownloadStatus status = awaitEnd();
        EXPECT_EQ(status.state, "error");
        EXPECT_EQ(status.message, message);
        EXPECT_EQ(status.attempt, tries);
        // The partial file must be gone too, not just the final name left free.
        EXPECT_TRUE(QDir(folder.path()).isEmpty()) << qPrintable(message);
    }
}

TEST_F(Downloads, ComeFromTheWebAndStayInTheirFolder)
{
    const QString digest = bytes::sha256(content);
    // Size and digest are right in each call, so the refusal must come from where the file would
    // come from or go to.
    EXPECT_FALSE(DeviceANE::isStarted(device.hotDownload("file://" + file, folder.path(), "b.swf", 20, digest)));
    EXPECT_FALSE(DeviceANE::isStarted(device.hotDownload("http://localhost/", folder.path(), "../b.swf", 20, digest)));
    EXPECT_FALSE(DeviceANE::isStarted(device.apkDownload("http://localhost/", "b.apk", 20, digest)));
}

TEST_F(Downloads, TheDeviceKeepsItsIdWhenTheStorageIsWiped)
{
    const QString id = device.getAndroidId();
    files::removeTree(runtime.settings.storageFolder());
    // nextRun has the same settings and finds the id although storage was removed. Another data
    // folder on the same machine gives another id, so the machine alone doesn't determine it.
    Runtime nextRun(runtime.settings, nullptr), otherDevice({.dataFolder = folder.filePath("other")}, nullptr);
    EXPECT_EQ(deviceId(nextRun), id);
    EXPECT_NE(deviceId(otherDevice), id);
}

} // namespace
