/*
 * Makes the storage folder, applies what was saved, binds F3 to the statistics and loads the click
 * sound. Without the folder the task never ends, which holds the start-up with the cause on the
 * splash.
 */
#include "app/tasks/InitTask.h"

#include "app/Log.h"
#include "app/host/Options.h"
#include "app/host/SavedLogin.h"
#include "app/host/Stats.h"
#include "platform/display/Stage.h"

#include <QDir>

void InitTask::start(Splash& splash)
{
    splash.status("Initializing...");
    const QString storage = main.runtime.settings.storageFolder();
    if (!QDir().mkpath(storage)) {
        // The later steps stand on this one, so the start-up stops here.
        const QString cause = "can't make the folder " + storage;
        Log::error("Init", cause);
        return splash.status("Failed to initialized error: " + cause);
    }
    applySavedOptions(main);
    SavedLogin::forgetAgain(main.runtime);
    keys.on(Stage::current().root, Event::KeyDown, [this](Event& event) {
        if (event.key == Qt::Key_F3)
            Stats::toggle(main);
    });
    main.runtime.sound.load("sfx:click", "sounds/click.mp3", Sound::Kind::Effect);
    // Said before `complete`, which starts the next task at once and lets it write its own status.
    splash.status("Game initialized");
    complete();
}
