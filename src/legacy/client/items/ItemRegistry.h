#pragma once

#include "legacy/client/LoadedMovie.h"
#include "legacy/client/items/Toolkit.h"

namespace legacy {

// An item's loaded movie.
class Item {
public:
    explicit Item(QString itemId) : itemId(std::move(itemId)) {}

    void setSwf(LoadedMoviePtr movie) { itemSwf = std::move(movie); }
    Clip getAsset(const QString& symbol) const; // a fresh one; empty, and logged, if there is none

    const QString itemId;
    LoadedMoviePtr itemSwf;
};
using ItemPtr = std::shared_ptr<Item>;

// The items whose movies were loaded, and the icons and figures of all items, skills and pets.
class ItemRegistry : Member {
public:
    // Decides what to show of the movie; the holder is empty by then.
    using ShowModel = std::function<void(const LoadedMoviePtr& movie, const Clip& holder, const QString& id)>;

    explicit ItemRegistry(Context& context) : Member(context) {}

    bool hasItem(const QString& id) const { return itemList.contains(id); }
    ItemPtr getItem(const QString& id) const { return itemList.value(id); } // null if there is none
    void setItem(const ItemPtr& item) { itemList[item->itemId] = item; }

    std::optional<DisplayData> getDisplayData(const QString& id) { return the<Toolkit>().getDisplayData(id); }

    void getWeaponIcon(const QString& id, const Clip& holder);
    void getClothIcon(const QString& id, const Clip& holder);
    void getBackItemIcon(const QString& id, const Clip& holder);
    void getAccessoryIcon(const QString& id, const Clip& holder);
    void getHairIcon(const QString& id, const Clip& holder);
    void getPetIcon(const Value& pet, const Clip& holder); // by its record
    void getItemIcon(const QString& id, const Clip& holder);
    void getEssenceIcon(const QString& id, const Clip& holder);
    void getCurrencyIcon(const QString& id, const Clip& holder);
    void getMaterialIcon(const QString& id, const Clip& holder);
    void getSkillIcon(const QString& id, const Clip& holder); // "skill_12"

    void getWeaponModel(const QString& id, const Clip& holder, ShowModel show = {});
    void getBackItemModel(const QString& id, const Clip& holder, ShowModel show = {});
    void getBodySetModel(int gender, const QString& id, const Clip& holder, ShowModel show = {});
    void getPetModel(const QString& id, const Clip& holder, ShowModel show = {}); // the number behind "pet"

private:
    bool isUsable(const Value& record);
    void showSymbol(const Value& record, const Clip& holder);
    void loadIcon(const Value& record, const QString& folder, const Clip& holder);
    void loadModel(const Value& record, const QString& folder, const QString& symbol, const QString& id,
                   const Clip& holder, ShowModel show);

    QHash<QString, ItemPtr> itemList;
};

} // namespace legacy
