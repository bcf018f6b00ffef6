// The server behind its HTTP side: finds the function for a request and runs it as one transaction.
#pragma once

#include "server/Call.h"
#include "server/LocalServer.h"
#include "server/Refusal.h"
#include "server/Settlement.h"

#include <QElapsedTimer>
#include <QTimeZone>

#include <optional>

namespace server {

struct Method;

class Game {
public:
    explicit Game(const ServerOptions& options);

    // For requests. What these answer may leave only when `saveRequests` says so. They may throw a MissingDigest or,
    // when nothing of the requests since the last saving remains, a ShareLost.
    Value callRemote(const QString& name, const Value& arguments);                     // a refusal is a reply too
    Value callWeb(const QString& path, const Value& body, const QString& bearerToken); // throws its Refusal
    // `name` is that of what is called, which has a luck of its own.
    template <class Work>
    Value request(const QString& name, Work work)
    {
        turnToOwnDays();
        Call call{store, world, now(), uptime(), baseUrl, passwords, diceFor(name)};
        for (;;) {
            try {
                return isAlone ? store.transaction([&] { return work(call); })
                               : store.share([&] { return work(call); });
            } catch (const FailedSettlement& failed) {
                call.leftUnsettled << failed.name;
            }
        }
    }
    bool hasUnsaved() const { return store.hasShared(); }
    bool saveRequests() { return store.saveShared(); } // false: nothing of them remains
    bool isAlone = false;                              // each request is saved by itself
    // The names of the requests since then that have left the caller with less of anything.
    std::optional<QStringList> payments;

    // For all else: on disk when this returns.
    template <class Work>
    Value transaction(Work work)
    {
        beforeOthers();
        turnToOwnDays();
        Call call{store, world, now(), uptime(), baseUrl, passwords, diceFor({})};
        return withDigest([&] { return store.transaction([&] { return work(call); }); });
    }
    // Makes a digest that is missing on the spot.
    template <class Work>
    Value withDigest(Work work)
    {
        try {
            return work();
        } catch (const MissingDigest& missing) {
            Value result;
            passwords.provideNow(missing, [&] { result = work(); });
            return result;
        }
    }
    std::function<void()> beforeOthers = [this] { saveRequests(); };

    QDateTime now() const
    {
        return fixedTime.value_or(QDateTime::currentDateTimeUtc().addMSecs(clockShift))
            .toTimeZone(hasOwnDays ? zone : QTimeZone::utc());
    }
    qint64 uptime() const { return timeTurned + (fixedTime ? 0 : sinceStart.elapsed()); }
    void setTime(const QDateTime& time); // from now on both clocks stand, and only `now` can be turned back

    // Tried once on each day of UTC (OwnDays.h): before anything else on it, when nobody can have played.
    void turnToOwnDays();

    World world;
    Passwords passwords;
    QString baseUrl;

private:
    QRandomGenerator& diceFor(const QString& name);
    Value serve(const Method& method, Player& player, Call& call, const QString& name);

    Store store;
    QTimeZone zone; // the player's
    bool hasOwnDays = false;
    QDate triedOn;           // by UTC
    const qint64 clockShift; // milliseconds
    std::optional<QDateTime> fixedTime;
    QElapsedTimer sinceStart;
    qint64 timeTurned = 0; // milliseconds
    const std::optional<quint32> seed;
    std::map<QString, QRandomGenerator> seededDice; // by name
};

Value replyTo(const Refusal& refusal);

} // namespace server
