#include "assembly/Client.h"

#include "Storage/Storage.h"
#include "Storage/StorageLoader.h"
#include "app/Screens.h"
#include "app/tasks/InitTask.h"
#include "app/tasks/VersionCheckTask.h"
#include "platform/io/HttpClient.h"
#include "platform/time/Clock.h"
#include "session/Screens.h"
#include "village/Screens.h"

Registry Client::allScreens()
{
    Registry registry;
    registerAppScreens(registry);
    registerSessionScreens(registry);
    registerVillageScreens(registry);
    return registry;
}

Client::Client(Settings settings, std::unique_ptr<SecretStore> secrets)
    : runtime(std::move(settings), std::move(secrets)), game(runtime, registry)
{
}

Client::LastToGo::~LastToGo()
{
    cancelAllHttp();
    Clock::instance().reset();
    resetStorage();
}

void Client::launch()
{
    startGame();
}

void Client::startGame()
{
    AppManager::Tasks tasks;
    tasks.push_back(std::make_unique<InitTask>(game));
    tasks.push_back(std::make_unique<VersionCheckTask>(game));
    tasks.push_back(std::make_unique<StorageLoader>(game));
    startUp.emplace(game, std::move(tasks));
}
