// world/curve.json: the one place where levels, prices, damage and rewards are tuned.
#pragma once

#include "worldpack/Source.h"

namespace worldpack {

class Curve {
public:
    explicit Curve(Entry file) : file(std::move(file)) {}

    // A row of "byLevel": straight lines between its points, level beyond its ends.
    double at(const QString& row, int level) const;

    // A row of "byName". A name that the row lacks is a mistake of the record that asked.
    double of(const QString& row, const QString& name, const Entry& asker) const;

    // The experience that leads from a level to the next.
    qint64 experience(int level) const;

    // Every row at every level, for the server.
    Value levels() const;

private:
    Entry file;
};

double hundredths(double number);

// Rounds to two digits, as a shopkeeper would: 1234 is 1200.
qint64 priceTag(double price);

} // namespace worldpack
