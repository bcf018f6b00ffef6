#include "server/http/Gate.h"

#include "server/http/Exchange.h"

#include <QRegularExpression>
#include <QTcpSocket>
#include <QTimer>

namespace server {
namespace {

class CountingSocket : public QTcpSocket {
public:
    // The first listener, so that it sees what has arrived before the HTTP server takes it.
    explicit CountingSocket(QObject* parent) : QTcpSocket(parent)
    {
        connect(this, &QTcpSocket::readyRead, this, [this] {
            received += bytesAvailable();
            if (received > Gate::largestRequest)
                turnAway();
        });
    }

    qint64 received = 0;

private:
    // The rest is thrown away for a while: closing on a sender who still writes would lose them the answer.
    void turnAway()
    {
        constexpr int patience = 5'000;
        disconnect(this, &QTcpSocket::readyRead, nullptr, nullptr);
        if (isTransactionStarted())
            commitTransaction();
        const auto discard = [this] { skip(bytesAvailable()); };
        discard();
        connect(this, &QTcpSocket::readyRead, this, discard);
        QTimer::singleShot(patience, this, &QTcpSocket::abort);

        Answer answer = Answer::web(Refusal{"That request is too large.", 413});
        answer.moreHeaders = "Connection: close\r\n";
        write(answer.head() + answer.body);
    }
};

} // namespace

bool comesFromThisMachine(const QByteArray& host, const QByteArray& origin)
{
    static const QRegularExpression loopback(R"(\A(127\.0\.0\.1|localhost|\[::1\])(:\d{1,5})?\z)",
                                             QRegularExpression::CaseInsensitiveOption);
    return loopback.match(QString::fromLatin1(host)).hasMatch() && (origin.isEmpty() || origin == "http://" + host);
}

void Gate::requestIsWhole(QTcpSocket& socket)
{
    static_cast<CountingSocket&>(socket).received = 0;
}

void Gate::incomingConnection(qintptr descriptor)
{
    auto socket = std::make_unique<CountingSocket>(this);
    if (socket->setSocketDescriptor(descriptor))
        addPendingConnection(socket.release());
}

} // namespace server
