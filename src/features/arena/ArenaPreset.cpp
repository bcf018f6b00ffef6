#include "features/arena/ArenaPreset.h"

#include "app/kit/PlayerArt.h"
#include "features/arena/Arena.h"
#include "features/arena/Wardrobe.h"

ArenaPreset::ArenaPreset(Main& main, Clip content) : Screen(main, std::move(content)), panelMC(clip["panelMC"])
{
    onClick(panelMC["btnClose"], &ArenaPreset::destroy);
    for (int row = 0; row < rows; ++row) {
        onClick(rowAt(row)["btn_use"], &ArenaPreset::usePreset, row);
        onClick(rowAt(row)["btn_edit"], &ArenaPreset::loadWardrobe, row);
    }
    reloadWith(&ArenaPreset::getData);
    initUI();
    getData();
}

void ArenaPreset::getData()
{
    ask(arenaService, arenaAction("getPresets"), &ArenaPreset::onPresets);
}

void ArenaPreset::onPresets(const Value& reply)
{
    data->presetCallback = reply;
    data->preset_id_used = reply["active"].toInt();
    for (int row = 0; row < rows && presetAt(row).isRecord(); ++row) {
        PresetData preset;
        preset.edit(presetAt(row));
        showFigure(main, rowAt(row)["char_mc"], preset.outfit());
    }
    initUI();
}

// A box for which there is no preset stays empty.
void ArenaPreset::initUI() const
{
    panelMC["titleTxt"].setText("Defender Preset Selection");
    for (int row = 0; row < rows; ++row) {
        const Value preset = presetAt(row);
        const bool isInUse = preset["id"].toInt() == data->preset_id_used;
        rowAt(row).setVisible(preset.isRecord());
        rowAt(row)["nameTxt"].setText(preset["name"].toString());
        rowAt(row)["btn_use"].setVisible(!isInUse);
        rowAt(row)["onGuardMC"].setVisible(isInUse);
        if (preset.isRecord() && isInUse)
            panelMC["currentPresetTxt"].setText("Current Preset: " + preset["name"].toString());
    }
}

void ArenaPreset::usePreset(int row)
{
    const Value id = presetAt(row)["id"];
    change(arenaService, arenaAction("usePreset", id), [this, id] {
        data->preset_id_used = id.toInt();
        initUI();
    });
}

void ArenaPreset::loadWardrobe(int row)
{
    data->edit(presetAt(row));
    showScreen<Wardrobe>(clip, main, data, scope.guard([this] { getData(); }));
}
