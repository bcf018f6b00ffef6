// The filter list of a placement.
#include "platform/movie/swf/Records.h"

#include <QtMath>

#include <optional>

namespace swf {
namespace {

// The order is part of the format: an enumerator's value is the byte that readFilter() switches on
// and that the write functions put out, so Matrix has to stay 6.
enum Kind { Shadow, Smudge, PlainGlow, Bevel, GradientGlow, Convolution, Matrix, GradientBevel };
// One byte holds both: the three upper bits are flags, the five lower ones a number of passes from
// 0 to 31.
enum HaloFlag { Inside = 0x80, CutsOut = 0x40, WithSource = 0x20, Passes = 0x1f };
constexpr double farthest = 255; // of blurs and distances
constexpr float largestFactor = 65536;

// What glows and shadows begin with.
template <class Halo>
Halo readHalo(Input& in)
{
    Halo halo;
    halo.color = readColor(in);
    halo.blurX = float(std::clamp(in.fixed(), 0.0, farthest));
    halo.blurY = float(std::clamp(in.fixed(), 0.0, farthest));
    return halo;
}

// So many passes of blurring come close to a single one that is wider.
void repeatBlur(auto& filter, int passes)
{
    // The width grows with the square root of the passes: 4 passes of a blur of 5 become one of
    // 10. A count of 0 is taken as 1. The factor comes after the clamping, so a result may lie
    // beyond `farthest`.
    const float wider = std::sqrt(float(std::max(1, passes)));
    filter.blurX *= wider;
    filter.blurY *= wider;
}

// What they end with.
std::optional<Filter> finishHalo(Input& in, auto halo)
{
    // The word counts 256ths, so 0x0180 is a strength of 1.5.
    halo.strength = float(in.u16()) / 256;
    const int flags = in.u8();
    halo.inside = flags & Inside;
    // If both bits are set, CutsOut wins.
    halo.source = flags & CutsOut ? Source::CutOut : flags & WithSource ? Source::Drawn : Source::Hidden;
    repeatBlur(halo, flags & Passes);
    return halo;
}

Blur readBlur(Input& in)
{
    Blur blur;
    blur.blurX = float(std::clamp(in.fixed(), 0.0, farthest));
    blur.blurY = float(std::clamp(in.fixed(), 0.0, farthest));
    repeatBlur(blur, in.u8() >> 3);
    return blur;
}

std::optional<Filter> readShadow(Input& in)
{
    auto shadow = readHalo<DropShadow>(in);
    // An angle of 45 degrees is stored as 51472 / 65536 radians, which gives 45.00013 degrees
    // before the rounding.
    shadow.angle = float(std::round(qRadiansToDegrees(in.fixed()) * 100) / 100); // so that 45 stays 45
    shadow.distance = float(std::clamp(in.fixed(), -farthest, farthest));
    return finishHalo(in, shadow);
}

ColorMatrix readColorMatrix(Input& in)
{
    ColorMatrix matrix;
    for (float& value : matrix.values) {
        value = in.real();
        // The check for finite values is needed for NaN, which compares as false and would pass
        // the second test.
        if (!std::isfinite(value) || std::abs(value) > largestFactor)
            throw Refusal{"a colour matrix is absurd"};
    }
    return matrix;
}

// Gives nothing for a kind that the program has no type for. Its bytes must still be skipped
// exactly, because the next filter starts right behind them. A kind that isn't listed has no known
// length, so reading can't go on.
std::optional<Filter> readFilter(Input& in)
{
    switch (in.u8()) {
    case Shadow: return readShadow(in);
    case PlainGlow: return finishHalo(in, readHalo<Glow>(in));
    case Matrix: return readColorMatrix(in);
    case Smudge: return readBlur(in);
    case Bevel: in.skip(27); break;
    case GradientGlow:
    case GradientBevel: in.skip(in.u8() * 5 + 19); break;
    case Convolution: {
        const int columns = in.u8(), rows = in.u8();
        in.skip(columns * rows * 4 + 13);
        break;
    }
    default: throw Refusal{"a filter is of no known kind"};
    }
    return {};
}

// Mirrors readHalo() and finishHalo(): `measures` are the fixed-point fields between colour and
// strength and must come in the file's order.
void writeHalo(Output& out, Kind kind, const auto& halo, std::initializer_list<double> measures)
{
    out.u8(kind);
    writeColor(out, halo.color);
    for (const double measure : measures)
        out.fixed(measure);
    out.u16(rounded(halo.strength * 256, 0, largestWord));
    const int source = halo.source == Source::CutOut ? CutsOut : halo.source == Source::Drawn ? WithSource : 0;
    // The passes were folded into the blur on reading, so a single one is written.
    out.u8((halo.inside ? Inside : 0) | source | 1);
}

void writeFilter(Output& out, const Glow& glow)
{
    writeHalo(out, PlainGlow, glow, {glow.blurX, glow.blurY});
}

void writeFilter(Output& out, const DropShadow& shadow)
{
    writeHalo(out, Shadow, shadow, {shadow.blurX, shadow.blurY, qDegreesToRadians(shadow.angle), shadow.distance});
}

void writeFilter(Output& out, const Blur& blur)
{
    out.u8(Smudge);
    out.fixed(blur.blurX);
    out.fixed(blur.blurY);
    // The number of passes stands above the three lowest bits, where readBlur() looks for it.
    out.u8(1 << 3);
}

void writeFilter(Output& out, const ColorMatrix& matrix)
{
    out.u8(Matrix);
    for (const float value : matrix.values)
        out.real(value);
}

void checkCount(size_t filters)
{
    if (filters > limit::filters)
        throw Refusal{"an element has too many filters"};
}

} // namespace

Filters readFilters(Input& in)
{
    Filters filters;
    for (int left = in.u8(); left > 0; --left)
        if (const auto filter = readFilter(in))
            filters.push_back(*filter);
    // Only the filters that were kept count here, not the skipped ones.
    checkCount(filters.size());
    return filters;
}

void writeFilters(Output& out, const Filters& filters)
{
    checkCount(filters.size());
    out.u8(int(filters.size()));
    for (const Filter& filter : filters)
        std::visit([&](const auto& one) { writeFilter(out, one); }, filter);
}

} // namespace swf
