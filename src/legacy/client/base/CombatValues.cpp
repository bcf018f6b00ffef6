/*
 * Works out a fighter's numbers in battle from its record, the formulas and the effects in
 * `battleBuff` and `battleDebuff`, and clears what a battle leaves behind. Agility sets the wait
 * between two turns: updateATB() counts `atbTimer` up to ticksToAct(), and atbScale() reads the
 * same counter without moving it. Nothing is cached, so a changed effect or bonus counts at the
 * next call. The rest hands a loss of CP back to the attacker, takes effects off and says which
 * buttons of the command bar work.
 */
#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/CoreData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

void CharacterDisplay::resetBattleData()
{
    battleSkillCooldown = Value::record();
    resetBuff();
    // firstUseReduction() remembers here which skills had their shortened cooldown; emptying it
    // lets them have it again.
    senjustuSkillFirstUseArr.clear();
    damageShield = 0;
    atbTimer = 0;
    isPlayingAnimation = false;
    clanEffect(Value::record());
    threat = Value::record();
}

// ---- Its turn comes when it has waited long enough; who is agile waits less.

int CharacterDisplay::ticksToAct() const
{
    // Ten points of agility save one tick, rounded half up: 104 saves 10 ticks, 105 saves 11.
    return Data::BATTLE_ATB_ACTION_TIME - int(roundHalfUp(agility() / 10.0));
}

bool CharacterDisplay::updateATB()
{
    ++atbTimer;
    // With enough agility the wait can be zero or less, and then every call gives a turn. The
    // comparison is signed, so a negative wait counts as one that is over.
    const bool mayAct = qint64(atbTimer) >= ticksToAct();
    if (mayAct)
        atbTimer = 0;
    return mayAct;
}

double CharacterDisplay::atbScale() const
{
    const int ticks = ticksToAct();
    // A wait of zero ticks counts as over, which avoids the division.
    return ticks != 0 ? double(atbTimer) / ticks : 1;
}

// ---- From the formulas.

int CharacterDisplay::agility() const
{
    const auto& tables = the<GameTables>();
    return the<Formula>().calcAgility(*this, tables.BLOODLINE_SKILL_DATA_ARR, tables.SENJUTSU_SKILL_DATA_ARR) +
           speedBonus;
}

double CharacterDisplay::critical() const
{
    const auto& tables = the<GameTables>();
    return the<Formula>().calcCritical(*this, tables.BLOODLINE_SKILL_DATA_ARR, tables.SENJUTSU_SKILL_DATA_ARR);
}

double CharacterDisplay::dodge() const
{
    const auto& tables = the<GameTables>();
    return the<Formula>().calcDodge(*this, tables.BLOODLINE_SKILL_DATA_ARR, tables.SENJUTSU_SKILL_DATA_ARR);
}

double CharacterDisplay::criticalBonus() const
{
    constexpr double byLightning = 0.008;
    const Value percent = battleBuff[BattleData::EFFECT_CRITICAL_DAMAGE_BONUS_WEAPON];
    const Value factor = battleBuff[BattleData::EFFECT_CRITICAL_DAMAGE_BONUS_WEAPON_FIX_NUM];
    // The first buff's amount is a percentage, the second's is added as it stands: 50 points of
    // lightning with amounts of 20 and 0.5 add 0.4 + 0.2 + 0.5 = 1.1 to the base.
    return the<CoreData>().BASE_CRITICAL_MULTIPLIER + getData(DBCharacterData::LIGHTNING).toInt() * byLightning +
           (isActive(percent) ? percent["amount"].toInt() / 100.0 : 0) +
           (isActive(factor) ? factor["amount"].toNumber() : 0);
}

// ---- Effects.

