/*
 * Covers the options panel: picture quality, frame rate, sound and animation switches, the volume,
 * and the buttons that log out, change the character or delete data. Choices are made by clicks,
 * then read from the sound, the clock, the stage and Character, in some tests after a restart. A
 * second setting opens the panel over a battle, where the frame rate, running loads and logging
 * out follow other rules.
 */
#include "platform/io/Files.h"
#include "platform/time/Clock.h"
#include "support/GameTest.h"
#include "village/UI_Option.h"

using testing::ElementsAre;

namespace {

class Options : public GameTest {
protected:
    Options() { enterVillage(); }

    double volume() { return main().runtime.sound.volume(); }

    // What the battle does: it stands in `combat`, runs the clock faster, and opens the options over itself.
    std::shared_ptr<Screen> openInBattle()
    {
        // An empty screen plays the battle. It is returned so that a test can ask later whether it
        // was closed. setOnBattle() comes last because it needs the panel that loadPanel() has
        // just made.
        const auto battle = main().combat = showScreen<Screen>(main().loader, main(), Clip::container());
        Clock::instance().setFrameRate(120);
        std::dynamic_pointer_cast<UI_Option>(main().loadPanel("Panels.UI_Option", true))->setOnBattle();
        return battle;
    }
};

TEST_F(Options, WhatWasChosenIsThereAfterARestart)
{
    click("btn_UI_Option");
    // A toggle's result depends on where it stood before, so the expectations below rest on the
    // values of a new game as well as on these clicks.
    for (const char* control : {"radio_BEST", "radio_30", "toggle_bgm", "toggle_sfx", "toggle_stickman",
                                "toggle_itemAnims", "soundMc.btnMin", "btn_close"})
        click(QString("panel.") + control);

    restart();
    startUp();
    // Checked before the village is entered: the stored choices must already hold once the game
    // has started, without the panel being opened.
    EXPECT_EQ(client().stage.quality, Stage::Quality::Best);
    EXPECT_EQ(Clock::instance().frameRate(), 30);
    // One step down from full volume, in steps of a tenth.
    EXPECT_DOUBLE_EQ(volume(), 0.9);
    EXPECT_TRUE(main().bgm_enabled && main().runtime.sound.effectsEnabled());
    EXPECT_TRUE(Character.is_stickman && Character.senjutsu_animation);
    EXPECT_FALSE(Character.play_items_animation);

    enterVillage();
    open("Panels.UI_Option");
    EXPECT_TRUE(shown("panel.radio_BEST.dot"));
    EXPECT_FALSE(shown("panel.radio_MEDIUM.dot"));
    EXPECT_EQ(at("panel.toggle_itemAnims").currentLabel(), "off");
}

TEST_F(Options, WhatWasChosenIsKeptAlsoWhereTheSessionEnds)
{
    click("btn_UI_Option");
    click("panel.soundMc.btnMin");
    // The panel still stands here and btn_close was not clicked, so the choice must be kept
    // without it.
    main().logout();
    restart();
    startUp();
    EXPECT_DOUBLE_EQ(volume(), 0.9);
}

TEST_F(Options, TheVolumeFollowsKnobAndButtonsWithinItsBounds)
{
    open("Panels.UI_Option");
    // The volume is already at its upper end, and another step must leave it at 1.
    click("panel.soundMc.btnPlus");
    EXPECT_EQ(volume(), 1);
    // The knob follows the sideways part of the drag: 116 to the left is half the range, and the
    // 30 downwards change nothing.
    drag("panel.soundMc.volume.slider", {-116, 30});
    EXPECT_EQ(volume(), 0.5);
    for (int step = 0; step < 3; ++step)
        click("panel.soundMc.btnPlus");
    // Three steps of a tenth from 0.5. Tenths are not exact in binary, hence the comparison with
    // tolerance.
    EXPECT_DOUBLE_EQ(volume(), 0.8);
    // Far beyond the left end, so the volume must stop at 0.
    drag("panel.soundMc.volume.slider", {-600, 0});
    EXPECT_EQ(volume(), 0);

    // Switching on from silence goes to full volume, as there is no earlier level above 0 to
    // return to at this point.
    click("panel.soundMc.btnToggleSound");
    EXPECT_EQ(volume(), 1);
    click("panel.soundMc.btnToggleSound");
    EXPECT_EQ(volume(), 0);
    EXPECT_THAT(told(), ElementsAre("Sound On", "Sound Off"));
}

TEST_F(Options, AnOddFrameRateIsBroughtOntoTheList)
{
    Clock::instance().setFrameRate(35);
    open("Panels.UI_Option");
    // Opening the panel is enough to change 35 to 30; nothing has been clicked.
    EXPECT_EQ(Clock::instance().frameRate(), 30);
    EXPECT_TRUE(shown("panel.radio_30.dot"));
}

TEST_F(Options, ABattleKeepsItsSpeedAndItsLoads)
{
    const auto battle = openInBattle();
    click("panel.radio_30");
    click("panel.toggle_bgm");
    EXPECT_TRUE(main().runtime.sound.has("battle"));
    click("panel.btn_download");
    EXPECT_THAT(told(), ElementsAre("Download Assets is only available outside of battle."));

    bool arrived = false;
    // A load is put into the battle's queue just before the panel closes. Its callback must still
    // run, so closing may not empty that queue.
    LoadQueue::named("combat").add({"game/ToolTip.swf"}, [&](const Loaded&) { arrived = true; });
    click("panel.btn_close");
    EXPECT_TRUE(arrived);
    EXPECT_FALSE(battle->isClosed());
    // The stored choice is 30 while the clock runs at 90, three times as fast: the battle keeps a
    // quicker pace, and the option does not take on the battle's number.
    EXPECT_EQ(Clock::instance().frameRate(), 90);
    EXPECT_EQ(main().runtime.options()["option_framerate"], 30);
}

TEST_F(Options, LoggingOutOfABattleEndsItOnceThePlayerKnowsThat)
{
    const auto battle = openInBattle();
    click("panel.btn_logout");
    // The first click merely asks; the battle lives on until the player confirms.
    EXPECT_FALSE(battle->isClosed());
    click("btn_confirm");
    EXPECT_TRUE(battle->isClosed());
    EXPECT_TRUE(screen("Managers.LoginManager"));
    EXPECT_FALSE(screen("Panels.HUD"));
}

TEST_F(Options, ChangingTheCharacterLeavesTheHubBehind)
{
    open("Panels.UI_Option");
    click("panel.btn_change");
    // The list must hold this one screen, so neither village nor HUD may remain below it.
    EXPECT_THAT(screens(), ElementsAre(screen("Panels.CharacterSelect")));
}

TEST_F(Options, DeletingDataStaysInsideTheGamesFolder)
{
    const QString storage = main().runtime.settings.storageFolder();
    const QTemporaryDir elsewhere;
    // The preparations are asserted, since a file that was never written would pass the checks for
    // its absence.
    ASSERT_TRUE(files::write(elsewhere.filePath("letter.txt"), "Dear Rook"));
    ASSERT_TRUE(files::write(storage + "/.old/thing.swf", "x"));
    // A link out of the storage folder. Deleting must remove the link itself and not follow it, or
    // the letter in the other folder would be lost.
    ASSERT_TRUE(QFile::link(elsewhere.path(), storage + "/link"));

    open("Panels.UI_Option");
    click("panel.btn_ManageData");
    click("btn_confirm");
    EXPECT_FALSE(QFile::exists(storage + "/.old") || QFile::exists(storage + "/link"));
    EXPECT_TRUE(QFile::exists(elsewhere.filePath("letter.txt")));
    EXPECT_TRUE(screen("Managers.LoginManager"));
}

} // namespace
