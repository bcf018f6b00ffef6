// Passwords, whose check is slow on purpose: it holds up nobody else, and slows down who guesses.
#pragma once

#include "platform/data/Value.h"

#include <QHash>
#include <QSet>
#include <QThreadPool>

#include <functional>
#include <optional>

namespace server {

// What a call throws when it needs a digest that isn't there yet. It is undone, and runs again once another thread has
// made the digest. No call needs two.
struct MissingDigest {
    QByteArray password;
    int rounds = 0;
    QByteArray salt;
    bool isFromKnownDevice = false; // which has logged in to that account before

    bool operator==(const MissingDigest&) const = default;
};

class Passwords {
public:
    explicit Passwords(int rounds);
    ~Passwords();

    // For a new account. The rounds stand in it, so that they can rise without locking anybody out.
    QByteArray digestOf(const QString& password, const QString& username) const;
    // Takes as long if nothing is stored, so that the time doesn't tell who has an account.
    bool isRight(const QString& password, const QString& username, const QByteArray& stored,
                 bool isFromKnownDevice) const;

    // Runs `next` with the digest at hand: later, or within this call. False if too many wait for theirs. Each account
    // has a place of its own for the devices that it knows. Those and strangers never wait for each other.
    bool provide(const MissingDigest& missing, const std::function<void()>& next);
    void provideNow(const MissingDigest& missing, const std::function<void()>& next);

    // Whoever guesses at one account waits longer after each wrong guess; `patience` is that of
    // world/rules/server.json.
    void refuseHaste(const QString& guesser, qint64 uptime, const Value& patience) const;
    void noteGuess(const QString& guesser, bool isRight, qint64 uptime, const Value& patience);

private:
    struct Guesses {
        int wrong = 0;
        qint64 last = 0;
    };
    struct Digest {
        MissingDigest of;
        QByteArray text;
    };

    QByteArray digest(const MissingDigest& wanted) const;
    QByteArray saltFor(const QString& username) const;
    void runWith(Digest digest, const std::function<void()>& next);

    const int rounds;
    const QByteArray secret;
    std::optional<Digest> atHand;
    QHash<QString, Guesses> guesses;
    int strangers = 0;       // under way
    QSet<QByteArray> owners; // likewise, by their accounts' salts
    QObject home;
    QThreadPool strangersWorkers, ownersWorkers; // the last members: they wait for what still runs
};

} // namespace server
