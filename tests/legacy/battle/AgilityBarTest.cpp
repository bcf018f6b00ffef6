/*
 * Moves the agility bar's markers through timed runs and reads their x in atbBar.holder
 * afterwards. A run is given in seconds with a list of places by fighter id, and frames() carries
 * it on. The cases settle when a run reports its end, whose markers it leaves out, and how an
 * enemy of several parts shares one marker.
 */
#include "legacy/client/battle/AgilityBar.h"
#include "legacy/support/BattleTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyAgilityBar : BattleTest {
    // A part of an enemy that is made of three.
    struct Part : TestFighter {
        using TestFighter::TestFighter;
        int limb() const override { return 3; }
    };

    Clip marker(const char* name) const { return screen->clip["atbBar.holder"][name]; }
    static Value to(const FighterPtr& fighter, double place)
    {
        return Value::record({{"charId", fighter->getCharacterId()}, {"moveTo", place}});
    }
    AgilityBar& bar = the<AgilityBar>();
};

TEST_F(LegacyAgilityBar, TheLivingRunAndTheClientHearsOfTheirEnd)
{
    const auto boar = enemy(), heron = enemy(), friendly = fighter(FighterType::TYPE_AICHARACTER);
    begin(Battle::TYPE_LOCAL, {boar, heron}, {friendly});
    heard();
    bar.tweenATB(1, {to(hero, 300), to(boar, 200), to(heron, 400), to(friendly, 600)});
    frames(20);
    EXPECT_NEAR(marker("main_char").x(), 150, 10);

    boar->isDead = true;
    // The unknown id 9999 must be passed over without stopping the hero's run, and the fallen boar
    // returns to 0 instead of heading for 500.
    bar.tweenATB(1, {to(hero, 400), to(boar, 500), Value::record({{"charId", 9999}, {"moveTo", 9}})});
    EXPECT_EQ(marker("enemy_0").x(), 0);
    // Twenty frames of the first run are gone, so its end, about 40 frames after its start, would
    // fall within these 39.
    frames(39);
    EXPECT_THAT(heard(), IsEmpty()); // the first run no longer counts
    frames(2);
    EXPECT_THAT(heard(), ElementsAre("action"));
    EXPECT_EQ(told()["charId"], hero->getCharacterId());
    EXPECT_EQ(marker("main_char").x(), 400);
    EXPECT_EQ(marker("enemy_0").x(), 0);

    // Reset sends back a marker that has reached 600; one at 599 keeps its place.
    marker("party_0").setX(600);
    marker("enemy_1").setX(599);
    bar.resetATBPosition();
    EXPECT_EQ(marker("party_0").x(), 0);
    EXPECT_EQ(marker("enemy_1").x(), 599);
}

TEST_F(LegacyAgilityBar, AnEnemyOfSeveralPartsRunsAsOne)
{
    std::vector<TestFighterPtr> parts;
    for (const int id : {501, 500, 502})
        parts.push_back(std::make_shared<Part>(context, FighterType::TYPE_ENEMY, TestFighter::Fields{{Key::ID, id}}));
    begin(Battle::TYPE_LOCAL, parts);
    EXPECT_EQ(screen->clip["atbBar.holder"].childCount(), 2);
    parts[2]->isDead = true;
    // The dead part stands first in the list and its 250 wins; the living part's 100 moves
    // nothing.
    bar.tweenATB(0.1, {to(parts[2], 250), to(parts[1], 100)});
    frames(8);
    EXPECT_EQ(marker("enemy_0").x(), 250);
}

} // namespace
