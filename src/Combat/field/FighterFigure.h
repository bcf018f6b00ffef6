#pragma once

#include "Combat/field/SpreadEffect.h"
#include "Combat/rules/Show.h"
#include "Combat/rules/fighters/Fighter.h"
#include "app/figures/OutfitManager.h"
#include "multiplayer/battle/Glide.h"

#include <deque>

class Battle;
class SkillHandler;

// One fighter's figure in its slot holder: its poses, and its acts, for which the battle waits.
//
// An act always ends. No pose interrupts it, a second one waits for the first, and if the art doesn't bring it to its
// hits and its end in time, they happen without it.
class FighterFigure {
public:
    FighterFigure(Battle& battle, combat::Fighter& fighter);
    virtual ~FighterFigure();

    Battle& battle;
    combat::Fighter& fighter;
    const Clip holder;

    void pose(const QString& name);
    bool hasFallen() const { return lasting == u"dead" && fighter.isDead(); }
    virtual Clip makeHead() = 0;
    virtual std::optional<Outfit> outfit() const { return {}; } // none for who isn't drawn into a skill's clip

    struct Act {
        std::function<void()> start; // it calls `allow`, now or later
        int hits = 0;
        combat::Next hit, finish;
    };
    // The clip is made when the skill is first used; it may be empty. `act.start` runs as the clip begins to play.
    void playSkill(const QString& key, const Value& record, const std::function<Clip()>& makeClip, Act act);

    // What the clips call. Outside an act they do nothing.
    void strike();
    void conclude();

    // How much further it is to that slot of the other side than from front to front; x counts towards that side.
    QPointF wayToSlot(int targetSlot) const;

protected:
    void place(const Clip& body);
    void perform(Act act);
    void allow(int frames);                                                 // from now, for the act to end by itself
    void spreadEffectOf(const Clip& acted, std::function<int()> aimedSlot); // until the act ends

    // False if it has no such pose. "standby" also puts it back in its place.
    virtual bool showPose(const QString& name) = 0;
    // Neither acting, nor lying dead, nor celebrating.
    bool isFree() const { return !acting && lasting.isEmpty(); }

private:
    void startNextAct();
    void showLastingPose();
    void showSkill(SkillHandler& handler);
    void hideSkill();
    void glide();

    const Clip charMc, skillMc;
    Clip body;
    QString lasting; // "dead" or "win"
    std::deque<Act> acts;
    bool acting = false, hasStruck = false;
    std::map<QString, std::unique_ptr<SkillHandler>> skills;
    SkillHandler* shownSkill = nullptr;
    std::optional<SpreadEffect> spreadEffect;
    Glide steps;
    Scope ofAct, scope;
};
