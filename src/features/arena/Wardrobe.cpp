/*
 * Edits one preset of the arena: it lists the owned gear by kind, puts what is picked into the
 * shared PresetData and onto the figure, and sends the whole preset to the server on saving or
 * closing. The kind of the chosen tab decides which field of the preset the list marks and an
 * equip overwrites. Skills and the pet are chosen in pickers laid over this screen, which write
 * into the same data. When the server has accepted a change, changedOnServer tells the opener.
 */
#include "features/arena/Wardrobe.h"

#include "Storage/Character.h"
#include "features/arena/Arena.h"
#include "features/arena/PresetPickers.h"
#include "features/gear/GearKinds.h"
#include "features/gear/GearShelves.h"
#include "net/AmfManager.h"

namespace {

// In the order of their tabs, which the pet's follows.
constexpr struct WardrobePlace {
    // The prefix finds the gear kind, which knows the tab's clip and the value for none; the
    // member pointer says which field of the preset holds the item.
    const char* prefix;
    QString PresetData::*worn;
} wardrobePlaces[]{{"hair", &PresetData::preset_hair},
                   {"set", &PresetData::preset_set},
                   {"back", &PresetData::preset_back},
                   {"wpn", &PresetData::preset_wpn},
                   {"accessory", &PresetData::preset_acc}};

// Five gear tabs with indexes 0 to 4, then the pet's at 5. changeCategory relies on this order.
std::vector<Clip> wardrobeTabs(const Clip& art)
{
    std::vector<Clip> tabs;
    for (const WardrobePlace& place : wardrobePlaces)
        tabs.push_back(art[gearKindOf(place.prefix)->tab]);
    tabs.push_back(art["mcPet"]);
    return tabs;
}

} // namespace

// The parameter is moved into data first, so what follows has to read data and not shared.
Wardrobe::Wardrobe(Main& main, std::shared_ptr<PresetData> shared, Main::Action changedOnServer)
    : Screen(main, "Wardrobe"), data(std::move(shared)), changedOnServer(std::move(changedOnServer)),
      kind(gearKindOf("hair")), figure(*this, clip["char_mc"], data->outfit()), items(*this, shelves()),
      tabs(*this, {.tabs = wardrobeTabs(clip), .chosen = std::bind_front(&Wardrobe::changeCategory, this)})
{
    onClick(clip["btn_close"], &Wardrobe::savePreset, true);
    onClick(clip["btn_save"], &Wardrobe::savePreset, false);
    onClick(clip["btn_use"], &Wardrobe::usePreset);
    // Here this->main is the member; a plain main would name the constructor's parameter, which
    // the lambda doesn't capture.
    onClick(clip["btn_skill"], [this] { showScreen<SkillInventory>(clip, this->main, data); });
    // A click on the item itself dresses the figure and leaves the preset alone; btn_equip is what
    // writes to it.
    items.onRowClick("clickmask", [this](const Row& row) { figure.tryOn(idInEntry(row.entry)); });
    items.onRowClick("btn_equip", std::bind_front(&Wardrobe::equipItem, this));
    reloadWith([this] { ask(arenaService, arenaAction("getPresets"), &Wardrobe::showWhatIsUsed); });

    clip["btn_use"].setVisible(data->preset_id_used != data->preset_id_edit);
    clip["txt_title"].setText(Character.character_name + "'s Wardrobe");
    clip["txt_presetName"].setText(data->selected_preset_name);
    loadTabIconSwf();
    loadPetIconAndBody();
    showList();
}

PagedList::Setup Wardrobe::shelves()
{
    PagedList::Setup setup = gearShelves(clip, 9, std::bind_front(&Wardrobe::showItem, this));
    setup.emptyHasNoPages = true;
    return setup;
}

// Gives a reference into the shared working copy, so assigning to it changes the preset. The kind
// must be one of wardrobePlaces, as the search result is used unchecked, and it is matched by
// address.
QString& Wardrobe::worn(const GearKind& of) const
{
    const auto isIt = [&](const WardrobePlace& place) { return gearKindOf(place.prefix) == &of; };
    return (*data).*std::ranges::find_if(wardrobePlaces, isIt)->worn;
}

