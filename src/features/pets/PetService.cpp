/*
 * Keeps the character's own record of the pet at their side and of the pet count, where an id of 0
 * means none is out.
 */
#include "features/pets/PetService.h"

#include "Storage/Character.h"

void takePetAlong(const Value& pet)
{
    Character.character_pet = pet["pet_swf"].toString();
    Character.character_pet_id = pet["pet_id"].toInt();
}

void leavePetAtHome()
{
    Character.character_pet = "";
    Character.character_pet_id = 0;
}

void losePet(const Value& pet)
{
    Character.pet_count = std::max(0, Character.pet_count - 1);
    if (pet["pet_id"].toInt() == Character.character_pet_id)
        leavePetAtHome();
}
