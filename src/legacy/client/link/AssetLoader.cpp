/*
 * Serves movies from the LocalCache or loads them, with one load for all requests that wait on the
 * same path. Three requests during one load cause a single dynamicLoad, and finish() then serves
 * them in the order they came.
 */
#include "legacy/client/link/AssetLoader.h"

#include "legacy/client/items/LocalCache.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/utils/Assets.h"

namespace legacy {

void AssetLoader::load(const QString& path, const Clip& holder, const QString& clsName, Done callback)
{
    Request request{path, holder, clsName, std::move(callback)};
    if (const LoadedMoviePtr known = the<LocalCache>().find(path))
        return serve(std::move(request), known);

    // Must be read before the next line, which creates the entry.
    const bool isOnItsWay = loading.contains(path);
    loading[path].push_back(std::move(request));
    if (!isOnItsWay)
        the<Movies>().dynamicLoad(path, [this, path](const LoadedMoviePtr& movie) { finish(path, movie); });
}

// A movie that couldn't be had is forgotten, so that the next request tries again.
void AssetLoader::finish(const QString& path, const LoadedMoviePtr& movie)
{
    if (movie)
        the<LocalCache>().insert(path, movie);
    // The list leaves `loading` before anyone is served, so a callback that asks for the path
    // again after a failure starts a new load.
    for (Request& request : loading.take(path))
        serve(std::move(request), movie);
}

void AssetLoader::serve(Request request, const LoadedMoviePtr& movie) const
{
    request.swf = movie;
    if (movie && request.holder)
        request.displayObj = getClip(movie, request.clsName);
    if (request.displayObj)
        request.holder.add(request.displayObj);
    // Runs after a failure too; the callback tells by a null `swf`.
    if (request.callback)
        request.callback(request);
}

} // namespace legacy
