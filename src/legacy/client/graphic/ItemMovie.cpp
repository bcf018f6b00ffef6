#include "legacy/client/graphic/ItemMovie.h"

#include "legacy/client/link/AssetLoader.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/utils/Out.h"

namespace legacy {

ItemMovie::ItemMovie(Context& context, const char* kind, const QString& id, const Value& record)
    : Member(context), kind(kind),
      path(record.isNone() ? QString() : "swf/items/" + record["swfName"].toString() + ".swf")
{
    if (path.isNull())
        Out::debug(kind, id + " is unknown");
    load();
}

void ItemMovie::whenLoaded(Fill fill)
{
    if (swf)
        return fill(swf);
    displayList.push_back(std::move(fill));
    if (!isLoading)
        load();
}

Clip ItemMovie::getItem(const Clip& placeholder, const QString& symbol, const char* list)
{
    whenLoaded([this, placeholder, symbol, list](const LoadedMoviePtr& movie) {
        placeholder.removeChildren();
        if (!movie)
            return;
        if (const Clip item = movie->getAsset(symbol))
            placeholder.add(item);
        else
            Out::error(kind, QString("refreshDisplay :: %1 :: %2 has no %3").arg(list, path, symbol));
    });
    return placeholder;
}

Clip ItemMovie::loadingMc() const
{
    const Clip animation = the<Movies>().getLib("LoadingMc");
    return animation ? animation : Clip::container();
}

void ItemMovie::load()
{
    if (path.isNull())
        return onLoadComplete(nullptr);
    isLoading = true;
    the<AssetLoader>().load(path, {}, {}, scope.guard([this](const AssetLoader::Request& loaded) {
        if (!loaded.swf)
            Out::error(kind, path + " can't be loaded");
        onLoadComplete(loaded.swf);
    }));
}

void ItemMovie::onLoadComplete(const LoadedMoviePtr& movie)
{
    isLoading = false;
    swf = movie;
    for (const Fill& fill : std::exchange(displayList, {}))
        fill(movie);
}

} // namespace legacy
