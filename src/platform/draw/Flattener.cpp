/*
 * Turns a tree of elements into a flat list of stamps, each a raster with its place, bounds,
 * opacity and blend. The walk goes depth first, an element's own drawing before its children, so
 * later stamps lie above earlier ones. Matrix, colour and view are passed down and narrowed on the
 * way. Rasters are found by key or handed to the painters during the walk, and the gathered work
 * runs once the walk is over.
 */
#include "platform/draw/Flattener.h"

#include "platform/draw/Masks.h"
#include "platform/draw/Paint.h"
#include "platform/draw/Recolor.h"
#include "platform/text/TextField.h"

namespace draw {
namespace {

constexpr double longestSide = 16'000; // QPainter counts in 16 bits
constexpr double screensInARaster = 4;
constexpr double farthestCorner = 32; // how far the corner of a stroke may stand out, in pixels
constexpr QMargins rim(1, 1, 1, 1);

bool isInvisible(const ColorTransform& color)
{
    // Alpha counts in 255ths, and what would round to 0 is invisible: a multiplier of 0.001 gives
    // 0.255 and is dropped, 0.002 gives 0.51 and stays. The negated comparison drops an offset
    // that isn't a number, too.
    return !(std::max(0.f, color.multiplier[3]) * 255 + color.offset[3] >= 0.5f);
}

// Unlike QRectF's own, this is true for a line without height and false for numbers that aren't any.
bool touches(const QRectF& rect, const QRectF& other)
{
    return rect.left() <= other.right() && rect.right() >= other.left() && rect.top() <= other.bottom() &&
           rect.bottom() >= other.top();
}

QRect nearestPixels(const QRectF& rect)
{
    // The edges are rounded, not the size, so rectangles that share an edge still meet. From 10.4
    // to 20.6 becomes 10 to 21, 11 pixels wide; a sliver from 10.1 to 10.3 becomes empty.
    const QPoint corner(qRound(rect.left()), qRound(rect.top()));
    return {corner, QSize(qRound(rect.right()) - corner.x(), qRound(rect.bottom()) - corner.y())};
}

// True for turning, mirroring and even scaling, within 2% of the length of the first row. Scales
// of 1 by 1.01 pass, 1 by 1.05 don't, and a matrix of zeros fails because the comparison is
// strict.
bool keepsAngles(const QTransform& m)
{
    const double slack = 0.02 * std::hypot(m.m11(), m.m12());
    const double side = m.determinant() < 0 ? -1 : 1;
    return std::abs(m.m11() - side * m.m22()) < slack && std::abs(m.m12() + side * m.m21()) < slack;
}

} // namespace

const Stamps& Flattener::flatten(const Element& root, const QTransform& matrix, const QTransform& fit,
                                 const ColorTransform& color, QSize size, Stage::Quality quality)
{
    // The rows are picked by the number of the quality, so they must keep the order of
    // Stage::Quality.
    static constexpr Care byQuality[] = {{false, 1, 4}, {true, 1, 8}, {true, 1.5, 16}, {true, 2, 24}};
    care = byQuality[int(quality)];
    // A small window doesn't lower the limit: it is at least 4 * 1920 * 1080 = 8,294,400 pixels.
    mostPixels = screensInARaster * std::max(double(size.width()) * size.height(), 1.0 * Stage::width * Stage::height);
    const QSizeF scale(std::hypot(fit.m11(), fit.m12()), std::hypot(fit.m21(), fit.m22()));
    unit = scale.height();
    placer.beginFrame(scale);

    result.clear();
    // The root skips addElement(), so the matrix and colour given here stand in for its own, and
    // its visibility and mask aren't looked at.
    addWhole(root, matrix * fit, {color, QRect({}, size), scale}, Blend::Normal, result);
    work.run();
    drawings.endFrame();
    effects.endFrame();
    return result;
}

void Flattener::addElement(const Element& element, const QTransform& parentMatrix, Setting setting, Stamps& stamps)
{
    if (!element.visible || element.isMask)
        return;
    // For an outline only the covered area counts, so colours, blends, filters and nested masks
    // are passed over.
    if (setting.solid)
        return addContent(element, element.matrix * parentMatrix, setting, stamps);
    setting.color = combined(element.color, setting.color);
    const Blend blend = element.blend;
    // Alpha and Erase change the layer that they are drawn into, so outside of one they are left
    // out along with their children.
    if (isInvisible(setting.color) || ((blend == Blend::Alpha || blend == Blend::Erase) && !setting.inLayer))
        return;
    const QTransform matrix = element.matrix * parentMatrix;
    const std::shared_ptr<Element> mask = element.mask.lock();
    if (!mask)
        return addWhole(element, matrix, setting, blend, stamps);

    // The mask's matrix leads into the space of the element's parent, so the element's own matrix
    // must not be applied on top.
    const QTransform maskMatrix = maskInParent(*mask, element) * parentMatrix;
    // A plain rectangle needs no layer of its own: it merely narrows the view, to whole pixels,
    // for the element and all below it.
    if (const std::optional<QRectF> opening = plainRectangle(*mask, maskMatrix)) {
        setting.view = touches(*opening, setting.view) ? nearestPixels(*opening & setting.view) : QRect();
        if (!setting.view.isEmpty())
            addWhole(element, matrix, setting, blend, stamps);
        return;
    }
    Stamps content, outline;
    addContent(*mask, maskMatrix, {{}, setting.view, setting.targetScale, true}, outline);
    // The content goes in as Normal because the blend belongs to the masked result, which receives
    // it in the next call.
    addWhole(element, matrix, setting, Blend::Normal, content);
    addMaskedLayer(std::move(content), std::move(outline), setting.view, blend, stamps);
}

void Flattener::addWhole(const Element& element, const QTransform& matrix, const Setting& setting, Blend blend,
                         Stamps& stamps)
{
    // The element's own blend decides here, since a masked element arrives with Normal whatever
    // its blend is.
    if (element.filters.empty() && element.blend == Blend::Normal && !element.ground)
        addContent(element, matrix, setting, stamps);
    else
        addOwnLayer(element, matrix, setting, blend, stamps);
}

void Flattener::addContent(const Element& element, const QTransform& matrix, const Setting& setting, Stamps& stamps)
{
    if (element.shape || element.picture || element.kind == Element::Kind::Text)
        addOwnDrawing(element, matrix, setting, stamps);
    for (const std::shared_ptr<Element>& child : element.children)
        addElement(*child, matrix, setting, stamps);
}

// In coarse steps, so that an element that changes its scale isn't drawn anew in every frame.
Grain Flattener::grainOf(const Placement& placement) const
{
    if (placement.snapped)
        return {1, unit, true};
    const double shrink = std::sqrt(std::abs(placement.rest.determinant()));
    // Undoes the shrinking in steps of the square root of 2: a shrink of 0.5 gives 2, and 0.6
    // gives about 1.41 rather than 1.67. The bounds keep the logarithm finite when the determinant
    // is 0.
    const double screen = std::exp2(std::round(-2 * std::log2(qBound(1e-3, shrink, 1e3))) / 2);
    return {screen, keepsAngles(placement.rest) ? screen * unit : 0};
}

bool Flattener::isAffordable(const QRectF& area) const
{
    return area.width() * area.height() <= mostPixels && std::max(area.width(), area.height()) <= longestSide;
}

void Flattener::addOwnDrawing(const Element& element, const QTransform& matrix, const Setting& setting, Stamps& stamps)
{
    const bool isText = element.kind == Element::Kind::Text;
    const movie::ShapePtr& shape = isText ? static_cast<const TextField&>(element).drawing() : element.shape;
    const QRectF bounds = shape ? shape->bounds : QRectF(element.picture->image.rect());
    const QMarginsF corners = QMarginsF() + farthestCorner;
    // The margin is added after mapping, as it is in pixels of the target. A line without height
    // isn't null and goes on.
    if (bounds.isNull() || !touches(matrix.mapRect(bounds) + corners, setting.view))
        return;
    std::optional<Placement> placement = placer.place(element, matrix, setting.targetScale, care.turnedDetail);
    if (!placement)
        return;

    // Of what is too large, only the part in view is made; if even that is too large, it is made coarser.
    QRectF scaled, room;
    // A drawing of 20,000 by 100 pixels is few enough pixels but too long, so its room is cut to
    // the part in view. The same happens to one that lies wholly beyond 16,000 pixels from the
    // origin. Each halving starts again from the whole bounds, and a scale of zero ends the loop.
    for (;; placement->halveScale()) {
        scaled = QTransform::fromScale(placement->scale.width(), placement->scale.height()).mapRect(bounds);
        room = scaled + corners;
        if (!isAffordable(room) || !touches(room, {-longestSide, -longestSide, 2 * longestSide, 2 * longestSide}))
            room &= placement->seenIn(setting.view);
        if (isAffordable(room) || placement->scale.isNull())
            break;
    }
    if (!isAffordable(room) || room.isEmpty())
        return;

    const QSizeF scale = placement->scale;
    Grain grain = shape && shape->keepsWidths ? grainOf(*placement) : Grain();
    if (shape && shape->exact)
        grain.phase = placement->phase;
    // Whatever changes the painted pixels must be in the key, or a wrong raster would be used
    // again. The colour is missing on purpose: addStamp() applies it afterwards, so one raster
    // serves all tints.
    const Hash key(shape ? shape->serial : element.picture->serial, scale.width(), scale.height(), room.toAlignedRect(),
                   setting.solid, grain.screen, grain.stage, grain.onPixels, grain.phase.x(), grain.phase.y());
    const auto area = [&] {
        return ((shape ? paintedBounds(*shape, scale, grain) : scaled) & room).toAlignedRect() + rim;
    };
    const Raster* raster = rasterFor(drawings, key, area, [&](Raster& fresh) {
        if (shape)
            paintShape(work, fresh, shape, scale, grain, setting.solid);
        else
            paintPicture(work, fresh, element.picture, scale);
    });
    addStamp(raster, *placement, setting, stamps);
}

void Flattener::addStamp(const Raster* raster, const Placement& placement, const Setting& setting, Stamps& stamps,
                         Blend blend)
{
    if (!raster)
        return;
    const QRectF whole = placement.rest.mapRect(QRectF(raster->area));
    const QRect bounds = (whole & setting.view).toAlignedRect();
    if (bounds.isEmpty() || !placement.rest.isInvertible())
        return;

    // Fading needs no raster of its own.
    ColorTransform color = setting.color;
    const bool onlyFades = color.offset[3] == 0 && color.multiplier[3] <= 1;
    // A plain fade moves from the colour into the opacity: a multiplier of 0.5 becomes 128 and is
    // set to 1. If the colour is neutral after that, the next step makes no tinted raster.
    const int opacity = onlyFades ? qRound(std::max(0.f, std::exchange(color.multiplier[3], 1)) * 255) : 255;
    if (color != ColorTransform() && !(raster = tinted(*raster, color)))
        return;

    // The raster's first pixel lies at the corner of its area, not at the origin, so it is shifted
    // there before the rest of the placement applies.
    const QTransform place = QTransform::fromTranslate(raster->area.left(), raster->area.top()) * placement.rest;
    if (blend == Blend::Layer)
        blend = Blend::Normal;
    // The hash covers all that decides the stamp's look; a new field that affects it must join, or
    // stamps that differ only there would seem equal.
    stamps.push_back({raster, place, bounds, opacity, placement.snapped, care.smooth, blend,
                      Hash(raster->key, place, bounds, opacity, placement.snapped, care.smooth, int(blend))});
}

} // namespace draw
