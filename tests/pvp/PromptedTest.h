// A game for which the test is the PvP server.
#pragma once

#include "pvp/PvPSocket.h"
#include "support/GameTest.h"
#include "support/Prompter.h"

inline const server::SocketNamespace<Prompter> prompter("/staged-pvp");

class PromptedTest : public GameTest {
protected:
    PromptedTest() { script.clear(); }

    // In place of the server's own lobby; from the village on.
    void meetPrompter() { Character.pvp_socket = server.url().replace("http", "ws") + "/staged-pvp"; }

    void push(const QString& event, const Value& payload = {})
    {
        script.add(event, payload);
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
