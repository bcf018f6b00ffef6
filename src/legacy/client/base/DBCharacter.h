#pragma once

#include "platform/data/Value.h"

namespace legacy {

class Context;

// The names of a character record's fields. Some don't say what they name: `BLOODLINE` and `SENJUTSU_SS` are points,
// `BLOODLINE_SKILL` and `SENJUTSU_SKILL` what was learned, and `SENJUTSU` the sage skills that are equipped.
struct DBCharacterData {
    using Text = const char*;

    static constexpr Text ID = "character_id", ACCOUNT_ID = "account_id", NAME = "character_name",
                          LEVEL = "character_level", XP = "character_xp", ARMOR = "character_armor",
                          GOLD = "character_gold", RANK = "character_rank", SESSION_PLAYTIME = "session_playtime";

    static constexpr Text HP = "character_hp", MAX_HP = "character_max_hp", CP = "character_cp",
                          MAX_CP = "character_max_cp", SP = "character_sp", MAX_SP = "character_max_sp",
                          PET_CP = "character_pet_cp", PET_MAX_CP = "character_pet_max_cp", PET_EP = "character_pet_ep",
                          PET_MAX_EP = "character_pet_max_ep";

    // What a round of battle has yet to take and to give.
    static constexpr Text DAMAGE_HP = "damage_hp", DAMAGE_CP = "damage_cp", DAMAGE_SP = "damage_sp",
                          RESTORE_HP = "restore_hp", RESTORE_CP = "restore_cp", RESTORE_SP = "restore_sp";

    static constexpr Text STRENGTH = "character_strength", AGILITY = "character_speed",
                          INTELLIGENCE = "character_intelligence", STAMINA = "character_stamina",
                          CHAKRA = "character_chakra", SKILL_UNALLOCATED = "character_skill_unallocated",
                          SKILL_RESISTANCE_UNALLOCATED = "character_skill_resistance_unallocated";

    static constexpr Text FIRE = "character_fire", WATER = "character_water", WIND = "character_wind",
                          EARTH = "character_earth", LIGHTNING = "character_lightning", TAIJUTSU = "character_taijutsu",
                          GENJUTSU = "character_genjutsu", SUMMON = "character_summon",
                          CONTROL = "character_control"; // the special class
    static constexpr Text ALL_ATTRIBUTE_POINTS[] = {FIRE, WATER, WIND, EARTH, LIGHTNING};

    static constexpr Text BODY_PARTS = "character_body_parts", HAIR_COLOR = "character_hair_color",
                          GENDER = "character_gender", EYE_COLOR = "character_eye_color",
                          SKIN_COLOR = "character_skin_color", FACE = "character_face", HAIR = "character_hair",
                          BODY_SET = "character_body_set";

    static constexpr Text SKILLS = "character_skills", SKILL_TALENT = "character_skill_talent",
                          SKILL_RESISTANCE = "character_skill_resistance", BLOODLINE = "character_bloodline",
                          BLOODLINE_SKILL = "bloodline", SENJUTSU = "character_senjutsu",
                          SENJUTSU_SS = "character_senjutsu_ss", SENJUTSU_SKILL = "senjutsu";

    static constexpr Text INVENTORY = "character_inventory", INVSLOT = "inv_slots_obj",
                          EXPIRY_ITEM_REMOVE_INV_ARR = "remove_inv_arr", EXPIRY_ITEM_ADD_INV_ARR = "add_inv_arr",
                          EXPIRY_ITEM_EQUIP_ARR = "equip_arr", EXPIRY_ITEM_REMOVE_EQUIP_ARR = "remove_equip_arr",
                          EXPIRY_ITEM_CURRENT_EXPIRY_ARR = "current_expiry_arr",
                          EXPIRY_ITEM_EXPIRED_PET_ARR = "expired_pet_arr";
};

// A fighter's record. Copies share it, as those of a Value do. Fields are read by their names, as in
// `record[DBCharacterData::LEVEL].toInt()`, and keep their types, whatever is written into them.
class DBCharacter {
public:
    DBCharacter(); // a new character's
    // Shares that record. One that came typed from the server gets what it lacks; a fighter's movie has plain ones,
    // which stay as they are.
    explicit DBCharacter(Value record);

    explicit operator bool() const { return record.isRecord(); } // whether there is one
    Value operator[](const auto& key) const { return record[key]; }
    // Throws a std::invalid_argument if a field for a list gets anything else.
    void set(const QString& key, const Value& value);
    const Value& asValue() const { return record; }

    // From then on, characters in the server's replies keep their type. Those that are sent always do.
    static constexpr const char* ALIAS = "diduv.Character";
    static void registerClass(Context& context);

    // To and from a plain record: without the inventory, the sage skills and what a battle has gathered so far.
    static Value parseDBCharacter(const DBCharacter& character);
    static DBCharacter parseObject(const Value& plain);

private:
    Value record;
};

} // namespace legacy
