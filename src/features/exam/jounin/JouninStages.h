// The stages of the jounin exam that are told by a table.
#pragma once

#include "features/exam/StoryStage.h"

extern const StoryStage::Plan Mission_133; // the tower
