// A game for which the test is the PvP server: it says what happens, and hears what the client makes of it.
#pragma once

#include "pvp/PvPSocket.h"
#include "server/SocketService.h"
#include "support/GameTest.h"

#include <mutex>

// What passes between the test and the server's thread.
struct Script {
    std::mutex mutex;
    std::vector<std::pair<QString, Value>> toSay, heard;
};
inline Script script;

class Prompter final : public server::SocketService {
    void onEvent(server::Peer& peer, const QString& event, const Value& argument, server::Call&) override
    {
        if (event == "dismiss me")
            return peer.dismiss();
        const std::lock_guard lock(script.mutex);
        if (event != "cue")
            return script.heard.emplace_back(event, argument.copy()), void();
        for (const auto& [line, payload] : std::exchange(script.toSay, {}))
            sendToAll(line, payload);
    }
};
inline const server::SocketNamespace<Prompter> prompter("/staged-pvp");

class PromptedTest : public GameTest {
protected:
    PromptedTest() { script.heard.clear(), script.toSay.clear(); }

    // In place of the server's own lobby; from the village on.
    void meetPrompter() { Character.pvp_socket = server.url().replace("http", "ws") + "/staged-pvp"; }

    void push(const QString& event, const Value& payload = {})
    {
        {
            const std::lock_guard lock(script.mutex);
            script.toSay.emplace_back(event, payload.copy());
        }
        PvPSocket.emit("cue");
        settle();
    }

    // What the client has sent under that name, the oldest first.
    std::vector<Value> said(const QString& event)
    {
        settle(); // what it makes of the last event may still be on its way
        const std::lock_guard lock(script.mutex);
        std::vector<Value> payloads;
        for (const auto& [name, payload] : script.heard)
            if (name == event)
                payloads.push_back(payload);
        return payloads;
    }
};
