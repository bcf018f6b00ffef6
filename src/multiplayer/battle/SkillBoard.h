#pragma once

#include "platform/time/Scope.h"

class Kestrova;

// The art of an action bar: its slots, the page of sage skills that lies on the back of the others, and the board of
// passive skills. What a slot does is its owner's business.
class SkillBoard {
public:
    SkillBoard(Clip bar, Clip scene, bool hasSagePage);

    const Clip clip;

    // An empty slot is faint. The upper row appears with its first skill, or for the sage page.
    Clip fill(const QString& slot, const QString& skillId, const Clip& icon);
    Clip addPassive(const QString& skillId, const Clip& icon); // answers its slot; none if the board is full

    void showBloodline(Kestrova& icons, const QString& talentType) const; // its logo, if it has one

    static void showCooldown(const Clip& slot, int turns, bool isDimmed); // 0 turns: no number

    void toggleSenjutsu();
    void showSenjutsu();
    void hideSenjutsu();

private:
    void showShelf(bool shown);
    void showPage(bool ofSageSkills);
    void turnSageSlots(double degrees);

    const Clip scene;
    const bool hasSagePage;
    int passives = 0;
    std::vector<QRectF> sageSlotPlaces;
    Running turning;
    Scope scope;
};
