#include "features/clan/ClanTest.h"
#include "features/dormant/PastEvents.h"
#include "features/hunts/Hunter.h"

namespace {

using OldRooms = Hunter;

TEST_F(OldRooms, TheHouseSendsOutHuntsAndSellsTheirTries)
{
    enterVillage();
    for (int hunt = 0; hunt < 3; ++hunt) {
        open("Panels.Hunting_House");
        click("boss_3");
        EXPECT_EQ(text("boss_3.txt_attempt"), "x" + QString::number(3 - hunt));
        EXPECT_TRUE(shown("dropMC.iconMC5"));
        click("btn_fight");
        rehearsal::waitUntil(*this, [] { return foe(1) != nullptr; });
        EXPECT_EQ(Character.battle.target, "mission_84");
        const qint64 gold = Character.gold();
        winOutright();
        takeRewards();
        EXPECT_EQ(Character.gold(), gold + 7000);
    }
    open("Panels.Hunting_House");
    click("boss_3");
    EXPECT_FALSE(shown("btn_fight"));
    const int tokens = Character.account_tokens;
    click("btn_reset");
    click("popup.btn_confirm");
    EXPECT_EQ(text("boss_3.txt_attempt"), "x3");
    EXPECT_EQ(Character.account_tokens, tokens - 50);
    expectInStep();

    click("btn_close");
    open("HuntingHouse"); // the two share the names of their calls
    EXPECT_TRUE(shown("panelMC.panelMC.WorldMapMc.EasyBoss1"));
}

TEST_F(OldRooms, AGradeOpensByLevelOrByRank)
{
    enterVillage();
    const std::tuple<const char*, const char*, bool, bool> cases[]{{"20", "1", false, false},
                                                                   {"21", "1", true, false},
                                                                   {"5", "2", true, false},
                                                                   {"41", "1", true, true},
                                                                   {"5", "4", true, true}};
    for (const auto& [level, rank, hasB, hasA] : cases) {
        Character.character_lvl = level;
        Character.character_rank = rank;
        open("Panels.Mission_Room");
        EXPECT_EQ(at("btn_cat_1").currentLabel() != "locked", hasB) << level << ' ' << rank;
        EXPECT_EQ(at("btn_cat_2").currentLabel() != "locked", hasA) << level << ' ' << rank;
        click("btn_close");
    }
}

TEST_F(OldRooms, AMissionFromTheLedgerIsFoughtAndPaid)
{
    enterVillageAs("Stint");
    open("Panels.Mission_Room");
    for (const char* button : {"btn_cat_3", "btn_next", "btn_next", "btn_next", "msn_2"})
        click(button);
    EXPECT_EQ(text("txt_page"), "3/3");
    EXPECT_TRUE(shown("msn_2.lockMC"));
    EXPECT_FALSE(shown("msn_3") || shown("btn_fight"));

    click("btn_return");
    click("btn_cat_0");
    const qint64 gold = Character.gold() + text("infoMC.txt_gold").toInt();
    click("btn_fight");
    winOutright();
    takeRewards();
    EXPECT_EQ(Character.gold(), gold);
    EXPECT_TRUE(canClick("btn_MissionRoom"));
}

using WaysHome = ClanTest;

TEST_F(WaysHome, LeadToTheVillageOrTheClans)
{
    foundAndEnter();
    open("Panels.Mission_Room");
    backToVillage(main());
    settle();
    EXPECT_TRUE(canClick("btn_MissionRoom"));
    backToClan(main());
    settle();
    EXPECT_TRUE(canClick("btn_clanHall"));
}

} // namespace
