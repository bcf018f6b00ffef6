#pragma once

#include "multiplayer/battle/RisingWords.h"

namespace pvp {

class Battle;
class Fighter;

// The numbers and words that the server wants over the fighters' heads. They wait in one queue and rise one by one.
class EffectOverlay {
public:
    explicit EffectOverlay(Battle& battle);

    // Entries {id, icon: "h" for healing, amount, txt, color}. Over `actor`, if there is one, whomever they name.
    void showOverlays(const Value& entries, const Fighter* actor = nullptr);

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
