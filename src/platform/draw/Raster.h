// Pictures that are made once and drawn many times.
#pragma once

#include "platform/draw/Hash.h"
#include "platform/draw/Span.h"
#include "platform/draw/Work.h"

#include <unordered_map>

namespace draw {

// ARGB32_Premultiplied, not yet cleared; null if there is no memory for it.
QImage newImage(QSize size);

struct Raster {
    // Works on a band of the image, which starts at the row `top`.
    using Step = std::function<void(QImage& band, int top)>;
    static constexpr int bandRows = 64; // every band but the last has a multiple of these

    // Queues a step for each band, to run after the steps before it.
    void then(Work& work, const Step& step);
    // The last step: it fills in `rows`.
    void thenSurvey(Work& work);
    Cover coverOf(Span someRows) const;

    Hash key;
    QRect area;           // what the image covers of its source, in pixels at the scale it is made for
    QImage image;         // ARGB32_Premultiplied, with one transparent pixel all around
    size_t readyWave = 0; // the first wave of this frame's work in which it can be read
    quint64 lastUsed = 0;
    std::vector<Cover> rows;
};

// Keeps the rasters of the current frame, and as many of the most recent others as the budget allows.
class RasterCache {
public:
    explicit RasterCache(qsizetype budgetBytes) : budget(budgetBytes) {}

    // What these answer stays valid until the next frame ends.
    const Raster* find(Hash key);
    Raster* make(Hash key, const QRect& area); // not yet cleared; null if this frame has asked for too much memory
    void endFrame();

    qsizetype bytes() const { return held; }

private:
    void evictDownTo(qsizetype restingBytes);

    std::unordered_map<quint64, Raster> rasters;
    const qsizetype budget;
    qsizetype held = 0, inUse = 0;
    quint64 frame = 1;
    bool hasWarned = false;
};

} // namespace draw
