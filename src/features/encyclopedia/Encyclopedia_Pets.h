#pragma once

#include "features/encyclopedia/FighterBrowser.h"
#include "features/encyclopedia/GrantGesture.h"

// The book of pets, which also shows the skills of the chosen one.
class Encyclopedia_Pets : public FighterBrowser {
public:
    explicit Encyclopedia_Pets(Main& main);

private:
    void onDeselected() override;
    void onSelected(const PagedList::Row& row) override;
    void explainSkill(int place);
    void grantPetRequest(const QString& id);

    const std::vector<Clip> skillSlots = numberedClips(panelMC, "skill_", 6);
    Value attacks;
    GrantGesture gesture{*this, "Do you want to claim this pet?", [this](const QString& id) { grantPetRequest(id); }};
};
