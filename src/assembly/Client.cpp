/*
 * Puts the client together and runs it in two stages. The launcher comes first and hands over the
 * game's movie; `startGame` then builds the start-up tasks and gives them to the `AppManager`,
 * which starts them at once. The update offer and the asset sync reach their tasks as plain
 * functions, so the tasks don't depend on the classes behind them.
 */
#include "assembly/Client.h"

#include "Storage/Character.h"
#include "Storage/Storage.h"
#include "Storage/StorageLoader.h"
#include "app/host/Options.h"
#include "app/tasks/ColorCheckTask.h"
#include "app/tasks/ImageDownloadTask.h"
#include "app/tasks/InitTask.h"
#include "app/tasks/StorageDeleteTask.h"
#include "app/tasks/VersionCheckTask.h"
#include "boot/AssetSync.h"
#include "boot/DesktopDevice.h"
#include "boot/TovinBoot.h"
#include "boot/UpdateOffer.h"
#include "platform/io/HttpClient.h"
#include "platform/time/Clock.h"

Client::Client(Settings settings, std::unique_ptr<SecretStore> secrets)
    : runtime(std::move(settings), std::move(secrets)), device(std::make_unique<DesktopDevice>(runtime)),
      game(runtime, registry)
{
}

// Defined here because the header only declares `DeviceANE` and `UpdateOffer`, which must be
// complete types to be deleted.
Client::~Client() = default;

Client::LastToGo::~LastToGo()
{
    // `lastToGo` is the first member, so this runs after the others are gone and none of them can
    // still use what is reset.
    cancelAllHttp();
    Clock::instance().reset();
    resetStorage();
}

void Client::launch()
{
    applySavedFullScreen(runtime);
    keys.on(stage.root, Event::KeyUp, [this](const Event& event) { // which doesn't repeat while it is held
        if (event.key == Qt::Key_F11)
            chooseFullScreen(runtime, !runtime.isFullScreen());
    });
    showScreen<TovinBoot>(game.loader, game)->init(*device, [this](const Clip& gameMovie) {
        game.layOut(gameMovie);
        startGame();
    });
}

void Client::startGame()
{
    offer = std::make_unique<UpdateOffer>(game, *device);
    const VersionCheckTask::Offer hooks{[this] { offer->auCheck(); }, [this] { offer->auServerOutdated(); }};
    // Shared by both functions, which outlive this call. The sync is made only when it runs, since
    // the version check sets `Character.cdn` first; resetting it destroys it and so aborts it.
    const auto assets = std::make_shared<std::optional<AssetSync>>();
    const auto syncAssets = [this, assets](Splash& splash, bool reset, const StorageDeleteTask::Done& done) {
        assets->emplace(runtime.settings, Character.cdn).run(splash, reset, done);
    };
    const StorageDeleteTask::Sync sync{syncAssets, [assets] { assets->reset(); }};

    AppManager::Tasks tasks;
    tasks.push_back(std::make_unique<InitTask>(game));
    tasks.push_back(std::make_unique<VersionCheckTask>(game, hooks));
    tasks.push_back(std::make_unique<StorageLoader>(game));
    tasks.push_back(std::make_unique<ColorCheckTask>(game));
    tasks.push_back(std::make_unique<ImageDownloadTask>(game));
    tasks.push_back(std::make_unique<StorageDeleteTask>(game, sync));
    startUp.emplace(game, std::move(tasks));
}
