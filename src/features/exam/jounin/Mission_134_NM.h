#pragma once

#include "app/kit/ScreenPart.h"

// The lock of a barrier: a hidden row of different runes, and ten tries to find it. After each try the lock says how
// many runes stand in their place, and how many others belong somewhere else.
class Mission_134_NM : public ScreenPart {
public:
    struct Outcome {
        Main::Action solved, failed;
    };

    Mission_134_NM(Screen& screen, const Clip& panelMC, Outcome outcome);

    void init(int level); // 1 to 4; the word is one rune longer

    struct Score {
        int green, yellow; // in their place; elsewhere
    };
    static Score compare(const std::vector<int>& tried, const std::vector<int>& word);

private:
    void selectRune(int colour);
    void checkResult();
    void resetSelectedPattern();
    void updateCurPos();
    void showRow(const Clip& holder, const std::vector<int>& row) const;
    bool isFull() const { return selectedPattern.size() == generatedPattern.size(); }
    Clip slot(int place) const { return panelMC["selectedPatternHolder"].numbered("rune", place); }

    const Clip panelMC, sealMc, sealBtnMc;
    const Outcome outcome;
    std::vector<int> generatedPattern, selectedPattern; // colours, 1 to 6
    int tries = 0;
    bool isOver = false; // solved, or out of tries
};
