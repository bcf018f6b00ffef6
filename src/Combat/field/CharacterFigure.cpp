/*
 * Draws a character in its own outfit and turns its weapon attacks and charges into acts that the
 * base figure queues and ends. An act plays one labelled section of the clip; the hit and end
 * calls that come back from the clip go through strike and endSection to the act in progress.
 * Outfit managers gather in a list as the body and each head are dressed, and stay as long as the
 * figure does.
 */
#include "Combat/field/CharacterFigure.h"

#include "Combat/Battle.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/Character.h"

CharacterFigure::CharacterFigure(Battle& battle, combat::CharacterModel& character, LoadQueue& queue)
    : FighterFigure(battle, character),
      CharacterModelBase(battle.main.create("CharacterModel"), character.place.team, character.place.slot),
      character(character), queue(queue)
{
    setAnimations(character.character_manager.getAnimations());
    if (!Character.is_stickman)
        outfits.emplace_back().useLoader(queue).fillOutfit(clip, *outfit());
    gotoStandby();
    place(clip);
}

std::optional<Outfit> CharacterFigure::outfit() const
{
    return Outfit::ofSets(character.character_manager.character["character_sets"]);
}

Clip CharacterFigure::makeHead()
{
    const Clip head = battle.main.create("CharHead");
    const Outfit worn = *outfit();
    outfits.emplace_back().useLoader(queue).fillHead(head, worn.hair, worn.face, worn.hair_colors, worn.skin_colors);
    return head;
}

bool CharacterFigure::showPose(const QString& name)
{
    if (name != u"standby")
        return playAnimation(name);
    isItsOwnAct = false;
    gotoStandby();
    return true;
}

// A weapon whose way of striking the clip doesn't know strikes in the plain way.
void CharacterFigure::attackWithWeapon(const QString& label, int targetSlot)
{
    const auto start = [=, this] {
        const QPointF position = calculateAttackPosition(targetSlot, label);
        clip.moveTo(position.x(), position.y());
        // The position is worked out from the label asked for, even when the clip lacks it and
        // attack_01 is played.
        act(clip.hasLabel(label) ? label : "attack_01");
    };
    perform({start, 1, [this] { character.handleHitFrame(); }, [this] { character.weaponAttackFinished(); }});
}

void CharacterFigure::charge()
{
    perform({.start = [this] { act("charge"); }, .finish = [this] { character.chargeAnimationFinished(); }});
}

void CharacterFigure::act(const QString& name)
{
    const Clip::FrameRange section = clip.labelFrames(getFrameLabel(name));
    isItsOwnAct = true;
    allow(section.end - section.start);
    playAnimation(name);
}

// Another player's record may name any pose for any purpose, so this can come at any time.
void CharacterFigure::endSection()
{
    // A pose that ends while a skill is being shown must not conclude the skill's act, so then the
    // clip just returns to standby.
    if (isItsOwnAct)
        conclude();
    else
        gotoStandby();
}

QPointF CharacterFigure::slotOffset(int targetSlot) const
{
    // The layer is mirrored, so the way towards the other side becomes negative x.
    const QPointF way = wayToSlot(targetSlot);
    return {-way.x(), way.y()};
}
