/*
 * Keeps a character's pets in two places: `_pet` is the active one, and `_standbyPet` holds the
 * others. Activating and deactivating move a pet between them, and lookups by id search both.
 * Removing a waiting pet can also take its entry from the player's list of things that expire.
 */
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/social/FeatureControl.h"

#include <QRegularExpression>

namespace legacy {

std::vector<PetPtr> Character::pets() const
{
    std::vector<PetPtr> all = _standbyPet;
    if (_pet)
        all.push_back(_pet);
    // Sorted by id, the order stays the same whichever pet is active.
    std::ranges::stable_sort(all, {}, &Pet::petId);
    return all;
}

PetPtr Character::getPetById(unsigned petId) const
{
    if (_pet && _pet->petId() == petId)
        return _pet;
    const auto found = std::ranges::find(_standbyPet, petId, &Pet::petId);
    return found == _standbyPet.end() ? nullptr : *found;
}

bool Character::hasPet(const QString& className) const
{
    return std::ranges::any_of(pets(), [&](const PetPtr& pet) { return pet->clsName == className; });
}

void Character::initPet(const DBCharacter& record, const QString& movie, const QString& className)
{
    _pet = std::make_shared<Pet>(context, record, movie, className);
    _pet->restoreOriginalStatus();
}

void Character::initStandbyPet(const DBCharacter& record, const QString& movie, const QString& className)
{
    _standbyPet.push_back(std::make_shared<Pet>(context, record, movie, className));
    _standbyPet.back()->restoreOriginalStatus();
}

void Character::activatePet(unsigned petId)
{
    // The active pet joins the waiting ones first, so activating it again finds it there. With an
    // unknown id no pet is active afterwards.
    deactivatePet();
    const auto found = std::ranges::find(_standbyPet, petId, &Pet::petId);
    if (found == _standbyPet.end())
        return;
    // The pointer has to be taken before erase(), which makes `found` invalid.
    _pet = *found;
    _standbyPet.erase(found);
}

void Character::deactivatePet()
{
    if (const PetPtr active = std::exchange(_pet, nullptr))
        _standbyPet.push_back(active);
}

void Character::removePet(unsigned petId)
{
    // An id of 0 stands for the active pet, whichever it is.
    if (petId == 0 || (_pet && _pet->petId() == petId)) {
        _pet = nullptr;
        return;
    }
    if (const auto found = std::ranges::find(_standbyPet, petId, &Pet::petId); found != _standbyPet.end())
        _standbyPet.erase(found);
    if (the<FeatureControl>().FEATURE_EXPIRY_ITEM)
        forgetExpiry(petId);
}

// The player's things that expire are kept as "pet_12:1450000000".
void Character::forgetExpiry(unsigned petId) const
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    Value expiring = player->getData(DBCharacterData::EXPIRY_ITEM_CURRENT_EXPIRY_ARR);
    // The number must not be followed by another digit, or pet 1 would also match
    // "pet_12:1450000000".
    const QRegularExpression pet(QString("pet_%1(?!\\d)").arg(petId));
    const Value* found =
        std::ranges::find_if(expiring, [&](const Value& entry) { return entry.toString().contains(pet); });
    if (found != expiring.end())
        expiring.removeAt(int(found - expiring.begin()));
}

} // namespace legacy
