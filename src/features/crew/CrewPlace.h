#pragma once

#include "features/crew/CrewRecords.h"
#include "features/groups/GroupScreen.h"

// What the harbour and the sea of the war have in common: the status panel with the season's clock, and the way to the
// mini game.
class CrewPlace : public GroupScreen {
public:
    const Clip panelMC;

    virtual void initStatusDisplay();
    void initPlayerHead();
    void getMiniGameData();
    virtual void updateTimeleft() = 0; // the clock, and with it the poll

protected:
    CrewPlace(Main& main, Clip content, int pollSeconds);

    // Shows the clock and moves it on by the time until the next poll. False if there is no clock, and so no poll.
    bool tickClock();
    void onGetStamina(const Value& reply);
    // For a poll. Whoever has been turned out of the crew is refused, and then polls no more.
    void askForStamina(
        const QString& wordsIfLost, const Main::Action& turnedOut = [] {});
    // Loads swfpanels/NAME.swf. A tap while one is on its way does nothing.
    void loadMovie(const QString& name, std::function<void(const Clip& content)> build);
    void onDestroy() override;

    const Clip clanStatusMc = panelMC["clanStatusMc"];
    Running nextPoll;

private:
    void awaitNextPoll();
    void offerMiniGame();
    void launchMiniGame();

    const int pollSeconds;
    LoadQueue movies{10};
    Main::Hold following = main.followHud([this] { initStatusDisplay(); });
};
