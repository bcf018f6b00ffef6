#pragma once

#include "app/kit/lists/SlotFiller.h"

// The eight slots of a set of skills, `skill_0` and on. Two that are clicked one after the other change places.
class SkillBar : public ScreenPart {
public:
    static constexpr int capacity = 8;

    // `removing` hears of a click on a slot's remove button.
    SkillBar(Screen& screen, const Clip& art, std::function<void(int place)> removing);

    const QStringList& skills() const { return set; }
    void show(const QStringList& skills); // what is beyond the last slot is kept, unseen
    bool add(const QString& skill);       // false if it is full

    Main::Action changed = [] {}; // hears of every change, also when two skills swap places

private:
    Clip slot(int place) const { return art.numbered("skill_", place); }
    void fillRest();
    void explain(int place);
    void selectSwitchingSkill(int place);

    const Clip art;
    SlotFiller filler{screen};
    QStringList set;
    int filled = 0;
    int marked = -1;
};

// Marks a slot that waits to be swapped, or a preset in use.
void showChosenGlow(const Clip& clip, bool isChosen);
