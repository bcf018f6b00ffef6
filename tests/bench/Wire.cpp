// The wire and the local server.
#include "support/Wire.h"

#include "bench/Figure.h"
#include "platform/data/Amf.h"
#include "platform/data/Json.h"
#include "server/LocalServer.h"
#include "support/Checkout.h"
#include "support/TlsDoor.h"
#include "support/Waiting.h"

#include <QElapsedTimer>
#include <QTcpSocket>
#include <QTemporaryDir>

#include <list>

namespace {

// A server that keeps its state on disk, as a player's does.
struct RunningServer {
    // Puts the id and the session key before the caller's own argument, as the server's methods
    // here expect them. The call goes straight to the server's address, so tests that go through a
    // TlsDoor build theirs with remoteCall().
    HttpRequest callOf(const QString& method, const Value& argument)
    {
        HttpRequest call = remoteCall(server.url(), method, {LocalServer::readyId, key, argument});
        call.mayArriveTwice = true; // so that its connection is used again, whatever the pause
        return call;
    }

    // The order of these three matters. The server is given the directory's path and the key comes
    // from the running server, so each needs the one before it. They are destroyed in reverse, so
    // the directory is removed only after the server has gone.
    QTemporaryDir data;
    LocalServer server{{inContent("server"), data.path(), 0, 1}};
    QString key = server.openSession(LocalServer::readyId);
};

// Writes the request by hand for a plain socket. The length counts the bytes of the body, and no
// Connection header is sent, which in HTTP/1.1 means that the connection stays open for the next
// request. Other headers of the request are left out.
QByteArray bytesOf(const HttpRequest& request)
{
    return request.method + ' ' + request.url.path().toLatin1() +
           " HTTP/1.1\r\nHost: " + request.url.authority().toLatin1() +
           "\r\nContent-Length: " + QByteArray::number(request.body.size()) + "\r\n\r\n" + request.body;
}

// Compares the size with what the head promises: if the blank line begins at byte 60 and
// Content-Length is 25, the answer is whole at 60 + 4 + 25 = 89 bytes. More bytes than that don't
// match either, so only one answer may be waiting at a time.
bool isWholeAnswer(const QByteArray& bytes)
{
    static const QByteArray length = "Content-Length: ";
    const qsizetype head = bytes.indexOf("\r\n\r\n"), field = bytes.indexOf(length) + length.size();
    return head > 0 && bytes.size() == head + 4 + bytes.mid(field, bytes.indexOf('\r', field) - field).toInt();
}

// Of the thread that asks.
double processorMilliseconds()
{
    // Time asleep or spent by other threads isn't counted. Two seconds and 500,000 nanoseconds
    // give 2000.5.
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return 1e3 * double(time.tv_sec) + 1e-6 * double(time.tv_nsec);
}

// Mixes text, whole numbers, fractions, truth values and nested values, so that a reader meets
// each kind. Dividing by 7 gives mostly fractions with many digits. The same count gives the same
// records in every run.
Value itemRecords(int count)
{
    Value records = Value::list();
    for (int number = 0; number < count; ++number) {
        const QString digits = QString::number(number);
        records.push(Value::record({{"id", "wpn_" + digits},
                                    {"name", "Reed Blade " + digits},
                                    {"description", "Cut from the moor at dawn, the " + digits + "th of its kind."},
                                    {"level", number % 100},
                                    {"price_gold", number * 37},
                                    {"chance", number / 7.0},
                                    {"premium", number % 2 == 0},
                                    {"effects", {"burn", number % 5}}}));
    }
    return records;
}

} // namespace

FIGURE("server-call", kMillisecond)
{
    RunningServer running;
    for (auto _ : state)
        if (remoteReply(fetch(running.callOf("SystemLogin.getCharacterData", {})))["status"] != 1)
            state.SkipWithError("the call failed");
}

