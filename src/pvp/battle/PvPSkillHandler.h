#pragma once

#include "multiplayer/battle/FullScreenLayer.h"
#include "multiplayer/battle/SkillHandlerBase.h"

namespace pvp {

class Fighter;

// A skill's clip in a live battle. Its hits and its end go to the battle's handler, which knows what they have done.
class PvPSkillHandler final : public SkillHandlerBase {
public:
    PvPSkillHandler(const Clip& clip, Fighter& fighter, const Value& record);

    void dress();
    void start(); // from the first frame
    void abandon() { SkillHandlerBase::handleEndAnimation(); }

private:
    void handleHitAnimation() override;
    void handleEndAnimation() override;
    void addFullScreen() override;
    void removeFullScreen() override { fullScreen.remove(); }
    void handleBunshin(const Clip& clone) override;
    void handleFlyingObject(const Clip& object, const QString& type) override;

    Fighter& fighter;
    FullScreenLayer fullScreen;
};

} // namespace pvp
