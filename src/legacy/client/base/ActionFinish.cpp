#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/base/SkillLevel.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/data/Timeline.h"

namespace legacy {

void CharacterDisplay::listenTo(Moves& moves)
{
    // The battle may let go of the fighter in the middle of it.
    moves.setAttackHitCB(scope.guard([this] {
        const FighterPtr alive = self();
        attackHit_CB();
    }));
    moves.setActionFinishCB(scope.guard([this] {
        const FighterPtr alive = self();
        actionFinish_CB();
    }));
}

void CharacterDisplay::attackHit_CB()
{
    moveToHitBox();
    if (const Hook hit = battleAttackHit_CB)
        hit();
}

// An animation has ended. The battle goes on from here, unless another one follows: that of a fall, or of a return to
// life, which the rules have entered into the action of whoever struck.
void CharacterDisplay::actionFinish_CB()
{
    const FighterPtr attacker = the<Battle>().getAttacker();
    Value action = attacker ? attacker->getBattleAction() : Value();
    if (completeSealing(action))
        return;

    const bool isRevived = !action["resurrectionObj"][QString::number(getCharacterId())].isNone();
    if (hp() > 0) {
        if (!startResurrection)
            playStandby();
    } else if (!isDead && !isRevived) {
        fall(action);
        return;
    }
    if (const TargetPoint origin = std::exchange(charOrigPoint, {}))
        charMc.moveTo(origin->x(), origin->y());

    if (!isRevived) {
        startResurrection = false;
    } else if (!startResurrection && !action["titan"].toBool()) {
        resurrect(action);
        return;
    } else {
        titanRes = false;
    }
    if (startResurrection)
        return;
    isPlayingAnimation = false;
    if (const Hook finished = battleAction_CB)
        finished();
}

void CharacterDisplay::collapse()
{
    isPlayingAnimation = true;
    actionFinish_CB();
}

// An enemy that was weakened enough is sealed, once in a battle. The end of its fall goes on with the battle.
bool CharacterDisplay::completeSealing(Value& action)
{
    bool& mayAct = the<BattleFlags>().actionChecker;
    if (!the<Battle>().seal_enemy || !mayAct)
        return false;
    mayAct = false;
    if (const FighterPtr sealed = the<Battle>().getDefender()) {
        sealed->isDead = true;
        sealed->playDead();
    }
    isPlayingAnimation = false;
    action.set("titan", false);
    return true;
}

void CharacterDisplay::fall(Value& action)
{
    isDead = true;
    playDead();
    action.set("titan", false);
    if (isMainChar())
        the<Achievement>().updateBattleStat(AchievementData::DEATH, 1);
}

void CharacterDisplay::resurrect(Value& action)
{
    startResurrection = true;
    noBloodline = true;
    const bool isNetwork = the<Battle>().type == Battle::TYPE_NETWORK;
    if (isNetwork && isMainChar())
        the<BattleFlags>().resurrection = true;

    const FighterPtr attacker = the<Battle>().getAttacker(), defender = the<Battle>().getDefender();
    setActiveDebuff(Value::record()); // a pet's move may have left one while it was played
    const Value animation = wayBack();
    action.set("copyJutsu", false);
    playBloodline(animation, QPointF(0, 0));

    const QString id = QString::number(getCharacterId());
    const Value back = action["resurrectionObj"][id];
    const auto tell = [&](const char* pool, int unit) {
        showOverheadNumber(Timeline::WORD, '+' + back[pool].toString() + ' ' +
                                               replaceFirst(the<Outside>().language->txt(unit).toString(), "+", ""));
    };
    tell("hp", 483);
    tell("cp", 350);

    if (isNetwork) { // in a local battle the rules have done this
        for (const FighterPtr& fighter : {attacker, defender})
            if (fighter)
                fighter->resetBuff();
        updateHP(back["hp"].toInt());
        updateCP(back["cp"].toInt());
        resetBuff();
    }
    action["resurrectionObj"].set(id, nullptr);
}

static Value inWholeNumbers(const Value& effect)
{
    Value buff = Value::record({{"type", effect["type"]}});
    for (const char* field : {"duration", "target", "amount", "chancetohit", "chancetoeffect"})
        buff.set(field, effect[field].toInt());
    return buff;
}

// The talent that brings a fighter back, as an action to play. It takes the fighter's buffs; one kind gives others.
Value CharacterDisplay::wayBack()
{
    const Value bloodline = getBloodline();
    const auto& tables = the<GameTables>();
    Value action = Value::record({{"action", "bloodline"}, {"cp", 0}, {"dmg", 0}, {"effect", Value::record()}});
    for (int index = 0; index < bloodline.size(); ++index) {
        const Value learned = bloodline[index];
        const QString number = learned["skill_id"].toString();
        const Value skill = tables.BLOODLINE_SKILL_DATA["bloodline_skill" + number];
        const Value level = SkillLevel::firstOf(skill, learned["level"]);
        for (int slot = 1; slot <= SkillLevel::slots; ++slot) {
            const QString effect = SkillLevel::effect(level, slot)["type"].toString();
            if (effect != BloodlineData::EFFECT_RESURRECTION && effect != BloodlineData::EFFECT_REBORN)
                continue;
            action.set("skillId", index);
            action.set("posType", skill["postype"]);
            action.set("BLSKILLID", "skill" + number);
            action.set("BLTYPE", tables.BLOODLINE_DATA["bloodline" + learned["bloodline_id"].toString()]["type"]);
            setActiveBuff(Value::record());
            if (effect == BloodlineData::EFFECT_REBORN)
                for (int other : {2, 3})
                    setBattleBuff(inWholeNumbers(SkillLevel::effect(level, other)));
        }
    }
    return action;
}

} // namespace legacy
