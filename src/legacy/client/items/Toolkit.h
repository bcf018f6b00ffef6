#pragma once

#include "legacy/client/Context.h"
#include "platform/display/Clip.h"

#include <deque>
#include <optional>

namespace legacy {

class Character;

// What a screen needs to show an item or a reward, and the inventory to take it in.
struct DisplayData {
    Clip mc;         // its icon, which may still be loading
    Clip mcFullBody; // a pet's
    Value itemData;  // its record in the game's tables, not a copy; {id} for what has none
    QString type;    // "wpn", "gold" …; null if it is nothing known
    QString tooltip; // HTML
    int amount = 1;
    Value petdata; // what was given with it
};

// The inventory of the player's character, by ids: "wpn12", "item7", "gold500" … In lists an id may have a count:
// "wpn12_3". Without a character, as after a fatal error, there is nothing in it, and no room.
class Toolkit : Member {
public:
    using OnFull = std::function<void(const Value& argument)>;

    explicit Toolkit(Context& context) : Member(context) {}

    // Nothing for what is still under development. Clips and loads are new with each call.
    std::optional<DisplayData> getDisplayData(const QString& id, const Value& petData = {});

    bool hasItem(const QString& id); // what is worn counts
    int getItemCount(const QString& id);

    // A pet takes the record with its `petId` out of the list `petData`; without one nothing happens.
    void addInventoryByArray(const Value& entries, const Value& petData = {});
    void removeInventoryByArray(const Value& entries, const Value& petData = {});

    // Whether there is room. In the list, "item7_2" becomes "material7_2" if that is what it is.
    bool checkInventoryByArray(Value entries);
    bool checkInventory(const QString& kinds = "wpn,set,back,item,material,essence,pet", int count = 1);

    // With `check`, a full inventory ends it, or is told to `onFull`, if there is one, and takes the item all the same.
    void DisplayDataAddInventory(const DisplayData& displayData, bool check = false, const OnFull& onFull = {},
                                 const Value& onFullArgument = {});

    // Of items that expire, by ids such as "wpn_12".
    void addExpiryItem(const QString& expiryId);
    void removeExpiryItem(const QString& expiryId);
    void equipExpiryItem(const QString& expiryId);

    void setRedirect(const QString& type, const Value& item);
    void clearRedirect() { RedirectData = {}; }
    Value RedirectData; // {type, item}: where the next screen should open

private:
    bool hasPlayer() const; // an item that is still in development ends the game, too
    Character& player() const;
    QString inventoryOf(const QString& id);
    int roomFor(const QString& type) const;
    void forEachUnit(const Value& entries, const Value& petData, const std::function<void(const DisplayData&)>& act);
    void addUnit(const DisplayData& displayData);
    void removeUnit(const DisplayData& displayData);
    bool addAmount(const QString& type, int amount);
    void addPet(const Value& pet);
    void loadPetMovie();

    std::deque<Value> petsToLoad; // the first one is on its way
};

} // namespace legacy
