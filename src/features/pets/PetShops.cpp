/*
 * Sets up two pet counters on top of PetCounter by handing it their art, catalogue and wording.
 * Each opens its catalogue at the end of its constructor, and `showSelection` then fits the
 * buttons and texts to the chosen kind.
 */
#include "features/pets/PetShops.h"

PetShop::PetShop(Main& main)
    : PetCounter(main, {.art = "PetShop",
                        .catalogue = "pet_shop",
                        .cards = 9,
                        .question = "Are you sure that you want to buy %1 ?"}),
      preview(*this, clip["preview"])
{
    // Held on its first frame until `onFirstPage` plays it.
    clip["blind"].gotoAndStop(1);
    onClick(clip["btn_preview"], [this] { preview.open(selectedId()); });
    preview.failed = [this] {
        this->main.showMessage("The preview couldn't be loaded. Please try again.");
        reloadPage();
    };
    // Opened here, since a call from the base's constructor wouldn't reach the overrides of this
    // class.
    openCatalogue();
}

void PetShop::showSelection(const Value& kind)
{
    clip["btn_preview"].setVisible(!kind.isNone());
}

TailedBeast::TailedBeast(Main& main)
    : PetCounter(main, {.art = "TailedBeast",
                        .catalogue = "tailed_beast",
                        .cards = 10,
                        .hasPages = false,
                        .question = "Are you sure want to buy %1?",
                        .skills = {.first = 1, .cooldown = "Cooldown:%1"},
                        .failures = {.refusal = FailureStyle::Notice}})
{
    onClick(clip["btn_petshop"], [&main] { main.loadPanel("Panels.PetShop"); });
    onClick(clip["btn_recharge"], [&main] { main.loadPanel("Panels.Recharge"); });
    openCatalogue();
}

void TailedBeast::showSelection(const Value& kind)
{
    const QString name = kind["pet_name"].toString();
    const QString praise = "The Legendary Pet - %1 Has Been Unleashed in the Fire Village!\n"
                           "Get %1 Now and Unleash Its Full Power!";
    clip["pet_desc"].setText(kind["description"].toString());
    // Without a selection there is no name to put in the praise, so the text is emptied.
    clip["pet_gendesc"].setText(kind.isNone() ? "" : praise.arg(name));

    // This one kind is had by topping up: the way to the recharge panel takes the place of its
    // price.
    const bool comesWithTopUp = name == "Vazevi";
    clip["btn_recharge"].setVisible(comesWithTopUp);
    if (comesWithTopUp)
        hidePrice();
}
