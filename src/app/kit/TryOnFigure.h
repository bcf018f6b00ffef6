#pragma once

#include "app/figures/OutfitManager.h"
#include "app/kit/ScreenPart.h"

// A figure on which the player tries things on. It changes nothing in the player's state. With the stick-figure option
// it begins bare.
class TryOnFigure : public ScreenPart {
public:
    // The feet stand at the holder's origin.
    TryOnFigure(Screen& screen, const Clip& holder, Outfit outfit = Outfit::ofCharacter());

    // A weapon, back item ("back_00" is none), set or hair style; anything else changes nothing. Of two of a kind the
    // later stays, whichever movie comes first.
    void tryOn(const QString& id);
    void wear(const QString& id); // the same, and `clearPreview` leaves it on
    void clearPreview();

    // Both last through `clearPreview`.
    void setHairColors(const QString& colors);
    void setSkinColors(const QString& colors);

    Clip figure() const { return doll; }

private:
    void onDestroy() override { queue.clear(); }
    void beginBare();

    const Clip holder;
    Clip doll;
    Outfit worn, shown;
    LoadQueue queue;
    std::optional<OutfitManager> dresser;
};
