#pragma once

#include "features/exam/StoryStage.h"
#include "features/exam/jounin/Mission_134_NM.h"

// The third stage: four barriers in a wood, each of which is thought open.
class Mission_134 : public StoryStage {
public:
    Mission_134(Main& main, Clip content);

private:
    void openBarrier();
    void fight(int barrier) override { kekkaiGame.init(barrier); }

    Mission_134_NM kekkaiGame;
};
