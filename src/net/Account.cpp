/*
 * Carries the server's replies over into Character and CharacterSlots, and builds the argument
 * lists for login and for a new character. applyLogin stores the account and session that
 * creationArguments needs; applyCharacterList fills the slot lists, pickCharacter copies one slot
 * into Character, and applyCharacterData adds the rest of that character. applyPossessions later
 * brings much of the same state up to date, but leaves alone what may have been chosen on this
 * side and not yet sent. Two tables of member pointers say which field goes where.
 */
#include "net/Account.h"

#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/Lists.h"
#include "Storage/SkillLibrary.h"
#include "net/CharacterSlots.h"
#include "platform/data/Crypt.h"
#include "platform/data/Integrity.h"

namespace {

// A field of the character list, the list that keeps it for each slot, and where it goes when a slot is picked.
struct SlotField {
    // Pointers to members let one row serve both ways: applyCharacterList appends the field to its
    // list, and pickCharacter copies it from there. A new row is handled by both.
    const char* key;
    QStringList SlotLists::*list;
    QString PlayerState::*current;
};

const SlotField slotFields[]{
    {"character_name", &SlotLists::character_names, &PlayerState::character_name},
    {"character_level", &SlotLists::character_lvls, &PlayerState::character_lvl},
    {"character_xp", &SlotLists::character_xps, &PlayerState::character_xp},
    {"character_rank", &SlotLists::character_ranks, &PlayerState::character_rank},
    {"character_element_1", &SlotLists::character_element_1s, &PlayerState::character_element_1},
    {"character_element_2", &SlotLists::character_element_2s, &PlayerState::character_element_2},
    {"character_element_3", &SlotLists::character_element_3s, &PlayerState::character_element_3},
    {"character_talent_1", &SlotLists::character_talent_1s, &PlayerState::character_talent_1},
    {"character_talent_2", &SlotLists::character_talent_2s, &PlayerState::character_talent_2},
    {"character_talent_3", &SlotLists::character_talent_3s, &PlayerState::character_talent_3},
    {"character_gold", &SlotLists::character_golds, &PlayerState::character_gold},
    {"character_tp", &SlotLists::character_tps, &PlayerState::character_tp},
    {"character_prestige", &SlotLists::character_prestiges, &PlayerState::character_prestige},
};

// A piece of the outfit, where it is worn, and the list that it comes from.
struct OutfitField {
    // The key names the piece in the server's sets. The other two point into player::Inventory, so
    // applyBelongings can use them on its older copy as well as on Character.
    const char* key;
    QString player::Inventory::*worn;
    QString player::Inventory::*owned;
};

const OutfitField outfitFields[]{
    {"weapon", &PlayerState::character_weapon, &PlayerState::character_weapons},
    {"back_item", &PlayerState::character_back_item, &PlayerState::character_back_items},
    {"accessory", &PlayerState::character_accessory, &PlayerState::character_accessories},
    {"clothing", &PlayerState::character_set, &PlayerState::character_sets},
    {"hairstyle", &PlayerState::character_hair, &PlayerState::character_hairs},
};

// The highest level first.
QString arrangeByLevel(const Value& list, int (*levelOf)(const QString& id))
{
    QStringList entries = lists::split(list.toString());
    // The sort is stable, so entries of one level keep the server's order: levels 5, 20, 5 become
    // 20 and then both 5s as they came.
    std::ranges::stable_sort(entries, std::greater(),
                             [levelOf](const QString& entry) { return levelOf(lists::entryOf(entry).id); });
    // Hair entries are cut down to the bare id, while the others keep all they carry.
    for (QString& entry : entries)
        if (entry.contains("hair"))
            entry = lists::entryOf(entry).id;
    return entries.join(',');
}

int itemLevel(const QString& id)
{
    return Library.getItemInfo(id)["item_level"].toInt();
}

int skillLevel(const QString& id)
{
    return SkillLibrary.getSkillInfo(id)["skill_level"].toInt();
}

void applySkillSets(const Value& sets)
{
    Character.character_skill_set = Character.character_equipped_skills = sets["skills"].toString();
    Character.character_equipped_senjutsu_skills = sets["senjutsu_skills"].toString();
}

void applyOutfit(const Value& sets)
{
    // Takes each worn piece from the server as it stands, which suits a character just loaded; a
    // refresh goes through applyBelongings instead.
    for (const OutfitField& field : outfitFields)
        Character.*field.worn = sets[field.key].toString();
    Character.character_face = sets["face"].toString();
    Character.character_color_hair = sets["hair_color"].toString();
    Character.character_color_skin = sets["skin_color"].toString();
    applySkillSets(sets);

    static const std::pair<const char*, const char*> defaultPoses[]{
        {"dodge", "ani_1"},  {"standby", "ani_5"}, {"win", "ani_7"}, {"dead", "ani_3"},
        {"charge", "ani_9"}, {"hit", "ani_10"},    {"run", "ani_11"}};
    // A fresh record, so no pose of the last character is left over. A kind the server leaves out
    // gets its default, and applyInventory counts these same seven as owned.
    Character.equipped_animations = Value::record();
    for (const auto& [kind, pose] : defaultPoses)
        Character.equipped_animations.set(kind, sets["anims"][kind].orElse(pose));
}

void applyInventory(const Value& inventory, const Value& slots)
{
    Character.character_weapons = arrangeByLevel(inventory["char_weapons"], itemLevel);
    Character.character_back_items = arrangeByLevel(inventory["char_back_items"], itemLevel);
    Character.character_accessories = arrangeByLevel(inventory["char_accessories"], itemLevel);
    Character.character_sets = arrangeByLevel(inventory["char_sets"], itemLevel);
    Character.character_hairs = arrangeByLevel(inventory["char_hairs"], itemLevel);
    // Skills take their level from SkillLibrary, the items above from Library. The lists below
    // stay in the server's order.
    Character.character_skills = arrangeByLevel(inventory["char_skills"], skillLevel);
    Character.character_talent_skills = inventory["char_talent_skills"].toString();
    Character.character_senjutsu_skills = inventory["char_senjutsu_skills"].toString();
    Character.character_materials = inventory["char_materials"].toString();
    Character.character_essentials = inventory["char_essentials"].toString();
    Character.character_consumables = inventory["char_items"].toString();
    Character.character_animations =
        inventory["char_animations"].toString() + ",ani_1,ani_3,ani_5,ani_7,ani_9,ani_10,ani_11";

    Character.slot_weapons = slots["weapons"].toInt();
    Character.slot_back_items = slots["back_items"].toInt();
    Character.slot_accessories = slots["accessories"].toInt();
    Character.slot_hairs = slots["hairstyles"].toInt();
    Character.slot_sets = slots["clothing"].toInt();
}

// What has gone, into a forge for one, is no longer worn. All else stays on: it may have been chosen just now, and the
// server doesn't know of that yet.
void applyBelongings(const Value& record)
{
    // The copy has to be made before applyInventory overwrites the lists. A piece is replaced only
    // if the old list held it and the new one doesn't: with weapon_5 worn and owned before, and
    // only weapon_2 owned now, the server's choice is put on.
    const player::Inventory before = Character;
    applyInventory(record["character_inventory"], record["character_slots"]);
    for (const OutfitField& field : outfitFields)
        if (const QString worn = Character.*field.worn;
            lists::holds(before.*field.owned, worn) && !lists::holds(Character.*field.owned, worn))
            Character.*field.worn = record["character_sets"][field.key].toString();
}

void applyPoints(const Value& points)
{
    Character.atrrib_wind = points["atrrib_wind"].toInt();
    Character.atrrib_fire = points["atrrib_fire"].toInt();
    Character.atrrib_lightning = points["atrrib_lightning"].toInt();
    Character.atrrib_water = points["atrrib_water"].toInt();
    Character.atrrib_earth = points["atrrib_earth"].toInt();
    Character.atrrib_free = points["atrrib_free"].toInt();
}

// What a server leaves out is as it was.
void takeTotal(qint64& total, const Value& sent)
{
    // With a total of 300 and nothing sent, 300 stays. A new character would inherit the old one's
    // figures this way, so applyCharacterData sets them to 0 first.
    total = sent.orElse(total).toInt64();
}

void applyTraining(const Value& data)
{
    Character.character_class = data["character_class"].toString();
    Character.character_senjutsu = data["character_senjutsu"].toString();
    takeTotal(Character.character_ss, data["character_ss"]);
    takeTotal(Character.character_pvp_point, data["character_pvp_points"]);
    takeTotal(Character.character_merit, data["character_merit"]);
}

void applyPets(const Value& reply)
{
    const Value pet = reply["pet_data"];
    Character.character_pet = pet["pet_swf"].toString();
    // The id counts only along with a pet_swf; without one it becomes 0. The count, in contrast,
    // stays if it isn't sent.
    Character.character_pet_id = pet.has("pet_swf") ? pet["pet_id"].toInt() : 0;
    Character.pet_count = reply["pet_count"].orElse(Character.pet_count).toInt();
}

void applyRecruits(const Value& reply)
{
    // Cleared first, as this also runs on a refresh and the ids would otherwise pile up. They sit
    // in the first element of recruiters.
    Character.character_recruit_ids.clear();
    for (const Value& recruit : reply["recruiters"][0])
        Character.character_recruit_ids << recruit["recruited_char_id"].toString();
}

void applyCompany(const Value& reply)
{
    // applyPossessions calls these two by itself, so a refresh leaves the clan and the hired
    // amounts below as they are.
    applyPets(reply);
    applyRecruits(reply);
    Character.character_recruit_npc_amount = Value::list();
    for (const Value& recruit : reply["recruit_data"])
        Character.character_recruit_npc_amount.push(
            Value::record({{"recruiter_id", recruit["recruiter_id"]}, {"amount", recruit["amount"]}}));

    Character.clan_id = reply["clan"]["id"].toInt();
    Character.clan_name = reply["clan"]["name"].toString();
    Character.clan_banner = reply["clan"]["banner"].toString();
}

} // namespace

