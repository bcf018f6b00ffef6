/*
 * Plays the weekly boss through its own screen: starting a fight, falling, running away and
 * collecting the reward. A test enters the village first, then starts by goToFight or by its own
 * clicks, and reads the outcome from the tries, the damage and the player's row on the roll. The
 * running battle is reached through the shared BattleManager and Character, so what one fight
 * leaves there could show in the next.
 */
#include "Combat/Battle.h"
#include "features/hunts/Hunter.h"

namespace worldBossTest {
namespace {

class Watchtower : public Hunter {
protected:
    void goToFight()
    {
        enterVillage();
        click("btn_WorldBossHud");
        click("btn_fight");
        rehearsal::waitForTurn(*this);
    }

    // Searches name_0 to name_6 for the row marked "player" and joins its place, name and share,
    // as in "3 Heron 0.4 %". The result is empty if no row is marked.
    QString ownName()
    {
        for (int place = 0; place < 7; ++place)
            if (const Clip name = at(QString("name_%1").arg(place)); name["bgMC"].currentLabel() == "player")
                return name["placeTxt"].text() + ' ' + name["nameTxt"].text() + ' ' + name["shareTxt"].text();
        return {};
    }
};

TEST_F(Watchtower, AFightLastsTenTurnsAndLeadsToAPlaceOnTheRoll)
{
    goToFight();
    EXPECT_EQ(text("totalDamageHint.turnTxt"), "10 Turns remaining.");
    const combat::HealthManager& life = foe()->health_manager;
    EXPECT_EQ(life.current_hp, Character.battle.worldBoss->LOCAL_HP);
    EXPECT_GT(life.max_hp, life.getMaxHP()) << "percentages are taken of an ordinary boss's life";

    rehearsal::fightToTheEnd(*this);
    // The dots have to go because txt_dmg is compared as bare digits: 12.345 in the hint must
    // match +12345.
    const QString damage = text("totalDamageHint.dmgTxt").remove('.');
    EXPECT_EQ(text("battleStatus"), "It felt that!");
    EXPECT_EQ(text("txt_dmg"), "+" + damage);
    takeRewards();
    expectInStep();
    EXPECT_EQ(text("triesTxt"), "2 tries today");
    EXPECT_THAT(ownName().toStdString(), testing::MatchesRegex("[1-7] Heron 0\\.[1-9] %"));
}

TEST_F(Watchtower, WhoFallsHasStillStruck)
{
    goToFight();
    foe()->health_manager.reduceHealth(3000);
    combat::HealthManager& life = BattleManager.getBattle()->fight().at(combat::mainPlayer)->health_manager;
    life.reduceHealth(life.max_hp, "Poison -");
    // The dodge moves the battle on without striking, so the reward can be held to exactly the
    // 3000 dealt above.
    click("actionBar.btnDodge");
    waitForRewards();
    EXPECT_EQ(text("txt_dmg"), "+3000");
    takeRewards();
    EXPECT_NE(ownName(), "");
}

TEST_F(Watchtower, AStartThatIsLostCostsNoTry)
{
    enterVillage();
    open("WorldBoss");
    server.loseReply("WorldBoss.startBattle");
    click("btn_fight");
    wait(5000);
    EXPECT_EQ(text("triesTxt"), "3 tries today");
    server.restoreAll();
    click("btn_fight");
    EXPECT_TRUE(rehearsal::waitForTurn(*this));
}

TEST_F(Watchtower, WhoStaysOverTheTurnOfTheWeekSeesTheNextCreature)
{
    server.setTime({QDate(2026, 3, 15), QTime(23, 59), utc});
    enterVillage();
    open("WorldBoss");
    // This is the night from Sunday to Monday. The 70 seconds leave an open screen more than a
    // minute to notice it.
    server.setTime(QDate(2026, 3, 16).startOfDay(utc));
    wait(70'000);
    EXPECT_EQ(text("bossTxt"), "Dowager Toad");

    server.setTime(QDate(2026, 3, 23).startOfDay(utc));
    // Nothing waits between the new week and this click, so the start itself has to find that the
    // creature shown is gone.
    click("btn_fight");
    EXPECT_THAT(told(), Contains("It has gone with the tide, and something else has come in."));
    EXPECT_EQ(text("bossTxt"), "Last Guest");
}

TEST_F(Watchtower, TeammatesStayBehindOnlyIfThePlayerSaysSo)
{
    enterVillage();
    Character.character_recruit_ids = QStringList{"npc_3"};
    open("WorldBoss");
    click("btn_fight");
    EXPECT_TRUE(server.calls("WorldBoss.startBattle").empty());
    click("btn_confirm");
    rehearsal::waitForTurn(*this);
    EXPECT_EQ(BattleManager.getBattle()->fight().character_team_players.size(), 1);
}

TEST_F(Watchtower, WhoRunsTakesNothingAlongToTheNextBattle)
{
    goToFight();
    click("actionBar.btnRun");
    EXPECT_TRUE(text("txtMc.txt").endsWith("It costs you this try, and your damage won't count."));
    click("btn_confirm");
    takeRewards();
    EXPECT_EQ(text("triesTxt"), "2 tries today");
    rehearsal::beginMission(*this, "msn_2");
    EXPECT_FALSE(BattleManager.getBattle()->fight().setup.worldBoss);
}

} // namespace
} // namespace worldBossTest
