// Getting a crew, the harbour, and what opens over it.
#include "features/crew/CrewTest.h"

namespace {

using CrewHarbour = CrewTest;

TEST_F(CrewHarbour, FoundingTakesANameAndItsPriceOnce)
{
    enterVillage();
    const int tokens = Character.account_tokens;
    knock();
    for (const auto& [name, sentence] :
         {std::pair("", "Crew name should not be empty!"), {"Driftwood", "That name is taken."}}) {
        type("panelMC.txt_name", name);
        click("panelMC.btn_create");
        click("btn_confirm");
        EXPECT_THAT(heard(), ElementsAre(sentence));
    }
    type("panelMC.txt_name", "Damp Socks");
    click("panelMC.btn_create");
    click("btn_confirm");
    EXPECT_FALSE(screen("CrewCreate"));
    EXPECT_EQ(status("txt_crew") + ", " + status("txt_members") + ", " + status("txt_stamina"),
              "Damp Socks, 1 / 20, 100/100");
    EXPECT_EQ(Character.account_tokens, tokens - 1000);
    EXPECT_EQ(tokensOnServer(), tokens - 1000);
}

TEST_F(CrewHarbour, AServerMayCountAsItLikes)
{
    server.rewrite("/crew/player/crew", [](const server::Request&, const QByteArray& body) {
        return QByteArray(body).replace("\"kushi_dango\":0", "\"kushi_dango\":-2147483648");
    });
    found();
    EXPECT_EQ(status("txt_recovery"), "+-21474836450/30 min");
    EXPECT_FALSE(takeErrors().isEmpty()) << "no house has that level";
}

TEST_F(CrewHarbour, ACrewIsSearchedByItsIdInTheListAndThenAtTheService)
{
    enterVillage();
    knock();
    click("panelMC.btn_request");
    click("listMC.btn_send");
    EXPECT_THAT(heard(), ElementsAre("Please select a crew first!"));
    const struct {
        const char *typed, *first, *page, *sentence;
    } cases[]{{"-3", "The High Tide", "1/2", "Please enter a valid crew ID"},
              {" 007x", "Bilge Choir", "1/1", nullptr},
              {"10", "No Vacancies", "1/1", nullptr},
              {"99", "The High Tide", "1/2", "Crew not found. Please check the ID and try again."}};
    for (const auto& [typed, first, page, sentence] : cases) {
        type("listMC.txt_search", typed);
        click("listMC.btn_search");
        EXPECT_EQ(heard(), sentence ? std::vector<std::string>{sentence} : std::vector<std::string>{}) << typed;
        EXPECT_EQ(text("listMC.crew_0.txt_name"), first);
        EXPECT_EQ(text("listMC.txt_page"), page);
    }
    EXPECT_EQ(server.calls("/crew/request/available/*").size(), 2u);
}

TEST_F(CrewHarbour, ACrewThatHasGoneIsAskedOnce)
{
    enterVillage();
    knock();
    click("panelMC.btn_request");
    click("listMC.crew_0");
    server.refuse("/crew/player/request/*", "There is no such crew.", 406);
    server.answer("/crew/request/available", Value::record({{"crews", Value::list()}}));
    click("listMC.btn_send");
    EXPECT_THAT(heard(), ElementsAre("Error: There is no such crew."));
    click("listMC.btn_send");
    EXPECT_THAT(heard(), ElementsAre("Please select a crew first!"));
}

TEST_F(CrewHarbour, AFailedPollIsToldAndTheNextOneComes)
{
    join(8);
    click("panelMC.teahouseBtn");
    EXPECT_FALSE(screen("CrewUpgrade")) << "only the master and the elder build";
    EXPECT_EQ(status("clock.txt_day"), "22");
    EXPECT_EQ(at("panelMC.clanStatusMc.timer_StaRecover").currentFrame(), 30);

    server.setTime(march(11).addSecs(60));
    wait(20'000);
    EXPECT_EQ(status("txt_phase") + " " + status("clock.txt_minute"), "Phase 1 59");
    EXPECT_EQ(at("panelMC.clanStatusMc.timer_StaRecover").currentFrame(), 1);

    for (const auto fail : {&LocalServer::breakConnection, &LocalServer::fault}) {
        (server.*fail)("/crew/player/stamina");
        wait(10'000);
        EXPECT_THAT(heard(), ElementsAre("Unable to get stamina data"));
        server.restoreAll();
    }
    setStamina(40);
    wait(10'000);
    EXPECT_EQ(status("txt_stamina"), "40/100");
}

TEST_F(CrewHarbour, AMemberWhoWasKickedIsOutWithTheNextPoll)
{
    join(8);
    server.setCharacter(Value::record({{"crew", nullptr}}));
    wait(10'000);
    EXPECT_THAT(heard(), ElementsAre("You are not in a crew."));
    knock();
    EXPECT_TRUE(screen("CrewCreate"));
}

TEST_F(CrewHarbour, ComingBackFromTheShopLeavesOneHarbour)
{
    found();
    click("panelMC.btn_CrewShop");
    click("currencyType.getMore");
    wait(11'000);
    EXPECT_THAT(heard(), IsEmpty());
    click("panelMC.btn_return");
    EXPECT_TRUE(canClick("btnCrew"));
}

TEST_F(CrewHarbour, ABuildingGrowsForGoldAndLastForTokens)
{
    found();
    click("panelMC.KushiDangoBtn");
    click("btn_upgrade");
    EXPECT_THAT(heard(), ElementsAre("Your crew doesn't have enough gold."));
    click("btn_close");

    server.setShared(crewKey(), Value::record({{"golds", 2'000'000}, {"tokens", 2000}}));
    for (const auto& [cost, price] : {std::pair("goldMC", "500000"), {"goldMC", "1500000"}, {"tokenMC", "2000"}}) {
        click("panelMC.KushiDangoBtn");
        EXPECT_NE(shown("goldMC"), shown("tokenMC"));
        EXPECT_TRUE(shown(cost));
        EXPECT_EQ(at(cost)["txt_cost"].text(), price);
        click("btn_upgrade");
    }
    EXPECT_EQ(status("txt_recovery") + " " + status("txt_crew_gold"), "+60/30 min 0");
    click("panelMC.KushiDangoBtn");
    EXPECT_EQ(text("txt_next_level"), "Next Level 3");
    EXPECT_FALSE(shown("btn_upgrade") || shown("goldMC") || shown("tokenMC"));
}

TEST_F(CrewHarbour, NoFurtherLevelIsOfferedBeforeTheRecordHasCome)
{
    found();
    server.setShared(crewKey(), Value::record({{"golds", 2'000'000}}));
    click("panelMC.teahouseBtn");
    server.silent("/crew/player/crew");
    click("btn_upgrade");
    EXPECT_FALSE(canClick("panelMC.teahouseBtn"));
    server.releaseHeldCalls();
    server.restoreAll();
    settle();
    click("panelMC.teahouseBtn");
    EXPECT_EQ(text("goldMC.txt_cost"), "1500000");
}

TEST_F(CrewHarbour, WhatAnotherHasBuiltMeanwhileIsNotPaidForAgain)
{
    found();
    server.setShared(crewKey(), Value::record({{"golds", 2'000'000}}));
    for (const int level : {1, 2}) {
        click("panelMC.teahouseBtn");
        const Value built = server.shared(crewKey())["buildings"].copy().set("tea_house", level);
        server.setShared(crewKey(), Value::record({{"buildings", built}}));
        if (level == 2)
            server.loseReply("/crew/player/crew");
        click("btn_upgrade");
        EXPECT_THAT(heard(), ElementsAre("Somebody else has raised this building meanwhile."));
        EXPECT_FALSE(screen("CrewUpgrade"));
    }
    EXPECT_EQ(status("txt_crew_gold"), "2000000");
}

TEST_F(CrewHarbour, NobodyPaysTokensWhoWasAskedForARoll)
{
    server.grant({"material_941"});
    found();
    setStamina(0);
    const int tokens = Character.account_tokens;
    click("panelMC.clanStatusMc.btn_buystamina");
    server.silent("/crew/player/stamina/refill");
    click("btn_restore");
    click("btn_confirm");
    click("btn_restore"); // the answer to the first comes while this question stands
    server.restoreAll();
    server.releaseHeldCalls();
    settle();
    click("btn_confirm");
    EXPECT_TRUE(text("txtMc.txt").contains("with 10 Tokens?"));
    EXPECT_EQ(tokensOnServer(), tokens);
}

TEST_F(CrewHarbour, StaminaIsRestoredByRollThenByTokensAndRaisedTo200)
{
    server.grant({"material_941"});
    found();
    setStamina(0);
    const int tokens = Character.account_tokens;
    click("panelMC.clanStatusMc.btn_buystamina");
    for (const char* sentence : {"+50 stamina refilled using 1 Golden Stamina Roll",
                                 "+50 stamina refilled using 10 tokens", "Stamina is full"}) {
        click("btn_restore");
        click("btn_confirm");
        EXPECT_THAT(heard(), ElementsAre(sentence));
    }
    click("btn_upgrade");
    click("btn_confirm");
    server.loseReply("/crew/player/stamina/upgrade-max");
    click("btn_upgrade");
    click("btn_confirm");
    EXPECT_THAT(heard(), ElementsAre("The connection broke. Since then: 500 tokens less."));
    EXPECT_FALSE(shown("btn_upgrade"));
    EXPECT_EQ(status("txt_stamina") + " " + status("txt_rolls"), "200/200 0");
    EXPECT_EQ(status("txt_token").toInt(), tokens - 1010);
    EXPECT_EQ(tokensOnServer(), tokens - 1010);
}

TEST_F(CrewHarbour, ThePoolIsShownBesideItsBase)
{
    found();
    server.setShared("crew-war", Value::record({{"pool", 77}}));
    click("panelMC.clanStatusMc.btn_reward");
    EXPECT_EQ(text("txt_total"), "Total Token Pool: 77 + 10000");
    EXPECT_EQ(text("rank_5.txt_token") + ", " + text("rank_5.txt_merit"), "4% of token pool, 1.000 Merit");
    click("btn_next");
    EXPECT_TRUE(at("IconMc_3.rewardIcon.iconHolder").childCount() > 0);
    server.breakConnection("/crew/season/pool");
    click("btn_prev");
    EXPECT_EQ(text("txt_total"), "Total Token Pool: 0 + 10000");
}

class SteppingStones : public CrewTest {
protected:
    void begin()
    {
        click("panelMC.miniGameBtn");
        click("btn_claim");
        wait(600);
        click("popupTutorial.btn_go");
    }

    // The stones in the order in which they light up.
    std::vector<Clip> watch(int stage)
    {
        std::vector<Clip> lit;
        for (int frame = 0; frame < 120; ++frame) {
            wait(25);
            for (const Clip& stone : at("grid" + QString::number(stage)).children())
                if (stone.currentLabel() == "show" && std::ranges::count(lit, stone) == 0)
                    lit.push_back(stone);
        }
        return lit;
    }

    void win()
    {
        for (int stage = 1; const size_t steps : {3, 4, 6}) {
            const std::vector<Clip> lit = watch(stage);
            ASSERT_EQ(lit.size(), steps);
            for (const Clip& stone : lit) {
                click(stone);
                click(lit.front()); // one that has been trodden costs nothing
            }
            EXPECT_EQ(at("heartShop.heartBar").currentFrame(), 1);
            wait(600);
            if (stage++ < 3)
                click("popupWin.btn_ok");
        }
    }

    int seconds() { return text("timeShop.txt_time").chopped(1).toInt(); }
};

TEST_F(SteppingStones, ThreeStagesWinTheReward)
{
    found();
    begin();
    win();
    EXPECT_FALSE(screen("CrewMiniGame"));
    EXPECT_EQ(server.character()["inventory"]["material_942"], 1);
    EXPECT_EQ(status("txt_rolls") + " " + text("panelMC.miniGameBtn.txt"), "1 Mini Game: x2");
}

TEST_F(SteppingStones, AWinThatNeverArrivedIsToldAgain)
{
    found();
    begin();
    server.breakConnection("/crew/player/minigame/finish");
    server.silent("SystemLogin.getAllCharacters");
    win();
    server.restoreAll();
    server.releaseHeldCalls();
    settle();
    EXPECT_FALSE(screen("CrewMiniGame"));
    EXPECT_EQ(server.character()["inventory"]["material_942"], 1);
}

TEST_F(SteppingStones, TimeAndHeartsAreBoughtUntilTheLastHeartIsLost)
{
    found();
    const int tokens = Character.account_tokens;
    begin();
    wait(200);
    click("timeShop.btn_buy");
    click("heartShop.btn_buy");
    EXPECT_THAT(heard(), ElementsAre("Please wait the game start", "Heart is full"));

    const Clip wrong = watch(1).at(1);
    const int before = seconds();
    click("timeShop.btn_buy");
    wait(2000);
    EXPECT_EQ(seconds(), before + 8);
    click(wrong);
    server.loseReply("/crew/player/minigame/buy/*");
    click("heartShop.btn_buy");
    EXPECT_THAT(heard(), ElementsAre("The connection broke. Since then: 10 tokens less."));
    EXPECT_EQ(at("heartShop.heartBar").currentFrame(), 1) << "it was paid for all the same";
    EXPECT_EQ(text("txt_token").toInt(), tokens - 15);
    for (int tap = 0; tap < 3; ++tap)
        click(wrong);
    wait(300);
    EXPECT_EQ(server.calls("/crew/player/minigame/finish").at(0)["r"], 0);
    click("popupLose.btn_ok");
    EXPECT_EQ(text("panelMC.miniGameBtn.txt"), "Mini Game: x2");
    EXPECT_EQ(tokensOnServer(), tokens - 15);
}

TEST_F(SteppingStones, ALostStartCostsNoPlayAndTimeRunsOut)
{
    found();
    server.loseReply("/crew/player/minigame/start");
    begin();
    EXPECT_THAT(heard(), ElementsAre("The connection broke. What you own is as it was."));
    server.silent("/crew/player/minigame/start");
    click("popupTutorial.btn_go");
    EXPECT_FALSE(canClick("popupTutorial.btn_go") || canClick("popupTutorial.btn_close"));
    server.releaseHeldCalls();
    wait(48'000);
    click("popupLose.btn_ok");
    EXPECT_EQ(text("panelMC.miniGameBtn.txt"), "Mini Game: x2");
}

} // namespace
