// What an effect of a skill, a level or a piece of gear holds where its file says nothing.
#pragma once

#include "platform/data/Value.h"

void completeEffects(const Value& effects);      // of skills and gear: these have a chance
void completeLevelEffects(const Value& effects); // of talent and sage levels: these have an amount of protection
