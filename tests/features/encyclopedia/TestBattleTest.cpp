/*
 * Plays the practice battles that start from the book of enemies: choosing opponents, setting
 * options, fighting and coming back. The fixture opens the options and begins the battle, then
 * reads the opponents from the running fight, so what is checked is what was really called out.
 * Options live in Character.encyclopedia_battle and outlast book and battle, while
 * Character.battle.scale must be gone once a battle is over. A practice battle must leave the
 * server's record of the character as it was.
 */
#include "Combat/BattleManager.h"
#include "Combat/Rehearsal.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Storage/EnemyInfo.h"
#include "Storage/GameData.h"
#include "features/encyclopedia/LibraryTest.h"

class TestBattle : public LibraryTest {
protected:
    void setOptions(const QStringList& buttons)
    {
        // The window is left open unless the list ends in a button that closes it. Changes count
        // only if "btn_save" is among the buttons.
        click("panelMC.btn_option");
        for (const QString& button : buttons)
            click("optionMC." + button);
    }

    // Each as "id at level".
    QStringList beginBattle()
    {
        click("panelMC.btn_battle");
        // The teams can be read once the battle has reached a turn, so this wait comes before the
        // loop.
        EXPECT_TRUE(rehearsal::waitForTurn(*this));
        QStringList enemies;
        for (const auto& enemy : BattleManager.getBattle()->fight().team(combat::Team::Enemy))
            enemies << QString("%1 at %2").arg(enemy->player_identification).arg(enemy->getLevel());
        return enemies;
    }
};

TEST_F(TestBattle, ItIsFoughtFromTheVillageAndBackAndPaysNothing)
{
    enterVillageAs("Godwit");
    const auto record = [this] {
        // A copy, so that taking out the mail doesn't touch the server's own record.
        Value all = server.character(characterId("Godwit")).copy();
        all.remove("mail"); // the village looks there now and then
        return all;
    };
    const Value before = record();
    openBook("Enemy");
    click("panelMC.item_1");
    setOptions({"btn_prev_difficulty", "btn_save"});
    EXPECT_EQ(beginBattle(), QStringList{EnemyInfo.getEncyIds()[1] + " at 56"});
    rehearsal::fightToTheEnd(*this);

    EXPECT_TRUE(shown("spoils"));
    // Both texts are "0", put together they are "00".
    EXPECT_EQ(text("txt_xp") + text("txt_gold"), "00");
    click("btn_claim");
    wait(1000);
    EXPECT_TRUE(canClick("btn_Encyclopedia"));
    EXPECT_TRUE(shown("txt_gold"));
    EXPECT_FALSE(Character.battle.scale);
    EXPECT_EQ(record(), before);
}

TEST_F(TestBattle, ThreeAtMostAreCalledOutAndComeInTheirOrder)
{
    openBook("Enemy");
    // The first enemy is added and removed again by the reset. Then item_2 is added twice and
    // item_1 once, which makes three, and the last click on plus is refused.
    for (const char* step :
         {"btn_plus", "btn_reset", "item_2", "btn_plus", "btn_plus", "item_1", "btn_plus", "btn_plus"})
        click(QString("panelMC.") + step);
    EXPECT_EQ(lastTold(), "Can't add more than 3 enemy");
    setOptions({"btn_next_difficulty", "btn_next_control", "btn_save"});

    const QStringList ids = EnemyInfo.getEncyIds();
    // One step up in difficulty multiplies the level by 1.2 and drops the fraction: level 21 would
    // meet enemies of level 25.
    const QString level = " at " + QString::number(int(Character.level() * 1.2));
    EXPECT_EQ(beginBattle(), (QStringList{ids[2] + level, ids[2] + level, ids[1] + level}));
    EXPECT_TRUE(BattleManager.getBattle()->fight().setup.teammate_controllable);
}

TEST_F(TestBattle, OptionsCountOnlyOnceSavedAndOutlastTheBook)
{
    openBook("Enemy");
    // A reference, so the checks below see the options as they are at that moment.
    const player::TestBattle& options = Character.encyclopedia_battle;
    setOptions({"btn_prev_difficulty", "btn_prev_difficulty", "btn_next_control", "stage1"});
    EXPECT_EQ(text("optionMC.txt_allow_difficulty"), "EASY");
    click("optionMC.btn_close");
    // Closing without saving threw all the changes away. The next visit starts from the saved
    // options, which is why one step up gives "HARD".
    EXPECT_EQ(options.multiplier, 1);

    setOptions({"btn_next_difficulty", "btn_next_page", "stage2", "btn_prev_page", "btn_save"});
    EXPECT_EQ(lastTold(), "Option Saved!");
    click("panelMC.btn_close");
    click("btn_Encyclopedia_Enemy");
    setOptions({"btn_save"});
    EXPECT_EQ(options.difficulty, "HARD");
    EXPECT_EQ(options.multiplier, 1.2);
    // The choice of stage2 on the second page is background 8, and leafing back before saving
    // doesn't undo it.
    EXPECT_EQ(options.background, GameData.get("encyclopedia")["background"][8].toString());
    EXPECT_FALSE(options.controllable);
}

TEST_F(TestBattle, LoggingOutEndsItAndKeepsTheOptions)
{
    openBook("Enemy");
    setOptions({"btn_next_difficulty", "btn_save"});
    beginBattle();
    // The battle is still running here, so logging out has to clear its scale as well.
    main().logout();
    EXPECT_EQ(Character.encyclopedia_battle.difficulty, "HARD");
    EXPECT_FALSE(Character.battle.scale);
}

TEST_F(TestBattle, ItNeedsAnEnemyAndASkill)
{
    openBook("Enemy");
    search("no such creature", "panelMC.");
    EXPECT_FALSE(shown("panelMC.btn_plus"));
    click("panelMC.btn_battle");

    click("panelMC.btn_clearSearch");
    Character.character_skill_set.clear();
    click("panelMC.btn_battle");
    // The one message belongs to the second attempt. Without an enemy the button did nothing and
    // said nothing.
    EXPECT_EQ(told(), QStringList{"Please equip at least 1 skill"});
    EXPECT_FALSE(BattleManager.getBattle());
}
