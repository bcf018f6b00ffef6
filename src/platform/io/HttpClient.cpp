#include "platform/io/HttpClient.h"

#include "platform/time/Clock.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QHostAddress>
#include <QNetworkProxyFactory>
#include <QSocketNotifier>
#include <QTimer>

#include <algorithm>
#include <csignal>

#include <curl/curl.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

// Curl moves the bytes, and not Qt, which hides its sockets: a connection must be closed for good, and given up when
// its line is dead.
namespace {

const QString tooLate = "The server did not answer in time.";

// A server may think for longer than this, but its machine is heard from all the while.
constexpr int longestDeafness = 10'000; // milliseconds
// A connection that was idle for longer may be forgotten on the way, and then swallows what is sent over it.
constexpr int longestIdleness = 15'000;

bool isThisMachine(const QString& host)
{
    return host == "localhost" || QHostAddress(host).isLoopback();
}

// What was given up must not arrive any more. After an ordinary close the system goes on sending: a purchase would get
// there with the line's return, when the player has long read that nothing was bought. This kind of close drops it.
void setUpSocket(curl_socket_t socket)
{
    constexpr linger dropUnsent{.l_onoff = 1, .l_linger = 0};
    setsockopt(socket, SOL_SOCKET, SO_LINGER, &dropUnsent, sizeof dropUnsent);
#ifdef TCP_USER_TIMEOUT
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &longestDeafness, sizeof longestDeafness);
#endif
    fcntl(socket, F_SETFD, FD_CLOEXEC); // a program that the game starts would keep it open
}

// Curl says which sockets and what time it waits for; Qt does the waiting.
class Connections : public QObject, public std::enable_shared_from_this<Connections> {
public:
    Connections()
    {
        alarm.setSingleShot(true);
        alarm.callOnTimeout(this, [this] { goOn(CURL_SOCKET_TIMEOUT, 0); });
        curl_multi_setopt(multi, CURLMOPT_SOCKETFUNCTION, &Connections::watch);
        curl_multi_setopt(multi, CURLMOPT_SOCKETDATA, this);
        curl_multi_setopt(multi, CURLMOPT_TIMERFUNCTION, &Connections::wakeAfter);
        curl_multi_setopt(multi, CURLMOPT_TIMERDATA, this);
    }
    ~Connections() override { curl_multi_cleanup(multi); }

    CURLM* const multi = curl_multi_init();

private:
    static int watch(CURL*, curl_socket_t socket, int events, void* self, void*)
    {
        static_cast<Connections*>(self)->listenTo(socket, events);
        return 0;
    }

    static int wakeAfter(CURLM*, long milliseconds, void* self)
    {
        QTimer& alarm = static_cast<Connections*>(self)->alarm;
        milliseconds < 0 ? alarm.stop() : alarm.start(int(milliseconds));
        return 0;
    }

    void listenTo(curl_socket_t socket, int events)
    {
        for (QSocketNotifier* old : notifiers.take(socket)) {
            old->setEnabled(false);
            old->deleteLater(); // it may be the caller
        }
        for (const auto& [event, type] :
             {std::pair(CURL_POLL_IN, QSocketNotifier::Read), std::pair(CURL_POLL_OUT, QSocketNotifier::Write)})
            if (events & event) {
                notifiers[socket] << new QSocketNotifier(socket, type, this);
                connect(notifiers[socket].back(), &QSocketNotifier::activated, this,
                        [this, socket, event = event] { goOn(socket, event); });
            }
    }

    void goOn(curl_socket_t socket, int event);

    QTimer alarm;
    QHash<curl_socket_t, QList<QSocketNotifier*>> notifiers;
};

