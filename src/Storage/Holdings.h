#pragma once

#include <QStringList>

#include <map>

// What the character has, counted, so that one moment can be compared with another.
class Holdings {
public:
    static Holdings now();

    bool operator==(const Holdings&) const = default;
    qint64 countOf(const QString& id) const; // a price's currency, too
    bool lacksAnyOf(const Holdings& before) const;        // something has been paid, or has gone
    QStringList gainsSince(const Holdings& before) const; // as a reward list

private:
    // By the id of a thing ("wpn_02"), by what stands before the "_" of a reward ("gold", "tokens"), or by "level" and
    // the like.
    std::map<QString, qint64> counts;
};
