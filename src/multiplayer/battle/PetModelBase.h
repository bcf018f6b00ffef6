#pragma once

#include "Combat/rules/Place.h"
#include "multiplayer/battle/FrameScript.h"

// A fighter that acts the attacks of a record, as a pet does. Its clip has the labels "standby", "dodge", "hit" and
// "dead", and one for each attack.
class PetModelBase {
public:
    static constexpr double PET_SCALE = 0.75;

    // It is sized by its record and by `scale`, and begins to idle where it stands.
    PetModelBase(Clip clip, Value record, combat::Team team, int slot, double scale = PET_SCALE);
    virtual ~PetModelBase() = default;

    const Clip object_mc;
    const Value pet_info;
    const combat::Team pet_team;
    const int pet_number;

    // For "attack_" and a number it first steps up to slot 0. False if the clip lacks the label.
    bool playAnimation(const QString& label);
    // On the stage: for a holder that isn't mirrored.
    void gotoAttackPos(int targetSlot, const QString& posType);
    void standByFrameEnd();

protected:
    virtual void attackHit() {}
    virtual void attackFinish() { standByFrameEnd(); }
    virtual void deadFrame() { object_mc.stop(); }
    virtual void addFullScreen();
    virtual void removeFullScreen() {}

    bool playLabel(const QString& label) { return object_mc.hasLabel(label) && object_mc.gotoAndPlay(label); }

    FrameScript script;

private:
    void setFrameScript();

    const QPointF start;
};
