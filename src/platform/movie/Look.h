// What changes the look of an element without changing its drawing.
#pragma once

#include <QColor>

#include <array>
#include <variant>
#include <vector>

// channel × multiplier + offset, for red, green, blue and alpha; offsets count from -255 to 255.
struct ColorTransform {
    std::array<float, 4> multiplier{1, 1, 1, 1};
    std::array<float, 4> offset{};

    // One solid colour; transparency is kept.
    static ColorTransform tint(QColor color)
    {
        return {{0, 0, 0, 1}, {float(color.red()), float(color.green()), float(color.blue()), 0}};
    }

    bool operator==(const ColorTransform&) const = default;
};

// Four rows (red, green, blue, alpha) of four factors and an offset from -255 to 255.
struct ColorMatrix {
    std::array<float, 20> values{1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0};

    static ColorMatrix saturation(float amount); // 0 is grey; luminance weights 0.3086, 0.6094, 0.082
    static ColorMatrix brightness(float factor);

    bool operator==(const ColorMatrix&) const = default;
};

// What becomes of the drawing that glows or casts a shadow.
enum class Source {
    Drawn,
    Hidden, // only the glow is left
    CutOut, // that too, and none of it where the drawing was
};

struct Glow {
    QColor color = Qt::red;
    float blurX = 6, blurY = 6, strength = 2;
    bool inside = false; // it falls inwards from the edge
    Source source = Source::Drawn;

    bool operator==(const Glow&) const = default;
};

struct DropShadow {
    QColor color = Qt::black;
    float blurX = 4, blurY = 4, strength = 1;
    float distance = 4, angle = 45; // degrees, clockwise from the right
    bool inside = false;
    Source source = Source::Drawn;

    bool operator==(const DropShadow&) const = default;
};

struct Blur {
    float blurX = 4, blurY = 4;

    bool operator==(const Blur&) const = default;
};

using Filter = std::variant<ColorMatrix, Glow, DropShadow, Blur>;
using Filters = std::vector<Filter>;

// How an element mixes with what lies behind it. All but Normal first draw it and its children by themselves. Alpha and
// Erase cut out what lies behind, up to the nearest ancestor that isn't Normal; without one they do nothing.
enum class Blend : quint8 {
    Normal,
    Layer,
    Multiply,
    Screen,
    Lighten,
    Darken,
    Difference,
    Add,
    Subtract,
    Invert,
    Alpha,
    Erase,
    Overlay,
    HardLight,
};
