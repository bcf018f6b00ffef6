#include "platform/io/HttpClient.h"

#include "platform/io/Wire.h"
#include "platform/time/Clock.h"

#include <QCoreApplication>
#include <QHostAddress>
#include <QLocale>
#include <QNetworkProxyFactory>

namespace {

bool isThisMachine(const QString& host)
{
    return host == "localhost" || QHostAddress(host).isLoopback();
}

QByteArray playersLanguages()
{
    const QByteArray own = QLocale::system().name().replace('_', '-').toLatin1();
    return own == "C" ? "en,*" : own + ",en,*";
}

// What the game's thread knows of the requests under way.
class Traffic {
public:
    int begin(HttpRequest request, std::function<void(const HttpResponse&)> done)
    {
        const qint64 now = Clock::instance().worldTime();
        const bool hasSlept = std::abs(now - std::exchange(lastAsked, now)) > longestIdleness;
        calls[++lastNumber] = std::make_shared<Call>(
            Call{std::move(done), request.onProgress, request.onData, Clock::instance().beginErrand()});
        request.headers.prepend({"Accept-Language", playersLanguages()});
        wire.send(lastNumber, std::move(request), hasSlept);
        return lastNumber;
    }

    // What the callbacks hold may end another call when it goes.
    void end(int number)
    {
        if (const auto call = calls.extract(number))
            wire.drop(number);
    }

    void endAll()
    {
        for (const auto& [number, call] : std::exchange(calls, {}))
            wire.drop(number);
    }

private:
    struct Call {
        const std::function<void(const HttpResponse&)> done;
        const std::function<void(qint64 received, qint64 total)> onProgress;
        const std::function<void(int status, const QByteArray& piece)> onData;
        const Clock::Errand errand;
    };

    void hear(const Wire::News& news)
    {
        const auto found = calls.find(news.request);
        if (found == calls.end())
            return;
        const std::shared_ptr<Call> call = found->second; // until its callback has returned, even if that cancels it
        if (news.outcome) {
            calls.erase(found);
            if (call->done)
                call->done(*news.outcome);
        } else {
            if (call->onProgress)
                call->onProgress(news.received, news.total);
            if (!news.piece.isEmpty() && calls.contains(news.request))
                call->onData(news.status, news.piece);
        }
        Clock::instance().finishEvent();
    }

    std::map<int, std::shared_ptr<Call>> calls;
    int lastNumber = 0;
    qint64 lastAsked = 0;
    Wire wire{[this](const Wire::News& news) { hear(news); }};
};

// It ends just before the application does, while there are still events.
Traffic* traffic = nullptr;

} // namespace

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
    if (traffic)
        traffic->end(number);
}

HttpCall sendHttp(HttpRequest request, std::function<void(const HttpResponse&)> done)
{
    if (!traffic) {
        traffic = new Traffic;
        qAddPostRoutine([] { delete std::exchange(traffic, nullptr); });
    }
    return HttpCall(traffic->begin(std::move(request), std::move(done)));
}

void cancelAllHttp()
{
    if (traffic)
        traffic->endAll();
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
