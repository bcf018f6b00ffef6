#pragma once

#include "Combat/rules/Place.h"
#include "app/figures/OutfitManager.h"
#include "multiplayer/battle/FrameScript.h"

// Drives the clip of one skill of one fighter by the `anims` of the skill's record. The clip rests on its first frame,
// plays once from there, and comes back to it.
class SkillHandlerBase {
public:
    static constexpr double SKILL_SCALE = 0.42;

    // The record is given `skill_type` and `skill_cooldown` where it has them under other names.
    SkillHandlerBase(Clip clip, combat::Team team, int slot, Value record, double scale = SKILL_SCALE);
    virtual ~SkillHandlerBase() = default;

    const Clip skill_mc;
    const Value skill_info;
    const combat::Team player_team;
    const int player_number;

    // Dresses the caster in the clip, or else that clone.
    void fillOutfit(const Outfit& outfit, const Clip& clone = {});
    bool isOutfitFilled() const { return outfit_filled; }

    // The clip starts the cooldown; whoever owns the handler counts it down.
    void setCurrentCooldown(int turns) { c_skill_cooldown = turns; }
    int getCurrentCooldown() const { return c_skill_cooldown; }

    // Answers whether the skill is ready. Forced, it steps up to the target instead, however often it is asked.
    bool setPositionAndAttack(bool force = false);
    bool isCounter() const; // it stands at its position before it begins

    // A jump to the first frame would run the stop that waits there.
    void play() { skill_mc.play(); }

protected:
    virtual void handleHitAnimation() {}
    virtual void handleEndAnimation();
    virtual void addFullScreen();
    virtual void removeFullScreen() {}
    virtual void handleBunshin(const Clip& /*clone*/) {}
    virtual void handleFlyingObject(const Clip& /*object*/, const QString& /*type*/) {}
    virtual int getTarget() const { return 0; }

    // How much further it is from the own slot to that one than from front to front; x counts towards the other side.
    virtual QPointF slotOffset(int targetSlot) const;

    combat::Team getEnemyTeam() const { return combat::otherThan(player_team); }
    // One of the type "target" is set down at that point of the stage; any other flies there.
    void playFlyingObject(const Clip& object, const QString& type, QPointF aim);

private:
    void setFrameScript();
    void handleCooldown() { c_skill_cooldown = skill_info["skill_cooldown"].toInt(); }
    void handlePosition();
    void handleGenderSplash();
    QPointF attackPosition() const;

    int c_skill_cooldown = 0;
    int gender = 0;
    bool outfit_filled = false;
    OutfitManager caster;
    std::map<QString, OutfitManager> clones; // by their names
    FrameScript script;
    Scope flights;
};
