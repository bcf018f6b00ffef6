/*
 * Decides whose turn comes next by racing heads along a bar of 600, and settles deaths, revives
 * and the outcome between turns. startRun closes a turn; if the battle goes on, checkAmbush runs
 * the race and leaves the winner in ambush, from which onAmbush opens the next turn. Positions and
 * overruns stay in the runners from race to race, so setupHeadsAndAgility must have filled them
 * first. The outcome check also serves during a turn, as it moves targets off fallen enemies.
 */
#include "Combat/rules/flow/AgilityBarManager.h"

#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/flow/Rolls.h"
#include "Combat/rules/flow/Turn.h"

namespace combat {
namespace {

using Runner = AgilityBarManager::Runner;

// The steps are scaled down once the largest agility reaches 60, where the quotient first exceeds
// 2.
constexpr int action_bar_divider = 20;

// Of two that reach the end together, the earlier acts.
constexpr Place runningOrder[] = {
    {Team::Enemy, 0},        {Team::Player, 0},      {Team::Player, 1},       {Team::Enemy, 1},
    {Team::Player, 2},       {Team::Enemy, 2},       {Team::Player, 0, true}, {Team::Enemy, 0, true},
    {Team::Player, 1, true}, {Team::Enemy, 1, true}, {Team::Player, 2, true}, {Team::Enemy, 2, true},
};

// How far each head goes in one pass. Where nobody would get anywhere, all go alike.
std::vector<double> stepsOf(const std::vector<Runner>& runners)
{
    int largest = 0;
    for (const Runner& runner : runners)
        largest = std::max(largest, runner.agility);
    const int to_repeat_number = largest / action_bar_divider;

    std::vector<double> steps;
    bool anybodyMoves = false;
    for (const Runner& runner : runners) {
        const double agility = runner.agility;
        // Smaller steps keep the overruns short. With a largest agility of 95 the divisor is 4, so
        // 95 steps 23.8 and 60 steps 15.
        steps.push_back(to_repeat_number > 2 ? double(roundHalfUp(agility / to_repeat_number * 10)) / 10 : agility);
        anybodyMoves |= steps.back() > 0 && !runner.fighter->isDead();
    }
    // If no living head moved, the loop in checkAmbush would never end.
    if (!anybodyMoves)
        std::ranges::fill(steps, 1);
    return steps;
}

// Moves every head once, and answers the one that has won the race, if any has.
Runner* runOnePass(std::vector<Runner>& runners, const std::vector<double>& steps)
{
    constexpr double end = AgilityBarManager::action_bar_width;
    Runner* leader = nullptr;
    double farthest = 0;
    for (size_t index = 0; index < runners.size(); ++index) {
        Runner& runner = runners[index];
        // The overrun of the pass before is spent here, so it counts once.
        double reached = runner.position + steps[index] + std::exchange(runner.plus_x_next_round, 0);
        if (runner.fighter->isDead())
            runner.from = reached = 0;
        // The strict comparison leaves a tie to the earlier runner.
        if (reached >= end && reached > farthest) {
            leader = &runner;
            farthest = reached;
        }
        // From 590 a step of 23.8 reaches 613.8: the head stops at 600 and 13.8 is carried over. A
        // loser that also got there keeps both for the next race.
        runner.position = std::min(reached, end);
        runner.plus_x_next_round = reached - runner.position;
    }
    return leader;
}

} // namespace

void AgilityBarManager::setupHeadsAndAgility()
{
    for (const Place place : runningOrder)
        if (Fighter* fighter = fight.at(place))
            team_headMc_agility.push_back({fighter, cut(fighter->getAgility())});
    player_turns = fight.setup.MAX_TURNS.value_or(player_turns);
}

void AgilityBarManager::startRun()
{
    if (std::exchange(enable_actions, false))
        for (const Place place : {mainPlayer, Place{Team::Enemy}})
            if (fight.isMainPlayer(place))
                fight.at(place)->asCharacter()->actions_manager.greyOutActions(false);
    fight.scene.turnEnds();
    if (!fight.vars.MATCH_RUNNING)
        return;

    // Deaths are shown and revives tried before the outcome is judged, or a main player who can
    // still rise would lose the battle. A revive that has begun passes the turn itself, hence the
    // return.
    checkPlayDeadAnimation();
    if (startsRevive())
        return;

    switch (checkForBattleStatus()) {
    case Status::Lost: fight.endBattle(false); break;
    case Status::Won:
        playWinAnimationToSelfAndTeammates();
        fight.endBattle(true);
        break;
    case Status::Undecided: ++turns; checkAmbush();
    }
}

void AgilityBarManager::checkPlayDeadAnimation()
{
    // The list is emptied before the loop, so no death is shown from it twice.
    for (Fighter* fallen : std::exchange(fight.PLAY_DEAD_ANIMATION, {}))
        fallen->health_manager.playDeadAnimation();
}

bool AgilityBarManager::startsRevive()
{
    // Both teams are asked about the first talent before anyone is asked about the second. Only
    // one revive starts per call; others wait for the next.
    for (const auto check : {&HealthManager::checkActivateUnyielding, &HealthManager::checkReviveEOM})
        for (const Team team : {Team::Player, Team::Enemy})
            for (Fighter* fighter : fight.team(team))
                if ((fighter->health_manager.*check)())
                    return true;
    return false;
}

void AgilityBarManager::checkAmbush()
{
    std::vector<Runner>& runners = team_headMc_agility;
    // Dead heads are held at 0, so without a living one the race would have no winner.
    if (std::ranges::all_of(runners, [](const Runner& runner) { return runner.fighter->isDead(); }))
        return;

    // The last actor sets out from its overrun instead of from the end of the bar.
    if (last_ambush_index >= 0)
        runners[last_ambush_index].position = std::exchange(runners[last_ambush_index].plus_x_next_round, 0);
    for (Runner& runner : runners) {
        // Read afresh for each race, so that changes to agility since the last one count.
        runner.agility = cut(runner.fighter->getAgility());
        runner.from = runner.position;
    }

    const std::vector<double> steps = stepsOf(runners);
    const Runner* actor = nullptr;
    while (!actor)
        actor = runOnePass(runners, steps);

    last_ambush_index = int(actor - runners.data());
    ambush = actor->fighter->place;
    fight.scene.moveHeads();
}

void AgilityBarManager::onAmbush()
{
    if (!fight.vars.MATCH_RUNNING)
        return;
    // Kept aside so that the countdown goes by the turn that was opened, even if ambush has
    // changed by then.
    const Place actor = ambush;
    setupViewForAmbush(*fight.at(actor));
    if (actor == mainPlayer)
        --player_turns;
}

AgilityBarManager::Status AgilityBarManager::checkForBattleStatus()
{
    const Twist twist = fight.setup.twist;
    const bool isJouninExam =
        twist == Twist::JouninStage4 || twist == Twist::JouninStage5 || twist == Twist::JouninStage5Again;
    // Defeat is tested first, so it stands even if the last enemy has fallen too. In the exams the
    // death of any fighter in this list loses, otherwise only the main player's.
    for (const Fighter* fighter : fight.character_team_players)
        if (fighter->isDead() && (fighter->place == mainPlayer || isJouninExam))
            return Status::Lost;

    std::vector<int> living;
    for (const Fighter* enemy : fight.enemy_team_players)
        if (!enemy->isDead())
            living.push_back(enemy->place.slot);
    // In the exams the battle is won as soon as the enemy in slot 0 has fallen, whoever else
    // lives.
    if (living.empty() || (isJouninExam && living.front() != 0))
        return Status::Won;
    replaceFallenTargets(living);
    return Status::Undecided;
}

// A fallen target passes to the next enemy that lives, and after the last one to any of them.
void AgilityBarManager::replaceFallenTargets(const std::vector<int>& living)
{
    // The slots must be ascending and not empty, which the caller sees to. With 0 and 2 living, a
    // fallen 1 passes to 2, and a fallen 3 to either by the dice.
    const auto successorOf = [&](int fallen) {
        const auto next = std::ranges::upper_bound(living, fallen);
        return next != living.end() ? *next : living[fight.dice.indexIn(living.size())];
    };
    const auto hasFallen = [&](int slot) { return !std::ranges::binary_search(living, slot); };

    BattleVars& vars = fight.vars;
    // Compared before either target changes. If both were the same, they stay together instead of
    // drawing separate successors.
    const bool aimsAsChosen = vars.PLAYER_TARGET == vars.MASTER_PLAYER_TARGET;
    if (hasFallen(vars.MASTER_PLAYER_TARGET))
        chooseTarget(fight, successorOf(vars.MASTER_PLAYER_TARGET));
    if (ambush.team == Team::Player && hasFallen(vars.PLAYER_TARGET)) // an answer goes to nobody else
        vars.PLAYER_TARGET = aimsAsChosen ? vars.MASTER_PLAYER_TARGET : successorOf(vars.PLAYER_TARGET);
}

void AgilityBarManager::playWinAnimationToSelfAndTeammates()
{
    for (Fighter* fighter : fight.character_team_players)
        if (fighter->isCharacter() && !fighter->isDead())
            fighter->playAnimation("win");
}

void AgilityBarManager::endWithLastTurn()
{
    // onAmbush counts down as the turn opens, so with MAX_TURNS of 3 the count is 0 during the
    // third turn. The battle then ends as won, whatever life the enemy has left.
    if (!fight.setup.MAX_TURNS || player_turns > 0 || !fight.vars.MATCH_RUNNING)
        return;
    fight.at(mainPlayer)->playAnimation("standby");
    playWinAnimationToSelfAndTeammates();
    fight.enemy_team_players.front()->playAnimation("dead");
    fight.endBattle(true);
}

} // namespace combat
