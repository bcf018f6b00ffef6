/*
 * Chains the story through callbacks: the end of a scene starts a battle, and the battle's kind
 * carries the scene that follows it. Nothing is kept between the steps but what the callbacks
 * capture, so main has to outlive the whole run.
 */
#include "features/seasons/ConfrontingDeath.h"

#include "Combat/BattleManager.h"
#include "Combat/finish/Finish.h"
#include "Storage/GameData.h"
#include "app/Log.h"
#include "features/seasons/ConfrontingDeathDialogue.h"

namespace {

void startConfrontingDeathBattle(Main& main, int number, player::BattleKind kind)
{
    const Value bosses = GameData.get("confrontingdeath2025")["bosses"];
    // This copies kind before `next` is set below, so the second battle starts with the kind as it
    // came in and doesn't lead to scene_2 again.
    const auto fightAgain = [=, &main] { startConfrontingDeathBattle(main, number + 1, kind); };
    if (number == 1)
        kind.next = [=, &main](const BattleOutcome&) { loadConfrontingDeathDialogue(main, "scene_2", fightAgain); };
    kind.epilogue = [&main] { loadConfrontingDeathDialogue(main, "scene_3"); };
    kind.origin = ""; // the village
    // Battles count from 1 and backgrounds from 0: number 2 takes the enemies of "battle_2" and
    // background[1].
    fightAgainst(main, kind, bosses["id"][QString("battle_%1").arg(number)].toStringList(),
                 bosses["background"][number - 1].toString());
}

} // namespace

void beginConfrontingDeath(Main& main, const player::BattleKind& kind)
{
    loadConfrontingDeathDialogue(main, "scene_1", [=, &main] { startConfrontingDeathBattle(main, 1, kind); });
}

// The run has been paid for, so it goes on without a scene that can't be loaded.
void loadConfrontingDeathDialogue(Main& main, const QString& scene, Main::Action done)
{
    // The callback runs after this function has returned, so the hold is shared with it and
    // released there, whether the load succeeded or not.
    const auto overlay = std::make_shared<Main::Hold>(main.holdLoading());
    LoadQueue& panels = LoadQueue::named("panels");
    panels.clear();
    panels.add({"swfpanels/ConfrontingDeathDialogue.swf"}, [&main, scene, overlay, done](const Loaded& loaded) {
        overlay->reset();
        if (loaded.ok()) {
            loaded.content.setName("ConfrontingDeathDialogue");
            showScreen<ConfrontingDeathDialogue>(main.loader, main, loaded.content, scene, done);
            return;
        }
        Log::error("ConfrontingDeathDialogue", loaded.error); // the movie comes with the game
        main.showMessage("The story couldn't be loaded.");
        done();
    });
}
