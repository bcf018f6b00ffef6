#pragma once

#include "app/kit/ScreenPart.h"
#include "pvp/ChatLines.h"

namespace pvp {

class Hub;
class ScreenNotice;

// The lobby's side of the PvP screen: the player's card, as the server keeps it, and the talk over tea.
class PvPLobby : public ScreenPart {
public:
    PvPLobby(Hub& hub, ScreenNotice& notice);

    // It hears the server only while it is active; what had been said before is forgotten.
    void activate();
    void deactivate();
    void showChatBox();
    void closeChatBox();
    void takeCharacter(const Value& record); // the player's own; anything else changes nothing

private:
    void onDestroy() override;
    void showCard() const;
    void showFighter();
    void showEnergy() const;
    void askToRefill();
    void sendMessage();

    Hub& hub;
    ScreenNotice& notice;
    const Clip& art;
    const Clip chatBoxMc;
    ChatLines lines;
};

} // namespace pvp
