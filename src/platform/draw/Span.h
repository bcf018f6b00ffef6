#pragma once

#include <QRect>

#include <algorithm>

namespace draw {

// Pixels that lie side by side in a row.
struct Span {
    int begin = 0, end = 0;

    static Span across(const QRect& rect) { return {rect.left(), rect.left() + rect.width()}; }

    int length() const { return end - begin; }
    bool isEmpty() const { return end <= begin; }
    Span operator+(int shift) const { return {begin + shift, end + shift}; }
    Span operator&(Span other) const { return {std::max(begin, other.begin), std::min(end, other.end)}; }
    // With what lies between them.
    Span operator|(Span other) const { return {std::min(begin, other.begin), std::max(end, other.end)}; }
};

// What a picture does to a row, or to each of several.
struct Cover {
    Span ink;   // it changes nothing outside
    Span solid; // nothing shows through here
};

} // namespace draw
