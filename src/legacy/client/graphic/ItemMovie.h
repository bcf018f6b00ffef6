#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"
#include "platform/time/Scope.h"

namespace legacy {

// The movie of one thing to wear or to wield. It is loaded once, and hands out as many pictures of it as are asked for:
// at once, and empty until the movie has come. If it can't be had they stay empty.
class ItemMovie : public Member {
protected:
    using Fill = std::function<void(const LoadedMoviePtr&)>; // null if it can't be had
    struct Waiting {
        const char* const name; // in the log
        std::vector<Fill> fills;
    };

    // `kind` is who speaks in the log. The record names the movie.
    ItemMovie(Context& context, const char* kind, const QString& id, const Value& record);

    void whenLoaded(Waiting& list, Fill fill);
    Clip getItem(Waiting& list, const Clip& placeholder, const QString& symbol);
    Clip loadingMc() const; // a placeholder that shows that it is one

    Waiting displayList{"displayList"}, displayIconList{"displayIconList"}; // filled in this order

private:
    void onLoadComplete(const LoadedMoviePtr& movie);

    const char* const kind;
    const QString path;
    LoadedMoviePtr swf;
    bool isLoading = true;
    Scope scope;
};

} // namespace legacy
