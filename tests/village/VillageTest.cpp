/*
 * Tests the village screen: which buildings let the player in, what hides the hub, how much of the
 * picture moves, and how festival gifts are claimed. Buildings are tried by clicking them and
 * reading what lies on top, with empty screens standing in for the real features. The gift tests
 * call the village's methods directly and compare the result with the server's rules, its record
 * and its count of calls.
 */
#include "village/Village.h"

#include "platform/draw/Renderer.h"
#include "server/Reward.h"
#include "server/World.h"
#include "support/GameTest.h"

using testing::ElementsAre;

class VillageHub : public GameTest {
protected:
    VillageHub() { enterVillage(); }

    Village& village() { return dynamic_cast<Village&>(*screen("Panels.Village").owner()); }

    // Puts an empty screen behind the name, so that the test depends on no other feature.
    void standIn(const QString& name)
    {
        // The maker ignores the arguments it is given and returns a bare screen, so just the way
        // to the feature is tested.
        client().registry.standIn(
            name, {[](Main& main, const Clip&, const Value&) { return makeScreen<Screen>(main, Clip::container()); }});
    }

    // What lies on top after a click: a notice's words, or a screen's name. It is closed again.
    QString answerTo(const QString& button)
    {
        // A notice takes precedence over a screen's name. The top is destroyed at the end because
        // a notice still standing would be reported again in place of the next case's screen.
        click(button);
        const Clip top = screens().front();
        const QString answer = told().isEmpty() ? top.name() : told().last();
        top.owner()->destroy();
        return answer;
    }
};

TEST_F(VillageHub, GatesTurnAwayWhoIsNotFarEnough)
{
    const QString jounin = "Must clear Jounin Exam first!", tutor = "Must clear Senior Diduv Tutor Exam first!";
    for (const char* name :
         {"Panels.TalentShop", "Panels.TalentPanel", "Popups.Scroll_Senjutsu", "SenjutsuProfile", "Panels.Pets"})
        standIn(name);
    // Level or rank is enough to pass. The talent shop refuses level 40 with rank 3, and opens at
    // level 41 with rank 3; the talent panel opens at level 40 with rank 4. Pets open at level 20
    // with rank 1 or at level 19 with rank 2.
    const struct {
        const char *button, *level, *rank;
        QString answer;
    } cases[]{
        {"btn_TalentShop", "40", "3", jounin},
        {"btn_TalentShop", "41", "3", "Panels.TalentShop"},
        {"btn_TalentPanel", "20", "1", jounin},
        {"btn_TalentPanel", "40", "4", "Panels.TalentPanel"},
        {"btn_Scroll_Senjutsu", "80", "7", tutor},
        {"btn_Scroll_Senjutsu", "80", "8", "Popups.Scroll_Senjutsu"},
        {"btn_SenjutsuProfile", "80", "7", tutor},
        {"btn_SenjutsuProfile", "81", "7", "SenjutsuProfile"},
        {"btn_Pets", "19", "1", "You must be at least chunin or higher rank to open pet"},
        {"btn_Pets", "20", "1", "Panels.Pets"},
        {"btn_Pets", "19", "2", "Panels.Pets"},
    };
    for (const auto& [button, level, rank, answer] : cases) {
        Character.character_lvl = level;
        Character.character_rank = rank;
        // The locks are compared next, so the hub has to take up the new level and rank first.
        main().refreshHud();
        // A refusal is a sentence with spaces and a screen's name has none, so the space tells
        // whether a lock is expected.
        EXPECT_EQ(shown(button + QString(".lockMC")), answer.contains(' ')) << button << " at level " << level;
        // The refusal for pets does not contain "Exam", so the lock's label is left unchecked
        // there. Of the remaining refusals, the one at level 20 expects "level" and the others
        // "exam".
        if (answer.contains("Exam")) {
            EXPECT_EQ(at(button + QString(".lockMC")).currentLabel(), QString(level) == "20" ? "level" : "exam") << button;
        }
        EXPECT_EQ(answerTo(button), answer) << button << " at level " << level << ", rank " << rank;
    }
}

