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

struct Glow {
    QColor color = Qt::red;
    float blurX = 6, blurY = 6, strength = 2;

    bool operator==(const Glow&) const = default;
};

struct DropShadow {
    QColor color = Qt::black;
    float blurX = 4, blurY = 4, strength = 1;
    float distance = 4, angle = 45; // degrees, clockwise from the right

    bool operator==(const DropShadow&) const = default;
};

using Filter = std::variant<ColorMatrix, Glow, DropShadow>;
using Filters = std::vector<Filter>;
