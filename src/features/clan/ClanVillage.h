#pragma once

#include "app/kit/Countdown.h"
#include "features/clan/ClanScreen.h"

class WorldChat;

// The home of a clan's member: how they and the clan stand, and the way to every other clan screen. It redraws with the
// HUD, and asks for the stamina every ten seconds.
class ClanVillage : public ClanScreen {
public:
    explicit ClanVillage(Main& main);

    // Starts both clocks anew: the season's, with its polling, and the prestige booster's.
    void checkTimeleft();

private:
    void wireButtons();
    void setDisplay();
    void showHead();
    void showPlayer();
    void updateBattleLoad();

    void showSeason(const Countdown::TimeLeft& left);
    void getNextSeason();
    void getStamina(bool isPoll = false);
    void onStamina(const Value& reply);
    void awaitNextPoll();

    void openUpgrade(const ClanBuilding& building);
    void openHall();
    void openRewards();
    void showRewards();
    void onDestroy() override;

    Main::Hold following = main.followHud([this] { setDisplay(); });
    std::optional<QString> hairOnShow;
    Running nextPoll;
    Countdown season{scope}, booster{scope};
    std::shared_ptr<Screen> clan_hall;
    std::shared_ptr<WorldChat> onlinelist;
    LoadQueue loaderAsset;
    Value rewardsPage;
};
