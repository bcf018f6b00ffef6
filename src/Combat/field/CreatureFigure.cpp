/*
 * Plays enemies, NPCs and pets from their own movies, with one table of differences per kind
 * instead of a class for each. An attack is queued as an act whose start moves the clip before its
 * target and plays the label named in the attack's record. The clip then reports its hits and its
 * end, which lead to strike and conclude. The flag isAttacking tells an attack's end from the end
 * of any other pose, and standby clears it.
 */
#include "Combat/field/CreatureFigure.h"

#include "Combat/Battle.h"
#include "Combat/field/BattleMovies.h"
#include "Combat/rules/fighters/Creature.h"
#include "multiplayer/battle/Formation.h"

struct CreatureFigure::Kind {
    QString folder, head;
    double scale;
    const QHash<QString, double>& advances; // by `posType`
    QString stayingPut;                     // the `posType` of an attack that is made from its place
    bool strikesAllFromTheFront;            // and not from before its target
    int fullScreenScale;                    // 0: it has no such effects
};

// The kinds are static, so the reference that a figure keeps stays valid. The pet test comes
// first, then the NPC test, and whatever is left counts as an enemy.
const CreatureFigure::Kind& CreatureFigure::kindOf(const combat::Fighter& creature)
{
    static const Kind enemy{"enemy", "enemy_head", 0.8, fighterAdvances, "start", true, 1};
    static const Kind npc{"npcs", "npc_head", 0.75, fighterAdvances, "start", true, 0};
    static const Kind pet{"pets", "pet_head", PET_SCALE, petAdvances, "startpos", false, 2};
    return creature.isPet() ? pet : creature.isNpc() ? npc : enemy;
}

QString CreatureFigure::folderOf(const combat::Fighter& creature)
{
    return kindOf(creature).folder;
}

CreatureFigure::CreatureFigure(Battle& battle, combat::Creature& creature, const Clip& clip, const BattleMovies& movies)
    : FighterFigure(battle, creature),
      PetModelBase(clip, creature.info, creature.place.team, creature.place.slot, kindOf(creature).scale),
      creature(creature), kind(kindOf(creature)), movies(movies)
{
    place(clip);
}

Clip CreatureFigure::makeHead()
{
    return movies.make(kind.folder, creature.player_identification, kind.head);
}

// The victory is the characters' to celebrate.
bool CreatureFigure::showPose(const QString& name)
{
    // Refusing "win" also keeps the plate in view, since the base hides it only when the pose was
    // really shown.
    if (name != u"standby")
        return name != u"win" && name != u"run" && playLabel(name);
    isAttacking = false;
    fullScreen.remove();
    standByFrameEnd();
    return true;
}

// The effect is drawn on whoever it stands before.
int CreatureFigure::firstFoeStanding() const
{
    // Slot 0 is the answer when nobody on the other side is left standing.
    for (const combat::Fighter* foe : battle.fight().team(combat::otherThan(creature.place.team)))
        if (!foe->isDead())
            return foe->place.slot;
    return 0;
}

void CreatureFigure::attack(const Value& attack, int targetSlot)
{
    const bool isOnAll = kind.strikesAllFromTheFront && attack["multi_hit"].toBool();
    // The slot is chosen when the attack is asked for, not when it starts, so an act that waits in
    // the queue keeps its first aim.
    const int aimedSlot = isOnAll ? firstFoeStanding() : targetSlot;
    const auto start = [=, this] {
        const QString label = attack["animation"].toString();
        const Clip::FrameRange section = object_mc.labelFrames(label);
        const QPointF position = attackPosition(attack, aimedSlot);
        object_mc.moveTo(position.x(), position.y());
        isAttacking = true;
        // The time allowed is the length of the label's own section, not of the whole clip.
        allow(section.end - section.start);
        spreadEffectOf(object_mc, [aimedSlot] { return aimedSlot; });
        playLabel(label);
    };
    // If the clip reports no hit at all, the base delivers as many as the record lists, so the
    // damage isn't lost with the art.
    perform(
        {start, attack["anims"]["hit"].size(), [this] { creature.attackHit(); }, [this] { creature.attackFinish(); }});
}

// In the mirrored holder, where the other side lies below 0.
QPointF CreatureFigure::attackPosition(const Value& attack, int targetSlot) const
{
    const QString posType = attack["posType"].toString();
    // The origin is the creature's own place.
    if (posType == kind.stayingPut)
        return {};
    const QPointF way = wayToSlot(targetSlot);
    // With an advance of 100 and a way of 40, the clip moves to x = -140. A posType that isn't in
    // the table adds 0, leaving just the way.
    return {-kind.advances.value(posType) - way.x(), way.y()};
}

void CreatureFigure::attackFinish()
{
    if (isAttacking)
        conclude();
    else
        standByFrameEnd();
}

// An NPC rests on the last frame but one of its whole clip.
void CreatureFigure::deadFrame()
{
    if (creature.isNpc())
        object_mc.gotoAndStop(object_mc.totalFrames() - 1);
    else
        object_mc.stop();
}

void CreatureFigure::addFullScreen()
{
    if (kind.fullScreenScale == 0)
        return;
    FullScreenLayer::place(object_mc, kind.fullScreenScale);
    fullScreen.add(object_mc, battle.clip);
    // Mirrored when just one of the two holds: the creature is an enemy, or it stands on the enemy
    // team. When both or neither hold, the effect stays as drawn.
    if (creature.isEnemy() != (pet_team == combat::Team::Enemy))
        fullScreen.mirror();
}

void CreatureFigure::changeElement(const QString& newElement)
{
    constexpr int frameOfChange = 25;
    element = newElement;
    script.at(0, [this] { showElement(); });
    // The change is played only by a creature that is neither acting nor held in a lasting pose; a
    // jump to that frame would otherwise break off its attack. The sign is switched in either
    // case.
    if (isFree())
        object_mc.gotoAndPlay(frameOfChange);
    showElement();
}

void CreatureFigure::showElement()
{
    // An element for which the sign has no label leaves it as it was.
    if (const Clip sign = object_mc.find("elementeffect"); sign.hasLabel(element))
        sign.gotoAndStop(element);
}
