#pragma once

#include "app/Screen.h"

// One scene of the story: two speakers face each other, and each tap brings the next line.
class ConfrontingDeathDialogue : public Screen {
public:
    // `done` runs after the last line, just before it closes.
    ConfrontingDeathDialogue(Main& main, Clip content, const QString& scene, Main::Action done);

private:
    void updateDialogue();

    const Clip panelMC = clip["panelMC"];
    const Value dialogueData;
    const Main::Action done;
    int currentIndex = 0;
};