// What a purchase over HTTPS costs the game's thread. Others read the certificates and shake hands, for which a frame
// has no time.
FIGURE_ONCE("secure-call-on-game-thread", kMillisecond)
{
    constexpr int calls = 200;
    RunningServer running;
    const TlsDoor door(running.server.url());
    // Built once, before anything is timed, so its encoding isn't in the figure. It goes to the
    // door but carries a key of the server behind it.
    const HttpRequest call =
        remoteCall(door.url(), "SystemLogin.getCharacterData", {LocalServer::readyId, running.key});
    double spent = 0;
    for (auto _ : state)
        for (int count = -1; count < calls; ++count) { // the first costs more
            const double before = processorMilliseconds();
            if (remoteReply(fetch(call))["status"] != 1)
                state.SkipWithError("the call failed");
            // The count runs from -1 to 199: 201 calls are made and the last 200 are summed.
            // Dividing by calls is right for a single turn of the outer loop.
            spent += count < 0 ? 0 : processorMilliseconds() - before;
        }
    report(state, spent / calls, "ms");
}

// One of several in a row, over HTTPS. The first costs two more round trips.
FIGURE_ONCE("purchase-60-ms-away", kMillisecond)
{
    constexpr int purchases = 10;
    RunningServer running;
    const TlsDoor door(running.server.url(), 60);
    const HttpRequest purchase =
        remoteCall(door.url(), "CharacterService.buyItem", {LocalServer::readyId, running.key, "item_02", 1});
    double spent = 0;
    for (auto _ : state)
        for (int count = -1; count < purchases; ++count) {
            // The clock on the wall, not the processor's: most of a distant purchase is waiting,
            // which the thread's processor time would leave out.
            QElapsedTimer timer;
            timer.start();
            if (remoteReply(fetch(purchase))["status"] != 1)
                state.SkipWithError("nothing was bought");
            spent += count < 0 ? 0 : double(timer.nsecsElapsed()) / 1e6;
        }
    report(state, spent / purchases, "ms");
}

// Fifty clients with a connection each, which ask again as soon as they are answered. Every call changes the character,
// and so waits for the disk.
FIGURE_ONCE("server-load", kMillisecond)
{
    constexpr int clients = 50;
    constexpr int total = 20'000;
    RunningServer running;
    // Starts from nothing, so that the gold at the end tells how many calls took effect.
    running.server.setCharacter(Value::record({{"gold", 0}}));
    const QByteArray request = bytesOf(running.callOf("CharacterService.addItems", "gold_1"));
    int sent = 0, answered = 0;
    // A list, since sockets can be neither copied nor moved, and the handlers below keep referring
    // to them while more are added.
    std::list<QTcpSocket> sockets;
    // Counts even when it no longer sends: each of the 50 clients asks once more after the last
    // request has gone, so sent ends at 20,050 with 20,000 written. The flush hands the bytes over
    // without waiting for the event loop.
    const auto ask = [&](QTcpSocket& socket) {
        if (sent++ < total) {
            socket.write(request);
            socket.flush();
        }
    };
    for (int client = 0; client < clients; ++client) {
        QTcpSocket& socket = sockets.emplace_back();
        socket.connectToHost("127.0.0.1", quint16(QUrl(running.server.url()).port()));
        socket.waitForConnected();
        QObject::connect(&socket, &QTcpSocket::readyRead, &socket, [&] {
            // Peeking leaves a partial answer in place until the rest arrives. The whole answer,
            // head included, must fit into these 4096 bytes, or it would never count as whole.
            if (isWholeAnswer(socket.peek(4096))) {
                socket.readAll();
                ++answered;
                ask(socket);
            }
        });
    }
    // Starts once all are connected, so connecting isn't measured.
    QElapsedTimer timer;
    timer.start();
    for (auto _ : state) {
        // One request for each client sets it going; from then on each answer sends the next.
        for (QTcpSocket& socket : sockets)
            ask(socket);
        handleEventsUntil([&] { return answered == total; });
    }
    report(state, total * 1000.0 / double(timer.elapsed()), "calls/s");
    // Each call adds one gold, so a call that was answered but not kept shows here, and so does
    // one that was carried out twice.
    if (running.server.character()["gold"] != total)
        state.SkipWithError("calls were lost");
}

