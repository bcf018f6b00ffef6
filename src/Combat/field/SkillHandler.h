#pragma once

#include "multiplayer/battle/FullScreenLayer.h"
#include "multiplayer/battle/SkillHandlerBase.h"

class FighterFigure;

// A skill's clip in a battle against the computer: its hits and its end are those of its caster's act.
class SkillHandler final : public SkillHandlerBase {
public:
    SkillHandler(const Clip& clip, FighterFigure& figure, const Value& record);

    void handleEndAnimation() override;
    int getTarget() const override;

private:
    void handleHitAnimation() override;
    void addFullScreen() override;
    void removeFullScreen() override { fullScreen.remove(); }
    void handleBunshin(const Clip& clone) override;
    void handleFlyingObject(const Clip& object, const QString& type) override;
    QPointF slotOffset(int targetSlot) const override;

    FighterFigure& figure;
    FullScreenLayer fullScreen;
};
