// The ring on the server's own lobby, where a villager comes if nobody else does.
#include "RingTest.h"

using testing::HasSubstr;

namespace {

class Ring : public GameTest {
protected:
    void enterRing()
    {
        enterVillage();
        click("btn_Scroll_Arena");
        wait(500);
        click("btn_Pvp");
        wait(500);
    }
    void letPass(int seconds)
    {
        server.setTime(server.time().addSecs(seconds));
        wait(500);
    }
    Clip ring() { return screen("id.kestrova.pvp.PvP"); }
};

TEST_F(Ring, AQuickMatchLeadsFromTheVillageIntoABattleAndTheScroll)
{
    enterRing();
    EXPECT_TRUE(shown("announcementMC")) << "the first visit begins with the news";
    click("announcementMC.btn_close");
    EXPECT_EQ(text("nameTxt"), "Heron");
    click("btn_quick");
    click("matchSelectMC.btn_ranked");
    EXPECT_THAT(text("matchMakingMC.txt_queue").toStdString(), HasSubstr("Looking for somebody"));
    letPass(8);
    EXPECT_NE(text(room + "teamB_0.userInfoMc.char_name"), "");
    EXPECT_EQ(text(info + "battle_mode"), "Ranked");
    wait(6000);
    const Clip battle = screen("PvPBattle");
    ASSERT_TRUE(battle);
    EXPECT_FALSE(ring().isShown());

    click(battle["btn_close"]);
    click("btn_confirm");
    EXPECT_TRUE(ring().isShown());
    click("btn_battleHistory");
    EXPECT_THAT(text("battleHistoryMC.activityMC0.winLoseTxt").toStdString(), HasSubstr("DEFEAT"));
    click("battleHistoryMC.activityMC0");
    EXPECT_TRUE(shown("battleHistoryMC.battleDetailMC.player_skill_0"));
}

TEST_F(Ring, AVillagerJoinsAnOpenRoomAndCanBeKicked)
{
    enterRing();
    click("announcementMC.btn_close");
    click("btn_create");
    click("createRoomMC.stageMC.bg_0.bgContent");
    click("createRoomMC.btn_create_room");
    EXPECT_TRUE(shown(room + "teamB_0.noPlayer"));
    letPass(21);
    EXPECT_FALSE(shown(room + "teamB_0.noPlayer"));
    click(room + "btn_skill");
    click("btn_debuff");
    EXPECT_TRUE(shown("item_0")) << "the skills that Heron owns";
    click(screen("SkillSelection")["btn_close"]);
    click(room + "teamB_0.userInfoMc.btn_kick");
    EXPECT_TRUE(shown(room + "teamB_0.noPlayer"));
}

TEST_F(Ring, VillagersFightWhenSomebodyWantsToWatch)
{
    enterRing();
    click("announcementMC.btn_close");
    click("btn_live");
    wait(700);
    EXPECT_TRUE(shown("liveMatchesMC.matchMC2"));
    click("liveMatchesMC.matchMC0.btn_watch");
    EXPECT_TRUE(screen("PvPBattle"));
    click(screen("PvPBattle")["btn_close"]);
    click("btn_confirm");
    EXPECT_TRUE(canClick("btn_live"));
}

} // namespace
