/*
 * Fills a holder with a movie or one of its symbols, from its own storage or through the load
 * queue. Both ways meet in loadCallback(), which stores the movie if asked, swaps the holder's
 * content and then tells the caller.
 */
#include "legacy/client/link/DynamicLoader.h"

#include "legacy/Copy.h"
#include "legacy/client/utils/Assets.h"
#include "legacy/utils/Out.h"

namespace legacy {

int DynamicLoader::load(const QString& path, const Clip& holder, const QString& cls, Done done, bool addCache)
{
    constexpr int notYet = 0;
    Request request{notYet, path, holder, cls, std::move(done), addCache};
    if (path.isNull()) {
        Out::error("DynamicLoader", "path is null");
    } else if (addCache && storage.contains(path)) {
        // The caller doesn't have its id yet, as load() hasn't returned, so `done` gets 0.
        loadCallback(request, storage[path]);
    } else {
        // Matches the value returned below; the request is copied into the callback because it
        // outlives this call.
        request.loaderId = loaderCounter + 1;
        queue.add({path}, [this, request](const Loaded& loaded) {
            if (loaded.ok())
                loadCallback(request, std::make_shared<LoadedMovie>(loaded.movie));
            else
                tellFailure(loaded);
        });
    }
    return ++loaderCounter;
}

void DynamicLoader::loadCallback(const Request& request, const LoadedMoviePtr& movie)
{
    // Two cacheable requests for a path may both be loading; the movie that arrives first stays
    // stored.
    if (request.addCache && !storage.contains(request.path))
        storage.insert(request.path, movie);
    refreshHolder(request.holder, request.cls.isNull() ? movie->clip : getClip(movie, request.cls));
    if (request.done)
        request.done(request.loaderId, request.holder);
}

void DynamicLoader::refreshHolder(const Clip& holder, const Clip& clip) const
{
    // Leaves before the holder is cleared, so a missing symbol keeps the old content on show.
    // `done` is still called afterwards.
    if (!clip || !holder)
        return Out::error("DynamicLoader", QString("refreshHolder :: %1 is null").arg(clip ? "holder" : "mc"));
    holder.removeChildren();
    holder.add(clip);
}

void DynamicLoader::tellFailure(const Loaded& loaded) const
{
    if (the<Copy>().tellsWhyLoadsFail)
        Out::error("DynamicLoader", loaded.path + "<br>Error: " + loaded.error);
    else
        Out::error("OneTimeLoader", loaded.path + " has failed to load.");
}

} // namespace legacy
