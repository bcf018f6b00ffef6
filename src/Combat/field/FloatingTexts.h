#pragma once

#include "multiplayer/battle/RisingWords.h"

class Battle;

// What the rules say over the fighters' heads. The texts wait in one queue and appear one by one, the faster the more
// fighters there are.
class FloatingTexts {
public:
    explicit FloatingTexts(Battle& battle);

    void addFighter();
    void keepFaceFree(const Clip& holder); // of its own texts, from then on

    void showMcAndPlay(const Clip& holder, const QString& text);
    void displayEffect(const Clip& holder, const QString& name, bool isBuff);

private:
    struct Waiting {
        Clip holder;
        combat::Words words;
    };

    void buffOverlay();

    Battle& battle;
    RisingWords risingWords;
    int fighters = 0;
    std::deque<Waiting> buff_overlay;
    std::map<const Element*, QRectF> faces; // by their holders
    Running draining;
    Scope scope;
};
