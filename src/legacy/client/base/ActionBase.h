#pragma once

#include "legacy/client/LoadedMovie.h"

#include <optional>

namespace legacy {

class Item;

// Where a move is aimed, on the battle screen.
using TargetPoint = std::optional<QPointF>;

// A clip with a fighter's moves. It calls back when one hits, and when one has ended. A character's figure is on it, of
// which it puts on the hair itself.
class Moves : public MovieObject {
public:
    using MovieObject::MovieObject;
    using Told = std::function<void()>;

    virtual void setAttackHitCB(const Told& /*hit*/) {}
    virtual void setActionFinishCB(const Told& /*finished*/) {}
    virtual void setupHair(const std::shared_ptr<Item>& /*hair*/, bool /*girl*/) {}
    virtual void changeHairColor(const Value& /*colors*/, bool /*girl*/) {} // the hair's, and its shade
};

// A fighter's own poses and attacks, from its movie. It has a child "hitAreaMc", and "head" for portraits.
class ActionBase : public Moves {
public:
    using Moves::Moves;

    // They last until the next one.
    virtual void gotoRun() {}
    virtual void gotoStand() {} // on a map
    virtual void gotoStandby() {}
    virtual void gotoWin() {}
    // These end.
    virtual void gotoCharge() {}
    virtual void gotoHit() {}
    virtual void gotoDead() {}
    virtual void gotoAction(const QString& /*name*/) {} // "dodge", an item's or an effect's animation
    virtual void gotoPlay(const Value& /*battleAction*/, const TargetPoint& /*target*/) {}
};
using ActionBasePtr = std::shared_ptr<ActionBase>;

} // namespace legacy
