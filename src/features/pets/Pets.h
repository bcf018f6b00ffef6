/*
 * Fills in PetPicker's hooks for the character's own companion, and adds a filter, a preview,
 * feeding and the way to the combination screen.
 */
#pragma once

#include "features/pets/PetArt.h"
#include "features/pets/PetPicker.h"

// The pen: which pet comes along, and what the others get to eat.
class Pets : public PetPicker {
public:
    explicit Pets(Main& main);

private:
    int equippedId() const override;
    void onEquipPet() override;
    void onUnequipPet() override;
    void showDetails() override;
    void closeBoxes() override;
    void onUnfiltered() override { showFilter(false); }

    // Goes by the kind's `pet_swf`, so pets of one kind all give the same answer.
    bool isCombinable(const Value& pet) const { return feedablePet.contains(pet["pet_swf"].toString()); }
    void showFilter(bool isOn);
    void showCombinablePet();
    void petFeedAMF(const QString& food);
    void petFeedResponse(const Value& reply);
    void openPetCombine();

    const QStringList feedablePet;
    PetPreview preview;
    PetFeeder feeder;
};
