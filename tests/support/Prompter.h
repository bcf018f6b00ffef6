// The other end of a socket, for a test that plays the server: it says what happens, and hears what the client makes
// of it.
//
//     const server::SocketNamespace<Prompter> prompter("/staged");
//
// Whoever sends "cue" there makes it say what the script holds.
#pragma once

#include "server/SocketService.h"

#include <mutex>

// What passes between the test and the server's thread.
struct Script {
    std::mutex mutex;
    std::vector<std::pair<QString, Value>> toSay, heard;

    void clear() { heard.clear(), toSay.clear(); }
    void add(const QString& event, const Value& payload)
    {
        const std::lock_guard lock(mutex);
        toSay.emplace_back(event, payload.copy());
    }
};
inline Script script;

class Prompter : public server::SocketService {
    virtual void say(const QString& event, const Value& payload) { sendToAll(event, payload); }

    void onEvent(server::Peer& peer, const QString& event, const Value& argument, server::Call&) override
    {
        if (event == "dismiss me")
            return peer.dismiss();
        const std::lock_guard lock(script.mutex);
        if (event != "cue")
            return script.heard.emplace_back(event, argument.copy()), void();
        for (const auto& [line, payload] : std::exchange(script.toSay, {}))
            say(line, payload);
    }
};
