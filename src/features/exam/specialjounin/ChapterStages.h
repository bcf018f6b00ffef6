// The chapters of the special jounin exam that are walked. Each first chapter is a mini-game.
#pragma once

#include "features/exam/StoryStage.h"

extern const StoryStage::Plan Mission_205, Mission_206, Mission_207, Mission_208, Mission_209, Mission_210, Mission_211,
    Mission_212;

// All of them report their number, and nothing else.
template <int stage>
Value specialJouninReport(const StoryStage&)
{
    return asPlayerKeyFirst(stage, Value::list());
}
