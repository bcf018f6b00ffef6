#pragma once

#include <QStringList>

namespace legacy {

// What the achievements count, by number. `ACHIEVEMENT_DATA` has the records, whose `type` is one of these.
struct AchievementData {
    // Of battles.
    static constexpr int BATTLE = 1, USE_WEAPON = 2, USE_SKILL = 3, DODGE = 4, CRITICAL = 5, ENEMY_KILLED = 7,
                         DEATH = 8, RUN = 9, LIVE_BATTLE = 10, LIVE_BATTLE_WIN = 11;
    static constexpr int ALL_BATTLE_STAT[] = {BATTLE,       USE_WEAPON, USE_SKILL, DODGE,       CRITICAL,
                                              ENEMY_KILLED, DEATH,      RUN,       LIVE_BATTLE, LIVE_BATTLE_WIN};
    // Of the character.
    static constexpr int GOLD_OBTAINED = 12, FRIEND_VISITED = 13, CHALLENGE_DONE = 14, FRIEND_RECRUITED = 15,
                         GIFT_SHARED = 16, WEAPON_BOUGHT = 17, CLOTHING_BOUGHT = 18, WEAPON_FORGED = 19,
                         MISSION_COMPLETED = 20, SPECIAL_MISSION_COMPLETED = 21, DAILY_MISSION_COMPLETED = 22,
                         MISSION_FAILED = 23, WALLFEED_POSTED = 27, WALLFEED_CLAIMED = 28, FRIEND_INVITED = 29,
                         DAYS_PLAYED = 30;
    static constexpr int ALL_CHAR_STAT[] = {GOLD_OBTAINED,
                                            FRIEND_VISITED,
                                            CHALLENGE_DONE,
                                            FRIEND_RECRUITED,
                                            GIFT_SHARED,
                                            WEAPON_BOUGHT,
                                            CLOTHING_BOUGHT,
                                            WEAPON_FORGED,
                                            MISSION_COMPLETED,
                                            SPECIAL_MISSION_COMPLETED,
                                            DAILY_MISSION_COMPLETED,
                                            MISSION_FAILED,
                                            WALLFEED_POSTED,
                                            WALLFEED_CLAIMED,
                                            FRIEND_INVITED,
                                            DAYS_PLAYED};
    // Looked up when they are asked for, and never counted.
    static constexpr int SKILL_TRAINED = 24, DIDUV_EMBLEM = 25, KINJUTSU_TRAINED = 26, SPECIFIC_MISSION_COMPLETED = 31;

    // The key under which a character's record has the total; null for another number.
    static QString getAchievementTypeData(int kind);
};

} // namespace legacy
