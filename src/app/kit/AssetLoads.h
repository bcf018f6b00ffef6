// The movies of fighters, skills and places, each on the queue that is emptied when it is no longer needed.
// These queues outlive any screen: guard a callback with its owner's Scope.
#pragma once

#include "platform/io/LoadQueue.h"

// Loads folder/id.swf for the battle. `done` gets only a movie that has arrived; `failed` hears of one that hasn't.
void loadSwf(const QString& folder, const QString& id, LoadQueue::Done done, LoadQueue::Done failed = {});
void loadEnemySWF(const QString& id, LoadQueue::Done done, LoadQueue::Done failed = {});
void loadNpcSWF(const QString& id, LoadQueue::Done done, LoadQueue::Done failed = {});
void loadSkillSWF(const QString& id, LoadQueue::Done done, LoadQueue::Done failed = {});
void loadPetSWF(const QString& id, LoadQueue::Done done, LoadQueue::Done failed = {});

// Loads skills on the queue "etc", and calls back once, with all that this queue has loaded since it was last idle.
// A second call before that takes over the callback.
void loadSkillSWF2(const QStringList& skillIds, std::function<void(const std::vector<Loaded>&)> done);

// Both write the skill's name into `nameText`, if there is one, at once.
// The icon stands still, in place of what the holder holds.
void getSkillIcon(const QString& skillId, const Clip& holder, const Clip& nameText = {});
void getSkillAnimation(const QString& skillId, const Clip& holder, const Clip& nameText = {});
