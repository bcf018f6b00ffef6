// The poses of art/figures/poses.json: how a figure's parts turn from frame to frame.
#pragma once

#include "platform/data/Value.h"

#include <QHash>
#include <QPointF>

namespace moviec {

// A part against its parent.
struct Joint {
    double angle = 0;
    QPointF offset;
};

// A figure at one moment.
struct Stance {
    QHash<QString, Joint> joints;
    QStringList hidden; // "root" hides all
    QStringList shown;  // of the parts that are drawn only on demand

    static Stance read(const Value& parts);
    void add(const Stance& other, double weight);
    Stance towards(const Stance& other, double share) const;
};
using Stances = std::vector<Stance>; // one a frame

class Motion {
public:
    explicit Motion(const Value& pose);

    Stance at(double frame) const;

    // Stretched to that length, and striking on those frames. It strikes again where it has too few hits of its own.
    Stances perform(int length, const std::vector<int>& strikes = {}) const;

    int frames;
    std::vector<int> hits;

private:
    struct Key {
        int frame;
        QString ease;
        Stance stance;
    };
    std::vector<Key> keys;
};

// Adds the parts' turns to a motion: not at all at its ends, and fully in its middle.
void swell(Stances& stances, const Stance& most);

std::vector<int> numbersOf(const Value& list, int added = 0);

} // namespace moviec
