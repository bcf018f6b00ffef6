#include "Combat/BattleManager.h"
#include "Combat/Rehearsal.h"
#include "features/crew/CrewTest.h"

namespace {

class CrewWarScreen : public CrewTest {
protected:
    void sail() { click("panelMC.btn_CrewBattle"); }

    void attack()
    {
        click("btn_fight");
        click("btn_ok");
    }

    // The first castle, with its wall at 10 %.
    void holdACastle()
    {
        found();
        const Value castles = server.shared("crew-war")["castles"];
        castles[0].set("owner", CrewState.crew_data["id"]).set("wall", 10).set("guards", Value::list());
        server.setShared("crew-war", Value::record({{"castles", castles}}));
        sail();
        click("panelMC.clan_btn_0");
    }

    void loseTheCastle()
    {
        const Value castles = server.shared("crew-war")["castles"];
        castles[0].set("owner", 2);
        server.setShared("crew-war", Value::record({{"castles", castles}}));
        wait(5000);
    }

    void gatherForAFoe()
    {
        server.setTime(march(11));
        join(1);
        sail();
        click("panelMC.clan_btn_2");
        click("btn_fight");
        click("attackShowFdListBtn");
    }

    void winTheBattle()
    {
        if (rehearsal::waitForTurn(*this)) // or the companions have done it
            click("autoBtn");
        ASSERT_TRUE(rehearsal::waitUntil(*this, [&] { return bool(screen("Popups.MissionReward")); }));
        wait(2000);
    }
};

// Without paying for anything but the crew, and against guards who mend the wall while the player rests.
TEST_F(CrewWarScreen, OnePlayerAloneTakesACastle)
{
    found();
    const int merit = Character.character_merit;
    sail();
    click("panelMC.clan_btn_0");
    ASSERT_NE(text("txt_owner"), "Nobody");
    click("btn_skip");
    int attacks = 0;
    for (; attacks < 60 && text("txt_owner") != "Damp Socks"; ++attacks) {
        if (status("txt_stamina").startsWith("0/")) {
            server.setTime(server.time().addSecs(1800));
            wait(5000);
        }
        attack();
    }
    ASSERT_EQ(text("txt_owner"), "Damp Socks");
    EXPECT_GT(attacks, 4) << "it is no gift";
    EXPECT_EQ(text("txt_wall"), "100 %");
    EXPECT_GT(Character.character_merit, merit);
    EXPECT_EQ(server.character()["merit"], Character.character_merit);

    setStamina(10);
    wait(5000);
    click("btn_fight");
    EXPECT_THAT(heard(), ElementsAre("The castle has been taken over by your crew."));
    click("btn_close");
    EXPECT_THAT(text("panelMC.popupNotification.txt").toStdString(), HasSubstr("Damp Socks has taken Gull Rock"));
    click("panelMC.clan_btn_0");
    EXPECT_TRUE(screen("CrewDefence"));
}

TEST_F(CrewWarScreen, AnAttackIsSentOnceAndOnlyWithStamina)
{
    const QString start = "/crew/battle/phase2/start";
    found();
    setStamina(19);
    sail();
    click("panelMC.clan_btn_3");
    click("btn_fight");
    wait(1000);
    EXPECT_FALSE(shown("panelMC.backBtn"));
    EXPECT_THAT(server.calls(start), IsEmpty());
    wait(2000);
    EXPECT_EQ(status("txt_stamina"), "9/100");
    click("btn_ok");
    click("btn_fight");
    EXPECT_THAT(heard(), ElementsAre("Stamina is not enough"));
    EXPECT_EQ(server.calls(start).size(), 1u);

    click("btn_restore");
    click("btn_confirm");
    click("btn_close");
    click("btn_skip");
    server.silent(start);
    click("btn_fight");
    EXPECT_FALSE(canClick("btn_fight"));
    server.releaseHeldCalls();
    settle();
    click("btn_ok");
    heard();

    server.loseReply(start);
    click("btn_fight");
    EXPECT_THAT(heard(), ElementsAre(HasSubstr("Since then: ")));
    EXPECT_EQ(server.character()["merit"], Character.character_merit);
}

TEST_F(CrewWarScreen, AWallIsMendedForFreeByGourdAndForTokens)
{
    server.grant({"material_942"});
    holdACastle();
    const int tokens = Character.account_tokens;
    click("btn_recovery");
    for (const auto& [button, wall] :
         {std::pair("btn_restore", "30 %"), {"btn_useItem", "80 %"}, {"btn_token", "100 %"}}) {
        click(button);
        EXPECT_EQ(text("txt_wall"), wall);
    }
    heard();
    EXPECT_EQ(text("txt_time") + ", " + text("txt_gourd"), "30 min, Owned: x0");
    EXPECT_EQ(Character.getMaterialAmount("material_942"), 0);
    for (const char* button : {"btn_restore", "btn_useItem", "btn_token"})
        click(button);
    EXPECT_THAT(heard(), ElementsAre("The wall is whole."));
    EXPECT_EQ(status("txt_token").toInt(), tokens - 50);
    EXPECT_EQ(tokensOnServer(), tokens - 50);
}

TEST_F(CrewWarScreen, AMendedWallIsPaidForEvenIfNobodySaysSo)
{
    holdACastle();
    click("btn_recovery");
    server.refuse("/crew/battle/castles/1/recovery", "Not now.", 406);
    click("btn_token");
    EXPECT_EQ(status("txt_token").toInt(), tokensOnServer());
}

TEST_F(CrewWarScreen, ADefenderStaysOnTheWallUntilTheCastleIsLost)
{
    holdACastle();
    click("AttackerToDefBtn");
    click("btn_confirm");
    EXPECT_THAT(heard(), ElementsAre("Successfully changed your role."));
    EXPECT_FALSE(shown("AttackerToDefBtn"));
    wait(5000);
    EXPECT_EQ(text("roleTimer.txt"), "60 min");
    click("btn_refresh");
    EXPECT_EQ(text("member_0.txt_name") + " " + text("txt_count"), "[1] Heron 1 / 20");
    click("btn_close");
    click("panelMC.clan_btn_1");
    EXPECT_FALSE(shown("btn_fight"));

    loseTheCastle();
    EXPECT_TRUE(shown("btn_fight"));
}

TEST_F(CrewWarScreen, TooFrequentAListIsAskedForAgainOnlyOnce)
{
    found();
    server.refuse("/crew/battle/castles/", "Slowly.", 429);
    sail();
    wait(4000);
    EXPECT_EQ(server.calls("/crew/battle/castles/").size(), 2u);
    EXPECT_EQ(text("panelMC.name_6"), "Last Buoy");
    click("panelMC.clan_btn_6");
    EXPECT_FALSE(screen("CrewSiege"));
    click("panelMC.backBtn");
    EXPECT_TRUE(canClick("panelMC.btn_CrewHall"));
}

TEST_F(CrewWarScreen, AFoeIsBeatenWithTwoCompanionsAndCountsAtItsCastle)
{
    gatherForAFoe();
    for (const char* row : {"member_0", "member_1", "member_2"})
        click(row);
    EXPECT_THAT(heard(), ElementsAre("You can only recruit up to 2 friends"));
    click("btn_battle");
    EXPECT_EQ(Character.battle.company, (QStringList{QString("char_%1").arg(characterId("Barrow")),
                                                     QString("char_%1").arg(characterId("Peat"))}));
    winTheBattle();
    click("btn_claim");
    wait(100);

    ASSERT_TRUE(screen("CrewVillage"));
    EXPECT_EQ(status("txt_stamina"), "90/100");
    EXPECT_GT(Character.character_merit, 0);
    EXPECT_EQ(server.character()["merit"], Character.character_merit);
    sail();
    click("panelMC.clan_btn_2");
    click("Btn_Rank");
    EXPECT_EQ(text("clan_0.txt_name") + " " + text("clan_0.txt_score"), "The High Tide 1");
}

TEST_F(CrewWarScreen, AFailedFinishSaysWhy)
{
    gatherForAFoe();
    click("member_0");
    click("btn_battle");
    server.refuse("/crew/battle/phase1/finish", "That battle is over.", 400);
    winTheBattle();
    EXPECT_THAT(heard(), ElementsAre("That battle is over."));
    EXPECT_TRUE(canClick("btn_claim"));
}

TEST_F(CrewWarScreen, AWinIsReportedUntilItIsAnsweredAndCountsOnce)
{
    const QString finish = "/crew/battle/phase1/finish";
    gatherForAFoe();
    click("member_0");
    click("btn_battle");
    server.answer(finish, "<html>Bad Gateway</html>", 502);
    rehearsal::waitForTurn(*this);
    click("autoBtn");
    ASSERT_TRUE(rehearsal::waitUntil(*this, [&] { return told().contains("Reconnecting..."); }));
    for (const auto lose : {&LocalServer::fault, &LocalServer::loseReply}) {
        server.restoreAll();
        (server.*lose)(finish);
        wait(5000);
        EXPECT_FALSE(screen("Popups.MissionReward"));
    }
    server.restoreAll();
    wait(7000);
    EXPECT_TRUE(shown("txt_merit"));
    EXPECT_GE(server.calls(finish).size(), 4u); // one more where a connection that had served has proved dead
    EXPECT_EQ(server.character()["crew"]["boss_kill"], 1);
    EXPECT_EQ(server.character()["merit"], Character.character_merit);
}

TEST_F(CrewWarScreen, NobodyLeavesABattleThatIsBeginning)
{
    gatherForAFoe();
    server.silent("/crew/battle/phase1/start");
    click("btn_battle");
    EXPECT_FALSE(canClick("btn_battle") || canClick("btn_back"));
    server.releaseHeldCalls();
    settle();
    EXPECT_TRUE(main().combat);
}

TEST_F(CrewWarScreen, AViewThatStoodOpenOverMidnightIsToldSo)
{
    gatherForAFoe();
    server.setTime(march(12));
    wait(5000);
    click("btn_battle");
    EXPECT_THAT(heard(), ElementsAre("Phase 1 is over for today."));
}

TEST_F(CrewWarScreen, ALostCastleClosesItsDefence)
{
    holdACastle();
    loseTheCastle();
    click("btn_refresh");
    EXPECT_THAT(heard(), ElementsAre("This castle has been taken over"));
    EXPECT_FALSE(screen("CrewDefence"));
}

TEST_F(CrewWarScreen, NobodyFightsACrewThatTheyHaventReadOf)
{
    join(1);
    sail();
    const Value castles = server.shared("crew-war")["castles"];
    const auto isTheirs = [](const Value& castle) { return castle["owner"] != 1; };
    const int place = int(std::ranges::find_if(castles, isTheirs) - castles.begin());
    const auto fallsTo = [&](int crew) {
        castles[place].set("owner", crew);
        server.setShared("crew-war", Value::record({{"castles", castles}}));
    };
    fallsTo(2);
    wait(6000);
    click(QString("panelMC.clan_btn_%1").arg(place));
    click("btn_skip");
    const QString owner = text("txt_owner");

    fallsTo(3);
    click("btn_fight");
    EXPECT_THAT(heard(), ElementsAre("Battle failed:\nThe castle has changed hands meanwhile."));
    EXPECT_NE(text("txt_owner"), owner);

    wait(6000);
    fallsTo(2);
    rehearsal::waitUntil(*this, [&] { return text("txt_owner") == owner; });
    click("btn_fight");
    EXPECT_FALSE(shown("btn_ok"));
    EXPECT_EQ(status("txt_stamina"), "100/100");
    wait(800);
    click("btn_fight");
    EXPECT_TRUE(shown("btn_ok"));
}

TEST_F(CrewWarScreen, NobodyPaysToMendWhatAnotherHasMended)
{
    holdACastle();
    click("btn_recovery");
    const int tokens = tokensOnServer();
    const auto mendTo = [this](int wall) {
        const Value castles = server.shared("crew-war")["castles"];
        castles[0].set("wall", wall);
        server.setShared("crew-war", Value::record({{"castles", castles}}));
    };
    mendTo(60);
    click("btn_token");
    EXPECT_THAT(heard(), ElementsAre("Somebody else has mended the wall meanwhile."));
    EXPECT_EQ(text("txt_wall"), "60 %");
    mendTo(99);
    rehearsal::waitUntil(*this, [&] { return text("txt_wall") == "99 %"; });
    click("btn_token");
    EXPECT_EQ(tokensOnServer(), tokens);
    wait(800);
    click("btn_token");
    EXPECT_EQ(tokensOnServer(), tokens - 50);
}

TEST_F(CrewWarScreen, WhoeverIsTurnedOutOfTheCrewIsToldOnce)
{
    join(1);
    sail();
    server.refuse("/crew/player/stamina", "You are in no crew.", 404);
    wait(5000);
    EXPECT_THAT(heard(), ElementsAre("You are in no crew."));
    wait(10'000);
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(CrewWarScreen, ABattleThatNeverBeganCostsNoStamina)
{
    gatherForAFoe();
    server.loseReply("/crew/battle/phase1/start");
    click("btn_battle");
    EXPECT_THAT(heard(), ElementsAre("The connection broke. What you own is as it was."));
    wait(5000);
    EXPECT_EQ(status("txt_stamina"), "100/100");
    server.restoreAll();
    server.refuse("CharacterService.getInfo", "Not now.");
    click("btn_battle");
    wait(1000);
    EXPECT_THAT(heard(), Contains(HasSubstr("couldn't be loaded")));
    wait(1000);
    EXPECT_EQ(status("txt_stamina"), "100/100");
}

} // namespace
