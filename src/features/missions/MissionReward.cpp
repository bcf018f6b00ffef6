#include "features/missions/MissionReward.h"

#include "Storage/Character.h"
#include "Storage/OutfitManager.h"
#include "app/kit/BattleRewards.h"
#include "app/kit/LinkMenu.h"
#include "app/kit/RewardSlot.h"
#include "app/popups/Notices.h"
#include "net/Clan.h"
#include "net/Crew.h"

namespace {

constexpr int slotCount = 10;

// A few skills and talents stay loaded, since the next battle is likely to need the same.
void endBattle(Main& main)
{
    const auto battle = std::exchange(main.combat, nullptr);
    if (!battle)
        return;
    battle->destroy();
    if (main.battleCount >= 3)
        main.battleCount = 0;
    constexpr std::pair<const char*, int> mostKept[]{
        {"combat", 0}, {"assets", 0}, {"skills", 16}, {"talents", 8}, {"specialclass", 0}};
    for (const auto& [name, most] : mostKept)
        if (LoadQueue& queue = LoadQueue::named(name); queue.size() > most)
            queue.clear();
}

void leaveGroup(GroupService& group)
{
    group.delayDestroy(false);
    group.destroy();
}

// A skipped hunt has left the old village and HUD standing, with the figures from before it.
void rebuildVillage(Main& main)
{
    main.stopAllBgm();
    main.startBgm();
    main.removeAllLoadedPanels();
    main.loadPanel("Panels.Village");
    main.loadPanel("Panels.HUD");
}

// Confronting death goes on with a dialogue of its own.
void reopenOrigin(Main& main)
{
    const QString panel = main.rpTake();
    const bool fromArena = std::exchange(Character.is_squad_war, false);
    const bool fromCrew = std::exchange(Character.is_crew_war, false);
    if (fromArena)
        main.loadExternalSwfPanel("ArenaVillage");
    if (fromCrew)
        LinkMenu::open(main, LinkMenu::CrewWar);
    if (!fromArena && !fromCrew && !panel.isEmpty() && !Character.is_confronting_death_event)
        main.loadExternalSwfPanel(panel);
}

// No later battle may be taken for a part of this one's exam or grade-S run.
void forgetBattle(LauncherState& exam)
{
    if (exam.is_exam_stage5)
        Character.character_recruit_ids.clear();
    Character.resetBattleInfo(exam);
    Character.stage_grade_s_mission = 0;
    exam.grade_s_battle_counter = 0;
    exam.is_ambush_battle = false;
}

} // namespace

MissionReward::MissionReward(Main& main, const Value& result) : Screen(main, "MissionReward")
{
    fitPopupBox(clip);
    clip["txt_xp"].setText(result["xp"].toString());
    clip["txt_gold"].setText(result["gold"].toString());
    showScores(result["record"]);
    onClick(clip["btn_claim"], &MissionReward::closePop);

    const Value rewards = result["rewards"];
    if (rewards == "Lost")
        showDefeat("Lost", "You've died !");
    else if (rewards == "Run")
        showDefeat("Run", "You ran away !");
    else
        showSpoils(rewards.isList() ? rewards.toStringList().mid(0, slotCount) : QStringList());
}

void MissionReward::showDefeat(const QString& outcome, const QString& status)
{
    clip["outcome"].gotoAndStop(outcome);
    clip["battleStatus"].setText(status);
    clip["spoils"].hide();
    clip["btn_claim.txt"].setText("Continue");
}

void MissionReward::showSpoils(const QStringList& entries)
{
    const Clip spoils = clip["spoils"];
    if (entries.isEmpty())
        spoils.gotoAndStop("empty");
    else
        spoils.gotoAndStop(entries.size());

    for (int index = 0; index < entries.size(); ++index) {
        const Reward reward = parseBattleReward(entries[index]);
        const Clip slot = spoils.numbered("item", index);
        setTagText(slot["amtTxt"], reward.quantity > 1 ? "x" + QString::number(reward.quantity) : QString());
        icons.loadItemIcon(slot["iconHolder"], reward.id, "icon");
    }
}

// The trophies of the arena, or else the merit and damage of a crew's battle.
void MissionReward::showScores(const Value& record)
{
    const bool hasTrophies = !record["trophy"].isNone();
    for (const char* part : {"txt_trophy", "leagueIcon"})
        clip[part].setVisible(hasTrophies);
    for (const char* part : {"txt_merit", "meritIcon", "txt_dmg", "dmgIcon"})
        clip[part].setVisible(!hasTrophies && record.has("data"));

    clip["txt_trophy"].setText(record["trophy"].toString() + " (+" + record["win_trophy"].toString() + ")");
    clip["leagueIcon"].gotoAndStop(frameOfIndex(std::clamp(record["rank"].toInt(), 0, 7)));
    clip["txt_merit"].setText("+" + record["data"]["m"].toString());
    clip["txt_dmg"].setText("+" + record["data"]["d"].toString());
}

void MissionReward::closePop()
{
    destroy();
    main.removeAllChildsFromLoader();
    OutfitPieces.clearStaticMc();
    endBattle(main);
    leaveGroup(Clan);
    leaveGroup(Crew);
    rebuildVillage(main);
    reopenOrigin(main);
    forgetBattle(main.exam);
}
