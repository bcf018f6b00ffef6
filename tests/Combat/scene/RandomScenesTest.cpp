// Battles between what the world deals, played on the scene. QUILLMOOR_BATTLES=300 plays that many.
#include "Combat/Rehearsal.h"
#include "Combat/controls/AutoOrder.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/rules/RandomBattle.h"
#include "Storage/NumberUtil.h"
#include "app/kit/BattleRewards.h"
#include "support/GameTest.h"

namespace {

constexpr int sceneShares = 4; // each is a test of its own, so that they run side by side

class RandomScenes : public GameTest, public testing::WithParamInterface<int> {
protected:
    // All characters of one battle have the same record. Auto battle takes the player's turns in two of three.
    Battle& deal(unsigned seed)
    {
        NumberUtil::replaceSource([dice = combat::SeededDice(seed)]() mutable { return dice.random(); });
        AutoPlay.autoOn = seed % 3 != 0;
        combat::Dealer dealer(world, seed);
        answer("CharacterService.getInfo", dealer.character());
        const QStringList allies{"char_3", dealer.next("npc", 1)};
        return rehearsal::beginFight(*this, {{dealer.next("enemy", 2), "char_2", dealer.next("enemy", 2)}, allies});
    }

    // Two enemies never die; from them the player runs after a while.
    void play(Battle& battle)
    {
        constexpr int longestTurn = 60'000, step = 250;
        const combat::Fight& fight = battle.fight();
        const bool isEndless = std::ranges::any_of(fight.enemy_team_players, combat::neverDies);
        const int mostTurns = isEndless ? 120 : 5000;
        const int& turns = fight.agility_bar_manager.turns;
        while (fight.vars.MATCH_RUNNING && turns < mostTurns) {
            const int turn = turns;
            for (int waited = 0; turns == turn && fight.vars.MATCH_RUNNING; waited += step) {
                ASSERT_LT(waited, longestTurn) << "turn " << turn << " doesn't end";
                const combat::CharacterModel* chooser = battle.controls().whoMayAct();
                // Auto battle leaves it to the player to sit out a turn in which it has nothing to use.
                if (!AutoPlay.autoOn || (chooser && chooser->actions_manager.isGreyedOut() && waited > 5000))
                    rehearsal::chooseAtRandom();
                wait(step);
            }
            ASSERT_LE(turns, turn + 1) << "a turn was passed twice";
        }
        ASSERT_TRUE(isEndless || !fight.vars.MATCH_RUNNING) << "it doesn't end";
        battle.runAway();
        wait(1500);
        ASSERT_TRUE(screen("Popups.MissionReward"));
    }

    combat::PackedWorld world;
};

TEST_P(RandomScenes, NeverStandStill)
{
    enterVillageAs("Bittern");
    const int battles = std::max(qEnvironmentVariableIntValue("QUILLMOOR_BATTLES"), 2 * sceneShares);
    for (int seed = GetParam(); seed < battles && !HasFailure(); seed += sceneShares) {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        play(deal(seed));
        EXPECT_THAT(takeErrors(), testing::IsEmpty());
        if (!HasFailure())
            returnFromBattle(main());
    }
}

INSTANTIATE_TEST_SUITE_P(Scene, RandomScenes, testing::Range(0, sceneShares));

} // namespace
