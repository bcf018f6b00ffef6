// The rasters that the Flattener makes from other rasters: tinted ones, and whole subtrees under a mask or filters.
#include "platform/draw/Flattener.h"

#include "platform/draw/Recolor.h"

#include <QPainter>

#include <ranges>

namespace draw {
namespace {

// Filters after these are ignored.
constexpr size_t mostFilters = 8;
constexpr int widestMargin = 1024;

// What a layer needs to know of its stamps: a hash that depends on their order, the area they
// cover together, and the wave by which the last of their rasters is ready. Each stamp must have a
// raster.
struct Summary {
    explicit Summary(const Stamps& stamps)
    {
        for (const Stamp& stamp : stamps) {
            hash.add(stamp.hash);
            bounds |= stamp.bounds;
            readyWave = std::max(readyWave, stamp.raster->readyWave);
        }
    }

    Hash hash;
    QRect bounds;
    size_t readyWave = 0;
};

} // namespace

const Raster* Flattener::tinted(const Raster& plain, const ColorTransform& color)
{
    const auto queueSteps = [&](Raster& raster) {
        // Must be set before the step is queued, as the tint reads the finished pixels of `plain`.
        raster.readyWave = plain.readyWave;
        // `plain` is held by reference, so it has to outlive the queued work.
        raster.then(work, [&plain, matrix = matrixOf(color)](QImage& band, int top) {
            // Both rasters have the same area, so a band's rows are found at the same place in
            // `plain`.
            recolor(windowOn(plain.image, band.rect().translated(0, top)), band, matrix);
        });
    };
    const Hash key(plain.key, color.multiplier, color.offset);
    return rasterFor(
        effects, key, [&] { return plain.area; }, queueSteps);
}

void Flattener::addMaskedLayer(Stamps content, Stamps mask, const QRect& view, Blend blend, Stamps& stamps)
{
    // Taken before queueSteps moves the stamps away, which happens only if the layer isn't cached
    // yet.
    const Summary ofContent(content), ofMask(mask);
    // Outside either of them nothing can show.
    const QRect area = ofContent.bounds & ofMask.bounds;
    const auto queueSteps = [&](Raster& raster) {
        raster.readyWave = std::max(ofContent.readyWave, ofMask.readyWave);
        raster.then(work, [area, content = std::move(content), mask = std::move(mask)](QImage& band, int top) {
            QImage cover(band.size(), band.format());
            compose(cover, area.topLeft() + QPoint(0, top), mask);
            compose(band, area.topLeft() + QPoint(0, top), content);
            QPainter painter(&band);
            // Keeps the content in proportion to the mask's alpha: 200 under a cover of 128
            // becomes about 100.
            painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
            painter.drawImage(0, 0, cover);
        });
    };
    const Raster* layer = rasterFor(
        effects, Hash(ofContent.hash, ofMask.hash), [&] { return area; }, queueSteps);
    // The stamps are in pixels already and bring their own colors, so the layer is set down
    // unscaled and with a neutral color.
    addStamp(layer, {{1, 1}, {}, true}, {{}, view}, stamps, blend);
}

// Blurs and shadows keep their size and direction on the stage, however the element is scaled or turned.
std::vector<Flattener::Effect> Flattener::effectsOf(const Filters& filters, const Placement& placement) const
{
    std::vector<Effect> list;
    for (const Filter& filter : filters | std::views::take(mostFilters)) {
        if (const auto* glow = std::get_if<Glow>(&filter)) {
            const QSizeF blur = QSizeF(glow->blurX, glow->blurY) * unit;
            list.push_back(Halo(glow->color, blur, glow->strength, {}, care.finestHalo, glow->inside, glow->source));
        } else if (const auto* shadow = std::get_if<DropShadow>(&filter)) {
            // fromPolar counts angles counterclockwise, so the minus makes them clockwise: a
            // distance of 4 at 90 degrees leads to (0, 4), which is down.
            const QLineF cast = QLineF::fromPolar(shadow->distance * unit, -shadow->angle);
            // Turned back by what the placement will turn later. If that is a quarter turn
            // clockwise, a shadow that falls down on the stage has to fall to the right in the
            // layer.
            QLineF inLayer = placement.rest.inverted().map(cast);
            if (std::isfinite(inLayer.length()))
                inLayer.setLength(cast.length());
            const QSizeF blur = QSizeF(shadow->blurX, shadow->blurY) * unit;
            // The difference drops the shift that map() gave to both ends.
            list.push_back(Halo(shadow->color, blur, shadow->strength, inLayer.p2() - inLayer.p1(), care.finestHalo,
                                shadow->inside, shadow->source));
        } else if (const auto* blur = std::get_if<Blur>(&filter)) {
            list.push_back(Softening(QSizeF(blur->blurX, blur->blurY) * unit));
        } else {
            list.push_back(std::get<ColorMatrix>(filter));
        }
    }
    return list;
}

// The layer is made in the element's own space, so moving, turning or fading it doesn't make it anew.
void Flattener::addOwnLayer(const Element& element, const QTransform& matrix, const Setting& setting, Blend blend,
                            Stamps& stamps)
{
    const std::optional<Placement> placement = placer.place(element, matrix, setting.targetScale);
    // Both the view and the shadows are mapped back through `rest`.
    if (!placement || !placement->rest.isInvertible())
        return;
    const std::vector<Effect> list = effectsOf(element.filters, *placement);
    Hash key;
    int reach = 1;
    for (const Effect& effect : list) {
        if (const auto* colors = std::get_if<ColorMatrix>(&effect)) {
            key.add(Hash(colors->values));
        } else {
            const auto* halo = std::get_if<Halo>(&effect);
            key.add(halo ? halo->hash() : std::get<Softening>(effect).hash());
            // The reaches add up because each effect works on the result of the one before: 56 and
            // 12 make 69 with the pixel to start from.
            reach += halo ? halo->reach() : std::get<Softening>(effect).reach();
        }
    }
    const QMargins margin = QMargins() + std::min(reach, widestMargin);
    // Widened first, since something just outside the view can still cast its blur or shadow into
    // it.
    const QRect view = placement->seenIn(setting.view + margin).toRect();

    Stamps content;
    const QSizeF scale = placement->scale;
    // What mixes with its surroundings stands where it would without a layer.
    const QPointF phase = element.blend == Blend::Normal ? QPointF() : placement->phase;
    // Starts with a neutral color; the inherited one is left to addStamp at the end and so stays
    // out of the layer's key.
    addContent(element,
               QTransform::fromScale(scale.width(), scale.height()) * QTransform::fromTranslate(phase.x(), phase.y()),
               {{}, view, scale, false, element.blend != Blend::Normal}, content);
    Summary summary(content);
    QRect ground;
    if (element.ground) {
        const QTransform toLayer = QTransform::fromScale(scale.width(), scale.height());
        ground = (element.boundsThrough(toLayer) & QRectF(view)).toAlignedRect();
        summary.bounds |= ground;
        // The ground isn't a stamp, so the summary's hash doesn't know of it.
        key.add(Hash(element.ground, ground));
    }
    const QRect area = (summary.bounds + margin) & view;
    // Halving both sides hands on a quarter of the pixels: a layer of 2000 by 1000 is judged as
    // 1000 by 500.
    if ((content.empty() && ground.isEmpty()) || !isAffordable(QRectF({}, QSizeF(area.size()) / 2)))
        return;
    const auto queueSteps = [&](Raster& raster) {
        raster.readyWave = summary.readyWave;
        // Runs after this method has returned, hence the copies of the color and the rectangles.
        raster.then(work, [=, color = element.ground, content = std::move(content)](QImage& band, int top) {
            const QPoint origin = area.topLeft() + QPoint(0, top);
            compose(band, origin, content);
            if (ground.isEmpty())
                return;
            QPainter painter(&band);
            painter.setCompositionMode(QPainter::CompositionMode_DestinationOver);
            painter.fillRect(ground.translated(-origin), QColor::fromRgba(color));
        });
        // Queued after the ground is filled in, so the filters take it in too. Their order is that
        // of the list, which the key follows as well.
        for (const Effect& effect : list) {
            if (const auto* colors = std::get_if<ColorMatrix>(&effect))
                raster.then(work, [colors = *colors](QImage& band, int) { recolor(band, band, colors); });
            else if (const auto* halo = std::get_if<Halo>(&effect))
                halo->addTo(work, raster);
            else
                std::get<Softening>(effect).addTo(work, raster);
        }
    };
    // The area is part of the key because the view crops it: the same content seen through another
    // view needs another raster.
    const Raster* layer = rasterFor(
        effects, Hash(key, summary.hash, area), [&] { return area; }, queueSteps);
    addStamp(layer, *placement, setting, stamps, blend);
}

} // namespace draw
