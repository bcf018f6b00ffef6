/*
 * Gives a movie fighter the part of a helper and fills its pools once its record is there.
 */
#include "legacy/client/objects/Npc.h"

#include "legacy/client/data/BattleData.h"

namespace legacy {

Npc::Npc(Context& context, const Value& entry)
    : MovieFighter(context, TYPE_NPC, context.the<NpcRegistry>().getNpcSwf(entry)), npcObj(entry)
{
    restoreOriginalStatus();
}

void Npc::setBattleAction(const Value& action)
{
    // A given action wins. Without one the movie is asked, unless the helper is bound: then
    // battleAction stays as it was.
    if (!action.isNone())
        battleAction = action;
    else if (!isBound({{BattleData::EFFECT_BUNDLE, 325}, {BattleData::SKILL_377, 325}}))
        battleAction = moves->getBattleAction();
}

Clip Npc::getStaticFullBody()
{
    return the<NpcRegistry>().getStaticFullBody(npcObj);
}

} // namespace legacy
