#pragma once

#include "app/Screen.h"

namespace pvp {

class CharacterManager;

// The PvP screen, as a live battle knows it: the battle covers it, and comes back to it.
class Hub : public Screen {
public:
    using Screen::main;
    using Screen::Screen;

    // The player's own fighter, once the server has sent it. While the player watches a battle, it bears the host's id.
    std::shared_ptr<CharacterManager> character;
    bool spectatorMode = false;

    virtual void goToLobby() = 0;
    virtual void comeOutOfRoom() = 0;      // a search for an opponent goes on
    virtual void leaveSpectatorMode() = 0; // tells the server, and ends the battle
};

} // namespace pvp
