/*
 * Drives a stage by its Plan: opening words, battles and exits, closing words, a certificate if
 * there is one, and the report. A battle without a map begins as soon as what precedes it is done,
 * while on maps the spots made by spotsOf call meet or leaveBy. meet speaks and then fights, and a
 * victory comes back through battleWon to win. The set `won` decides who appears and which exits
 * are open. The Plan is held by reference, and callbacks refer to its rows, so it must outlive the
 * stage.
 */
#include "features/exam/StoryStage.h"

#include "Storage/Character.h"
#include "app/Log.h"
#include "app/kit/PlayerArt.h"
#include "features/exam/Certificate.h"
#include "features/exam/ExamBattles.h"
#include "features/stages/StageLoad.h"

StoryStage::StoryStage(Main& main, Clip content, const Plan* given)
    : ExamStage(main, std::move(content), given->textArr), plan(*given)
{
    plan.scene.isEmpty() ? addMaps() : addPlayer();
    showDialogue(plan.opening, [this] { goOnAfter(0); });
}

void StoryStage::addPlayer()
{
    const Clip figure = clip["char_mc"].add(createPlayerMc(main)->clip);
    figure.gotoAndStop("stand");
    figure.setScaleX(-figure.scaleX()); // to the right
}

void StoryStage::goOnAfter(int battle)
{
    // `battle` counts from 1, so it is also the index of the battle after it: once battle 1 is
    // won, plan.battles[1] is the second. If that one stands on a map, nothing happens until it is
    // met. After the last battle the closing words follow at once, unless an exit leads to the
    // end, as in Mission_56, where they wait for that exit.
    const auto leadsToTheEnd = [](const Exit& exit) { return exit.to == theEnd; };
    const int last = int(plan.battles.size());
    if (battle < last && plan.battles[battle].map == 0)
        meet(battle + 1);
    else if (battle == last && std::ranges::none_of(plan.exits, leadsToTheEnd))
        showFinalDialog();
}

// Whoever is met leaves the holder, where nobody can meet them again, and stays to speak.
void StoryStage::meet(int battle)
{
    const Battle& next = plan.battles[battle - 1];
    const Clip person = next.map != 0 ? maps->callOut(next.holder) : Clip();
    // battleWon is not told which battle it was and hands this number to win, so it must be set
    // before the fight.
    current = battle;
    showDialogue(next.words, [this, battle, person] {
        person.removeFromParent();
        fight(battle);
    });
}

void StoryStage::fight(int battle)
{
    startBattle(plan.battles[battle - 1].name);
}

void StoryStage::win(int battle)
{
    // This must come before populate, which asks isDue: the beaten enemy is then hidden, and those
    // who waited for this battle appear. As `won` is a set, a battle entered twice still counts
    // once.
    won.insert(battle);
    if (maps) {
        maps->showMap();
        populate();
    }
    goOnAfter(battle);
}

void StoryStage::showFailDialog()
{
    showDialogue(plan.failure, [this] { backToVillage(); });
}

// ---- The end.

void StoryStage::showFinalDialog()
{
    showDialogue(plan.closing, [this] { plan.certificate ? showCertificate() : finishExam(); });
}

void StoryStage::showCertificate()
{
    if (plan.certificate->movie.isEmpty())
        return unroll(clip["panelMC"]);
    loader.add({plan.certificate->movie}, [this](const Loaded& loaded) {
        if (loaded.ok())
            return unroll(clip.add(loaded.content)["panelMC"]);
        Log::warning("Exam", loaded.error); // the rank is worth more than the paper
        finishExam();
    });
}

void StoryStage::unroll(const Clip& panelMC)
{
    const Certificate& paper = *plan.certificate;
    panelMC.show();
    // The leading colons mean the screen of Certificate.h. Without them the name would be
    // StoryStage's own struct, which holds only the texts.
    panelMC.setOwner(makeScreen<::Certificate>(main, panelMC, paper.name.arg(Character.character_name), paper.rank,
                                               scope.guard([this] { finishExam(); })));
}

void StoryStage::finishExam()
{
    // A service "ChuninExam" makes this "ChuninExam.finishStage". The plan's function reads the
    // victories from the stage itself, so it is called only now.
    finishStage(plan.service + ".finishStage", plan.report(*this));
}

// ---- The maps.

void StoryStage::hideMaps()
{
    // A stage made from a scene has no maps, and a battle then has nothing to hide.
    if (maps)
        maps->hideMaps();
}

void StoryStage::showMap()
{
    if (maps)
        maps->showMap();
}

// The movie also holds the battles' places, scenes that are yet to be played, and the faces of those who speak.
void StoryStage::hideProps()
{
    for (const Clip& child : clip.children()) {
        // panelMC is spared because it may hold the maps. In a plan with a certificate it is
        // hidden like the rest, until unroll shows it.
        const bool isStage = child.name().startsWith("Map_") || (child.name() == "panelMC" && !plan.certificate);
        if (child.name().isEmpty() || isStage)
            continue;
        child.hide();
        child.stop();
    }
}

