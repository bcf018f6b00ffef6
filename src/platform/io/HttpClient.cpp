#include "platform/io/HttpClient.h"

#include "platform/time/Clock.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QHostAddress>
#include <QNetworkAccessManager>
#include <QNetworkProxyFactory>
#include <QNetworkReply>
#include <QPointer>
#include <QTimer>

#include <algorithm>

namespace {

const QString tooLate = "The server did not answer in time.";

bool isThisMachine(const QString& host)
{
    return host == "localhost" || QHostAddress(host).isLoopback();
}

class ProxyUnlessLoopback : public QNetworkProxyFactory {
    QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& query) override
    {
        return isThisMachine(query.peerHostName()) ? QList<QNetworkProxy>{QNetworkProxy::NoProxy}
                                                   : systemProxyForQuery(query);
    }
};

// Qt's manager opens six connections to a host and queues what is more, where six silent calls would hold up all the
// others. So a manager carries six requests at most, and there are as many managers as it takes.
class Lane : public QNetworkAccessManager {
public:
    static constexpr int width = 6;
    explicit Lane(QObject* parent) : QNetworkAccessManager(parent) { setProxyFactory(new ProxyUnlessLoopback); }
    int inUse = 0;
};

// Ends just before the application does, while Qt's network threads can still tidy up.
struct Traffic : QObject {
    static Traffic& instance()
    {
        static QPointer<Traffic> traffic;
        if (!traffic) {
            traffic = new Traffic;
            qAddPostRoutine([] {
                cancelAllHttp();
                delete traffic;
            });
        }
        return *traffic;
    }

    Lane& freeLane()
    {
        const auto found = std::ranges::find_if(lanes, [](const Lane* lane) { return lane->inUse < Lane::width; });
        return found != lanes.end() ? **found : *lanes.emplace_back(new Lane(this));
    }

    std::vector<Lane*> lanes;
    std::vector<std::shared_ptr<HttpCall::Transfer>> transfers;
};

QNetworkRequest toQt(const HttpRequest& request)
{
    // Qt would also read "file:" addresses, and addresses come from outside.
    const bool isWeb = request.url.scheme() == "http" || request.url.scheme() == "https";
    QNetworkRequest made(isWeb ? request.url : QUrl("unsupported:"));
    made.setTransferTimeout(request.idleTimeout);
    // A body may hold a password that was sent plainly only because it was to stay on this machine.
    const bool isPlainBody = request.url.scheme() == "http" && !request.body.isEmpty();
    made.setAttribute(QNetworkRequest::RedirectPolicyAttribute, isPlainBody
                                                                    ? QNetworkRequest::SameOriginRedirectPolicy
                                                                    : QNetworkRequest::NoLessSafeRedirectPolicy);
    for (const auto& [name, value] : request.headers)
        made.setRawHeader(name, value);
    if (!request.knownVersion.isEmpty()) // a tag has quotation marks, a date has none
        made.setRawHeader(request.knownVersion.contains('"') ? "If-None-Match" : "If-Modified-Since",
                          request.knownVersion);
    if (request.method == "POST" && !made.hasRawHeader("Content-Type"))
        made.setRawHeader("Content-Type", "application/octet-stream");
    return made;
}

