#include "features/clan/ClanTest.h"

namespace {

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
    EXPECT_EQ(search(""), "2 / 3 Bog Standard");
    search("14");
    click("panel.btn_next");
    EXPECT_EQ(text("panel.txt_page"), "3 / 3");
    EXPECT_TRUE(server.calls("/clan/request/available/*").empty());
    EXPECT_EQ(search("16"), "1 / 1 Return to Sender");
    search("nobody");
    EXPECT_EQ(heard(), "No clan are found with this ID");
    EXPECT_EQ(search(""), "1 / 3 Last Word");
}

TEST_F(ClanTest, ARefusedRequestLeavesThePage)
{
    enterVillage();
    for (const char* button : {"clanBtn", "btn_clan_list", "panel.btn_next", "panel.clan_0"})
        click(button);
    server.refuse("/clan/player/request/*", "They are full.", 406);
    click("panel.btn_request");
    EXPECT_EQ(heard(), "Error: They are full.");
    EXPECT_EQ(text("panel.txt_page"), "2 / 3");
}

TEST_F(ClanTest, TheShopOfWhoeverHasNoClanLeadsBackToTheFounding)
{
    enterVillage();
    for (const char* button : {"clanBtn", "btn_ClanShop", "currencyType.getMore"})
        click(button);
    EXPECT_FALSE(screen("ClanShop"));
    click(screen("ClanCreate")["btn_close"]);
    EXPECT_FALSE(screen("ClanCreate"));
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
    heard();
    click("membersMC.btn_profile");
    EXPECT_TRUE(screen("Panels.UI_Friend_Profile"));
}

