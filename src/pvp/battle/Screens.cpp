// Moments of real live battles, for the tour.
#include "app/Registry.h"
#include "pvp/Hub.h"
#include "pvp/PvPSocket.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPBattleManager.h"

namespace pvp {
namespace {

// False as well while no battle exists, so it can be polled before the match is found.
bool shows(const char* part)
{
    const Battle* battle = PvPBattleManager.getBattle();
    return battle && battle->clip[part].isVisible();
}

// In the ring. The server's clock goes with the game's, or no villager would ever act.
class Ring {
public:
    // The village must have been entered before a Ring is made, for this opens the ring's panel
    // from there.
    explicit Ring(Tour& tour) : tour(tour)
    {
        tour.open("id.kestrova.pvp.PvP");
        tour.click("announcementMC.btn_close");
    }

    Tour& tour;

    // Tests first and waits after, so a condition that holds already costs no time. Each round
    // lets the game run 100 ms and then moves the server's clock by as much. After 1800 rounds
    // without success the whole run is aborted, so a stuck battle can't hang the tour.
    void until(const std::function<bool()>& holds)
    {
        constexpr int step = 100, patience = 180'000;
        for (int waited = 0; !holds(); waited += step) {
            if (waited >= patience)
                qFatal("The live battle doesn't get any further.");
            tour.wait(step);
            time = time.addMSecs(step);
            tour.setServerTime(time);
        }
    }
    void pass(int milliseconds)
    {
        // The end is fixed when the lambda is made, not at each test. Time moves in whole steps,
        // so pass(250) ends after three of them, at 300 ms.
        until([&, end = time.addMSecs(milliseconds)] { return time >= end; });
    }

