#pragma once

#include "features/pets/PetBoxes.h"
#include "features/pets/PetSkillRow.h"

// The player's pets, four to a page: one is selected, and can be taught, renamed or released. Its art is a `pet-pen`.
// What it means to equip one is left to the screen that is built on it.
class PetPicker : public Screen {
protected:
    struct Manner {
        bool selectionFollowsPage = false; // or it stays while the pages turn
        bool closesWithRenameBox = false;
        bool renameBoxOutlastsRefusal = false;
    };

    PetPicker(Main& main, Clip art, Manner manner);

    virtual int equippedId() const = 0;
    virtual void onEquipPet() = 0;
    virtual void onUnequipPet() = 0;

    virtual void showDetails();
    virtual void closeBoxes();
    virtual void onListed(const Value&) {} // the pets, as the server has sent them
    virtual void onUnfiltered() {}         // the list is the whole one again, or a search of it

    void showEquipped(); // once another pet is the equipped one, or none

    Value allPets = Value::list(); // the equipped one first
    Value selected;
    PagedList pets;

private:
    void getPets();
    void onGetPets(const Value& reply);
    void displayPet(const PagedList::Row& row);
    Value searchPet(const QString& words);
    void clearSearch();
    void onSelectPet(const PagedList::Row& row);
    void selectFirst();
    void selectNone();
    void loadAndDisplayPetSkills();

    void deleteConfirmation();
    void onDeleteAMF();
    void onRenameReq(const QString& name);
    void onLearnSkill(int skill);
    void onLearnSkillAMF(int skill, const QString& way);

    const Manner manner;
    SlotFiller petMovie{*this};
    PetSkillRow skillRow;
    PetLessonBox lessonBox;
    PetRenameBox renameBox;
};