// The 99th percentile of a call's time while 20 connections guess passwords, each time for another account: so none of
// the guesses is slowed down.
FIGURE_ONCE("call-beside-guesses", kMillisecond)
{
    constexpr int guessers = 20, calls = 500;
    const QTemporaryDir data;
    LocalServer server({inContent("server"), data.path()});
    const QString key = server.openSession(LocalServer::readyId);
    int guesses = 0;
    // A std::function, so that it can hand itself on as the handler of its own reply. Each reply
    // sends the next guess, which keeps 20 under way.
    std::function<void(const HttpResponse&)> guess = [&](const HttpResponse&) {
        const QString name = "nobody" + QString::number(++guesses);
        sendHttp(remoteCall(server.url(), "CharacterService.deleteCharacter", {1, key, name, "a guess"}), guess);
    };
    for (int guesser = 0; guesser < guessers; ++guesser)
        guess({});
    std::vector<double> times;
    for (auto _ : state)
        for (int call = 0; call < calls; ++call) {
            QElapsedTimer timer;
            timer.start();
            const HttpResponse response =
                fetch(remoteCall(server.url(), "CharacterService.addItems", {1, key, "gold_1"}));
            times.push_back(double(timer.nsecsElapsed()) / 1e6);
            if (remoteReply(response)["status"] != 1)
                state.SkipWithError("the call failed");
        }
    // The guesses refer to variables of this function, so they have to end before it returns.
    cancelAllHttp();
    std::ranges::sort(times);
    // Index 495 of 500 sorted times: only four calls come after it.
    report(state, times[calls * 99 / 100], "ms");
    // The loop above sends the first 20 itself. Only a higher count shows that a reply led to
    // another guess, and that the calls had company.
    if (guesses <= guessers)
        state.SkipWithError("no guess was answered");
}

FIGURE("amf-read", kMillisecond)
{
    // Written before the loop, so that only reading is timed. The check below keeps the figure
    // honest should the records ever shrink.
    const QByteArray megabyte = amf::write({{}, {{"/1/onResult", "null", itemRecords(9400)}}});
    if (megabyte.size() < 1'000'000)
        state.SkipWithError("the reply is too small");
    for (auto _ : state)
        benchmark::DoNotOptimize(amf::read(megabyte));
}

FIGURE("json-read", kMillisecond)
{
    const QByteArray twentyMegabytes = json::write(itemRecords(103'000));
    if (twentyMegabytes.size() < 20'000'000)
        state.SkipWithError("the text is too small");
    for (auto _ : state)
        benchmark::DoNotOptimize(json::read(twentyMegabytes));
}

// As somebody would choose them who knows how keys are hashed, but not where this run begins.
FIGURE("record-of-chosen-keys", kMillisecond)
{
    constexpr int many = 20'000;
    // FNV-1a, but over UTF-16 units instead of bytes, followed by a mixing step. The shift binds
    // tighter than the ^, so the upper half is folded into the lower one before and after the
    // multiplication.
    const auto hashOf = [](const QString& key) {
        quint32 hash = 2166136261u;
        for (const QChar letter : key)
            hash = (hash ^ letter.unicode()) * 16777619u;
        hash = (hash ^ hash >> 16) * 0x9E3779B1u;
        return hash ^ hash >> 16;
    };
    // Keeps keys whose lowest 16 bits are under 1024, about one in 64, so some 1.28 million
    // numbers are tried. In a table that took its places from these bits, the 20,000 keys would
    // crowd into 1024 of 65,536, about twenty to each.
    QStringList chosen;
    for (int number = 0; chosen.size() < many; ++number)
        if (const QString key = QString::number(number, 36); (hashOf(key) & 0xFFFF) < 1024)
            chosen << key;
    for (auto _ : state) {
        Value record = Value::record();
        for (const QString& key : chosen)
            record.set(key, 1);
        benchmark::DoNotOptimize(record);
    }
}
