#pragma once

#include "platform/draw/Stamp.h"

#include <QRegion>

namespace draw {

// A few rows of a picture, cut into 64 cells. It knows what each cell shows, and draws only the cells that change, and
// in them only the stamps that nothing hides.
class Strip {
public:
    static constexpr int height = 16;

    explicit Strip(const QRect& area);

    // Each frame, back to front: the stamps that reach into it.
    void clear();
    void add(const Stamp& stamp);
    // Finds the cells that the stamps change, and answers about how many pixels that takes to blend.
    qint64 plan();
    qsizetype layersToPlan() const { return planned == ofLayers.value() ? 0 : std::ssize(layers); }

    void draw(QImage& canvas, QRgb background) const;
    void addChangesTo(QRegion& region) const;

private:
    using Cells = quint64; // a bit for each, from the left
    static constexpr int cellCount = 64;
    struct Layer {
        const Stamp* stamp;
        Cells seen = 0;
    };

    Cells touchedBy(Span span) const;
    Cells filledBy(Span span) const;
    void forEachRun(Cells cells, const auto& visit) const;

    QRect area;
    int cellWidth;
    std::vector<Layer> layers;
    Hash ofLayers;
    quint64 planned = 0;                    // that hash at the last plan
    std::array<quint64, cellCount> shown{}; // the hash of the stamps that are seen in each cell
    Cells changed = 0, hidden = 0;          // hidden: the background is
};

} // namespace draw
