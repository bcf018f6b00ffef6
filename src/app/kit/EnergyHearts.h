#pragma once

#include "app/kit/Price.h"
#include "app/kit/ScreenPart.h"

// An energy as a row of `hearts`, and the `heartBtn` beside them, which asks whether to fill it for tokens.
//
//     EnergyHearts hearts{*this, clip["energyMC"], [this] { refillAmf(); }};
//     change("Event.refillEnergy", asPlayer(), paying(EnergyHearts::refillPrice()), &Event::showEnergy);
class EnergyHearts : public ScreenPart {
public:
    static constexpr int REFILL_PRICE = 50;
    static Price refillPrice() { return {"token", REFILL_PRICE}; }

    // It looks empty until the first `updateEnergy`, and sells nothing until then. `refill` runs once the player has
    // confirmed; whether it can be paid is for the server to say.
    EnergyHearts(Screen& screen, const Clip& art, Main::Action refill);

    void updateEnergy(int energy);

private:
    void showHearts(int energy) const;

    const Clip art;
    const Main::Action refill;
};
