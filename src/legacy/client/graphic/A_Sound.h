#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"

namespace legacy {

// A piece of music in a movie of its own.
class A_Sound : public Member {
public:
    using Done = std::function<void(const std::shared_ptr<A_Sound>&)>; // null if the movie can't be had

    static void load(Context& context, const QString& movieName, const QString& className, const Done& done);

    bool play(); // in place of all other music, without end; false if the movie lacks it
    void stop(); // whatever music plays

private:
    A_Sound(Context& context, const QString& className, const LoadedMoviePtr& movie)
        : Member(context), className(className), swf(movie)
    {
    }

    const QString className;
    const LoadedMoviePtr swf;
};

} // namespace legacy
