// Showing a pet: its movie, its still picture and its preview.
#pragma once

#include "app/kit/Previews.h"

inline const QString petBody = "PetStaticFullBody";

QString petMoviePath(const Value& kind);
void loadPetBody(Kestrova& icons, const Value& pet, const Clip& holder);
void fillPetBar(const Clip& bar, double amount, double full); // never beyond its trough

// It names each skill that it plays.
class PetPreview : public FighterPreview {
public:
    PetPreview(Screen& screen, const Clip& window);

    void open(const QString& kind);
};
