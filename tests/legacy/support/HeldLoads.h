#pragma once

#include "legacy/client/outside/Libraries.h"

// Movies that are loaded one by one, and come when a test says so.
struct HeldLoads : legacy::Preloader {
    using Loaded = std::function<void(const legacy::LoadedMoviePtr&)>;

    void dynamicLoad(const QString& path, const Loaded& done) override { waiting.push_back({path, done}); }
    // To all who wait; null if it can't be had.
    void bring(const legacy::LoadedMoviePtr& movie)
    {
        for (const auto& [path, done] : std::exchange(waiting, {}))
            done(movie);
    }

    std::vector<std::pair<QString, Loaded>> waiting;
};
