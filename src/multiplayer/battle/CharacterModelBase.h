#pragma once

#include "Combat/rules/Place.h"
#include "multiplayer/battle/FrameScript.h"

// A character on the battlefield: the clip "CharacterModel", whose one timeline holds every pose and weapon attack.
// It faces left, so its holder is mirrored on the player's side, and a step towards the other side is always below 0.
class CharacterModelBase {
public:
    static constexpr double CHAR_SCALE = 0.42;
    static constexpr ColorTransform shadowOfTheFallen{.multiplier = {0.5f, 0.5f, 0.56f, 1}};

    CharacterModelBase(Clip clip, combat::Team team, int slot);
    virtual ~CharacterModelBase() = default;

    const Clip clip;
    const combat::Team player_team;
    const int player_number;

    // The ids of the poses that the character has chosen; one that is left out is the one that everybody owns.
    void setAnimations(const Value& poses);
    // "dodge", "standby", "win", "dead", "charge", "hit" and "run" are poses; any other name is a label.
    QString getFrameLabel(const QString& name) const;
    // False, and nothing changes, if the clip lacks the label.
    bool playAnimation(const QString& name);
    void playWin() { playAnimation("win"); }
    void gotoStandby();

    QPointF calculateAttackPosition(int targetSlot, const QString& label, const QStringList& closeRange = {}) const;

    // The whole numbers from `lowest` to `highest`, shuffled.
    static std::vector<int> getRandomSequence(int lowest, int highest);

protected:
    virtual void handleHitFrame() {}
    virtual void weaponAttackFinished() { gotoStandby(); }
    virtual void dodgeAnimationFinished() { gotoStandby(); }
    virtual void hitAnimationFinished() { gotoStandby(); }
    virtual void chargeAnimationFinished() { gotoStandby(); }
    virtual void itemAnimationFinished() { gotoStandby(); }

    // How much further it is from the own slot to that one than from front to front.
    virtual QPointF slotOffset(int targetSlot) const;

private:
    void setModelFramescript();
    void gotoRun() { clip.gotoAndPlay("run"); }
    void smokeAnimationFinished() { clip.stop(); }
    void restAtStart();
    void matchEndAnimationFinishedLoop();
    void deadAnimationFinishedLoop();
    void toStartPosition() { clip.moveTo(start.x(), start.y()); }

    const QPointF start;
    Value characterAnimations;
    FrameScript animScript;
};
