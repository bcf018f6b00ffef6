#pragma once

#include "platform/display/Clip.h"

#include <QHash>

namespace legacy {

// An element that came with code of its own. No code that a movie brings ever runs, so what the old client calls on
// such an element is an interface derived from this: a fighter's action base, a skill's clip, a mission, a panel.
class MovieObject {
public:
    explicit MovieObject(Clip clip = Clip::container()) : clip(std::move(clip)) {}
    virtual ~MovieObject() = default;

    const Clip clip;
};
using MovieObjectPtr = std::shared_ptr<MovieObject>;

// A movie that was loaded: its root, and the classes that it defines.
class LoadedMovie : public MovieObject {
public:
    explicit LoadedMovie(movie::MoviePtr movie = {}) : MovieObject(rootOf(movie)), movie(std::move(movie)) {}

    // A fresh element of that class; empty if the movie has none.
    virtual Clip getAsset(const QString& className) const { return movie ? Clip::of(*movie, className) : Clip(); }
    // The same with its code; null if the movie has no such class.
    virtual MovieObjectPtr create(const QString& className) const
    {
        const Clip asset = getAsset(className);
        return asset ? std::make_shared<MovieObject>(asset) : nullptr;
    }

private:
    static Clip rootOf(const movie::MoviePtr& movie) { return movie ? Clip::of(*movie) : Clip::container(); }

    const movie::MoviePtr movie;
};
using LoadedMoviePtr = std::shared_ptr<LoadedMovie>;
using LoadedMovies = QHash<QString, LoadedMoviePtr>; // by the paths under which they were asked for

// The code that came with an element, or, if it came without, one that does nothing. Never null.
template <class Code>
std::shared_ptr<Code> codeOf(const MovieObjectPtr& element)
{
    const auto code = std::dynamic_pointer_cast<Code>(element);
    return code ? code : std::make_shared<Code>();
}

// Puts an element there. Its code lives for as long as it stands somewhere.
inline void showIn(const Clip& holder, const MovieObjectPtr& element)
{
    struct Code : ClipOwner {
        explicit Code(MovieObjectPtr element) : element(std::move(element)) {}
        void destroy() override { element->clip.removeFromParent(); }

        const MovieObjectPtr element;
    };
    const auto code = std::make_shared<Code>(element);
    holder.add(element->clip);
    element->clip.setOwner(code);
}

} // namespace legacy
