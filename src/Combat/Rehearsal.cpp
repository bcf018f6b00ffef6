/*
 * Drives real battles from a script. The begin functions enter the village if no character is
 * loaded, start a fight or a mission and return its scene. waitUntil lets time pass in small
 * steps, and waitForTurn builds on it to stop where an action bar shows or the match is over. The
 * rest act on such a turn.
 */
#include "Combat/Rehearsal.h"

#include "Combat/BattleManager.h"
#include "Combat/StartMission.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/Character.h"
#include "app/Log.h"

namespace rehearsal {
namespace {

// In milliseconds, so a wait gives up after 600,000 / 25 = 24,000 steps.
constexpr int frameTime = 25, patience = 600'000;

Battle& loadedBattle(Tour& tour)
{
    tour.wait(0);
    Battle* battle = BattleManager.getBattle();
    // qFatal ends the program, so whoever calls this gets a live battle or doesn't go on.
    if (!battle)
        qFatal("The battle hasn't begun.");
    return *battle;
}

bool isRunning()
{
    Battle* battle = BattleManager.getBattle();
    return battle && battle->fight().vars.MATCH_RUNNING;
}

// The underscore tells an id from a name: "ene_01" stays as it is, while "Myrtle" is looked up and
// becomes "char_" and a number.
QString fighterIdOf(Tour& tour, const QString& idOrName)
{
    return idOrName.contains('_') ? idOrName : "char_" + QString::number(tour.characterId(idOrName));
}

// Empty while none is offered.
QString offeredBar()
{
    // Needs a live battle, so isRunning is asked first where one may be gone.
    for (const char* bar : {"actionBar", "actionBar1", "actionBar2"})
        if (BattleManager.getBattle()->clip[bar].isVisible())
            return bar;
    return {};
}

} // namespace

Battle& beginFight(Tour& tour, const Match& match)
{
    if (Character.character_lvl.isEmpty())
        tour.enterVillage();
    const auto idsOf = [&](QStringList fighters) {
        for (QString& fighter : fighters)
            fighter = fighterIdOf(tour, fighter);
        return fighters;
    };
    player::BattleKind kind = match.kind;
    // Without allies the kind keeps its own company, and if that is unset too, the character's
    // recruits come along.
    if (!match.allies.isEmpty())
        kind.company = idsOf(match.allies);
    fightAgainst(tour.main(), kind, idsOf(match.enemies), match.background);
    return loadedBattle(tour);
}

Battle& beginMission(Tour& tour, const QString& missionId)
{
    if (Character.character_lvl.isEmpty())
        tour.enterVillage();
    startMission(tour.main(), missionId);
    return loadedBattle(tour);
}

bool waitUntil(Tour& tour, const std::function<bool()>& holds)
{
    for (int waited = 0; !holds(); waited += frameTime) {
        if (waited >= patience) {
            Log::error("Rehearsal", "The battle doesn't get any further.");
            return false;
        }
        tour.wait(frameTime);
    }
    return true;
}

bool waitForTurn(Tour& tour)
{
    // The wait also ends when the match does, or when patience runs out, so the second isRunning
    // tells a turn from a finished match.
    return waitUntil(tour, [] { return !isRunning() || !offeredBar().isEmpty(); }) && isRunning();
}

Registry::Steps untilTurn(Registry::Steps start)
{
    return [start](Tour& tour) {
        start(tour);
        waitForTurn(tour);
        tour.wait(600);
    };
}

void chooseAtRandom()
{
    if (!isRunning() || offeredBar().isEmpty())
        return;
    combat::Fight& fight = BattleManager.getBattle()->fight();
    combat::CharacterModel& character = *fight.at(fight.agility_bar_manager.ambush)->asCharacter();
    fight.controls.stopTurnTimer();
    // With the actions greyed out the turn is passed, as there is nothing to choose from.
    if (character.actions_manager.isGreyedOut())
        character.actions_manager.onDodgeTurn(combat::Trigger::Plain);
    else
        character.getAttack();
}

void fightToTheEnd(Tour& tour)
{
    while (waitForTurn(tour)) {
        tour.click(offeredBar() + ".btnAttack");
        // A bar that is still offered means that the attack wasn't taken. Passing ends the turn,
        // where the loop would otherwise click the same button again.
        if (!offeredBar().isEmpty())
            tour.click(offeredBar() + ".btnDodge");
    }
    tour.wait(2000);
}

} // namespace rehearsal
