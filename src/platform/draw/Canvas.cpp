#include "platform/draw/Canvas.h"

namespace draw {
namespace {

// Less than this is drawn sooner than another thread wakes.
constexpr qint64 pixelsWorthAThread = 600'000;
// With this many, the planning alone is worth all threads.
constexpr qsizetype layersOfACrowd = 1000;

} // namespace

Canvas::Canvas(QSize size, QRgb background) : image(newImage(size)), background(background)
{
    for (int top = 0; top < image.height(); top += Strip::height)
        strips.emplace_back(QRect(0, top, image.width(), Strip::height) & image.rect());
}

QRegion Canvas::show(const Stamps& stamps)
{
    if (image.isNull())
        return {};
    for (Strip& strip : strips)
        strip.clear();
    for (const Stamp& stamp : stamps)
        for (int at = stamp.bounds.top() / Strip::height; at <= stamp.bounds.bottom() / Strip::height; ++at)
            strips[at].add(stamp);

    image.detach(); // whoever has kept the last picture keeps it as it was
    qsizetype layers = 0;
    for (const Strip& strip : strips)
        layers += strip.layersToPlan();
    if (layers < layersOfACrowd)
        planThenDraw();
    else
        planWhileDrawing();

    QRegion changed;
    for (const Strip& strip : strips)
        strip.addChangesTo(changed);
    return changed;
}

// The plans tell how many threads the drawing is worth.
void Canvas::planThenDraw()
{
    std::vector<const Strip*> changing;
    qint64 pixels = 0;
    for (Strip& strip : strips) {
        if (const qint64 cost = strip.plan()) {
            changing.push_back(&strip);
            pixels += cost;
        }
    }
    share(changing.size(), 1 + pixels / pixelsWorthAThread, [&](size_t at) { changing[at]->draw(image, background); });
}

void Canvas::planWhileDrawing()
{
    share(strips.size(), strips.size(), [&](size_t at) {
        if (strips[at].plan())
            strips[at].draw(image, background);
    });
}

} // namespace draw
