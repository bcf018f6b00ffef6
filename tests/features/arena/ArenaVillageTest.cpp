#include "Combat/BattleManager.h"
#include "Combat/Rehearsal.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "features/arena/ArenaTest.h"
#include "net/GroupStates.h"

namespace arenaVillageTest {
namespace {

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::StartsWith;

const QString gate = "panelMC.battleMC.", card = "panelMC.cardMC.", board = "panelMC.leaderboardMC.";

class ArenaVillageScreen : public ArenaTest {
protected:
    QString clock()
    {
        const QString end = "panelMC.arenaSeasonEnd.";
        return text(end + "daysTxt") + ":" + text(end + "hoursTxt") + ":" + text(end + "minutesTxt");
    }

    void fightUntilTheReward()
    {
        click("autoBtn");
        rehearsal::waitUntil(*this, [&] { return bool(screen("Popups.MissionReward")); });
        wait(4000);
    }
};

TEST_F(ArenaVillageScreen, TheSquadsCardIsShownOnceASeasonAndTheClockGoesOnToTheNext)
{
    server.setTime(QDateTime({2026, 3, 31}, {23, 58, 55}, utc));
    openArena();
    EXPECT_FALSE(screen("Panels.Village").isShown());
    EXPECT_EQ(text(card + "seasonTxt"), "Shadow War Season 3");
    EXPECT_EQ(text(card + "nicknameTxt"), "[1] Heron");
    EXPECT_EQ(text(card + "squadTxt"),
              "You are assigned to " + Character.getSquadFullName(ArenaState.squad_data["squad"].toInt()));
    click(card + "confirmBtn");
    EXPECT_EQ(clock(), "0:0:1");
    wait(10'000);
    EXPECT_EQ(clock(), "0:0:0");
    server.setTime(QDateTime({2026, 4, 1}, {0, 0, 5}, utc));
    wait(70'000);
    EXPECT_EQ(clock(), "29:23:59");
    EXPECT_EQ(text(card + "seasonTxt"), "Shadow War Season 4");
    click(card + "confirmBtn");

    chooseFromMenu("btn_leaderboardRealtime");
    EXPECT_THAT(browsed, ElementsAre(QUrl(server.url() + "/go/leaderboard")));
    chooseFromMenu("btn_WorldChat");
    wait(1000);
    EXPECT_TRUE(screen("Panels.WorldChat"));
    click("panelMC.btn_close");
    EXPECT_FALSE(screen("Panels.WorldChat"));
    EXPECT_TRUE(screen("Panels.Village").isShown());
    EXPECT_EQ(text("seasonSwTxt"), "4");
    openArena();
    EXPECT_FALSE(shown("panelMC.cardMC"));
}

TEST_F(ArenaVillageScreen, ARefusedStatusOrSquadBoardLeadsBackToTheVillage)
{
    enterArena();
    server.refuse("ShadowWar.squadLeaderboard", "The board is wet.");
    click("panelMC.btn_HqGuardSquad");
    EXPECT_THAT(told(), ElementsAre("The board is wet."));
    EXPECT_FALSE(screen("ArenaVillage"));
    server.refuse("ShadowWar.getStatus", "Shut.");
    openArena();
    EXPECT_THAT(told(), Contains("Shut."));
    EXPECT_FALSE(screen("ArenaVillage"));
    EXPECT_TRUE(screen("Panels.Village").isShown());
}

TEST_F(ArenaVillageScreen, TheGateShowsEachOpponentAndTheEffectThatWillApply)
{
    const auto status = [](int squad) {
        return parsed(
                   R"({"status": 1, "rank": 2, "energy": 130, "squads": [{"squad": 3}, {"squad": 1}, {"squad": 0}]})")
            .set("squad", squad);
    };
    answer("ShadowWar.getStatus", status(1));
    answer("ShadowWar.getEnemies", parsed(R"({"status": 1, "enemies": [
        {"id": 20, "squad": 0, "rank": 7, "set": {"skills": ["skill_86", "skill_604"]}},
        {"id": 21, "squad": 3, "rank": 0, "set": {}}]})"));
    enterArena();
    click("panelMC.btn_battle");
    EXPECT_EQ(text(gate + "txt_char_trophies"), "Gold (0)");
    EXPECT_EQ(text(gate + "txt_stamina"), "130/100");
    EXPECT_EQ(at(gate + "bar_stamina").scaleX(), 1);
    EXPECT_EQ(at(gate + "opponentMC.enemy_leagueIcon").currentFrame(), 8);
    EXPECT_EQ(text(gate + "txt_battlefield_situation"), "No Applied Effect.");
    EXPECT_TRUE(shown(gate + "opponentMC.iconMc1") && !shown(gate + "opponentMC.iconMc2") && !shown(gate + "btn_prev"));

    click(gate + "btn_next");
    EXPECT_THAT(text(gate + "txt_battlefield_situation").toStdString(), HasSubstr("Nothing to Lose"));
    EXPECT_FALSE(shown(gate + "opponentMC.iconMc0") || shown(gate + "btn_next"));
    click(gate + "btn_close");
    ArenaState.squad_data = status(3);
    click("panelMC.btn_battle");
    EXPECT_EQ(text(gate + "txt_page"), "1/2");
    EXPECT_THAT(text(gate + "txt_battlefield_situation").toStdString(), HasSubstr("Heavy Hat"));

    answer("ShadowWar.getEnemies", parsed(R"({"status": 1, "enemies": []})"));
    click(gate + "btn_close");
    click("panelMC.btn_battle");
    EXPECT_FALSE(shown(gate + "btn_fight") || shown(gate + "opponentMC"));
}

TEST_F(ArenaVillageScreen, TokensArePaidOnlyForWhatTheServerHasGiven)
{
    server.setCharacter(parsed(R"({"energy": {"arena": {"amount": 0, "since": 9999999999}}})"));
    enterArena();
    const int tokens = Character.account_tokens;
    click("panelMC.btn_battle");
    click(gate + "btn_next");
    click(gate + "btn_change_enemy");
    click("btn_confirm");
    EXPECT_EQ(text(gate + "txt_page"), "1/5");
    EXPECT_EQ(text(gate + "txt_token").toInt(), tokens - 40);

    server.loseReply("ShadowWar.refillEnergy");
    click(gate + "btn_restore");
    click("btn_confirm");
    EXPECT_EQ(text(gate + "txt_stamina"), "100/100");
    EXPECT_EQ(Character.account_tokens, tokens - 90);
    server.restoreAll();
    click(gate + "btn_restore");
    click("btn_confirm");
    EXPECT_THAT(told(), Contains("Your energy is full."));
    EXPECT_EQ(Character.account_tokens, tokens - 90);
    screen("GetNotice").owner()->destroy();

    click(gate + "btn_change_enemy");
    server.setTime(server.time().addDays(1));
    click("btn_confirm");
    EXPECT_THAT(told(), Contains("A new day has brought new opponents, free of charge."));
    EXPECT_EQ(Character.account_tokens, tokens - 90);
}

TEST_F(ArenaVillageScreen, APlayerFightsThePresetThatAnotherHasSaved)
{
    const int account = server.createAccount("dabchick", "six herons"),
              rival = server.createCharacter(account, "Dabchick");
    server.setCharacter(parsed(R"({"level": 25, "rank": 3})"), rival);
    server.grant({"wpn_03", "skill_86"}, rival);
    startUp();
    Character.account_id = QString::number(account);
    Character.sessionkey = server.openSession(account);
    enterVillageAs("Dabchick");
    enterArena();
    chooseFromMenu("btn_hint");
    click("panelMC.preset_2.btn_edit");
    for (const char* button : {"mcWeapon", "item_1.btn_equip", "btn_use", "btn_close"})
        click(button);
    ASSERT_NE(server.character(rival)["wears"]["weapon"], "wpn_03");

    server.setCharacter(parsed(R"({"recruits": ["npc_3"]})"));
    restart();
    enterArena();
    click("panelMC.btn_battle"); // the weakest stands first
    click(gate + "btn_fight");
    EXPECT_EQ(sent("startBattle").toInt(), rival);
    EXPECT_FALSE(screen("ArenaVillage") || screen("Panels.Village").isShown());
    rehearsal::waitForTurn(*this);
    const auto& enemies = BattleManager.getBattle()->fight().team(combat::Team::Enemy);
    EXPECT_EQ(enemies.front()->asCharacter()->character_manager.getWeapon(), "wpn_03");

    fightUntilTheReward();
    EXPECT_EQ(text("txt_trophy"), "25 (+25)");
    click("btn_claim");
    click("panelMC.btn_battle");
    EXPECT_EQ(text(gate + "txt_char_trophies"), "Bronze (25)");
    EXPECT_EQ(text(gate + "txt_stamina"), "90/100");
    EXPECT_EQ(Character.character_recruit_ids, QStringList{"npc_3"}) << "who wasn't let in";
    EXPECT_EQ(Character.gold(), server.character()["gold"].toInt64());
    const Value defence = server.shared("arena")["entries"][rival];
    EXPECT_EQ(Value({defence["defends"], defence["defend_wins"]}), Value({1, 0}));
}

TEST_F(ArenaVillageScreen, AFighterWhoCannotBeLoadedCostsNothingAndRunningAwayIsALoss)
{
    enterArena();
    server.refuse("ShadowWar.getEnemyInfo", "Asleep.");
    click("panelMC.btn_battle");
    click(gate + "btn_fight");
    wait(500);
    click("btn_close");
    wait(100);
    server.restoreAll();
    click("panelMC.btn_battle");
    EXPECT_EQ(text(gate + "txt_stamina"), "100/100");

    const Value ownSquad = ArenaState.squad_data["squad"];
    ArenaState.squad_data.set("squads", Value::list({Value::record({{"squad", ownSquad}})}));
    click(gate + "btn_fight");
    rehearsal::waitForTurn(*this);
    EXPECT_EQ(Character.shadow_war_battle_data["ranks"][0], 1);
    EXPECT_EQ(Character.shadow_war_battle_data["rank_1"], ownSquad);
    click("actionBar.btnRun");
    click("btn_confirm");
    rehearsal::waitUntil(*this, [&] { return bool(screen("Popups.MissionReward")); });
    wait(4000);
    click("btn_claim");
    EXPECT_EQ(sent("finishBattle"), "nothing");
    chooseFromMenu("btn_card");
    EXPECT_EQ(text("panelMC.seasonalStatsMC.txt_total_battle"), "1");
    EXPECT_EQ(text("panelMC.seasonalStatsMC.txt_win_rate_attack"), "0%");
}

TEST_F(ArenaVillageScreen, AStartWhoseReplyIsLostIsCalledOffAtOnce)
{
    enterArena();
    click("panelMC.btn_battle");
    EXPECT_FALSE(canClick("panelMC.btn_battle") || canClick("panelMC.btn_MedicGuardSquad"));
    server.loseReply("ShadowWar.startBattle");
    click(gate + "btn_fight");
    EXPECT_FALSE(main().combat);
    EXPECT_EQ(server.character()["energy"]["arena"]["amount"], 100);
    EXPECT_EQ(server.shared("arena")["entries"][1]["attacks"], 0);
}

TEST_F(ArenaVillageScreen, TheBoardsTurnTheirPagesAndLeadToProfiles)
{
    Value players = Value::list();
    for (int index = 0; index < 17; ++index)
        players.push(Value::record({{"id", 10 + index}, {"name", "<b>" + QString::number(index)}, {"squad", 2}}));
    answer("ShadowWar.squadLeaderboard", Value::record({{"status", 1}, {"players", players}}));
    answer("ShadowWar.globalLeaderboard",
           parsed(R"({"status": 1, "squads": [{"squad": 4, "trophy": 90}, {"squad": 0, "trophy": 7}]})")
               .set("players", players));
    enterArena();
    click("panelMC.btn_MedicGuardSquad");
    EXPECT_EQ(sent("squadLeaderboard"), "2");
    EXPECT_EQ(text(board + "txt_squad_name"), "Medic Guard");
    for (int turn = 0; turn < 3; ++turn)
        click(board + "btn_next");
    EXPECT_EQ(text(board + "txt_page"), "3/3");
    EXPECT_EQ(text(board + "rankInfoMc_0.txt_rank") + text(board + "rankInfoMc_0.txt_name"), "17<b>16");
    EXPECT_FALSE(shown(board + "rankInfoMc_1"));
    click(board + "btn_close");

    chooseFromMenu("btn_leaderboard");
    EXPECT_THAT(text("panelMC.txt_squad_desc").simplified().toStdString(), StartsWith("Debuff Paperwork"));
    click("panelMC.squadMc_1");
    EXPECT_THAT(text("panelMC.txt_squad_desc").simplified().toStdString(), StartsWith("Debuff Sore Arms"));
    EXPECT_FALSE(shown("panelMC.squadMc_2"));
    click("panelMC.btn_next");
    EXPECT_EQ(text("panelMC.txt_page"), "2/4");
    click("panelMC.rankInfoMc_1");
    EXPECT_TRUE(screen("Panels.UI_Friend_Profile"));
    EXPECT_EQ(server.calls("CharacterService.getInfo").back()[2].toInt(), 16);
}

TEST_F(ArenaVillageScreen, TheStairsAndTheStallShowWhatTheServerGoesBy)
{
    QFile file(inContent("server/rules/arena.json"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const Value rules = parsed(file.readAll());
    enterArena();
    chooseFromMenu("btn_league");
    for (int league = 0; league < 8; ++league)
        EXPECT_EQ(text("panelMC.txt_from_" + QString::number(league)), rules["leagues"][league].toString());
    click("panelMC.btn_close");

    chooseFromMenu("btn_rewards");
    EXPECT_EQ(text("panelMC.titleTxt"), "Season 3 Shadow War Rewards");
    for (int place = 0; place < 5; ++place)
        EXPECT_EQ(at("panelMC.league_sq" + QString::number(place)).currentFrame() - 1,
                  rules["squadLeagues"][place].toInt());
    for (const auto& [group, rows] : rules["rewards"].fields()) {
        for (auto [key, rewards] : rows.fields()) {
            const Clip shelf =
                at(group == "league" ? "panelMC.leagueMC." + key : "panelMC." + group + "_" + key.replace('-', '_'));
            for (int index = 0; index < rewards.size(); ++index) {
                const QString holder = rewards[index].toString().startsWith("skill") ? "skillIcon" : "rewardIcon";
                EXPECT_EQ(shelf.numbered("iconMc", index)[holder]["iconHolder"].childCount(), 1)
                    << qPrintable(group + " " + key);
            }
        }
    }
    click("panelMC.btn_close");

    answer("/api/event/sw", "<html>");
    chooseFromMenu("btn_rewards");
    click("panelMC.btn_close");
    server.refuse("/api/event/sw", "No.", 404);
    chooseFromMenu("btn_rewards");
    EXPECT_FALSE(screen("ArenaRewards"));
    EXPECT_TRUE(canClick("panelMC.btn_battle"));
    EXPECT_EQ(server.calls("ShadowWar.getStatus").size(), 1u);
}

TEST_F(ArenaVillageScreen, TheBookLeafsThroughTheSeasons)
{
    const QString book = "panelMC.detailMC.", page = book + "seasonalStatsMC.";
    answer("ShadowWar.getProfile",
           parsed(R"({"status": 1, "overall": {"performance_grade": "s+", "overall_win_rate": 41.5},
        "seasonal": [{"season": 9, "stats": {"win_rate_attack": 120, "win_rate_defend": -4}}, {"season": 7}, {"season": 4}]})"));
    enterArena();
    chooseFromMenu("btn_card");
    EXPECT_EQ(text("panelMC.seasonalStatsMC.txt_win_rate_attack"), "120%");
    EXPECT_EQ(at("panelMC.seasonalStatsMC.bar_win_rate_attack.bar").scaleX(), 1);
    EXPECT_EQ(at("panelMC.seasonalStatsMC.bar_win_rate_defend.bar").scaleX(), 0);

    const auto opened = [&] {
        return (shown(page + "btn_prev") ? "<" : "") + text(page + "txt_season") +
               (shown(page + "btn_next") ? ">" : "");
    };
    click("panelMC.btn_view_more");
    EXPECT_EQ(opened(), "<Season 9");
    click(page + "btn_prev");
    EXPECT_EQ(opened(), "<Season 7>");
    click(page + "btn_search");
    EXPECT_THAT(told(), ElementsAre("Season not found"));
    type(page + "txt_search", "4");
    click(page + "btn_search");
    EXPECT_EQ(opened(), "Season 4>");

    click(book + "btn_overall_stats");
    EXPECT_EQ(text(book + "overallStatsMC.txt_overall_win_rate"), "41.5%");
    EXPECT_EQ(QColor(at(book + "overallStatsMC.txt_performance_grade").textSettings().format.color), QColor(0xFFD700));
    click(book + "btn_close");
    click("panelMC.btn_view_more");
    EXPECT_EQ(opened(), "<Season 9");

    click(book + "btn_close");
    click("panelMC.btn_close");
    answer("ShadowWar.getProfile", parsed(R"({"status": 1, "seasonal": []})"));
    chooseFromMenu("btn_card");
    EXPECT_THAT(told(), Contains("No seasonal stats found"));
    EXPECT_FALSE(screen("ArenaStatistic"));
}

} // namespace
} // namespace arenaVillageTest
