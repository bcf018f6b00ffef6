#include "features/clan/ClanTest.h"

namespace {

TEST_F(ClanTest, TwoPlayersFoundJoinPromoteDonateAttackAndKick)
{
    const auto playAs = [this](const QString& name) {
        restart();
        enterVillageAs(name);
        click("clanBtn");
    };
    playAs("Heron");
    const int tokens = Character.account_tokens;
    type("clan_name", "Slow Herons");
    confirmed("btn_create");
    EXPECT_EQ(text("txt_clan_name"), "Slow Herons");
    EXPECT_EQ(text("txt_tokens").toInt(), tokens - 1000);
    const QString clanId = ClanState.clan_data["id"].toString();

    playAs("Avocet");
    click("btn_clan_list");
    type("panel.txt_search", clanId);
    click("panel.btn_search");
    click("panel.clan_0");
    click("panel.btn_request");
    EXPECT_EQ(heard(), "Your request has been sent to Slow Herons.");

    playAs("Heron");
    click("btn_clanHall");
    click("generalMC.btn_invite");
    EXPECT_EQ(text("member_0.member_name"), "Avocet");
    click("member_0");
    confirmed("btn_accept");
    EXPECT_EQ(heard(), "Member accepted");
    click("btn_close");
    click("btn_members");
    click("membersMC.member_1");
    click("membersMC.btn_promote");
    EXPECT_EQ(heard(), "Avocet is promoted as elder!");

    playAs("Avocet");
    const qint64 gold = Character.gold();
    click("btn_clanHall");
    EXPECT_EQ(text("generalMC.txt_elder"), "Avocet");
    donate("btn_gold", 700);
    EXPECT_EQ(heard(), "Golds has been donated!");
    EXPECT_EQ(text("generalMC.txt_gold"), "700");
    EXPECT_EQ(Character.gold(), gold - 700);
    click("btn_close");
    for (const char* button : {"btn_clanBattle", "panel.clan_0", "panel.btn_fight", "btn_quick"})
        click(button);
    const QString won = text("winRepTxt");
    click("okBtn");
    EXPECT_EQ(text("txt_rep"), won);
    EXPECT_EQ(text("txt_stamina"), "90 / 100");
    EXPECT_EQ(Character.prestige(), server.character(characterId("Avocet"))["prestige"].toInt64());

    const Value seen = elsewhere("Heron", "/player/clan-members")["members"][1];
    EXPECT_EQ((Value{seen["gold_donated"], seen["reputation"].toString()}), (Value{700, won}));
    elsewhere("Heron", "/member/" + seen["char_id"].toString() + "/kick");
    wait(10'000);
    EXPECT_EQ(heard(), "You are not in a clan.");
    EXPECT_TRUE(canClick("clanBtn"));

    playAs("Heron");
    EXPECT_EQ(text("txt_members"), "1 / 20");
    EXPECT_EQ(text("txt_rep"), won);
    click("btn_clanHall");
    click("btn_history");
    EXPECT_THAT(text("historyMC.historyTxt").toStdString(),
                testing::ContainsRegex("Avocet was removed by Heron.*Avocet donated 700 gold.*Heron founded"));
}

TEST_F(ClanTest, TheListIsSearchedFirstAndThenTheServer)
{
    enterVillage();
    click("clanBtn");
    click("btn_clan_list");
    const auto search = [this](const QString& words) {
        type("panel.txt_search", words);
        click("panel.btn_search");
        return text("panel.txt_page") + ' ' + text("panel.clan_0.clan_name");
    };
    click("panel.clan_1");
    click("panel.btn_next");
    click("panel.btn_request");
    EXPECT_EQ(heard(), "Please select a clan first!");

    EXPECT_EQ(search("14"), "1 / 1 Damp Socks");
    EXPECT_TRUE(server.calls("/clan/request/available/*").empty());
    EXPECT_EQ(search("16"), "1 / 1 Return to Sender");
    search("nobody");
    EXPECT_EQ(heard(), "No clan are found with this ID");
    EXPECT_EQ(search(""), "1 / 3 Last Word");
}

TEST_F(ClanTest, APlainMemberSeesNoneOfTheLeadersControls)
{
    elsewhere("Heron", "/player/request/1");
    enterVillage();
    click("clanBtn");
    click("btn_clanTemple");
    EXPECT_FALSE(screen("ClanUpgrade"));
    click("btn_clanHall");
    EXPECT_FALSE(shown("generalMC.btn_invite") || shown("generalMC.btn_manage"));
    click("btn_announcement");
    EXPECT_FALSE(shown("announcementMC.btn_save") || at("announcementMC.txt_announcement").textSettings().input);
    click("btn_members");
    click("membersMC.member_0");
    EXPECT_TRUE(shown("membersMC.btn_profile"));
    EXPECT_FALSE(shown("membersMC.btn_remove") || shown("membersMC.btn_promote") || shown("membersMC.btn_send"));
}

TEST_F(ClanTest, TheChosenMemberStaysChosenWhenTheListShifts)
{
    foundAndEnter();
    for (const char* name : {"Blot", "Comma", "Parcel"})
        elsewhere("Heron", "/invite-character/" + QString::number(characterId(name)));
    click("btn_clanHall");
    click("btn_members");
    click("membersMC.member_2");
    elsewhere("Heron", QString("/member/%1/kick").arg(characterId("Blot")));
    click("btn_members");
    click("membersMC.btn_promote");
    EXPECT_EQ(ClanState.clan_data["elder_name"], "Comma");
}

TEST_F(ClanTest, TheTreasuryPaysWhatTheHallShows)
{
    foundAndEnter();
    click("btn_clanHall");
    donate("btn_token", 1200);
    heard();
    for (const char* cost : {"300", "400", "450"}) {
        click("generalMC.btn_manage");
        click("clanManagementMC.btn_increaseMember");
        EXPECT_EQ(text("txt_cost"), cost);
        click("btn_increase");
        heard();
        EXPECT_EQ(shown("btn_increase"), text("txt_cap") != "Max");
        click("btn_close");
    }
    EXPECT_EQ(text("generalMC.txt_token"), "50");
    donate("btn_gold", 1'000'000);
    heard();
    click("btn_close");

    const int life = text("txt_hp").section(u'/', 1).toInt();
    click("btn_clanHotSpring");
    click("btn_upgrade");
    EXPECT_EQ(text("txt_hp").section(u'/', 1).toInt(), life * 13 / 10);
    EXPECT_EQ(text("txt_members"), "1 / 45");
    click("btn_clanHotSpring");
    click("btn_upgrade");
    EXPECT_EQ(heard(), "Your clan doesn't have enough gold.");
}

TEST_F(ClanTest, AGiftCostsItsPriceAndItsTax)
{
    server.setAccount(Value::record({{"premium", true}}));
    foundAndEnter();
    const int tokens = tokensOnServer();
    for (const char* button : {"btn_clanHall", "btn_members", "membersMC.member_0", "membersMC.btn_send",
                               "sendOnigiriMC.btnPrev", "sendOnigiriMC.btnNext", "sendOnigiriMC.btnNext"})
        click(button);
    EXPECT_EQ(text("sendOnigiriMC.tax"), "Price: 3000 + 300 Tax");
    click("sendOnigiriMC.btn_send");
    EXPECT_EQ(heard(), "300 Onigiri Successfully Sent!");
    EXPECT_EQ(text("sendOnigiriMC.onigiri_limit"), "Received this season: 300 / 40000");
    EXPECT_EQ((Value{Character.account_tokens, tokensOnServer()}), (Value{tokens - 3300, tokens - 3300}));
}

TEST_F(ClanTest, LeavingNeedsTheRightWordAndTheServersYes)
{
    foundAndEnter();
    click("btn_clanHall");
    click("generalMC.btn_quit");
    for (const char* word : {"QUIT", "disband", "DISBAND "}) {
        type("quitMC.txt_word", word);
        click("quitMC.btn_confirm");
        EXPECT_EQ(heard(), "Wrong confirmation text") << word;
    }
    type("quitMC.txt_word", "DISBAND");
    server.answer("/clan/player/quit", "<html>Bad Gateway</html>", 502);
    confirmed("quitMC.btn_confirm");
    EXPECT_TRUE(screen("ErrorManager"));
    EXPECT_EQ(Character.clan_name, "Slow Herons");

    server.restoreAll();
    main().loading(false);
    confirmed("quitMC.btn_confirm");
    click("clanBtn");
    EXPECT_TRUE(screen("Panels.ClanCreate"));
}

TEST_F(ClanTest, AfterALostReplyTheGameCatchesUpWithTheServer)
{
    foundAndEnter();
    const int tokens = tokensOnServer();
    click("btn_clanHall");
    server.loseReply("/clan/player/donate/*");
    donate("btn_token", 250);
    EXPECT_TRUE(screen("ErrorManager"));
    EXPECT_EQ(Character.account_tokens, tokens - 250);
    EXPECT_EQ(text("generalMC.txt_token"), "250");
    EXPECT_EQ(server.calls("/clan/player/donate/*").size(), 1);
}

} // namespace
