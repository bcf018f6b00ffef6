/*
 * Queues a battle movie on "combat" and answers through one of two callbacks, either of which may
 * be empty; failures are logged regardless.
 */
#include "app/kit/AssetLoads.h"

#include "app/Log.h"

void loadSwf(const QString& folder, const QString& id, LoadQueue::Done done, LoadQueue::Done failed)
{
    LoadQueue::named("combat").add({folder + "/" + id + ".swf"}, [=](const Loaded& loaded) {
        if (!loaded.ok())
            Log::warning("Main", loaded.error);
        if (const LoadQueue::Done& answer = loaded.ok() ? done : failed)
            answer(loaded);
    });
}
