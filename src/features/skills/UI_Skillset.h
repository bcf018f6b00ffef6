#pragma once

#include "app/kit/ClosingSave.h"
#include "features/skills/SkillPicker.h"

// The skills that the character takes into battle, and up to four presets of them. The set is sent as the screen
// closes.
class UI_Skillset : public SkillPicker {
public:
    explicit UI_Skillset(Main& main);

private:
    void closePanel();
    void onEquipFailed(const Value& reply);
    void leaveUnsaved();

    Clip presetButton(int index) const { return clip.numbered("btn_preset_", index + 1); }
    void getSkillSets();
    void getSkillSetsResponse(const Value& reply);
    void showPresets(const Value& presets);
    void changePreset(int index);
    void savePreset();
    void savePresetResponse(const Value& reply);
    void buyConfirmation();
    void buyPreset(int cost);
    void buyPresetResponse(const Value& reply);
    void showHelp();

    Value skillPreset; // a list of {id, skills}, once the server has sent it
    int selectedPreset = -1;
    ClosingSave save{*this, "your skills", [this] { closePanel(); }, [this] { leaveUnsaved(); }};
};
