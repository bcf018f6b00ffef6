#pragma once

#include "app/Screen.h"
#include "features/arena/PresetData.h"

// Four sentry boxes, with a defender in each: one of them is in use.
class ArenaPreset : public Screen {
public:
    ArenaPreset(Main& main, Clip content);

private:
    static constexpr int rows = 4;

    void getData();
    void onPresets(const Value& reply);
    void initUI() const;
    void usePreset(int row);
    void loadWardrobe(int row);

    Clip rowAt(int row) const { return panelMC.numbered("preset_", row); }
    Value presetAt(int row) const { return data->presetCallback["presets"][row]; }

    const Clip panelMC;
    const std::shared_ptr<PresetData> data = std::make_shared<PresetData>();
};
