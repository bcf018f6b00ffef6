/*
 * Reports the end of a boss battle over one of three services and hands the reply to the caller.
 * The public methods gather values from the battle state, the player and the shell, hash them with
 * the outcome, and pass the list to send, which puts the session key in front. What is hashed and
 * what is sent must stay alike.
 */
#include "legacy/client/battle/FinishRequests.h"

#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// Won is 0 and LostOrFled is 1, so room 7 when won is hashed as "70".
void FinishRequests::finishHunting(Outcome outcome, const Reply& reply)
{
    the<BattleFlags>().isOldHunting = false;
    battle.huntingHash = the<Shell>().getHash(QString::number(battle.roomId) + QString::number(outcome));
    send("EudemonGarden.finishHunting", {battle.roomId, player()->itemUsedInBattle, int(outcome), battle.huntingHash},
         reply);
}

void FinishRequests::finishLandHunt(Outcome outcome, const Reply& reply)
{
    Value& extraData = the<EventState>().extraData;
    extraData.set("crew_merit", extraData["crew_merit"].toInt() + (outcome == Won ? 10 : 2));

    Value& items = player()->itemUsedInBattle;
    // The reference leads to the player's own record, so the empty list is stored there too, and
    // hash and request see the same value.
    if (items.isNone())
        items = Value::list();
    const QString recruited = the<Party>().recruitedMembers.toString();
    const int target = the<BattleFlags>().selectedNewClanWar;
    battle.ClanWarHash =
        the<Shell>().getHash(items.toString() + recruited + QString::number(target) + QString::number(outcome));
    send("CrewWar.finishLandHunt",
         {items, recruited, target, int(outcome), the<Shell>().updateSequence(), battle.ClanWarHash}, reply);
}

void FinishRequests::getBossReward(Outcome outcome, const Reply& reply, bool withEvent)
{
    // Without the event, the hashed text still has its second separator, followed by what an empty
    // Value prints.
    const Value how = withEvent ? event() : Value();
    const QString signature =
        the<Shell>().getHash(battle.bossId + '|' + QString::number(outcome) + '|' + how.toString());
    Value arguments{signature, battle.bossId, int(outcome)};
    if (withEvent)
        arguments.push(how);
    send("ItemDAO.getBossReward", arguments, reply);
}

void FinishRequests::send(const char* service, const Value& arguments, const Reply& reply) const
{
    the<AMFConnector>().service(service, arguments.copy().insertAt(0, the<Account>().getAccountSessionKey()), reply);
}

Value FinishRequests::event() const
{
    const BattleFlags& flags = the<BattleFlags>();
    const int sealed = battle.seal_enemy;
    // A special battle is told in six entries, another in two; seal_enemy comes last in both.
    if (!flags.battleModeSpecial)
        return {flags.eventBattleMethod, sealed};
    return {flags.eventBattleMethod,
            battle.battleRoundCounter,
            battle.specialHpData["finalHP"].toInt(),
            battle.specialHpData["lv"],
            flags.battleId,
            sealed};
}

} // namespace legacy
