#pragma once

#include "legacy/client/LoadedMovie.h"

namespace legacy {

// The movies that `AssetLoader` has loaded, by their paths, for the whole run.
class LocalCache {
public:
    LoadedMoviePtr find(const QString& path) const { return storage.value(path); }
    void insert(const QString& path, const LoadedMoviePtr& movie) // the first one stays
    {
        if (!storage.contains(path))
            storage.insert(path, movie);
    }
    bool hasPet(const QString& key) const { return petStorage.contains(key); }

private:
    LoadedMovies storage, petStorage;
};

} // namespace legacy