// Ends just before the application does, while there are still events.
struct Traffic {
    Traffic()
    {
        // Qt asks for this once, but curl may put back what it had found before: then a broken line would end the game.
        std::signal(SIGPIPE, SIG_IGN);
        curl_share_setopt(cookies, CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
    }
    ~Traffic() { curl_share_cleanup(cookies); }
    Traffic(const Traffic&) = delete;

    static std::unique_ptr<Traffic>& slot()
    {
        static std::unique_ptr<Traffic> traffic;
        return traffic;
    }

    static Traffic& instance()
    {
        if (!slot()) {
            slot() = std::make_unique<Traffic>();
            qAddPostRoutine([] {
                cancelAllHttp();
                slot().reset();
            });
        }
        return *slot();
    }

    // Curl sees to those that were idle, but the time that a machine sleeps doesn't count for it.
    std::shared_ptr<Connections> freshConnections()
    {
        const qint64 now = Clock::instance().worldTime();
        if (std::abs(now - std::exchange(lastAsked, now)) > longestIdleness || !connections)
            connections = std::make_shared<Connections>();
        return connections;
    }

    CURLSH* const cookies = curl_share_init(); // servers may tell by them who has asked before
    std::shared_ptr<Connections> connections;
    qint64 lastAsked = 0;
    std::vector<std::shared_ptr<HttpCall::Transfer>> transfers;
};

// As Qt's own client would have it: there are servers that turn away who names no browser.
QByteArrayList headOf(const HttpRequest& request)
{
    QMap<QByteArray, QByteArray> fields{{"accept-language", "en,*"}, {"expect", ""}, {"user-agent", "Mozilla/5.0"}};
    if (request.method == "POST")
        fields["content-type"] = "application/octet-stream";
    if (!request.knownVersion.isEmpty()) // a tag has quotation marks, a date has none
        fields[request.knownVersion.contains('"') ? "if-none-match" : "if-modified-since"] = request.knownVersion;
    for (const auto& [name, value] : request.headers)
        fields[name.toLower()] = value;
    QByteArrayList head;
    for (const auto& [name, value] : fields.asKeyValueRange())
        head << name + ": " + value;
    return head;
}

QByteArray addressOf(const QNetworkProxy& proxy)
{
    if (proxy.type() == QNetworkProxy::NoProxy)
        return "";
    QUrl address;
    address.setScheme(proxy.type() == QNetworkProxy::Socks5Proxy ? "socks5h" : "http");
    address.setHost(proxy.hostName());
    address.setPort(proxy.port());
    address.setUserName(proxy.user());
    address.setPassword(proxy.password());
    return address.toEncoded();
}

bool isSuccess(int status)
{
    return status / 100 == 2;
}

QString originOf(const QUrl& url)
{
    return url.scheme() + url.host() + QString::number(url.port());
}

} // namespace

class HttpCall::Transfer : public std::enable_shared_from_this<Transfer> {
public:
    Transfer(HttpRequest toSend, std::function<void(const HttpResponse&)> done)
        : request(std::move(toSend)), done(std::move(done)), connections(Traffic::instance().freshConnections())
    {
        setUp();
        silence.setSingleShot(true);
        silence.setInterval(request.idleTimeout);
        silence.callOnTimeout(&silence, [this] { deliver([this] { endWith({.error = tooLate}); }); });
        listenOn();
        if (request.deadline > 0)
            QTimer::singleShot(request.deadline, &silence, [this] { deliver([this] { giveUp(); }); });
        curl_multi_add_handle(connections->multi, curl);
    }
    ~Transfer()
    {
        curl_easy_cleanup(curl);
        curl_slist_free_all(head);
    }
    Transfer(const Transfer&) = delete;

    void end()
    {
        if (std::exchange(hasEnded, true))
            return;
        curl_multi_remove_handle(connections->multi, curl);
        silence.stop();
        std::erase(Traffic::instance().transfers, shared_from_this());
    }

    // Curl mustn't be called while it calls, so what it has brought is told afterwards.
    void tellNews()
    {
        if (!hasEnded && std::exchange(hasNews, false))
            deliver([this] {
                if (request.onProgress)
                    request.onProgress(about<curl_off_t>(CURLINFO_SIZE_DOWNLOAD_T), announcedSize());
                if (!hasEnded && !piece.isEmpty())
                    request.onData(status(), std::exchange(piece, {}));
                if (!hasEnded && isDripping())
                    giveUp();
            });
    }

