#pragma once

#include "platform/display/Element.h"
#include "platform/display/Stage.h"
#include "platform/draw/Halo.h"
#include "platform/draw/Paint.h"
#include "platform/draw/Placement.h"
#include "platform/draw/Softening.h"
#include "platform/draw/Stamp.h"

namespace draw {

// Turns a tree into a list of stamps, and makes the rasters for them that it doesn't have from earlier frames.
// A subtree that is filtered, masked or blended becomes one raster, a layer, which is known by the stamps that went
// into it.
class Flattener {
public:
    // The stamps stay valid until the next call. `matrix` and `color` stand in for the root's own; `fit` leads from the
    // stage to the pixels.
    const Stamps& flatten(const Element& root, const QTransform& matrix, const QTransform& fit,
                          const ColorTransform& color, QSize size, Stage::Quality quality);

    qsizetype cachedBytes() const { return drawings.bytes() + effects.bytes(); }
    int rastersMade() const { return made; }

private:
    // What a quality level stands for.
    struct Care {
        bool smooth;         // turned and stretched rasters are sampled between their pixels
        double turnedDetail; // see Placer
        int finestHalo;      // see Halo
    };
    // What an element inherits.
    struct Setting {
        ColorTransform color;
        QRect view;           // nothing shows outside
        QSizeF targetScale;   // see Placer
        bool solid = false;   // within a mask, where only the outline counts
        bool inLayer = false; // of an ancestor that mixes as a whole
    };
    using Effect = std::variant<ColorMatrix, Halo, Softening>;

    void addElement(const Element& element, const QTransform& parentMatrix, Setting setting, Stamps& stamps);
    void addWhole(const Element& element, const QTransform& matrix, const Setting& setting, Blend blend,
                  Stamps& stamps);
    void addContent(const Element& element, const QTransform& matrix, const Setting& setting, Stamps& stamps);
    void addOwnDrawing(const Element& element, const QTransform& matrix, const Setting& setting, Stamps& stamps);
    void addStamp(const Raster* raster, const Placement& placement, const Setting& setting, Stamps& stamps,
                  Blend blend = Blend::Normal);

    // In Layers.cpp.
    void addMaskedLayer(Stamps content, Stamps mask, const QRect& view, Blend blend, Stamps& stamps);
    void addOwnLayer(const Element& element, const QTransform& matrix, const Setting& setting, Blend blend,
                     Stamps& stamps);
    std::vector<Effect> effectsOf(const Filters& filters, const Placement& placement) const;
    const Raster* tinted(const Raster& plain, const ColorTransform& color);

    const Raster* rasterFor(RasterCache& cache, Hash key, const auto& area, const auto& queueSteps)
    {
        if (const Raster* known = cache.find(key))
            return known;
        Raster* fresh = cache.make(key, area());
        if (fresh) {
            queueSteps(*fresh);
            fresh->thenSurvey(work);
            ++made;
        }
        return fresh;
    }
    Grain grainOf(const Placement& placement) const;
    bool isAffordable(const QRectF& area) const;

    // Tints and layers can change in every frame; apart, they don't push the drawings out.
    RasterCache drawings{64 << 20}, effects{16 << 20};
    Placer placer;
    Work work;
    Stamps result;
    Care care{};
    double unit = 1;
    double mostPixels = 0; // of one raster
    int made = 0;
};

} // namespace draw
