/*
 * Holds the queue of acts and the poses of one fighter, and brings each act to its end whether or
 * not the art does. An act goes from perform to startNextAct, and its start calls allow to set a
 * time limit; strike and conclude then pass the hits and the end on to the rules. Poses asked for
 * meanwhile are dropped, except "dead" and "win", which are remembered and shown once the act is
 * over. A skill is an act whose own clip lies in a second layer, and both layers glide together
 * after whichever clip is leading.
 */
#include "Combat/field/FighterFigure.h"

#include "Combat/Battle.h"
#include "Combat/field/Plates.h"
#include "Combat/field/SkillHandler.h"
#include "multiplayer/battle/CharacterModelBase.h"
#include "multiplayer/battle/Formation.h"

FighterFigure::FighterFigure(Battle& battle, combat::Fighter& fighter)
    : battle(battle), fighter(fighter), holder(battle.getObjectHolder(fighter.place)), charMc(holder["charMc"]),
      skillMc(holder["skillMc"])
{
    charMc.setScaleX(-forwardFor(fighter.place.team));
    skillMc.setPointerEnabled(false);
}

FighterFigure::~FighterFigure()
{
    // The holder belongs to the battle and stays, so the figure takes out what it has put in.
    for (const Clip& layer : {charMc, skillMc}) {
        layer.stopAll();
        layer.removeChildren();
    }
}

void FighterFigure::place(const Clip& clip)
{
    body = charMc.add(clip);
    holder.show();
    scope.eachFrame([this] { glide(); });
}

QPointF FighterFigure::wayToSlot(int targetSlot) const
{
    const auto spotOf = [this](combat::Place place) { return battle.getObjectHolder(place).position(); };
    const combat::Place own = fighter.place;
    const combat::Team other = combat::otherThan(own.team);
    // A target slot outside the team is drawn to the nearest one that exists.
    const QPointF way = spotOf({other, std::clamp(targetSlot, 0, combat::slotsPerTeam - 1)}) - spotOf(own);
    // If the fronts are 500 apart and the fighter stands 100 behind its own, the way to the other
    // front is 600 - 500 = 100, and 160 with the step aside. Absolute values make this the same
    // for both teams.
    const double frontToFront = std::abs(spotOf({other, 0}).x() - spotOf({own.team, 0}).x());
    const QPointF aside = own.slot > 0 && targetSlot == 0 ? QPointF(60, 40) : QPointF(); // not onto the own front one
    return QPointF(std::abs(way.x()) - frontToFront - (own.isPet ? petBehindItsMaster : 0), way.y()) + aside;
}

void FighterFigure::glide()
{
    // The body lies in the mirrored layer, so its x is turned back into the holder's direction
    // before it is followed.
    steps.follow(shownSkill ? shownSkill->skill_mc.position() : QPointF(body.x() * charMc.scaleX(), body.y()),
                 {charMc, skillMc});
}

// ---- Poses.

// Only a revive gets the dead up again.
void FighterFigure::pose(const QString& name)
{
    if (name == u"dead" || (name == u"win" && lasting.isEmpty())) {
        // Asking again for the same lasting pose does nothing. During an act it is only noted
        // here, and conclude shows it. "dead" may replace "win", but not the other way round.
        if (std::exchange(lasting, name) != name && !acting)
            showLastingPose();
        return;
    }
    // Standby is refused while the fighter is still dead, and it doesn't end a celebration.
    if (name == u"standby" && lasting == u"dead" && !fighter.isDead()) {
        lasting.clear();
        body.show();
        charMc.setColorTransform({});
    }
    if (isFree())
        showPose(name);
}

// The fallen lie in shadow, since a beast that is down may look as if it only rested. A name would hang over the weapon
// that its bearer raises.
void FighterFigure::showLastingPose()
{
    const bool hasPose = showPose(lasting);
    if (lasting == u"win" && hasPose)
        showPlate(holder, fighter, false);
    if (lasting != u"dead")
        return;
    // A creature without a pose for death disappears instead of standing there.
    body.setVisible(hasPose);
    charMc.setColorTransform(CharacterModelBase::shadowOfTheFallen);
}

