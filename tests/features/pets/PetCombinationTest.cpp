/*
 * Combines two pets and checks the choice, the price, the outcome and the boost that can be
 * bought. A pet is picked in steps: open the list for one side, tap a frame, confirm. The frames
 * are numbered by place in the list and not by pet id. Price and boost are left to the local
 * server, while combineOwlAndBlot() sets the reply beforehand, since success must not hang on
 * chance.
 */
#include "PetKeeper.h"
#include "app/kit/ToolTip.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

class Combination : public PetKeeper {
protected:
    void tapFrame(int place) { click(frames + QString::number(place)); }
    void confirmPick() { click("panelMC.popupSelectPet.btnConfirm"); }
    void choose(int side, int place)
    {
        click("panelMC.btn_change_icon" + QString::number(side));
        tapFrame(place);
        confirmPick();
    }
    void combineOwlAndBlot(const Value& reply)
    {
        server.answer("PetCombination.combinePet", reply);
        choose(0, 0);
        choose(1, 1);
        tap({"panelMC.combine_btn_mc", "btn_confirm"});
    }

    const QString frames = "panelMC.popupSelectPet.pet_selectInnerFrame";
};

TEST_F(Combination, OnlyTwoDifferentMaturePetsCanBeChosen)
{
    visit("PetCombination");
    // Place 2 is Sock, who at level 29 is too young. The tap is refused, so the confirmation that
    // follows finds no pet and brings the second message.
    choose(0, 2);
    EXPECT_THAT(listed(frames, "pet_name"), ElementsAre("Owl", "Blot", "Sock", "Maple"));
    EXPECT_THAT(told(), Contains("Pet is not mature enough"));
    EXPECT_THAT(told(), Contains("Please select a pet"));
    tapFrame(0);
    confirmPick();
    EXPECT_EQ(text("panelMC.txt_required_gold"), "2800");
    EXPECT_FALSE(shown("panelMC.combine_btn_mc"));

    // Place 0 is Owl again, who already stands on the other side.
    choose(1, 0);
    EXPECT_THAT(told(), Contains("Cannot select same pet to combine"));
    EXPECT_EQ(text(frames + "0.pet_selected"), "Selected");
    tapFrame(1);
    confirmPick();
    tap({"panelMC.combine_btn_mc", "btn_confirm"});
    // Owl alone asked for 2800, and with Blot the price rises to 3300.
    expectMoney(startGold - 3300, startTokens);
}

TEST_F(Combination, OnlyASuccessTakesThePetFromThePlayersSide)
{
    // Blot has to be at the player's side for this, as he is one of the two that a success uses
    // up.
    server.setCharacter(Value::record({{"pet", int(Blot)}}));
    visit("PetCombination");
    combineOwlAndBlot(Value::record({{"status", 1}, {"success", false}}));
    EXPECT_EQ(text("panelMC.popupCombineFailed.failTxt_1"), "-50 MP");
    EXPECT_EQ(Character.character_pet_id, Blot);
    click("panelMC.popupCombineFailed.btnOk");
    // Closing the failure clears both sides, so the next attempt has to choose its pets anew.
    EXPECT_EQ(text("panelMC.txt_required_gold"), "0");

    combineOwlAndBlot(Value::record({{"status", 1}, {"success", true}, {"pets", "pet_06"}}));
    EXPECT_TRUE(shown("panelMC.popupCombineSuccess"));
    EXPECT_EQ(Character.character_pet_id, 0);
}

TEST_F(Combination, ANameIsNoMarkUp)
{
    server.setCharacter(Value::record({{"pets", Value::list({pet(Blot, "<b>Blot", "pet_01", 30, 100)})}}));
    visit("PetCombination");
    choose(0, 0);
    // The tooltip must show the tag as plain letters, not take it for formatting.
    hover("panelMC.iconMc_0");
    EXPECT_EQ(main().tooltip().clip["label_txt"].text(), "<b>Blot\n\nLevel 30\n\nMP 100");
}

TEST_F(Combination, ABoostCountsDownAndOutlastsALookAtTheRanks)
{
    visit("PetCombination");
    tap({"panelMC.successUpBtn", "btn_confirm"});
    expectMoney(startGold, startTokens - 500);
    wait(10'000);
    EXPECT_EQ(text("panelMC.timeTxt"), "0:2:59");

    // The ranks take the place of this screen, so the one that comes back has to learn of the
    // running boost again.
    click("panelMC.reward_list_btn");
    EXPECT_FALSE(screen("PetCombination"));
    click("panelMC.btnClose");
    EXPECT_EQ(text("panelMC.timeTxt"), "0:3:0");
    EXPECT_FALSE(shown("panelMC.successUpBtn"));
}

} // namespace
