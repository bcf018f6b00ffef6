// The stages of the chunin exam that are told by a table.
#pragma once

#include "features/exam/StoryStage.h"

extern const StoryStage::Plan Mission_56; // the scroll war
extern const StoryStage::Plan Mission_57; // the duels
extern const StoryStage::Plan Mission_58; // the final, which is interrupted
extern const StoryStage::Plan Mission_59; // what becomes of it
