// Whoever looks at a season's clock as it ends sees the next one begin.
#include "support/GameTest.h"

namespace {

struct SeasonClock {
    const char* screen;
    const char* clock;
    const char* before;
    const char* after;
};

class ASeasonsClock : public GameTest, public testing::WithParamInterface<SeasonClock> {};

TEST_P(ASeasonsClock, GoesOnToTheNextSeason)
{
    const auto& [screen, clock, before, after] = GetParam();
    server.setTime(QDateTime({2026, 12, 31}, {23, 58, 55}, utc));
    enterVillage();
    open(screen);
    EXPECT_EQ(text(clock), before);
    server.setTime(QDateTime({2027, 1, 1}, {0, 0, 15}, utc));
    wait(80'000);
    EXPECT_EQ(text(clock), after);
}

INSTANTIATE_TEST_SUITE_P(
    Screens, ASeasonsClock,
    testing::Values(SeasonClock{"PvpLeague", "seasonTxt", "Season 12 ends in 0d 0h", "Season 13 ends in 30d 23h"},
                    SeasonClock{"PvpLeagueShop", "seasonTxt", "Season 12 ends in 0d 0h", "Season 13 ends in 30d 23h"},
                    SeasonClock{"Leaderboard", "panelMC.timerTxt", "0d 0h 1m", "30d 23h 59m"}));

} // namespace
