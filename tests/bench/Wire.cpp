// The wire and the local server.
#include "support/Wire.h"

#include "bench/Figure.h"
#include "platform/data/Amf.h"
#include "platform/data/Json.h"
#include "server/LocalServer.h"
#include "support/Checkout.h"
#include "support/Waiting.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

namespace {

// A server that keeps its state on disk, as a player's does.
struct RunningServer {
    HttpRequest callOf(const QString& method, const Value& argument)
    {
        return remoteCall(server.url(), method, {LocalServer::readyId, key, argument});
    }

    QTemporaryDir data;
    LocalServer server{{inContent("server"), data.path(), 0, 1}};
    QString key = server.openSession(LocalServer::readyId);
};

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

// Every call changes the character, and so waits for the disk.
FIGURE_ONCE("server-load", kMillisecond)
{
    constexpr int clients = 50;
    constexpr int total = 5000;
    RunningServer running;
    running.server.setCharacter(Value::record({{"gold", 0}}));
    const HttpRequest request = running.callOf("CharacterService.addItems", "gold_1");
    int sent = 0, ended = 0, succeeded = 0;
    std::function<void(const HttpResponse&)> onAnswer = [&](const HttpResponse& response) {
        ++ended;
        succeeded += remoteReply(response)["status"] == 1;
        if (sent++ < total)
            sendHttp(request, onAnswer);
    };
    QElapsedTimer timer;
    timer.start();
    for (auto _ : state) {
        for (; sent < clients; ++sent)
            sendHttp(request, onAnswer);
        handleEventsUntil([&] { return ended == total; });
    }
    cancelAllHttp();
    report(state, total * 1000.0 / double(timer.elapsed()), "calls/s");
    if (succeeded != total || running.server.character()["gold"] != total)
        state.SkipWithError("calls were lost");
}

FIGURE("amf-read", kMillisecond)
{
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
