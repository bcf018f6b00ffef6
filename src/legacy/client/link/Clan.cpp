/*
 * Holds the table of clan buildings and works out what a clan's own buildings add to a fighter.
 * The lookup joins the clan's {id, level} records to the table by id.
 */
#include "legacy/client/link/Clan.h"

#include <algorithm>

namespace legacy {

namespace {

// The first two prices are in gold, the third in tokens.
constexpr ClanData::Building buildings[] = {
    {1, "Ramen", "ramenMc", 3, {1'000'000, 2'000'000, 0}, {0, 0, 4000}, ClanData::CLAN_STAMINA_BONUS, 10},
    {2, "Hot Spring", "hotSpringMc", 3, {1'000'000, 2'000'000, 0}, {0, 0, 4000}, ClanData::CLAN_HP_BONUS, 30},
    {3, "Temple", "templeMc", 3, {1'000'000, 2'000'000, 0}, {0, 0, 4000}, ClanData::CLAN_CP_BONUS, 30},
    {4, "Training Hall", "trainingHallMc", 3, {1'000'000, 2'000'000, 0}, {0, 0, 4000}, ClanData::CLAN_DAMAGE_BONUS, 30},
};

} // namespace

const std::span<const ClanData::Building> ClanData::BUILDING_DATA = buildings;

// The first building with the wanted bonus decides, and several don't add up: a Hot Spring at
// level 3 gives 3 * 30 = 90. Unknown ids are skipped; no match gives 0.
int Clan::getBuildingBonus(const Value& owned, const QString& bonusType)
{
    for (const Value& building : owned) {
        const auto kind = std::ranges::find(ClanData::BUILDING_DATA, building["id"].toInt(), &ClanData::Building::id);
        if (kind != ClanData::BUILDING_DATA.end() && kind->bonusType == bonusType)
            return building["level"].toInt() * kind->bonus;
    }
    return 0;
}

} // namespace legacy
