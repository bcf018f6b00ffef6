/*
 * Checks that a server's stored data outlives a sudden end, and that a failed start gives its
 * reason. The first test prepares a data folder with a server in this process, lets a separate
 * program serve the same folder, kills it amid calls and opens the folder once more to count what
 * was kept.
 */
#include "platform/data/Bytes.h"
#include "platform/io/Files.h"
#include "server/ServerTest.h"
#include "support/Processes.h"
#include "support/Waiting.h"

TEST(ServerAlone, KilledInTheMiddleOfCallsLosesNoAnsweredOne)
{
    const QTemporaryDir data;
    const ServerOptions options{inContent("server"), data.path(), 0, 1};
    QString key, password;
    {
        LocalServer server(options);
        server.setCharacter(Value::record({{"gold", 0}, {"tp", 0}}));
        key = server.openSession(LocalServer::readyId);
        password = server.readyAccount().password;
    }

    ServerProgram program(data.path());
    ASSERT_NE(program.url, "") << program.readAllStandardError().toStdString();
    const HttpRequest request = remoteCall(program.url, "CharacterService.addItems", {1, key, "gold_1,tp_1"});

    constexpr int callers = 8;
    int answered = 0;
    int cutOff = 0;
    // Each answer sends the caller's next request, so at most eight are under way at once. A
    // caller stops at its first failed reply, which is why cutOff ends at the number of callers.
    std::function<void(const HttpResponse&)> onAnswer = [&](const HttpResponse& response) {
        if (remoteReply(response)["status"] != 1) {
            ++cutOff;
            return;
        }
        // Equality makes the kill happen once, though answers already on their way may still raise
        // the count.
        if (++answered == 50)
            program.kill();
        sendHttp(request, onAnswer);
    };
    for (int caller = 0; caller < callers; ++caller)
        sendHttp(request, onAnswer);
    ASSERT_TRUE(handleEventsUntil([&] { return cutOff == callers; }));
    ASSERT_GE(answered, 50);
    program.waitForFinished();

    for (const QFileInfo& file : QDir(data.path()).entryInfoList({"server.sqlite*"}))
        for (const QString& secret : {key, bytes::sha256(key.toUtf8()), password})
            EXPECT_FALSE(files::read(file.filePath())->contains(secret.toUtf8()));

    const Value character = LocalServer(options).character();
    EXPECT_GE(character["gold"].toInt(), answered);
    // A call may have been stored without its answer getting out, at most one for each caller: 53
    // answers allow 53 to 61 gold.
    EXPECT_LE(character["gold"].toInt(), answered + callers);
    // Gold and tp come from one call, so they must be stored together or not at all.
    EXPECT_EQ(character["tp"], character["gold"]);
}

TEST(ServerAlone, SaysWhyItCannotStart)
{
    // Has to stay alive through the next check, since it holds the port.
    const LocalServer first({inContent("server"), {}, 0, 1});
    const ErrorLog errors;
    EXPECT_TRUE(
        LocalServer({inContent("server"), {}, quint16(QUrl(first.url()).port()), 1}).error().contains("in use"));
    EXPECT_TRUE(LocalServer({inContent("nothing"), {}, 0, 1}).error().contains("game data"));
}
