#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"
#include "platform/time/Scope.h"

namespace legacy {

// The movie of one thing to wear or to wield. It is loaded once, and hands out as many pictures of it as are asked for:
// at once, and empty until the movie has come. If it can't be had they stay empty, and the next request tries again.
class ItemMovie : public Member {
protected:
    using Fill = std::function<void(const LoadedMoviePtr&)>; // null if it can't be had

    // `kind` is who speaks in the log. The record names the movie.
    ItemMovie(Context& context, const char* kind, const QString& id, const Value& record);

    void whenLoaded(Fill fill);
    Clip getItem(const Clip& placeholder, const QString& symbol, const char* list = "displayList");
    Clip loadingMc() const; // a placeholder that shows that it is one

private:
    void load();
    void onLoadComplete(const LoadedMoviePtr& movie);

    const char* const kind;
    const QString path;
    LoadedMoviePtr swf;
    bool isLoading = false;
    std::vector<Fill> displayList; // what waits for the movie
    Scope scope;
};

} // namespace legacy
