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
    return qsizetype(area.width()) * area.height() * qsizetype(sizeof(QRgb)) + bookkeeping;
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
    if (std::align(hugePage, hugePage, start, length))
        madvise(start, length / hugePage * hugePage, MADV_HUGEPAGE);
#endif
    return image;
}

void Raster::then(Work& work, const Step& step)
{
    const int rows = std::max(1, pixelsWorthATask / image.width() / bandRows) * bandRows;
    const auto shared = std::make_shared<const Step>(step);
    for (int top = 0; top < image.height(); top += rows) {
        work.add(readyWave, [this, shared, top, rows] {
            QImage band = windowOn(image, QRect(0, top, image.width(), rows) & image.rect());
            (*shared)(band, top);
        });
    }
    ++readyWave;
}

const Raster* RasterCache::find(Hash key)
{
    const auto found = rasters.find(key.value());
    if (found == rasters.end())
        return nullptr;
    Raster& raster = found->second;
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
    for (auto oldest = byAge.begin(); held - inUse > restingBytes; ++oldest)
        held -= bytesOf(rasters.extract(oldest->second).mapped().area);
}

} // namespace draw
