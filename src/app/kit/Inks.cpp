#include "app/kit/Inks.h"

namespace {

struct InkFor {
    const char *pure, *ours;
};
constexpr const char *seal = "#ff8a76", *water = "#9dbcec", *moss = "#8fd6b0", *straw = "#f4d68c", *ash = "#c9c0b8";
constexpr InkFor inks[]{{"#ff0000", seal},  {"#e8102a", seal},  {"#d0021b", seal},  {"#0000ff", water},
                        {"#1e7be0", water}, {"#00ffff", water}, {"#00ff00", moss},  {"#00cc00", moss},
                        {"#1c8c2e", moss},  {"#ffcc00", straw}, {"#d9a300", straw}, {"#666666", ash},
                        {"#777777", ash}};

} // namespace

QColor inOurInks(QColor color)
{
    const auto ink = std::ranges::find(inks, color.name(), &InkFor::pure);
    return ink == std::end(inks) ? color : QColor(ink->ours);
}

QString inOurInks(QString html)
{
    for (const auto& [pure, ours] : inks)
        html.replace(pure, ours, Qt::CaseInsensitive);
    return html;
}
