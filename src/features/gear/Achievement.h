#pragma once

#include "Storage/FeatureState.h"
#include "app/Screen.h"
#include "app/kit/lists/Looks.h"

// The title by which the character is known, as the server last said it.
struct TitleFields {
    QString worn;
};
inline FeatureState<TitleFields> Title;

void keepTitle(const Value& reply);

// The courier's coat: a patch for each thing done, and chalk where the next will go. Every patch is a title, and one of
// them is worn.
class Achievement : public Screen {
public:
    Achievement(Main& main, Clip content);

private:
    void getData();
    void onData(const Value& reply);
    void choose(int place);
    void showCoat();
    void showPatches();
    void showChosen();
    void wear();

    const Clip panelMC = clip["panelMC"];
    const std::vector<Clip> patches = numberedClips(clip, "patch_", 28);
    Value achievements;
    Value worn; // the id of one
    int chosen = 0;
};