// The last tab lays the pets over the wardrobe, and leaves the shelves as they are.
void Wardrobe::changeCategory(int tab)
{
    // There are five places, so tab 5 is the pet's. Returning here keeps kind on the gear still
    // listed beneath.
    if (tab == std::ssize(wardrobePlaces)) {
        showScreen<PetInventory>(clip, main, data, scope.guard([this] { loadPetIconAndBody(); }));
        return;
    }
    kind = gearKindOf(wardrobePlaces[tab].prefix);
    showList();
}

void Wardrobe::showList()
{
    items.show(ownedGear(*kind, gearSorts.first(), [this](const GearKind& each) { return worn(each); }));
}

void Wardrobe::showItem(const Row& row) const
{
    const QString id = idInEntry(row.entry);
    showGearSlot(row, id == worn(*kind));
    // Being wearable isn't enough: a slot whose icon holder has no picture stays hidden.
    row.slot.setVisible(isWearable(id, row.movie.content) && row.slot["iconMc.iconHolder"].childCount() > 0);
}

void Wardrobe::equipItem(const Row& row)
{
    // The preset changes first, since the figure, the tab icons and the mark in the list are all
    // drawn from it.
    worn(*kind) = idInEntry(row.entry);
    figure.wear(worn(*kind));
    loadTabIconSwf();
    showList();
}

// What stands for none has no picture.
void Wardrobe::loadTabIconSwf()
{
    for (const WardrobePlace& place : wardrobePlaces) {
        const GearKind& each = *gearKindOf(place.prefix);
        if (!worn(each).isEmpty() && worn(each) != each.none)
            icons.loadItemIcon(clip[each.tab]["rewardIcon.iconHolder"], worn(each), "icon");
    }
}

// The holders are hidden and not emptied, since a pet's movie may still be on its way.
void Wardrobe::loadPetIconAndBody()
{
    // A pet needs both its kind and its id; with either missing, none is shown.
    const bool hasPet = !data->preset_pet.isEmpty() && data->preset_pet_id != 0;
    clip["pet_mc"].setVisible(hasPet);
    clip["mcPet.rewardIcon"].setVisible(hasPet);
    if (!hasPet)
        return;
    icons.loadItemIcon(clip["mcPet.rewardIcon.iconHolder"], data->preset_pet, "icon");
    icons.loadIconSWF("pets", data->preset_pet, clip["pet_mc"], data->preset_pet);
}

void Wardrobe::savePreset(bool thenClose)
{
    // The name is read from the field at the moment of saving, and reaches the working copy once
    // the server has accepted it. Until then a failed save leaves the old name there.
    const QString name = clip["txt_presetName"].text();
    // The server takes these by position, so their order matters. The pet goes by its id alone.
    const Value arguments = arenaAction("savePreset", data->preset_id_edit, name, data->preset_wpn, data->preset_set,
                                        data->preset_hair, data->preset_back, data->preset_acc, data->preset_hair_color,
                                        data->preset_skill, data->preset_pet_id);
    ask(arenaService, arguments, [this, name, thenClose] {
        changedOnServer();
        data->selected_preset_name = name;
        if (thenClose)
            save.finish();
    }).otherwise([this, thenClose](const Value& reply) { onSaveFailed(thenClose, reply); });
}

// A refusal may be beyond mending, since a back item or a charm can't be taken off again here.
void Wardrobe::onSaveFailed(bool wasClosing, const Value& reply)
{
    // A lost connection brings no words from the server, so the offer is then made without any.
    const auto offer = [&] {
        return AmfManager::isConnectionLost(reply) ? save.offerToLeave()
                                                   : save.offerToLeave(reply["result"].toString());
    };
    // The order of the tests matters: offer acts as well as answers, so it runs just for a refusal
    // met while closing. In other cases, or where it returns false, the failure is reported the
    // usual way.
    if (!(wasClosing && isRefusal(reply) && offer()))
        reportFailure(main, reply);
}

void Wardrobe::showWhatIsUsed(const Value& presets)
{
    // Goes by the server's word on which preset is active, not by preset_id_used.
    clip["btn_use"].setVisible(presets["active"].toInt() != data->preset_id_edit);
    changedOnServer();
}

void Wardrobe::usePreset()
{
    // The button goes and the id in use changes after the server has agreed, so a failure leaves
    // both as they were.
    change(arenaService, arenaAction("usePreset", data->preset_id_edit), [this] {
        clip["btn_use"].hide();
        changedOnServer();
        data->preset_id_used = data->preset_id_edit;
    });
}
