#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"

namespace legacy {

// A piece of music in a movie of its own.
class A_Sound : public Member {
public:
    using Done = std::function<void(const std::shared_ptr<A_Sound>&)>; // null if the movie can't be had

    static void load(Context& context, const QString& movieName, const QString& className, const Done& done);

    void play(); // in place of all other music, without end
    void stop(); // whoever started it

private:
    A_Sound(Context& context, const QString& className, LoadedMoviePtr movie)
        : Member(context), className(className), swf(std::move(movie))
    {
    }

    const QString className;
    const LoadedMoviePtr swf;
};

} // namespace legacy
