// The fourth stage: a fight against all five elements, from which everybody must come back.
#include "features/exam/jounin/JouninStages.h"

const StoryStage::Plan Mission_135{
    .textArr =
        {"I'm Chiyo, and this is the temple of the elements. There are five, and they don't get on, so it's all "
         "pillars.",
         "Behind the paper stands an old elementalist, or at any rate his armour. He was asked one question too many.",
         "I'll let him out. He comes in three, and he changes his mind. What hurt him a moment ago, he has got over.",
         "This is a test of leading, so you give the orders, to everybody. If one of yours falls, all of you have "
         "failed.",
         "Nobody left behind, and nobody shouted at. There are few of you by now. The last examiner waits out on the "
         "moor, beside something large.",
         "One of yours is on the floor, and so is the test. Pick them up first. Then come and ask me again."},
    .opening = {{{0, 1}, "chiyo"}, {{2, 3}, "chiyo"}},
    .closing = {{{4}, "chiyo"}},
    .failure = {{{5}, "chiyo"}},
    .battles = {{.name = "jounin_stage4"}},
    .scene = "ExamTemple",
    .service = "JouninExam",
    .report = [](const StoryStage&) { return asPlayerKeyFirst(9, enemiesOf("stage5")); },
};
