#pragma once

#include "Storage/Elements.h"
#include "app/kit/lists/PagedList.h"

// One scroll teaches all the skills of one of the player's elements.
class ScrollOfWisdom : public Screen {
public:
    ScrollOfWisdom(Main& main, Clip content);

private:
    void onData(const Value& reply);
    void showElements();
    void askToLearn(int element);
    void claimSkill();
    void onSkillsClaimed(const Value& reply);

    void openSkillList(const ElementNames* element);
    void showSkill(const PagedList::Row& row);
    void closeSkillList();

    const Clip panelMC, confirmMC, skillListMC;
    int scrolls = 0;
    int chosenElement = 0;

    PagedList skills{*this,
                     {.slots = numberedClips(skillListMC, "skill", 15),
                      .controls = {skillListMC},
                      .show = std::bind_front(&ScrollOfWisdom::showSkill, this)}};
};
