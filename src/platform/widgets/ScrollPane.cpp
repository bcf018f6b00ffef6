#include "platform/widgets/ScrollPane.h"

namespace {

constexpr double wheelStep = 80; // pixels a notch

} // namespace

ScrollPane::ScrollPane(QSizeF size, const Clip& barArt)
    : pan(view, [this](QPointF way) { drag(way); }), upright(barArt,
                                                             [this](double part) {
                                                                 scrollTo({position().x(), part * farthest.y()});
                                                             }),
      level(barArt.another(), [this](double part) {
          scrollTo({part * farthest.x(), position().y()});
      })
{
    clip.add(window);
    clip.add(view).add(content);
    view.setMask(window);
    clip.add(upright.clip);
    clip.add(level.clip).setRotation(-90);
    scope.on(clip, Event::Wheel, [this](Event& event) { turnWheel(event); });
    setSize(size);
}

void ScrollPane::setSize(QSizeF newSize)
{
    size = newSize.expandedTo({0, 0});
    // The view's own rectangle lets the gaps in the content be dragged too.
    for (const Clip& area : {window, view}) {
        area.clearDrawing();
        area.drawRect(QRectF({}, size), area == window ? Qt::black : Qt::transparent);
    }
    update();
}

void ScrollPane::setDirections(Qt::Orientations newDirections)
{
    directions = newDirections;
    update();
}

void ScrollPane::showBars(bool show)
{
    barsWanted = show;
    update();
}

void ScrollPane::update()
{
    const QRectF bounds = content.boundsIn(content);
    farthest = {directions.testFlag(Qt::Horizontal) ? std::max(bounds.right() - size.width(), 0.0) : 0,
                directions.testFlag(Qt::Vertical) ? std::max(bounds.bottom() - size.height(), 0.0) : 0};
    placeBars();
    moveTo(position());
}

void ScrollPane::scrollTo(QPointF to)
{
    pan.stopGlide();
    moveTo(to);
}

// A glide that has met the end is over, so that the next press can be a click.
void ScrollPane::drag(QPointF way)
{
    const QPointF to = position() - way;
    const auto isStuck = [](double wanted, double step, double end) {
        return step == 0 || wanted <= 0 || wanted >= end;
    };
    if (isStuck(to.x(), way.x(), farthest.x()) && isStuck(to.y(), way.y(), farthest.y()))
        pan.stopGlide();
    moveTo(to);
}

void ScrollPane::turnWheel(Event& event)
{
    if (farthest.isNull())
        return;
    event.stop();
    const double way = -event.wheel * wheelStep;
    scrollTo(position() + (farthest.y() > 0 ? QPointF(0, way) : QPointF(way, 0)));
}

void ScrollPane::placeBars() const
{
    upright.clip.setVisible(barsWanted && farthest.y() > 0);
    level.clip.setVisible(barsWanted && farthest.x() > 0);
    upright.setLength(size.height());
    level.setLength(size.width() - (upright.clip.isVisible() ? upright.clip.width() : 0));

    const auto shift = [](const Clip& bar, QPointF way) { bar.moveTo(bar.x() + way.x(), bar.y() + way.y()); };
    upright.show(0);
    level.show(0);
    shift(upright.clip, QPointF(size.width(), 0) - upright.clip.boundsIn(clip).topRight());
    shift(level.clip, QPointF(0, size.height()) - level.clip.boundsIn(clip).bottomLeft());
}

void ScrollPane::moveTo(QPointF to)
{
    const QPointF from = position();
    content.moveTo(-std::clamp(to.x(), 0.0, farthest.x()), -std::clamp(to.y(), 0.0, farthest.y()));
    upright.show(farthest.y() > 0 ? position().y() / farthest.y() : 0);
    level.show(farthest.x() > 0 ? position().x() / farthest.x() : 0);
    if (const auto tell = scrolled; tell && position() != from)
        tell();
}
