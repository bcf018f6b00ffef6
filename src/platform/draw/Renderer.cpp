/*
 * Flattens a tree of elements into what a canvas can show, and has the canvas show it. Renderer
 * keeps its flattener and canvas between calls, whereas drawClip builds both anew for one picture
 * and shares nothing with other calls.
 */
#include "platform/draw/Renderer.h"

#include "platform/draw/Canvas.h"
#include "platform/draw/Flattener.h"

namespace {

constexpr QRgb black = 0xff000000, transparent = 0;

} // namespace

Renderer::Renderer()
    : flattener(std::make_unique<draw::Flattener>()), canvas(std::make_unique<draw::Canvas>(QSize(), black))
{
}

Renderer::~Renderer() = default;

QRegion Renderer::render(const Clip& root, QSize size, Stage::Quality quality)
{
    // A canvas has a fixed size, so a new size means a new canvas; the flattener and what it has
    // cached stay.
    if (picture().size() != size)
        canvas = std::make_unique<draw::Canvas>(size, black);
    if (picture().isNull() || !root)
        return {};

    const Element& top = *root.element();
    const QTransform fit =
        QTransform::fromScale(double(size.width()) / Stage::width, double(size.height()) / Stage::height);
    return canvas->show(flattener->flatten(top, top.matrix, fit, top.color, size, quality));
}

const QImage& Renderer::picture() const
{
    return canvas->picture();
}

int Renderer::rastersMade() const
{
    return flattener->rastersMade();
}

qsizetype Renderer::cachedBytes() const
{
    return flattener->cachedBytes();
}

QImage drawClip(const Clip& clip, QSize size, const QTransform& matrix)
{
    draw::Canvas canvas(size, transparent);
    draw::Flattener flattener;
    // The identity matrix and the default colour stand in for the clip's own.
    if (clip && !canvas.picture().isNull())
        canvas.show(flattener.flatten(*clip.element(), {}, matrix, {}, size, Stage::Quality::Best));
    else
        canvas.show({});
    return canvas.picture();
}
