#pragma once

#include "features/crew/war/CastleView.h"

// Another crew's castle in phase 2. The service decides an attack; the game only fires a broadside beforehand.
class Siege : public CastleView {
public:
    Siege(Main& main, CrewBattle& war);

    void follow() override;

private:
    void showSkip() const;
};
