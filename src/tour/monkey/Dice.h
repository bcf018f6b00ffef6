#pragma once

#include <QPointF>

#include <random>
#include <vector>

// The same row of rolls for the same seed, everywhere.
class Dice {
public:
    explicit Dice(quint32 seed) : engine(seed) {}

    int below(int count) { return count > 0 ? int(engine() % quint32(count)) : 0; }
    bool chance(int percent) { return below(100) < percent; }
    QPointF pointWithin(int width, int height)
    {
        const int x = below(width), y = below(height);
        return QPointF(x, y);
    }
    template <class Item>
    const Item& oneOf(const std::vector<Item>& items)
    {
        return items[size_t(below(int(items.size())))];
    }

private:
    std::mt19937 engine;
};
