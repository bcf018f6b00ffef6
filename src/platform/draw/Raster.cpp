/*
 * Fills rasters in parallel bands and keeps them from frame to frame within a memory budget. A
 * raster comes from RasterCache::make, gets its pixels through steps queued with then, and ends
 * with thenSurvey, whose row covers coverOf sums up. Each step takes one wave of the work, counted
 * in readyWave. endFrame closes the accounts of the frame and evicts what has rested longest.
 */
#include "platform/draw/Raster.h"

#include <QDebug>

#include <algorithm>

#ifdef Q_OS_LINUX
#include <sys/mman.h>
#endif

namespace draw {
namespace {

constexpr qsizetype mostBytesInAFrame = 512 << 20;
constexpr int pixelsWorthATask = 100'000;

qsizetype bytesOf(const QRect& area)
{
    constexpr int bookkeeping = 256;
    return area.height() * qsizetype(area.width() * sizeof(QRgb) + sizeof(Cover)) + bookkeeping;
}

// Inside out, so that it adds nothing to the ink of other rows.
Span noInk(int width)
{
    return {width, 0};
}

// Of several opaque runs, the longest counts.
Cover survey(const QRgb* row, int width)
{
    const auto isOpaque = [](QRgb pixel) { return qAlpha(pixel) == 255; };
    const QRgb* end = row + width;
    while (end > row && end[-1] == 0)
        --end;
    const QRgb* at = std::find_if(row, end, [](QRgb pixel) { return pixel != 0; });
    Cover cover{at == end ? noInk(width) : Span{int(at - row), int(end - row)}};
    // The search stops once the rest of the row can't hold a longer run. A row of clear, half
    // clear, opaque, opaque, clear gives ink 1 to 4 and solid 2 to 4.
    while (end - at > cover.solid.length()) {
        const QRgb* first = std::find_if(at, end, isOpaque);
        at = std::find_if_not(first, end, isOpaque);
        if (at - first > cover.solid.length())
            cover.solid = {int(first - row), int(at - row)};
    }
    return cover;
}

} // namespace

QImage newImage(QSize size)
{
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
#ifdef Q_OS_LINUX
    // Touching a large image's small pages for the first time takes longer than drawing it.
    constexpr size_t hugePage = 2 << 20;
    void* start = image.bits();
    size_t length = image.sizeInBytes();
    // align moves the start up to a huge page and shortens the length to match; it fails if not
    // even one fits, so small and null images are passed over.
    if (std::align(hugePage, hugePage, start, length))
        madvise(start, length / hugePage * hugePage, MADV_HUGEPAGE);
#endif
    return image;
}

void Raster::then(Work& work, const Step& step)
{
    // A width of 500 gives 200 rows, cut to 192; a width of 2000 gives 50, raised to one full 64.
    const int height = std::max(1, pixelsWorthATask / image.width() / bandRows) * bandRows;
    const auto shared = std::make_shared<const Step>(step);
    for (int top = 0; top < image.height(); top += height) {
        // The task keeps the raster's address, so the raster must stay in place until the work is
        // done.
        work.add(readyWave, [this, shared, top, height] {
            QImage band = windowOn(image, QRect(0, top, image.width(), height) & image.rect());
            (*shared)(band, top);
        });
    }
    ++readyWave;
}

void Raster::thenSurvey(Work& work)
{
    rows.resize(image.height());
    then(work, [this](const QImage& band, int top) {
        for (int y = 0; y < band.height(); ++y)
            rows[top + y] = survey(reinterpret_cast<const QRgb*>(band.constScanLine(y)), band.width());
    });
}

Cover Raster::coverOf(Span someRows) const
{
    // Both start values are neutral: inverted ink adds nothing to a union, and the full width
    // takes nothing from an intersection.
    Cover all{noInk(area.width()), {0, area.width()}};
    for (int y = someRows.begin; y < someRows.end; ++y)
        all = {all.ink | rows[y].ink, all.solid & rows[y].solid};
    return all;
}

const Raster* RasterCache::find(Hash key)
{
    const auto found = rasters.find(key.value());
    if (found == rasters.end())
        return nullptr;
    Raster& raster = found->second;
    // The first use in a frame counts the bytes once, and makes pixels from an earlier frame
    // readable from the first wave.
    if (std::exchange(raster.lastUsed, frame) != frame) {
        raster.readyWave = 0;
        inUse += bytesOf(raster.area);
    }
    return &raster;
}

Raster* RasterCache::make(Hash key, const QRect& area)
{
    if (area.isEmpty())
        return nullptr;
    const bool affordable = inUse + bytesOf(area) <= mostBytesInAFrame;
    QImage image = affordable ? newImage(area.size()) : QImage();
    if (image.isNull()) {
        if (!std::exchange(hasWarned, true))
            qWarning() << "The stage holds more than can be drawn; some of it is left out";
        return nullptr;
    }
    held += bytesOf(area);
    inUse += bytesOf(area);
    return &(rasters[key.value()] = {key, area, std::move(image), 0, frame});
}

void RasterCache::endFrame()
{
    // This has to precede the reset of inUse, which keeps the bytes of this frame's rasters out of
    // the sum.
    if (held - inUse > budget)
        evictDownTo(budget * 3 / 4);
    inUse = 0;
    ++frame;
}

void RasterCache::evictDownTo(qsizetype restingBytes)
{
    std::vector<std::pair<quint64, quint64>> byAge;
    for (const auto& [key, raster] : rasters)
        byAge.emplace_back(raster.lastUsed, key);
    std::ranges::sort(byAge);
    // Rasters of this frame sort last, and the loop ends before it reaches them, as by then
    // nothing rests.
    for (auto oldest = byAge.begin(); held - inUse > restingBytes; ++oldest)
        held -= bytesOf(rasters.extract(oldest->second).mapped().area);
}

} // namespace draw
