/*
 * Ends TLS in front of a plain local server and passes the bytes on, on a thread of its own. For
 * each guest a Gate sets up a chain of four sockets (guest, pipe, tls, host), and carry() links
 * neighbours in both directions, so that a hang-up at one end travels to the other behind the last
 * bytes. The isIdle property of the tls socket, which carry() keeps up to date, tells hangUp() and
 * the patience timer which connections they may end.
 */
#include "support/TlsDoor.h"

#include "support/Certificate.h"

#include <QDeadlineTimer>
#include <QEventLoop>
#include <QSslCertificate>
#include <QSslSocket>
#include <QTcpServer>
#include <QTemporaryFile>
#include <QThread>
#include <QTimer>
#include <QUrl>

#include <functional>
#include <queue>

#include <sys/socket.h>

namespace {

// A property that was never set reads as false, so a connection still waiting for its first reply
// doesn't count as idle.
constexpr char isIdle[] = "isIdle"; // whose request has been answered

// Takes to the one end what comes from the other, and at last that nothing more comes. Each packet is under way for
// `delay` milliseconds; none leaves before `departure`, and none overtakes another.
void carry(QTcpSocket* from, QTcpSocket* to, int delay = 0, QDeadlineTimer departure = {})
{
    const auto underWay = std::make_shared<std::queue<std::function<void()>>>();
    const auto send = [=](const std::function<void()>& arrive) {
        underWay->push(arrive);
        // Timers that end close together may fire in another order than they were started. So each
        // delivers the oldest packet in the queue, not the one it was started for.
        QTimer::singleShot(int(departure.remainingTime()) + delay, to, [underWay] {
            underWay->front()();
            underWay->pop();
        });
    };
    const auto sendBytes = [=] {
        // The call at a disconnect often finds nothing to read. It must not mark the socket as
        // busy then.
        if (from->bytesAvailable() == 0)
            return;
        from->setProperty(isIdle, false);
        send([to, bytes = from->readAll()] {
            if (bytes.startsWith("HTTP/1.1 "))
                to->setProperty(isIdle, !bytes.startsWith("HTTP/1.1 101")); // which makes it a WebSocket
            to->write(bytes);
        });
    };
    QObject::connect(from, &QTcpSocket::readyRead, to, sendBytes);
    QObject::connect(from, &QTcpSocket::stateChanged, to, [=](QTcpSocket::SocketState state) {
        if (state != QTcpSocket::UnconnectedState)
            return;
        // Bytes still unread go first, and the goodbye queues up behind them, so it can't cut them
        // off.
        sendBytes();
        send([to] { to->disconnectFromHost(); });
    });
}

// A guest's packets go through a pipe, where they take their time, to the end that speaks TLS, and from there in the
// clear to the server.
class Gate : public QTcpServer {
public:
    Gate(quint16 port, int delay, int patience, const QSslConfiguration& settings)
    {
        connect(this, &QTcpServer::newConnection, this, [=, this] {
            QTcpSocket* guest = nextPendingConnection();
            // As children of the guest, the other three sockets are deleted along with it.
            auto *pipe = new QTcpSocket(guest), *host = new QTcpSocket(guest);
            auto* tls = new QSslSocket(guest);
            int ends[2]{};
            socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
            pipe->setSocketDescriptor(ends[0]);
            tls->setSocketDescriptor(ends[1]);
            tls->setSslConfiguration(settings);
            tls->startServerEncryption();
            host->connectToHost(QHostAddress::LocalHost, port);

            // From afar, nothing leaves before word has come back that the connection stands.
            carry(guest, pipe, delay, QDeadlineTimer(2 * delay));
            // The delay lies on the encrypted leg, so the handshake pays for it as well. With 60,
            // the guest's first bytes arrive 2 * 60 + 60 = 180 ms after it was let in, later ones
            // after 60.
            carry(pipe, guest, delay);
            carry(tls, host);
            carry(host, tls);
            if (patience > 0)
                hangUpAfter(patience, tls, host);
            for (QTcpSocket* end : {guest, host}) {
                end->setSocketOption(QTcpSocket::LowDelayOption, true);
                connect(end, &QTcpSocket::stateChanged, guest, [=] {
                    if (guest->state() == QTcpSocket::UnconnectedState && host->state() == QTcpSocket::UnconnectedState)
                        guest->deleteLater();
                });
            }
        });
        listen(QHostAddress::LocalHost);
    }

