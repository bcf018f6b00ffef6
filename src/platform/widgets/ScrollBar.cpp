#include "platform/widgets/ScrollBar.h"

#include "platform/display/Stage.h"

ScrollBar::ScrollBar(const Clip& art, std::function<void(double)> pulled)
    : clip(art), track(art["track"]), thumb(art["thumb"]), pulled(std::move(pulled))
{
    scope.on(clip, Event::Press, [this](Event& event) { press(event); });
}

void ScrollBar::setLength(double length) const
{
    track.setHeight(length);
}

void ScrollBar::show(double position) const
{
    const double top = track.boundsIn(clip).top() + position * travel();
    thumb.setY(thumb.y() + top - thumb.boundsIn(clip).top());
}

// A press beside the thumb takes it by its middle.
void ScrollBar::press(Event& event)
{
    Stage& stage = Stage::current();
    stage.cancelClick();
    const QRectF bounds = thumb.boundsIn(clip);
    const double y = clip.fromStage(event.stagePoint).y();
    grip = y >= bounds.top() && y <= bounds.bottom() ? y - bounds.top() : bounds.height() / 2;

    whilePressed.clear();
    whilePressed.on(stage.root, Event::Move, [this](Event& move) {
        if (Stage::current().isPointerDown())
            pullTo(move.stagePoint);
        else
            whilePressed.clear();
    });
    whilePressed.on(stage.root, Event::Release, [this](Event&) { whilePressed.clear(); });
    pullTo(event.stagePoint);
}

void ScrollBar::pullTo(QPointF stagePoint) const
{
    const double top = clip.fromStage(stagePoint).y() - grip - track.boundsIn(clip).top();
    const auto tell = pulled; // which may destroy this bar
    if (travel() > 0)
        tell(std::clamp(top / travel(), 0.0, 1.0));
}

double ScrollBar::travel() const
{
    return std::max(track.height() - thumb.height(), 0.0);
}