    void finish(CURLcode result)
    {
        deliver([&] { endWith(response(result)); });
    }

private:
    void setUp()
    {
        const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
        set(CURLOPT_PRIVATE, this);
        set(CURLOPT_URL, request.url.toEncoded().constData());
        set(CURLOPT_PROTOCOLS_STR, "http,https"); // addresses come from outside, and curl also reads files
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 20L);
        set(CURLOPT_PREREQFUNCTION, &Transfer::onLeaving);
        set(CURLOPT_PREREQDATA, this);
        set(CURLOPT_HEADERFUNCTION, &Transfer::onHeadLine);
        set(CURLOPT_HEADERDATA, this);
        set(CURLOPT_WRITEFUNCTION, &Transfer::onBytes);
        set(CURLOPT_WRITEDATA, this);
        for (const QByteArray& field : headOf(request))
            head = curl_slist_append(head, field.constData());
        set(CURLOPT_HTTPHEADER, head);
        if (std::ranges::none_of(request.headers, [](const auto& field) { return field.first == "Accept-Encoding"; }))
            set(CURLOPT_ACCEPT_ENCODING, ""); // all that it can unpack
        if (request.method == "POST") {
            set(CURLOPT_POSTFIELDSIZE, long(request.body.size()));
            set(CURLOPT_POSTFIELDS, request.body.constData());
        }

        set(CURLOPT_SHARE, Traffic::instance().cookies);
        set(CURLOPT_COOKIEFILE, ""); // none: they last for the run

