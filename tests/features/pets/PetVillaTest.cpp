#include "PetKeeper.h"

using testing::ElementsAre;

namespace {

class Villa : public PetKeeper {
protected:
    void train(int card) { click(QString("petMC_%1.trainMC.btn_train").arg(card)); }
    QString look(int room) { return at("roomMC_" + QString::number(room)).currentLabel(); }
};

TEST_F(Villa, APetTrainsIsLetOffEarlyAndLeavesALevelHigher)
{
    visit("Panels.PetVilla");
    EXPECT_THAT(listed("petMC_", "nameTxt"), ElementsAre("Blot", "Maple", "Owl", "Sock"));
    train(1);
    wait(1000);
    EXPECT_EQ(text("roomMC_0.timerTxt"), "05:59:59");
    tap({"roomMC_0.btn_action", "btn_confirm"});
    expectMoney(startGold - 3750, startTokens - 30);
    EXPECT_EQ(text("txt_gold"), QString::number(startGold - 3750));

    click("roomMC_0.btn_action");
    EXPECT_EQ(text("completeMC.levelTxt"), "16");
    click("completeMC.btn_ok");
    EXPECT_EQ(text("petMC_1.levelTxt"), "16");
    EXPECT_EQ(look(0), "waiting");
}

TEST_F(Villa, EachRoomCountsDownByItselfAndACancelledCountdownStops)
{
    visit("Panels.PetVilla");
    train(1);
    server.setTime(server.time().addSecs(6 * 3600 - 3));
    train(0);
    wait(4000);
    EXPECT_EQ(look(0), "done");
    EXPECT_EQ(text("roomMC_1.timerTxt"), "11:59:56");

    tap({"roomMC_1.btn_cancel", "btn_confirm", "roomMC_0.btn_cancel", "btn_confirm"});
    train(2);
    wait(5000);
    EXPECT_EQ(text("roomMC_0.timerTxt"), "13:59:55");
}

TEST_F(Villa, APetThatHasReachedItsMasterStaysInItsRoom)
{
    visit("Panels.PetVilla");
    train(1);
    click("btn_close");
    server.setCharacter(Value::record({{"pets", Value::list({pet(Maple, "Maple", "pet_05", 40, 0)})}}));
    server.setTime(server.time().addDays(1));
    open("Panels.PetVilla");
    EXPECT_EQ(text("roomMC_0.nameTxt"), "Maple");
    EXPECT_EQ(text("txt_page"), "1/0");
    click("btn_hide");
    EXPECT_EQ(text("petMC_0.capTxt"), "Max. Reached");

    click("roomMC_0.btn_action");
    EXPECT_EQ(text("completeMC.levelTxt"), "40");
    EXPECT_EQ(server.character()["pets"][0]["pet_level"].toInt(), 40);
    tap({"completeMC.btn_ok", "emptyMC_1.btn_buy"});
    EXPECT_TRUE(screen("Panels.PetShop"));
    EXPECT_FALSE(screen("Panels.PetVilla"));
}

TEST_F(Villa, ASkipWhoseReplyIsLostShowsAllTheSame)
{
    visit("Panels.PetVilla");
    train(1);
    server.loseReply("PetService.skipTraining");
    tap({"roomMC_0.btn_action", "btn_confirm"});
    wait(1000);
    EXPECT_EQ(look(0), "done");
    expectMoney(startGold - 3750, startTokens - 30);
}

TEST_F(Villa, RoomsAreUnlockedForTokensOrKunai)
{
    server.setAccount(Value::record({{"premium", false}}));
    server.grant({"material_1002:300"});
    visit("Panels.PetVilla");
    tap({"roomMC_3.btn_action", "unlockMC.btn_kunai", "unlockMC.btn_token"});
    EXPECT_EQ(look(2), "waiting");
    EXPECT_EQ(look(3), "shut");
    EXPECT_EQ(Character.getMaterialAmount("material_1002"), 0);
    expectMoney(startGold, startTokens - 400);
}

} // namespace
