/*
 * Turns an achievement number into its key by using the number as an index into a fixed table,
 * with no state kept between calls.
 */
#include "legacy/client/data/AchievementData.h"

namespace legacy {

QString AchievementData::getAchievementTypeData(int kind)
{
    // The position is the number, so the order must match the constants in the header: 7 reads
    // ENEMY_KILLED. HIGHEST_DAMAGE holds position 6 though no constant stands for it; dropping it,
    // or inserting a name in the middle, would shift every later key.
    constexpr const char* names[] = {"",
                                     "BATTLE",
                                     "USE_WEAPON",
                                     "USE_SKILL",
                                     "DODGE",
                                     "CRITICAL",
                                     "HIGHEST_DAMAGE",
                                     "ENEMY_KILLED",
                                     "DEATH",
                                     "RUN",
                                     "LIVE_BATTLE",
                                     "LIVE_BATTLE_WIN",
                                     "GOLD_OBTAINED",
                                     "FRIEND_VISITED",
                                     "CHALLENGE_DONE",
                                     "FRIEND_RECRUITED",
                                     "GIFT_SHARED",
                                     "WEAPON_BOUGHT",
                                     "CLOTHING_BOUGHT",
                                     "WEAPON_FORGED",
                                     "MISSION_COMPLETED",
                                     "SPECIAL_MISSION_COMPLETED",
                                     "DAILY_MISSION_COMPLETED",
                                     "MISSION_FAILED",
                                     "SKILL_TRAINED",
                                     "DIDUV_EMBLEM",
                                     "KINJUTSU_TRAINED",
                                     "WALLFEED_POSTED",
                                     "WALLFEED_CLAIMED",
                                     "FRIEND_INVITED",
                                     "DAYS_PLAYED",
                                     "SPECIFIC_MISSION_COMPLETED"};
    // The size is cast to int to keep the comparison signed. With 32 entries, 31 is the last
    // number accepted; 32 and -1 give a null string instead of reading outside the table.
    return kind >= 0 && kind < int(std::size(names)) ? names[kind] : QString();
}

} // namespace legacy
