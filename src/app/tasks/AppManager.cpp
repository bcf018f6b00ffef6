/*
 * Runs the start-up tasks in turn and shows their progress on a splash. Each task gets its end
 * handler before it starts; the handler moves the bar or notes the failure, then starts the next
 * task. Once none is left, the log-in panel opens and the splash goes.
 */
#include "app/tasks/AppManager.h"

#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "app/Log.h"

SplashScreen::SplashScreen(Main& main)
    : Screen(main, "SplashScreen"), bar(clip["progressBar.loadingIcon.progressbarNow"]), fullScale(bar.scaleX())
{
    clip["bg"].gotoAndStop(NumberUtil::randomInt(1, clip["bg"].totalFrames()));
    clip["versionTxt"].setText(Character.build_num);
    SplashScreen::increase(0);
    SplashScreen::status("Loading...");
}

void SplashScreen::status(const QString& text)
{
    if (!isClosed())
        clip["progressBar.titleTxt"].setText(text);
}

void SplashScreen::increase(double fraction)
{
    if (isClosed())
        return;
    shown = std::clamp(fraction, 0.0, 1.0);
    bar.setScaleX(shown * fullScale);
    // Placed after the scaling, which changes the bar's width.
    clip["progressBar.runner"].setX(bar.x() + bar.width());
    clip["progressBar.percentTxt"].setText(QString::number(int(shown * 100)) + "%");
}

void SplashScreen::startSubProgress()
{
    // Saved before `increase` overwrites `shown`. There is room for one value, so sub-progresses
    // can't be nested.
    saved = shown;
    increase(0);
}

void SplashScreen::reset()
{
    increase(saved);
}

AppManager::AppManager(Main& main, Tasks all)
    : main(main), splash(showScreen<SplashScreen>(main.loader, main)), tasks(std::move(all))
{
    runNextTask();
}

void AppManager::runNextTask()
{
    if (started == tasks.size()) {
        // The wait also keeps `finish` out of the constructor, even if all tasks end within
        // `start`.
        scope.after(200, [this] { finish(); });
        return;
    }
    ITask& task = *tasks[started++];
    // Set before `start`, since a task may end within it. Only completed tasks move the bar: 3 of
    // 6 make 50%, and a failed one leaves it short of full.
    task.onEnd = [this](const TaskEvent& event) {
        if (event.type == TaskEvent::Complete)
            splash->increase(double(++completed) / double(tasks.size()));
        else
            failure = event.message;
        runNextTask();
    };
    task.start(*splash);
}

void AppManager::finish()
{
    main.loadPanel("Managers.LoginManager");
    splash->destroy();
    if (!failure.isEmpty())
        main.getNotice("The game's data couldn't be loaded, so items, skills and battles won't work. "
                       "Please start the game again.\n(" +
                       failure.section(':', 0, 0) + ")");
    Log::info("AppManager", "The start-up is done.");
}
