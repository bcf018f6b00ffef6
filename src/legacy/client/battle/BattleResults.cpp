/*
 * Shows how a battle ended, books what it brought and leads the player out. A plain win opens a
 * panel whose button leads to `battleWin`; the boss reply stores its gains and shows them in a
 * popup, or goes on to the reward list; the clan reply stores its gains and opens the panel that
 * `onClanResult` fills. The gains travel through the shared battle state, so a reply has to be
 * handled before the panel that reads them. Both `battleWin` and `battleLose` tear the battle down
 * before they hand over to `BattleLaunch`.
 */
#include "legacy/client/battle/BattleResults.h"

#include "legacy/client/battle/TearDown.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/RankData.h"
#include "legacy/client/link/Clan.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/objects/Enemy.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// ---- A victory. What a mission of high rank brings, the mission itself shows.

void BattleResults::showBattleWin()
{
    const QString& id = the<Mission>().curMissionID;
    // Without a current mission the table isn't consulted and an empty value stands in, so that
    // such a battle goes on to the win panel.
    const Value mission = id.isNull() ? Value() : the<GameTables>().MISSION_DATA[id];
    // These missions leave at once, which also means that the counting and saving in
    // `onShowBattleWin` don't run for them.
    if (mission["sp"].toInt() > 0 || mission["grade"] == "S" || id == "msn284")
        battleWin();
    else
        battle.battleMc->gotoResult("gotoWin");
}

void BattleResults::onShowBattleWin()
{
    const auto winner = player();
    onClick(part("okBtn"), [this] { battleWin(); });
    winner->playWin();
    part("itemTitle").hide();
    part("displayHolder").removeChildren();
    part("specialHolder").removeChildren();

    unsigned xp = 0, gold = 0;
    const bool isBoss = battle.subType == BattleData::SUBTYPE_BOSS;
    // Only a local battle without a boss is counted here. For the others both sums stay 0, and 0
    // is what the save below passes on.
    if (battle.isLocal() && !isBoss) {
        // Each enemy is tried as both types, and a cast that fails gives null and adds nothing.
        // Two enemies worth 30 and 50 XP make 80.
        const auto take = [&](const auto& giver) {
            if (giver) {
                xp += giver->rewardXP();
                gold += giver->rewardGold();
            }
        };
        for (const FighterPtr& enemy : battle.enemyArr) {
            take(std::dynamic_pointer_cast<Enemy>(enemy));
            take(std::dynamic_pointer_cast<AICharacter>(enemy));
        }
        write("xpTxt", QString::number(xp));
        write("goldTxt", QString::number(gold));
        // The result is kept in the battle state because the level is shown later, when the button
        // calls `battleWin`.
        battle.isShowLevelUp = winner->updateXP(int(xp));
        winner->saveGold(int(gold));
        write("itemTxt", "");
    }
    const bool isTutor = winner->getData(DBCharacterData::RANK).toInt() >= int(RankData::TUTOR);
    // From the rank of tutor upwards the XP is sent as 0, though the panel and `updateXP` have had
    // the full sum. The gold is sent for every rank.
    save(isTutor && !isBoss ? 0 : xp, gold);
    the<MapMenu>().updateMenu();
    write("itemTitle", title(TitleData::ITEMS) + ':');
    part("lbl_battle_result").setHtml(title(TitleData::VICTORY) + '!');
}

// Friends who were challenged hear of it.
void BattleResults::save(unsigned xp, unsigned gold) const
{
    Value& challenged = the<BattleFlags>().challengedFriends;
    const QString friends = challenged.isEmpty() ? QString() : "pvc" + challenged.toString();
    player()->updateDB(xp, gold, Value::list(), friends, won, Battle::getConstructor());
    // The ids move from one list to the other, and the first is emptied in the same step, so that
    // a second save doesn't name them again. The string for the server has to be built before
    // this.
    for (const Value& id : std::exchange(challenged, Value::list()))
        the<BattleFlags>().challengedFriendLose.push(id);
}

// ---- The ways out. A new level is shown first, and then the player leaves.

void BattleResults::battleWin()
{
    // The handlers go first, so that a second click can't start the way out again.
    clicks.clear();
    // The flag is lowered before the popup opens. When the popup calls back, this method runs
    // again, finds it false and goes on to the teardown; otherwise the popup would come up
    // forever.
    if (std::exchange(battle.isShowLevelUp, false))
        return the<Popups>().showLevelUp([this] { battleWin(); });
    the<TearDown>().battleFinish();
    the<BattleLaunch>().battleWin();
}

void BattleResults::battleLose()
{
    clicks.clear();
    the<TearDown>().battleFinish();
    the<BattleLaunch>().battleLose();
}

void BattleResults::BattleReward()
{
    // Taking the list also empties it, so the same rewards aren't shown twice. An empty list skips
    // the popup.
    if (const Value rewards = std::exchange(battle.rewardList, Value::list()); !rewards.isEmpty()) {
        the<Popups>().popup().addReward(rewards);
        the<Popups>().popup().showReward();
    }
    battleWin();
}

// ---- A boss was beaten.

