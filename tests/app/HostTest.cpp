/*
 * Opens, covers and closes probe screens through the game's host and checks which remain, in what
 * order, and who keeps them alive. Real screen names are registered to plain probes, so the host's
 * rules for hubs, popups, external panels and battles apply without the screens' own content. Most
 * of the evidence is the loader's list of children and each screen's isClosed(), which differ when
 * a screen is off the stage but still kept. The last tests cover the registry and state that is
 * reset between characters.
 */
#include "Storage/FeatureState.h"
#include "app/Probe.h"
#include "app/kit/GF.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

struct ProbeHud : Probe, HudDisplay {
    using Probe::Probe;
};

// It is closed before its constructor returns, and so before the host has had a chance to add or
// keep it.
struct ClosesAtOnce : Probe {
    explicit ClosesAtOnce(Main& main) : Probe(main) { destroy(); }
};

// Runs the given action while it closes, so a test can note the order of closing or interfere in
// the middle of it.
struct Farewell : Probe {
    Farewell(Main& main, Main::Action lastWords) : Probe(main), lastWords(std::move(lastWords)) {}
    void onDestroy() override { lastWords(); }

    Main::Action lastWords;
};

class Host : public GameTest {
protected:
    Host()
    {
        for (const char* name : {"Panels.Village", "Panels.ClanVillage", "Panels.A", "Panels.B", "Popups.C",
                                 "Combat.Battle", "Managers.LoginManager", "HuntingHouse", "Recruit"})
            client().registry.standIn<Probe>(name);
        client().registry.standIn<ProbeHud>("Panels.HUD");
    }

    // The names run from the bottom of the loader to the top, so the last one covers the others.
    QStringList stack()
    {
        QStringList names;
        for (const Clip& child : main().loader.children())
            names << child.name();
        return names;
    }
};

TEST_F(Host, TheHubIsBuiltOnceAndComesToTheTop)
{
    const auto village = main().loadPanel("Panels.Village");
    main().loadPanel("Panels.HUD");
    // The second request returns the same object and only moves it above the HUD.
    EXPECT_EQ(main().loadPanel("Panels.Village"), village);
    EXPECT_THAT(stack(), ElementsAre("Panels.HUD", "Panels.Village"));

    main().loadPanel("Panels.ClanVillage");
    EXPECT_THAT(stack(), ElementsAre("Panels.ClanVillage"));
    // The other hub takes it off the stage without closing it, so it can be shown again.
    EXPECT_FALSE(village->isClosed());
}

TEST_F(Host, TheKeptScreenGoesWithTheNextScreenButNotWithAPopup)
{
    const auto first = main().loadPanel("Panels.A", true);
    // The flag makes the host keep the screen, and there is room for one: keeping B closes A. The
    // popup and the panel opened without the flag leave B alone.
    const auto second = main().loadPanel("Panels.B", true);
    EXPECT_TRUE(first->isClosed());

    EXPECT_EQ(main().loadPanel("Popups.C"), nullptr);
    main().loadPanel("Panels.A");
    EXPECT_FALSE(second->isClosed());
}

TEST_F(Host, AScreenThatNobodyHoldsIsFreedAndSilent)
{
    // The test holds only a weak pointer, so from here on the stage alone keeps the probe alive.
    std::weak_ptr<Probe> probe = showScreen<Probe>(main().loader, main());
    bool rang = false;
    // The action holds the screen's own clip, which must not keep the screen alive once it has
    // left the stage. Removed at 50 ms, it must not ring at 100.
    probe.lock()->after(100, [&, itself = probe.lock()->clip] { rang = true; });
    wait(50);
    ASSERT_FALSE(probe.expired());

    main().removeAllChildsFromLoader();
    wait(200);
    EXPECT_TRUE(probe.expired());
    EXPECT_FALSE(rang);
}

TEST_F(Host, AScreenThatClosesInItsConstructorIsNeverAdded)
{
    client().registry.standIn<ClosesAtOnce>("Panels.Shy");
    EXPECT_EQ(main().loadPanel("Panels.Shy", true), nullptr);
    EXPECT_TRUE(stack().isEmpty());
}

TEST_F(Host, EmptyingAClipClosesEachScreenInItOnceAndInOrder)
{
    QList<int> closed;
    std::shared_ptr<Screen> second;
    showScreen<Farewell>(main().loader, main(), [&] {
        closed << 1;
        // The first screen closes the second while the loader is being emptied. The second must
        // still be closed only once, which a second 2 in the list would disprove.
        second->destroy();
    });
    second = showScreen<Farewell>(main().loader, main(), [&] { closed << 2; });
    // A clip without a screen lies in between and must not stop the clearing before the third.
    main().loader.add(Clip::container());
    showScreen<Farewell>(main().loader, main(), [&] { closed << 3; });

    GF::removeAllChild(main().loader);
    EXPECT_THAT(closed, ElementsAre(1, 2, 3));
    EXPECT_EQ(main().loader.childCount(), 0);
    EXPECT_TRUE(main().loader.isOnStage());
}

TEST_F(Host, AnUnknownNameIsAnsweredInWords)
{
    const auto kept = main().loadPanel("Panels.A", true);
    main().loadPanel("Panels.Nowhere");
    main().loadExternalSwfPanel("Nothing");
    EXPECT_EQ(told().size(), 2);
    EXPECT_FALSE(kept->isClosed());
    // The names are also collected, so that a run can report every screen it lacked.
    EXPECT_THAT(client().game.missingScreens(), ElementsAre("Panels.Nowhere", "Nothing"));
}

