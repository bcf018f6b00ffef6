#pragma once

#include "Combat/field/FighterFigure.h"
#include "multiplayer/battle/CharacterModelBase.h"

#include <list>

// A character in its own clothes and poses.
class CharacterFigure final : public FighterFigure, private CharacterModelBase {
public:
    // What it wears is loaded on that queue, which must outlive it.
    CharacterFigure(Battle& battle, combat::CharacterModel& character, LoadQueue& queue);

    void attackWithWeapon(const QString& label, int targetSlot);
    void charge();

    Clip makeHead() override;
    std::optional<Outfit> outfit() const override;

private:
    bool showPose(const QString& name) override;
    void act(const QString& name);

    void handleHitFrame() override { strike(); }
    void weaponAttackFinished() override { endSection(); }
    void chargeAnimationFinished() override { endSection(); }
    void endSection();
    QPointF slotOffset(int targetSlot) const override;

    combat::CharacterModel& character;
    LoadQueue& queue;
    std::list<OutfitManager> outfits;
    bool isItsOwnAct = false; // and not a skill's, behind which it is hidden
};
