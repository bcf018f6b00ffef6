/*
 * Shows the one monster that the server names and starts the battle with it. The constructor fills
 * in what follows from the character's level and the game data, and getEventData() brings the
 * rest. The reply sets bossId, which the request to fight, its digest, the check of the answer and
 * the battle itself all use, so a fight has to follow such a reply.
 */
#include "features/hunts/MonsterHunter.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/EnemyInfo.h"
#include "Storage/GameData.h"
#include "app/kit/lists/Looks.h"
#include "features/hunts/Hunt.h"

MonsterHunter::MonsterHunter(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]),
      recruits(followRecruits(main, panelMC["recruitedTxt"])), money(*this, MoneyRow::goldAndTokens(panelMC))
{
    coverHub();
    onClick(panelMC["btnClose"], &MonsterHunter::destroy);
    onClick(panelMC["materialMarketBtn"], [&main] { main.loadPanel("Panels.MaterialMarket"); });
    onClick(panelMC["battleBtn"], &MonsterHunter::startBattle);

    constexpr int rewardSlots = 8;
    // Gold and experience share one figure, 62.5 for each level: level 20 shows 1250. The decimal
    // in 2500.0 keeps the division from dropping the half.
    const QString gains = Value(Character.level() * 2500.0 / 40).toString();
    panelMC["goldMc.txt"].setText(gains);
    panelMC["xpMc.txt"].setText(gains);
    showLevels(panelMC["lvMc"], Character.level(), Character.level() + 5);
    showDrops(icons, numberedClips(panelMC, "rewardItem", rewardSlots), GameData.get("monster_hunter")["rewards"]);
    reloadWith(&MonsterHunter::getEventData);
    reloadDaily();
    getEventData();
}

void MonsterHunter::getEventData()
{
    ask("MonsterHunterEvent2023.getEventData", asPlayer(), &MonsterHunter::onEventData).orClose();
}

void MonsterHunter::onEventData(const Value& reply)
{
    constexpr double energyAtScaleOne = 97; // the art leaves room for the rest
    bossId = reply["boss_id"].toString();
    panelMC["energyTxt"].setText(reply["energy"].toString() + "/100");
    // An energy of 97 gives a scale of 1, and a full 100 stretches the bar slightly further, to
    // about 1.03.
    panelMC["energyBar"].setScaleX(reply["energy"].toNumber() / energyAtScaleOne);

    // The server sends only the id and the energy. Name and description are looked up here by that
    // id.
    const Value monster = EnemyInfo.getEnemyStats(bossId);
    panelMC["nameTxt"].setText(monster["enemy_name"].toString());
    panelMC["decTxt"].setText(monster["description"].toString());
    icons.loadIconSWF("enemy", bossId, panelMC["bossMc.bossHolder"], bossId);
}

void MonsterHunter::startBattle()
{
    if (!hasSkillEquipped(main))
        return;
    change("MonsterHunterEvent2023.startBattle",
           {Character.char_id, bossId, digestOf({Character.char_id, bossId}), Character.sessionkey},
           &MonsterHunter::onBattleStarted)
        .startsBattle();
}

void MonsterHunter::onBattleStarted(const Value& reply)
{
    // If the hash does not fit, the player reads the server's own result, or "Unknown Error" where
    // it gave none.
    if (!hashFits(main, reply, {bossId, reply["code"], Character.char_id}, resultOrUnknown(reply)))
        return;
    fightAgainst(main,
                 {.code = reply["code"],
                  .leastBossLead = 0,
                  .finish = "MonsterHunterEvent2023.finishBattle",
                  .target = bossId,
                  .origin = "MonsterHunter"},
                 {bossId}, "mission_1024");
    destroy();
}