    // Has to come before awaitBlow, which reads the battle's fighters without asking whether there
    // is a battle.
    void findMatch()
    {
        tour.click("btn_quick");
        tour.click("matchSelectMC.btn_casual");
        until([] { return PvPBattleManager.getBattle(); });
    }
    void awaitTurn()
    {
        until([] { return shows("actionBar"); });
        pass(1600);
    }
    // To the moment at which that side loses life, however many turns that takes: blows miss.
    void awaitBlow(combat::Team victim)
    {
        // Looks the fighter up anew at each reading and keeps no pointer to it between the steps.
        const auto life = [victim] {
            return PvPBattleManager.getBattle()->fighter(victim)->character_manager.getCurrentHP();
        };
        auto before = life();
        bool isHit = false;
        // One round for each of the player's turns, each with the next skill of the bar: skill_0,
        // then skill_1, and so on. This is so for either victim, since the other side's blows fall
        // between the player's turns.
        for (int skill = 0; !isHit; ++skill) {
            awaitTurn();
            tour.click("actionBar.skill_" + QString::number(skill));
            // Each test compares life with the reading before it, not with that at the start. From
            // 500 to 500 is no hit, from 500 to 430 is one, and healing merely raises the mark.
            // isHit is assigned before the bar is looked at, so a blow counts even if the bar is
            // back by then.
            until([&] { return (isHit = life() < std::exchange(before, life())) || shows("actionBar"); });
        }
        pass(400);
    }

private:
    // A fixed start, so that the server's clock doesn't depend on the day of the run.
    QDateTime time{QDate(2026, 3, 10), QTime(), utc};
};

// The returned steps hold their own copy of the player's name. goOn is a plain function pointer,
// so the lambdas passed here can't capture anything and get all they need from the Ring, which
// lives until goOn returns.
Registry::Steps inBattle(const QString& player, void (*goOn)(Ring&))
{
    return [=](Tour& tour) {
        tour.enterVillageAs(player);
        Ring ring(tour);
        ring.findMatch();
        goOn(ring);
    };
}

void addLiveBattle(Registry& registry)
{
    registry.view("PvPBattle", inBattle("Heron", [](Ring& ring) { ring.awaitTurn(); }));
    registry.view("PvPBattle-loading", [](Tour& tour) {
        tour.enterVillage();
        Ring ring(tour);
        // The hub is found by the type of the screen's owner, and the battle is started on it
        // directly instead of through the buttons.
        for (const Clip& screen : tour.main().loader.children()) // no server knows this battle
            if (const auto hub = std::dynamic_pointer_cast<Hub>(screen.owner()))
                PvPBattleManager.initiateBattle(*hub, Value::record({{"hostId", 1}, {"enemyId", 6}}));
        tour.wait(600);
    });
    registry.view("PvPBattle-skill", inBattle("Bittern", [](Ring& ring) { ring.awaitBlow(combat::Team::Enemy); }));
    registry.view("PvPBattle-others-turn",
                  inBattle("Bittern", [](Ring& ring) { ring.awaitBlow(combat::Team::Player); }));
    registry.view("PvPBattle-tooltip", inBattle("Bittern", [](Ring& ring) {
                      ring.awaitTurn();
                      ring.tour.hover("actionBar.bl_0");
                      ring.tour.wait(100);
                  }));
    registry.view("PvPBattle-intelligence", [](Tour& tour) {
        tour.enterVillageAs("Bittern");
        // Changed before the match is looked for, so that the fighter enters the battle with this
        // class.
        tour.main().service("CharacterService.changeSpecialClass", asPlayer("skill_4002"));
        Ring ring(tour);
        ring.findMatch();
        ring.awaitTurn();
        tour.hover("actionBar.btnClassSkill_1");
        tour.wait(500);
    });
    registry.view("PvPBattle-chat", inBattle("Heron", [](Ring& ring) {
                      ring.awaitTurn();
                      for (const char* line : {"Any letters?", "No? Then we fight.", "I have one. It is from you."}) {
                          ring.tour.type("chatBoxMc.chatInputMc", line);
                          ring.tour.press(Qt::Key_Return);
                          ring.pass(3000);
                      }
                  }));
    registry.view("PvPBattle-leaving", inBattle("Heron", [](Ring& ring) {
                      ring.awaitTurn();
                      ring.tour.click("btn_close");
                  }));
    registry.view("PvPBattle-options", inBattle("Heron", [](Ring& ring) {
                      ring.awaitTurn();
                      ring.tour.click("btn_UI_Option");
                  }));
    registry.view("PvPBattle-lost-connection", inBattle("Heron", [](Ring& ring) {
                      ring.awaitTurn();
                      PvPSocket.disconnect();
                  }));
    registry.view("PvPBattle-silent-line", inBattle("Heron", [](Ring& ring) {
                      ring.awaitTurn();
                      ring.tour.wait(50'000); // the server's clock stands
                  }));
    // No findMatch here: the battle watched is the first in the list of live matches, and the
    // figure of the enemy tells that it has been set up.
    registry.view("PvPBattle-spectator", [](Tour& tour) {
        tour.enterVillage();
        Ring ring(tour);
        tour.click("btn_live");
        tour.wait(800);
        tour.click("liveMatchesMC.matchMC0.btn_watch");
        ring.until([] { return shows("enemyMc_0"); });
        ring.pass(8000);
    });
    registry.view("PvPBattle-end", inBattle("Bittern", [](Ring& ring) {
                      // The end leaves the battle in place under its result, so vars can still be
                      // read after the last blow. Each turn has a patience of its own, so the
                      // length of the whole fight isn't limited.
                      while (PvPBattleManager.getBattle()->vars.matchRunning) {
                          ring.until(
                              [] { return shows("actionBar") || !PvPBattleManager.getBattle()->vars.matchRunning; });
                          // The wait also ends when the match does, and then there may be no bar
                          // to click.
                          if (shows("actionBar"))
                              ring.tour.click("actionBar.btnAttack");
                      }
                      ring.pass(1000);
                  }));
}

const Screens battleScreens{addLiveBattle};

} // namespace
} // namespace pvp