Value loginArguments(const QString& user, const QString& password, const QString& deviceId)
{
    Value arguments{user, Crypt::encrypt(password, Character.__, Character._.toString()), Character._};
    // Each seal is worked out from the whole list so far, earlier seals included, and is appended
    // to it. So the order of the steps below is part of the result: an entry moved or added enters
    // into the seals behind it.
    const auto seal = [&] { arguments.push(integrityValue(arguments)); };
    seal();
    seal();
    arguments.push(Character.__);
    seal();
    seal();
    arguments.push(password.size());
    seal();
    arguments.push(deviceId);
    seal();
    return arguments;
}

void applyLogin(const Value& reply)
{
    Character.account_id = reply["uid"].toString();
    Character.sessionkey = reply["sessionkey"].toString();
    Character.hide_event = reply["events"].toStringList();
    Character.clan_season_number = reply["clan_season"];
    Character.crew_season_number = reply["crew_season"];
    Character.sw_season_number = reply["sw_season"];
    Character.banners = reply["banners"].orElse(Value::list());
}

QString NewCharacter::hairColorText() const
{
    return QString("%1|%2").arg(hairColors[0]).arg(hairColors[1]);
}

// Unlike any other call's, they are one list inside the list.
Value creationArguments(const NewCharacter& character)
{
    // The session key goes out as its SHA-256 digest. Both it and the account id come from
    // applyLogin, which must have run.
    return Value::list().push({Character.account_id, bytes::sha256(Character.sessionkey.toUtf8()), character.name,
                               character.gender, character.element, character.hairColorText(), character.hairStyle});
}

