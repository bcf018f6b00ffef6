/*
 * Hangs actions on the frames of a clip, as its record says, and lets the clip run through them. A
 * record with a `skill_id` is wired as a skill, which plays once and reports through `ended`;
 * another is wired label by label and returns to "standby". Frame actions and a check on each
 * frame share one scope. The check is there for a clip that sticks before it reaches the action
 * that would end it.
 */
#include "app/figures/PreviewManager.h"

#include "Storage/Character.h"
#include "platform/time/Clock.h"

namespace {

constexpr int FROZEN_MS = 1500;
// Counted in calls of watchEntity, not in milliseconds. It catches a clip that loops inside one
// label, whose changing frames never look frozen.
constexpr int LABEL_MAX_TICKS = 3000;
constexpr double previewScale = 0.7;
constexpr int millisecondsAFrame = 25;

const QStringList restingLabels{"standby", "dodge", "hit", "dead"};

} // namespace

PreviewManager::PreviewManager(const Clip& screens, const Clip& clip, const Value& record, Outfit outfit)
    : preview_mc(clip), screens(screens), preview_info(record), outfit_list(std::move(outfit)),
      lastChange(Clock::instance().now())
{
    preview_mc.setScaleX(-previewScale);
    preview_mc.setScaleY(previewScale);
    if (record.has("skill_id")) {
        fillOutfit(preview_mc);
        wireSkill();
        scope.eachFrame([this] { watchSkill(); });
    } else {
        wireEntity();
        scope.eachFrame([this] { watchEntity(); });
    }
    preview_mc.gotoAndStop(1);
}

// A frame has one action, so the order decides which of two it keeps.
void PreviewManager::wireSkill()
{
    const Value anims = preview_info["anims"];
    atIndex(0, [this] { preview_mc.stop(); });
    atIndex(preview_mc.totalFrames() - 1, [this] { handleEndAnimation(); });
    for (const Value& hit : anims["hit"])
        atIndex(hit, {});
    wireFullScreen(anims);
    atIndex(anims["splash"]["add"], [this] { handleGenderSplash(); });
    // The clips are named from 1, the list counts from 0: its second entry is the frame on which
    // "shandow2" gets dressed.
    for (int clone = 1; clone <= anims["bunshin"].size(); ++clone)
        atIndex(anims["bunshin"][clone - 1],
                [this, clone] { fillOutfit(preview_mc.find("shandow" + QString::number(clone))); });
    for (const Value& effect : anims["effects"])
        atIndex(effect["add"], [this, effect] {
            handleFlyingObject(preview_mc.find(effect["name"].toString()), effect["type"].toString());
        });
}

void PreviewManager::wireEntity()
{
    const auto restAfter = [this](const QString& label) {
        if (preview_mc.hasLabel(label))
            scope.atFrame(preview_mc, preview_mc.labelFrames(label).end, [this] { standByFrameEnd(); });
    };
    for (const Value& attack : preview_info["attacks"]) {
        restAfter(attack["animation"].toString());
        wireFullScreen(attack["anims"]);
    }
    std::ranges::for_each(restingLabels, restAfter);
}

void PreviewManager::wireFullScreen(const Value& anims)
{
    atIndex(anims["fullscreen"]["add"], [this] { addFullScreen(); });
    atIndex(anims["fullscreen"]["remove"], [this] { removeFullScreen(); });
}

void PreviewManager::atIndex(const Value& index, Scope::Action action)
{
    // Missing, negative and too large indices are dropped, so callers pass the record's fields
    // unchecked. In a clip of 60 frames 59 is the last accepted.
    if (!index.isNone() && index.toInt() >= 0 && index.toInt() < preview_mc.totalFrames())
        scope.atFrame(preview_mc, frameOfIndex(index.toInt()), std::move(action));
}

