#pragma once

#include "features/crew/war/CrewBattle.h"

// A window on the castle that was tapped last. It stands within the war's screen, and closes with it.
class CastleView : public GroupScreen {
public:
    // The castle's record or the player's may have changed.
    virtual void follow() {}

protected:
    CastleView(Main& main, const QString& className, CrewBattle& war);

    void showFigures() const;
    void showCastleReward();

    CrewBattle& war;
};

// Fills the art `life` of that key, "wall" or "defender".
void showCastleLife(const Clip& art, const QString& key, const Value& castle);

// A toast if the service was only asked too soon, else a notice.
void tellWarRefusal(Main& main, const Value& refusal);
