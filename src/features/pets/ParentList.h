#pragma once

#include "app/kit/lists/PagedList.h"
#include "features/pets/PetSkillRow.h"

#include <deque>

// The list from which a pet is chosen for a combination: the ripest first, and only a mature one can be picked.
class ParentList : public ScreenPart {
public:
    static constexpr int REQUIRED_LEVEL = 30, REQUIRED_MP = 100;

    ParentList(Screen& screen, const Clip& art);

    // `partner` is the choice of the other side, if there is one.
    void open(const Value& pets, const Value& partner, std::function<void(const Value& pet)> chosen);
    void close();

private:
    void showPet(const PagedList::Row& row);
    void selectPet(const PagedList::Row& row);
    void confirmPetSelect();
    bool isPartner(const Value& pet) const { return pet["pet_id"] == partner["pet_id"]; }

    const Clip art;
    PagedList frames;
    std::deque<PetSkillRow> skillRows;
    Value pick, partner;
    std::function<void(const Value&)> onChosen;
};
