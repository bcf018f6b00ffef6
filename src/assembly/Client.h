#pragma once

#include "app/host/Game.h"
#include "app/tasks/AppManager.h"
#include "platform/display/Stage.h"

class DeviceANE;
class UpdateOffer;

// The whole client, put together. One at a time; it leaves nothing behind.
class Client {
    struct LastToGo {
        ~LastToGo();
    } lastToGo;

public:
    Client(Settings settings, std::unique_ptr<SecretStore> secrets);
    ~Client();

    // The launcher first, which brings the content up to date and then starts the game.
    void launch();
    // The game's own start-up, as far as the log-in screen.
    void startGame();

    Registry registry = Registry::whole();
    Stage stage;
    Runtime runtime;
    std::unique_ptr<DeviceANE> device; // may be replaced before anything has started
    Game game;

private:
    std::unique_ptr<UpdateOffer> offer;
    std::optional<AppManager> startUp;
    Scope keys;
};
