/*
 * Tells what kind of attack is in progress, clears some of the one-turn flags, and reads numbers
 * out of skill ids.
 */
#include "Combat/rules/BattleVars.h"

namespace combat {

bool BattleVars::isExtremeAttack() const
{
    const int number = skillNumberOf(SKILL_USED_ID);
    return SKILL_USED_TYPE == Taijutsu || (number >= 1000 && number <= 1005);
}

void BattleVars::resetVarsForNextTurn()
{
    ATTACKER_TYPE = AttackerType::None;
    SKILL_USED_TYPE = 0;
    REDUCED_HP_AS_DAMAGE = GENJUTSU_REBOUND = IS_SELF_SKILL = CAN_NOT_DODGE = false;
}

int skillNumberOf(QStringView skillId)
{
    constexpr QStringView prefix = u"skill_";
    if (!skillId.startsWith(prefix))
        return 0;
    // Without a colon left(-1) keeps the whole id; "skill_1003:2" gives 1003.
    return skillId.left(skillId.indexOf(u':')).sliced(prefix.size()).toInt();
}

} // namespace combat
