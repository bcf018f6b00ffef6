#pragma once

#include "platform/data/Value.h"

#include <QMap>

// What the server keeps, a line for each thing: the player's "character.gold" is "2500".
using Ledger = QMap<QString, QString>;
Ledger ledgerOf(const Value& books, const Value& characterId);

struct Change {
    QString name, was, is;

    bool isOwn() const;        // the player's
    bool isPossession() const; // which they would count
    bool operator==(const Change&) const = default;
};

// Without what a mere look writes down.
std::vector<Change> changesBetween(const Ledger& before, const Ledger& after);

// How much a line says that there is of its thing.
qint64 countIn(const QString& line);