void applyCharacterList(const Value& reply)
{
    Character.account_type = reply["account_type"].toInt();
    Character.emblem_duration = reply["emblem_duration"].orElse(-1).toInt();
    Character.account_tokens = reply["tokens"].toInt64();

    // The lists are only appended to below, so they have to be empty; otherwise a second reply
    // would follow the first one's slots.
    CharacterSlots.reset();
    const Value records = reply["account_data"];
    // The smallest of the three bounds wins: if the reply speaks of 5 characters but brings 3
    // records, at most 3 are read.
    const int count = std::min({reply["total_characters"].toInt(), records.size(), characterSlots});
    for (int slot = 0; slot < count; ++slot) {
        const Value record = records[slot];
        // Each list gets one entry for each record, even an empty one, so an index means the same
        // character in all of them. pickCharacter depends on this.
        CharacterSlots.char_ids << record["char_id"];
        CharacterSlots.character_genders << record["character_gender"].toInt();
        for (const SlotField& field : slotFields)
            CharacterSlots.*field.list << record[field.key].toString();
    }
}

void pickCharacter(int slot)
{
    CharacterSlots.selected_char = slot;
    // For an index out of range, value() answers a default, so such a slot empties the fields
    // instead of reading past the lists.
    Character.char_id = CharacterSlots.char_ids.value(slot);
    Character.character_gender = CharacterSlots.character_genders.value(slot);
    for (const SlotField& field : slotFields)
        Character.*field.current = (CharacterSlots.*field.list).value(slot);
}

void applyCharacterData(const Value& reply)
{
    // Those of the last character are no answer for this one.
    Character.character_ss = Character.character_pvp_point = Character.character_merit = Character.pet_count = 0;
    applyOutfit(reply["character_sets"]);
    applyInventory(reply["character_inventory"], reply["character_slots"]);
    applyPoints(reply["character_points"]);
    applyTraining(reply["character_data"]);
    applyCompany(reply);
    Character.welcome_status = reply["events"]["welcome_bonus"].toInt();
    Character.has_notification = reply["has_unread_mails"].toBool();
    Character.features = reply["features"].toStringList();
}

void applyPossessions(const Value& list, const Value& record)
{
    // The character is found again by its id, as its slot may differ in the new list. If it isn't
    // there, level, gold and the like stay as they were.
    const Value id = Character.char_id;
    applyCharacterList(list);
    if (const qsizetype slot = CharacterSlots.char_ids.indexOf(id); slot >= 0) {
        // Called while Character still holds the old level, which pickCharacter then replaces.
        Character.reachLevel(CharacterSlots.character_lvls.value(slot));
        pickCharacter(int(slot));
    }
    applySkillSets(record["character_sets"]); // an upgrade or a reset changes them along with what is owned
    applyBelongings(record);
    applyTraining(record["character_data"]); // not the element points, which may be moved and yet to be sent
    applyPets(record);
    applyRecruits(record);
}
