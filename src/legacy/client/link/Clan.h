#pragma once

#include "platform/data/Value.h"

#include <span>

namespace legacy {

struct ClanData {
    using Text = const char*;

    // A clan's record.
    static constexpr Text ID = "id", NAME = "name", MASTER_ID = "master_id", MASTER_NAME = "master_name",
                          MEMBER_SLOTS = "member_slots", TOURNAMENT = "tournament", REPUTATION = "reputation",
                          GOLD = "gold", TOKEN = "token", MEMBER_NUMBER = "member_number",
                          ANNOUNCEMENT = "announcement", HAVE_NEW_MEMBER_REQUEST = "new_request",
                          CHARACTER_MAX_STAMINA = "character_max_stamina", CHARACTER_STAMINA = "character_stamina";
    // Someone's wish to join.
    static constexpr Text REQUEST_MAMBER_ID = "id", REQUEST_MAMBER_LEVEL = "level", REQUEST_MAMBER_NAME = "name",
                          REQUEST_MAMBER_ACCOUNT_TYPE = "account_type", REQUEST_MAMBER_SKILL_TYPE = "skill_type";

    static constexpr Text CLAN_STAMINA_BONUS = "clan_stamina_bonus", CLAN_HP_BONUS = "clan_hp_bonus",
                          CLAN_CP_BONUS = "clan_cp_bonus", CLAN_DAMAGE_BONUS = "clan_damage_bonus";

    struct Building {
        int id;
        Text name, mc; // its clip on the clan's page
        int maxLevel;
        int gold[3], token[3]; // by level
        Text bonusType;
        int bonus; // for each level
    };
    static const std::span<const Building> BUILDING_DATA;
};

// The clans that meet in a clan battle, as the clan's pages left them here, and what their buildings do for a fighter.
class Clan {
public:
    int getAttackerBonus(const QString& bonusType) const { return getBuildingBonus(buildingData, bonusType); }
    int getDefenderBonus(const QString& bonusType) const { return getBuildingBonus(battleBuildingData, bonusType); }

    Value clanData, buildingData, history; // the player's own; buildings are a list of {id, level}
    Value battleClanData, battleBuildingData;

private:
    static int getBuildingBonus(const Value& owned, const QString& bonusType);
};

} // namespace legacy
