/*
 * Puts things into the player's inventories and takes them out, and tells what is there and
 * whether more would fit. An entry such as "wpn12_3" is split by `Entry`, looked up by
 * `getDisplayData`, and passed on one unit at a time to be added or removed. Gold, experience and
 * the like have no units and are added as a sum. Pets join the player first, and their movies
 * follow through the queue `petsToLoad`. `player()` doesn't test for null, so `hasPlayer()` has to
 * be asked before it, and again after anything that could have changed the player.
 */
#include "legacy/client/items/Toolkit.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/Toolbox.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/utils/Out.h"

#include <QRegularExpression>

#include <algorithm>
#include <limits>

namespace legacy {

namespace {

// The types of display data that an inventory takes in; the same words begin an expiry id.
constexpr std::pair<const char*, const char*> inventories[] = {
    {"wpn", InventoryData::TYPE_WEAPON},      {"set", InventoryData::TYPE_BODY_SET},
    {"acsy", InventoryData::TYPE_ACCESSORY},  {"back", InventoryData::TYPE_BACK_ITEM},
    {"item", InventoryData::TYPE_ITEM},       {"material", InventoryData::TYPE_MATERIAL},
    {"essence", InventoryData::TYPE_ESSENCE}, {"currency", InventoryData::TYPE_CURRENCY},
    {"skill", InventoryData::TYPE_SKILL},     {"hair", InventoryData::TYPE_HAIR},
    {"pet", InventoryData::TYPE_PET},
};

QString inventoryOfType(const QString& type)
{
    for (const auto& [word, inventory] : inventories)
        if (type == word)
            return inventory;
    return {};
}

// "wpn12_3": three of them; without a number it is one.
struct Entry {
    // Only the part between the first two underscores counts, so "wpn12_3_x" is three as well.
    explicit Entry(const Value& entry)
        : id(entry.toString().section('_', 0, 0)),
          count(entry.toString().contains('_') ? Value(entry.toString().section('_', 1, 1)).toInt() : 1)
    {
    }
    const QString id;
    const int count;
};

// Null for the kinds that never expire.
QString expiringInventory(const QString& expiryId)
{
    // The word before the first underscore must match as a whole. Pets give null here, and
    // `removeExpiryItem` deals with them separately.
    const QString kind = expiryId.section('_', 0, 0);
    return QStringList{"wpn", "back", "set", "skill"}.contains(kind) ? inventoryOfType(kind) : QString();
}

// Each pet's record serves once.
Value takePetRecord(Value pets, const QString& id)
{
    for (int index = 0; index < pets.size(); ++index) {
        const Value pet = pets[index];
        // A record whose "petId" is 12 belongs to "pet12".
        if ("pet" + pet["petId"].toString() != id)
            continue;
        pets.removeAt(index);
        return pet;
    }
    // Nothing fits, or all that did are used up. `addPet` passes over such an empty record.
    return {};
}

} // namespace

bool Toolkit::hasPlayer() const
{
    return the<Party>().getMainChar() != nullptr;
}

Character& Toolkit::player() const
{
    return *the<Party>().getMainChar();
}

void Toolkit::setRedirect(const QString& type, const Value& item)
{
    RedirectData = Value::record({{"type", type}, {"item", item}});
}

// ---- What the player has

// Null for what belongs into none.
QString Toolkit::inventoryOf(const QString& id)
{
    for (const QString word : {"wpn", "back", "set", "item", "pet", "hair", "skill", "acsy"}) {
        // The first word of the list that the id contains decides, wherever in the id it stands.
        if (!id.contains(word))
            continue;
        if (word != "item")
            return inventoryOfType(word);
        const auto data = getDisplayData(id); // the tables know whether it is an essence, a material or a currency
        // An item that mustn't be shown belongs into no inventory, and so counts as one the player
        // lacks.
        return data ? inventoryOfType(data->type) : QString();
    }
    return {};
}

bool Toolkit::hasItem(const QString& id)
{
    const QString inventory = inventoryOf(id);
    // The order matters: `player()` may be called only once the other two hold.
    return !inventory.isNull() && hasPlayer() && player().hasItem(inventory, id, true);
}

int Toolkit::getItemCount(const QString& id)
{
    const QString inventory = inventoryOf(id);
    return inventory.isNull() || !hasPlayer() ? 0 : int(player().getItemCount(inventory, id));
}

// ---- Whether there is room

int Toolkit::roomFor(const QString& type) const
{
    const Data& data = the<Data>();
    const unsigned account = the<Account>().getAccountType();
    // Places that are still free. Needs a player, which `checkInventory` makes sure of.
    const auto left = [&](int space, const char* inventory) { return space - player().getInventory(inventory).size(); };

    // What is worn will need a place of its own one day.
    if (type == "wpn")
        return left(data.INV_SPACE_WEAPON, InventoryData::TYPE_WEAPON) - 1;
    if (type == "acsy")
        return left(data.INV_SPACE_ACCESSORY, InventoryData::TYPE_ACCESSORY) - 1;
    if (type == "set")
        return left(data.INV_SPACE_BODYSET, InventoryData::TYPE_BODY_SET) - 1;
    // Only a back item that is really worn takes a place: the test gives 1 or 0. For the three
    // kinds above one place is always kept back, so with 20 places and 19 things there is no room
    // left.
    if (type == "back")
        return left(data.INV_SPACE_BACKITEM, InventoryData::TYPE_BACK_ITEM) - !player().getBackItem().isEmpty();

    if (type == "item")
        return left(account == Account::FREE ? data.INV_SPACE_FREE : data.INV_SPACE_PREMIUM, InventoryData::TYPE_ITEM);
    if (type == "material")
        return left(account == Account::PREMIUM ? data.INV_SPACE_MATERIAL_PREMIUM : data.INV_SPACE_MATERIAL_FREE,
                    InventoryData::TYPE_MATERIAL);
    if (type == "essence")
        return left(data.INV_SPACE_ESSENCE, InventoryData::TYPE_ESSENCE);
    if (type == "pet")
        return Data::INV_PETS_MAXNUM - int(player().pets().size());
    // The other kinds have no limit, and any count passes.
    return std::numeric_limits<int>::max();
}

bool Toolkit::checkInventory(const QString& kinds, int count)
{
    // Each kind must have room for the whole count: "wpn,back" with 2 needs two places in both.
    // Without a player the answer is false, and `roomFor` isn't reached.
    return hasPlayer() &&
           std::ranges::all_of(kinds.split(','), [&](const QString& type) { return count <= roomFor(type); });
}

bool Toolkit::checkInventoryByArray(Value entries)
{
    static const QRegularExpression number("\\d+$");
    // The sum for each kind. Entries can't be tested singly, since several of one kind may fit one
    // by one but not together.
    Value counts = Value::record();
    for (int index = 0; index < entries.size(); ++index) {
        if (entries[index].toString().contains("item")) {
            const auto data = getDisplayData(Entry(entries[index]).id);
            // One entry that mustn't be shown makes the whole list fail.
            if (!data)
                return false;
            // The id of an item may stand for a material, which has a space of its own: "item12_2"
            // becomes "material12_2" and is counted there. If the type isn't known, the entry
            // stays an item.
            if (!data->type.isNull())
                entries.setAt(index, replaceFirst(entries[index].toString(), "item", data->type));
        }
        const Entry entry(entries[index]);
        // Without its number the id is the kind: "wpn12_3" and "wpn7" add up to 4 for "wpn".
        const QString type = QString(entry.id).remove(number);
        counts.set(type, counts[type].toInt() + entry.count);
    }
    // A list without entries has nothing to test and passes, even without a player.
    return std::ranges::all_of(counts.fields(),
                               [&](const Value::Field& each) { return checkInventory(each.key, each.value.toInt()); });
}

// ---- Adding

void Toolkit::addInventoryByArray(const Value& entries, const Value& petData)
{
    forEachUnit(entries, petData, [this](const DisplayData& unit) { DisplayDataAddInventory(unit); });
}

void Toolkit::removeInventoryByArray(const Value& entries, const Value& petData)
{
    forEachUnit(entries, petData, [this](const DisplayData& unit) { removeUnit(unit); });
}

void Toolkit::forEachUnit(const Value& entries, const Value& petData,
                          const std::function<void(const DisplayData&)>& act)
{
    for (const Value& each : entries) {
        const Entry entry(each);
        // Looked up once for an entry, and used for all its units.
        auto data = getDisplayData(entry.id);
        if (!data)
            return; // that was fatal
        // The player is asked for before each unit, as `act` might have an effect on whether there
        // is one.
        for (int unit = 0; unit < entry.count && hasPlayer(); ++unit) {
            // Every unit takes a record of its own, or two pets of a kind would be added from the
            // same one.
            if (entry.id.contains("pet"))
                data->petdata = takePetRecord(petData, entry.id);
            act(*data);
        }
    }
}

void Toolkit::DisplayDataAddInventory(const DisplayData& displayData, bool check, const OnFull& onFull,
                                      const Value& onFullArgument)
{
    // Sums are finished here in one go. Only what goes into an inventory reaches the loop.
    if (!hasPlayer() || addAmount(displayData.type, displayData.amount))
        return;
    for (int unit = 0; unit < displayData.amount; ++unit) {
        // Tested anew for each unit, since the one before may have taken the last place.
        if (check && !checkInventory(displayData.type)) {
            // Without `onFull` the units that are left are dropped. With it, the callback is
            // called and the unit is added all the same.
            if (!onFull)
                return;
            onFull(onFullArgument);
            // The callback is the caller's code, so the player has to be asked for again before
            // `addUnit` uses it.
            if (!hasPlayer())
                return;
        }
        addUnit(displayData);
    }
}

// False if it is nothing of which one has an amount.
bool Toolkit::addAmount(const QString& type, int amount)
{
    // For points that are kept as a plain number in the character's data: reads it, adds and
    // writes it back.
    const auto addPoints = [&](const char* key) { player().updateData(key, player().getData(key).toInt() + amount); };
    if (type == "xp")
        player().showLevelUp(player().updateXP(amount));
    else if (type == "gold")
        player().updateGold(amount);
    else if (type == "token")
        the<Account>().setBalance(the<Account>().getAccountBalance() + amount);
    else if (type == "tp")
        addPoints(DBCharacterData::BLOODLINE);
    else if (type == "sp")
        addPoints(DBCharacterData::SENJUTSU_SS);
    else
        return false;
    // Tells the caller that the sum is booked and no inventory is concerned.
    return true;
}

void Toolkit::addUnit(const DisplayData& displayData)
{
    // Pets go by their own record in `petdata`; the inventory and the id below aren't needed for
    // them.
    if (displayData.type == "pet")
        return addPet(displayData.petdata);
    const QString inventory = inventoryOfType(displayData.type), id = displayData.itemData["id"].toString();
    // A set is owned once at most, so a second one is passed over.
    const bool isOneEnough = displayData.type == "set";
    if (inventory.isNull() || id.isEmpty() || (isOneEnough && player().hasItem(inventory, id, true)))
        return;
    // Essences are tested for room here even if the caller asked for no check, and are dropped
    // without a word when there is none.
    if (displayData.type != "essence" || roomFor("essence") > 0)
        player().addInventory(inventory, id);
}

void Toolkit::removeUnit(const DisplayData& displayData)
{
    const QString id = displayData.itemData["id"].toString();
    if (displayData.type == "pet") {
        // An id of 0 means that there is no record, and then no pet is removed.
        if (const unsigned petId = unsigned(displayData.petdata["id"].toInt()))
            player().removePet(petId);
    } else if (const QString inventory = inventoryOfType(displayData.type); !inventory.isNull() && !id.isEmpty()) {
        player().removeInventory(inventory, id);
        // A skill that is no longer owned mustn't stay among the equipped ones.
        if (displayData.type == "skill")
            player().removeEquippedSkill(id);
    }
}

// ---- Pets, whose movies come one at a time

void Toolkit::addPet(const Value& pet)
{
    if (pet.isNone())
        return;
    // A record that can't be read is logged and goes no further, so no movie is loaded for it. The
    // other pets aren't affected.
    try {
        const DBCharacter record = the<DataParser>().parsePetData(pet);
        player().initStandbyPet(record, pet["swfName"].toString(), pet["clsName"].toString());
    } catch (const std::exception& damage) {
        return Out::error("Toolkit", QString("A pet's record is damaged: ") + damage.what());
    }
    // Queued only after the pet has joined the player, because the callback looks for it among the
    // player's pets.
    petsToLoad.push_back(pet);
    // The pet whose movie is on its way stays at the front until that is done. So a size of 1
    // means that nothing was loading, and otherwise the callback gets to this pet in its turn.
    if (petsToLoad.size() == 1)
        loadPetMovie();
}

void Toolkit::loadPetMovie()
{
    constexpr int loadingText = 102;
    const QString path = "swf/pets/" + petsToLoad.front()["swfName"].toString() + ".swf";
    const auto done = [this, path](const LoadedMovies& loaded) {
        // The front is still the pet that this load was for, as it is popped only further down.
        const unsigned id = unsigned(petsToLoad.front()["id"].toInt());
        // The player is asked for afresh, since time has passed since the load began. A movie that
        // couldn't be had is skipped.
        if (const auto character = the<Party>().getMainChar(); character && loaded.contains(path))
            for (const PetPtr& pet : character->pets())
                if (pet->petId() == id)
                    pet->setLoadedSwf(loaded[path]);
        if (!loaded.isEmpty())
            the<MapMenu>().updateMenu();
        // Popped after a failure too, so that one missing movie doesn't hold up the rest. It must
        // happen before the next load, which reads the front.
        petsToLoad.pop_front();
        if (!petsToLoad.empty())
            loadPetMovie();
    };
    the<Movies>().loadSwf({path}, done, the<Shell>().text(loadingText).toString());
}

// ---- Items that expire

void Toolkit::addExpiryItem(const QString& expiryId)
{
    // The inventory follows from the word in front, the thing itself from `itemPrototype`. Kinds
    // that never expire are passed over.
    if (const QString inventory = expiringInventory(expiryId); !inventory.isNull() && hasPlayer())
        player().addInventory(inventory, Toolbox::itemPrototype(expiryId));
}

void Toolkit::removeExpiryItem(const QString& expiryId)
{
    if (!hasPlayer())
        return;
    const QString id = Toolbox::itemPrototype(expiryId);
    if (const QString inventory = expiringInventory(expiryId); !inventory.isNull())
        player().removeInventory(inventory, id);
    // Expired skills are taken out of the equipped ones as well, as in `removeUnit`.
    if (expiryId.startsWith("skill_"))
        player().removeEquippedSkill(id);
    // The id of a pet must be a number here; if it isn't, `toUInt` gives 0 and nothing is removed.
    if (const unsigned petId = expiryId.contains("pet") ? id.toUInt() : 0)
        player().removePet(petId);
}

void Toolkit::equipExpiryItem(const QString& expiryId)
{
    if (!hasPlayer())
        return;
    const QString id = Toolbox::itemPrototype(expiryId);
    // Only weapons and back items are put on; an expiry id of another kind changes nothing.
    if (expiryId.startsWith("wpn_"))
        player().setWeapon(id, false);
    else if (expiryId.startsWith("back_"))
        player().setBackItem(id, false);
}

} // namespace legacy
