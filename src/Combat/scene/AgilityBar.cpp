/*
 * Draws the race for the next turn as heads that slide along the bar. The heads are made once, in
 * the order of the Fight's runners, and are matched to them by index afterwards, so that list must
 * keep its order and length while the bar exists. A run first sorts out colour and depth, then
 * moves the heads by a tween that takes the callback for their arrival.
 */
#include "Combat/scene/AgilityBar.h"

#include "Combat/Battle.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/fighters/Fighter.h"
#include "multiplayer/battle/AgilityHead.h"

namespace {

constexpr int timeOfRun = 800;
constexpr ColorTransform outOfTheRace{.multiplier = {0.35f, 0.35f, 0.4f, 1}};

} // namespace

AgilityBar::AgilityBar(Battle& battle) : battle(battle)
{
    for (const auto& runner : battle.fight().agility_bar_manager.team_headMc_agility) {
        combat::Fighter& fighter = *runner.fighter;
        heads.push_back(battle.clip["atbBar.holder"].add(
            makeRunner(battle.main, fighter.place.team, battle.figures().getHead(fighter), !fighter.isCharacter())));
    }
    battle.clip["atbBar"].show();
}

// The actor runs in front of those who arrive with it. The fallen wait at the start, dark and behind the others.
void AgilityBar::moveHeads(Scope::Action arrived)
{
    const combat::AgilityBarManager& race = battle.fight().agility_bar_manager;
    for (size_t index = 0; index < heads.size(); ++index) {
        const combat::Fighter& fighter = *race.team_headMc_agility[index].fighter;
        const Clip& head = heads[index];
        head.setColorTransform(fighter.isDead() ? outOfTheRace : ColorTransform());
        if (fighter.isDead())
            head.parent().addAt(head, 0);
        else if (fighter.place == race.ambush)
            head.parent().add(head);
    }
    // A run still under way is dropped first, or two tweens would set the same positions.
    scope.clear();
    scope.tween(
        0, 1, timeOfRun, Ease::Linear, [this](double share) { placeHeads(share); }, std::move(arrived));
}

void AgilityBar::placeHeads(double share)
{
    const auto& runners = battle.fight().agility_bar_manager.team_headMc_agility;
    // A head going from 20 to 60 stands at 30 after a quarter of the run.
    for (size_t index = 0; index < heads.size(); ++index)
        heads[index].setX(std::lerp(runners[index].from, runners[index].position, share));
}
