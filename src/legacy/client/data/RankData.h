#pragma once

#include "legacy/client/data/TitleData.h"

namespace legacy {

struct RankData {
    enum : unsigned {
        STUDENT,
        GENIN,
        CHUNIN,
        CHUNIN_TALENTED,
        JOUNIN,
        JOUNIN_TALENTED,
        SPECIAL_JOUNIN,
        SPECIAL_JOUNIN_TALENTED,
        TUTOR,
        TUTOR_SENIOR
    };
    static constexpr unsigned ALL_RANK[] = {GENIN,           CHUNIN,         CHUNIN_TALENTED,         JOUNIN,
                                            JOUNIN_TALENTED, SPECIAL_JOUNIN, SPECIAL_JOUNIN_TALENTED, TUTOR,
                                            TUTOR_SENIOR}; // those with a badge
    // The titles of their names, by rank.
    static constexpr const char* RANK_MAP[] = {
        TitleData::RANK_STUDENT,        TitleData::RANK_GENIN,
        TitleData::RANK_CHUNIN,         TitleData::RANK_TENSAI_CHUNIN,
        TitleData::RANK_JOUNIN,         TitleData::RANK_TENSAI_JOUNIN,
        TitleData::RANK_SPECIAL_JOUNIN, TitleData::RANK_TENSAI_SPECIAL_JOUNIN,
        TitleData::RANK_TUTOR,          TitleData::RANK_TUTOR_SENIOR,
    };

    // The level at which experience ends. The talented share it with the others of their rank.
    static constexpr unsigned GENIN_LEVEL_CAP = 20, CHUNIN_LEVEL_CAP = 40, JOUNIN_LEVEL_CAP = 60,
                              SPECIAL_JOUNIN_LEVEL_CAP = 80, TUTOR_LEVEL_CAP = 100;

    static constexpr int HP_LIMIT = 99000, CP_LIMIT = 99000, SPEED_LIMIT = 100;
    static constexpr int WIND_LIMIT = 30, LIGHTNING_LIMIT = 60, FIRE_LIMIT = 30, WATER_LIMIT = 50, EARTH_LIMIT = 40;
};

} // namespace legacy
