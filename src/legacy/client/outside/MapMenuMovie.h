#pragma once

#include "legacy/client/LoadedMovie.h"

namespace legacy {

// The bar beside the village map, `Umbravel::mapMenuMc`. It carries "characterStatus" and the right side buttons.
struct MapMenuMovie : LoadedMovie {
    using LoadedMovie::LoadedMovie;
    virtual void init() {}
    virtual void enable() {}
    virtual void disable() {}
    virtual void enableGearBtn() {}
    virtual void disableGearBtn() {}
    virtual void update(bool /*flag*/) {}
    virtual void show(const QString& /*page*/) {}
    virtual void hide() {}
    virtual void updateLvStatusBar() {}
    virtual void hideLvStatusBar() {}
    virtual void showChatInput() {} // of battles between players
    virtual void hideChatInput() {}
    virtual void displayStatus(const QString& /*text*/) {}
    virtual void refreshAP() {} // the attribute points
    virtual void stopTrainingTimer() {}
    virtual void finalizeInstantTrain() {}

    QString preSelectClsName; // what the pet page opens with
};

} // namespace legacy
