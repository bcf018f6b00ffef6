// The movies of fighters, skills and places, each on the queue that is emptied when it is no longer needed.
// These queues outlive any screen: guard a callback with its owner's Scope.
#pragma once

#include "platform/io/LoadQueue.h"

// Loads folder/id.swf for the battle. `done` gets only a movie that has arrived; `failed` hears of one that hasn't.
void loadSwf(const QString& folder, const QString& id, LoadQueue::Done done, LoadQueue::Done failed = {});