// ---- Acts.

void FighterFigure::perform(Act act)
{
    acts.push_back(std::move(act));
    if (!acting)
        startNextAct();
}

// Not within the call that asks for it: its first frame may be a hit.
void FighterFigure::startNextAct()
{
    acting = true;
    hasStruck = false;
    ofAct.after(0, acts.front().start);
}

void FighterFigure::allow(int frames)
{
    constexpr int grace = 12;
    // For a section of 30 frames, the act is ended on the 42nd. The count belongs to the act's
    // scope, which conclude clears, so it can't cut short the next act.
    ofAct.eachFrame([this, left = frames + grace]() mutable {
        if (--left > 0)
            return;
        if (shownSkill)
            shownSkill->handleEndAnimation();
        else
            conclude();
    });
}

void FighterFigure::spreadEffectOf(const Clip& acted, std::function<int()> aimedSlot)
{
    spreadEffect.emplace(battle, acted, fighter.place, std::move(aimedSlot));
}

void FighterFigure::strike()
{
    if (!acting || !acts.front().hit)
        return;
    // One hit is enough to show that the clip reports them, and from then on none are made up for.
    hasStruck = true;
    // A copy is called, because the original is lost if the hit leads to conclude, which removes
    // the act from the queue.
    combat::Next(acts.front().hit)();
}

// The rules come last, since what they do may be the end of the scene.
void FighterFigure::conclude()
{
    // The clip and the time limit may both report the end; the second call finds no act and does
    // nothing.
    if (!std::exchange(acting, false))
        return;
    const Act act = std::move(acts.front());
    // With three hits expected, none reported means that all three are delivered now; one reported
    // means that none are.
    const int missedHits = hasStruck ? 0 : act.hits;
    acts.pop_front();
    ofAct.clear();
    spreadEffect.reset();
    hideSkill();
    showPose("standby");
    if (!lasting.isEmpty())
        showLastingPose();
    // This merely schedules the start, so the hits and the finish below still come before the next
    // act begins.
    if (!acts.empty())
        startNextAct();

    const auto hit = scope.guard(act.hit), finish = scope.guard(act.finish);
    for (int missed = 0; missed < missedHits; ++missed)
        hit();
    finish();
}

// ---- Skills.

void FighterFigure::playSkill(const QString& key, const Value& record, const std::function<Clip()>& makeClip, Act act)
{
    constexpr int timeToShow = 250, timeToPlay = 300;
    std::unique_ptr<SkillHandler>& handler = skills[key];
    // The clip is asked for only while there is no handler, and a handler is kept for later uses.
    // A clip of one frame or none gets no handler, but the act still runs its course.
    if (const Clip clip = handler ? Clip() : makeClip(); clip.totalFrames() > 1)
        handler = std::make_unique<SkillHandler>(clip, *this, record);

    act.start = [this, handler = handler.get(), begin = std::move(act.start)] {
        battle.handleObjectLayers(fighter.place);
        if (handler)
            ofAct.after(timeToShow, [=, this] { showSkill(*handler); });
        ofAct.after(timeToPlay, [=, this] {
            if (begin)
                begin();
            // Without a clip the act lasts just the grace period.
            allow(handler ? handler->skill_mc.totalFrames() : 0);
            if (handler)
                handler->play();
        });
    };
    perform(std::move(act));
}

void FighterFigure::showSkill(SkillHandler& handler)
{
    shownSkill = &handler;
    if (handler.isCounter())
        handler.setPositionAndAttack(true);
    // Whoever has an outfit is drawn into the skill's clip and would otherwise be seen twice.
    // Others stay visible beside it.
    charMc.setVisible(!outfit());
    skillMc.add(handler.skill_mc);
    spreadEffectOf(handler.skill_mc, [&handler] { return handler.getTarget(); });
}

void FighterFigure::hideSkill()
{
    shownSkill = nullptr;
    charMc.show();
    skillMc.removeChildren();
}
