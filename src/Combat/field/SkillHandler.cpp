#include "Combat/field/SkillHandler.h"

#include "Combat/Battle.h"
#include "Combat/field/FighterFigure.h"

// A creature that is revived stays in sight, and the clip brings only its effect.
SkillHandler::SkillHandler(const Clip& clip, FighterFigure& figure, const Value& record)
    : SkillHandlerBase(clip, figure.fighter.place.team, figure.fighter.place.slot, record), figure(figure)
{
    if (const std::optional<Outfit> outfit = figure.outfit()) {
        fillOutfit(*outfit);
        return;
    }
    for (const QString& part : OutfitManager::char_bodyArray + QStringList{"head", "weapon", "shadow", "splash"})
        clip.find(part).hide();
}

void SkillHandler::handleHitAnimation()
{
    figure.strike();
}

void SkillHandler::handleEndAnimation()
{
    SkillHandlerBase::handleEndAnimation();
    figure.conclude();
}

// Within the scene, so that the numbers of its hits rise in front of it.
void SkillHandler::addFullScreen()
{
    SkillHandlerBase::addFullScreen();
    fullScreen.add(skill_mc, figure.battle.clip);
    if (player_team == combat::Team::Enemy)
        fullScreen.mirror();
}

void SkillHandler::handleBunshin(const Clip& clone)
{
    if (const std::optional<Outfit> outfit = figure.outfit(); outfit && clone)
        fillOutfit(*outfit, clone);
}

// A holder's origin is the ground between its fighter's feet.
void SkillHandler::handleFlyingObject(const Clip& object, const QString& type)
{
    playFlyingObject(object, type, figure.battle.getObjectHolder({getEnemyTeam(), getTarget()}).toStage({}));
}

int SkillHandler::getTarget() const
{
    return std::clamp(figure.fighter.fight.vars.targetOf(player_team), 0, combat::slotsPerTeam - 1);
}

QPointF SkillHandler::slotOffset(int targetSlot) const
{
    return figure.wayToSlot(targetSlot);
}
