/*
 * Fills the clips that callers hand in with icons and models. Icons of gear come from `Asset`,
 * those of items, essences, currencies and materials are symbols of the shell's library, and those
 * of hair and pets need a movie of their own. Models go through `loadModel`, which shows a loading
 * clip meanwhile. What is loaded comes after the getter has returned, so the callbacks keep the
 * holder themselves. A record that `isUsable` refuses starts no load and adds nothing to the
 * holder.
 */
#include "legacy/client/items/ItemRegistry.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/items/Asset.h"
#include "legacy/client/link/DynamicLoader.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/Out.h"

namespace legacy {

namespace {

constexpr const char *itemMovies = "swf/items/", *petMovies = "swf/pets/";

// A holder shows one thing at a time; this also takes away a loading clip that stood in it.
void replaceContent(const Clip& holder, const Clip& content)
{
    holder.removeChildren();
    holder.add(content);
}

} // namespace

Clip Item::getAsset(const QString& symbol) const
{
    const Clip asset = itemSwf ? itemSwf->getAsset(symbol) : Clip();
    // The log tells the two causes apart: a movie that lacks the symbol, and an item for which no
    // movie was set.
    if (!asset)
        Out::error("Item", symbol + " not found :: " + (itemSwf ? "no such class" : "no movie"));
    return asset;
}

// ---- Icons

void ItemRegistry::getWeaponIcon(const QString& id, const Clip& holder)
{
    replaceContent(holder, the<Asset>().getWeaponIcon(id));
}

void ItemRegistry::getClothIcon(const QString& id, const Clip& holder)
{
    replaceContent(holder, the<Asset>().getClothingIcon(id));
}

void ItemRegistry::getBackItemIcon(const QString& id, const Clip& holder)
{
    replaceContent(holder, the<Asset>().getBackItemIcon(id));
}

void ItemRegistry::getAccessoryIcon(const QString& id, const Clip& holder)
{
    replaceContent(holder, the<Asset>().getAccessoryIcon(id));
}

void ItemRegistry::getHairIcon(const QString& id, const Clip& holder)
{
    // The folder ends in the start of the file's name: a `swfName` of "3" gives
    // "swf/items/hair_3.swf".
    loadIcon(the<GameTables>().HAIR_DATA[id], "swf/items/hair_", holder);
}

void ItemRegistry::getPetIcon(const Value& pet, const Clip& holder)
{
    loadIcon(pet, petMovies, holder);
}

void ItemRegistry::getItemIcon(const QString& id, const Clip& holder)
{
    // Emptied before the record is looked at, so an item that can't be shown leaves an empty
    // holder. With essences, currencies and materials the old content stays in that case.
    holder.removeChildren();
    showSymbol(the<GameTables>().ITEM_DATA[id], holder);
}

void ItemRegistry::getEssenceIcon(const QString& id, const Clip& holder)
{
    showSymbol(the<GameTables>().ESSENCE_DATA[id], holder);
}

void ItemRegistry::getCurrencyIcon(const QString& id, const Clip& holder)
{
    showSymbol(the<GameTables>().CURRENCY_DATA[id], holder);
}

void ItemRegistry::getMaterialIcon(const QString& id, const Clip& holder)
{
    showSymbol(the<GameTables>().MATERIAL_DATA[id], holder);
}

// Ten skills share a sheet: 1 to 10, 11 to 20 …
void ItemRegistry::getSkillIcon(const QString& id, const Clip& holder)
{
    // The prefix is the length of "skill_". "skill_12" gives 12, then (12 + 9) / 10 * 10 = 20, and
    // so the sheet "skill_icon_11-20". Rounding up this way keeps 10 on the first sheet: 19 / 10 *
    // 10 is 10.
    constexpr int prefix = 6, perSheet = 10;
    const int number = Value(id.mid(prefix)).toInt();
    const int last = (number + perSheet - 1) / perSheet * perSheet;
    const QString sheet = QString("skill_icon_%1-%2").arg(last - perSheet + 1).arg(last);
    the<DynamicLoader>().load(the<Data>().genSwfFilePath("library/icons", sheet), holder, id, {}, true);
}

// Whether a record may be shown. There is nothing to show of one that the tables lack.
bool ItemRegistry::isUsable(const Value& record)
{
    // `swfName` is a symbol for `showSymbol` and a file's name for the loaders; neither can do
    // anything without it.
    return the<Requests>().dataFilter(record) && !record["swfName"].toString().isEmpty();
}

// A symbol of the shell's library.
void ItemRegistry::showSymbol(const Value& record, const Clip& holder)
{
    if (isUsable(record))
        replaceContent(holder, the<Movies>().getLib(record["swfName"].toString()));
}

void ItemRegistry::loadIcon(const Value& record, const QString& folder, const Clip& holder)
{
    if (!isUsable(record))
        return;
    // The holder is captured by value, as the reference may be gone when the movie comes. If two
    // loads run for one holder, the one that ends last is what it shows.
    the<Movies>().dynamicLoad(folder + record["swfName"].toString() + ".swf", [holder](const LoadedMoviePtr& movie) {
        // If the movie can't be had, the holder keeps what it has, such as the loading clip.
        if (movie)
            replaceContent(holder, movie->getAsset("icon"));
    });
}

// ---- Models

void ItemRegistry::getWeaponModel(const QString& id, const Clip& holder, ShowModel show)
{
    loadModel(the<GameTables>().WEAPON_DATA[id], itemMovies, "weapon", id, holder, std::move(show));
}

void ItemRegistry::getBackItemModel(const QString& id, const Clip& holder, ShowModel show)
{
    loadModel(the<GameTables>().BACK_ITEM_DATA[id], itemMovies, "back_item", id, holder, std::move(show));
}

void ItemRegistry::getBodySetModel(int gender, const QString& id, const Clip& holder, ShowModel show)
{
    const GameTables& tables = the<GameTables>();
    // 0 is a boy, and any other number counts as a girl.
    loadModel((gender == 0 ? tables.BODY_SET_BOY : tables.BODY_SET_GIRL)[id], itemMovies, "icon", id, holder,
              std::move(show));
}

void ItemRegistry::getPetModel(const QString& id, const Clip& holder, ShowModel show)
{
    // "12" is looked up as "pet12", but `show` is given the bare "12".
    loadModel(the<GameTables>().PET_DATA["pet" + id], petMovies, "StaticFullBody", id, holder, std::move(show));
}

void ItemRegistry::loadModel(const Value& record, const QString& folder, const QString& symbol, const QString& id,
                             const Clip& holder, ShowModel show)
{
    if (!isUsable(record))
        return;
    // Added to what the holder already has; nothing is removed until the movie has come.
    holder.add(the<Movies>().getLib("LoadingMc"));
    the<Movies>().dynamicLoad(folder + record["swfName"].toString() + ".swf",
                              [=, show = std::move(show)](const LoadedMoviePtr& movie) {
                                  // After a failed load the loading clip stays where it is.
                                  if (!movie)
                                      return;
                                  // Has to come before `show`, which counts on an empty holder.
                                  // Without a `show` the named symbol is put in.
                                  holder.removeChildren();
                                  if (show)
                                      show(movie, holder, id);
                                  else
                                      holder.add(movie->getAsset(symbol));
                              });
}

} // namespace legacy
