// The chat, with all its clients in this process.
#include "bench/Figure.h"
#include "net/socket/SocketClient.h"
#include "server/LocalServer.h"
#include "support/Checkout.h"
#include "support/Waiting.h"

#include <QTemporaryDir>

#include <list>

// From the sending of a line until the last of 200 players has it. The server keeps it on disk first.
FIGURE("chat-fanout", kMillisecond)
{
    constexpr int players = 200;
    const QTemporaryDir data;
    LocalServer server({inContent("server"), data.path(), 0, 1});
    // A list builds each client in place and doesn't move it when more are added.
    std::list<SocketClient> clients;
    int greeted = 0;
    int heard = 0;
    for (int number = 0; number < players; ++number) {
        const QString name = "Talker" + QString::number(number);
        const int account = server.createAccount(name, "a password");
        SocketClient& client =
            clients.emplace_back(server.url() + "/global-chat", SocketClient::Settings{.revision = 3});
        // The handlers are set before connect, so that no history can arrive uncounted.
        client.on("history", [&](const Value&) { ++greeted; });
        client.on("message", [&](const Value&) { ++heard; });
        client.send("auth", Value::record({{"character_id", server.createCharacter(account, name)},
                                           {"session_key", server.openSession(account)}}));
        client.send("open-chatbox");
        client.connect();
        // Clients are let in one after another. All of them add to greeted, so after client number
        // 0 it must be at least 1, and after number 199 it must be 200.
        if (!handleEventsUntil([&] { return greeted > number; }))
            return state.SkipWithError("a client was not let in");
    }
    for (auto _ : state) {
        server.setTime(server.time().addSecs(3));
        // The count is shared by all clients and starts anew for each line. The sender's own copy
        // counts too: one sending has to be heard 200 times before the turn ends.
        heard = 0;
        clients.front().send("sendMessage", "Who comes hunting? I have badges for two zones.");
        if (!handleEventsUntil([&] { return heard == players; }))
            state.SkipWithError("a line was lost");
    }
}
