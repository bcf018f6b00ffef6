#pragma once

#include "legacy/client/LoadedMovie.h"

namespace legacy {

// A panel: a shop, an exam, the academy; or a popup that opens by itself.
struct PanelMovie : LoadedMovie {
    using LoadedMovie::LoadedMovie;
    virtual void show(const QString& /*frame*/ = {}) {}
    virtual void hide() {}

    // The academy's.
    virtual void stopTrainingTimer() {}
    virtual void finalizeInstantTrain() {}

    // Of the panels that change the player's looks.
    virtual void finalizeCustomization() {}
    virtual void saveAppearance() {}
    virtual void updateHairDisplay() {}
    virtual void updateGoldDisplay() {}
    Value invHair = Value::list(); // the styles that the player owns
};
using PanelMoviePtr = std::shared_ptr<PanelMovie>;

} // namespace legacy
