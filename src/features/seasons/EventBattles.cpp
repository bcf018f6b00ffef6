/*
 * Starts the battles of events and sets the flags on Character that tell what kind of battle it
 * is. Story battles look up their enemies and background in the game data by name, while series
 * battles take enemies from EventSeries by index and their background from Character.mission_id.
 * Both end in startEventBattle, which sets the flag and the mission before the fight. The
 * continuations registered at the end let other code call some of these by name, which is how a
 * run goes on after a win.
 */
#include "features/seasons/EventBattles.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/Log.h"
#include "app/Registry.h"
#include "features/seasons/ConfrontingDeathDialogue.h"

using player::BattleKind;

namespace {

// The number is cut from the battle's name: "battle_2" gives 2, which picks background[1], while
// the enemies are looked up by the whole name.
void startStoryBattle(Main& main, bool BattleKind::*flag, const QString& record, const QString& battle)
{
    const Value bosses = GameData.get(record)["bosses"];
    const int number = battle.section('_', 1).toInt();
    startEventBattle(main, flag, bosses["background"][number - 1].toString(), bosses["id"][battle].toStringList());
}

// Character.mission_id has to be set before this is called, because it serves as the background
// too.
void startSeriesBattle(Main& main, bool BattleKind::*flag, const QStringList& enemies)
{
    // startEventBattle sets its own flag and clears none, so these two would otherwise still be
    // set beside it.
    Character.is_hunting_house = Character.is_christmas_event = false;
    startEventBattle(main, flag, Character.mission_id.toString(), enemies);
}

// Any other scene, such as "scene_3", starts nothing, so the story ends there.
void goOnAfterScene(Main& main, const QString& scene)
{
    if (scene == "scene_1")
        startConfrontingDeathBattle(main, "battle_1");
    else if (scene == "scene_2")
        startConfrontingDeathBattle(main, "battle_2");
}

} // namespace

// The flag comes first: it decides who fights beside the player.
void startEventBattle(Main& main, bool BattleKind::*flag, const QString& background, const QStringList& enemies)
{
    Character.*flag = true;
    Character.mission_id = background;
    fightAgainst(main, enemies, background, "BattleBG", combat::BattleVars::EVENT_MATCH);
}

// The run has been paid for, so it goes on without a scene that can't be loaded.
void loadConfrontingDeathDialogue(Main& main, const QString& scene)
{
    // Shared because the callback runs after this function has returned; it is released first
    // thing there, so a failed load lifts it as well.
    const auto overlay = std::make_shared<Main::Hold>(main.holdLoading());
    LoadQueue& panels = LoadQueue::named("panels");
    panels.clear();
    panels.add({"swfpanels/ConfrontingDeathDialogue.swf"}, [&main, scene, overlay](const Loaded& loaded) {
        overlay->reset();
        // Both ways out use the same step: the screen runs it after the last line, and a failed
        // load runs it at once. A scene that can't be shown therefore still leads to its battle.
        const Main::Action goOn = [&main, scene] { goOnAfterScene(main, scene); };
        if (loaded.ok()) {
            loaded.content.setName("ConfrontingDeathDialogue");
            showScreen<ConfrontingDeathDialogue>(main.loader, main, loaded.content, scene, goOn);
            return;
        }
        Log::error("ConfrontingDeathDialogue", loaded.error); // the movie comes with the game
        main.showMessage("The story couldn't be loaded.");
        goOn();
    });
}

void startConfrontingDeathBattle(Main& main, const QString& battle)
{
    // Counted as the battle begins, before its outcome is known, so a lost battle counts too.
    ++main.exam.confronting_death_battle_counter;
    startStoryBattle(main, &BattleKind::is_confronting_death_event, "confrontingdeath2025", battle);
}

void loadChristmasDialogue(Main& main, const QString& scene)
{
    main.openPopup("ChristmasDialogue", scene);
}

void startChristmasBattle(Main& main, const QString& battle)
{
    startStoryBattle(main, &BattleKind::is_christmas_event, "christmas2024", battle);
}

void startSakuraBattle(Main& main, int index)
{
    // This series sets its own mission, which startSeriesBattle then reads as the background. The
    // other series here leave that to whoever opens them.
    Character.mission_id = "mission_1020";
    // The table holds one enemy for each battle, so the single name is wrapped in a list. The
    // other series hold a whole list for each battle.
    startSeriesBattle(main, &BattleKind::is_hanami_event, {EventSeries.sakura_battle_enemies.value(index)});
}

void startSummerBattle(Main& main, int index)
{
    startSeriesBattle(main, &BattleKind::is_summer_event, EventSeries.summer_battle_enemies.value(index));
}

void startThanksgivingBattle(Main& main, int index)
{
    startSeriesBattle(main, &BattleKind::is_thanksgiving_special_event,
                      EventSeries.thanksgiving_battle_enemies.value(index));
}

void startValentineBattle(Main& main, int index)
{
    startSeriesBattle(main, &BattleKind::is_valentine_special_event, EventSeries.valentine_battle_enemies.value(index));
}

void addEventBattles(Registry& registry)
{
    registry.continuation("loadConfrontingDeathDialogue",
                          [](Main& main, const Value& scene) { loadConfrontingDeathDialogue(main, scene.toString()); });
    // The first entry fixes the type of the pairs, so each starter listed here needs the signature
    // of startSakuraBattle. One adapter can then turn the reply's Value into the index for them
    // all.
    for (const auto& [name, start] : {std::pair{"startSakuraBattle", &startSakuraBattle},
                                      {"startThanksgivingBattle", &startThanksgivingBattle},
                                      {"startValentineBattle", &startValentineBattle}})
        registry.continuation(name, [start](Main& main, const Value& index) { start(main, index.toInt()); });
}
