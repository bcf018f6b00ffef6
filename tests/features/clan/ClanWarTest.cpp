#include "Combat/BattleManager.h"
#include "Combat/Rehearsal.h"
#include "features/clan/ClanTest.h"

namespace {

class ClanWar : public ClanTest {
protected:
    // Bittern joins the first clan, and stands before the muster roll.
    void prepareManualAttack(const QString& opponent)
    {
        elsewhere("Bittern", "/player/request/1");
        enterVillageAs("Bittern");
        click("clanBtn");
        click("btn_clanBattle");
        type("panel.txt_search", opponent);
        for (const char* button : {"panel.btn_search", "panel.clan_0", "panel.btn_fight", "btn_manual"})
            click(button);
    }
};

TEST_F(ClanWar, TheClanVillageGoesOnToTheNextSeason)
{
    const auto clock = [this] { return text("clanSeasonEnd.daysTxt") + ':' + text("clanSeasonEnd.minutesTxt"); };
    server.setTime(QDateTime({2026, 12, 31}, {23, 58, 55}, utc));
    foundAndEnter();
    EXPECT_EQ(clock(), "0:1");
    server.setTime(QDateTime({2027, 1, 1}, {0, 0, 15}, utc));
    wait(80'000);
    EXPECT_EQ(clock(), "30:59");
    EXPECT_EQ(Character.clan_season_number, 13);
}

TEST_F(ClanWar, AWonBattleLeadsBackToTheClanVillage)
{
    server.setCharacter(Value::record({{"recruits", QStringList{"npc_3"}}}), server.characterId("Bittern"));
    prepareManualAttack("3");
    const qint64 prestige = Character.prestige();
    for (const char* row : {"member_4", "member_0", "member_1", "member_2", "member_0", "member_3"})
        click(row);
    EXPECT_EQ(ClanState.clan_recruit_names, (QStringList{"Epistle", "Sundew"}));
    click("btn_fight");
    rehearsal::waitForTurn(*this);
    click("autoBtn");
    rehearsal::waitUntil(*this, [&] { return screen("Popups.ClanBattleResults") || screen("Popups.MissionReward"); });
    wait(4000);
    EXPECT_EQ(text("loseClanTxt"), "Night Herons");
    EXPECT_EQ(screen("ClanBattleResults").currentLabel(), "beaten");
    const qint64 won = text("prestigeTxt").toInt();
    ClanState.clan_timestamp = Deadline(0); // the season has ended meanwhile
    click("okBtn");
    wait(10'000);
    EXPECT_NE(text("clanSeasonEnd.daysTxt"), "0");
    EXPECT_TRUE(canClick("btn_clanHall"));
    EXPECT_FALSE(main().combat);
    EXPECT_EQ(text("txt_stamina"), "90 / 100");
    EXPECT_GT(won, 0);
    EXPECT_EQ(Character.character_recruit_ids, QStringList{"npc_3"}) << "who wasn't let in";
    EXPECT_EQ((Value{text("txt_prestige").toInt(), Character.prestige()}), (Value{prestige + won, prestige + won}));
}

TEST_F(ClanWar, ARefusedReportIsToldAndLeadsToTheVillage)
{
    prepareManualAttack("3");
    click("btn_fight");
    rehearsal::waitForTurn(*this);
    server.refuse("/clan/battle/manual/finish", "You have left the clan.", 406);
    BattleManager.getBattle()->endBattle(true);
    wait(2000);
    EXPECT_EQ(heard(), "You have left the clan.");
    click("btn_claim");
    EXPECT_TRUE(canClick("clanBtn"));
}

TEST_F(ClanWar, ABattleThatCannotLoadGivesItsStaminaBack)
{
    prepareManualAttack("3");
    server.refuse("CharacterService.getInfo", "Nobody is in.");
    click("btn_fight");
    wait(5000);
    EXPECT_EQ(elsewhere("Bittern", "/player/stamina")["char"]["stamina"], 100);
    server.restoreAll();
    heard();
    EXPECT_FALSE(main().combat);
    click("clanBtn");
    EXPECT_EQ(text("txt_stamina"), "100 / 100");
}

TEST_F(ClanWar, ARefusedReloadAfterAnAttackLeadsToTheVillage)
{
    prepareManualAttack("15");
    click("btn_fight");
    server.refuse("/clan/player/clan", "The clerk is out.", 503);
    click("okBtn");
    EXPECT_EQ(heard(), "The clerk is out.");
    EXPECT_TRUE(canClick("clanBtn"));
}

TEST_F(ClanWar, TheFarWeakerGiveUpAndOneWhoWasRemovedMeanwhileMayFoundAClan)
{
    prepareManualAttack("15");
    click("btn_fight");
    EXPECT_EQ(text("loseClanTxt"), "Small Print");
    EXPECT_EQ(screen("ClanBattleResults").currentLabel(), "surrendered");
    EXPECT_EQ(text("txt_stamina"), "90 / 100");
    elsewhere("Bittern", "/player/quit");
    click("okBtn");
    type("clan_name", "Second Try");
    confirmed("btn_create");
    EXPECT_EQ(text("txt_clan_name"), "Second Try");
}

TEST_F(ClanWar, TheOwnClanIsNoTarget)
{
    elsewhere("Heron", "/player/request/1");
    enterVillage();
    click("clanBtn");
    click("btn_clanBattle");
    type("panel.txt_search", "1");
    click("panel.btn_search");
    click("panel.clan_0");
    EXPECT_EQ(heard(), "You can not attack own clan!");
    click("panel.btn_fight");
    EXPECT_EQ(heard(), "Please select a clan first!");
}

TEST_F(ClanWar, ALostAttackLeavesTheStaminaAndThePrestigeThatTheServerKnows)
{
    foundAndEnter();
    server.loseReply("/clan/battle/quick/*");
    for (const char* button : {"btn_clanBattle", "panel.clan_1", "panel.btn_fight", "btn_quick"})
        click(button);
    EXPECT_FALSE(screen("ErrorManager"));
    EXPECT_EQ(text("txt_stamina"), "90 / 100");
    EXPECT_GT(Character.prestige(), 0);
    EXPECT_EQ(Character.prestige(), server.character()["prestige"].toInt());
    screen("GetReward").owner()->destroy();
    EXPECT_TRUE(canClick("btn_clanBattle"));
}

TEST_F(ClanWar, StaminaIsRestoredForARollAndThenForTokens)
{
    Value inventory = server.character()["inventory"];
    server.setCharacter(Value::record({{"inventory", inventory.set(onigiriId, 1)}}));
    foundAndEnter();
    for (char code = 'a'; code <= 'j'; ++code)
        elsewhere("Heron", "/battle/quick/1", Value::record({{"code", QString(24, code)}}));
    wait(10'000);
    const int tokens = tokensOnServer();
    const std::pair<const char*, Value> steps[]{{"btn_restore", {"50 / 100", tokens}},
                                                {"btn_restore", {"100 / 100", tokens - 10}},
                                                {"btn_upgrade", {"150 / 150", tokens - 510}}};
    for (const auto& [button, expected] : steps) {
        click("btn_staminaPanel");
        confirmed(button);
        EXPECT_EQ((Value{text("txt_stamina"), text("txt_tokens").toInt()}), expected);
        EXPECT_EQ(text("txt_onigiri"), "0");
    }
    for (const Value& unread : {Value::record(), Value::record({{"errorMessage", "The scribe has hiccups."}})}) {
        click("btn_staminaPanel");
        server.answer("/clan/player/clan", unread);
        server.answer("/clan/player/stamina/refill", "ok");
        confirmed("btn_restore");
        EXPECT_FALSE(screen("ClanStamina")) << "it is paid for";
        server.restoreAll();
    }
    heard();
    click("btn_staminaPanel");
    confirmed("btn_restore");
    EXPECT_EQ(heard(), "Your stamina is full.");
    EXPECT_TRUE(canClick("btn_confirm"));
    EXPECT_EQ(tokensOnServer(), tokens - 510);
}

TEST_F(ClanWar, TheBoardFollowsAnAttackMadeElsewhere)
{
    elsewhere("Stint", "/player/request/1");
    foundAndEnter();
    click("btn_clanReward");
    click("imageHolder");
    wait(1500);
    int rank = 0;
    const auto cell = [&](const QString& name) { return at(QString("panelMC.rankInfoMc_%1.%2").arg(rank).arg(name)); };
    while (rank < 14 && cell("txt_name").text() != "[1] Last Word")
        ++rank;
    const int before = cell("txt_reputation").text().toInt();
    EXPECT_TRUE(cell("txt_rp1s").html().contains("#abbbfe"));

    const int gain =
        elsewhere("Stint", "/battle/quick/9", Value::record({{"code", QString(24, u'a')}}))["gain"].toInt();
    wait(100);
    EXPECT_EQ(cell("txt_reputation").text().toInt(), before + gain);
    EXPECT_EQ(cell("txt_rp1s").text().toInt(), gain);
    EXPECT_TRUE(cell("txt_rp1s").html().contains("#01ff10"));
}

TEST_F(ClanWar, TheForgeTakesPrestigeAndParts)
{
    server.setCharacter(Value::record({{"prestige", 2000}}));
    server.grant({"wpn_1138", "wpn_1140", "material_939:5"});
    foundAndEnter();
    click("btn_Scroll_Clan_Shop");
    click("btn_ClanItemUpgrade");
    EXPECT_FALSE(shown("item_1.forgeBtn"));
    click("item_0.forgeBtn");
    EXPECT_EQ(heard(), "Founder's Broom has been forged!");
    EXPECT_EQ(text("txt_prestige"), "0");
    EXPECT_TRUE(Character.isItemOwned("wpn_1139"));
    EXPECT_EQ(server.character()["prestige"], 0);
    click("btn_close");
    EXPECT_TRUE(canClick("btn_clanHall"));
}

TEST_F(ClanWar, TheChatIsKeptUntilTheClanVillageIsLeft)
{
    foundAndEnter();
    for (int visit = 0; visit < 2; ++visit) {
        EXPECT_FALSE(screen("WorldChat"));
        click("btn_ClanOnlineList");
        wait(600);
        click("closeChat");
        wait(600);
    }
    click("btn_ClanOnlineList");
    wait(600);
    click("btn_village");
    EXPECT_FALSE(screen("WorldChat"));
    EXPECT_TRUE(canClick("clanBtn"));
}

} // namespace
