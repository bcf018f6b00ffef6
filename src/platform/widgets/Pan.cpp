#include "platform/widgets/Pan.h"

#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

#include <QLineF>

namespace {

constexpr double slack = 16;          // pixels that a finger may slip in a click
constexpr qint64 speedWindow = 100;   // milliseconds before the release that give the glide its speed
constexpr double slowestFlick = 0.15; // pixels a millisecond
constexpr int glideTime = 750;

} // namespace

Pan::Pan(const Clip& area, std::function<void(QPointF)> moved) : area(area), moved(std::move(moved))
{
    scope.on(area, Event::Press, [this](Event& event) { press(event.stagePoint); });
}

void Pan::press(QPointF point)
{
    Stage& stage = Stage::current();
    if (glide.isActive())
        stage.cancelClick();
    glide.stop();
    isPanning = false;
    reported = point;
    recent.clear();
    remember(point);

    whilePressed.clear();
    whilePressed.on(stage.root, Event::Move, [this](Event& event) { move(event.stagePoint); });
    whilePressed.on(stage.root, Event::Release, [this](Event& event) { release(event.stagePoint); });
}

void Pan::move(QPointF point)
{
    Stage& stage = Stage::current();
    if (!stage.isPointerDown()) // a listener kept the release from the root
        return whilePressed.clear();
    remember(point);
    if (!isPanning && QLineF(reported, point).length() < slack)
        return;
    isPanning = true;
    stage.cancelClick();
    report(point - std::exchange(reported, point));
}

void Pan::release(QPointF point)
{
    whilePressed.clear();
    remember(point);
    const qint64 duration = recent.back().time - recent.front().time;
    const QPointF speed = duration > 0 ? (point - recent.front().point) / double(duration) : QPointF();
    if (!isPanning || std::hypot(speed.x(), speed.y()) < slowestFlick)
        return;

    // A cubic ease sets out at three times its mean speed: so the glide begins as fast as the finger was.
    const QPointF way = speed * glideTime / 3;
    glide = scope.tween(0, 1, glideTime, Ease::CubicOut, [this, way, covered = 0.0](double part) mutable {
        if (part > covered)
            report(way * (part - std::exchange(covered, part)));
    });
}

void Pan::remember(QPointF point)
{
    const qint64 now = Clock::instance().now();
    recent.push_back({now, point});
    while (recent.front().time < now - speedWindow)
        recent.pop_front();
}

void Pan::report(QPointF wayOnStage) const
{
    const Clip space = area.parent() ? area.parent() : area;
    const auto tell = moved; // which may destroy this Pan
    tell(space.fromStage(wayOnStage) - space.fromStage({}));
}
