// The chapters of the tutor exam that are walked. Each first chapter of its first five stages is a mini-game.
#pragma once

#include "features/exam/StoryStage.h"

extern const StoryStage::Plan Mission_259, Mission_260, Mission_261, Mission_262, Mission_263, Mission_264, Mission_265;

// All of them report their number, and nothing else.
template <int stage>
Value tutorReport(const StoryStage&)
{
    return asPlayer(stage, Value::list());
}
