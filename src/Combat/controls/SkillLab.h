#pragma once

#include "app/Screen.h"
#include "app/figures/OutfitManager.h"
#include "multiplayer/battle/FullScreenLayer.h"

// From the first battle on, F8 opens and closes the lab.
void installLabKeys(Main& main);

// A developer's tool: plays any skill in the player's place at an offset, and saves that as its `attack_hit_position`.
// It lies over everything, and may outlast the battle.
class SkillLab : public Screen {
public:
    SkillLab(Main& main, const QString& skillId);

    void labOnKey(int key);

private:
    void onDestroy() override { labRemoveClip(); }

    QString typedId() const { return labIdInput.text().trimmed(); }
    void say(const QString& status) { clip["labStatus"].setText(status); }
    void labUpdate();

    void labLoadPositionFromData();
    void labCyclePreset(int step);
    void labNudge(int pixels);
    void labToggleLock();
    void labReposition();
    void playFromStart();

    void labReplay();
    void labOnLoaded(const Loaded& loaded);
    void tieFullScreenEffect();
    void labOnFrame();
    void labFsAdd(int scale);
    void labRemoveClip();

    void labSave();

    const Clip labIdInput;
    Clip labClip;
    FullScreenLayer labFx;
    Clip hiddenFigure; // the player's, while the clip stands in for it
    bool labFsUsed = false;
    Scope playing; // from a replay's load to the removal of its clip
    std::optional<OutfitManager> outfit;
};
