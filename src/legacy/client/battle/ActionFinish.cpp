/*
 * Ends an action of the battle once no fighter is moving any more. `actionFinish_CB` is where
 * animations report, and it goes on only when the last has stopped. Then a titan's extra strike
 * may put off the end, a flight may cut it short, and otherwise the local or the network ending
 * follows. Much of the state is shared through `battle`, whose action record is changed here
 * between two calls.
 */
#include "legacy/client/battle/ActionFinish.h"

#include "legacy/client/battle/AgilityBar.h"
#include "legacy/client/battle/Defeat.h"
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/EnemyAttributeData.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/Out.h"

namespace legacy {

void ActionFinish::actionFinish_CB()
{
    if (!player() || !battle.attacker) // an animation has outlived its battle
        return;
    // The answer is taken before `holdTargetIsMember` is cleared, and that happens even while
    // others still move.
    const bool isStill = isAllActionFinish();
    battle.holdTargetIsMember = nullptr;
    if (!isStill)
        return;

    const Value played = action();
    // Has to come before `playExtraAttack`, which removes `hitNum` from the same record.
    reportHits(played);
    // The strike's own animation leads back here, and only then do the bar, the hand-over and the
    // ending get their turn.
    if (playExtraAttack())
        return;
    if (isFlight(played))
        return the<Defeat>().flee();
    the<AgilityBar>().resetATBPosition();
    // Done before the ending, so that the client is told only after attacker and defender have
    // changed places.
    if (played["copyJutsu"].toBool())
        handOver();
    if (battle.isNetwork())
        finishNetwork();
    else
        finishLocal();
}

bool ActionFinish::isAllActionFinish() const
{
    return std::ranges::none_of(battle.everyone(), &CharacterBattle::isPlayingAnimation);
}

// A skill should strike as often as its record says.
void ActionFinish::reportHits(const Value& action) const
{
    const int hits = action["hitNum"].toInt();
    if (action["action"] != BattleData::ACTION_SKILL || hits <= 1)
        return;
    const Value skill = the<GameTables>().SKILL_DATA[action["skillId"].toString()];
    if (skill.isNone())
        return Out::error("Battle", "pvpActionHitLog error");
    // Only a difference is reported, with the hits counted and the hits expected.
    if (const int expected = skill["skill_hit_num"].toInt(); hits != expected)
        the<AMFConnector>().service("ReportService.pvpActionHitLog",
                                    {action["action"], action["skillId"], hits, expected}, {});
}

// A titan strikes once more. The end of that is the end of the action.
bool ActionFinish::playExtraAttack()
{
    // Shares its content with the battle's action, so what is set below is what the next call
    // reads.
    Value done = action();
    if (!done["titan"].toBool())
        return false;
    const GameTables& tables = the<GameTables>();
    const Value skill = tables.BLOODLINE_SKILL_DATA["bloodline_skill1021"];
    const Value known = battle.attacker->getBloodlineListArr();
    // The strike names the skill by its place among the usable ones, not by its number: in a list
    // of 1019 and 1021 it is 1.
    int place = 0;
    for (int index = 0; index < known.size(); ++index)
        if (known[index]["skill_id"].toString() == "1021")
            place = index;

    // A loss is negative here: a `titanDamage` of 80 becomes -80.
    const int damage = -done["titanDamage"].toInt();
    const Value effect = done["titanstun"].toBool() ? done["titanEffect"] : Value::record();
    const Value strike = Value::record({{"action", "bloodline"},
                                        {"skillId", place},
                                        {"posType", skill["postype"]},
                                        {"cp", 0},
                                        {"dmg", damage},
                                        {"effect", effect},
                                        {"BLSKILLID", skill["skill_id"]},
                                        {"BLTYPE", tables.BLOODLINE_DATA["bloodline1"]["type"]}});
    done.remove("BLSKILLID");
    // Only the defender is struck, so the entries of the first blow are replaced by a single one.
    // There must be a defender at this point.
    done.set("dmgArr", Value::list({damageEntry(*battle.defender).set("dmg", damage)}));
    // Without this the callback after the strike would start another one.
    done.set("titan", false);
    done.set("effect", effect);
    done.remove("hitNum"); // a blow of its own, whose first hit the rules have taken

    const Value from = done["TitanattackPoint"];
    the<PlaybackServices>().playBloodline(
        battle.attacker, strike, from.isNone() ? TargetPoint() : QPointF(from["x"].toNumber(), from["y"].toNumber()));
    return true;
}

// Smoke works only in a local battle and for an attacker who is still alive. In any other case the
// item's action ends like the rest.
bool ActionFinish::isFlight(const Value& action) const
{
    return battle.isLocal() && action["action"] == "item" && !battle.attacker->isDead &&
           the<GameTables>().ITEM_DATA[action["item"].toString()]["effect"] == BattleData::ITEM_SMOKE;
}

// Whoever has copied the skill uses it now, for nothing.
void ActionFinish::handOver()
{
    // The one who was struck becomes the attacker, so both the word and the next move belong to
    // the copier.
    std::swap(battle.attacker, battle.defender);
    battle.attacker->moveToFront();
    showWord(battle.attacker, the<GameTables>().BLOODLINE_SKILL_DATA["bloodline_skill1023"]["name"].toString());
    battle.noCoolDown = true;
}

void ActionFinish::finishLocal()
{
    // Winning is asked first: if the last enemy and the player fall in the same action, the battle
    // is won. Either result leaves before the client hears of a finished action.
    if (isBattleWin())
        return battle.tellClient("battle_win", {{"charId", playerId()}}, "BATTLE_HAV_WIN");
    if (isBattleLose())
        return the<Defeat>().lose();
    the<MapMenu>().updateMenu();
    battle.tellClient("action_finish", {{"charId", playerId()}});
}

// The server has the last word on everybody's pools, and sends all effects anew.
void ActionFinish::finishNetwork()
{
    // The pools are set first, so that the frames drawn below show the server's numbers.
    syncPools(battle.lastBattleAction["syncData"], {CharacterBase::TYPE_CHARACTER});
    for (const FighterPtr& fighter : {battle.attacker, battle.defender})
        if (fighter) {
            fighter->updateBattleFrame();
            // Empties buffs and debuffs, passive ones included, to make room for those the server
            // sends.
            fighter->resetBuff();
        }
    the<MapMenu>().updateMenu();
    battle.tellClient("action_finish", {{"charId", playerId()}, {"char_dead", player()->isDead}});
}

// ---- Whether it is decided.

bool ActionFinish::isBattleWin() const
{
    // One exam marks the enemies of which a single one is enough.
    constexpr int toBeat = -1, toBeatByHalf = -2;
    // A single marked enemy decides. At half, a maximum of 1001 gives 500.5, so 500 HP is low
    // enough. If no mark is met, the usual rule below still applies.
    if (the<Mission>().curMissionID == "msn136")
        for (const FighterPtr& enemy : battle.enemyArr) {
            const int mark = enemy->getData(DBCharacterData::SESSION_PLAYTIME).toInt();
            if ((mark == toBeat && enemy->hp() == 0) || (mark == toBeatByHalf && enemy->hp() <= enemy->maxHP() / 2.0))
                return true;
        }
    // Also true if there are no enemies at all.
    return std::ranges::all_of(battle.enemyArr, [](const FighterPtr& enemy) { return enemy->hp() == 0; });
}

bool ActionFinish::isBattleLose()
{
    // Reaching the round is enough: with an amount of 10 the battle is lost when the action ends
    // in round 10.
    const auto isOver = [this](const Value& rule) {
        return rule["attribute"] == EnemyAttributeData::ROUND && rule["type"].toInt() == EnemyAttributeData::OVER &&
               battle.round >= unsigned(rule["amount"].toInt());
    };
    const Value rules = the<GameTables>().battleRuleArr;
    // The fallen partner is asked first because that check also restores the party in the event.
    // Behind `isDead` it would be skipped when the player falls too.
    return hasFallenPartner() || std::any_of(rules.begin(), rules.end(), isOver) || player()->isDead;
}

// Where the player has to bring everyone home.
bool ActionFinish::hasFallenPartner()
{
    // A reference, so that emptying it below changes the shared event state.
    QString& event = the<EventState>().eventName;
    const bool isEvent = event == "Vday2015";
    if (!isEvent && the<Mission>().curMissionID != "msn135")
        return false;
    if (std::ranges::none_of(battle.partyArr, [](const FighterPtr& member) { return member->hp() == 0; }))
        return false;
    // Emptying the name ends the event, so the party is restored once and a later call does not
    // come this far by way of it.
    if (isEvent) {
        the<Party>().restoreParty();
        event = "";
    }
    return true;
}

// ---- Players who have left.

void ActionFinish::playerDisconnect(const QString& characterId)
{
    // Nothing was gained: then the server takes this player for the one who left.
    const bool isMe = battle.pvpCurrencyGainDisplay && battle.myCurrencyGain == 0;
    // If nobody in the battle has this id, nothing happens.
    if (const FighterPtr left = isMe ? player() : battle.getCharacterById(characterId.toInt()))
        left->pvpPlayerDisconnect();
}

void ActionFinish::checkLoadingQuit()
{
    // The list is emptied in the same step in which it is read, so nobody is taken out twice. Ids
    // that belong to no one in the battle are dropped.
    const QStringList ids = std::exchange(battle.loadingQuitArr, Value::list()).toStringList();
    for (const FighterPtr& fighter : battle.everyone())
        if (ids.contains(QString::number(fighter->getCharacterId())))
            fighter->pvpPlayerDisconnect();
}

} // namespace legacy
