#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"
#include "platform/io/LoadQueue.h"

namespace legacy {

// Puts a movie, or one symbol of it, in the place of what a holder shows.
class DynamicLoader : Member {
public:
    using Done = std::function<void(int loaderId, const Clip& holder)>;

    explicit DynamicLoader(Context& context) : Member(context) {}

    // Without a class it is the movie itself. A cached movie is served at once, inside the call, to which `done` hears
    // the id 0. After a failed load nobody is called. Answers the request's id.
    int load(const QString& path, const Clip& holder, const QString& cls = {}, Done done = {}, bool addCache = false);

private:
    struct Request {
        int loaderId;
        QString path;
        Clip holder;
        QString cls;
        Done done;
        bool addCache;
    };

    void loadCallback(const Request& request, const LoadedMoviePtr& movie);
    void refreshHolder(const Clip& holder, const Clip& clip) const;
    void tellFailure(const Loaded& loaded) const;

    int loaderCounter = 0;
    LoadedMovies storage;
    LoadQueue queue;
};

} // namespace legacy
