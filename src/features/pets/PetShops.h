#pragma once

#include "features/pets/PetArt.h"
#include "features/pets/PetCounter.h"

// Teasel's wagon, nine hutches at a time.
class PetShop : public PetCounter {
public:
    explicit PetShop(Main& main);

private:
    void showSelection(const Value& kind) override;
    void onFirstPage() override { clip["blind"].play(); }

    PetPreview preview;
};

// The shrine of the legendary pets.
class TailedBeast : public PetCounter {
public:
    explicit TailedBeast(Main& main);

private:
    void showSelection(const Value& kind) override;
};