    void hangUp(const QByteArray& lastWords)
    {
        QEventLoop untilKnown;
        int leaving = 0;
        for (QSslSocket* tls : findChildren<QSslSocket*>()) {
            auto* guest = qobject_cast<QTcpSocket*>(tls->parent());
            // A guest that has already gone would send no further signal, and the loop below would
            // wait for it forever.
            if (!tls->property(isIdle).toBool() || guest->state() == QTcpSocket::UnconnectedState)
                continue;
            ++leaving;
            // The goodbye still has to pass the pipe and its delay on this very thread, hence the
            // nested event loop.
            connect(guest, &QTcpSocket::disconnected, &untilKnown, [&] {
                if (--leaving == 0)
                    untilKnown.quit();
            });
            tls->write(lastWords);
            tls->disconnectFromHost();
        }
        if (leaving > 0)
            untilKnown.exec();
    }

private:
    static void hangUpAfter(int patience, QSslSocket* tls, QTcpSocket* host)
    {
        auto* idleness = new QTimer(tls);
        idleness->setSingleShot(true);
        // Further bytes from the server start the time anew, and a request stops it. With a
        // patience of 5000, replies at 0 and 3000 ms end the connection at 8000. On a WebSocket
        // the timer may run out too, but isIdle is false there.
        connect(host, &QTcpSocket::readyRead, idleness, [=] { idleness->start(patience); });
        connect(tls, &QSslSocket::readyRead, idleness, &QTimer::stop);
        connect(idleness, &QTimer::timeout, tls, [tls] {
            if (tls->property(isIdle).toBool())
                tls->disconnectFromHost();
        });
    }
};

} // namespace

struct TlsDoor::Inside {
    QThread thread;
    Gate* gate = nullptr; // lives there
    QTemporaryFile certificate;
    // Read before the constructor's body changes the variable. Null means that it was unset, which
    // the destructor tells apart from empty.
    const QByteArray trustedBefore = qgetenv("SSL_CERT_FILE");
};

TlsDoor::TlsDoor(const QString& server, int delay, int patience) : inside(std::make_unique<Inside>())
{
    const QSslConfiguration settings = withOwnCertificate();
    inside->certificate.open();
    inside->certificate.write(settings.localCertificate().toPem());
    // Whoever opens the file by its name sees just what has left the buffer.
    inside->certificate.flush();
    qputenv("SSL_CERT_FILE", inside->certificate.fileName().toLocal8Bit());

    // The gate listens from its constructor on, so url() knows the port before the thread runs.
    inside->gate = new Gate(quint16(QUrl(server).port()), delay, patience, settings);
    inside->gate->moveToThread(&inside->thread);
    QObject::connect(&inside->thread, &QThread::finished, inside->gate, &QObject::deleteLater);
    inside->thread.start();
}

TlsDoor::~TlsDoor()
{
    inside->thread.quit();
    inside->thread.wait();
    inside->trustedBefore.isNull() ? qunsetenv("SSL_CERT_FILE") : qputenv("SSL_CERT_FILE", inside->trustedBefore);
}

QString TlsDoor::url() const
{
    return QString("https://127.0.0.1:%1").arg(inside->gate->serverPort());
}

void TlsDoor::hangUp(const QByteArray& lastWords)
{
    // Blocking keeps `lastWords` alive for the other thread. Called from the gate's own thread,
    // this would wait for itself.
    QMetaObject::invokeMethod(
        inside->gate, [&] { inside->gate->hangUp(lastWords); }, Qt::BlockingQueuedConnection);
}
