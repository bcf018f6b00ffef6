#include "features/clan/ClanBattle.h"

#include "Combat/StartMission.h"
#include "Combat/finish/Finish.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "Storage/Util.h"
#include "app/clips/Animation.h"
#include "app/kit/BattleRewards.h"
#include "features/clan/ClanBattleResults.h"

namespace {

constexpr int attackStamina = 10;
constexpr int mostClanRecruits = 2;
constexpr int quickAttackCodeLength = 24;

void bookQuickAttack(const Value& result)
{
    ClanState.clan_char_data.set("stamina", result["stamina"]);
    bookClanAttack(result);
}

void bookSurrender(const Value& reply)
{
    if (!reply.has("finished"))
        return;
    ClanState.clan_char_data.set("stamina", ClanState.clan_char_data["stamina"].toNumber() - attackStamina);
    bookClanAttack(reply);
    ClanState.clan_data.set("reputation", reply["clan_win_total_rep"].toInt64());
}

void showResults(Main& main, const Value& reply)
{
    sendHome(main); // members of the clan have fought, and may be hired as friends, too
    if (reply.has("gain")) {
        bookClanAttack(reply);
        main.openPopup("Popups.ClanBattleResults", reply);
    } else {
        battleRewards(main, "0", "0", Value::list());
        main.getNotice(reply["result"].orElse("The battle couldn't be reported to the clan.").toString());
    }
    showScreen<Animation>(main.loader, main);
}

void reportToClan(Main& main, const BattleOutcome& battle)
{
    const Report report(battle);
    Clan.delayDestroy(false);
    sendReport(main,
               Clan.finishManualAttack({report.text, Character.clan_attack_id, battle.kind.code, report.digest},
                                       ClanService::Tally{battle.playerTurnsLeft, battle.totalDamage}),
               std::bind_front(showResults, std::ref(main)));
}

// Opening the battle closes the clan village, whose log-in the report will need.
void fightClanBattle(Main& main, const Value& reply)
{
    Clan.delayDestroy(true);
    Character.clan_enemy_building = reply;
    QStringList enemies;
    for (const Value& id : reply["enemies"])
        enemies << "char_" + id.toString();
    fightAgainst(main,
                 {.mode = combat::BattleVars::CLAN_MATCH,
                  .code = reply["battle_id"],
                  .company = Character.clan_recruits,
                  .next = std::bind_front(reportToClan, std::ref(main))},
                 enemies, MissionLibrary.getMissionInfo("stage5")["msn_bg"].toString());
}

} // namespace

ClanBattle::ClanBattle(Main& main)
    : ClanList(main, {.className = "ClanBattle",
                      .rows = 7,
                      .list = &ClanService::getClansForBattle,
                      .search = &ClanService::searchClansForBattle})
{
    onClick(panel["btn_close"], &ClanBattle::destroy);
    onClick(panel["btn_fight"], &ClanBattle::onFightPopup);
}

bool ClanBattle::mayChoose(const Value& clan)
{
    const bool isOwn = clan["id"].toInt() == ClanState.clan_data["id"].toInt();
    if (isOwn)
        main.getNotice("You can not attack own clan!");
    return !isOwn;
}

void ClanBattle::onFightPopup()
{
    const Value target = rows.picked();
    if (target.isMissing())
        return main.getNotice("Please select a clan first!");
    if (ClanState.clan_char_data["stamina"].toInt() < attackStamina)
        return main.getNotice("Out of stamina!");
    Character.clan_attack_id = target["id"].toInt();
    showScreen<ClanBattleMode>(clip, main, *this, target);
}

ClanBattleMode::ClanBattleMode(Main& main, ClanBattle& opponents, const Value& target)
    : ClanScreen(main, "ClanBattleMode"), opponents(opponents)
{
    onClick(clip["btn_back"], &ClanBattleMode::destroy);
    onClick(clip["btn_quick"], &ClanBattleMode::onQuick);
    onClick(clip["btn_manual"], &ClanBattleMode::onManual);
    clip["opp_clan_name"].setText(target["name"].toString());
    updateDisplay();
    // The stamina may be spent: the clan village shows it.
    const auto leave = [&opponents] { opponents.destroy(); };
    reloadWith([this, leave] { refreshData(leave, true, leave); });
}

void ClanBattleMode::updateDisplay()
{
    for (int place = 0; place < mostClanRecruits; ++place)
        clip.numbered("recruit_id", place).setText(ClanState.clan_recruit_names.value(place));
}

void ClanBattleMode::onQuick()
{
    change(Clan.quickAttack(Character.clan_attack_id, Util::generateRandomString(quickAttackCodeLength)),
           bookQuickAttack, &ClanBattleMode::onQuickResult)
        .ifRefused([this](const Value& refusal) {
            reportFailure(main, refusal, failures);
            opponents.destroy();
        });
}

void ClanBattleMode::onQuickResult(const Value& result)
{
    showScreen<ClanBattleResults>(opponents.clip.parent(), main, result, true);
    opponents.destroy();
}

void ClanBattleMode::onManual()
{
    showScreen<ClanRecruitManual>(clip, main, [this] { startClanBattle(); });
}

void ClanBattleMode::startClanBattle()
{
    updateDisplay();
    const QStringList ids = QStringList(Character.clan_recruits).replaceInStrings("char_", "");
    change(Clan.startManualAttack(Character.clan_attack_id, ids), bookSurrender, &ClanBattleMode::startClanBattleRes)
        .startsBattle();
}

void ClanBattleMode::startClanBattleRes(const Value& reply)
{
    if (reply.has("finished")) {
        main.openPopup("Popups.ClanBattleResults", reply);
        opponents.destroy();
    } else {
        fightClanBattle(main, reply);
    }
}

ClanRecruitManual::ClanRecruitManual(Main& main, Main::Action fight)
    : GroupScreen(main, "ClanRecruitManual"), fight(std::move(fight)),
      members(*this,
              {.rows = numberedClips(clip, "member_", 11),
               .controls = {clip},
               .texts = {{"member_name", "name"},
                         {"member_level", "level"},
                         {"member_stamina", "stamina"},
                         {"member_reputation", "reputation"}},
               .idField = "char_id",
               .most = mostClanRecruits,
               .mayPick = [](const Value& member) { return member["char_id"].toInt() != Character.char_id.toInt(); },
               .changed = [this] { onPicked(); },
               .separator = " / "})
{
    onClick(clip["btn_close"], &ClanRecruitManual::destroy);
    onClick(clip["btn_fight"], &ClanRecruitManual::gotoBattleMode);
    onPicked();
    ask(Clan.getDefenders(), [this](const Value& reply) { members.show(reply["members"]); });
}

void ClanRecruitManual::onPicked()
{
    Character.clan_recruits.clear();
    ClanState.clan_recruit_names.clear();
    for (const Value& member : members.allPicked()) {
        Character.clan_recruits << "char_" + member["char_id"].toString();
        ClanState.clan_recruit_names << member["name"].toString();
    }
    clip["txt_recruited"].setText(Character.clan_recruits.size());
}

void ClanRecruitManual::gotoBattleMode()
{
    if (!hasSkillEquipped(main))
        return;
    fight();
    destroy();
}

void ClanRecruitManual::onDestroy()
{
    ClanState.clan_recruit_names.clear();
}
