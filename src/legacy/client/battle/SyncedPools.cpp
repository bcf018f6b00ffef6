#include "legacy/client/battle/Turns.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// What the server says of the fighters' pools.

bool Turns::checkCanSync(const QString& type, const Value& round)
{
    for (const Value& debuff : round["debuff"])
        if (debuff["type"] == BattleData::EFFECT_CHAOS)
            return false;
    return type != "pet" && type != "enemy";
}

void Turns::syncHpCpCommandAction()
{
    const QStringList players = the<PvpState>().PvpAllPlayer.toStringList();
    for (const Value& row : commandActionSyncData) {
        const int type = row["type"].toInt();
        if (type != CharacterBase::TYPE_CHARACTER && type != CharacterBase::TYPE_ENEMY)
            continue;
        const FighterPtr fighter = battle.getCharacterById(row["ID"].toInt());
        if (!fighter || !players.contains(row["ID"].toString()))
            continue;
        fighter->syncHp(row["HP"].toInt());
        fighter->syncCp(row["CP"].toInt());
        fighter->syncSp(row["SP"].toInt());
        fighter->updateBattleFrame();
    }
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
