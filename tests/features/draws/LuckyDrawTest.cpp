#include "support/GameTest.h"

namespace {

class Draw : public GameTest {
protected:
    void visit(const QString& name)
    {
        enterVillage();
        open(name);
    }
    void push(const QString& button) { click("panelMC." + button); }
    bool showsPrizes() { return bool(screen("GetReward")); }
    void waitUntilFrame(int frame)
    {
        for (int step = 0; step < 100 && at("panelMC.machineMC").currentFrame() != frame; ++step)
            wait(25);
    }
    void expectInStep(const QString& coin)
    {
        EXPECT_EQ(Character.account_tokens, server.account()["tokens"].toInt());
        EXPECT_EQ(Character.gold(), server.character()["gold"].toInt64());
        EXPECT_EQ(Character.getMaterialAmount(coin), server.character()["inventory"][coin].toInt());
    }
};

struct Stall {
    const char *screen, *service, *coin;
    std::vector<std::tuple<const char*, int, int>> buttons; // with their draws, and their price in tokens
};
void PrintTo(const Stall& stall, std::ostream* out)
{
    *out << stall.screen;
}
const decltype(Stall::buttons) seasonButtons{
    {"ticketBtn_1", 1, 0}, {"ticketBtn_3", 3, 0}, {"tokenBtn_1", 1, 20}, {"tokenBtn_3", 3, 50}, {"tokenBtn_2", 6, 100}};

class EveryDraw : public Draw, public testing::WithParamInterface<Stall> {};

TEST_P(EveryDraw, ChargesWhatItsButtonsSayOnBothSides)
{
    const Stall& stall = GetParam();
    server.grant({QString(stall.coin) + ":4"});
    visit(stall.screen);
    const bool hasMachine = bool(find("panelMC.btnSkip"));
    if (hasMachine)
        push("btnSkip");
    for (const auto& [button, draws, tokens] : stall.buttons) {
        SCOPED_TRACE(button);
        const int spent = server.character()["tokens_spent"].toInt();
        EXPECT_EQ(text(QString("panelMC.%1.txt").arg(button)).toInt(), tokens ? tokens : draws);
        push(button);
        wait(500);
        click(hasMachine ? "btn_confirm" : "panelMC.popUpGetReward.panelMC.btnOk");
        EXPECT_EQ(server.calls(QString(stall.service) + ".getGachaRewards").back()[3], draws);
        EXPECT_EQ(server.character()["tokens_spent"].toInt() - spent, tokens);
        expectInStep(stall.coin);
        EXPECT_EQ(text("panelMC.IconTxt").toInt(), Character.getMaterialAmount(stall.coin));
        EXPECT_EQ(text("panelMC.tokenTxt").toInt(), Character.account_tokens);
    }
}

INSTANTIATE_TEST_SUITE_P(
    , EveryDraw,
    testing::Values(
        Stall{"HalloweenGacha", "HalloweenEvent2025", "material_7100006", seasonButtons},
        Stall{"SummerGacha", "SummerEvent2025", "material_2195", seasonButtons},
        Stall{"IndependenceGacha", "IndependenceEvent2025", "material_2197", seasonButtons},
        Stall{"ChristmasGacha", "ChristmasEvent2025", "material_2231", seasonButtons},
        Stall{"DailyGacha", "ChristmasEvent2021", "material_874", {{"ticketBtn_1", 1, 0}, {"ticketBtn_3", 3, 0}}},
        Stall{"DragonGacha",
              "DragonHuntEvent",
              "material_773",
              {{"ticket_1Btn", 1, 0},
               {"ticket_2Btn", 2, 0},
               {"token_1Btn", 1, 25},
               {"token_2Btn", 2, 50},
               {"token_6Btn", 6, 250}}}));

TEST_F(Draw, TheRequestWaitsForTheMachineAndASecondPressForTheReply)
{
    const QString method = "SummerEvent2025.getGachaRewards";
    visit("SummerGacha");
    push("tokenBtn_1");
    push("tokenBtn_2");
    push("btnSkip");
    waitUntilFrame(88);
    EXPECT_TRUE(server.calls(method).empty());
    wait(1000);
    ASSERT_EQ(server.calls(method).size(), 1u);
    EXPECT_EQ(server.calls(method)[0][3], 1);
    EXPECT_EQ(at("panelMC.machineMC").currentLabel(), "idle");
    click("btn_confirm");

    push("btnSkip");
    push("tokenBtn_1");
    push("btnClose");
    wait(3000);
    EXPECT_EQ(server.calls(method).size(), 1u);
}

TEST_F(Draw, WithoutACoinTheMachinePlaysAndThenTheServerRefuses)
{
    visit("SummerGacha");
    push("ticketBtn_1");
    EXPECT_EQ(at("panelMC.machineMC").currentLabel(), "draw");
    EXPECT_THAT(told(), testing::IsEmpty());
    wait(3000);
    EXPECT_EQ(told().size(), 1);
    EXPECT_EQ(at("panelMC.machineMC").currentLabel(), "idle");
    EXPECT_FALSE(showsPrizes());
}

TEST_F(Draw, AtChristmasTheMachineWaitsForTheReplyAndStaysStillAfterARefusal)
{
    visit("ChristmasGacha");
    push("ticketBtn_1");
    EXPECT_THAT(told(), testing::ElementsAre("You don't have enough Snow Coin."));
    EXPECT_EQ(at("panelMC.machineMC").currentLabel(), "idle");
    push("tokenBtn_1");
    EXPECT_EQ(server.character()["tokens_spent"], 20);
    waitUntilFrame(88);
    EXPECT_FALSE(showsPrizes());
    wait(25);
    EXPECT_TRUE(showsPrizes());
}

TEST_F(Draw, AtChristmasADoubleTapPaysOnceButALaterOneDrawsWhileTheMachinePlays)
{
    visit("ChristmasGacha");
    clickTwice("panelMC.tokenBtn_1");
    EXPECT_EQ(server.character()["tokens_spent"], 20);
    push("tokenBtn_3");
    EXPECT_EQ(server.character()["tokens_spent"], 70);
    waitUntilFrame(88);
    EXPECT_FALSE(showsPrizes());
    wait(25);
    EXPECT_TRUE(showsPrizes());
}

TEST_F(Draw, PrizesArriveAfterTheScreenHasClosedOrTheReplyWasLost)
{
    const QString method = "ChristmasEvent2021.getGachaRewards";
    visit("DailyGacha");
    push("btnSkip");
    server.loseReply(method);
    push("ticketBtn_3");
    wait(1000);
    ASSERT_TRUE(showsPrizes());
    screen("GetReward").owner()->destroy();
    expectInStep("material_874");
    EXPECT_EQ(text("panelMC.IconTxt").toInt(), Character.getMaterialAmount("material_874"));

    server.restoreAll();
    server.silent(method);
    push("ticketBtn_3");
    push("btnClose");
    server.releaseHeldCalls();
    wait(1000);
    EXPECT_EQ(server.character()["milestones"]["draw_daily"]["count"], 6);
    expectInStep("material_874");
    EXPECT_TRUE(showsPrizes());
    EXPECT_TRUE(shown("btn_EventMenu"));
}

TEST_F(Draw, WhoLeavesWhileTheMachinePlaysIsToldAllThatWasWon)
{
    visit("ChristmasGacha");
    for (const char* button : {"tokenBtn_1", "tokenBtn_3", "btnClose"}) {
        EXPECT_FALSE(showsPrizes());
        push(button);
    }
    for (const int prizes : {3, 1}) {
        EXPECT_EQ(std::ranges::count_if(at("rewardMC").children(), &Clip::isVisible), prizes);
        click("btn_confirm");
    }
    EXPECT_FALSE(showsPrizes());
}

TEST_F(Draw, AMilestoneIsClaimedOnceAndThePopupStaysOnlyAtSomeStalls)
{
    const Value twenty = Value::record({{"count", 20}, {"claimed", Value::list()}});
    server.setCharacter(
        Value::record({{"milestones", Value::record({{"draw_halloween", twenty}, {"draw_daily", twenty}})}}));
    for (const auto& [name, stays, amount] : {std::tuple{"HalloweenGacha", true, "x10"}, {"DailyGacha", false, "x5"}}) {
        SCOPED_TRACE(name);
        visit(name);
        push("historyBtn");
        EXPECT_EQ(text("panelMC.bonusMC.txt_draws"), "You've drawn 20 times !");
        EXPECT_EQ(text("panelMC.bonusMC.iconMc1.amountTxt"), amount);
        EXPECT_FALSE(shown("panelMC.bonusMC.btn_claim_3"));
        push("bonusMC.btn_claim_1");
        wait(500);
        click("btn_confirm");
        EXPECT_EQ(shown("panelMC.bonusMC"), stays);
        EXPECT_EQ(text("panelMC.IconTxt"), "10");
        if (!stays)
            push("historyBtn");
        EXPECT_TRUE(shown("panelMC.bonusMC.btn_claim_0"));
        EXPECT_FALSE(shown("panelMC.bonusMC.btn_claim_1"));
        push("bonusMC.btn_close");
        push("btnClose");
    }
    expectInStep("material_7100006");
}

TEST_F(Draw, ThePrizeListMarksWhatIsOwnedAndOpensOnItsFirstPages)
{
    const QString list = "panelMC.popupPrizeListMC.";
    server.grant({"set_10_%s"});
    visit("ChristmasGacha");
    push("prizelistBtn");
    EXPECT_EQ(text(list + "IconMc0_0.ownedTxt"), "");
    EXPECT_EQ(text(list + "IconMc0_1.ownedTxt"), "Owned");
    EXPECT_TRUE(shown(list + "IconMc0_0.btn_preview"));
    EXPECT_FALSE(shown(list + "IconMc0_1.btn_preview") || shown(list + "prevBtn_1"));
    click(list + "nextBtn_1");
    EXPECT_FALSE(shown(list + "nextBtn_1") || shown(list + "IconMc1_7"));
    EXPECT_TRUE(shown(list + "IconMc2_7"));
    click(list + "btnClose");
    push("prizelistBtn");
    EXPECT_TRUE(shown(list + "IconMc1_7"));
}

TEST_F(Draw, AHistoryIsNumberedAcrossItsPages)
{
    const Value row = Value::record(
        {{"id", 7}, {"name", "<b>Wren"}, {"obtained_at", "Noon"}, {"spin", 3}, {"currency", 1}, {"reward", "item_02"}});
    answer("SummerEvent2025.getGlobalGachaHistory",
           Value::record({{"status", 1}, {"histories", Value::list(std::vector(11, row))}}));
    visit("SummerGacha");
    push("worldBtn");
    push("historyMC.btn_next");
    const QString first = "panelMC.historyMC.history_0.";
    EXPECT_EQ(text(first + "rankTxt"), "11");
    EXPECT_EQ(text(first + "nameTxt"), "[7] <b>Wren");
    EXPECT_EQ(text(first + "detailTxt"), "Noon | Draw 3x");
    EXPECT_TRUE(shown(first + "tokenIcon") && !shown(first + "coinIcon"));
    push("historyMC.btnClose");
    push("personalBtn");
    EXPECT_EQ(text("panelMC.historyMC.titleTxt"), "Personal Prize History");
    EXPECT_EQ(text("panelMC.historyMC.pageTxt"), "1/1");
    EXPECT_FALSE(shown("panelMC.historyMC.history_0"));
}

TEST_F(Draw, TheDragonHuntsSignpostLeadsToTheHoardAndOnToTheVillage)
{
    visit("DragonHunt");
    push("resourceBtn");
    push("resourceMc.geshaponBtn");
    wait(500);
    EXPECT_FALSE(screen("DragonHunt") || shown("btn_EventMenu"));
    push("token_2Btn");
    wait(500);
    push("popUpGetReward.panelMC.btnOk");
    push("btnClose");
    EXPECT_TRUE(canClick("btn_EventMenu"));
    expectInStep("material_773");
}

TEST_F(Draw, ADragonThatRefusesGivesTheVillageBack)
{
    server.refuse("DragonHuntEvent.getGachaData", "It is asleep.");
    visit("DragonGacha");
    EXPECT_THAT(told(), testing::ElementsAre("It is asleep."));
    EXPECT_FALSE(screen("DragonGacha"));
    EXPECT_TRUE(shown("btn_EventMenu"));
}

} // namespace
