// One request as a service sees it. It runs as one transaction.
#pragma once

#include "server/Passwords.h"
#include "server/Player.h"
#include "server/Store.h"
#include "server/World.h"

#include <QRandomGenerator>

namespace server {

struct Call {
    Store& store;
    World& world;
    const QDateTime now; // in the time zone whose midnight ends the day
    const qint64 uptime; // milliseconds, on a clock that nobody can set: for whatever lives in memory only
    const QString baseUrl;
    Passwords& passwords;
    QRandomGenerator& dice; // for all luck, but never for a secret (`randomHex`)

    Value arguments; // of a web path: the pieces that stand for its "*"s
    Value body;      // of a web request

    QStringList leftUnsettled; // the names of settlements that have failed (Settlement.h)

    Value operator[](int index) const { return arguments[index]; }

    // All days are the player's own, of 23 to 25 hours: whatever has a `date()` comes from `now` or from these.
    QDateTime startOf(QDate day) const { return day.startOfDay(now.timeZone()); }
    QDateTime moment(const Value& secondsSince1970) const
    {
        return QDateTime::fromSecsSinceEpoch(secondsSince1970.toInt64(), now.timeZone());
    }
    // Of the date of what can be had once a day. Who travels west may meet a day again, but not what it brought.
    bool isToday(const Value& date) const
    {
        const QDate day = QDate::fromString(date.toString(), Qt::ISODate);
        return day == now.date() || day == now.date().addDays(1);
    }

    // The caller's character; refuses unless the session key belongs to its account.
    Player player(const Value& characterId, const Value& sessionKey);
    // Anybody's character; refuses if there is none.
    Player character(const Value& id);
    bool hasCharacter(const Value& id); // an id that was stored may have been deleted since
    // State that belongs to no one player, under a key such as "clan/3". Changed in place.
    Value shared(const QString& key) { return store.state(Store::Table::Shared, key); }

    // Refuses unless that argument is the integrity value over all the arguments before it.
    void verifyIntegrity(int index) const;

    QString assetUrl(const QString& path = {}) const { return baseUrl + "/assets/" + path; }
};

} // namespace server