// Every effect that works by chance has its roll here, whatever it does. The first that limits CP counts.
double CharacterDisplay::getBloodlineCPMax() const
{
    Value percent;
    for (const Value& effects : {battleBuff, battleDebuff})
        for (const auto& [key, effect] : chanceEffects(effects)) {
            // There is no early exit, so later effects still draw their random number after one
            // has been chosen. Each call rolls anew: whoever needs the same answer twice must keep
            // it.
            const bool comes = NumberUtil::getRandom() <= effect["chancetoeffect"].toInt() / 100.0;
            if (comes && percent.isMissing() && effectName(key) == BloodlineData::EFFECT_MAX_CP_RECOVER)
                percent = effect["amount"].toInt();
        }
    return percent.toInt();
}

// One talent pays the loss of CP back, and may stun. The rules take it from the attacker's action.
void CharacterDisplay::triggerFeedbackOnUpdateCP(CharacterBattle& attacker, int change)
{
    const QString skill = ".skill1039";
    const Value damage = battleBuff[BloodlineData::EFFECT_CPDMG + skill];
    const Value stun = battleBuff[BloodlineData::EFFECT_CPDMG_STUN + skill];
    if (change >= 0 || !isActive(damage))
        return;

    Value feedback = attacker.getBattleAction()["feedback_skipcheck"];
    if (feedback.isNone()) {
        // The list goes into the action while still empty. Copies of a Value share their content,
        // so what is pushed below reaches the action too.
        feedback = Value::list();
        attacker.updateBattleAction("feedback_skipcheck", feedback);
    }
    // A loss comes as a negative change: -50 with an amount of 30 gives a damage of 15.
    feedback.push(Value::record({{"type", BloodlineData::EFFECT_CPDMG},
                                 {"damage", cutTowardZero(-change * damage["amount"].toNumber() / 100)}}));
    // The roll is a whole number from 0 up, so a chance of 30 hits on 0 to 29. Without an active
    // damage buff the method has already returned, and the stun gets no roll.
    if (isActive(stun) && int(NumberUtil::getRandom() * 100) < stun["chancetohit"].toInt()) {
        attacker.setBattleDebuff(Value::record({{"type", BattleData::EFFECT_STUN}, {"duration", 2}}));
        feedback.push(Value::record({{"type", BloodlineData::EFFECT_CPDMG_STUN}}));
    }
}

void CharacterDisplay::clearDeBuff(const Value& /*effect*/)
{
    for (const auto& [key, effect] : battleDebuff.fields())
        if (!isPassive(effect))
            removeDebuff(key);
}

void CharacterDisplay::removeBuff(const QString& key)
{
    // The key stays with a null in it, which is why nextBattleRound() tests each entry before
    // passing it on.
    if (!battleBuff[key].isNone())
        battleBuff.set(key, nullptr);
}

void CharacterDisplay::showCharacterSenjutsuBuffAndDebuff()
{
    const Value sage = battleBuff[SenjutsuData::EFFECT_SENNIN_MODE];
    if (isActive(sage))
        showOverheadNumber(Timeline::WORD, replaceFirst(the<Outside>().language->txt(1862)[0].toString(), "[valturn]",
                                                        sage["duration"].toString()));
}

// ---- The command bar.

void CharacterDisplay::setIsClassSkillAvailable(int slot, bool available)
{
    // Slots that were skipped start switched off: slot 3 on an empty list makes four entries.
    while (isClassSkillAvailable.size() <= slot)
        isClassSkillAvailable << false;
    isClassSkillAvailable[slot] = available;
    if (!available)
        charMc.parent().find("skill_2003_storage").hide();
}

// Sage skills open with the player's slots, in an order of their own.
CharacterDisplay::Switches& CharacterDisplay::getSenjutsuButtonEnableArr()
{
    const unsigned slots = the<BattleFlags>().senjutsuSlot;
    unsigned place = 0;
    // The order names buttons from 1, the list counts from 0. With 3 slots, the first three
    // buttons named are on and the others off. This is redone at each call, so a switch thrown by
    // a caller lasts only until the next one.
    for (const int button : BattleFlags::SENJUTSU_BUTTON_ENABLE_ORDER)
        senjutsuButtonEnableArr[button - 1] = place++ < slots;
    return senjutsuButtonEnableArr;
}

} // namespace legacy
