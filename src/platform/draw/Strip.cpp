#include "platform/draw/Strip.h"

namespace draw {
namespace {

constexpr int costOfSampling = 4; // in pixels that are blended as they lie

quint64 bitsBelow(int count)
{
    return count < 64 ? (quint64(1) << count) - 1 : ~quint64(0);
}

} // namespace

Strip::Strip(const QRect& area) : area(area), cellWidth((area.width() + cellCount - 1) / cellCount) {}

void Strip::clear()
{
    layers.clear();
    ofLayers = Hash();
}

void Strip::add(const Stamp& stamp)
{
    layers.push_back({&stamp});
    ofLayers.add(stamp.hash);
}

Strip::Cells Strip::touchedBy(Span span) const
{
    return span.isEmpty() ? 0 : bitsBelow((span.end - 1) / cellWidth + 1) & ~bitsBelow(span.begin / cellWidth);
}

Strip::Cells Strip::filledBy(Span span) const
{
    return span.isEmpty() ? 0 : ~(touchedBy({0, span.begin}) | touchedBy({span.end, area.width()}));
}

void Strip::forEachRun(Cells cells, const auto& visit) const
{
    while (cells) {
        const int first = std::countr_zero(cells), count = std::countr_one(cells >> first);
        visit(QRect(first * cellWidth, area.top(), count * cellWidth, area.height()) & area);
        cells &= ~bitsBelow(first + count);
    }
}

qint64 Strip::plan()
{
    changed = 0;
    if (std::exchange(planned, ofLayers.value()) == ofLayers.value())
        return 0;

    std::array<Hash, cellCount> hashes;
    hidden = 0;
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
        const Cover cover = layer->stamp->coverOf(area);
        layer->seen = touchedBy(cover.ink) & ~hidden;
        hidden |= filledBy(cover.solid);
        for (Cells rest = layer->seen; rest; rest &= rest - 1)
            hashes[std::countr_zero(rest)].add(layer->stamp->hash);
    }
    for (int cell = 0; cell * cellWidth < area.width(); ++cell)
        changed |= Cells(std::exchange(shown[cell], hashes[cell].value()) != hashes[cell].value()) << cell;

    qint64 cells = std::popcount(changed & ~hidden);
    for (const Layer& layer : layers)
        cells += std::popcount(changed & layer.seen) * (layer.stamp->snapped ? 1 : costOfSampling);
    return cells * cellWidth * area.height();
}

void Strip::draw(QImage& canvas, QRgb background) const
{
    forEachRun(changed & ~hidden, [&](const QRect& part) { windowOn(canvas, part).fill(background); });
    for (const Layer& layer : layers)
        forEachRun(changed & layer.seen, [&](const QRect& part) { layer.stamp->draw(canvas, {}, part); });
}

void Strip::addChangesTo(QRegion& region) const
{
    forEachRun(changed, [&](const QRect& part) { region += part; });
}

} // namespace draw
