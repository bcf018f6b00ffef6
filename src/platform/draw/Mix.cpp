/*
 * Mixes rows of premultiplied pixels in whole numbers from 0 to 255. mixRow picks the mode once
 * for a row and mix runs through the pixels with that mode compiled in. For each pixel, one
 * `mixed` settles the alpha and the other works out a color channel from a Pair. Channels stay
 * premultiplied throughout, so none may exceed the alpha of its pixel.
 */
#include "platform/draw/Mix.h"

#include <algorithm>

namespace draw {
namespace {

// Of two numbers up to 255, taken as parts of one.
constexpr int product(int one, int other)
{
    // Divides by 255 with rounding, but without a division: 255 * 255 + 128 is 65153, plus 254 is
    // 65407, and 65407 >> 8 is 255.
    const int twice = one * other + 128;
    return (twice + (twice >> 8)) >> 8;
}

// A channel of what is on top and of what lies behind, each with its alpha.
struct Pair {
    int top, topAlpha, back, backAlpha;

    // Where only one of them is, it stays as it is.
    int apart() const { return product(top, 255 - backAlpha) + product(back, 255 - topAlpha); }
    // Weighting each side by the other's alpha makes them comparable. A top of 100 with alpha 200
    // and a back of 50 with alpha 100 are both half bright, and both come out as 39.
    int topOnBack() const { return product(top, backAlpha); }
    int backOnTop() const { return product(back, topAlpha); }
    int both() const { return product(topAlpha, backAlpha); }
};

int hardLight(int color, int alpha, int other, int otherAlpha)
{
    // The darker half multiplies, the lighter half screens. With both opaque, 64 on 100 gives 2 *
    // 25 = 50, and 192 on 100 gives 255 - 2 * 38 = 179.
    if (2 * color <= alpha)
        return 2 * product(color, other);
    return product(alpha, otherAlpha) - 2 * product(alpha - color, otherAlpha - other);
}

template <Blend blend>
int mixed(const Pair& pair)
{
    if constexpr (blend == Blend::Multiply)
        return pair.apart() + product(pair.top, pair.back);
    else if constexpr (blend == Blend::Screen)
        return pair.top + pair.back - product(pair.top, pair.back);
    else if constexpr (blend == Blend::Lighten)
        return pair.apart() + std::max(pair.topOnBack(), pair.backOnTop());
    else if constexpr (blend == Blend::Darken)
        return pair.apart() + std::min(pair.topOnBack(), pair.backOnTop());
    else if constexpr (blend == Blend::Difference)
        return pair.apart() + std::abs(pair.topOnBack() - pair.backOnTop());
    else if constexpr (blend == Blend::Add)
        return pair.apart() + std::min(pair.both(), pair.topOnBack() + pair.backOnTop());
    else if constexpr (blend == Blend::Subtract)
        return pair.apart() + std::max(0, pair.backOnTop() - pair.topOnBack());
    else if constexpr (blend == Blend::Invert)
        return product(pair.back, 255 - pair.topAlpha) + pair.both() - pair.backOnTop();
    else if constexpr (blend == Blend::Overlay)
        return pair.apart() + hardLight(pair.back, pair.backAlpha, pair.top, pair.topAlpha);
    else if constexpr (blend == Blend::HardLight)
        return pair.apart() + hardLight(pair.top, pair.topAlpha, pair.back, pair.backAlpha);
    else
        return pair.top + product(pair.back, 255 - pair.topAlpha);
}

template <Blend blend>
QRgb mixed(QRgb top, QRgb back)
{
    const int topAlpha = qAlpha(top), backAlpha = qAlpha(back);
    if constexpr (blend == Blend::Alpha || blend == Blend::Erase) {
        // These two only scale what lies behind, alpha included, and ignore the top's color.
        const int kept = blend == Blend::Alpha ? topAlpha : 255 - topAlpha;
        return qRgba(product(qRed(back), kept), product(qGreen(back), kept), product(qBlue(back), kept),
                     product(backAlpha, kept));
    } else {
        // Covered by either: 128 and 128 give 256 - 64 = 192. Inverting adds no cover of its own.
        const int alpha = blend == Blend::Invert ? backAlpha : topAlpha + backAlpha - product(topAlpha, backAlpha);
        const auto channel = [&](int one, int other) {
            // The products are rounded one by one, so their sum can miss the valid range by a
            // little.
            return std::clamp(mixed<blend>({one, topAlpha, other, backAlpha}), 0, alpha);
        };
        return qRgba(channel(qRed(top), qRed(back)), channel(qGreen(top), qGreen(back)),
                     channel(qBlue(top), qBlue(back)), alpha);
    }
}

template <Blend blend>
void mix(QRgb* target, int count, const QRgb* source, int opacity)
{
    for (int at = 0; at < count; ++at) {
        QRgb top = source[at];
        // An empty pixel changes nothing, except in Alpha, where it clears what lies behind.
        if (top == 0 && blend != Blend::Alpha)
            continue;
        // All four channels shrink together, or the pixel would no longer be premultiplied.
        if (opacity < 255)
            top = qRgba(product(qRed(top), opacity), product(qGreen(top), opacity), product(qBlue(top), opacity),
                        product(qAlpha(top), opacity));
        target[at] = mixed<blend>(top, target[at]);
    }
}

} // namespace

void mixRow(Blend blend, QRgb* target, int count, const QRgb* source, int opacity)
{
    switch (blend) {
    case Blend::Normal:
    // Here a Layer mixes like Normal.
    case Blend::Layer: return mix<Blend::Normal>(target, count, source, opacity);
    case Blend::Multiply: return mix<Blend::Multiply>(target, count, source, opacity);
    case Blend::Screen: return mix<Blend::Screen>(target, count, source, opacity);
    case Blend::Lighten: return mix<Blend::Lighten>(target, count, source, opacity);
    case Blend::Darken: return mix<Blend::Darken>(target, count, source, opacity);
    case Blend::Difference: return mix<Blend::Difference>(target, count, source, opacity);
    case Blend::Add: return mix<Blend::Add>(target, count, source, opacity);
    case Blend::Subtract: return mix<Blend::Subtract>(target, count, source, opacity);
    case Blend::Invert: return mix<Blend::Invert>(target, count, source, opacity);
    case Blend::Alpha: return mix<Blend::Alpha>(target, count, source, opacity);
    case Blend::Erase: return mix<Blend::Erase>(target, count, source, opacity);
    case Blend::Overlay: return mix<Blend::Overlay>(target, count, source, opacity);
    case Blend::HardLight: return mix<Blend::HardLight>(target, count, source, opacity);
    }
}

} // namespace draw
