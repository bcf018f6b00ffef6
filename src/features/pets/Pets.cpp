/*
 * Builds the player's pet screen on PetPicker, with the character's record deciding which pet is
 * equipped. Equipping and unequipping go through the server, then update that record and redraw.
 * The combinable kinds, read once from PetInfo, decide which pets the filter keeps and which may
 * be fed or combined. Feeding writes the new points into the selected pet and refreshes its
 * details.
 */
#include "features/pets/Pets.h"

#include "Storage/Character.h"
#include "Storage/PetInfo.h"
#include "features/pets/PetService.h"

Pets::Pets(Main& main)
    : PetPicker(main, main.create("Pets"), {}), feedablePet(PetInfo.getCombinePet()), preview(*this, clip["preview"]),
      feeder(*this, clip["feederMC"], std::bind_front(&Pets::petFeedAMF, this))
{
    onClick(clip["btn_show"], &Pets::showCombinablePet);
    onClick(clip["btn_preview"], [this] { preview.open(selected["pet_swf"].toString()); });
    onClick(clip["btn_feed"], [this] { feeder.open(); });
    onClick(clip["btn_combine"], &Pets::openPetCombine);
    icons.showDynamicTooltip(clip["btn_show.filter_on"], "Combinable pets");
    icons.showDynamicTooltip(clip["btn_show.filter_off"], "All pets");
    clip["btn_feed"].hide();
    clip["btn_combine"].hide();
    showFilter(false);
}

int Pets::equippedId() const
{
    return Character.character_pet_id;
}

void Pets::onEquipPet()
{
    // `showEquipped` relies on the record being changed by then, since `equippedId` reads it from
    // there.
    change(petService, petAction("equipPet", selected["pet_id"]), takePetAlong, [this] { showEquipped(); });
}

void Pets::onUnequipPet()
{
    change(
        petService, petAction("unequipPet"), [](const Value&) { leavePetAtHome(); }, [this] { showEquipped(); });
}

void Pets::showDetails()
{
    PetPicker::showDetails();
    // Feeding and combining are offered for the same kinds, so both buttons come and go together.
    clip["btn_feed"].setVisible(isCombinable(selected));
    clip["btn_combine"].setVisible(isCombinable(selected));
}

void Pets::closeBoxes()
{
    PetPicker::closeBoxes();
    feeder.close();
}

void Pets::showFilter(bool isOn)
{
    clip["btn_show.filter_on"].setVisible(isOn);
    clip["btn_show.filter_off"].setVisible(!isOn);
}

void Pets::showCombinablePet()
{
    // The visible filter icon holds the state, so a press turns it to the opposite of what shows.
    const bool isOn = !clip["btn_show.filter_on"].isVisible();
    Value listed = Value::list();
    for (const Value& pet : allPets)
        if (!isOn || isCombinable(pet))
            listed.push(pet);
    pets.show(listed);
    showFilter(isOn);
}

void Pets::petFeedAMF(const QString& food)
{
    // The food is its own price: one piece of it is paid for each feeding.
    change(petService, petAction("feed", selected["pet_id"], food), paying({food, 1}), &Pets::petFeedResponse)
        .otherwise([this](const Value& reply) { reportFailure(main, reply); });
}

void Pets::petFeedResponse(const Value& reply)
{
    selected.set("pet_mp", reply["mp"]);
    showDetails();
    feeder.recount();
    main.showMessage("Pet successfully fed");
}

void Pets::openPetCombine()
{
    main.loadExternalSwfPanel("PetCombination");
    destroy();
}