TEST_F(ClanTest, TheTreasuryPaysWhatTheHallShows)
{
    foundAndEnter();
    click("btn_clanHall");
    donate("btn_token", 1200);
    heard();
    click("generalMC.btn_manage");
    for (const char* cost : {"300", "400", "450"}) {
        click("clanManagementMC.btn_increaseMember");
        EXPECT_EQ(text("txt_cost"), cost);
        click("btn_increase");
        heard();
        EXPECT_EQ(shown("btn_increase"), text("txt_cap") != "Max");
        click("btn_close");
    }
    click("clanManagementMC.btn_close");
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
    EXPECT_TRUE(screen("ClanUpgrade"));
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

TEST_F(ClanTest, AFreeAccountSendsNoGiftUnlessItHasAnEmblemForATime)
{
    server.setAccount(Value::record({{"premium", false}}));
    foundAndEnter();
    for (const char* button : {"btn_clanHall", "btn_members", "membersMC.member_0", "membersMC.btn_send"})
        click(button);
    for (const size_t sent : {0, 1}) {
        click("sendOnigiriMC.btn_send");
        EXPECT_EQ(heard(), "Must be Permanent Emblem User!");
        EXPECT_EQ(server.calls("/clan/member/1/onigiri/gift/100").size(), sent);
        Character.emblem_duration = 30;
    }
}

TEST_F(ClanTest, OnlyAnOkFoundsAClan)
{
    enterVillage();
    const int tokens = Character.account_tokens;
    click("clanBtn");
    type("clan_name", "Slow Herons");
    server.answer("/clan/create", Value::record({{"message", "Bad Gateway"}}), 502);
    server.silent("SystemLogin.getAllCharacters"); // which would put the balance right
    confirmed("btn_create");
    EXPECT_FALSE(screen("Panels.ClanVillage"));
    EXPECT_EQ(Character.account_tokens, tokens);
}

TEST_F(ClanTest, ARefusedDecisionCanBeConfirmedAgain)
{
    foundAndEnter();
    elsewhere("Stint", "/player/request/" + ClanState.clan_data["id"].toString());
    for (const char* button : {"btn_clanHall", "generalMC.btn_invite", "member_0"})
        click(button);
    server.refuse("/clan/request/*", "Not now.", 406);
    confirmed("btn_accept");
    EXPECT_EQ(heard(), "Error: Not now.");
    server.restoreAll();
    click("btn_confirm");
    EXPECT_EQ(heard(), "Member accepted");
    EXPECT_EQ(text("txt_members"), "2 / 20");
}

TEST_F(ClanTest, ARequestThatHasLapsedLeavesNoQuestionBehind)
{
    foundAndEnter();
    for (const char* name : {"Stint", "Avocet"})
        elsewhere(name, "/player/request/" + ClanState.clan_data["id"].toString());
    for (const char* button : {"btn_clanHall", "generalMC.btn_invite", "member_0"})
        click(button);
    EXPECT_EQ(text("member_0.member_name"), "Stint");
    elsewhere("Stint", "/player/request/1"); // whose clan takes anybody
    confirmed("btn_accept");
    EXPECT_EQ(heard(), "Error: That request is no longer open.");
    EXPECT_FALSE(shown("btn_confirm"));
    EXPECT_EQ(text("member_0.member_name"), "Avocet");
}

TEST_F(ClanTest, TheMasterRenamesAnnouncesAndSwapsWithTheElder)
{
    foundAndEnter();
    const QString blot = QString::number(characterId("Blot"));
    for (const QString& path :
         QStringList{"/invite-character/" + blot, "/member/" + blot + "/promote-elder", "/player/donate/3000/tokens"})
        elsewhere("Heron", path);
    click("btn_clanHall");
    click("btn_announcement");
    type("announcementMC.txt_announcement", "Tea at five.");
    click("announcementMC.btn_save");
    EXPECT_EQ(heard(), "Announcement has been updated!");
    click("announcementMC.btn_publish");
    EXPECT_EQ(heard(), "The announcement has been published to your members mailbox");

    for (const char* button : {"btn_general", "generalMC.btn_manage", "clanManagementMC.btn_rename"})
        click(button);
    type("clanManagementMC.clanRenameMC.txt_name", "Quick Herons");
    confirmed("clanManagementMC.clanRenameMC.btn_confirm");
    EXPECT_EQ(heard(), "Clan Name Successfully Renamed!");
    click("generalMC.btn_manage");
    confirmed("clanManagementMC.btn_swap");
    EXPECT_EQ((Value{text("generalMC.txt_name"), text("generalMC.txt_master"), text("generalMC.txt_token")}),
              (Value{"Quick Herons", "Blot", "0"}));
}

TEST_F(ClanTest, AnAnnouncementWaitsInItsFieldUntilItIsSaved)
{
    const QString field = "announcementMC.txt_announcement";
    foundAndEnter();
    elsewhere("Heron", "/invite-character/" + QString::number(characterId("Blot")));
    click("btn_clanHall");
    click("btn_announcement");
    type(field, "Tea at five.");
    click("btn_members");
    click("membersMC.member_1");
    confirmed("membersMC.btn_remove");
    EXPECT_EQ(text("membersMC.txt_total_members"), "1");
    click("btn_announcement");
    EXPECT_EQ(text(field), "Tea at five.");
    click("announcementMC.btn_publish");
    EXPECT_EQ(heard(), "Please save the announcement first!");
    for (const bool closesWindow : {true, false}) {
        closesWindow ? void(main().runtime.staysOpen()) : click("btn_close");
        EXPECT_EQ(text("txtMc.txt"), "Leave without saving the announcement?");
        click(screen("Confirmation")["btn_close"]);
    }
    click("announcementMC.btn_save");
    heard();
    EXPECT_FALSE(main().runtime.staysOpen());
    click("btn_close");
    EXPECT_FALSE(screen("Confirmation") || screen("ClanHall"));
}

TEST_F(ClanTest, ANewNameClosesItsFormAlsoIfTheReplyWasLost)
{
    foundAndEnter();
    elsewhere("Heron", "/player/donate/3000/tokens");
    for (const char* button : {"btn_clanHall", "generalMC.btn_manage", "clanManagementMC.btn_rename"})
        click(button);
    type("clanManagementMC.clanRenameMC.txt_name", "Quick Herons");
    server.loseReply("/clan/rename");
    confirmed("clanManagementMC.clanRenameMC.btn_confirm");
    EXPECT_EQ(text("generalMC.txt_name"), "Quick Herons");
    EXPECT_FALSE(shown("clanManagementMC"));
}

TEST_F(ClanTest, TheHallHoldsNobodyTwiceWhileTheServiceSaysNothing)
{
    foundAndEnter();
    click("btn_clanHall");
    server.answer("/clan/season", nullptr);
    click("btn_close");
    EXPECT_EQ(heard(), "Clan server is unreachable.\nProbably maintenance.\nPlease try again later");
    EXPECT_TRUE(canClick("btn_members"));
    click("btn_close");
    EXPECT_TRUE(canClick("btn_UI_Gear")) << "the way out leads to the village";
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
    EXPECT_EQ(Character.clan_name, "Slow Herons");

    server.refuse("/clan/player/quit", "Slow Herons would end with your leaving now.", 406);
    server.loseReply("/clan/player/clan");
    confirmed("quitMC.btn_confirm");
    heard();
    EXPECT_FALSE(shown("quitMC")) << "it may ask for the wrong word";

    server.restoreAll();
    click("generalMC.btn_quit");
    server.rewrite("/clan/player/quit", [](const server::Request&, const QByteArray&) -> QByteArray {
        return R"({"clan": null})"; // which is where the player is now
    });
    confirmed("quitMC.btn_confirm");
    click("clanBtn");
    EXPECT_TRUE(screen("Panels.ClanCreate"));
}

TEST_F(ClanTest, AfterALostReplyOrAFaultTheGameCatchesUpWithTheServer)
{
    const QString donation = "/clan/player/donate/*";
    const auto failAfterwards = [](const server::Request&, const QByteArray&) -> QByteArray {
        return R"({"errorMessage": "The scribe has fainted.", "code": 500})";
    };
    foundAndEnter();
    const int tokens = tokensOnServer();
    click("btn_clanHall");
    const struct {
        std::function<void()> tamper;
        int given;
        QString words;
    } cases[]{
        {[&] { server.loseReply(donation); }, 250, "The connection broke. Since then: 250 tokens less."},
        {[&] { server.rewrite(donation, failAfterwards); }, 500, "The connection broke. Since then: 250 tokens less."},
        {[&] { server.refuse(donation, "The scribe has fainted.", 500); }, 500, "The scribe has fainted."}};
    for (const auto& [tamper, given, words] : cases) {
        tamper();
        donate("btn_token", 250);
        EXPECT_EQ(heard(), words);
        EXPECT_EQ(Character.account_tokens, tokens - given);
        EXPECT_EQ(text("generalMC.txt_token"), QString::number(given));
        server.restoreAll();
    }
    EXPECT_EQ(server.calls(donation).size(), 3);
}

TEST_F(ClanTest, AClanThatWasFoundedAlthoughTheReplyWasLostIsEntered)
{
    enterVillage();
    const int tokens = tokensOnServer();
    click("clanBtn");
    type("clan_name", "Slow Herons");
    server.loseReply("/clan/create");
    confirmed("btn_create");
    EXPECT_EQ(text("txt_clan_name"), "Slow Herons");
    EXPECT_TRUE(canClick("btn_clanHall"));
    EXPECT_EQ((Value{Character.account_tokens, tokensOnServer()}), (Value{tokens - 1000, tokens - 1000}));
}

TEST_F(ClanTest, NeitherBrokenRepliesNorFaultsThrowAnybodyOut)
{
    foundAndEnter();
    server.fault("/clan/*");
    wait(11'000); // for a poll
    EXPECT_EQ(heard(), "Unable to get stamina data");
    server.restoreAll();
    server.breakConnection("/clan/*");
    wait(4000); // for the next one
    EXPECT_EQ(heard(), "Unable to get stamina data");
    const QStringList ways[]{{"btn_clanHall", "btn_members"},
                             {"btn_general", "generalMC.btn_quit"},
                             {"generalMC.btn_invite"},
                             {"btn_close", "btn_history"}};
    for (const QStringList& way : ways) {
        for (const QString& button : way)
            click(button);
        EXPECT_NE(heard(), "") << qPrintable(way.last());
        EXPECT_FALSE(screen("ErrorManager")) << qPrintable(way.last());
    }
    server.restoreAll();
    click("btn_members");
    EXPECT_EQ(text("membersMC.txt_total_members"), "1");
}

TEST_F(ClanTest, OnlyAnEndedSessionOpensTheErrorScreen)
{
    foundAndEnter();
    server.answer("/clan/player/clan-members", Value::record({{"message", "Unauthorized"}}), 401);
    click("btn_clanHall");
    click("btn_members");
    EXPECT_EQ(heard(), "Error: Error Code: 401");
    for (int device = 0; device < 10; ++device)
        server.openSession(LocalServer::readyId); // more than an account may have
    click("btn_members");
    EXPECT_EQ(text("errorTitle"), "Account Problem");
}

} // namespace
