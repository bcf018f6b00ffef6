/*
 * Tests the profile and what opens from it: element points, class change, renaming and the shop
 * for poses. Points are moved on the client and sent with setPoints when the profile closes,
 * whereas purchases go to the server at once. The tests therefore check the text on screen, the
 * client's Character and the server's record separately, and use lost replies, refusals and broken
 * connections to see that they agree again afterwards.
 */
#include "Storage/SkillLibrary.h"
#include "support/GameTest.h"

using testing::Contains;
using testing::IsEmpty;

namespace {

class ProfileTest : public GameTest {
protected:
    void openProfile(const QString& name = "Heron")
    {
        enterVillageAs(name);
        click("btn_UI_Profile");
    }

    void renameTo(const QString& name)
    {
        // The rename popup must already be open, which takes a click on the profile's own
        // btn_rename first.
        type("new_charname", name);
        click("btn_rename");
        click("btn_confirm");
    }

    void payForClass()
    {
        // In order: take the chosen class, agree to the price, and dismiss the popup that follows.
        for (const char* button : {"panelMC.btnComfirm", "showPopupConfirmMc.panel.btnOk", "showPopupMc.panel.btnOk"})
            click(button);
    }
};

TEST_F(ProfileTest, PointsShowInTheStatsAtOnceAndAreSavedOnClosing)
{
    openProfile();
    EXPECT_EQ(text("txt_free"), "4 Available Points");
    // Lightning has no points yet, so there is nothing to take away and no button for it.
    EXPECT_FALSE(shown("sub_lightning"));
    click("btn_reset");
    const int life = text("txt_hp").section(' ', 0, 0).toInt();
    click("add_earth");
    click("add_earth");
    click("sub_earth");
    // Two points added and one taken back leave one in earth, which is worth 30 life.
    EXPECT_EQ(text("txt_hp").section(' ', 0, 0).toInt(), life + 30);
    click("maxWater");
    EXPECT_EQ(text("txt_free"), "0 Available Points");
    EXPECT_FALSE(shown("add_wind"));

    click("btn_close");
    EXPECT_FALSE(screen("Panels.UI_Profile"));
    // maxWater took all that was left: 39 in water and 1 in earth make up the 40 points.
    EXPECT_EQ(server.character()["points"],
              Value::record({{"wind", 0}, {"fire", 0}, {"lightning", 0}, {"water", 39}, {"earth", 1}}));
}

TEST_F(ProfileTest, PointsThatAreRefusedOpenTheErrorScreen)
{
    server.refuse("CharacterService.setPoints", "No.");
    server.answer("Achievement.getTitle", Value::record({{"status", 1}, {"title", "Punctual"}}));
    openProfile();
    EXPECT_EQ(text("achievementTitle"), "« Punctual »");
    click("btn_close");
    EXPECT_TRUE(shown("errorTitle"));
    EXPECT_FALSE(screen("Panels.UI_Profile"));
}

TEST_F(ProfileTest, PointsThatWereMovedAreSavedOrDontCount)
{
    openProfile();
    click("maxLightning");
    click("btn_Animation_Shop");
    // The points just moved aren't saved yet. Recovering from a purchase whose reply was lost must
    // not wipe them out.
    server.loseReply("CharacterService.buyAnimation");
    click("panelMC.anim_1.btn_buy");
    click("btn_confirm");
    screen("GetReward").owner()->destroy();
    click("panelMC.btn_close");

    EXPECT_EQ(text("txt_lightning"), "4");
    click("btn_close");
    EXPECT_EQ(server.character()["points"]["lightning"], 4);

    click("btn_UI_Profile");
    click("btn_reset");
    server.breakConnection("CharacterService.setPoints");
    click("btn_close");
    EXPECT_EQ(text("errorTitle"), "Connection Error");
    EXPECT_FALSE(screen("Panels.UI_Profile"));
    server.restoreAll();
    click("btn_refresh");
    enterVillageAs("Heron");
    // The reset never reached the server, so after a new login the 4 points saved earlier hold.
    EXPECT_EQ(Character.atrrib_lightning, 4);
}

TEST_F(ProfileTest, TheClassBadgeFollowsRankLevelAndClass)
{
    enterVillage();
    // Rank 4 shows no badge even at level 80. Rank 5 shows it from level 60, or earlier with
    // skill_4000, and rank 7 shows it at 59. Being shown isn't enough to change class: at rank 5
    // and level 60 the click opens nothing.
    const struct {
        const char *rank, *level, *classId;
        bool isShown, mayChange;
    } cases[]{{"4", "80", "", false, false},
              {"5", "59", "", false, false},
              {"5", "60", "", true, false},
              {"5", "59", "skill_4000", true, true},
              {"7", "59", "", true, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << each.rank << " at " << each.level << each.classId);
        Character.character_rank = each.rank;
        Character.character_lvl = each.level;
        Character.character_class = each.classId;
        // Opened only now, after rank, level and class are set, and taken down again at the end of
        // each round so that the next case starts anew.
        open("Panels.UI_Profile");
        EXPECT_EQ(shown("classMC"), each.isShown);
        if (each.isShown)
            click("classMC.changeClassBtn");
        EXPECT_EQ(bool(screen("SpecialClassChange")), each.mayChange);
        main().removeExternalSwfPanel();
        screen("Panels.UI_Profile").owner()->destroy();
    }
}

TEST_F(ProfileTest, AFreeAccountBuysItsThirdBadgeAndIsRenamed)
{
    server.setAccount(Value::record({{"premium", false}}));
    // Two badges are one short of the three that a free account needs, so the first try must be
    // stopped before anything is sent.
    server.setCharacter(Value::record({{"inventory", server.character()["inventory"].set("essential_01", 2)}}));
    openProfile();
    click("btn_rename");
    renameTo("Egret");
    EXPECT_THAT(told(), Contains("You need 3 Rename Badge(s)."));
    EXPECT_THAT(server.calls("CharacterService.rename"), IsEmpty());
    click(screen("Confirmation")["btn_close"]);

    click("btn_getBadge");
    click("buyItemMC.btn_buy");
    EXPECT_THAT(told(), Contains("1 Rename Badge Successfully Bought!"));
    EXPECT_EQ(text("txt_badges"), "3");
    wait(8000);
    renameTo("Egret");
    EXPECT_EQ(Character.character_name, "Egret");
    EXPECT_EQ(server.character()["name"], "Egret");
    // All three went on the rename, the two from the start and the one bought.
    EXPECT_EQ(Character.getEssentialAmount("essential_01"), 0);
    EXPECT_FALSE(screen("Popups.Rename"));
}

TEST_F(ProfileTest, OnlyARefusalOfBadgesReadsAsTooFewTokens)
{
    const QString method = "CharacterService.buyRenameBadge";
    openProfile();
    click("btn_rename");
    click("btn_getBadge");
    // Each failure comes with the words it should lead to. Only the plain refusal may speak of
    // tokens; a broken connection says that nothing was lost, and an error reply shows its number.
    const std::pair<std::function<void()>, const char*> cases[]{
        {[&] { server.breakConnection(method); }, "The connection broke. What you own is as it was."},
        {[&] { server.refuse(method, "No."); }, "You Don't Have Enough Token"},
        {[&] {
             server.answer(method, Value::record({{"status", 0}, {"error", 231}}));
         },
         "231"}};
    for (const auto& [fail, words] : cases) {
        // Clears the failure of the round before, so that each one is seen alone.
        server.restoreAll();
        fail();
        click("buyItemMC.btn_buy");
        EXPECT_THAT(told(), Contains(words));
        EXPECT_EQ(text("txt_badges"), "3");
        wait(8000);
    }
}

TEST_F(ProfileTest, ANameThatIsTakenCostsNothing)
{
    openProfile();
    click("btn_rename");
    // Differs from the existing Bittern only in its first letter's case, so names are compared
    // without regard to case.
    renameTo("bittern");
    EXPECT_THAT(told(), Contains("That name is taken."));
    EXPECT_EQ(Character.character_name, "Heron");
    EXPECT_EQ(Character.getEssentialAmount("essential_01"), 3);
    EXPECT_FALSE(screen("Popups.Rename"));
}

TEST_F(ProfileTest, AClassOfTheSecondPageIsChosenAndPaidFor)
{
    openProfile("Bittern");
    const int tokens = Character.account_tokens;
    click("classMC.changeClassBtn");
    wait(1000);
    EXPECT_TRUE(shown("panelMC.select_surprise.learnt"));
    click("panelMC.select_surprise");
    click("panelMC.btnComfirm");
    // The class already learnt can't be paid for again, so no question comes up.
    EXPECT_FALSE(shown("showPopupConfirmMc"));
    hover("panelMC.select_heal");
    EXPECT_EQ(text("skillToolTip.healTxt"), "3800");

    click("panelMC.pager.nextBtn");
    const QString name = text("panelMC.select_info.cloth.classTitle");
    click("panelMC.select_info");
    // Turning back a page before paying shows that the choice outlasts the page it was made on.
    click("panelMC.pager.prevBtn");
    payForClass();
    EXPECT_EQ(SkillLibrary.getSkillInfo(Character.character_class)["skill_name"], name);
    // Asked for by id, because this test plays Bittern and not the usual Heron.
    EXPECT_EQ(server.character(Character.char_id.toInt())["class"], Character.character_class);
    EXPECT_EQ(Character.account_tokens, tokens - 2000);
    EXPECT_EQ(server.account()["tokens"], tokens - 2000);
    EXPECT_FALSE(shown("panelMC.select_surprise.learnt"));

    // One token less than the price of 2000, which must be enough to refuse.
    Character.account_tokens = 1999;
    click("panelMC.select_heal");
    payForClass();
    EXPECT_THAT(told(), Contains("Token is not enough!"));
}

TEST_F(ProfileTest, APoseIsBoughtAndThenChosen)
{
    server.grant({"ani_20"});
    openProfile();
    const int tokens = Character.account_tokens;
    click("btn_Animation_Shop");
    EXPECT_EQ(text("panelMC.txt_page"), "1/2");
    click("panelMC.btn_dodge");
    click("panelMC.anim_1.clickmask");
    wait(2000);
    EXPECT_EQ(at("panelMC.char_mc").childAt(0).currentLabel(), "dodge_02");

    click("panelMC.anim_1.btn_buy"); // "ani_2", which "ani_20" doesn't include
    click("btn_confirm");
    EXPECT_EQ(text("panelMC.txt_token"), QString::number(tokens - 100));
    click("panelMC.anim_1.btn_equip");
    EXPECT_TRUE(shown("panelMC.anim_1.equippedTxt"));
    // Only one dodge pose is worn at a time, so the one before it can be chosen again.
    EXPECT_TRUE(shown("panelMC.anim_0.btn_equip"));
    EXPECT_EQ(server.character()["poses"]["dodge"], "ani_2");
}

TEST_F(ProfileTest, APoseWhoseReplyWasLostIsOwnedAllTheSame)
{
    openProfile();
    click("btn_Animation_Shop");
    server.loseReply("CharacterService.buyAnimation");
    click("panelMC.anim_1.btn_buy");
    click("btn_confirm");
    // The server did sell the pose, so the client has to find that out and offer it for wearing,
    // not for buying a second time.
    EXPECT_TRUE(shown("panelMC.anim_1.btn_equip"));
    EXPECT_EQ(text("panelMC.txt_token"), server.account()["tokens"].toString());
}

} // namespace
