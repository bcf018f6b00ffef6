/*
 * Writes HP, CP and SP into fighters through their sync calls. syncPools takes the values from
 * rows and redraws each fighter it changes; Turns hands it the rows that came with the turn,
 * unless checkCanSync refused them. resetHpCpLimitOver needs no rows and gives the two current
 * fighters their own values back.
 */
#include "legacy/client/battle/Turns.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/Out.h"

namespace legacy {

// What the server says of the fighters' pools.

void BattlePart::syncPools(const Value& rows, std::initializer_list<int> types) const
{
    const QStringList players = the<PvpState>().PvpAllPlayer.toStringList();
    for (const Value& row : rows) {
        // A row needs both an ID among the PvP players and a type that the caller asked for.
        if (!players.contains(row["ID"].toString()) || !std::ranges::count(types, row["type"].toInt()))
            continue;
        const FighterPtr fighter = battle.getCharacterById(row["ID"].toInt());
        if (!fighter) {
            Out::error("Battle", "syncHpCp error");
            continue;
        }
        fighter->syncHp(row["HP"].toInt());
        fighter->syncCp(row["CP"].toInt());
        fighter->syncSp(row["SP"].toInt());
        fighter->updateBattleFrame();
    }
}

bool Turns::checkCanSync(const QString& type, const Value& round)
{
    // Chaos among the round's debuffs refuses the rows, and characterTurn then stores an empty
    // list in their place.
    for (const Value& debuff : round["debuff"])
        if (debuff["type"] == BattleData::EFFECT_CHAOS)
            return false;
    return type != "pet" && type != "enemy";
}

void Turns::syncHpCpCommandAction()
{
    syncPools(commandActionSyncData, {CharacterBase::TYPE_CHARACTER, CharacterBase::TYPE_ENEMY});
    the<MapMenu>().updateMenu();
}

void Turns::resetHpCpLimitOver()
{
    for (const FighterPtr& fighter : {battle.attacker, battle.defender}) {
        if (!fighter)
            continue;
        fighter->syncHp(int(fighter->hp()));
        fighter->syncCp(int(fighter->cp()));
        fighter->syncSp(int(fighter->sp()));
    }
}

} // namespace legacy