        if (const QByteArray file = qgetenv("SSL_CERT_FILE"); !file.isEmpty()) // who vouches for servers, as elsewhere
            set(CURLOPT_CAINFO, file.constData());
        set(CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1)); // a request has its connection for itself
        set(CURLOPT_PROXY, addressOf(proxyFor(request.url)).constData());
        set(CURLOPT_SOCKOPTFUNCTION, &Transfer::onSocket);
        set(CURLOPT_SOCKOPTDATA, this);
        set(CURLOPT_MAXAGE_CONN, long(longestIdleness / 1000));
        set(CURLOPT_CONNECTTIMEOUT_MS, long(longestDeafness));
        set(CURLOPT_TCP_KEEPALIVE, 1L);
        set(CURLOPT_TCP_KEEPIDLE, 5L);
        set(CURLOPT_TCP_KEEPINTVL, 2L);
        set(CURLOPT_QUICK_EXIT, 1L); // or the game would stand still until a name is found that nobody needs any more
    }

    static int onSocket(void* self, curl_socket_t socket, curlsocktype)
    {
        setUpSocket(socket);
        return static_cast<Transfer*>(self)->isRepeated() ? CURL_SOCKOPT_ERROR : CURL_SOCKOPT_OK;
    }

    static int onLeaving(void* self, char*, char*, int, int)
    {
        return static_cast<Transfer*>(self)->mayLeave() ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
    }

    // Where a connection that had served before proves dead, curl sends the request again by itself, though the server
    // may have acted on it: a purchase would be made twice.
    bool isRepeated() const { return request.method != "GET" && timesSent > about<long>(CURLINFO_REDIRECT_COUNT); }

    // To a server, or to where it redirects.
    bool mayLeave()
    {
        if (isRepeated())
            return false;
        ++timesSent;
        const QUrl from = std::exchange(address, QUrl(about<const char*>(CURLINFO_EFFECTIVE_URL)));
        const bool isLessSafe = from.scheme() == "https" && address.scheme() != "https";
        // A body may hold a password that was sent plainly only because it was to stay on this machine.
        const bool isPlainBody = request.url.scheme() == "http" && !request.body.isEmpty();
        return !isLessSafe && (!isPlainBody || originOf(address) == originOf(request.url));
    }

    // Curl takes a head that breaks off for a whole answer without a body.
    static size_t onHeadLine(const char* line, size_t, size_t count, void* self)
    {
        const QByteArrayView text(line, qsizetype(count));
        bool& hasWholeHead = static_cast<Transfer*>(self)->hasWholeHead;
        hasWholeHead = text == "\r\n" || (hasWholeHead && !text.startsWith("HTTP/"));
        return count;
    }

    static size_t onBytes(const char* bytes, size_t, size_t count, void* self)
    {
        return static_cast<Transfer*>(self)->keep(bytes, qsizetype(count)) ? count : 0;
    }

    bool keep(const char* bytes, qsizetype count)
    {
        listenOn();
        hasNews = true;
        arrived += count;
        if (request.onData && isSuccess(status())) {
            piece.append(bytes, count);
            return true;
        }
        if (body.isEmpty())
            body.reserve(std::clamp<qint64>(announcedSize(), 0, request.largestBody));
        body.append(bytes, count);
        return body.size() <= request.largestBody;
    }

    void listenOn()
    {
        if (request.idleTimeout > 0)
            silence.start();
    }

    // Holds the transfer, and with it the errand, until the callback has returned, even if that cancels it.
    void deliver(const std::function<void()>& callback)
    {
        const std::shared_ptr<Transfer> held = shared_from_this();
        callback();
        Clock::instance().finishEvent();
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

    template <class Answer>
    Answer about(CURLINFO question) const
    {
        Answer answer{};
        curl_easy_getinfo(curl, question, &answer);
        return answer;
    }

    int status() const { return int(about<long>(CURLINFO_RESPONSE_CODE)); }
    qint64 announcedSize() const { return about<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T); } // or -1

    QByteArray field(const char* name) const
    {
        curl_header* found = nullptr;
        return curl_easy_header(curl, name, 0, CURLH_HEADER, -1, &found) == CURLHE_OK ? found->value : "";
    }

    HttpResponse response(CURLcode result) const
    {
        if (body.size() > request.largestBody)
            return {.error = "The server's answer is too large.", .isEndless = true};
        switch (result == CURLE_OK && !hasWholeHead ? CURLE_PARTIAL_FILE : result) {
        case CURLE_OK: {
            const QByteArray tag = field("ETag");
            return {status(), body, isSuccess(status()) ? QString() : QString("HTTP status %1").arg(status()),
                    tag.isEmpty() ? field("Last-Modified") : tag};
        }
        case CURLE_PEER_FAILED_VERIFICATION:
            return {.error = "The server's certificate can't be trusted.", .isUntrusted = true};
        case CURLE_OPERATION_TIMEDOUT: return {.error = tooLate};
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_CONNECT: return {.error = curl_easy_strerror(result)};
        default: return {.error = "The connection broke."};
        }
    }

    void endWith(const HttpResponse& outcome)
    {
        if (hasEnded)
            return;
        end();
        if (done)
            done(outcome);
    }

    const Clock::Errand errand = Clock::instance().beginErrand();
    const HttpRequest request;
    const std::function<void(const HttpResponse&)> done;
    const std::shared_ptr<Connections> connections;
    CURL* const curl = curl_easy_init();
    curl_slist* head = nullptr;
    QUrl address; // where the last request went
    int timesSent = 0;
    QByteArray body, piece;
    bool hasWholeHead = false, hasNews = false, hasEnded = false;
    qint64 arrived = 0;  // bytes
    qint64 nextMark = 0; // likewise
    QDeadlineTimer timeForStride;
    QTimer silence;
};

void Connections::goOn(curl_socket_t socket, int event)
{
    const auto held = shared_from_this(); // the last of their requests may end
    int count = 0;
    curl_multi_socket_action(multi, socket, event, &count);
    for (const auto& transfer : std::vector(Traffic::instance().transfers))
        transfer->tellNews();
    while (const CURLMsg* message = curl_multi_info_read(multi, &count)) {
        HttpCall::Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->finish(message->data.result);
    }
}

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
