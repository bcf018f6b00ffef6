#pragma once

#include "multiplayer/battle/RisingWords.h"

namespace pvp {

class Battle;
class Fighter;

// The numbers and words that the server wants over the fighters' heads. They wait in one queue and rise one by one.
class EffectOverlay {
public:
    explicit EffectOverlay(Battle& battle);

    // Entries {id, icon: "h" for healing, amount, txt, color}; those of `showOverlayEffects` are all that fighter's.
    void showOverlays(const Value& entries);
    void showOverlayEffects(const Fighter& fighter, const Value& entries);

private:
    struct Waiting {
        Clip clip;
        QPointF place;
    };

    void tick();

    Battle& battle;
    std::deque<Waiting> queue;
    RisingWords words;
    Scope scope;
};

} // namespace pvp
