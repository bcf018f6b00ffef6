#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"
#include "platform/time/Scope.h"

namespace legacy {

// The movie of one thing to wear or to wield. It is loaded once, and hands out as many pictures of it as are asked for:
// at once, and empty until the movie has come. If it can't be had, they stay empty, and the next request tries again.
class ItemMovie : public Member {
public:
    Clip getIcon(); // shows that it is loading, until then

protected:
    using Fill = std::function<void(const LoadedMovie&)>;

    // The record names the movie. `kind` is who speaks in the log.
    ItemMovie(Context& context, const char* kind, const QString& id, const Value& record);

    Clip getItem(const Clip& placeholder, const QString& symbol);
    void whenLoaded(const Clip& placeholder, Fill fill);

private:
    struct Request {
        Clip placeholder;
        Fill fill;
    };

    void load();
    void onLoadComplete(const LoadedMoviePtr& movie);
    void refreshDisplay();

    const char* const kind;
    const QString path;
    LoadedMoviePtr swf;
    bool isLoading = false;
    std::vector<Request> displayList;
    Scope scope;
};

} // namespace legacy
