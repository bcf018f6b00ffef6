#pragma once

#include "app/kit/Stepper.h"

// Asks how many of an item are to be bought or sold. It stays until it is closed, so that a refusal leaves it standing.
//
//     dialog = showScreen<ItemBuyConfirmation>(clip, main,
//                                              ItemBuyConfirmation::Deal{.item = record, .each = price, …});
class ItemBuyConfirmation : public Screen {
public:
    static constexpr int mostAtOnce = 100;

    struct Deal {
        Value item; // with `item_id`, `item_name` and `item_level`; of a skill there is only ever one
        Price each;
        bool isSale = false;
        int most = mostAtOnce;
        std::function<void(int quantity)> confirmed;
    };

    ItemBuyConfirmation(Main& main, Deal deal);

    void resetQuantity();

private:
    const Deal deal;
    const bool isSkill;
    Stepper quantity;
};
