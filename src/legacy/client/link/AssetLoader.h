#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"

namespace legacy {

// Loads each movie once. Who asks for a path that is on its way waits for it; who asks later is served at once, inside
// the call.
class AssetLoader : Member {
public:
    struct Request {
        QString path;
        Clip holder;     // gets the symbol, above what it holds; may be empty
        QString clsName; // the symbol
        std::function<void(const Request&)> callback;

        LoadedMoviePtr swf; // null if it couldn't be had
        Clip displayObj;    // the symbol in the holder; empty if the movie lacks it
    };
    using Done = std::function<void(const Request&)>;

    explicit AssetLoader(Context& context) : Member(context) {}

    void load(const QString& path, const Clip& holder = {}, const QString& clsName = {}, Done callback = {});

private:
    void finish(const QString& path, const LoadedMoviePtr& movie);
    void serve(Request request, const LoadedMoviePtr& movie) const;

    QHash<QString, std::vector<Request>> loading; // who waits for a path that is on its way
};

} // namespace legacy
