#include "pvp/battle/PvPSkillHandler.h"

#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPBattleHandler.h"

namespace pvp {

PvPSkillHandler::PvPSkillHandler(const Clip& clip, Fighter& fighter, const Value& record)
    : SkillHandlerBase(clip, fighter.team, 0, record), fighter(fighter)
{
}

void PvPSkillHandler::dress()
{
    fillOutfit(fighter.outfit());
}

void PvPSkillHandler::start()
{
    skill_mc.gotoAndStop(1);
    play();
}

void PvPSkillHandler::handleHitAnimation()
{
    fighter.battle.handler().handleHit();
}

// The server hears of the end before the figure is back.
void PvPSkillHandler::handleEndAnimation()
{
    fighter.battle.handler().handleSkillFinished(skill_info["skill_id"].toString());
    fighter.actions.showCharacterMc();
}

// Within the scene, so that the numbers of its hits rise in front of it.
void PvPSkillHandler::addFullScreen()
{
    SkillHandlerBase::addFullScreen();
    fullScreen.add(skill_mc, fighter.battle.clip);
    if (player_team == combat::Team::Enemy)
        fullScreen.mirror();
}

void PvPSkillHandler::handleBunshin(const Clip& clone)
{
    if (clone)
        fillOutfit(fighter.outfit(), clone);
}

// A holder's origin is the ground between its fighter's feet.
void PvPSkillHandler::handleFlyingObject(const Clip& object, const QString& type)
{
    playFlyingObject(object, type, fighter.battle.getObjectHolder(getEnemyTeam()).toStage({}));
}

} // namespace pvp
