#pragma once

#include "legacy/client/LoadedMovie.h"
#include "legacy/utils/Out.h"

namespace legacy {

// A fresh element of a loaded movie, by its class; null if there is none, which the debug output is told.
inline MovieObjectPtr getAsset(const LoadedMoviePtr& movie, const QString& className)
{
    MovieObjectPtr asset = movie ? movie->create(className) : nullptr;
    if (!asset)
        Out::trace("ERROR :: getAsset :: " + className + " ::" + (movie ? "no such class" : "no movie"));
    return asset;
}

// Only its clip; empty if there is none.
inline Clip getClip(const LoadedMoviePtr& movie, const QString& className)
{
    const MovieObjectPtr asset = getAsset(movie, className);
    return asset ? asset->clip : Clip();
}

} // namespace legacy
