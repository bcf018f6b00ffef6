#pragma once

#include "app/Screen.h"

// Four outfits on a washing line, which the server keeps. One that is used is put on in `Character` only.
class GearPresets : public Screen {
public:
    GearPresets(Main& main, Main::Action used);

private:
    static constexpr int cards = 4;

    void getPresetData();
    void openPreset(const Value& reply);
    void onPresetsFailed(const Value& reply);
    void showCard(int card);
    void presetBuyConfirmation();
    void onPresetBuy();
    void unlockPreset();
    void savePresetConfirmation(int card);
    void savePreset(const Value& preset);
    void renamePreset(int card);
    void presetRenameConfirmation();
    void onPresetRename(const Value& preset, const QString& name);
    void closePresetRename();
    void selectPreset(int card);
    void onChanged(const QString& message, const Value& reply);

    const Main::Action used;
    Value presets;
    int presetTarget = 0; // of the rename box
    bool isUnlocking = false;
};
