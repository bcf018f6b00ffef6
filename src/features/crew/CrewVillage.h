#pragma once

#include "features/crew/CrewPlace.h"

// The harbour, home of a player who is in a crew. Closing it ends the log-in to the crew service.
class CrewVillage : public CrewPlace {
public:
    CrewVillage(Main& main, Clip content);

    void initStatusDisplay() override;
    // When the war or the hall, which hide its panel, have closed.
    void showAgain();
    void updateTimeleft() override;

private:
    void openUpgrade(const crew::Building& building);
    void refreshCrew();
    void openWar();
    void openHall();
    std::shared_ptr<CrewVillage> self() { return std::static_pointer_cast<CrewVillage>(shared_from_this()); }
    void onDestroy() override;
};
