#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"
#include "features/pets/PetSkillRow.h"

// Where pets are sold: cards to choose from, the chosen pet with its skills and its price, and the purchase.
class PetCounter : public Screen {
public:
    static bool isBuyablePrice(const QString& price);

protected:
    struct Setup {
        QString art, catalogue; // a class of the game's art, and a key of the game data
        int cards = 0;
        bool hasPages = true; // or else it sells the first few, whether or not their movies come
        QString question;     // about a pet's name
        PetSkillRow::Setup skills;
        FailureStyle failures;
    };

    PetCounter(Main& main, Setup setup);

    // `kind` is the record in the pet table; none while nothing is selected.
    virtual void showSelection(const Value& kind) = 0;
    virtual void onFirstPage() {}

    void openCatalogue();
    void reloadPage() { cards.refresh(); }
    void hidePrice() const;
    QString selectedId() const { return offer["id"].toString(); }

private:
    PagedList::Setup cardSetup();
    void showCard(const PagedList::Row& row);
    void onPageFilled();
    void clearSelection();
    void onSelectPet(const PagedList::Row& row);
    void showPrice(const QString& price) const;
    void buyConfirmation();
    void onBuyAMF();

    const Setup setup;
    MoneyRow money;
    PetSkillRow skillRow;
    PagedList cards;
    Main::Hold overlay;
    Value offer; // {id, price}
};
