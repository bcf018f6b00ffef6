#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// A small figure of each fighter runs along "atbBar", and whoever comes to its end may act. The battle client says how
// far they run.
class AgilityBar : BattlePart {
public:
    using BattlePart::BattlePart;

    void fill(); // with all who fight
    void startATB();
    void tweenATB(double seconds, const Value& moves); // [{charId, moveTo}]
    void tweenATBFinish();
    void resetATBPosition(); // of those at the end
    void backToStart();      // everyone

private:
    static constexpr double end = 600;
    struct Move {
        Clip marker;
        double from, to;
    };

    Clip addMarker(const FighterPtr& fighter, const QString& name, bool isOnBar = true);
    void addMarkers(const std::vector<FighterPtr>& fighters, const QString& prefix);
    Clip markerOf(const FighterPtr& fighter) const { return atbDisplayObj.value(fighter.get()); }
    Clip sharedMarker() const;
    void tell(const char* state) const;

    QHash<const CharacterBattle*, Clip> atbDisplayObj;
    Scope tweenGroup;
};

} // namespace legacy
