#pragma once

#include "app/Screen.h"
#include "app/kit/Countdown.h"

class ArenaOpponents;
class SquadBoard;

// The arena itself: the season's clock, the five squads' banners, the way to the opponents, and a menu of side screens.
class ArenaVillage : public Screen {
public:
    ArenaVillage(Main& main, Clip content);

private:
    void onDestroy() override;

    void getShadowWarData();
    void onDataResponse(const Value& status);
    void initCardSquad();
    void closeCard();
    void showSeason();
    void getNextSeason();
    void handleDropdown();
    void openWorldChat();

    const Clip panelMC, cardMC;
    const std::shared_ptr<ArenaOpponents> opponents;
    const std::shared_ptr<SquadBoard> board;
    std::shared_ptr<Screen> chat;
    Countdown seasonClock{scope};
};
