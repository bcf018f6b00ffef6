#pragma once

#include "platform/io/Sound.h"
#include "platform/io/Stores.h"

struct Settings {
    QString server;            // its base address, without the last "/"
    QString applicationFolder; // what the game brings along; never written
    QString dataFolder;        // the player's own, one for each server

    // The account that the local server has ready; empty against a live one.
    QString readyUser, readyPassword;

    // Where the clan board is, and the chat if the version check names no address for it. Empty: at `server`.
    QString sockets;
    QString socketServer() const { return sockets.isEmpty() ? server : sockets; }

    // Downloaded content. It may be wiped, so the saved options lie beside it.
    QString storageFolder() const { return dataFolder + "/storage"; }
};

// What the launcher and the game run on.
struct Runtime {
    Runtime(Settings settings, std::unique_ptr<SecretStore> secrets)
        : settings(std::move(settings)), stores(this->settings.dataFolder + "/saved"), secrets(std::move(secrets))
    {
    }

    // The saved user name and the options.
    Value options() { return stores.open("kestrova"); }
    bool saveOptions() { return stores.flush("kestrova"); }

    const Settings settings;
    LocalStores stores;
    std::unique_ptr<SecretStore> secrets;
    Sound sound;

    // The window's, where there is one.
    std::function<bool()> isFullScreen = [this] { return fullScreen; };
    std::function<void(bool)> setFullScreen = [this](bool wanted) { fullScreen = wanted; };
    std::function<void()> closeWindow = [] {};
    // Asked when the player closes it: whether it stays open, since that would cost them something.
    std::function<bool()> staysOpen = [] { return false; };

private:
    bool fullScreen = false;
};