int statusOf(const QNetworkReply& reply)
{
    return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

bool isSuccess(int status)
{
    return status / 100 == 2;
}

// When a connection breaks, Qt sends the request again by itself, though the server may have acted on it: a purchase
// would be made twice. For that it has to reset the body, which this one allows only after a redirect.
class BodySentOnce : public QIODevice {
public:
    explicit BodySentOnce(QByteArray bytes) : bytes(std::move(bytes)) { open(ReadOnly | Unbuffered); }

    void belongTo(QNetworkReply* reply)
    {
        setParent(reply);
        connect(reply, &QNetworkReply::metaDataChanged, this, [this, reply] {
            isRedirected = statusOf(*reply) / 100 == 3;
            if (isRedirected)
                seek(0); // over HTTP/2 Qt has asked for the reset already, and goes on without it
        });
    }

    qint64 size() const override { return bytes.size(); }
    bool reset() override { return std::exchange(isRedirected, false); }

private:
    qint64 readData(char* data, qint64 most) override
    {
        const qint64 length = std::min(most, size() - pos());
        std::copy_n(bytes.constData() + pos(), length, data);
        return length;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

    const QByteArray bytes;
    bool isRedirected = false;
};

QNetworkReply* start(Lane& lane, const HttpRequest& request)
{
    if (request.method == "GET")
        return lane.get(toQt(request));
    auto* body = new BodySentOnce(request.body);
    QNetworkReply* reply = request.method == "POST" ? lane.post(toQt(request), body)
                                                    : lane.sendCustomRequest(toQt(request), request.method, body);
    body->belongTo(reply);
    return reply;
}

} // namespace

class HttpCall::Transfer : public std::enable_shared_from_this<Transfer> {
public:
    Transfer(HttpRequest toSend, std::function<void(const HttpResponse&)> done)
        : request(std::move(toSend)), done(std::move(done)), lane(Traffic::instance().freeLane()),
          reply(start(lane, request))
    {
        ++lane.inUse;
        // What Qt holds ready, even while the game is busy. Its size counts the bytes alone, and where each comes as a
        // chunk of its own it takes some three hundred. A request with a body begins only with the next event, and
        // knows nothing of a size that was set before.
        const auto limitBuffer = [reply = reply] { reply->setReadBufferSize(512 << 10); };
        limitBuffer();
        QMetaObject::invokeMethod(reply, limitBuffer, Qt::QueuedConnection);
        QObject::connect(reply, &QNetworkReply::finished, &listener, [this] { deliver([this] { finish(); }); });
        QObject::connect(reply, &QNetworkReply::readyRead, &listener, [this] { deliver([this] { onBytes(); }); });
        QObject::connect(reply, &QNetworkReply::sslErrors, &listener, [this] { isUntrusted = true; });
        if (request.deadline > 0)
            QTimer::singleShot(request.deadline, &listener, [this] { deliver([this] { giveUp(); }); });
        if (request.onProgress)
            QObject::connect(reply, &QNetworkReply::downloadProgress, &listener, [this](qint64 received, qint64 total) {
                deliver([&] { request.onProgress(received, total); });
            });
    }

    void end()
    {
        if (!reply)
            return;
        reply->disconnect(&listener);
        // Aborting a reply from inside one of its own signals is not safe.
        QMetaObject::invokeMethod(
            reply,
            [reply = reply, lane = &lane] {
                if (reply->isRunning())
                    reply->abort();
                reply->deleteLater();
                --lane->inUse;
            },
            Qt::QueuedConnection);
        reply = nullptr;
        std::erase(Traffic::instance().transfers, shared_from_this());
    }

private:
    // Holds the transfer, and with it the errand, until the callback has returned, even if that cancels it.
    void deliver(const std::function<void()>& callback)
    {
        const std::shared_ptr<Transfer> held = shared_from_this();
        callback();
        Clock::instance().finishEvent();
    }

    int status() const { return statusOf(*reply); }

    // In pieces, so that a body that unpacks to more than it may have isn't unpacked to its end.
    void onBytes()
    {
        constexpr qint64 largestPiece = 1 << 20;
        while (reply && reply->isOpen() && reply->bytesAvailable() > 0) {
            const QByteArray piece = reply->read(std::min(reply->bytesAvailable(), largestPiece));
            if (piece.isEmpty())
                break;
            arrived += piece.size();
            if (request.onData && isSuccess(status()))
                request.onData(status(), piece);
            else
                keep(piece);
        }
        if (reply && !reply->isFinished() && isDripping())
            giveUp();
    }

    void keep(const QByteArray& piece)
    {
        if (body.isEmpty())
            body.reserve(std::min(announcedSize().toLongLong(), request.largestBody));
        body += piece;
        if (body.size() > request.largestBody)
            endWith({.error = "The server's answer is too large.", .isEndless = true});
    }

    // A byte now and then is never silence, and would keep a download alive for ever.
    bool isDripping()
    {
        constexpr qint64 stride = 32 << 10;
        if (arrived >= nextMark) {
            nextMark = arrived + stride;
            timeForStride.setRemainingTime(2 * qint64(request.idleTimeout));
        }
        return timeForStride.hasExpired();
    }

    void giveUp() { endWith({.error = tooLate, .isEndless = true}); }

    QVariant announcedSize() const { return reply->header(QNetworkRequest::ContentLengthHeader); }

    // Qt takes the server's hanging up for the end of the body if the answer was there before it began to wait for one.
    bool isCutShort() const
    {
        const QVariant announced = announcedSize(); // none if Qt unpacks the body
        return isSuccess(status()) && announced.isValid() && announced.toLongLong() != arrived;
    }

    HttpResponse response() const
    {
        const QNetworkReply::NetworkError error = reply->error();
        if (error == QNetworkReply::OperationCanceledError)
            return {.error = tooLate};
        if (error == QNetworkReply::SslHandshakeFailedError && isUntrusted)
            return {.error = "The server's certificate can't be trusted.", .isUntrusted = true};
        if (error == QNetworkReply::ContentReSendError || isCutShort())
            return {.error = "The connection broke."};
        const bool isServersWord = status() >= 400 && error >= QNetworkReply::ContentAccessDenied;
        if (error != QNetworkReply::NoError && !isServersWord)
            return {.error = reply->errorString()};
        const QByteArray tag = reply->rawHeader("ETag");
        return {status(), body, isSuccess(status()) ? QString() : QString("HTTP status %1").arg(status()),
                tag.isEmpty() ? reply->rawHeader("Last-Modified") : tag};
    }

    void finish()
    {
        onBytes();
        if (reply)
            endWith(response());
    }

    void endWith(const HttpResponse& outcome)
    {
        if (!reply)
            return;
        end();
        if (done)
            done(outcome);
    }

    const Clock::Errand errand = Clock::instance().beginErrand();
    const HttpRequest request;
    const std::function<void(const HttpResponse&)> done;
    Lane& lane;
    QNetworkReply* reply; // null once ended
    QByteArray body;
    qint64 arrived = 0;  // bytes
    qint64 nextMark = 0; // likewise
    QDeadlineTimer timeForStride;
    bool isUntrusted = false;
    QObject listener;
};

bool HttpResponse::mayPass() const
{
    constexpr int requestTimeout = 408;
    return (status == 0 && !isEndless && !isUntrusted) || status == requestTimeout || status >= 500;
}

int pauseBeforeRetry(int failures)
{
    return 2000 * failures * failures;
}

void HttpCall::cancel() const
{
    if (const std::shared_ptr<Transfer> held = transfer.lock())
        held->end();
}

HttpCall sendHttp(HttpRequest request, std::function<void(const HttpResponse&)> done)
{
    const auto transfer = std::make_shared<HttpCall::Transfer>(std::move(request), std::move(done));
    Traffic::instance().transfers.push_back(transfer);
    return HttpCall(transfer);
}

void cancelAllHttp()
{
    for (const auto& transfer : std::exchange(Traffic::instance().transfers, {}))
        transfer->end();
}

bool isWebAddress(const QString& address)
{
    return address.startsWith("http://", Qt::CaseInsensitive) || address.startsWith("https://", Qt::CaseInsensitive);
}

bool isSafeForSecrets(const QUrl& address)
{
    const QString scheme = address.scheme();
    if (scheme == "https" || scheme == "wss")
        return !address.host().isEmpty();
    return (scheme == "http" || scheme == "ws") && isThisMachine(address.host());
}

QNetworkProxy proxyFor(const QUrl& address)
{
    QUrl asWeb = address;
    asWeb.setScheme(asWeb.scheme().replace("ws", "http"));
    if (isThisMachine(address.host()))
        return QNetworkProxy::NoProxy;
    return QNetworkProxyFactory::systemProxyForQuery(QNetworkProxyQuery(asWeb)).value(0, QNetworkProxy::NoProxy);
}
