// The stages of the jounin exam that are told by a table.
#pragma once

#include "features/exam/StoryStage.h"

extern const StoryStage::Plan Mission_133; // the tower
extern const StoryStage::Plan Mission_135; // the temple
extern const StoryStage::Plan Mission_136; // the last task
