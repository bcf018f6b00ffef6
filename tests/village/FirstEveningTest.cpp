// Somebody new plays the first quarter of an hour, by taps and keys alone.
#include "support/GameTest.h"
#include "support/Newcomer.h"

using testing::ElementsAre;

namespace {

// The helpers build on each other: launch() comes before the newcomer's steps, and each claim
// begins and ends at the HUD, where the next button is.
class FirstEvening : public GameTest {
protected:
    Newcomer newcomer{*this};

    void launch()
    {
        client().launch();
        wait(1000);
    }

    // The wait gives replies and animations time before the next tap. Zero is for taps in quick
    // succession.
    void tap(const QString& path, int milliseconds = 1000)
    {
        click(path);
        wait(milliseconds);
    }

    // The prizes are the server's to draw, and experience may bring a level.
    void acceptPrize()
    {
        wait(4000);
        // A new level's popup has to be confirmed before the prize can be.
        if (screen("Popups.LevelUp"))
            tap("btn_confirm");
        // A failed ASSERT leaves this function alone. claimEverything() would go on with its next
        // tap.
        ASSERT_TRUE(screen("GetReward"));
        tap("btn_confirm");
    }

    void claimEverything()
    {
        tap("btn_DailyStamp");
        tap("panel.btn_claim_0");
        acceptPrize();
        tap("panel.btnClose");

        tap("btn_DailyRoulette");
        tap("panel.btn_spin");
        acceptPrize();
        tap("panel.btn_close");

        // The scratch card shows its prize in a popup of its own, hence no acceptPrize() here.
        tap("btn_DailyScratch");
        tap("scratch_1");
        tap("popupRewardMC.btn_confirm");
        tap("btn_close");

        tap("btn_DailyRewards");
        tap("claim_0");
        tap("claim_1");
        acceptPrize();
        tap("btnClose");

        tap("btn_WelcomeLogin");
        tap("panelMC.day_0.claimBtn");
        acceptPrize();
        tap("panelMC.closeBtn");
    }

    // Goes through the same five panels as claimEverything() and must run on the same day.
    void expectNothingLeftToClaim()
    {
        tap("btn_DailyStamp");
        EXPECT_TRUE(shown("panel.tick_0") && !shown("panel.btn_claim_0"));
        tap("panel.btnClose");

        tap("btn_DailyRoulette");
        EXPECT_FALSE(shown("panel.btn_spin"));
        tap("panel.btn_close");

        tap("btn_DailyScratch");
        EXPECT_EQ(text("ticketMc.remainScratch_Txt"), "You have 0 FREE SCRATCH now");
        tap("btn_close");

        tap("btn_DailyRewards");
        EXPECT_FALSE(shown("claim_0") || shown("claim_1") || shown("claim_3"));
        tap("btnClose");

        tap("btn_WelcomeLogin");
        // The first day is ticked off, and the second is still locked because the date hasn't
        // changed.
        EXPECT_TRUE(shown("panelMC.day_0.tick") && shown("panelMC.day_1.lock"));
        tap("panelMC.closeBtn");
    }

    // All that the HUD shows and all that is in the bags.
    QStringList belongings()
    {
        QStringList all;
        // The inner brackets make a QString first, as two plain C strings can't be added.
        for (const char* line : {"frame.txt_name", "frame.txt_lvl", "frame.txt_xp", "txt_gold", "txt_token"})
            all << line + (" " + text(line));
        all << "tp " + Character.character_tp << Character.character_hair;
        for (const QString& bag :
             {Character.character_weapons, Character.character_back_items, Character.character_accessories,
              Character.character_sets, Character.character_hairs, Character.character_materials,
              Character.character_essentials, Character.character_consumables})
            all << bag.split(',', Qt::SkipEmptyParts);
        // Sorted, so that a bag that comes back in another order still compares equal.
        all.sort();
        return all;
    }
};

TEST_F(FirstEvening, EverythingIsAsItWasAfterLoggingInAgain)
{
    // At 19:00 UTC there are five hours left until midnight, so the claims and the later look at
    // them fall on one day.
    server.setTime(QDateTime({2026, 3, 10}, {19, 0}, utc));
    launch();
    newcomer.registerAccount();
    newcomer.createCharacter("Io", 2);
    newcomer.logInAgain();
    ASSERT_EQ(text("frame.txt_name"), "Io");
    const QStringList atFirst = belongings();

    wait(5000);
    tap("btn_TalentShop");
    EXPECT_THAT(told(), ElementsAre("Must clear Jounin Exam first!"));
    tap("btn_close");

    claimEverything();
    const QStringList afterwards = belongings();
    // Without this, the comparisons below would also hold if no claim had brought anything.
    EXPECT_NE(afterwards, atFirst);

    tap("btn_UI_Option");
    // Three steps down, checked after the restart: the 0.7 there fits steps of 0.1 from full
    // volume.
    for (int step = 0; step < 3; ++step)
        tap("panel.soundMc.btnMin", 0);
    tap("panel.btn_logout");
    newcomer.logInAgain();
    EXPECT_EQ(belongings(), afterwards);

    // The login before this shows that the belongings outlast a logout, and the one after it that
    // they outlast a restart.
    restart();
    launch();
    newcomer.logInAgain();
    EXPECT_EQ(belongings(), afterwards);
    EXPECT_DOUBLE_EQ(main().runtime.sound.volume(), 0.7);
    expectNothingLeftToClaim();
}

} // namespace
