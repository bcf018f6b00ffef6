#include "platform/io/Wire.h"

#include "platform/data/Bytes.h"

#include <QCoreApplication>
#include <QHostAddress>
#include <QMap>
#include <QNetworkProxy>

#include <csignal>
#include <ranges>

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

const QString tooLate = "The server did not answer in time.";
const HttpResponse tooLarge{.error = "The server's answer is too large.", .isEndless = true};

// A server may think for longer than this, but its machine is heard from all the while.
constexpr int longestDeafness = 10'000; // milliseconds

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

// As Qt's own client would have it: there are servers that turn away who names no browser.
QByteArrayList headOf(const HttpRequest& request)
{
    QMap<QByteArray, QByteArray> fields{
        {"accept-encoding", "gzip, deflate"}, {"expect", ""}, {"user-agent", "Mozilla/5.0"}};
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

// A request under way.
class Wire::Exchange {
public:
    Exchange(Wire& wire, int number, const HttpRequest& toSend, bool comesInPieces, bool hasSlept)
        : wire(wire), number(number), request(toSend), comesInPieces(comesInPieces)
    {
        setUp(hasSlept);
        curl_multi_add_handle(wire.multi, curl);
    }
    ~Exchange()
    {
        curl_multi_remove_handle(wire.multi, curl);
        curl_easy_cleanup(curl);
        curl_slist_free_all(head);
        curl_slist_free_all(advice);
    }
    Exchange(const Exchange&) = delete;

    // Before they hang up on an idle connection, some servers say that nothing has come. Where that meets a request on
    // the way, it is no answer to it.
    void end(CURLcode result)
    {
        constexpr int requestTimeout = 408;
        if (!std::exchange(isHeldBack, false) && (status() != requestTimeout || !hasKeptConnection())) {
            wire.kept[int(about<long>(CURLINFO_LOCAL_PORT))] = about<curl_socket_t>(CURLINFO_ACTIVESOCKET);
            judgeAddress(result);
            outcome = response(result);
            return;
        }
        body.clear();
        curl_multi_remove_handle(wire.multi, curl);
        curl_multi_add_handle(wire.multi, curl);
    }

    qint64 timeIsUp() const { return std::min({silenceEnds, strideEnds, deadline}); }

    std::optional<HttpResponse> takeOutcome()
    {
        if (!outcome && timeIsUp() <= wire.now())
            outcome = {.error = tooLate, .isEndless = silenceEnds > wire.now()};
        return std::exchange(outcome, {});
    }

private:
    static constexpr qint64 never = std::numeric_limits<qint64>::max();

    void setUp(bool hasSlept)
    {
        const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
        set(CURLOPT_PRIVATE, this);
        set(CURLOPT_URL, request.url.toEncoded().constData());
        set(CURLOPT_PROTOCOLS_STR, "http,https"); // addresses come from outside, and curl also reads files
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 20L);
        set(CURLOPT_PREREQFUNCTION, &Exchange::onLeaving);
        set(CURLOPT_PREREQDATA, this);
        set(CURLOPT_HEADERFUNCTION, &Exchange::onHeadLine);
        set(CURLOPT_HEADERDATA, this);
        set(CURLOPT_WRITEFUNCTION, &Exchange::onBytes);
        set(CURLOPT_WRITEDATA, this);
        for (const QByteArray& field : headOf(request))
            head = curl_slist_append(head, field.constData());
        set(CURLOPT_HTTPHEADER, head);
        if (request.method == "POST") {
            set(CURLOPT_POSTFIELDSIZE, long(request.body.size()));
            set(CURLOPT_POSTFIELDS, request.body.constData());
        }

        set(CURLOPT_RESOLVE, advice);

        set(CURLOPT_SHARE, wire.memory);
        set(CURLOPT_COOKIEFILE, ""); // none: they last for the run

        // Who vouches for servers, as elsewhere. With a folder beside the file, curl would read it for each connection.
        const QByteArray chosen = qgetenv("SSL_CERT_FILE");
        if (const char* file = chosen.isEmpty() ? curl_version_info(CURLVERSION_NOW)->cainfo : chosen.constData()) {
            set(CURLOPT_CAINFO, file);
            set(CURLOPT_CAPATH, nullptr);
        }

        set(CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1)); // a request has its connection for itself
        set(CURLOPT_PROXY, addressOf(proxyFor(request.url)).constData());
        set(CURLOPT_SOCKOPTFUNCTION, &Exchange::onSocket);
        set(CURLOPT_FRESH_CONNECT, long(hasSlept));
        // In whole seconds. Curl closes what was idle for longer, so a purchase finds room where a gateway allows few.
        set(CURLOPT_MAXAGE_CONN, long(hasSlept ? 0 : mayArriveTwice() ? longestIdleness / 1000 : 1));
        set(CURLOPT_TCP_KEEPALIVE, 1L);
        set(CURLOPT_TCP_KEEPIDLE, 5L);
        set(CURLOPT_TCP_KEEPINTVL, 2L);
        set(CURLOPT_NOSIGNAL, 1L);   // they are the whole game's
        set(CURLOPT_QUICK_EXIT, 1L); // or all else would wait until a name is found that nobody needs any more
    }

    static int onSocket(void*, curl_socket_t socket, curlsocktype)
    {
        setUpSocket(socket);
        return CURL_SOCKOPT_OK;
    }

    static int onLeaving(void* self, char*, char*, int, int port)
    {
        return static_cast<Exchange*>(self)->mayLeaveFrom(port) ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
    }

    // On a connection that was idle, the server may be hanging up just now. Curl then sends the request again by
    // itself, though the server may have acted on it: a purchase would be made twice. So that leaves once, by a
    // connection that was busy less than two seconds ago, or by a new one.
    bool mayArriveTwice() const { return request.method == "GET" || request.mayArriveTwice; }

    bool hasKeptConnection() const { return about<long>(CURLINFO_NUM_CONNECTS) == 0; }

    // To a server, or to where it redirects. What has come on an idle connection is the server's goodbye, which older
    // curls overlook over TLS.
    bool mayLeaveFrom(int port)
    {
        curl_easy_setopt(curl, CURLOPT_FRESH_CONNECT, 1L); // where one proves dead, others may be as well
        char byte = 0;
        const auto kept = wire.kept.extract(port);
        isHeldBack = kept && hasKeptConnection() && recv(kept.mapped(), &byte, 1, MSG_PEEK | MSG_DONTWAIT) >= 0;
        if (isHeldBack || (++timesSent > 1 + about<long>(CURLINFO_REDIRECT_COUNT) && !mayArriveTwice()))
            return false;
        const QUrl from = std::exchange(address, QUrl(about<const char*>(CURLINFO_EFFECTIVE_URL)));
        const bool isLessSafe = from.scheme() == "https" && address.scheme() != "https";
        // A body may hold a password that was sent plainly only because it was to stay on this machine.
        const bool isPlainBody = request.url.scheme() == "http" && !request.body.isEmpty();
        return !isLessSafe && (!isPlainBody || originOf(address) == originOf(request.url));
    }

    // Where a server's first address swallows everything, each new connection would wait for it again. So the next
    // request tells curl which one has answered, or that it no longer does.
    void judgeAddress(CURLcode result)
    {
        constexpr curl_off_t tooLong = 1000 * longestDeafness; // microseconds: the first has had all its time
        const QUrl& url = request.url;
        const QByteArray name = url.host(QUrl::FullyEncoded).toLatin1();
        const QByteArray door = name + ':' + QByteArray::number(url.port(url.scheme() == "https" ? 443 : 80));
        if (result == CURLE_COULDNT_CONNECT || result == CURLE_OPERATION_TIMEDOUT)
            wire.advise('-' + door);
        else if (about<curl_off_t>(CURLINFO_CONNECT_TIME_T) > tooLong && about<long>(CURLINFO_REDIRECT_COUNT) == 0 &&
                 QHostAddress(name).isNull() && proxyFor(url).type() == QNetworkProxy::NoProxy)
            wire.advise(door + ':' + about<const char*>(CURLINFO_PRIMARY_IP));
    }

    // Curl takes a head that breaks off for a whole answer without a body.
    static size_t onHeadLine(const char* line, size_t, size_t count, void* self)
    {
        auto& exchange = *static_cast<Exchange*>(self);
        const QByteArrayView text(line, qsizetype(count));
        exchange.hasWholeHead = text == "\r\n" || text == "\n" || (exchange.hasWholeHead && !text.startsWith("HTTP/"));
        exchange.listenOn();
        return count;
    }

    static size_t onBytes(const char* bytes, size_t, size_t count, void* self)
    {
        return static_cast<Exchange*>(self)->take({bytes, qsizetype(count)}) ? count : 0;
    }

    bool take(const QByteArray& bytes)
    {
        arrived += bytes.size();
        listenOn();
        News news{.request = number,
                  .status = status(),
                  .received = arrived,
                  .total = about<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T)}; // or -1
        if (comesInPieces && isSuccess(news.status)) {
            news.piece = bytes;
        } else {
            if (body.isEmpty())
                body.reserve(std::clamp<qint64>(news.total, 0, request.largestBody));
            body += bytes;
        }
        wire.tell(news);
        return body.size() <= request.largestBody;
    }

    // A byte now and then is never silence, and would keep a download alive for ever.
    void listenOn()
    {
        constexpr qint64 stride = 32 << 10;
        silenceEnds = after(request.idleTimeout);
        if (arrived >= nextMark) {
            nextMark = arrived + stride;
            strideEnds = after(2 * qint64(request.idleTimeout));
        }
    }

    qint64 after(qint64 milliseconds) const { return milliseconds > 0 ? wire.now() + milliseconds : never; }

    template <class Answer>
    Answer about(CURLINFO question) const
    {
        Answer answer{};
        curl_easy_getinfo(curl, question, &answer);
        return answer;
    }

    int status() const { return int(about<long>(CURLINFO_RESPONSE_CODE)); }

    QByteArray field(const char* name) const
    {
        curl_header* found = nullptr;
        return curl_easy_header(curl, name, 0, CURLH_HEADER, -1, &found) == CURLHE_OK ? found->value : "";
    }

    HttpResponse response(CURLcode result) const
    {
        if (body.size() > request.largestBody)
            return tooLarge;
        switch (result == CURLE_OK && !hasWholeHead ? CURLE_PARTIAL_FILE : result) {
        case CURLE_OK: return wholeAnswer();
        case CURLE_PEER_FAILED_VERIFICATION:
            return {.error = "The server's certificate can't be trusted.", .isUntrusted = true};
        case CURLE_OPERATION_TIMEDOUT: return {.error = tooLate};
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_CONNECT: return {.error = curl_easy_strerror(result)};
        default: return {.error = "The connection broke."};
        }
    }

    HttpResponse wholeAnswer() const
    {
        const Result<QByteArray> plain = unpacked();
        if (!plain)
            return {.error = plain.error()};
        if (plain->size() > request.largestBody)
            return tooLarge;
        const QByteArray tag = field("ETag");
        return {.status = status(),
                .body = *plain,
                .error = isSuccess(status()) ? QString() : QString("HTTP status %1").arg(status()),
                .version = tag.isEmpty() ? field("Last-Modified") : tag};
    }

    // The last packing comes off first. Servers name other encodings, too, such as UTF-8, and mean none.
    Result<QByteArray> unpacked() const
    {
        Result<QByteArray> plain = body;
        const QByteArrayList encodings = field("Content-Encoding").toLower().split(',');
        for (const QByteArray& each : encodings | std::views::reverse) {
            const QByteArray name = each.trimmed();
            const bool isPacked = name == "gzip" || name == "x-gzip" || name == "deflate";
            if (isPacked && plain && !plain->isEmpty())
                plain = bytes::unpackAnswer(*plain, request.largestBody);
        }
        return plain;
    }

    Wire& wire;
    const int number;
    const HttpRequest request;
    const bool comesInPieces;
    CURL* const curl = curl_easy_init();
    curl_slist* head = nullptr;
    curl_slist* const advice = std::exchange(wire.advice, nullptr);
    QUrl address; // where the last request went
    int timesSent = 0;
    bool isHeldBack = false; // until there is a connection on which it can leave
    QByteArray body;
    bool hasWholeHead = false;
    std::optional<HttpResponse> outcome;

    // By `Wire::now`.
    qint64 silenceEnds = after(request.idleTimeout);
    qint64 strideEnds = never;
    const qint64 deadline = after(request.deadline);
    qint64 arrived = 0, nextMark = 0; // bytes of the body
};

