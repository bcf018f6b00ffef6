/*
 * Puts a fighter's action base or a skill's clips into `swf` and starts the pose or move asked
 * for. Moves that the battle waits for raise isPlayingAnimation, and their end arrives in
 * actionFinish_CB(), called by the clip or, where there is nothing to play, by goOnWithout().
 * Melee moves also shift charMc: approach() remembers where it stood, and moveToHitBox() makes the
 * leap that waits for the hit.
 */
#include "legacy/client/base/CharacterDisplay.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/PositionType.h"
#include "legacy/utils/Out.h"

namespace legacy {

// ---- The poses that last, and the moves that end. Without an action base a move ends at once.

void CharacterDisplay::playRun()
{
    pose(&ActionBase::gotoRun);
}

void CharacterDisplay::playStand()
{
    pose(&ActionBase::gotoStand);
}

void CharacterDisplay::playStandby()
{
    pose(&ActionBase::gotoStandby);
}

void CharacterDisplay::playWin()
{
    pose(&ActionBase::gotoWin);
}

void CharacterDisplay::playCharge()
{
    isPlayingAnimation = true;
    if (!pose(&ActionBase::gotoCharge))
        goOnWithout("charge");
}

void CharacterDisplay::playHit()
{
    isPlayingAnimation = true;
    // Being hit strikes nobody, so without a clip only the end of the move is made up for.
    if (!pose(&ActionBase::gotoHit))
        goOnWithout("hit", false);
}

void CharacterDisplay::playDead()
{
    isPlayingAnimation = true;
    if (!pose(&ActionBase::gotoDead))
        goOnWithout("dead", false);
}

void CharacterDisplay::playRevival()
{
    isPlayingAnimation = true;
    pose(&ActionBase::gotoStandby);
}

void CharacterDisplay::playAction(const QString& name, bool busy)
{
    // Without an action base only a busy action gets a made-up end; otherwise nothing waits for
    // one.
    isPlayingAnimation = busy;
    if (showActionBase())
        actionBase->gotoAction(name);
    else if (busy)
        goOnWithout(name, false);
}

void CharacterDisplay::playAttack(const Value& action, const TargetPoint& target)
{
    isPlayingAnimation = true;
    // Goes before the clip starts, so that the target's place is known by the time the clip
    // reports a hit.
    approach(action, target);
    if (showActionBase())
        actionBase->gotoPlay(action, target);
    else
        goOnWithout(action["action"].toString());
}

bool CharacterDisplay::pose(void (ActionBase::*move)())
{
    if (!showActionBase())
        return false;
    (actionBase.get()->*move)();
    return true;
}

bool CharacterDisplay::showActionBase()
{
    // Takes away what the last skill left, so that the action base stands alone in `swf`.
    clearSwf();
    if (actionBase)
        swf.add(actionBase->clip);
    return actionBase != nullptr;
}

// ---- Skills, which come with clips of their own.

void CharacterDisplay::playBloodline(const Value& action, const TargetPoint& target)
{
    const Value line = action["BLTYPE"];
    // An action that names no type counts as secret.
    const bool isSecret = line.isNone() || line.toInt() != BloodlineData::SKILL_TYPE_BLOODLINE;
    approach(action, target);
    playSkillClips("playBloodline", isSecret ? secretSwfArr : bloodlineSwfArr, "BLSKILLID", action, target);
}

void CharacterDisplay::playSenjutsu(const Value& action, const TargetPoint& target)
{
    // With MELEE_4 the fighter stays where it is, though approach() would move it.
    if (action["posType"].toString() != PositionType::MELEE_4)
        approach(action, target);
    playSkillClips("playSenjutsu", senjutsuSwfArr, "SENSKILLID", action, target);
}

void CharacterDisplay::playSkillClips(const char* operation, const std::vector<SkillClipPtr>& clips,
                                      const char* idField, const Value& action, const TargetPoint& target)
{
    Out::debug(QString::number(getCharacterId()), getName() + " :: " + operation);
    isPlayingAnimation = true;
    clearSwf();
    // An id of "skill12" gives "Skill_12", the name that the clips are compared with. Each clip
    // that matches is played.
    const QString className = "Skill_" + action[idField].toString().remove("skill");
    for (const SkillClipPtr& clip : clips)
        if (clip->className() == className) {
            swf.add(clip->clip);
            clip->playAnimation(action, target);
        }
    // Still empty means that no clip had that name.
    if (swf.childCount() == 0)
        goOnWithout(className);
}

// An attack that can't be shown still strikes, and the battle goes on.
void CharacterDisplay::goOnWithout(const QString& animation, bool strikes)
{
    Out::error(getName(), "no animation :: " + animation);
    playStandby();
    // The delay lets the caller finish before the callbacks run, and `alive` holds the fighter
    // while they do, as they may make the battle let go of it.
    scope.after(0, [this, strikes] {
        const FighterPtr alive = self();
        if (!std::exchange(isPlayingAnimation, false)) // two blows may land at once: they end together
            return;
        // The talent that brings a fighter back comes through here too when its clip is missing,
        // and it must not report a hit.
        if (strikes && !startResurrection)
            attackHit_CB();
        if (!isPlayingAnimation) // it may have struck itself, and that has an end of its own
            actionFinish_CB();
    });
}

// Melee attacks strike where the target stands: some go there at once, one leaps when it hits.
void CharacterDisplay::approach(const Value& action, const TargetPoint& target)
{
    const QString from = action["posType"].toString();
    if (!target ||
        !QStringList{PositionType::MELEE_1, PositionType::MELEE_2, PositionType::MELEE_3, PositionType::MELEE_4}
             .contains(from))
        return;
    // actionFinish_CB() takes charMc back to this point. With the fighter at (90, 300) and the
    // target at (400, 300), MELEE_1 moves to 400 at once, while MELEE_2 stays at 90 until it hits.
    charOrigPoint = charMc.position();
    if (from == PositionType::MELEE_2)
        charHitPoint = target;
    else
        charMc.moveTo(target->x(), target->y());
}

void CharacterDisplay::moveToHitBox()
{
    // The exchange empties the point, so a move that hits several times leaps only at the first.
    if (const TargetPoint point = std::exchange(charHitPoint, {}))
        charMc.moveTo(point->x(), point->y());
}

void CharacterDisplay::clearSwf()
{
    // Only their place in `swf` ends; the clips can be added again later.
    swf.removeChildren();
}

void CharacterDisplay::pauseAnimation() const
{
    swf.childAt(0).stop();
}

void CharacterDisplay::resumeAnimation() const
{
    swf.childAt(0).play();
}

} // namespace legacy
