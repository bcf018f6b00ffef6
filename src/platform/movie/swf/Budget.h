// What one file may ask of the machine. A few bytes can describe far more than any memory holds.
#pragma once

#include <QString>

namespace swf {

// Thrown within reader and writer, never out of them.
struct Refusal {
    QString reason;
};

namespace limit {
constexpr qsizetype unpackedBytes = 64 << 20;
constexpr int pictureSide = 8192;
constexpr int nesting = 64;
constexpr qint64 elements = 100'000; // that one definition brings onto the stage at once
constexpr double reach = 1e7;        // pixels from a definition's origin, through all matrices within it
constexpr int filters = 16;          // on one element
} // namespace limit

class Allowance {
public:
    Allowance(qint64 amount, const char* what) : left(amount), what(what) {}

    void spend(qint64 amount = 1)
    {
        if (amount > left)
            throw Refusal{QString("it has too many %1").arg(what)};
        left -= amount;
    }

private:
    qint64 left;
    const char* what;
};

struct Budget {
    Allowance definitions{0xffff, "definitions"};
    Allowance pixels{64'000'000, "pixels"};
    Allowance edges{3'000'000, "edges and styles"};
    Allowance keys{1'000'000, "placements and names"};
    Allowance code{20'000'000, "scripts"};              // instructions, and what they name
    Allowance cells{32'000'000, "frames and children"}; // frames × tracks
};

} // namespace swf
