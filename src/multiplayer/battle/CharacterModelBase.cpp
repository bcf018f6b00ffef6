/*
 * Runs a fighter's clip, whose single timeline holds all poses and attacks. playAnimation() jumps
 * to a label and lets the clip play on until it reaches a frame on which the constructor has hung
 * a handler. By default such a handler puts the figure back at its start and into standby, while
 * some loop, rest or start the run; subclasses override the virtual ones to follow a fight. Chosen
 * poses only change which label a name leads to.
 */
#include "multiplayer/battle/CharacterModelBase.h"

#include "Storage/AnimationLibrary.h"
#include "Storage/NumberUtil.h"

#include <numeric>

CharacterModelBase::CharacterModelBase(Clip art, combat::Team team, int slot)
    : clip(std::move(art)), player_team(team), player_number(slot), start(clip.position()),
      characterAnimations(PoseTable::defaultPoses()), animScript(clip)
{
    clip.setScale(CHAR_SCALE);
    setModelFramescript();
}

void CharacterModelBase::setModelFramescript()
{
    using Self = CharacterModelBase;
    // These are pointers to members, and the virtual ones are looked up when the frame is reached,
    // so a subclass's override runs although the base constructor does the binding.
    const std::pair<void (Self::*)(), std::vector<int>> script[]{
        {&Self::handleHitFrame, {50, 79, 114, 144, 173, 215, 233, 502, 780, 889, 921}},
        {&Self::weaponAttackFinished, {77, 112, 142, 171, 203, 231, 259, 518, 795, 907, 937}},
        {&Self::gotoStandby, {32, 453, 831, 880}},
        {&Self::gotoRun, {45}},
        {&Self::dodgeAnimationFinished, {283, 598, 643, 693, 717, 861}},
        {&Self::hitAnimationFinished, {299}},
        {&Self::restAtStart, {319, 338}}, // dead, and victorious
        {&Self::deadAnimationFinishedLoop, {481}},
        {&Self::matchEndAnimationFinishedLoop, {578}},
        {&Self::smokeAnimationFinished, {339, 365}}, // it also stands still on "stand"
        {&Self::chargeAnimationFinished, {396}},
        {&Self::itemAnimationFinished, {425}},
    };
    for (const auto& [step, indexes] : script)
        for (const int index : indexes)
            animScript.at(index, std::bind_front(step, this));
}

void CharacterModelBase::setAnimations(const Value& poses)
{
    // Only known poses are copied. One that is missing goes back to the usual pose, not to the one
    // chosen before.
    for (const auto& [name, usual] : PoseTable::defaultPoses().fields())
        characterAnimations.set(name, poses[name].orElse(usual));
}

// A pose that this game doesn't know is shown as the plain one of its kind.
QString CharacterModelBase::getFrameLabel(const QString& name) const
{
    if (!characterAnimations.has(name))
        return name;
    const QString label = AnimationLibrary.getAnimation(characterAnimations[name].toString())["label"].toString();
    return clip.hasLabel(label) ? label : name;
}

bool CharacterModelBase::playAnimation(const QString& name)
{
    const QString label = getFrameLabel(name);
    return clip.hasLabel(label) && clip.gotoAndPlay(label);
}

void CharacterModelBase::gotoStandby()
{
    toStartPosition();
    playAnimation("standby");
}

void CharacterModelBase::restAtStart()
{
    toStartPosition();
    clip.stop();
}

void CharacterModelBase::matchEndAnimationFinishedLoop()
{
    toStartPosition();
    playWin();
}

void CharacterModelBase::deadAnimationFinishedLoop()
{
    toStartPosition();
    playAnimation("dead");
}

QPointF CharacterModelBase::calculateAttackPosition(int targetSlot, const QString& label,
                                                    const QStringList& closeRange) const
{
    if (label == u"attack_gun")
        return start;
    // A label outside closeRange stops 400 short. From slot 0 to slot 2 that gives x = -400 - 125
    // = -525 and y = 70.
    return QPointF(closeRange.contains(label) ? 0 : -400, 0) + slotOffset(targetSlot);
}

QPointF CharacterModelBase::slotOffset(int targetSlot) const
{
    const auto rowOf = [](int slot) { return slot == 1 ? -100 : slot == 2 ? 70 : 0; };
    // Counts how many of the two stand in a back slot. From slot 1 to slot 2 it is 2, so x is -250
    // - 50 = -300 and y is 70 + 100 = 170.
    const int behindTheFront = (player_number > 0) + (targetSlot > 0);
    return QPointF(-125 * behindTheFront - (behindTheFront == 2 ? 50 : 0), rowOf(targetSlot) - rowOf(player_number));
}

std::vector<int> CharacterModelBase::getRandomSequence(int lowest, int highest)
{
    if (lowest == highest)
        return {lowest};
    // If highest is below lowest the size is 0 and the answer is empty.
    std::vector<int> left(size_t(std::max(highest - lowest + 1, 0))), drawn;
    std::iota(left.begin(), left.end(), lowest);
    while (!left.empty()) {
        const auto next = left.begin() + NumberUtil::randomInt(0, int(left.size()) - 1);
        drawn.push_back(*next);
        // A drawn number leaves the pool, so none comes twice: from 1, 2, 3, index 1 draws 2 and
        // leaves 1 and 3.
        left.erase(next);
    }
    return drawn;
}
