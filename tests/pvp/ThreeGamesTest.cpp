// Two players and somebody who watches them, each in a game of their own.
#include "pvp/PvPSocket.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPBattleManager.h"
#include "support/MeetingTest.h"

namespace {

class ThreeGames : public MeetingTest {
protected:
    // The announcement may or may not be there, so the wait accepts either its close button or the
    // ring's own button, once the socket is connected. A failed ASSERT leaves just this function,
    // not the test that called it.
    void enterRing()
    {
        click("btn_Scroll_Arena");
        wait(600);
        click("btn_Pvp");
        wait(600);
        const QString news = "announcementMC.btn_close";
        ASSERT_TRUE(comesTrue([&] { return PvPSocket.connected() && (canClick(news) || canClick("btn_join")); }));
        if (canClick(news))
            click(news);
    }

    // The button decides the role: the same room number is entered to fight or to watch.
    void enterRoom(const char* button)
    {
        click("btn_join");
        type("joinRoomMC.roomId", room);
        click(QString("joinRoomMC.") + button);
    }

    // The life that the plates show, whenever somebody's turn begins.
    void noteLife()
    {
        // Fighters are looked up by name and then by their team, so every game writes Heron's life
        // first, whichever side of the screen he is on.
        PvPSocket.on("Battle.action.ambush", scope, [this](const Value&) {
            const pvp::Battle& battle = *pvp::PvPBattleManager.getBattle();
            QStringList life;
            for (const char* name : {"Heron", "Stint"})
                if (const pvp::Fighter* fighter = battle.fighterWithId(characterId(name)))
                    life << battle.getObjectHolder(fighter->team)["hpText"].text();
            // A reading equal to the last one is dropped, so the notes list changes of life and
            // not turns.
            if (notes.isEmpty() || notes.last() != life.join(" : "))
                notes << life.join(" : ");
        });
    }

    // A skill, if one is ready.
    void act(int turn)
    {
        // The turn picks one of eight slots in rotation, so turn 9 tries skill_1. A slot under its
        // wash isn't ready, and the plain attack is used instead.
        const QString slot = "actionBar.skill_" + QString::number(turn % 8);
        click(shown(slot + ".wash") ? "actionBar.btnAttack" : slot);
        // If the bar is still there, the skill hasn't used up the turn, and an attack must end it
        // or the battle would stand still.
        if (shown("actionBar"))
            click("actionBar.btnAttack");
    }

    bool isOver() { return bool(screen("Popups.PvPBattleResult")); }

    const QString room = "101"; // the first of a server
    QStringList notes;
    Scope scope;
};

TEST_F(ThreeGames, ShowTheSameLifeAfterEveryTurnOfABattle)
{
    meet({"Heron", "Stint", "Crake"});
    all([&] { enterRing(); });
    as("Heron", [&] {
        click("btn_create");
        click("createRoomMC.stageMC.bg_0.bgContent");
        click("createRoomMC.btn_create_room");
        EXPECT_TRUE(comesTrue([&] { return text("roomMC.roomInfoMC.roomId") == room; }));
    });
    as("Stint", [&] {
        enterRoom("btn_join_room");
        // The button comes with the server's answer, so it is waited for. The ASSERT leaves only
        // this lambda if it fails.
        ASSERT_TRUE(comesTrue([&] { return canClick("roomMC.roomInfoMC.btn_ready"); }));
        click("roomMC.roomInfoMC.btn_ready");
    });
    as("Heron", [&] {
        ASSERT_TRUE(comesTrue([&] { return canClick("roomMC.roomInfoMC.btn_start"); }));
        click("roomMC.roomInfoMC.btn_start");
        EXPECT_TRUE(comesTrue([&] { return bool(screen("PvPBattle")); }));
    });
    as("Crake", [&] {
        enterRoom("btn_spectate_room");
        EXPECT_TRUE(comesTrue([&] { return bool(screen("PvPBattle")); }));
    });

    // The same loop serves fighters and watcher: whoever is shown no action bar simply waits for
    // the next turn or the end. The limit of 100 rounds keeps a battle that doesn't end from
    // holding the test for ever.
    all([&] {
        noteLife();
        for (int turn = 0; turn < 100 && !isOver(); ++turn) {
            comesTrue([&] { return isOver() || shown("actionBar"); });
            if (shown("actionBar"))
                act(turn);
        }
        ASSERT_TRUE(isOver());
        // With fewer than three readings the comparison below would prove little.
        EXPECT_GE(notes.size(), 3);
    });

    // Who has loaded later has missed a beginning.
    QList<QStringList> seen;
    // Each game passes in its own notes and gets back those of all three, in the order in which
    // they met.
    for (const QString& said : saidByAll(notes.join('\n')))
        seen << said.split('\n');
    ASSERT_EQ(seen.size(), 3);
    // The shortest list sets how much is compared, counted from the end. With 12, 12 and 10
    // readings, the last 10 of each must be equal.
    const qsizetype common = std::ranges::min(seen, {}, &QStringList::size).size();
    for (const QStringList& lives : seen)
        EXPECT_EQ(lives.last(common), seen[0].last(common));
    const QStringList results = saidByAll(shown("victoryMC") ? "victory" : "defeat");
    ASSERT_EQ(results.size(), 3);
    // Heron hosts and Stint is the enemy, so exactly one of them can have won.
    EXPECT_NE(results[0], results[1]);
    EXPECT_EQ(results[0], results[2]) << "who watches sides with the host";
}

} // namespace
