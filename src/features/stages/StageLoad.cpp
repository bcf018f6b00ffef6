/*
 * Loads a stage's movie, builds its screen and puts it up in place of what stood there. Both ways
 * of loading, by a maker or by a class name, end in abandonStage when they fail, which cancels the
 * battle and takes the player back with a notice.
 */
#include "features/stages/StageLoad.h"

#include "Combat/finish/Finish.h"
#include "app/Log.h"
#include "app/kit/BattleRewards.h"
#include "app/kit/SwfPanel.h"

namespace {

void abandonStage(Main& main, const QString& reason)
{
    Log::warning("Stage", reason);
    cancelBattle(main);
    main.returnPanel.clear();
    returnFromBattle(main);
    main.getNotice("The stage couldn't be loaded. Please try again.");
}

} // namespace

void showStage(Main& main, const std::shared_ptr<Screen>& stage)
{
    // Only a weak reference, so this doesn't keep the stage alive.
    StageState.exam_stage = stage;
    loadSwfPanel(main, stage->clip);
}

// The overlay keeps the player from opening a panel meanwhile, which would empty the queue.
void loadStageMovie(Main& main, const QString& path, StageMaker make)
{
    LoadQueue& panels = LoadQueue::named("panels");
    panels.clear();
    panels.add({path}, [&main, make, overlay = std::make_shared<Main::Hold>(main.holdLoading())](const Loaded& loaded) {
        // Let go first, whether or not the movie has arrived, so that neither the stage nor the
        // notice has the overlay over it.
        overlay->reset();
        if (!loaded.ok())
            return abandonStage(main, loaded.error);
        showStage(main, make(loaded.content));
    });
}

void loadStageOfClass(Main& main, const QString& className, const QString& path)
{
    if (!main.openStage(className, path))
        abandonStage(main, "There is no game " + className);
}

void loadMissionMiniGame(Main& main, const QString& movie, const QString& className, const QString& folder)
{
    // Set before the class is opened, so that the game can already read it while it is being
    // built.
    StageState.isMission = true;
    loadStageOfClass(main, className, folder + "/" + movie + ".swf");
}
