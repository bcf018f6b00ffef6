#pragma once

#include <QStringList>

#include <map>

// What the character has, counted, so that one moment can be compared with another.
class Holdings {
public:
    // By the id of a thing ("wpn_02"), by what stands before the "_" of a reward ("gold", "tokens"), or by "level" and
    // the like.
    using Counts = std::map<QString, qint64>;

    static Holdings now();

    Counts changesSince(const Holdings& before) const;    // how much more there is of each, or less
    QStringList gainsSince(const Holdings& before) const; // as a reward list

private:
    Counts counts;
};
