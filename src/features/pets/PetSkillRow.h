#pragma once

#include "app/kit/ScreenPart.h"

// The six skills of a pet, each with its tooltip. Its art is a `pet-skill` for each: skill_0 or skill_1, and so on.
class PetSkillRow : public ScreenPart {
public:
    static constexpr int skills = 6;

    struct Setup {
        Clip art;
        int first = 0;        // the number in the first slot's name
        QString level = "%1"; // under a slot, if the art has that text
        QString cooldown = "<font color=\"#ffcc00\">Cooldown: %1</font>";
        // With it, skills above the pet's level are locked, and a tap on one that it may learn gives its number from 1.
        std::function<void(int skill)> learn;
    };

    PetSkillRow(Screen& screen, Setup setup);

    // `movie` is the kind's. Given one of the player's pets, it darkens what that hasn't learned.
    void show(const Loaded& movie, const QString& kind, const Value& pet = {});
    void clear();

private:
    Clip slotAt(int index) const { return setup.art.numbered("skill_", setup.first + index); }
    Clip levelTextAt(int index) const { return setup.art.find(slotAt(index).name() + "_lvTxt"); }
    const char* lookOf(int index, const Value& pet) const;
    void explain(int index);

    const Setup setup;
    Value attacks;
};