void PreviewManager::fillOutfit(const Clip& figure)
{
    // The list never moves its elements, so each manager stays put while its movies load.
    if (figure && !Character.is_stickman)
        outfits.emplace_back().fillOutfit(figure, outfit_list);
}

void PreviewManager::handleEndAnimation()
{
    removeFullScreen();
    rewindsAtEnd ? preview_mc.gotoAndStop(1) : preview_mc.stop();
    preview_mc.moveTo(0, 0);
    // Comes last, so that a handler which starts the clip again isn't undone by the stop above.
    if (ended)
        ended();
}

void PreviewManager::standByFrameEnd()
{
    removeFullScreen();
    preview_mc.moveTo(0, 0);
    preview_mc.gotoAndPlay("standby");
}

void PreviewManager::addFullScreen()
{
    const Clip effect = preview_mc.find("fullScreenEffect");
    if (!effect || !screens)
        return;
    if (effect != fullScreen)
        removeFullScreen();
    effect.moveTo(0, 0);
    effect.setScale(preview_info["anims"]["fullscreen"]["scale"].orElse(2).toInt());
    fullScreen = screens.add(effect);
    // removeFullScreen leaves this mark on an effect it has stopped; the same clip has to be
    // restarted when it is shown again.
    if (effect.property("stoppedByPreview").toBool()) {
        effect.setProperty("stoppedByPreview", false);
        effect.playAll();
        effect.gotoAndPlay(1);
    }
}

void PreviewManager::removeFullScreen()
{
    const Clip effect = std::exchange(fullScreen, {});
    effect.stopAll();
    effect.setProperty("stoppedByPreview", true);
    effect.removeFromParent();
}

void PreviewManager::handleGenderSplash()
{
    for (const int gender : {0, 1})
        preview_mc.find(QString("splash.splash_%1").arg(gender)).setVisible(gender == Character.character_gender);
}

void PreviewManager::handleFlyingObject(const Clip& object, const QString& type)
{
    const QPointF place = preview_mc.fromStage(target);
    if (type == "target") {
        object.moveTo(place.x(), place.y());
    } else {
        object.moveTo(0, 0);
        // A movie of 20 frames flies for 500 ms.
        scope.tween(object, {.x = place.x(), .y = place.y()}, object.totalFrames() * millisecondsAFrame,
                    Ease::QuadOut);
    }
    object.gotoAndPlay(2);
}

bool PreviewManager::isFrozen()
{
    // This also records the frame, which watchSkill reads afterwards, so it has to run on each
    // tick. After a change at 1000 ms the clip is frozen from 2501 on.
    if (std::exchange(lastFrame, preview_mc.currentFrame()) != preview_mc.currentFrame())
        lastChange = Clock::instance().now();
    return Clock::instance().now() - lastChange > FROZEN_MS;
}

void PreviewManager::watchSkill()
{
    // A skill rests on its first or last frame, so only a halt between them is a stall.
    if (isFrozen() && lastFrame > 1 && lastFrame < preview_mc.totalFrames()) {
        preview_mc.gotoAndStop(preview_mc.totalFrames());
        handleEndAnimation();
    }
}

void PreviewManager::watchEntity()
{
    if (const QString label = preview_mc.currentLabel(); label != lastLabel) {
        lastLabel = label;
        ticksInLabel = 0;
        if (restingLabels.contains(label))
            removeFullScreen();
    }
    ticksInLabel = std::min(ticksInLabel, LABEL_MAX_TICKS) + 1;
    if ((isFrozen() || ticksInLabel > LABEL_MAX_TICKS) && lastLabel != "standby") {
        standByFrameEnd();
        lastChange = Clock::instance().now();
        ticksInLabel = 0;
    }
}

void PreviewManager::destroy()
{
    // The scope goes first, so no action, tween or check touches a clip that is being taken apart.
    // The destructor runs all this again.
    scope.clear();
    removeFullScreen();
    outfits.clear();
    preview_mc.stopAll();
    preview_mc.removeChildren();
    preview_mc = {};
}
