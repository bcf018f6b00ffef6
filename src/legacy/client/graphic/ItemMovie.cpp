/*
 * Loads the movie of one item and serves clips from it, whether asked before or after it has come.
 * Requests made while it loads wait in one of two lists, which onLoadComplete works off; later
 * ones are answered at once.
 */
#include "legacy/client/graphic/ItemMovie.h"

#include "legacy/client/link/AssetLoader.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/utils/Out.h"

namespace legacy {

ItemMovie::ItemMovie(Context& context, const char* kind, const QString& id, const Value& record)
    : Member(context), kind(kind),
      path(record.isNone() ? QString() : "swf/items/" + record["swfName"].toString() + ".swf")
{
    // A null path marks a record that doesn't exist. Completing with no movie ends the loading
    // state, so later requests don't wait for ever.
    if (path.isNull()) {
        Out::debug(kind, id + " is unknown");
        onLoadComplete(nullptr);
        return;
    }
    the<AssetLoader>().load(path, {}, {}, scope.guard([this](const AssetLoader::Request& loaded) {
        if (!loaded.swf)
            Out::error(this->kind, path + " can't be loaded");
        onLoadComplete(loaded.swf);
    }));
}

void ItemMovie::whenLoaded(Waiting& list, Fill fill)
{
    if (isLoading)
        list.fills.push_back(std::move(fill));
    else
        fill(swf);
}

Clip ItemMovie::getItem(Waiting& list, const Clip& placeholder, const QString& symbol)
{
    whenLoaded(list, [=, this, name = list.name](const LoadedMoviePtr& movie) {
        // Clears the placeholder even if the movie failed, so that a loading animation doesn't go
        // on.
        placeholder.removeChildren();
        if (!movie)
            return;
        if (const Clip item = movie->getAsset(symbol))
            placeholder.add(item);
        else
            Out::error(kind, QString("refreshDisplay :: %1 :: %2 has no %3").arg(name, path, symbol));
    });
    return placeholder;
}

Clip ItemMovie::loadingMc() const
{
    const Clip animation = the<Movies>().getLib("LoadingMc");
    // Without the animation an empty container stands in, as getItem needs a clip to fill.
    return animation ? animation : Clip::container();
}

void ItemMovie::onLoadComplete(const LoadedMoviePtr& movie)
{
    // The state is set before the fills run, so a request made from within one is answered
    // directly and not put in a list that has been dealt with.
    isLoading = false;
    swf = movie;
    for (Waiting* list : {&displayList, &displayIconList})
        for (const Fill& fill : std::exchange(list->fills, {}))
            fill(movie);
}

} // namespace legacy