void BattleResults::getBossRewardResponse02(const Value& reply)
{
    if (!isAccepted(reply))
        return;
    battle.connectingAmf = false;
    the<EventState>().petData = Value::list();
    noteBeatenBosses();
    takeBossReward(reply["result"]);
    // Relies on `takeBossReward` having filled both fields just before. Either branch ends in
    // `battleWin`: `BattleReward` calls it directly, the boss popup through its callback.
    if (battle.bossRewardGold == 0 && battle.bossRewardXp == 0)
        BattleReward();
    else
        showBossReward(reply["result"]);
    the<MapMenu>().updateMenu(false);
    // Both gains are sent as 0: the gold has gone through `saveGold` already, and the XP came with
    // the reply.
    player()->updateDB(0, 0, Value::list(), "", won, Battle::getConstructor());

    BattleFlags& flags = the<BattleFlags>();
    // The flag is lowered as it is read, so the party is put back once for each clan war battle.
    // `tmpParty` has to be in place again before `restoreRecruits` is called.
    if (std::exchange(flags.isNewClanWar, false)) {
        the<Party>().partyNpc = the<Party>().tmpParty;
        the<Party>().restoreRecruits();
        flags.crewDamage = reply["dmg"].toInt();
        flags.showDoubleCrewWarReward = reply["double_reward"].toBool();
    }
}

void BattleResults::noteBeatenBosses() const
{
    Value& beaten = the<BattleFlags>().bosLose;
    // Skipping empty parts matters for a battle without a boss: its `bossId` is "", which would
    // otherwise give one empty id and note the number 0.
    for (const QString& id : battle.bossId.split(',', Qt::SkipEmptyParts))
        if (const Value number = id.mid(5).toInt(); !beaten.contains(number)) // "enemy309"
            beaten.push(number);
}

void BattleResults::takeBossReward(const Value& reward) const
{
    const auto winner = player();
    // A gain of 0 leaves the field alone; it has been 0 since the battle began.
    if (const int gold = reward["gold"].toInt()) {
        battle.bossRewardGold = gold;
        winner->saveGold(gold);
    }
    if (const int xp = reward["xp"].toInt()) // the reply itself has brought it
        battle.bossRewardXp = xp;
    if (const int petXp = reward["petxp"].toInt())
        winner->isLevelUp = winner->updateXP(petXp);
}

void BattleResults::showBossReward(const Value& reward)
{
    QStringList items;
    // The server sends bare numbers: 12 becomes "item12".
    for (const Value& number : reward["item"])
        items << "item" + number.toString();
    const Value gains = Value::record({{"gold", battle.bossRewardGold},
                                       {"tp", 0},
                                       {"xp", battle.bossRewardXp},
                                       {"name", " "},
                                       {"type", battle.subType}});
    // Leaving is up to the popup's callback, so the battle isn't torn down by this method itself.
    the<Popups>().popup().showBossReward(gains, Value::record({{"gold_effect", 1}, {"xp_effect", 1}}), items,
                                         [this] { battleWin(); });
}

// ---- A clan battle

void BattleResults::gotClanBattleResult(const Value& reply)
{
    if (!isAccepted(reply))
        return;
    battle.connectingAmf = false;
    // Whoever is out of the clan gets no gains and no result panel, only the message, and then the
    // way to the map.
    if (reply["quit_clan"].toBool())
        return the<Popups>().showOk(text(1792, 6), [this] { membershipRemoved(); });
    battle.repGain = reply["result"].toInt();
    battle.prestigeGain = reply["prestige_gain"].toInt();
    Value& own = the<Clan>().clanData;
    // The total is raised here so that the panel, which reads the same record, shows the new one:
    // 1200 with a gain of 15 becomes 1215.
    own.set(ClanData::REPUTATION, own[ClanData::REPUTATION].toInt() + battle.repGain);
    battle.battleMc->gotoResult("gotoClanResult");
}

void BattleResults::onClanResult()
{
    the<Party>().partyMembers.clear();
    write("lbl_battle_result_title", title(TitleData::BATTLERESULT));
    write("lbl_battle_result_win", title(TitleData::WIN));
    write("lbl_battle_result_lose", title(TitleData::LOSE));
    write("lbl_reputation_win", title(TitleData::REPUTATION) + ':');
    write("lbl_reputation_lose", title(TitleData::REPUTATION) + ':');
    if (battle.battleResult == 0)
        return;

    const bool hasWon = battle.battleResult == 1;
    const Value own = the<Clan>().clanData, other = the<Clan>().battleClanData;
    // From here on the fields are written by winner and loser, whichever of them is the player's
    // own clan.
    const Value &winner = hasWon ? own : other, &loser = hasWon ? other : own;
    const QString prestige = QString::number(battle.prestigeGain);
    write("winClanTxt", winner[ClanData::NAME].toString());
    write("loseClanTxt", loser[ClanData::NAME].toString());
    // `repGain` belongs to the player's clan, so it is shown only if that clan has won. After a
    // defeat the winner's field reads "0".
    write("winRepTxt", hasWon ? QString::number(battle.repGain) : "0");
    write("loseRepTxt", "");
    // The prestige stands on the player's own side and a dash on the other: 7 after a defeat gives
    // "-" here and "7" below.
    write("SelfWinRepTxt", hasWon ? prestige : "-");
    write("selfLoseRepTxt", hasWon ? "-" : prestige);
    write("winTotalRepTxt", winner[ClanData::REPUTATION].toString());
    write("loseTotalRepTxt", loser[ClanData::REPUTATION].toString());
    the<BattleFlags>().clanPrestige += battle.prestigeGain;
    // `hasWon` is captured by value, since the click comes after this method has returned.
    onClick(part("okBtn"), [this, hasWon] { hasWon ? battleWin() : battleLose(); });
}

void BattleResults::membershipRemoved()
{
    the<TearDown>().battleFinish();
    // Neither `battleWin` nor `battleLose` is told of this ending, so the type of battle is set
    // back here before the map opens.
    battle.subType = BattleData::SUBTYPE_NORMAL;
    the<MapMenu>().gotoMap();
}

} // namespace legacy
