#pragma once

#include "app/Screen.h"
#include "boot/ContentUpdate.h"

// The launcher, the first thing that the player sees: it brings the content up to date, then hands over to the game.
// The game never starts without the server's word; after a failure, a tap anywhere tries again.
class TovinBoot : public Screen {
public:
    using StartGame = std::function<void(const Clip& gameMovie)>;

    explicit TovinBoot(Main& main);

    void init(DeviceANE& device, StartGame startGame);

    void showStatus(const QString& label); // checking, starting, offline, failed
    void setProgress(double fraction);

private:
    void check();
    void onChecked(ContentUpdate::Outcome outcome);
    void awaitRetry(const QString& label);
    void onRetry();
    void launch();
    void loadGame(const QString& file, bool isHot);
    void onGameUnusable(const QString& line, bool isHot);

    std::optional<ContentUpdate> update;
    StartGame startGame;
};
