/*
 * Plays the daily duel with a kage through the real screens, against a local server whose clock is
 * set by hand. The first test goes from the event menu through a won duel to its rewards, then
 * moves the clock across midnight to see the duel return. The second loses the reply to the
 * starting call, tries again and loses the duel, after which that day's chance is gone. Both need
 * the clock set first, because what the screen offers depends on the day.
 */
#include "features/hunts/Hunter.h"

namespace kageBattleTest {
namespace {

const QString in = "panelMC.";

class KagesDuel : public Hunter {
protected:
    KagesDuel() { server.setTime(QDate(2026, 3, 10).startOfDay(utc)); }

    void lose()
    {
        // The battle is ended from outside, which waits until a turn has come round.
        rehearsal::waitForTurn(*this);
        BattleManager.getBattle()->endBattle(false);
        waitForRewards();
    }
};

TEST_F(KagesDuel, WhoeverWinsIsPaidAndWearsTheHatUntilMidnight)
{
    // A recruit is hired beforehand, so that the duel can be seen to leave him out and to give him
    // back afterwards.
    server.setCharacter(Value::record({{"recruits", QStringList{"npc_3"}}}));
    enterVillage();
    for (const char* button : {"btn_EventMenu", "panelMC.btn_mainevent", "panelMC.gridMC.item_2"})
        click(button);
    EXPECT_EQ(text(in + "txtRank") + ": " + text(in + "txtName"), "Strongest Jounin: Kage Gorse");
    const qint64 gold = Character.gold();
    const int gifts = owned("material_04");
    click(in + "btnDuel");
    // The button just asks for confirmation; the server hears nothing before that.
    EXPECT_TRUE(server.calls("KageEvent.startBattle").empty());
    click("btn_confirm");
    rehearsal::waitForTurn(*this);
    EXPECT_EQ(BattleManager.getBattle()->fight().character_team_players.size(), 1) << "without Tuft";
    winOutright();
    // The hat may be among the rewards, so the expected line depends on whether it was won.
    EXPECT_EQ(text("battleStatus"), owned("hair_79_0") ? "The hat is yours!" : "Kage until midnight!");
    takeRewards();
    EXPECT_EQ(text("rekrut"), "1/2") << "and Tuft has waited";
    EXPECT_EQ(Character.gold(), gold + 6800);
    EXPECT_EQ(owned("material_04"), gifts + 3);
    expectInStep({"material_04"});

    server.setTime({QDate(2026, 3, 10), QTime(23, 59), utc});
    open("KageBattle");
    EXPECT_EQ(text(in + "txtRank") + ": " + text(in + "txtName"), "Kage until midnight: Heron");
    EXPECT_FALSE(shown(in + "btnDuel") || shown("kageMC"));
    EXPECT_EQ(text(in + "nextMC.txt"), "0 h 1 min");

    server.setTime(QDate(2026, 3, 11).startOfDay(utc));
    // The screen stays open over midnight: 70 seconds outlast the one minute that its countdown
    // showed.
    wait(70'000);
    EXPECT_TRUE(shown(in + "btnDuel"));
}

TEST_F(KagesDuel, OnlyADuelThatWasFoughtIsTodays)
{
    enterVillage();
    open("KageBattle");
    // Without an answer no duel begins, so the button has to stay for another try.
    server.loseReply("KageEvent.startBattle");
    click(in + "btnDuel");
    EXPECT_TRUE(shown(in + "btnDuel"));

    wait(5000);
    server.restoreAll();
    click(in + "btnDuel");
    lose();
    takeRewards();
    open("KageBattle");
    EXPECT_EQ(at("clothsMC").currentLabel(), "drawn");
    EXPECT_TRUE(text(in + "txtSays").startsWith("Adjourned"));
    EXPECT_FALSE(shown(in + "btnDuel"));
}

} // namespace
} // namespace kageBattleTest