void StoryStage::addMaps()
{
    hideProps();
    // Reads the maps' numbers from the names of the clips: "Map_10" without its first four
    // characters gives 10. The maps lie either directly in the stage's clip or in its panelMC, so
    // the stage's clip is searched first.
    const auto numbersIn = [](const Clip& holder) {
        std::vector<int> numbers;
        for (const Clip& child : holder.children())
            if (child.name().startsWith("Map_"))
                numbers.push_back(child.name().mid(4).toInt());
        return numbers;
    };
    const Clip holder = numbersIn(clip).empty() ? clip["panelMC"] : clip;
    const std::vector<int> numbers = numbersIn(holder);
    maps.emplace(*this, holder);
    for (const int number : numbers) {
        const auto own = plan.gaits.find(number);
        maps->add(number, {.spots = spotsOf(number),
                           .entered = [this, number] { enter(number); },
                           .gait = own == plan.gaits.end() ? plan.gait : own->second});
    }
    // This waits until each map has been added with its spots. The stage begins on the lowest
    // number, so of maps 1, 5 and 6 on map 1. std::ranges::min needs at least one number, so a
    // plan without a scene needs a movie with a "Map_" clip.
    maps->initMap(std::ranges::min(numbers));
}

std::vector<WalkableMaps::Spot> StoryStage::spotsOf(int map)
{
    std::vector<WalkableMaps::Spot> spots;
    // The number goes up before the map is compared, so battles on other maps are counted too and
    // it stays the place in the plan. For map 5 of Mission_56 the only battle thus gets number 2,
    // not 1.
    for (int number = 0; const Battle& battle : plan.battles)
        if (++number; battle.map == map)
            spots.push_back({.element = battle.holder,
                             .touched = [this, number] { meet(number); },
                             .isOpen = [this, number] { return isDue(number); },
                             .region = battle.region});
    // The callbacks may refer to `exit` because it is a row of the plan, not a copy made by the
    // loop. isOpen is a function, so it goes by the victories at the time it is asked, not by
    // those at the start.
    for (const Exit& exit : plan.exits)
        if (exit.map == map)
            spots.push_back({.element = exit.element,
                             .touched = [this, &exit] { leaveBy(exit); },
                             .isOpen = [this, &exit] { return std::ranges::includes(won, exit.needs); },
                             .barred = refusalAt(exit),
                             .region = exit.region});
    return spots;
}

bool StoryStage::isDue(int battle) const
{
    // std::ranges::includes needs both sides sorted. `won` is a set and sorted by nature, but
    // `after`, like an exit's `needs`, must be written in ascending order, as {1, 2}. An empty
    // list is always included, so such a battle is due from the start.
    return !won.contains(battle) && std::ranges::includes(won, plan.battles[battle - 1].after);
}

void StoryStage::leaveBy(const Exit& exit)
{
    // With no words to say, showDialogue runs the action at once. As theEnd is 0, no exit can lead
    // to a map of that number.
    showDialogue(exit.words, [this, to = exit.to] { to == theEnd ? showFinalDialog() : maps->initMap(to); });
}

Main::Action StoryStage::refusalAt(const Exit& exit)
{
    // If an exit has both, the spoken refusal comes before the toast.
    if (!exit.refusal.empty())
        return [this, &exit] { showDialogue(exit.refusal); };
    if (!exit.locked.isEmpty())
        return [this, &exit] { main.showMessage(exit.locked); };
    return {};
}

void StoryStage::enter(int map)
{
    populate();
    // Nothing notes that a map has been visited, so its words are said whenever this is called.
    if (const auto arrival = plan.arrivals.find(map); arrival != plan.arrivals.end())
        showDialogue(arrival->second);
}

// Whoever is due on the current map comes, unless they stand there already.
void StoryStage::populate()
{
    const Clip map = maps->map_mc();
    if (!plan.counter.isEmpty())
        map["scrollTxt"].setText(plan.counter.arg(won.size()));
    for (int number = 0; const Battle& battle : plan.battles) {
        if (++number; map.name() != QString("Map_%1").arg(battle.map))
            continue;
        const Clip holder = map[battle.holder];
        holder.setVisible(isDue(number));
        // Only the first enemy of a battle stands on the map. value(0) gives an empty name, not an
        // error, if the list has none.
        if (isDue(number) && holder.childCount() == 0)
            maps->getEnemy(enemiesOf(battle.name).value(0), battle.holder);
    }
}

void addStoryStage(Registry& registry, const QString& className, const StoryStage::Plan& plan)
{
    // Only the plan's address is kept, and the stage is built later, so a plan must live as long
    // as the registry, as a constant outside of functions does.
    registry.stage(className, [&plan](Main& main, const QString& movie) {
        if (plan.scene.isEmpty())
            loadStage<StoryStage>(main, movie, &plan);
        else
            showStage(main, makeScreen<StoryStage>(main, main.create(plan.scene), &plan));
    });
}
