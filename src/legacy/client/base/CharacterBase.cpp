/*
 * Keeps a fighter's pools within their limits and holds the action it has chosen. Each change to
 * HP, SP, pet CP or pet EP is added to the current value in 64 bits and goes through setPool,
 * which clamps it, writes it to the record and returns what was kept. HP and SP changes ask
 * isBeyondHelp first, and then may leave the pool alone. The action is one record, replaced by
 * setCommand or setBattleAction and edited in place by updateBattleAction.
 */
#include "legacy/client/base/CharacterBase.h"

#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/Out.h"

namespace legacy {

FighterPtr CharacterBase::self()
{
    // The cast is unchecked: it relies on every fighter being a CharacterBattle and being owned by
    // a shared_ptr.
    return std::static_pointer_cast<CharacterBattle>(shared_from_this());
}

bool CharacterBase::isMainChar() const
{
    const auto player = the<Party>().getMainChar();
    return player && player->getCharacterId() == getCharacterId();
}

// ---- Pools.

unsigned CharacterBase::maxHP() const
{
    const auto& tables = the<GameTables>();
    return the<Formula>().calcHP(*this, tables.BLOODLINE_SKILL_DATA_ARR, tables.SENJUTSU_SKILL_DATA_ARR) + hpBonus;
}

unsigned CharacterBase::maxCP() const
{
    const auto& tables = the<GameTables>();
    return the<Formula>().calcCP(*this, tables.BLOODLINE_SKILL_DATA_ARR, tables.SENJUTSU_SKILL_DATA_ARR) + cpBonus;
}

unsigned CharacterBase::maxSP() const
{
    return Formula::calcSP(*this) + spBonus;
}

unsigned CharacterBase::setPool(const char* key, qint64 value, unsigned maximum)
{
    // Clamping the signed sum before the conversion keeps a loss from wrapping: 30 HP with an
    // amount of -50 makes -20, which is stored as 0.
    const auto kept = unsigned(std::clamp<qint64>(value, 0, maximum));
    updateData(key, kept);
    return kept;
}

bool CharacterBase::isBeyondHelp() const
{
    // To revive such a fighter, isDead must be cleared before updateHP or updateSP, or the change
    // is dropped and the old value returned.
    return isDead && the<Battle>().type == Battle::TYPE_LOCAL && !isMainChar();
}

unsigned CharacterBase::updateHP(int amount)
{
    return isBeyondHelp() ? hp() : setPool(DBCharacterData::HP, qint64(hp()) + amount, maxHP());
}

unsigned CharacterBase::updateSP(int amount)
{
    return isBeyondHelp() ? sp() : setPool(DBCharacterData::SP, qint64(sp()) + amount, maxSP());
}

void CharacterBase::updateSPstatus(const QString& cause, int extra)
{
    // The round's share is a percentage of maxSP, cut to a whole number, and ignores `extra`. Any
    // other cause changes nothing.
    if (cause == SenjutsuData::SP_UPDATE_ROUND)
        updateSP(int(maxSP() * qint64(SenjutsuData::SP_UPDATE_ROUND_PERCENTAGE) / 100));
    else if (cause == SenjutsuData::SP_UPDATE_EXTRA)
        updateSP(extra);
}

unsigned CharacterBase::updatePetCP(int amount)
{
    return setPool(DBCharacterData::PET_CP, qint64(petCP()) + amount, petMaxCP());
}

unsigned CharacterBase::updatePetEP(int amount)
{
    return setPool(DBCharacterData::PET_EP, getData(DBCharacterData::PET_EP).toInt64() + amount, petMaxEp());
}

int CharacterBase::getWeaponDamage() const
{
    const Value weapon = the<GameTables>().WEAPON_DATA[getWeapon()];
    if (!weapon.isNone())
        return Formula::calcDamage(weapon);
    Out::debug(getName(), "getWeaponDamage :: weapon not found");
    return 0;
}

// ---- The battle action.

void CharacterBase::setCommand(const QString& action)
{
    // Other names are only logged and leave the current action as it was.
    Out::debug(getName(), "setCommand :: action >> " + action);
    if (action == "pass" || action == "dodge")
        battleAction = Value::record({{"action", action}});
}

void CharacterBase::setBattleAction(const Value& action)
{
    battleAction = action;
}

void CharacterBase::updateBattleAction(const QString& key, const Value& value)
{
    // Without an action the change is dropped, so no record arises that lacks its "action" field.
    if (!battleAction.isNone())
        battleAction.set(key, value);
}

} // namespace legacy
