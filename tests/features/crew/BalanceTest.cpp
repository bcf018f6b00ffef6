// The foes at the castles grow with the player, and are meant for a team. These battles are fought on auto.
#include "Storage/EnemyInfo.h"
#include "app/Call.h"
#include "features/crew/CrewTest.h"
#include "support/AutoReferee.h"

namespace crewBalance {
namespace {

using namespace combat;

class CrewFoes : public CrewTest, public testing::WithParamInterface<const char*> {
protected:
    static constexpr int battles = 10;

    struct Tally {
        int wins = 0;
        double lifeLeft = 0; // in per cent
    };

    // The companions are the hero's equals.
    static Tally fight(const Value& hero, int companions, const Value& boss)
    {
        constexpr int patience = 5000;
        Tally tally;
        for (unsigned seed = 0; seed < battles; ++seed) {
            SeededDice dice(seed);
            AutoReferee referee({.BATTLE_MODE = BattleVars::CREW_MATCH.toString()}, dice);
            const HealthManager& life = referee.addCharacter(Team::Player, "char_1", hero.copy()).health_manager;
            for (int place = 0; place < companions; ++place)
                referee.addCharacter(Team::Player, "char_" + QString::number(place + 2), hero.copy());
            for (const QString& id : boss["id"].toStringList())
                referee.fight.addEnemy(Team::Enemy, id, EnemyInfo.getCopy(id));
            referee.start();
            for (int steps = 0; steps < patience && referee.step();)
                ++steps;
            tally.wins += referee.won.value_or(false);
            tally.lifeLeft += 100.0 * life.current_hp / life.max_hp / battles;
        }
        return tally;
    }
};

TEST_P(CrewFoes, HurtOneAloneAndFallToThree)
{
    enterVillageAs(GetParam());
    Value hero;
    main().service("CharacterService.getInfo", asPlayer(Character.char_id, "CREW"),
                   [&](const Value& record) { hero = record; });
    settle();
    for (const Value& boss : crew::gameData()["boss"]) {
        SCOPED_TRACE(boss["name"].toString().toStdString());
        EXPECT_LT(fight(hero, 0, boss).lifeLeft, 95);
        EXPECT_GE(fight(hero, 2, boss).wins, 8);
    }
}

INSTANTIATE_TEST_SUITE_P(, CrewFoes, testing::Values("Stint", "Heron", "Crake", "Bittern"));

} // namespace
} // namespace crewBalance