Wire::Wire(std::function<void(const News&)> onNews) : onNews(std::move(onNews))
{
    std::signal(SIGPIPE, SIG_IGN); // or a broken line would end the game
    curl_share_setopt(memory, CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
    curl_share_setopt(memory, CURLSHOPT_SHARE, CURL_LOCK_DATA_SSL_SESSION);
    curl_multi_setopt(multi, CURLMOPT_MAXCONNECTS, 16L); // by default most that were just busy are closed
    clock.start();
    thread = std::thread(&Wire::work, this);
}

Wire::~Wire()
{
    order([this] { isOver = true; });
    room.release(1 << 20); // nobody will hear what there still is to tell
    thread.join();
    exchanges.clear();
    curl_slist_free_all(advice);
    curl_multi_cleanup(multi);
    curl_share_cleanup(memory);
}

void Wire::order(std::function<void()> task)
{
    orders.put(std::move(task));
    curl_multi_wakeup(multi);
}

void Wire::send(int number, HttpRequest request, bool hasSlept)
{
    const bool comesInPieces = bool(request.onData);
    if (comesInPieces)
        request.headers.prepend({"Accept-Encoding", "identity"}); // a few packed bytes may hold gigabytes
    request.onProgress = {}; // what they hold is the game's, and may go only on its thread
    request.onData = {};
    order(
        [=, this] { exchanges[number] = std::make_unique<Exchange>(*this, number, request, comesInPieces, hasSlept); });
}

void Wire::drop(int number)
{
    order([=, this] { exchanges.erase(number); });
}

// One for each piece of news.
void Wire::customEvent(QEvent*)
{
    const std::optional<News> latest = news.take();
    room.release();
    onNews(*latest);
}

// While the game is busy, curl waits, and little of what servers send is taken.
void Wire::tell(const News& latest)
{
    const qint64 before = clock.elapsed();
    room.acquire();
    waited += clock.elapsed() - before;
    news.put(latest);
    QCoreApplication::postEvent(this, new QEvent(QEvent::User));
}

void Wire::work()
{
    while (!isOver) {
        wait();
        while (const auto task = orders.take())
            (*task)();
        int count = 0;
        curl_multi_perform(multi, &count);
        while (const CURLMsg* message = curl_multi_info_read(multi, &count)) {
            Exchange* exchange = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &exchange);
            exchange->end(message->data.result);
        }
        tellOutcomes();
    }
}

// Curl doesn't always say when it wants to go on, as to the second address of a server whose first is dead.
void Wire::wait()
{
    constexpr qint64 longestNap = 1000;
    qint64 end = now() + longestNap;
    for (const auto& [number, exchange] : exchanges)
        end = std::min(end, exchange->timeIsUp());
    curl_multi_poll(multi, nullptr, 0, int(std::max<qint64>(end - now(), 0)), nullptr);
}

// The game hears of an end only when nothing of the request can leave any more.
void Wire::tellOutcomes()
{
    for (auto it = exchanges.begin(); it != exchanges.end();) {
        const auto& [number, exchange] = *it;
        if (const std::optional<HttpResponse> outcome = exchange->takeOutcome()) {
            const News last{.request = number, .outcome = outcome};
            it = exchanges.erase(it);
            tell(last);
        } else {
            ++it;
        }
    }
}
