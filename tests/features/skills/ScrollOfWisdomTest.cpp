/*
 * Plays the screen where one scroll teaches all the skills of one element. A lesson goes from a
 * tab through a confirmation to the server, and then shows in the tab, the scroll count and the
 * inventory. The help list draws on GameData and Character, so it works even when the server
 * refuses the opening data.
 */
#include "Storage/GameData.h"
#include "support/GameTest.h"

namespace scrollOfWisdomTest {
namespace {

using ScrollOfWisdomScreen = GameTest;

const QString list = "panelMC.skillListMC.";

TEST_F(ScrollOfWisdomScreen, OneScrollTeachesOneOfThePlayersElements)
{
    enterVillage();
    open("ScrollOfWisdom");
    // An element that the player lacks shows a lock in place of the button.
    EXPECT_TRUE(shown("panelMC.tab3.lockTxt") && !shown("panelMC.tab3.btn_learn"));
    const auto learn = [this](const QString& tab) {
        click("panelMC." + tab + ".btn_learn");
        click("panelMC.confirmMC.btn_confirm");
    };
    learn("tab2");
    EXPECT_TRUE(shown("panelMC.tab2.learned") && !shown("panelMC.tab2.btn_learn"));
    EXPECT_EQ(text("panelMC.scrollsTxt"), "0");
    EXPECT_EQ(Character.getEssentialAmount("essential_10"), 0);
    EXPECT_TRUE(Character.hasSkill("skill_01"));
    // Each skill of the element is there exactly once, including any the player had before the
    // lesson.
    for (const QString& id : GameData.get("academy")["fire"].toStringList())
        EXPECT_EQ(server.character()["inventory"][id], 1) << id.toStdString();

    // The only scroll is spent, so the second lesson has to fail with its own notice and leave its
    // button usable.
    learn("tab1");
    EXPECT_THAT(told(), testing::ElementsAre("They are yours. Put them on your fan under Skills!",
                                             "You don't have enough Secret Scroll of Wisdom."));
    EXPECT_TRUE(canClick("panelMC.tab1.btn_learn"));
}

TEST_F(ScrollOfWisdomScreen, ALessonWhoseReplyIsLostIsCaughtUpWith)
{
    enterVillage();
    open("ScrollOfWisdom");
    server.loseReply("ScrollOfWisdom.claimSkill");
    click("panelMC.tab2.btn_learn");
    click("panelMC.confirmMC.btn_confirm");
    EXPECT_TRUE(shown("panelMC.tab2.learned"));
    EXPECT_EQ(text("panelMC.scrollsTxt"), "0");
}

TEST_F(ScrollOfWisdomScreen, TheListMarksWhatIsLearnedAndARefusedOpeningCanBeClosed)
{
    enterVillage();
    server.refuse("ScrollOfWisdom.getData", "Quire is reading it.");
    open("ScrollOfWisdom");
    const QStringList ids = GameData.get("sow")["fire"].toStringList();
    // A page holds 15 skills, skill0 to skill14, so the entry at index 15 is the first on page
    // two. That is why skill0 is unmarked at first and marked after btn_next.
    Character.character_skills = ids[15];
    click("panelMC.tab2.btn_help");
    EXPECT_FALSE(shown(list + "skill0.learned"));
    click(list + "btn_next");
    EXPECT_TRUE(shown(list + "skill0.learned"));
    EXPECT_FALSE(shown(list + "skill14"));
    click(list + "btn_close");
    click("panelMC.tab3.btn_help");
    EXPECT_EQ(text(list + "titleTxt"), "Ninjutsu - Lightning");
    // The list was left on its second page, and for another element it has to start at the first
    // again.
    EXPECT_EQ(text(list + "txt_page").left(2), "1/");
    click(list + "btn_close");
    click("panelMC.btn_close");
    EXPECT_FALSE(screen("ScrollOfWisdom"));
}

} // namespace
} // namespace scrollOfWisdomTest
