// Keys for what is drawn: equal hashes stand for equal pixels.
#pragma once

#include <QRect>
#include <QTransform>

#include <array>
#include <bit>

namespace draw {

class Hash {
public:
    template <class... Parts>
    explicit Hash(const Parts&... parts)
    {
        (add(parts), ...);
    }

    // Each number is mixed into what the earlier ones left, so order counts: Hash(1, 2) and
    // Hash(2, 1) differ. The shift carries high bits down, which the multiplication can't do.
    void add(std::integral auto number)
    {
        state = (state ^ quint64(number)) * 0x9e3779b97f4a7c15;
        state ^= state >> 29;
    }
    // Goes by the bits, so 0.0 and -0.0 give different keys.
    void add(double number) { add(std::bit_cast<quint64>(number)); }
    void add(Hash other) { add(other.state); }
    // The casts through quint32 keep a negative y from overwriting x.
    void add(QPoint point) { add(quint64(quint32(point.x())) << 32 | quint32(point.y())); }
    void add(const QRect& rect) { add(Hash(rect.topLeft(), rect.bottomRight())); }
    void add(const QTransform& m) { add(Hash(m.m11(), m.m12(), m.m21(), m.m22(), m.dx(), m.dy())); }
    template <size_t count>
    void add(const std::array<float, count>& numbers)
    {
        for (const float number : numbers)
            add(double(number));
    }

    quint64 value() const { return state; }
    bool operator==(const Hash&) const = default;

private:
    quint64 state = 0x243f6a8885a308d3;
};

} // namespace draw
