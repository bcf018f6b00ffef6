// How a live server may say the same in other words than the local one. The game must look no different. With any habit
// it says nothing of what the game doesn't read.
#pragma once

#include "net/AmfManager.h"
#include "tour/Playthrough.h"

#include <mutex>

enum class Habit {
    None,
    Text, // every number but 0 is a text, and a list has a gap (`platform/data/Gaps.h`)
    Null, // an optional field that is left out comes as null
};

// Knows which fields are optional from what it has said so far: those that only some records of a list have, or only
// some answers to a call. What no answer has had, it can't know.
class Accent {
public:
    Value say(Habit habit, const QString& name, const Value& reply);
    // The same for the answer to that call.
    Value reply(Habit habit, const QString& method, const Value& arguments, const Value& reply);

    // From now on the server has the habit in its answers, on its sockets and in the game data. But a table takes null
    // for a value, so there is none there.
    void teach(LocalServer& server, Habit habit);

private:
    QByteArray sayBody(Habit habit, const server::Request& request, const QByteArray& body);
    QString sayFrame(Habit habit, const QString& frame);
    void learn(const QString& place, const Value& value);
    Value inOtherWords(Habit habit, const QString& place, const Value& value) const;

    std::mutex speaking; // a server has a thread of its own
    QHash<QString, QStringList> fieldsAt;
};

// A game whose server has a habit. The accent outlives it.
class AccentedPlaythrough : public Playthrough {
public:
    AccentedPlaythrough(const QString& contentFolder, Accent& accent, Habit habit)
        : Playthrough(contentFolder), accent(accent), habit(habit)
    {
        accent.teach(server, habit);
    }
    // No server says that the connection is lost.
    void answer(const QString& method, const Value& reply) override
    {
        Playthrough::answer(method,
                            AmfManager::isConnectionLost(reply) ? reply : accent.reply(habit, method, {}, reply));
    }

private:
    Accent& accent;
    const Habit habit;
};
