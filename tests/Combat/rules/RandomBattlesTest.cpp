// QUILLMOOR_BATTLES=10000 plays that many in place of the short stretch.
#include "Combat/rules/RandomBattle.h"

#include <gtest/gtest.h>

#include <QCryptographicHash>

namespace combat {
namespace {

// Holds every fighter's pools to their bounds, and keeps a digest of all that was shown.
class Inspector : public Referee {
public:
    using Referee::Referee;

    QString fault;
    QCryptographicHash shown{QCryptographicHash::Md5};

    void showText(Place place, const QString& text) override
    {
        // The digest takes in team, slot and text in the order of showing, so two battles agree
        // only if the same words appeared over the same fighters in the same sequence.
        shown.addData((place.teamName() + QString::number(place.slot) + text).toUtf8());
    }

    void moveHeads() override
    {
        // The count goes up here and comes down in the callback queued below, so a second call
        // before that callback has run raises it to 2, which is the fault.
        if (++racesUnderWay > 1)
            fault = "the turn was passed twice";
        for (const auto& runner : fight.agility_bar_manager.team_headMc_agility)
            inspect(*runner.fighter);
        after(0, [this] { --racesUnderWay; });
        Referee::moveHeads();
    }

    // In every fifth turn no movie comes.
    void loadFollowUp(const QString&, std::function<void(bool)> loaded) override
    {
        // The remainder is worked out when the movie is asked for, not when the callback runs, so
        // turns that pass in between don't change the answer.
        after(0, std::bind(std::move(loaded), fight.agility_bar_manager.turns % 5 != 0));
    }

private:
    void inspect(const Fighter& fighter)
    {
        const HealthManager& pools = fighter.health_manager;
        for (const auto& [name, value, maximum] : {std::tuple("HP", pools.current_hp, pools.max_hp),
                                                   {"CP", pools.current_cp, pools.max_cp},
                                                   {"SP", pools.current_sp, pools.max_sp}})
            if (value < 0 || value > maximum)
                fault =
                    QString("%1 has %2 of %3 %4").arg(fighter.player_identification).arg(value).arg(maximum).arg(name);
    }

    int racesUnderWay = 0;
};

// Like the computer, but it enters sage mode when it can.
void chooseAsASage(CharacterModel& character, const std::function<void(CharacterModel&)>& otherwise)
{
    if (character.actions_manager.canUseSageMode())
        character.actions_manager.useSageMode();
    else
        otherwise(character);
}

std::string describeFighters(const Fight& fight)
{
    QString text;
    for (const auto& runner : fight.agility_bar_manager.team_headMc_agility) {
        const Fighter& fighter = *runner.fighter;
        text += QString("\n%1, %2 of %3 HP:")
                    .arg(fighter.player_identification)
                    .arg(fighter.health_manager.current_hp)
                    .arg(fighter.health_manager.max_hp);
        for (const Effect& effect : fighter.effects_manager.getActiveEffects())
            text += QString(" %1 %2").arg(effect.key()).arg(effect.duration());
    }
    return text.toStdString();
}

QByteArray playRandomBattle(PackedWorld& world, unsigned seed, bool isMatch)
{
    constexpr int patience = 5000; // turns
    SCOPED_TRACE(testing::Message() << (isMatch ? "match" : "mission") << " of seed " << seed);
    SeededDice dice(seed);
    Inspector inspector({.background = "mission_01", .teammate_controllable = seed % 3 == 0}, world.own.tables, dice);
    // The bind copies the present choice before the new one is assigned, so the sage's chooser
    // falls back on the earlier one and doesn't call itself.
    inspector.choose = std::bind(chooseAsASage, std::placeholders::_1, inspector.choose);
    Dealer dealer(world, seed);
    isMatch ? dealer.dealMatch(inspector) : dealer.dealMission(inspector);
    if (std::ranges::any_of(inspector.fight.enemy_team_players, neverDies))
        inspector.fight.setup.MAX_TURNS = 7;

    inspector.start();
    const AgilityBarManager& bar = inspector.fight.agility_bar_manager;
    // Steps are limited to 100000 besides the 5000 turns, so that a battle which keeps stepping
    // without passing a turn ends too.
    for (int steps = 0; bar.turns < patience && steps < 20 * patience && inspector.fault.isEmpty() && inspector.step();)
        ++steps;
    EXPECT_EQ(inspector.fault.toStdString(), "") << "in turn " << bar.turns;
    // A fault stops the loop before anyone may have won, so a missing result isn't reported as a
    // second failure then.
    EXPECT_TRUE(inspector.won.has_value() || !inspector.fault.isEmpty())
        << "it hasn't ended in turn " << bar.turns << describeFighters(inspector.fight);
    return inspector.shown.result();
}

// Each of the shares is a test of its own, so that they run side by side.
constexpr int battleShares = 4;
struct RandomBattles : testing::TestWithParam<int> {
    PackedWorld world;
};

TEST_P(RandomBattles, EndAndKeepEveryPoolWithinBounds)
{
    // Weapons are dealt two a battle, and theirs is the deck that takes longest.
    const int wanted = qEnvironmentVariableIntValue("QUILLMOOR_BATTLES");
    // A deck of 100 weapons gives 51 battles; an unset or unreadable variable counts as 0 and
    // leaves this number in force.
    const int battles = wanted > 0 ? wanted : int(world.decks["weapon-effect"].size()) / 2 + 1;
    ASSERT_GT(battles, 1);
    // Share 1 plays seeds 1, 5, 9 and so on. With 30 enemies in the deck, matches begin at seed 11
    // and take only odd seeds, so shares 0 and 2 play missions alone.
    for (int seed = GetParam(); seed < battles; seed += battleShares)
        playRandomBattle(world, seed, seed >= world.decks["enemy"].size() / 3 + 1 && seed % 2 == 1);
}

TEST_P(RandomBattles, AreTheSameForTheSameSeed)
{
    const bool isMatch = GetParam() % 2 == 0;
    const QByteArray first = playRandomBattle(world, GetParam(), isMatch);
    // The battle of another seed stands between the two equal ones: it shows that the digest tells
    // battles apart, and gives leftovers in the shared world a chance to alter the repeat.
    EXPECT_NE(playRandomBattle(world, GetParam() + battleShares, isMatch), first);
    EXPECT_EQ(playRandomBattle(world, GetParam(), isMatch), first) << "a battle has left something in the tables";
}

INSTANTIATE_TEST_SUITE_P(Rules, RandomBattles, testing::Range(0, battleShares));

} // namespace
} // namespace combat
