#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// "atbBar": a small figure of each fighter runs along it, and whoever comes to its end may act. The battle client says
// how far they run.
class AgilityBar : BattlePart {
public:
    using BattlePart::BattlePart;

    void fill(); // with all who fight
    void startATB();
    // Moves are {charId, moveTo}; the client hears "action" when all have ended.
    void tweenATB(double seconds, const Value& moves);
    void tweenATBFinish();
    void resetATBPosition(); // of those at its end
    void backToStart();      // everyone

private:
    static constexpr double end = 600;

    Clip addMarker(const QString& key, const Clip& figure, bool isShown = true);
    Clip markerOf(const FighterPtr& fighter) const;

    QHash<QString, Clip> atbDisplayObj; // "main_char", "enemy_0", "party_0", "pet_0"
    Scope tweenGroup;
};

} // namespace legacy