TEST_F(VillageHub, TheLibraryHidesTheHubWhileItStands)
{
    standIn("Popups.Scroll_Shop");
    // An ordinary window for contrast: the hub's gold stays in sight behind it.
    click("btn_Scroll_Shop");
    EXPECT_TRUE(shown("txt_gold"));

    click("btn_Encyclopedia");
    EXPECT_FALSE(shown("txt_gold"));
    EXPECT_FALSE(shown("btn_Encyclopedia"));
    click("btn_close");
    EXPECT_TRUE(shown("txt_gold"));
}

TEST_F(VillageHub, ANewVillageClearsTheStageAndShowsTheSeasons)
{
    Character.clan_season_number = 3;
    Character.crew_season_number = 4;
    Character.sw_season_number = 5;
    // A notice is left standing on purpose; it has to go with the panels, or the count below would
    // be two.
    main().getNotice("Left over");
    main().removeAllLoadedPanels();
    open("Panels.Village");
    EXPECT_EQ(screens().size(), 1);
    // The three numbers differ, so one joined text also shows that no two signs are swapped.
    EXPECT_EQ(text("seasonTxt") + text("seasonCrewTxt") + text("seasonSwTxt"), "345");
}

TEST_F(VillageHub, LifeStirsInSmallPlacesAndRestsAtLowQualityOrUnseen)
{
    Stage& stage = client().stage;
    Renderer renderer;
    // Gives the share of the stage that is redrawn after a wait. The first two renderings use up
    // earlier changes, so that the third reports just what moved since. Overlapping parts are
    // counted twice, so the share can be too high but not too low.
    const auto changeAfter = [&](int milliseconds) {
        renderer.render(stage.root);
        renderer.render(stage.root); // sharpens what has moved
        wait(milliseconds);
        // Brings the hub back when it was hidden during the wait, so that the picture can be
        // compared with the one taken before.
        main().handleVillageHUDVisibility(true);
        double area = 0;
        for (const QRect& part : renderer.render(stage.root))
            area += part.width() * part.height();
        return area / (Stage::width * Stage::height);
    };
    // Five looks in a row: something must move in each fifth of a second, but on less than a
    // quarter of the stage.
    for (int step = 0; step < 5; ++step)
        EXPECT_THAT(changeAfter(200), testing::AllOf(testing::Gt(0), testing::Lt(0.25)));

    const QImage before = picture();
    main().handleVillageHUDVisibility(false);
    // A second passes unseen. The picture must then equal the earlier one, so the movement has
    // paused instead of running on in hiding.
    changeAfter(1000);
    EXPECT_EQ(picture(), before);

    stage.quality = Stage::Quality::Low;
    EXPECT_EQ(changeAfter(1000), 0);
    stage.quality = Stage::Quality::High;
    EXPECT_GT(changeAfter(200), 0);
}

TEST_F(VillageHub, AFestivalHasOneGiftADay)
{
    // The expected gift comes from the server's own rules, so the test keeps up when the amount
    // changes.
    const QString gift = server::World(inContent("server")).rules("festivals")["halloween"][0].toString();
    const QString gold = QString::number(Character.gold() + server::Reward::read(gift).amount);
    village().easterEggDaily();
    settle();
    EXPECT_TRUE(screen("GetReward"));
    EXPECT_EQ(text("txt_gold"), gold);

    village().easterEggDaily();
    settle();
    EXPECT_THAT(told(), ElementsAre("You have had today's gift. Come back tomorrow!"));
    // The second claim must leave the server's record untouched too, not just the number on the
    // screen.
    EXPECT_EQ(server.character()["gold"].toString(), gold);
}

TEST_F(VillageHub, TheRamadhanGiftIsAskedForUntilTheServerHasAnswered)
{
    const QString method = "RamadhanEvent2025.getDailyReward";
    const auto claim = [this] {
        village().ramadhanDaily();
        settle();
    };
    // A broken connection is no answer, so the next claim must ask again. A reply with status 0 is
    // one, even though it brings no gift, and after it the third claim sends nothing.
    server.breakConnection(method);
    claim();
    answer(method, Value::record({{"status", 0}}));
    claim();
    EXPECT_EQ(told().last(), "Unknown Error");
    const size_t sent = server.calls(method).size();
    claim();
    EXPECT_EQ(server.calls(method).size(), sent);
}