TEST_F(Host, TheHubShowsAgainWhenTheLastScreenThatCoversItHasGone)
{
    const auto village = main().loadPanel("Panels.Village");
    const auto lower = showScreen<Probe>(main().loader, main()), upper = showScreen<Probe>(main().loader, main());
    lower->coverHub();
    // The hub is covered twice, and the first screen to go must not uncover it while the other
    // still stands.
    upper->coverHub();
    upper->destroy();
    EXPECT_FALSE(village->clip.isShown());
    lower->destroy();
    EXPECT_TRUE(village->clip.isShown());
}

TEST_F(Host, ABattleClosesAllAndRemembersWhatOpensAfterwards)
{
    // A battle needs the game's tables; without this step the host refuses to open one, as a test
    // further down shows.
    startUp();
    main().loadExternalSwfPanel("Recruit");
    // Recruit is the open panel, but the origin named here is what the player returns to after the
    // battle.
    Character.battle.origin = "HuntingHouse";
    const auto village = main().loadPanel("Panels.Village");

    main().combat = main().loadPanel("Combat.Battle", true);
    EXPECT_THAT(stack(), ElementsAre("Combat.Battle"));
    EXPECT_TRUE(village->isClosed());
    EXPECT_EQ(main().rpTake(), "HuntingHouse");
    // Taking the name also clears it, so the return happens only once.
    EXPECT_EQ(main().rpTake(), "");
}

TEST_F(Host, APanelThatHandsItselfBackAfterClosingLeavesTheLowerOne)
{
    main().loadExternalSwfPanel("HuntingHouse");
    main().loadExternalSwfPanel("Recruit");
    // The panel has already closed itself when the host is asked to remove one. The request must
    // count as done and not fall through to HuntingHouse below.
    screen("Recruit").owner()->destroy();
    main().removeExternalSwfPanel();
    EXPECT_THAT(stack(), ElementsAre("HuntingHouse"));
}

TEST_F(Host, ABattleWithinAStageLeavesTheStageStanding)
{
    startUp();
    // Clears away what starting up has opened, so that the list below holds only the stage and the
    // battle.
    main().removeAllChildsFromLoader();
    main().loadPanel("Panels.A");
    Character.battle.keepsStage = true;
    main().loadPanel("Combat.Battle", true);
    EXPECT_THAT(stack(), ElementsAre("Panels.A", "Combat.Battle"));
}

TEST_F(Host, NoBattleOpensOnEmptyTables)
{
    // startUp() is left out on purpose: with empty tables the host returns null and goes back to
    // the login with a notice.
    EXPECT_EQ(main().loadPanel("Combat.Battle", true), nullptr);
    EXPECT_TRUE(screen("Managers.LoginManager"));
    EXPECT_THAT(told(), ElementsAre("Game library not properly initialized. Trying to relogin"));
}

TEST_F(Host, LoggingOutEndsTheBattle)
{
    startUp();
    // The local pointer keeps the battle reachable after the logout has dropped the host's own.
    const auto battle = main().combat = main().loadPanel("Combat.Battle", true);
    Character.battle.isHard = true;
    main().logout();
    EXPECT_TRUE(battle->isClosed());
    EXPECT_FALSE(Character.battle.isHard);
    EXPECT_THAT(stack(), ElementsAre("Managers.LoginManager"));
}

TEST_F(Host, ANameThatIsEnteredTwiceIsAnError)
{
    Registry& registry = client().registry;
    registry.add<Probe>("Panels.Twice");
    // Screens and views are counted apart, so one of each may share a name. Only the second entry
    // of the same kind is reported.
    registry.view("Panels.Twice", &Tour::startUp);
    EXPECT_THAT(takeErrors(), testing::IsEmpty());
    registry.add<Probe>("Panels.Twice");
    registry.view("Panels.Twice", &Tour::logIn);
    EXPECT_THAT(takeErrors(),
                testing::ElementsAre("Registry: Two screens are called Panels.Twice: in a test and a test",
                                     "Registry: Two views are called Panels.Twice: in a test and a test"));
}

TEST_F(Host, AFeaturesStateIsFreshForEachCharacterUnlessItLastsForTheRun)
{
    struct Visit {
        int page = 1;
    };
    FeatureState<Visit> ofCharacter;
    FeatureState<Visit, Lasts::ForTheRun> ofRun;
    // Each event ends the session, so every round logs in anew and sets both pages to 7. A page
    // that reads 1 afterwards was reset to its initial value; one that still reads 7 was kept.
    const auto pagesAfter = [&](const std::function<void()>& event) {
        logIn();
        ofCharacter.page = ofRun.page = 7;
        event();
        return std::pair(ofCharacter.page, ofRun.page);
    };
    EXPECT_EQ(pagesAfter([&] { open("Panels.CharacterSelect"); }), std::pair(1, 7));
    EXPECT_EQ(pagesAfter([&] { main().logout(); }), std::pair(1, 7));
    // A restart begins a new run, the one event here that resets both.
    EXPECT_EQ(pagesAfter([&] { restart(); }), std::pair(1, 1));
}

} // namespace
