/*
 * Moves a figure by working out each frame's place from the start, the target and two step
 * counters, one for each axis. walkTo sets these up and starts the frame calls, step() moves the
 * figure and then tests what it has run into, and stopWalk ends the calls. Because the axes count
 * separately, a figure held up on one can still go on along the other. The tests for links and
 * walls use `shadow`, which has to be set from outside before the walk.
 */
#include "legacy/client/objects/MapWalk.h"

#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Enemy.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/data/Timeline.h"

#include <cmath>

namespace legacy {

MapWalk::MapWalk(Context& context, Character& walker, const Clip& figure)
    : Member(context), walker(walker), figure(figure)
{
}

void MapWalk::faceLeft() const
{
    // The picture looks left when its scale is positive. Taking the absolute value keeps the size
    // and makes a second call harmless.
    figure.setScaleX(std::abs(figure.scaleX()));
}

void MapWalk::faceRight() const
{
    figure.setScaleX(-std::abs(figure.scaleX()));
}

void MapWalk::walkTo(const QPointF& target)
{
    origPoint = figure.position();
    targetPoint = target;
    const double distance = std::hypot(target.x() - origPoint.x(), target.y() - origPoint.y());
    // The way takes one frame for every 10 units: a distance of 250 gives 25 frames. At least 1 is
    // needed, since nextPoint divides by it.
    walkDuration = std::max(1u, unsigned(std::ceil(distance * runSpeed / 100)));
    xStep = yStep = 0;
    if (origPoint.x() < target.x())
        faceRight();
    else
        faceLeft();
    // On a figure that is already walking, only the way is new. Registering again would run step()
    // twice in a frame.
    if (std::exchange(isMoving, true))
        return;
    walker.playRun();
    scope.eachFrame([this] { step(); });
}

void MapWalk::stopWalk()
{
    isMoving = false;
    walker.playStand();
    scope.clear();
}

// ---- One frame

void MapWalk::step()
{
    // Both counters have to be past the end, since after a slide one of them lags behind.
    if (xStep > walkDuration && yStep > walkDuration)
        return stopWalk();
    const QPointF from = figure.position();
    gotoPoint(nextPoint());
    // After a meeting the map has been emptied, so nothing below may run.
    if (meetEnemy())
        return;
    meetExit();
    const Clip map = the<Mission>().getCurrentMap(); // empty if the mission has only one
    if (takeLink(map))
        return;
    const bool blocked = isBlocked(map);
    meetObject(map);
    if (blocked) {
        slide(map, from);
    } else {
        advance(xStep);
        advance(yStep);
    }
    // The figure hasn't moved by a whole unit, so it is stuck. The counters must be above 1
    // because the first frame, with both at 0, puts it exactly where it started.
    if (figure.position().toPoint() == from.toPoint() && (xStep > 1 || yStep > 1))
        stopWalk();
}

QPointF MapWalk::nextPoint() const
{
    // From x 100 to 200 in 10 frames, step 3 gives 130. The counters run one past the duration,
    // and min() keeps the figure from going beyond the target.
    const QPointF way = targetPoint - origPoint;
    return {origPoint.x() + way.x() * std::min(xStep, walkDuration) / walkDuration,
            origPoint.y() + way.y() * std::min(yStep, walkDuration) / walkDuration};
}

void MapWalk::advance(unsigned& steps) const
{
    if (steps <= walkDuration)
        ++steps;
}

// Along what is in the way, if that is possible.
void MapWalk::slide(const Clip& map, const QPointF& from)
{
    // Tries the sideways part of the move at the old height, then the vertical part alone. Only
    // the counter of the part that worked goes on, so the other part of the way is still to be
    // walked once the wall ends.
    const QPointF to = figure.position();
    gotoPoint({to.x(), from.y()});
    if (!isBlocked(map))
        return advance(xStep);
    gotoPoint({from.x(), to.y()});
    if (!isBlocked(map))
        return advance(yStep);
    gotoPoint(from);
    stopWalk();
}

// ---- What the figure meets

// True if a battle begins. The mission keeps the place, for the way back.
bool MapWalk::meetEnemy()
{
    Mission& mission = the<Mission>();
    const MapEnemies enemies = mission.getMapMissionEnemies();
    const auto met = std::ranges::find_if(enemies, [this](const auto& onMap) {
        return !onMap->died() && onMap->enemy && onMap->enemy->isHitObject(walker.hitArea());
    });
    if (met == enemies.end())
        return false;

    // This empties whatever holds the figure, the figure included; its place and direction are
    // still read from it below.
    figure.parent().removeChildren();
    (*met)->enemy->removeParent();
    stopWalk();
    mission.setCurrentEnemy(unsigned(met - enemies.begin()));
    Value setting = mission.getSetting();
    setting.set("charPos", Value::record({{"x", figure.x()}, {"y", figure.y()}}));
    // -1 stands for right, as faceRight makes the scale negative.
    setting.set("charDir", figure.scaleX() < 0 ? -1 : 1);
    the<BattleLaunch>().setEnemy((*met)->enemies());
    return true;
}

void MapWalk::meetExit()
{
    Mission& mission = the<Mission>();
    if (the<Movies>().checkGameStatus() != Timeline::MISSION || !walker.hitArea().overlaps(mission.getMapMissionExit()))
        return;
    // The walk ends before the question appears, so the next frame doesn't ask it again.
    stopWalk();
    the<Popups>().showConfirmation(
        the<Shell>().text(387).toString(), [&mission] { mission.failMission(); }, [] {});
}

// True if it leads to another map. Then nothing of this one counts any more.
bool MapWalk::takeLink(const Clip& map)
{
    const std::vector<Clip> links = map.find("linkAreaMc").children();
    const auto taken = std::ranges::find_if(links, [this](const Clip& link) { return shadow.overlaps(link); });
    if (taken == links.end())
        return false;
    stopWalk();
    // The link is known to the mission by its position among the children, counted from 0.
    the<Mission>().hitMapMissionLink(unsigned(taken - links.begin()));
    return true;
}

void MapWalk::meetObject(const Clip& map)
{
    const std::vector<Clip> objects = map.find("npcMc").children();
    // hitMapObject is called only for objects the figure touches, and the first that answers true
    // ends both the search and the walk.
    if (std::ranges::any_of(objects, [this](const Clip& object) {
            return figure.overlaps(object) && the<Mission>().hitMapObject(object.name());
        }))
        stopWalk();
}

bool MapWalk::isBlocked(const Clip& map) const
{
    return std::ranges::any_of(map.find("blockAreaMc").children(),
                               [this](const Clip& area) { return shadow.overlaps(area); });
}

} // namespace legacy
