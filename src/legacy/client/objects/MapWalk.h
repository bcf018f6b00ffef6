#pragma once

#include "legacy/client/Context.h"
#include "platform/display/Clip.h"
#include "platform/time/Scope.h"

namespace legacy {

class Character;

// A character's way over a mission's map: straight to where the player clicked, a step with each frame, unless it meets
// an enemy, the exit, a way to the next map, or something that stands in its way.
class MapWalk : Member {
public:
    MapWalk(Context& context, Character& walker, const Clip& figure);

    void walkTo(const QPointF& target); // also on the way to another one
    void stopWalk();
    bool onMove() const { return isMoving; }

    void gotoPoint(const QPointF& place) const { figure.moveTo(place.x(), place.y()); }
    void faceLeft() const;
    void faceRight() const;

    Clip shadow; // where the figure touches the ground

private:
    static constexpr unsigned runSpeed = 10;

    void step();
    QPointF nextPoint() const;
    void advance(unsigned& steps) const;
    bool meetEnemy();
    void meetExit();
    bool takeLink(const Clip& map);
    void meetObject(const Clip& map);
    bool isBlocked(const Clip& map) const;
    void slide(const Clip& map, const QPointF& from);

    Character& walker;
    const Clip figure;
    bool isMoving = false;
    QPointF origPoint, targetPoint;
    unsigned walkDuration = 1, xStep = 0, yStep = 0; // in frames; a figure that slides along a wall goes on in one only
    Scope scope;
};

} // namespace legacy
