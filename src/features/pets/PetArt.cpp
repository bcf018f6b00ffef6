/*
 * Holds the shared helpers for pet art: movie paths, still pictures, bars, and a preview that
 * opens with the pet's stats and announces each attack by name.
 */
#include "features/pets/PetArt.h"

#include "Storage/PetInfo.h"

QString petMoviePath(const Value& kind)
{
    return "pets/" + kind.toString() + ".swf";
}

void loadPetBody(Kestrova& icons, const Value& pet, const Clip& holder)
{
    icons.loadIconSWF("pets", pet["pet_swf"].toString(), holder, petBody);
}

void fillPetBar(const Clip& bar, double amount, double full)
{
    // 150 of 100 is held at a scale of 1, and a full of 0 gives an empty bar instead of a division
    // by zero.
    bar.setScaleX(full > 0 ? std::clamp(amount / full, 0.0, 1.0) : 0);
}

PetPreview::PetPreview(Screen& screen, const Clip& window) : FighterPreview(screen, window, "petMc")
{
    attacked = [this](const Value& attack) { main.showMessage(attack["name"].toString()); };
}

void PetPreview::open(const QString& kind)
{
    FighterPreview::open("pets", kind, PetInfo.getPetStats(kind));
}
