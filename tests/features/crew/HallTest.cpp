#include "features/crew/CrewTest.h"

namespace {

class CrewHallScreen : public CrewTest {
protected:
    void enterHall() { click("panelMC.btn_CrewHall"); }
    static QString profile(const QString& name) { return "panelMC.profile." + name; }
    static QString members(const QString& name) { return "panelMC.member_list." + name; }

    void foundWith(const QStringList& villagers)
    {
        found();
        enterHall();
        click(profile("btn_invite"));
        for (const QString& name : villagers) {
            type("inviteMC.txt_id", QString::number(characterId(name)));
            click("inviteMC.btn_invite");
            EXPECT_THAT(heard(), ElementsAre("invitation has been sent"));
        }
        click("inviteMC.btn_close");
    }

    void confirmed(const QString& button)
    {
        click(button);
        click("btn_confirm");
    }

    QStringList offered()
    {
        QStringList names;
        for (const char* name : {"btn_invite", "btn_management", "btn_disband", "btn_quit"})
            if (shown(profile(name)))
                names << name;
        click("panelMC.announcementBtn");
        if (shown("panelMC.announcement.btn_save") && at("panelMC.announcement.txt").textSettings().input)
            names << "btn_save";
        click("panelMC.memberListBtn");
        for (const char* name : {"btn_kick", "btn_promote", "btn_promoteElder"})
            if (shown(members(name)))
                names << name;
        return names;
    }
};

TEST_F(CrewHallScreen, EachRoleIsOfferedItsOwn)
{
    join(1);
    const struct {
        int master, elder;
        const char* buttons;
    } roles[]{{characterId("Barrow"), 0, "btn_quit"},
              {characterId("Barrow"), 1, "btn_invite btn_management btn_disband btn_save btn_kick"},
              {1, 0, "btn_invite btn_management btn_disband btn_save btn_kick btn_promote btn_promoteElder"}};
    for (const auto& [master, elder, buttons] : roles) {
        server.setShared(crewKey(), Value::record({{"master", master}, {"elder", elder}}));
        enterHall(); // from the harbour, which still knows the last role
        EXPECT_EQ(text(profile("txt_elder")), elder ? "[1] Heron" : "-");
        EXPECT_EQ(offered().join(' '), buttons);
        click("panelMC.btn_close");
    }
}

TEST_F(CrewHallScreen, DonatedTokensBuyRoomAndANewName)
{
    foundWith({});
    const int tokens = Character.account_tokens;
    const auto donate = [&] {
        click(profile("btn_donateToken"));
        type("txt_amount", "3800");
        click("btn_donate");
    };
    server.answer("/crew/player/donate/*", Value::record());
    donate();
    EXPECT_THAT(heard(), testing::IsEmpty()) << "an answer without a balance is no donation";
    server.restoreAll();
    donate();
    EXPECT_THAT(heard(), ElementsAre("Tokens has been donated!"));
    EXPECT_EQ(Character.account_tokens, tokens - 3800);

    click(profile("btn_management"));
    click("btn_increase");
    EXPECT_EQ(text("increaseMC.txt_new_cap") + " " + text("increaseMC.txt_price"), "30 300");
    click("increaseMC.btn_buy");
    EXPECT_THAT(heard(), ElementsAre("You've successfully upgraded max member to 30"));

    server.loseReply("/crew/upgrade/max-members");
    for (const QString& button : {profile("btn_management"), QString("btn_increase"), QString("increaseMC.btn_buy")})
        click(button);
    EXPECT_THAT(heard(), ElementsAre("The connection broke. What you own is as it was."));
    EXPECT_EQ(text(profile("txt_members")) + ' ' + text(profile("txt_token")), "1/40 3100");
    server.restoreAll();
    click("increaseMC.btn_buy");
    EXPECT_THAT(heard(), ElementsAre("Your crew is as large as it can be."));
    server.loseReply("/crew/player/crew");
    click("increaseMC.btn_buy");
    EXPECT_THAT(heard(), ElementsAre("Your crew is as large as it can be."));
    EXPECT_FALSE(shown("increaseMC")) << "it may ask for an old price";
    server.restoreAll();
    click("btn_close");

    click(profile("btn_management"));
    click("btn_rename");
    type("renameMC.txt_name", "Dry Socks");
    confirmed("renameMC.btn_confirm");
    EXPECT_THAT(heard(), ElementsAre("Crew Name Successfully Renamed!"));
    click("panelMC.btn_close");
    EXPECT_EQ(status("txt_crew") + ", " + status("txt_members") + ", " + status("txt_crew_token"),
              "Dry Socks, 1 / 40, 100");
}

TEST_F(CrewHallScreen, ApplicantsAreAcceptedAndRejected)
{
    foundWith({});
    Value applicants = Value::list();
    for (const char* name : {"Errata", "Sepia", "Docket", "Margin", "Wafer", "Rubric", "Cipher", "Caret", "Epistle"})
        applicants.push(characterId(name));
    server.setShared(crewKey(), Value::record({{"requests", applicants}}));
    click(profile("btn_invite"));
    click("inviteMC.btn_requests");
    EXPECT_EQ(text("requestsMC.txt_page"), "1/2");
    for (const char* button : {"requestsMC.btn_accept", "requestsMC.btn_reject"}) {
        click(button);
        EXPECT_THAT(heard(), ElementsAre("Please select a member"));
        click("requestsMC.request_1");
        click(button);
        EXPECT_THAT(heard(), ElementsAre(testing::StartsWith("Member ")));
    }
    EXPECT_EQ(text("requestsMC.request_1.txt_name"), "Margin");
    click("requestsMC.btn_rejectAll");
    EXPECT_THAT(heard(), ElementsAre("All Member rejected"));
    EXPECT_FALSE(shown("requestsMC.request_0"));
    click("requestsMC.btn_close");
    EXPECT_EQ(text(profile("txt_members")), "2/20");
}

TEST_F(CrewHallScreen, ARequestThatHasLapsedGoesFromTheList)
{
    foundWith({});
    const auto keepRequests = [this](const Value& applicants) {
        server.setShared(crewKey(), Value::record({{"requests", applicants}}));
    };
    keepRequests({characterId("Errata"), characterId("Sepia")});
    for (const QString& button :
         {profile("btn_invite"), QString("inviteMC.btn_requests"), QString("requestsMC.request_0")})
        click(button);
    keepRequests(Value::list({characterId("Sepia")}));
    click("requestsMC.btn_accept");
    EXPECT_THAT(heard(), ElementsAre("Error: That request is no longer open."));
    EXPECT_EQ(text("requestsMC.request_0.txt_name"), "Sepia");
}

TEST_F(CrewHallScreen, MembersAreKickedAndPromotedAndTheLogTellsOfIt)
{
    foundWith({"Errata", "Sepia", "Docket"});
    click("panelMC.announcementBtn");
    type("panelMC.announcement.txt", "<b>Row</b>");
    click("panelMC.announcement.btn_save");
    EXPECT_EQ(text("panelMC.announcement.txt"), "<b>Row</b>");
    click("panelMC.memberListBtn");
    click(members("member_1"));
    server.answer("/crew/player/kick/*", "<html>Bad Gateway</html>", 502);
    confirmed(members("btn_kick"));
    EXPECT_THAT(heard(), testing::UnorderedElementsAre("Announcement has been updated!", HasSubstr("What you own")));
    server.restoreAll();
    confirmed(members("btn_kick"));
    click(members("btn_promoteElder"));
    EXPECT_THAT(heard(),
                testing::UnorderedElementsAre("Member has been kicked", "Please select a member to promote to elder"));
    click(members("member_1"));
    confirmed(members("btn_promoteElder"));
    EXPECT_THAT(heard(), ElementsAre("Member has been promoted to Crew Elder"));

    enterHall();
    EXPECT_THAT(text(profile("txt_elder")).toStdString(), HasSubstr("Sepia"));
    click("panelMC.logBtn");
    EXPECT_THAT(text("panelMC.history.txt").simplified().toStdString(),
                testing::ContainsRegex("Sepia was made elder.*Errata was removed.*founded"));
    click("panelMC.memberListBtn");
    click(members("member_2"));
    confirmed(members("btn_promote"));
    EXPECT_THAT(heard(), ElementsAre("Member has been promoted to Crew Master"));
    EXPECT_EQ(server.shared(crewKey())["master"], characterId("Docket"));
    EXPECT_TRUE(canClick("btnCrew"));
}

TEST_F(CrewHallScreen, AnAnnouncementWaitsInItsFieldUntilItIsSaved)
{
    foundWith({});
    click("panelMC.announcementBtn");
    type("panelMC.announcement.txt", "All hands at nine.");
    click("panelMC.memberListBtn");
    click("panelMC.announcementBtn");
    EXPECT_EQ(text("panelMC.announcement.txt"), "All hands at nine.");
    bool isClosed = false;
    main().runtime.closeWindow = [&] { isClosed = !main().runtime.staysOpen(); };
    main().runtime.closeWindow();
    EXPECT_FALSE(isClosed);
    click("btn_confirm");
    EXPECT_TRUE(isClosed);
    click("panelMC.btn_close");
    EXPECT_EQ(text("txtMc.txt"), "Leave without saving the announcement?");
    click("btn_confirm");
    EXPECT_TRUE(canClick("panelMC.btn_CrewHall"));
}

TEST_F(CrewHallScreen, ALongHistoryIsScrolled)
{
    foundWith({});
    server.answer("/crew/history", Value::record({{"histories", QString("<br />An entry").repeated(17)}}));
    click("panelMC.logBtn");
    const auto top = [this] { return at("panelMC.history.txt").toStage({}).y(); };
    const double first = top();
    click("panelMC.history.btn_next");
    EXPECT_LT(top(), first - 100);
    EXPECT_GT(top(), first - 300) << "thirteen lines are in view, so few are left to scroll to";
    click("panelMC.history.btn_prev");
    EXPECT_EQ(top(), first);
}

TEST_F(CrewHallScreen, WhoeverHasComeToLeadReadsThatBeforeTheCrewEndsWithThem)
{
    foundWith({"Errata"});
    const auto lead = [this](const char* name) {
        server.setShared(crewKey(), Value::record({{"master", characterId(name)}}));
    };
    for (const bool canLookAgain : {true, false}) {
        lead("Errata");
        click(profile("btn_disband"));
        EXPECT_EQ(text("txt_title"), "Type QUIT to Confirm");
        lead("Heron");
        type("txt_word", "QUIT");
        if (!canLookAgain)
            server.loseReply("/crew/player/crew");
        confirmed("btn_confirm");
        EXPECT_THAT(heard(), ElementsAre("Error: Damp Socks would end with your leaving now."));
        ASSERT_EQ(bool(screen("CrewQuit")), canLookAgain);
        if (canLookAgain) {
            EXPECT_EQ(text("txt_title"), "Type DISBAND to Confirm");
            click("btn_close");
        }
    }
}

TEST_F(CrewHallScreen, DisbandingTakesTheWordAndAnAnswer)
{
    foundWith({});
    click(profile("btn_disband"));
    for (const char* word : {"QUIT", "disband"}) {
        type("txt_word", word);
        click("btn_confirm");
        EXPECT_THAT(heard(), ElementsAre("Wrong confirmation text"));
    }
    type("txt_word", "DISBAND");
    server.answer("/crew/player/quit", "<html>Bad Gateway</html>", 502);
    confirmed("btn_confirm");
    EXPECT_THAT(heard(), ElementsAre("The connection broke. What you own is as it was."));
    server.restoreAll();
    confirmed("btn_confirm");
    knock();
    EXPECT_TRUE(screen("CrewCreate"));
}

TEST_F(CrewHallScreen, OutlastsTheHarbourOfWhoeverIsKickedAndLeadsToTheVillage)
{
    join(1);
    enterHall();
    server.setCharacter(Value::record({{"crew", nullptr}}));
    wait(10'500);
    EXPECT_THAT(heard(), ElementsAre("You are not in a crew."));
    EXPECT_FALSE(screen("CrewVillage"));
    click("panelMC.memberListBtn");
    EXPECT_THAT(heard(), ElementsAre("Error: You have left. Please come in again from the village."));
    click("panelMC.btn_close");
    EXPECT_TRUE(canClick("btnCrew"));
}

} // namespace
