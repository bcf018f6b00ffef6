// The HUD's bar from one rank to the next: twenty levels, and an exam at their end.
#pragma once

#include "platform/display/Clip.h"

// Hides the bar when the last exam has been passed.
void showRankProgress(const Clip& statusBar, int level, int rank);
