/*
 * Ties the frames of a skill's clip to what has to happen at them. The constructor sets the cues
 * from the record; while the clip plays, they start the cooldown, step up to the target and call
 * the hooks that a derived class can override, and the one at the end puts the clip back at its
 * start. setPositionAndAttack reads the cooldown to tell whether the skill is ready.
 */
#include "multiplayer/battle/SkillHandlerBase.h"

#include "Storage/Character.h"
#include "multiplayer/battle/Formation.h"
#include "multiplayer/battle/FullScreenLayer.h"

namespace {

Value withHandlersNames(Value record)
{
    // The handler's own name wins; the others are asked only if it is missing, type before
    // talent_type.
    return record.set("skill_type", record["skill_type"].orElse(record["type"]).orElse(record["talent_type"]))
        .set("skill_cooldown", record["skill_cooldown"].orElse(record["cooldown"]));
}

} // namespace

SkillHandlerBase::SkillHandlerBase(Clip clip, combat::Team team, int slot, Value record, double scale)
    : skill_mc(std::move(clip)), skill_info(withHandlersNames(std::move(record))), player_team(team),
      player_number(slot), script(skill_mc)
{
    skill_mc.setScaleX(-forwardFor(team) * scale);
    skill_mc.setScaleY(scale);
    skill_mc.gotoAndStop(1);
    // The cues run later, when the object is complete, so the virtual methods they call reach the
    // overrides of a derived class.
    setFrameScript();
}

// The order decides which of two cues a frame keeps.
void SkillHandlerBase::setFrameScript()
{
    const Value anims = skill_info["anims"];
    // The script counts frames from 0 while the clip counts from 1, so this is the frame of
    // gotoAndStop(1).
    script.at(0, [this] { skill_mc.stop(); });
    script.at(1, [this] { handleCooldown(); });
    script.at(anims["position"].orElse(2), [this] { handlePosition(); });
    script.atEnd(skill_mc.totalFrames() - 1, [this] { handleEndAnimation(); });
    for (const Value& index : anims["hit"])
        script.at(index, [this] { handleHitAnimation(); });
    script.at(anims["splash"]["add"], [this] { handleGenderSplash(); });
    script.at(anims["fullscreen"]["add"], [this] { addFullScreen(); });
    script.at(anims["fullscreen"]["remove"], [this] { removeFullScreen(); });
    for (int clone = 1; clone <= anims["bunshin"].size(); ++clone)
        script.at(anims["bunshin"][clone - 1],
                  [this, clone] { handleBunshin(skill_mc.find("shandow" + QString::number(clone))); });
    for (const Value& effect : anims["effects"])
        script.at(effect["add"], [this, effect] {
            handleFlyingObject(skill_mc.find(effect["name"].toString()), effect["type"].toString());
        });
}

void SkillHandlerBase::fillOutfit(const Outfit& outfit, const Clip& clone)
{
    // The third part of the set's name, so a_b_1 gives 1. It is read even for a stickman, which
    // gets no outfit and leaves outfit_filled as it is.
    gender = outfit.set.section('_', 2, 2).toInt();
    if (Character.is_stickman)
        return;
    (clone ? clones[clone.name()] : caster).fillOutfit(clone ? clone : skill_mc, outfit);
    outfit_filled = true;
}

void SkillHandlerBase::handleGenderSplash()
{
    for (const int shown : {0, 1})
        skill_mc.find(QString("splash.splash_%1").arg(shown)).setVisible(shown == gender);
}

void SkillHandlerBase::handlePosition()
{
    // A frame keeps one cue, so a position at frame 1 takes the place of the cooldown's and has to
    // start it as well.
    if (skill_info["anims"]["position"].toInt() == 1)
        handleCooldown();
    setPositionAndAttack(true);
}

bool SkillHandlerBase::setPositionAndAttack(bool force)
{
    if (!force)
        return c_skill_cooldown <= 0;
    const QPointF position = attackPosition();
    skill_mc.moveTo(forwardFor(player_team) * position.x(), position.y());
    return true;
}

bool SkillHandlerBase::isCounter() const
{
    return skill_info["skill_id"] == "skill_7038" || skill_info["skill_id"] == "skill_7039";
}

// The two counters have a distance of their own.
QPointF SkillHandlerBase::attackPosition() const
{
    const QString key = skill_info["attack_hit_position"].toString();
    if (key.isEmpty() || key == u"startpos")
        return {};
    const QPointF offset = slotOffset(getTarget());
    return {(isCounter() ? 490 : skillAdvanceOf(key)) + offset.x(), offset.y()};
}

QPointF SkillHandlerBase::slotOffset(int targetSlot) const
{
    // From slot 1 to target 2 this makes 170 + 140 = 310; from slot 0 to the same target, 0 + 130.
    const double toTheFront = player_number > 0 ? 170 : 0;
    const double pastTheirFront = targetSlot == 0 ? 0 : player_number > 0 ? 140 : 130;
    return {toTheFront + pastTheirFront, stepToRow(player_number, targetSlot)};
}

void SkillHandlerBase::addFullScreen()
{
    FullScreenLayer::place(skill_mc, skill_info["anims"]["fullscreen"]["scale"].orElse(2).toInt());
}

void SkillHandlerBase::playFlyingObject(const Clip& object, const QString& type, QPointF aim)
{
    constexpr int timeOfAFrame = 25;
    // The clip is scaled and may be mirrored, so a point of the stage has to be turned into its
    // own coordinates.
    const QPointF goal = skill_mc.fromStage(aim);
    if (type == u"target") {
        object.moveTo(goal.x(), goal.y());
    } else {
        object.moveTo(0, 0);
        flights.tween(object, {.x = goal.x(), .y = goal.y()}, object.totalFrames() * timeOfAFrame, Ease::QuadOut);
    }
    object.gotoAndPlay(2);
}

void SkillHandlerBase::handleEndAnimation()
{
    removeFullScreen();
    skill_mc.stopAll();
    skill_mc.gotoAndStop(1);
    // Takes back the step that handlePosition made, so the next play starts from home.
    skill_mc.moveTo(0, 0);
}
