#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Price.h"
#include "app/kit/lists/PagedList.h"
#include "features/pets/PetTraining.h"

// Four rooms in which a pet trains for its next level, and the pets that wait in the garden.
class PetVilla : public Screen {
public:
    explicit PetVilla(Main& main);

private:
    static constexpr int rooms = 4, cardsAPage = 6;

    void onDestroy() override;
    void init();
    void onVillaData(const Value& reply);
    void tellAndReload(const Value& reply);
    Value petWithId(const Value& id) const;

    void displaySlot(int number);
    void showGuest(const Clip& room, const Value& pet);
    void onTrainPetComplete(int number);
    void skipConfirmation(const Value& record);
    void cancelConfirmation(const Value& record);
    void checkoutPet(const Value& pet);
    void showCompletion(const Value& pet, const Value& reply);
    void wireUnlockDialog();
    void unlockSlot(const QString& currency, const Price& price);

    void hideMaxLevelPets();
    void displayPets();
    void displayPet(const PagedList::Row& row);
    void trainPet(const PagedList::Row& row);
    void buyAPet();

    const Clip unlockMC, completeMC;
    MoneyRow money;
    PagedList cards;
    std::array<PetTraining, rooms> trainings;
    Value villa; // the last reply: `slots` and `pets`
};
